// All of the game's servers in one object: they store accounts and everything that belongs to them in a folder, and
// answer requests. A WebFront connects them to games.
//
//     GameServers servers({.folder = "server-data"});
//     HttpReply reply = servers.Answer(request);
#pragma once

#include "server/GameLine.h"
#include "server/Operations.h"
#include "server/Orders.h"
#include "server/accounts/Known.h"
#include "server/chat/ChatServer.h"

#include <thread>

struct ServerOptions
{
    std::string folder = {};  // the folder for all data; empty: in memory only
    bool wantsReports = true; // whether games are asked to send reports of what players do
    std::function<void(const Json& event)> hearsReport = {};
    bool isForDevelopment = false; // whether any player may clear leaderboards and add to the catalogue of items
    double linesASecond = 1.0;     // how many lines each player may write in the chat in the long run
    size_t talkers = Servers::Limits::guests; // most connections to the chat
    bool isSound = false; // whether the stored data is known to be undamaged, so that it needn't be checked
};

class GameServers
{
public:
    explicit GameServers(const ServerOptions& options = {});

    /// Answers a request; may be called on any thread. While the folder contains a file "maintenance", players are told
    /// to wait.
    HttpReply Answer(const HttpRequest& request);
    /// Returns how much of the servers' time and room the asker's requests have taken lately. Askers who have taken
    /// less are answered first.
    Servers::Budgets::Recent RecentOf(const HttpRequest& request) { return m_operations.RecentOf(request); }

    /// Returns what the servers take: the route of each operation, with its fields.
    const std::vector<std::shared_ptr<const Servers::Route>>& Routes() const { return m_operations.All(); }
    bool IsForDevelopment() const { return m_operations.IsForDevelopment(); }

    /// Opens the chat at this port, or at any free one. If a web server stands before it, `address` is the one that
    /// games need, such as "play.example.org:6697".
    Result<void> OpenChat(uint16_t port = 0, std::string address = {}) { return m_chat.Open(port, std::move(address)); }

    /// Whether the database has refused something or contains damaged data, so that it should be checked.
    bool HasFailed() const { return m_documents.HasFailed(); }

    /// Returns a player with all stored data; null if there is none with this name.
    Json Player(const std::string& userName) const;
    size_t PlayerCount() const;
    struct NewPassword
    {
        std::string password;
        std::string name; // name with which the player signs in; empty if it isn't known
    };
    /// Gives a player who has forgotten their password a new one, with which they choose their own, and signs out all
    /// their devices. `name` is the user name, the displayed one, or the player's id. If several accounts lead to the
    /// player, "/" and the name with which the player signs in must follow. The failure says why there is none.
    Result<NewPassword> GiveNewPassword(const std::string& name);
    /// Returns everything that the servers know of a player, by the kind of document; the kind "log" has the lines of
    /// their log. `name` as above.
    Result<Json> TellAbout(const std::string& name);
    /// Removes all that. For a year, nobody else gets the player's user names. Returns the number of changed documents.
    Result<int> Forget(const std::string& name);
    struct NewPlayer
    {
        Json attributes; // attributes of the player, including the user name
        Json scores = Json::Object();
        Json money = Json::Object();
        Json save = Json::Object(); // the player's save, as texts by key
        // whether the player is made up: chosen as an opponent only if there are no real ones, and gets no messages
        bool isMadeUp = false;
        bool isSignedIn = false; // whether the account can only be used after signing in through the social network
    };
    /// Adds a player, unless one with this user name exists already.
    void AddPlayer(const NewPlayer& player);

    struct NewClan
    {
        std::string name, description, membership;
        Json attributes, scores;
        std::vector<std::string> members; // the members' user names: the owner first, then two deputies
        bool isMadeUp = false; // whether the alliance is made up: the rival in wars for alliances that find no other
        // the wrestlers with whom members defend nodes in wars: the texts that games store, by the member's user name
        Json defenders = Json::Object();
    };
    /// Adds a clan, unless there is one with this name already.
    void AddClan(const NewClan& clan);

    /// Sets the leagues that the server runs, in the form of the game's calendar. Running leagues are finished with
    /// their old settings.
    void SetLeagues(const Json& leagues);
    /// Adds an item to the catalogue, which games can only read. Returns the item's id; empty if the item has no name,
    /// or if its name exists already.
    std::string AddItem(Json item);

    /// Sets the highest number that players can reach in each general score; higher reports aren't believed. `find`
    /// calculates these limits. It is only called if the stored limits are from another version of the program.
    void SetHighestScores(const std::string& version, const std::function<Json()>& find);

private:
    HttpReply AnswerOrRefuse(const HttpRequest& request);
    /// Calls `use` for each document that names the player, between other requests.
    Result<void> EachAbout(const Servers::Known& player,
                   const std::function<void(Servers::Documents&, const std::string& kind, const std::string& id)>& use);
    Result<std::string> CarryOut(const Servers::Orders::Order& order);
    void ReadLeagues(const std::string& path);
    /// Reads all alliances and players, between requests. Otherwise, lists of them would take twice as long until each
    /// has been in one.
    void LookAhead(const std::stop_token& stop);

    std::string m_folder;
    Servers::GameLine m_line;
    mutable Servers::Documents m_documents; // mutable, since even functions that only read load documents
    mutable Servers::Operations m_operations;
    Servers::ChatServer m_chat;
    std::optional<Servers::Orders> m_orders;
    std::jthread m_tidier; // moves the database's log of changes into the database from time to time
    std::jthread m_reader; // see LookAhead
};
