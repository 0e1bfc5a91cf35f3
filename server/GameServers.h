// The game's own servers in one: they keep accounts and what belongs to them, in a folder, and answer whoever asks. A
// WebFront lets games do so.
//
//     GameServers servers({.folder = "server-data"});
//     HttpReply reply = servers.Answer(request);
#pragma once

#include "server/Operations.h"
#include "server/chat/ChatServer.h"

#include <thread>

struct ServerOptions
{
    std::string folder = {};  // where all is kept; empty: in memory
    bool wantsReports = true; // of what players do, for whoever hears of them
    std::function<void(const Json& event)> hearsReport = {};
    bool isForDevelopment = false; // everybody may clear leaderboards and add to the catalogue of items
};

class GameServers
{
public:
    explicit GameServers(const ServerOptions& options = {});

    /// On any thread. While a file "maintenance" lies in their folder, players read that they have to wait.
    HttpReply Answer(const HttpRequest& request);
    /// In seconds of a processor, lately: who has cost them less is answered first.
    double WorkFor(const HttpRequest& request) { return m_operations.WorkFor(request); }

    /// From now on players can talk, at that port or at any free one. Where a web server stands before it, its address
    /// there is the one that games need, such as "play.example.org:6697".
    Result<void> OpenChat(uint16_t port = 0, std::string address = {}) { return m_chat.Open(port, std::move(address)); }

    /// What it knows of a player, with all that is kept for him: null where there is none of that name.
    Json Player(const std::string& userName) const;
    size_t PlayerCount() const;
    struct NewPlayer
    {
        Json attributes; // his user name among them
        Json scores = Json::Object();
        Json money = Json::Object();
        Json save = Json::Object(); // texts by their keys
        bool isMadeUp = false;      // people are found before him, and nobody tells him anything
        bool isSignedIn = false;    // only whoever signs in through the social network may play as him
    };
    /// Who is there already stays as he is.
    void AddPlayer(const NewPlayer& player);

    struct NewClan
    {
        std::string name, description, membership;
        Json attributes, scores;
        std::vector<std::string> members; // by their user names, the owner first, then two who stand in for him
        bool isMadeUp = false;            // it goes to war with whoever finds no rival
        Json defenders = Json::Object();  // whom its members put up there: their texts, by user names
    };
    /// A clan of that name stays as it is.
    void AddClan(const NewClan& clan);

    /// The leagues that the server runs, in the form of the game's calendar. What runs is played to its end as it
    /// began.
    void SetLeagues(const Json& leagues);
    /// Adds to the catalogue, which games only read. Returns its id; empty where it has no name, or a known one.
    std::string AddItem(Json item);

private:
    void ReadLeagues(const std::string& path);

    std::string m_folder;
    mutable Servers::Documents m_documents; // that are read when somebody asks
    mutable Servers::Operations m_operations;
    Servers::ChatServer m_chat{m_operations};
    std::jthread m_tidier; // of the database's file
};
