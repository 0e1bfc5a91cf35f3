// Stands in for every web server the game talks to, on the loopback address. A test sets what each path answers and
// reads what was asked.
//
//     StandInServer server;
//     server.On("/login", StandInReply::Json(R"({"ok":true})"));
//     ... the game asks server.Url("/login") ...
//     EXPECT_EQ(server.Requests("/login").at(0).body, "name=Kim");
#pragma once

#include "engine/net/TcpListener.h"
#include "engine/net/WebHeaders.h"

#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

class Certificate;

struct StandInRequest
{
    std::string method;
    std::string path;  // without the query
    std::string query; // without the question mark
    WebHeaders headers;
    std::string body;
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

class StandInServer
{
public:
    StandInServer() : StandInServer(nullptr) {}
    /// Speaks https with that certificate.
    explicit StandInServer(const Certificate* certificate);
    ~StandInServer();

    std::string Url(const std::string& path = "/") const;

    /// What is asked without a route gets a 404. Handlers run on the server's threads, several at once.
    using Handler = std::function<StandInReply(const StandInRequest&)>;
    void On(const std::string& path, Handler handler);
    void On(const std::string& path, StandInReply reply);

    /// In the order in which they came; of every path when none is given.
    std::vector<StandInRequest> Requests(const std::string& path = {}) const;
    /// How many were being answered at the same time, at most.
    int MostAtOnce() const;

private:
    void AcceptAll(const std::stop_token& stop);
    void Serve(const std::stop_token& stop, TcpConnection& client);
    StandInReply Answer(const StandInRequest& request);
    /// False when the connection is over.
    bool Send(const std::stop_token& stop, TcpConnection& client, const StandInRequest& request,
              const StandInReply& reply);

    TcpListener m_listener;
    std::string m_address;
    mutable std::mutex m_lock;
    std::map<std::string, Handler> m_routes;
    std::vector<StandInRequest> m_requests;
    int m_atOnce = 0, m_mostAtOnce = 0;
    std::vector<std::jthread> m_clients; // the accepting thread's own
    std::jthread m_accepting;
};
