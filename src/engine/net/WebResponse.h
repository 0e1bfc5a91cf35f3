// How a web request ended, and what the server said.
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/net/WebHeaders.h"

NAMED_ENUM(WebFailure, None,
           Unfinished,   // still under way
           BadRequest,   // the address, a redirect or a header isn't one that may be asked
           NoConnection, // no network, no such host, or nobody answers there
           NotSecure,    // the server's certificate doesn't hold
           TimedOut,     // it took longer than it may in all
           Stalled,      // nothing moved for too long
           TooLarge,
           Broken,     // the connection ended, or the answer makes no sense
           NotWritten, // the file of a download
           Cancelled,
           Refused // the server answered, but with a status that brings nothing
)

struct WebResponse
{
    WebFailure failure = WebFailure::Unfinished;
    std::string message; // the failure in words
    int status = 0;      // 0 while no answer came
    WebHeaders headers;
    std::string body; // empty after a download to a file
    std::string url;  // where the redirects led
    double seconds = 0.0;

    bool IsSuccess() const { return failure == WebFailure::None; }
    /// No answer has come, or only a part of it: what was asked for may have been done all the same.
    bool IsLost() const
    {
        using enum WebFailure;
        return failure == NoConnection || failure == TimedOut || failure == Stalled || failure == Broken;
    }
    /// The server is away or busy: the same question may be answered otherwise later.
    bool IsWorthAnotherTry() const { return status == 0 || status >= 500 || status == 408 || status == 429; }
    /// Too much is asked from there: the server hasn't done anything, and would hear the question after so many
    /// seconds. 0 for any other answer, and where that is longer than a minute.
    float SecondsToRest() const;
};
