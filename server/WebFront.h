// Lets games ask the servers over HTTP. It hears this machine only: whoever lets others in puts a web server with a
// certificate before it. Requests that are too large, too slow or too many end here.
#pragma once

#include "engine/base/Result.h"
#include "server/Http.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <thread>

class WebFront
{
public:
    WebFront();
    ~WebFront();

    /// Takes that port, or any free one. Whoever asks waits until somebody answers.
    Result<void> Open(uint16_t port = 0);
    uint16_t Port() const { return m_port; }
    std::string Url(const std::string& path = "/") const;

    /// Called on many threads at once, until it ends.
    using Answer = std::function<HttpReply(const HttpRequest&)>;
    void Begin(const Answer& answer);
    void End();

private:
    struct Server;
    std::unique_ptr<Server> m_server;
    uint16_t m_port = 0;
    std::jthread m_listening;
};
