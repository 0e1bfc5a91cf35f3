// How a web request ended, and what the server said.
#pragma once

#include "engine/base/NamedEnum.h"
#include "engine/net/WebHeaders.h"

NAMED_ENUM(WebFailure, None,
           Unfinished,   // still running
           BadRequest,   // the address, a redirect or a header isn't allowed
           NoConnection, // no network, an unknown host, or no server at the address
           NotSecure,    // the server's certificate isn't valid
           TimedOut,     // the whole request took too long
           Stalled,      // no byte has moved for too long
           TooLarge,
           Broken,     // the connection ended, or the answer makes no sense
           NotWritten, // the file of a download couldn't be written
           Cancelled,
           Refused // the server answered with a status that means failure
)

struct WebResponse
{
    WebFailure failure = WebFailure::Unfinished;
    std::string message; // the failure in words
    int status = 0;      // 0 while no answer came
    WebHeaders headers;
    std::string body; // empty after a download to a file
    std::string url;  // the final address, after redirects
    double seconds = 0.0;

    bool IsSuccess() const { return failure == WebFailure::None; }
    /// Whether no complete answer came. The server may have carried out the request all the same.
    bool IsLost() const
    {
        using enum WebFailure;
        return failure == NoConnection || failure == TimedOut || failure == Stalled || failure == Broken;
    }
    /// Whether the server is away or busy, so that the same request may succeed later.
    bool IsWorthAnotherTry() const { return status == 0 || status >= 500 || status == 408 || status == 429; }
    /// Returns the seconds after which the request may be repeated, if the server has refused it because of too many
    /// requests. 0 for any other answer, or if it would be longer than a minute.
    float SecondsToRest() const;
};
