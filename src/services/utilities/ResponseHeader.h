// What is known of a web request besides its body: the server's status and headers, or why there is no answer.
#pragma once

#include "engine/net/WebHeaders.h"

#include <string>

struct WebResponse;

struct ResponseHeader
{
    ResponseHeader() = default;
    explicit ResponseHeader(const WebResponse& response);

    WebHeaders headers;
    int statusCode = 0; // while no answer came
    double elaspedTimeInSec = 0.0;
    std::string error;            // empty when there was none
    std::string connectionResult; // "Success", "ConnectionError", "ProtocolError" or "DataProcessingError"

    /// Exactly 200.
    bool IsSuccess() const { return statusCode == 200; }
    bool IsError() const { return !error.empty(); }
    /// As the server wrote it; empty when it told none.
    std::string Date() const { return headers.Get("Date"); }
    /// One line of JSON without the headers, which may hold secrets.
    std::string ToString() const;
};
