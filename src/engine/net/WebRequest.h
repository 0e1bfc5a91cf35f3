// A request to a web server. Describe it, send it, and either wait in a routine or be called on the main thread:
//
//     auto news = WebRequest::Get(url).Send();
//     co_await news->Finished();
//     if (news->Response().IsSuccess()) Read(news->Response().body);
//
//     WebRequest::Post(url, json, "application/json").Send(this, [this](const WebResponse& response) { ... });
//
// Only http and https are spoken, and after https only that; a server's certificate is always checked.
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
    std::string fileName = {}; // a field with one is sent as a file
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
    std::string body;             // of a POST
    std::vector<WebField> fields; // in place of the body: a form, in parts when one is a file or isInParts is set
    bool isInParts = false;
    std::string downloadPath; // where the answer goes instead of the response; takes its place only once complete

    float timeoutSeconds = 60.0f; // in all, counted from when its turn comes; 0 for none, while it keeps up 1 KB/s
    float stallSeconds = 20.0f;   // without a byte moving, connecting included
    int64_t mostBytes = 64 << 20; // of the answer
    bool canWait = false;         // others go first, and half of the turns are left to them
    bool followsRedirects = true; // otherwise they count as refusals
    std::string trustedFile;      // a PEM file with the roots to trust in place of the system's

    static WebRequest Get(std::string url);
    static WebRequest Head(std::string url);
    static WebRequest Post(std::string url, std::string body, std::string contentType);
    static WebRequest PostForm(std::string url, std::vector<WebField> fields);
    static WebRequest Download(std::string url, std::string path);

    using Done = std::function<void(const WebResponse&)>;
    /// Done is called once, at a later hand-over, unless the owner is gone by then; without an owner it always is.
    std::shared_ptr<WebTransfer> Send(Ref<Component> owner = {}, Done done = {}) const;
    /// For threads other than the main one: the answer, at the latest when its time is up.
    WebResponse SendAndWait() const;

    /// Further ones wait for their turn. 16 unless set.
    static void SetMostAtOnce(int count);
    /// A server that says nothing for so long is given up, whatever its request allows. No limit unless set.
    static void SetLongestSilence(float seconds);
    /// Ends what is under way and joins the thread. For the engine.
    static void End();
};
