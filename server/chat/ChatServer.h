// Where players talk: a server of the chat protocol that their games speak (RFC 1459), on this machine. Who may come,
// and into which channels, it reads in what the other servers keep.
#pragma once

#include "engine/net/TcpListener.h"
#include "server/Operations.h"

#include <deque>
#include <list>
#include <set>
#include <thread>

namespace Servers {

class ChatServer
{
public:
    explicit ChatServer(Operations& operations) : m_operations(operations) {}

    /// At that port, or at any free one. Games are told the address: none is this machine's.
    Result<void> Open(uint16_t port = 0, std::string address = {});
    /// What a player's device needs to come in, with a password of its own; refused while the chat is closed.
    Json InviteOf(Call& call) const;

    static Documents::Keys KeysOfPassword(const Json& password);

private:
    static constexpr double mostAtOnce = 60.0;
    struct Guest
    {
        std::shared_ptr<TcpConnection> line;
        std::string received, nick, password;
        bool hasSaidWho = false;              // what comes before that gets no answer yet
        std::string player, userName, device; // once he is in
        std::set<std::string> channels;
        double allowance = mostAtOnce; // lines that he may say now
        double filledAt = 0.0;
        double heardAt = 0.0; // in seconds, and when he was asked whether he is there
        double askedAt = 0.0;
        uint64_t asked = 0, answered = 0;                  // how often
        std::deque<std::pair<uint64_t, std::string>> told; // lines, and the question whose answer confirms each

        bool IsIn() const { return !player.empty(); }
        std::string Prefix() const { return ":" + nick + "!username-" + userName + "@players"; }
        /// By his own nick, or by that of another device of his.
        bool IsCalled(const std::string& name) const;
    };
    struct Line
    {
        std::string command;
        std::vector<std::string> parts; // the last one may have spaces

        static Line Of(std::string text);
        const std::string& operator[](size_t part) const;
    };

    void Run(const std::stop_token& stop);
    void Listen(Guest& guest);
    void Answer(Guest& guest, const Line& line);
    void LetIn(Guest& guest);
    void Join(Guest& guest, const std::string& channel);
    void Leave(Guest& guest, const std::string& channel, const std::string& line);
    void Say(Guest& guest, const std::string& target, const std::string& text);
    /// False where nobody is called so.
    bool TellPlayer(const Guest& from, const std::string& nick, const std::string& text);
    /// False for what is known.
    bool Keep(const std::string& from, const std::string& channel, const std::string& text);
    void TellHistory(Guest& guest, const std::string& question);
    void TellWhoIs(Guest& guest, const std::string& nick);
    /// Removes users from the channels of alliances that they have left.
    void CheckChannels();
    /// Lets made-up members answer a player. Returns false if none of them was addressed.
    bool AnswerForMadeUp(const Guest& guest, const std::string& target, const std::string& text);

    /// Sends a question. Its answer proves that the client has received everything before it.
    static void AskWhetherHeIsThere(Guest& guest);
    static void TellAndAsk(Guest& guest, const std::string& line);
    void Confirm(Guest& guest);
    Guest* Find(const std::string& nick);
    std::string NickNow(const std::string& nick);
    Guest& LongestSilent();
    void MakeRoomFor(const std::string& player);
    void CloseSlow();
    void DropGone();
    static void Send(const Guest& guest, const std::string& line);
    static void Reply(const Guest& guest, const char* number, const std::string& rest);
    void SendAll(const std::string& channel, const std::string& line, const Guest* but = nullptr);

    Operations& m_operations;
    TcpListener m_listener;
    std::string m_address;
    std::list<Guest> m_guests;
    std::jthread m_thread; // all of the above is its own
};

}
