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
    int statusCode = 0; // the server's status; 0 if there was no answer
    double elaspedTimeInSec = 0.0;
    std::string error; // why the request has failed; empty if it hasn't
    // kind of the result: "Success", "ConnectionError", "ProtocolError" or "DataProcessingError"
    std::string connectionResult;

    /// Returns true for status 200 only.
    bool IsSuccess() const { return statusCode == 200; }
    bool IsError() const { return !error.empty(); }
    /// Returns the date as the server has sent it; empty if it has sent none.
    std::string Date() const { return headers.Get("Date"); }
    /// Returns the result as one line of JSON, without the headers, since these may contain secrets.
    std::string ToString() const;
};
