// A request to a web server. Describe it, send it, and either wait in a routine or pass a function for the main thread:
//
//     auto news = WebRequest::Get(url).Send();
//     co_await news->Finished();
//     if (news->Response().IsSuccess()) Read(news->Response().body);
//
//     WebRequest::Post(url, json, "application/json").Send(this, [this](const WebResponse& response) { ... });
//
// Only http and https are supported; redirects from https to http are refused, and certificates are always checked.
#pragma once

#include "engine/base/Ref.h"
#include "engine/net/WebResponse.h"
#include "engine/net/WebTransfer.h"

#include <functional>
#include <memory>

class Component;

struct WebField
{
    std::string name;
    std::string value;
    std::string fileName = {}; // set for a field that is sent as a file
    std::string contentType = {};
};

struct WebRequest
{
    enum class Method
    {
        Get,
        Head,
        Post
    };

    std::string url;
    Method method = Method::Get;
    WebHeaders headers;
    std::string body; // body of a POST
    // fields of a form, which replaces the body; the form is sent in parts if a field is a file or isInParts is set
    std::vector<WebField> fields;
    bool isInParts = false;
    std::string downloadPath; // file that receives the answer's body; it appears there only once it is complete

    // longest time for the whole request; 0: no limit as long as at least 1 KB moves in each second
    float timeoutSeconds = 60.0f;
    float stallSeconds = 20.0f;   // longest time in which no byte moves, also while connecting
    int64_t mostBytes = 64 << 20; // largest answer that is accepted
    // whether other requests are sent first; requests that can wait use at most half of the connections
    bool canWait = false;
    bool followsRedirects = true; // if not set, a redirect counts as a refusal
    std::string trustedFile;      // a PEM file with the root certificates to be trusted instead of the system's

    static WebRequest Get(std::string url);
    static WebRequest Head(std::string url);
    static WebRequest Post(std::string url, std::string body, std::string contentType);
    static WebRequest PostForm(std::string url, std::vector<WebField> fields);
    static WebRequest Download(std::string url, std::string path);

    using Done = std::function<void(const WebResponse&)>;
    /// Sends the request. `done` is called on the main thread when it has ended, unless the owner is gone by then;
    /// without an owner, it is always called.
    std::shared_ptr<WebTransfer> Send(Ref<Component> owner = {}, Done done = {}) const;
    /// For threads other than the main one: waits for the answer, at most until the request's time is over.
    WebResponse SendAndWait() const;

    /// Sets how many requests may run at the same time (usually 16). Further ones wait for their turn.
    static void SetMostAtOnce(int count);
    /// Gives up requests to servers that send nothing for that long, whatever the request allows. No limit unless set.
    static void SetLongestSilence(float seconds);
    /// Ends all requests and joins the thread. For the engine.
    static void End();
};
