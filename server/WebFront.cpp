#include "server/WebFront.h"

#include <algorithm>
#include <httplib.h>
#include <utility>

static constexpr const char* here = "127.0.0.1";
static constexpr size_t largestRequest = 32 << 20, mostConnections = 64, mostRequestsEach = 10'000;
static constexpr time_t secondsIdle = 5, secondsToRead = 10;

struct WebFront::Server : httplib::Server
{};

static HttpRequest RequestOf(const httplib::Request& asked, std::string body)
{
    const size_t question = std::min(asked.target.find('?'), asked.target.size());
    HttpRequest request{.method = asked.method, .path = asked.target.substr(0, question), .body = std::move(body)};
    if (question < asked.target.size()) request.query = asked.target.substr(question + 1);
    for (const auto& [name, value] : asked.headers) request.headers.Add(name, value);
    return request;
}

static void Send(const HttpReply& reply, httplib::Response& response)
{
    response.status = reply.status;
    response.body = reply.body;
    for (const auto& [name, value] : reply.headers.All()) response.set_header(name, value);
}

WebFront::WebFront() : m_server(std::make_unique<Server>())
{
    m_server->new_task_queue = [] { return new httplib::ThreadPool(mostConnections); };
    m_server->set_payload_max_length(largestRequest);
    m_server->set_keep_alive_max_count(mostRequestsEach);
    m_server->set_keep_alive_timeout(secondsIdle);
    m_server->set_read_timeout(secondsToRead);
    m_server->set_tcp_nodelay(true);
    m_server->set_socket_options([](int socket) { // the library's own would let two servers share a port
        const int isOn = 1;
        setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &isOn, sizeof isOn);
    });
}

WebFront::~WebFront() { End(); }

Result<void> WebFront::Open(uint16_t port)
{
    const int bound = port == 0 ? m_server->bind_to_any_port(here) : m_server->bind_to_port(here, port) ? port : -1;
    if (bound <= 0) return Failure{"Port " + std::to_string(port) + " is taken."};
    m_port = static_cast<uint16_t>(bound);
    return {};
}

std::string WebFront::Url(const std::string& path) const
{
    return "http://" + std::string(here) + ":" + std::to_string(m_port) + path;
}

void WebFront::Begin(const Answer& answer)
{
    m_server->Get(".*", [answer](const httplib::Request& asked, httplib::Response& response) {
        Send(answer(RequestOf(asked, {})), response);
    });
    // Read by hand: the library takes forms of 8 KB only.
    const auto post = [answer](const httplib::Request& asked, httplib::Response& response,
                               const httplib::ContentReader& read) {
        std::string body;
        const bool isWhole = read([&](const char* bytes, size_t count) {
            body.append(bytes, count);
            return true;
        });
        if (isWhole) Send(answer(RequestOf(asked, std::move(body))), response);
    };
    m_server->Post(".*", post);
    m_listening = std::jthread([server = m_server.get()] { server->listen_after_bind(); });
}

void WebFront::End()
{
    while (m_listening.joinable() && !m_server->is_running()) std::this_thread::yield(); // it may only just begin
    m_server->stop();
    m_listening = {};
}
