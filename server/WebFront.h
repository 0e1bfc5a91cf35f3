// Receives games' requests over HTTP. It only accepts connections from this machine; to let others in, put a web server
// with a certificate before it. Slow clients don't delay others: if there is no room for a new connection, one is
// closed that is idle, has been slow for some seconds, or waits for yet another long answer. Until then, new
// connections wait.
#pragma once

#include "engine/base/Result.h"
#include "engine/net/SocketWatch.h"
#include "server/Budgets.h"
#include "server/Http.h"
#include "server/Limits.h"

#include <fstream>
#include <functional>
#include <list>
#include <optional>
#include <thread>

class WebFront
{
public:
    /// `name` is the name under which clients reach this server if another web server stands before it; requests for
    /// any other name are refused. Without such a server, clients use the address, and only names of this machine are
    /// accepted. Otherwise, the pages of other sites could send requests in their visitors' names. `connections`: most
    /// connections at the same time. `rush`: seconds of more requests than answers after which the operator is told.
    explicit WebFront(std::string name = {}, size_t connections = Servers::Limits::connections,
                      double rush = Servers::Limits::rush)
        : m_name(std::move(name)), m_mostGuests(connections), m_rush(rush)
    {}
    ~WebFront() { End(); }

    /// Raises the limit of files that this program may open, since each connection needs one.
    static void AllowManyConnections();
    /// Opens this port, or any free one. Requests wait until Begin is called.
    Result<void> Open(uint16_t port = 0);
    uint16_t Port() const { return m_socket.LocalAddress().port; }
    std::string Url(const std::string& path = "/") const;

    /// Answers a request. Called on a thread of its own for one request after another, until End.
    using OnQuestion = std::function<HttpReply(const HttpRequest&)>;
    /// Returns what the asker's requests have cost lately. Askers who have cost less are answered earlier. Those with
    /// many long answers get only a part of the time, so that others rarely have to wait for such an answer.
    using RecentOf = std::function<Servers::Budgets::Recent(const HttpRequest&)>;
    void Begin(OnQuestion answer, RecentOf recentOf = {});
    void End() { m_thread = {}; }

private:
    /// What the header of a request says.
    struct Head
    {
        HttpRequest request;
        size_t size = 0, bodySize = 0;
        bool isLast = false; // whether the client closes the connection after this request
        int refused = 0;     // HTTP status with which the request is refused; 0: accepted
    };
    struct Guest
    {
        Socket socket;
        std::string received, unsent;
        // in seconds: when the client's current activity began or, if there is none, when the last one ended
        double since = 0.0;
        // in seconds: nothing is answered before this time, since the client has asked for too much, or since another
        // thread still works for its request
        double restsUntil = 0.0;
        size_t sent = 0;              // bytes of `unsent` that have been sent
        std::ifstream file;           // the file that is sent after `unsent`
        size_t left = 0;              // remaining bytes of the file
        size_t dropped = 0;           // bytes that were received and dropped after a refusal
        std::optional<Head> question; // the next request, once its header is complete
        // whether more bytes have arrived than the answered request had; they may contain the next one
        bool hasMore = false;
        // whether the client sends further requests before it has its answer, which games never do
        bool isHasty = false;
        bool hasAsked = false;    // whether a request of the client was answered
        bool hasGivenWay = false; // whether work on the request has begun, but was dropped in favour of other clients
        bool isLast = false;      // whether nothing more is read from the client
        bool isGone = false;
        SocketWatch::For awaited = SocketWatch::For::Nothing; // see Watch
        /// How many seconds of work the client's last requests had caused when this was last looked up.
        Servers::Budgets::Recent recent;

        /// Whether the request is complete and waits for its turn.
        bool IsWaiting() const;
        /// Whether the connection may be closed to make room for a new one.
        bool MayGo(double now) const;
        size_t Held() const { return received.capacity() + unsent.capacity(); }
    };

    void Run(const std::stop_token& stop);
    /// Tells the operator if this machine is too slow for its players. `isBehind`: whether requests of players wait
    /// that the last round didn't reach.
    void NoteRush(bool isBehind, double now);
    /// Waits for clients, this many milliseconds at most, then receives and sends.
    void Hear(int longest);
    /// Lets Hear notice when the client has sent something, or can receive the rest of its answer. Closes connections
    /// that have ended.
    void Watch(Guest& guest) const;
    bool HasRoom() const;
    void Accept();
    /// Closes connections that are finished, have been idle or slow for too long, or hold too much memory.
    void MakeRoom();
    /// Closes the connection that has been idle or slow for the longest time, or else the oldest one.
    void DropOne();
    /// Receives what has arrived, and sends what waits.
    void Serve(Guest& guest);
    /// Reads the next request's header from the received bytes, once it is complete.
    void LineUp(Guest& guest);
    /// Answers some of the waiting requests, then returns so that others can arrive. Clients with many requests let
    /// others in between.
    void AnswerSome();
    static void Receive(Guest& guest);
    /// Reads the header of a request; absent if it hasn't arrived completely.
    static std::optional<Head> HeadOf(const std::string& received);
    Servers::Budgets::Recent RecentNow(const Guest& guest) const;
    /// Whether the request can be answered now.
    bool IsNext(const Guest& guest, double now) const;
    /// Answers the guest's request. If the answer has to give way, the request goes on waiting.
    void Answer(Guest& guest);
    /// Whether the guest's request has waited for so long that work on it isn't dropped any more.
    bool Insists(const Guest& guest, double now) const;
    /// Whether the guest's request must wait for those of clients who have caused less work.
    bool GivesWay(const Guest& guest, double now) const;
    /// Called again and again while a long answer is worked out. Hears other clients, and returns whether one waits who
    /// has caused little work.
    bool HearOthers();
    static void Reply(Guest& guest, const HttpReply& reply, bool hasBody = true);
    /// Returns the asking address. It is only taken from the request's headers if a web server stands before this one,
    /// since clients could invent it.
    std::string AskerOf(const HttpRequest& request) const;
    /// Sends as much as possible without waiting.
    static void Send(Guest& guest);
    bool IsForeign(const HttpRequest& request) const;

    std::string m_name;
    const size_t m_mostGuests;
    const double m_rush;
    OnQuestion m_answer;
    RecentOf m_recentOf;
    Socket m_socket;
    SocketWatch m_watch;
    std::list<Guest> m_guests;         // the connected clients; only used by the thread that answers them
    const Guest* m_answered = nullptr; // the client whose request is being answered
    double m_tidiedAt = 0.0;           // in seconds: when MakeRoom last looked through the connections
    size_t m_dropped = 0;              // how many connections were closed to make room
    // in seconds: askers who have had many long answers get no further one before this time
    double m_slowRestUntil = 0.0;
    double m_looksAt = 0.0; // when a long answer next checks whether others wait, as a value of WorkTime
    // A request that has waited for long may run to its end although others wait. After one has done so, the next may
    // do so from this time on, in seconds.
    double m_insistsFrom = 0.0;
    double m_keptUpAt = 0.0; // in seconds: when no player's request has last had to wait for the next round
    std::jthread m_thread;
};
