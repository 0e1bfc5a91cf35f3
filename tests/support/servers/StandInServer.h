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
    std::vector<std::string> parts; // of the path, that stood for the stars of the route
};

struct StandInReply
{
    int status = 200;
    std::string body;
    WebHeaders headers;
    double delaySeconds = 0.0;                   // before anything is sent
    size_t breaksOffAfter = std::string::npos;   // closes after so many bytes of the body
    size_t fallsSilentAfter = std::string::npos; // sends no more after so many bytes, but stays connected
    bool trickles = false;                       // then sends a byte now and then after all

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
    const Certificate* certificate = nullptr; // it speaks https with one
    uint16_t port = 0;                        // any free one
    size_t mostRemembered = 1'000'000;        // of the requests that came
};

class StandInServer
{
public:
    StandInServer() : StandInServer(StandInOptions()) {}
    explicit StandInServer(const Certificate* certificate) : StandInServer(StandInOptions{certificate}) {}
    explicit StandInServer(const StandInOptions& options);
    ~StandInServer();

    std::string Url(const std::string& path = "/") const;

    /// Whoever answers runs on the server's threads, several at once, until it ends: what a handler uses by reference is
    /// declared before the server. What is asked without a route gets a 404.
    using Handler = std::function<StandInReply(const StandInRequest&)>;
    void On(const std::string& route, Handler handler);
    void On(const std::string& route, StandInReply reply);
    /// Answers in place of that 404.
    void Otherwise(Handler handler);
    /// Stands before all routes from now on: it asks the one that would answer, or doesn't, and changes what it likes.
    /// One that uses what was declared after the server is a StandInBetween.
    using Between = std::function<StandInReply(const StandInRequest&, const Handler& answer)>;
    void StandBetween(Between between);

    /// In the order in which they came; of every path when none is given.
    std::vector<StandInRequest> Requests(const std::string& path = {}) const;
    /// How many were being answered at the same time, at most.
    int MostAtOnce() const;

protected:
    /// Answers nobody any more: for whoever owns what its handlers use.
    void Stop();

private:
    void AcceptAll(const std::stop_token& stop);
    void Serve(const std::stop_token& stop, TcpConnection& client);
    StandInReply Answer(StandInRequest& request);
    /// False when the connection is over.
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
    std::vector<Client> m_clients; // the accepting thread's own
    std::jthread m_accepting;
};

/// Stands between as long as this object lives, and no thread of the server is in the function afterwards. So it may use
/// all that was declared before it.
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
