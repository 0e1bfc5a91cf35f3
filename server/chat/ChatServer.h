// The players' chat: a server for the protocol that their games use (RFC 1459), on this machine. The data of the other
// servers tells who may connect, and to which channels.
#pragma once

#include "engine/net/TcpListener.h"
#include "server/Operations.h"

#include <deque>
#include <list>
#include <map>
#include <set>
#include <thread>

namespace Servers {

class ChatServer
{
public:
    /// `linesASecond`: how many lines each player may write in the long run. Five times as many may come at once.
    /// `most`: most connections of players.
    ChatServer(Operations& operations, double linesASecond, size_t most)
        : m_operations(operations), m_mostGuests(most), m_linesASecond(linesASecond)
    {}

    /// Opens this port; 0: any free one. `address` is where games connect; empty: this machine.
    Result<void> Open(uint16_t port = 0, std::string address = {});
    /// Returns what a player's device needs to connect, including a password of its own. Refuses if the chat is closed,
    /// or if the player's name can't be used there.
    Json InviteOf(Call& call) const;

    static Documents::Keys KeysOfPassword(const Json& password);

private:
    // commands that a client may send at once, and further ones in each second; the rest waits
    static constexpr double mostAtOnce = 60.0, commandsASecond = 20.0;
    struct Guest
    {
        std::shared_ptr<TcpConnection> line;
        std::string received, nick, password;
        bool hasSent = false;                 // whether the client has sent something that wasn't received yet
        bool hasSaidWho = false;              // whether the client has introduced itself; only then can it be let in
        std::string player, userName, device; // the client's account and device; empty until the client is accepted
        double home = 0.0;                    // a number that players at the same address share
        std::string usualNick; // the chat name of the player's first device; further devices have other names
        std::set<std::string> channels;
        double allowance = mostAtOnce; // number of commands that the client may send now
        double filledAt = 0.0;
        // in seconds: when something was last received from the client, and when the client was last asked for a sign
        // of life
        double heardAt = 0.0;
        double checkedAt = 0.0; // when the server has last looked whether the client may still be there
        double askedAt = 0.0;
        // number of the last PING to the client, and of the last one that the client has answered
        uint64_t asked = 0, answered = 0;
        // lines that were sent to the client, each with the number of the PING whose answer confirms it
        std::deque<std::pair<uint64_t, std::string>> told;

        bool IsIn() const { return !player.empty(); }
        std::string Prefix() const { return ":" + nick + "!username-" + userName + "@players"; }
        /// Whether messages to this name reach the client: it is the client's own name, or that of the player's first
        /// device. False until the client has signed in.
        bool IsCalled(const std::string& name) const;
    };
    struct Line
    {
        std::string command;
        std::vector<std::string> parts; // the words after the line's command; only the last one may contain spaces

        static Line Of(std::string text);
        const std::string& operator[](size_t part) const;
    };

    void Run(const std::stop_token& stop);
    /// Accepts new connections for a moment, so that many of them don't delay the talk. If too many haven't signed in
    /// yet, the oldest of these make room.
    void AcceptSome();
    /// Answers the lines of all players, beginning with those who have caused less work. When a round takes too long,
    /// the others wait for the next one.
    void ListenToAll();
    /// Handles the guest's lines for `turn` seconds of processor time at most.
    void Listen(Guest& guest, double turn);
    void Answer(Guest& guest, const Line& line);
    void LetIn(Guest& guest);
    void Join(Guest& guest, const std::string& channel);
    void Leave(Guest& guest, const std::string& channel, const std::string& line);
    void Say(Guest& guest, const std::string& target, const std::string& text);
    /// Sends a line to all devices of a player. Returns false if no player has this name.
    bool TellPlayer(const Guest& from, const std::string& nick, const std::string& text);
    /// Stores a line, if the channel is one whose lines are kept. `home` is the number of the sender's address. Returns
    /// false if the same line was stored already.
    bool Keep(const std::string& from, double home, const std::string& channel, const std::string& text);
    /// Whether the guest may say this to the channel or player now. If so, it counts as said.
    bool MaySay(const Guest& guest, const std::string& target, const std::string& text);
    void TellHistory(Guest& guest, const std::string& question);
    void TellWhoIs(Guest& guest, const std::string& nick);
    /// Whether the guest `by` hears when the other one comes into the channel or leaves it. In channels for everybody,
    /// only a player's own devices hear of each other, since there may be thousands of guests.
    static bool IsSeen(const Guest& guest, const Guest& by, const std::string& channel);
    /// Sends a line about the guest's coming or leaving to all who hear of it.
    void TellOfMove(const Guest& guest, const std::string& channel, const std::string& line);
    /// Looks at guests who weren't looked at lately: removes them from the channels of alliances that they have left,
    /// and from the chat if they were signed out.
    void CheckSome(double now);
    void Check(Guest& guest);
    /// Lets a made-up player answer a private message, or a line in an alliance's channel that contains the made-up
    /// player's name. Returns false if no made-up player was addressed.
    bool AnswerForMadeUp(const Guest& guest, const std::string& target, const std::string& text);

    /// Sends the client a PING. The answer proves that the client has received everything that was sent before.
    static void Ping(Guest& guest);
    static void TellAndAsk(Guest& guest, const std::string& line);
    void Confirm(Guest& guest);
    Guest* Find(const std::string& nick);
    std::string NickNow(const std::string& nick);
    void MakeRoomFor(const std::string& player);
    void CloseSlow();
    void DropGone();
    static void Send(const Guest& guest, const std::string& line);
    static void Reply(const Guest& guest, const char* number, const std::string& rest);
    void SendAll(const std::string& channel, const std::string& line, const Guest* but = nullptr);

    Operations& m_operations;
    TcpListener m_listener;
    std::string m_address;
    SocketWatch m_watch;
    std::list<Guest> m_guests;
    std::map<std::string, double> m_work; // each player's recent work, in seconds of processor time
    const size_t m_mostGuests;
    const double m_linesASecond;
    // until when the lines of a player, and of an address in a channel, would take at the pace that is allowed in the
    // long run; see MaySay
    std::map<std::string, double> m_talksUntil;
    std::map<std::pair<double, std::string>, double> m_homesTalkUntil;
    std::jthread m_thread; // runs the chat; everything above is only used by this thread
};

}
