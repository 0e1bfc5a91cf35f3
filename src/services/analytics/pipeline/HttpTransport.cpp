/*
 * Builds the request for a batch and sorts the answer into success, a failure worth repeating or a
 * final one, with a short reason for reports.
 */
#include "services/analytics/pipeline/HttpTransport.h"

#include "engine/data/Text.h"
#include "services/analytics/pipeline/QVALog.h"
#include "services/analytics/pipeline/QVAnalyticsConfig.h"

WebRequest HttpTransport::RequestFor(const QVAnalyticsConfig& config, std::string body)
{
    // The size must be read before the body is moved into the request.
    const std::string bytes = std::to_string(body.size());
    WebRequest request = WebRequest::Post(config.Endpoint, std::move(body), "application/json");
    request.headers = {{"charsets", "utf-8"}, {"x-log-apiversion", "0.6.0"}, {"x-log-bodyrawsize", bytes}};
    request.timeoutSeconds = config.RequestTimeoutSeconds;
    request.canWait = true;
    return request;
}

HttpTransport::SendResult HttpTransport::ResultOf(const WebResponse& response)
{
    if (response.IsSuccess()) return SendResult::Ok;
    return response.IsWorthAnotherTry() ? SendResult::Retryable : SendResult::Permanent;
}

std::string HttpTransport::ReasonOf(const WebResponse& response)
{
    // Without an HTTP status there is no answer to quote, only the request's own message.
    if (response.status == 0) return response.message;
    return Text::Format("HTTP {0}: {1}", response.status,
                        Text::Substring(response.body, 0, QuarantineReport::longestText));
}
