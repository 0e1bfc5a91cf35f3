// Lets games ask the servers over HTTP. It hears this machine only: whoever lets others in puts a web server with a
// certificate before it. All bytes are counted while they come in. Nobody waits for somebody slow: where there is no
// room for another, an idle connection has to go, or one that has been slow for some seconds; until then newcomers
// wait.
#pragma once

#include "engine/base/Result.h"
#include "engine/net/Socket.h"
#include "server/Http.h"

#include <fstream>
#include <functional>
#include <list>
#include <optional>
#include <thread>

class WebFront
{
public:
    /// Where a web server stands before it, games and browsers call it by that one's name, and in no other way. Without
    /// one, they call it by its address. So no page from elsewhere asks in its visitors' place, and nobody hands on
    /// what players say to a server at an address of their own machine.
    explicit WebFront(std::string name = {}) : m_name(std::move(name)) {}
    ~WebFront() { End(); }

    /// Takes that port, or any free one. Whoever asks waits until somebody answers.
    Result<void> Open(uint16_t port = 0);
    uint16_t Port() const { return m_socket.LocalAddress().port; }
    std::string Url(const std::string& path = "/") const;

    /// Called on a thread of its own, for one after the other, until it ends.
    using OnQuestion = std::function<HttpReply(const HttpRequest&)>;
    /// How much whoever asks has cost lately: who has cost less is answered first.
    using CostOf = std::function<double(const HttpRequest&)>;
    void Begin(OnQuestion answer, CostOf costOf = {});
    void End() { m_thread = {}; }

private:
    /// What stands before a request's body.
    struct Head
    {
        HttpRequest request;
        size_t size = 0, bodySize = 0;
        bool isLast = false; // the other side closes then
        int refused = 0;     // with that status
    };
    struct Guest
    {
        Socket socket;
        std::string received, unsent;
        double since = 0.0;           // in seconds: of what he does now, or of when he has last done something
        double restsUntil = 0.0;      // in seconds: after having asked for too much, nothing is answered before
        size_t sent = 0;              // of what is unsent
        std::ifstream file;           // that follows it
        size_t left = 0;              // of the file
        size_t dropped = 0;           // of what came after he was refused
        std::optional<Head> question; // that waits for its turn, also where its body isn't all there
        double cost = 0.0;            // of its asker, when that was looked up
        bool hasMore = false;  // to ask, perhaps: it has come with what was answered, and waits for the next round
        bool wasLetIn = false; // he had asked whether he may send what is long
        bool hasAsked = false; // and was answered
        bool isLast = false;   // nothing that he sends is read any more
        bool isGone = false;

        /// Nothing has to come or go before the answer.
        bool IsNext(double now) const { return question && restsUntil <= now; }
        /// In favour of a newcomer.
        bool MayGo(double now) const;
        size_t Held() const { return received.capacity() + unsent.capacity(); }
    };

    void Run(const std::stop_token& stop);
    bool HasRoom() const;
    void Accept();
    /// Ends what is over, idle or slow for too long, or holds too much.
    void MakeRoom();
    /// The connection that may go and has done so for longest, or the oldest one.
    void DropOne();
    /// What has come is received, and what waits is sent.
    void Serve(Guest& guest);
    /// A question waits for its turn, if there is one.
    void LineUp(Guest& guest);
    /// Some of them, until others may have come. Whoever asks many at once lets the others in between.
    void AnswerSome();
    static void Receive(Guest& guest);
    /// Nothing where more of it has to come.
    static std::optional<Head> HeadOf(const std::string& received);
    double CostNow(const Guest& guest) const;
    /// Leaves nothing to send where more of it has to come first.
    void Answer(Guest& guest, Head head);
    static void Reply(Guest& guest, const HttpReply& reply, bool hasBody = true);
    /// The address that asks. A web server before this one says so; others would speak for themselves.
    std::string AskerOf(const HttpRequest& request) const;
    /// As far as it goes without waiting.
    static void Send(Guest& guest);
    bool IsForeign(const HttpRequest& request) const;

    std::string m_name;
    OnQuestion m_answer;
    CostOf m_costOf;
    Socket m_socket;
    std::list<Guest> m_guests; // the thread's own
    std::jthread m_thread;
};
