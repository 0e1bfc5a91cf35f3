// Stands in for every web server the game talks to, on the loopback address. A test sets what each path answers and
// reads what was asked.
//
//     StandInServer server;
//     server.On("/login", StandInReply::Json(R"({"ok":true})"));
//     server.On("GET /player/*", [](const StandInRequest& request) { return Profile(request.parts[0]); });
//     ... the game asks server.Url("/login") ...
//     EXPECT_EQ(server.Requests("/login").at(0).body, "name=Kim");
#pragma once

#include "engine/net/TcpListener.h"
#include "server/Http.h"
#include "server/Routes.h"

#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

class Certificate;

struct StandInRequest : HttpRequest
{
    std::vector<std::string> parts; // the parts of the path for which the route has stars
};

struct StandInReply
{
    int status = 200;
    std::string body;
    WebHeaders headers;
    double delaySeconds = 0.0;                 // seconds before anything is sent
    size_t breaksOffAfter = std::string::npos; // number of bytes of the body after which the connection closes
    // number of bytes after which no more is sent, though the connection stays open
    size_t fallsSilentAfter = std::string::npos;
    bool trickles = false; // true: after `fallsSilentAfter`, a byte is still sent now and then

    static StandInReply Json(std::string text)
    {
        return {.body = std::move(text), .headers = {{"Content-Type", "application/json"}}};
    }
    static StandInReply Redirect(std::string url, int status = 302)
    {
        return {.status = status, .headers = {{"Location", std::move(url)}}};
    }
};

struct StandInOptions
{
    const Certificate* certificate = nullptr; // with a certificate, the server speaks https
    uint16_t port = 0;                        // 0: any free port
    size_t mostRemembered = 1'000'000;        // number of requests that are kept for Requests()
};

class StandInServer
{
public:
    StandInServer() : StandInServer(StandInOptions()) {}
    explicit StandInServer(const Certificate* certificate) : StandInServer(StandInOptions{certificate}) {}
    explicit StandInServer(const StandInOptions& options);
    ~StandInServer();

    std::string Url(const std::string& path = "/") const;

    /// Answers a request. Handlers run on the server's threads, several at once, until the server ends. Whatever a
    /// handler uses by reference must be declared before the server. Requests without a route get a 404.
    using Handler = std::function<StandInReply(const StandInRequest&)>;
    void On(const std::string& route, Handler handler);
    void On(const std::string& route, StandInReply reply);
    /// Answers requests without a route, in place of the 404.
    void Otherwise(Handler handler);
    /// From now on, `between` handles all requests. It may call the handler that would answer, and change the request
    /// and the answer. If it uses anything that was declared after the server, use a StandInBetween.
    using Between = std::function<StandInReply(const StandInRequest&, const Handler& answer)>;
    void StandBetween(Between between);

    /// The requests for this path in the order in which they came; all requests if the path is empty.
    std::vector<StandInRequest> Requests(const std::string& path = {}) const;
    /// The highest number of requests that were answered at the same time.
    int MostAtOnce() const;

protected:
    /// Ends all answers. A class must call this before it destroys anything that its handlers use.
    void Stop();

private:
    void AcceptAll(const std::stop_token& stop);
    void Serve(const std::stop_token& stop, TcpConnection& client);
    StandInReply Answer(StandInRequest& request);
    /// Sends the reply. Returns false when the connection is over.
    bool Send(const std::stop_token& stop, TcpConnection& client, const StandInRequest& request,
              const StandInReply& reply);

    struct Client
    {
        std::shared_ptr<TcpConnection> connection;
        std::jthread thread;
    };

    TcpListener m_listener;
    std::string m_address;
    size_t m_mostRemembered;
    mutable std::mutex m_lock;
    Routes<Handler> m_routes;
    Handler m_otherwise = [](const StandInRequest&) { return StandInReply{.status = 404, .body = "nothing here"}; };
    Between m_between;
    std::deque<StandInRequest> m_requests;
    int m_atOnce = 0, m_mostAtOnce = 0;
    std::vector<Client> m_clients; // used only by the thread that accepts connections
    std::jthread m_accepting;
};

/// Handles a server's requests as long as this object exists. Its destructor waits until no thread runs the function
/// any more, so the function may use everything that was declared before this object.
class StandInBetween
{
public:
    StandInBetween(StandInServer& server, StandInServer::Between between);
    ~StandInBetween();
    StandInBetween(const StandInBetween&) = delete;
    StandInBetween& operator=(const StandInBetween&) = delete;

private:
    struct State;
    std::shared_ptr<State> m_state;
};
