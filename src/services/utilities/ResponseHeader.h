// What is known about a web request besides its body: the server's status and headers, or why there was no answer.
#pragma once

#include "engine/net/WebHeaders.h"

#include <string>

struct WebResponse;

struct ResponseHeader
{
    ResponseHeader() = default;
    explicit ResponseHeader(const WebResponse& response);

    WebHeaders headers;
    int statusCode = 0; // 0 if there was no answer
    double elaspedTimeInSec = 0.0;
    std::string error;            // empty if there was no error
    std::string connectionResult; // "Success", "ConnectionError", "ProtocolError" or "DataProcessingError"

    /// Only for status 200.
    bool IsSuccess() const { return statusCode == 200; }
    bool IsError() const { return !error.empty(); }
    /// The text that the server has sent; empty if it has sent none.
    std::string Date() const { return headers.Get("Date"); }
    /// One line of JSON, without the headers, since these may contain secrets.
    std::string ToString() const;
};
