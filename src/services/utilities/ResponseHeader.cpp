/*
 * Condenses a web response into a status, an error text and a named result, and writes these as
 * JSON for logs.
 */
#include "services/utilities/ResponseHeader.h"

#include "engine/data/Json.h"
#include "engine/net/WebResponse.h"

static const char* ResultOf(WebFailure failure)
{
    switch (failure) {
    case WebFailure::None:
        return "Success";
    case WebFailure::Refused:
        return "ProtocolError";
    case WebFailure::TooLarge:
    case WebFailure::NotWritten:
        return "DataProcessingError";
    // Failures not listed above, including enumerators added later, count as connection errors.
    default:
        return "ConnectionError";
    }
}

ResponseHeader::ResponseHeader(const WebResponse& response)
    : headers(response.headers), statusCode(response.status), elaspedTimeInSec(response.seconds),
      error(response.message), connectionResult(ResultOf(response.failure))
{}

std::string ResponseHeader::ToString() const
{
    Json json = Json::Object();
    // Depends on the status alone: a 204 without failure gives false here, though ConnectionResult
    // is "Success".
    json.Set("IsSuccess", IsSuccess());
    json.Set("Date", Date());
    json.Set("StatusCode", statusCode);
    json.Set("IsError", IsError());
    if (IsError()) json.Set("Error", error);
    // Empty only in a header that wasn't made from a response.
    if (!connectionResult.empty()) json.Set("ConnectionResult", connectionResult);
    json.Set("ElaspedTimeInSec", elaspedTimeInSec);
    return json.Write();
}
