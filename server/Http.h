// A request as a web server hands it to the game's servers, and their reply.
#pragma once

#include "engine/net/WebHeaders.h"

#include <functional>
#include <string>
#include <utility>
#include <vector>

struct HttpRequest
{
    std::string method;
    std::string path;  // path of the address, without the query
    std::string query; // what follows the question mark of the address
    WebHeaders headers;
    std::string body;
    std::string from = {}; // address of the client; empty if it isn't known
    /// Returns whether other clients, whose requests have cost less, wait for the end of this request. Empty if the
    /// request must be answered at once, since nobody would hand it over again.
    std::function<bool()> mustGiveWay = {};

    using Field = std::pair<std::string, std::string>;
    /// Whether the body is a form.
    bool HasForm() const;
    /// Returns the fields of the request: first those of the query, then those of the form. Ends after this many.
    std::vector<Field> Fields(size_t most = 1000) const;
};

struct HttpReply
{
    int status = 200;
    std::string body;
    WebHeaders headers;
    bool isRefused = false; // whether the request is refused, so that its changes are dropped
    // whether the request gave way to others, or waits for another thread: it must be handed over again
    bool isPutOff = false;
    std::string file = {}; // a file to be sent as the body; since it may be long, it is read while it is sent

    static HttpReply Json(std::string text)
    {
        return {.body = std::move(text), .headers = {{"Content-Type", "application/json"}}};
    }
    static HttpReply Redirect(std::string url) { return {.status = 302, .headers = {{"Location", std::move(url)}}}; }
};
