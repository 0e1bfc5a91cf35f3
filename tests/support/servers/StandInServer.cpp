#include "support/servers/StandInServer.h"

#include "engine/base/program/Log.h"
#include "engine/data/Text.h"
#include "support/servers/Certificate.h"

#include <algorithm>
#include <optional>
#include <shared_mutex>

using Clock = std::chrono::steady_clock;

StandInServer::StandInServer(const StandInOptions& options) : m_mostRemembered(options.mostRemembered)
{
    Result<void> ready = m_listener.Open({"127.0.0.1", options.port});
    if (ready && options.certificate) ready = m_listener.Secure(options.certificate->Path());
    ASSERT(ready, ready.Error());
    m_address = (options.certificate ? "https://localhost:" : "http://127.0.0.1:") + std::to_string(m_listener.Port());
    m_accepting = std::jthread([this](const std::stop_token& stop) { AcceptAll(stop); });
}

StandInServer::~StandInServer() = default;

void StandInServer::Stop()
{
    m_accepting = {};
    m_clients.clear();
}

std::string StandInServer::Url(const std::string& path) const { return m_address + path; }

void StandInServer::On(const std::string& route, Handler handler)
{
    std::lock_guard guard(m_lock);
    m_routes.Set(route, std::move(handler));
}
void StandInServer::On(const std::string& route, StandInReply reply)
{
    On(route, [reply = std::move(reply)](const StandInRequest&) { return reply; });
}

void StandInServer::Otherwise(Handler handler)
{
    std::lock_guard guard(m_lock);
    m_otherwise = std::move(handler);
}

void StandInServer::StandBetween(Between between)
{
    std::lock_guard guard(m_lock);
    m_between = std::move(between);
}

std::vector<StandInRequest> StandInServer::Requests(const std::string& path) const
{
    std::lock_guard guard(m_lock);
    std::vector<StandInRequest> found(m_requests.begin(), m_requests.end());
    std::erase_if(found, [&](const StandInRequest& request) { return !path.empty() && request.path != path; });
    return found;
}

int StandInServer::MostAtOnce() const
{
    std::lock_guard guard(m_lock);
    return m_mostAtOnce;
}

void StandInServer::AcceptAll(const std::stop_token& stop)
{
    while (!stop.stop_requested()) {
        if (!m_listener.Wait(10)) continue;
        std::erase_if(m_clients, [](const Client& client) { return client.connection->IsClosed(); });
        if (auto client = m_listener.Accept())
            m_clients.push_back(
                {client, std::jthread([this, client](const std::stop_token& stop) { Serve(stop, *client); })});
    }
    m_clients.clear(); // stops each client's thread, and waits for its end
}

static std::string LineOf(std::string& text)
{
    size_t end = text.find("\r\n");
    std::string line = text.substr(0, end);
    text.erase(0, end + 2);
    return line;
}

/// Takes the first request from the received text; nothing if it isn't complete yet.
static std::optional<StandInRequest> TakeRequest(std::string& received)
{
    size_t end = received.find("\r\n\r\n");
    if (end == std::string::npos) return std::nullopt;
    std::string head = received.substr(0, end + 2);
    std::string first = LineOf(head);
    StandInRequest request;
    size_t target = first.find(' ') + 1;
    request.method = first.substr(0, target - 1);
    request.path = first.substr(target, first.rfind(' ') - target);
    size_t question = request.path.find('?');
    if (question != std::string::npos) {
        request.query = request.path.substr(question + 1);
        request.path.resize(question);
    }
    while (!head.empty()) {
        std::string line = LineOf(head);
        size_t colon = line.find(':');
        size_t value = line.find_first_not_of(' ', colon + 1);
        request.headers.Add(line.substr(0, colon), value == std::string::npos ? "" : line.substr(value));
    }
    const auto bodySize = static_cast<size_t>(Text::ToInt64(request.headers.Get("Content-Length")).value_or(0));
    if (received.size() < end + 4 + bodySize) return std::nullopt;
    request.body = received.substr(end + 4, bodySize);
    received.erase(0, end + 4 + bodySize);
    return request;
}

void StandInServer::Serve(const std::stop_token& stop, TcpConnection& client)
{
    std::string received;
    while (!stop.stop_requested() && !client.IsClosed()) {
        if (!client.Wait(10)) continue;
        received += client.Receive();
        std::optional<StandInRequest> request = TakeRequest(received);
        if (!request) continue;
        {
            std::lock_guard guard(m_lock);
            m_requests.push_back(*request);
            if (m_requests.size() > m_mostRemembered) m_requests.pop_front();
            m_mostAtOnce = std::max(m_mostAtOnce, ++m_atOnce);
        }
        bool goesOn = Send(stop, client, *request, Answer(*request));
        std::lock_guard guard(m_lock);
        --m_atOnce;
        if (!goesOn) break;
    }
}

StandInReply StandInServer::Answer(StandInRequest& request)
{
    Handler handler;
    Between between;
    {
        std::lock_guard guard(m_lock);
        between = m_between;
        auto found = m_routes.Find(request.method, request.path);
        handler = found ? std::move(found->handler) : m_otherwise;
        if (found) request.parts = std::move(found->parts);
    }
    return between ? between(request, handler) : handler(request);
}

bool StandInServer::Send(const std::stop_token& stop, TcpConnection& client, const StandInRequest& request,
                         const StandInReply& reply)
{
    auto isOver = [&] { return stop.stop_requested() || client.IsClosed(); };
    auto end = Clock::now() + std::chrono::duration<double>(reply.delaySeconds);
    while (Clock::now() < end && !isOver()) std::this_thread::sleep_for(std::chrono::milliseconds(2));

    std::string bytes = "HTTP/1.1 " + std::to_string(reply.status) + " Status\r\n";
    for (const auto& [name, value] : reply.headers.All()) bytes += name + ": " + value + "\r\n";
    bool hasBody = reply.status != 204 && reply.status != 304;
    if (hasBody) bytes += "Content-Length: " + std::to_string(reply.body.size()) + "\r\n";
    bytes += "\r\n";
    if (hasBody && request.method != "HEAD")
        bytes += reply.body.substr(0, std::min(reply.breaksOffAfter, reply.fallsSilentAfter));

    for (size_t at = 0; at < bytes.size() && !isOver();) {
        std::string_view chunk = std::string_view(bytes).substr(at, 1 << 16);
        if (client.Send(chunk))
            at += chunk.size();
        else
            client.Drain(10);
    }
    while (!client.Drain(10) && !isOver()) continue;
    while (reply.fallsSilentAfter != std::string::npos && !isOver()) {
        if (reply.trickles) (void)client.Send("x");
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    if (reply.breaksOffAfter != std::string::npos) client.Close();
    return !isOver();
}

struct StandInBetween::State
{
    std::shared_mutex inUse; // locked by each thread while it runs the function
    StandInServer::Between between;
};

StandInBetween::StandInBetween(StandInServer& server, StandInServer::Between between)
    : m_state(std::make_shared<State>())
{
    m_state->between = std::move(between);
    server.StandBetween([state = m_state](const StandInRequest& request, const StandInServer::Handler& answer) {
        const std::shared_lock guard(state->inUse);
        return state->between ? state->between(request, answer) : answer(request);
    });
}

StandInBetween::~StandInBetween()
{
    const std::unique_lock guard(m_state->inUse);
    m_state->between = nullptr;
}
