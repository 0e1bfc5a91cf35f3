// What a web server hands over, and what goes back.
#pragma once

#include "engine/net/WebHeaders.h"

#include <functional>
#include <string>
#include <utility>
#include <vector>

struct HttpRequest
{
    std::string method;
    std::string path;  // without the query
    std::string query; // without the question mark
    WebHeaders headers;
    std::string body;
    std::string from = {}; // the asking address; empty if it isn't known
    /// Tells whether others, who have cost less, wait for the end of this request. Empty if the request never has to
    /// give way.
    std::function<bool()> mustGiveWay = {};

    using Field = std::pair<std::string, std::string>;
    /// Returns the fields of the query, then those of the form.
    std::vector<Field> Fields() const;
};

struct HttpReply
{
    int status = 200;
    std::string body;
    WebHeaders headers;
    bool isRefused = false; // the request's changes are dropped
    bool isPutOff = false;  // nothing has happened, since the request had to give way; it must be handed over again
    std::string file = {};  // a file to be sent as the body; since it may be long, it is read while it is sent

    static HttpReply Json(std::string text)
    {
        return {.body = std::move(text), .headers = {{"Content-Type", "application/json"}}};
    }
    static HttpReply Redirect(std::string url) { return {.status = 302, .headers = {{"Location", std::move(url)}}}; }
};
