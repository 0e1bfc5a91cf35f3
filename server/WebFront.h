// Receives games' requests over HTTP. It only accepts connections from this machine; to let others in, put a web server
// with a certificate before it. All bytes count while they are received. Slow clients don't delay others: if there is
// no room for a new connection, an idle one is closed, or one that has been slow for some seconds, or that waits for
// one more long answer; until then, new ones wait.
#pragma once

#include "engine/base/Result.h"
#include "engine/net/Socket.h"
#include "server/Budgets.h"
#include "server/Http.h"

#include <fstream>
#include <functional>
#include <list>
#include <optional>
#include <thread>

class WebFront
{
public:
    /// `name` is that of the web server before it, if there is one; requests for any other name are refused. Without
    /// one, clients use the address. This keeps pages of other sites from sending requests in their visitors' names,
    /// and others from passing players' requests on to a server on their own machine.
    explicit WebFront(std::string name = {}) : m_name(std::move(name)) {}
    ~WebFront() { End(); }

    /// Raises the limit of files that this program may open, since each connection needs one.
    static void AllowManyConnections();
    /// Opens this port, or any free one. Requests wait until Begin is called.
    Result<void> Open(uint16_t port = 0);
    uint16_t Port() const { return m_socket.LocalAddress().port; }
    std::string Url(const std::string& path = "/") const;

    /// Called on a thread of its own for one request after another, until End.
    using OnQuestion = std::function<HttpReply(const HttpRequest&)>;
    /// Returns what the asker has caused lately. Those with less are answered earlier. Slow ones get only a part of the
    /// time, so that others rarely find a long answer before them.
    using RecentOf = std::function<Servers::Budgets::Recent(const HttpRequest&)>;
    void Begin(OnQuestion answer, RecentOf recentOf = {});
    void End() { m_thread = {}; }

private:
    /// The header of a request.
    struct Head
    {
        HttpRequest request;
        size_t size = 0, bodySize = 0;
        bool isLast = false; // the other side closes then
        int refused = 0;     // status of the refusal; 0: accepted
    };
    struct Guest
    {
        Socket socket;
        std::string received, unsent;
        double since = 0.0;           // in seconds: start of the current activity, or end of the last one
        double restsUntil = 0.0;      // in seconds: after having asked for too much, nothing is answered before
        size_t sent = 0;              // bytes of `unsent` that have been sent
        std::ifstream file;           // the file that follows
        size_t left = 0;              // remaining bytes of the file
        size_t dropped = 0;           // bytes received after a refusal
        std::optional<Head> question; // the next request, once its header is complete
        bool hasMore = false;  // further bytes have arrived with the answered request, which may contain the next one
        bool isHasty = false;  // the client doesn't wait for answers before it asks more; games do
        bool hasAsked = false; // a request of the client was answered
        bool hasGivenWay = false; // the request was begun, but others came first
        bool isLast = false;      // nothing more is read from the client
        bool isGone = false;
        /// What the asker had caused when it was last looked up.
        Servers::Budgets::Recent recent;

        /// Whether the request is complete and waits for its turn.
        bool IsWaiting() const;
        /// Whether the connection may be closed in favour of a new one.
        bool MayGo(double now) const;
        size_t Held() const { return received.capacity() + unsent.capacity(); }
    };

    void Run(const std::stop_token& stop);
    /// Waits for clients, this many milliseconds at most, then receives and sends.
    void Hear(int longest);
    bool HasRoom() const;
    void Accept();
    /// Ends what is over, idle or slow for too long, or holds too much.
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
    /// Absent if the head is incomplete.
    static std::optional<Head> HeadOf(const std::string& received);
    Servers::Budgets::Recent RecentNow(const Guest& guest) const;
    /// Whether the request can be answered now.
    bool IsNext(const Guest& guest, double now) const;
    /// Answers the guest's question. It stays if its answer has to give way.
    void Answer(Guest& guest);
    /// Whether the guest's request comes after those of others, who have cost less.
    bool GivesWay(const Guest& guest, double now) const;
    /// Called again and again while a long answer is worked out: returns whether somebody who has cost little waits.
    bool MustGiveWay();
    static void Reply(Guest& guest, const HttpReply& reply, bool hasBody = true);
    /// Returns the asking address. It is only taken from the request's headers if a web server stands before this one,
    /// since clients could invent it.
    std::string AskerOf(const HttpRequest& request) const;
    /// Sends as much as possible without waiting.
    static void Send(Guest& guest);
    bool IsForeign(const HttpRequest& request) const;

    std::string m_name;
    OnQuestion m_answer;
    RecentOf m_recentOf;
    Socket m_socket;
    std::list<Guest> m_guests;    // only used by the thread
    double m_slowRestUntil = 0.0; // in seconds: nobody who is slow gets an answer before
    double m_looksAt = 0.0;       // in terms of WorkTime: when a long answer next looks for others who wait
    double m_insistsFrom = 0.0;   // in seconds: when the next request may go on though it would have to give way
    std::jthread m_thread;
};
