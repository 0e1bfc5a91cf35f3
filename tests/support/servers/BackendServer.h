// The game's servers within the test's process. They answer as ./serve does, except where the test answers itself,
// delays answers or loses them.
//
//     BackendServer server;
//     ... the game signs up at server.Url() ...
//     EXPECT_EQ(server.Player("Kim")["attribs"]["name"].Text(), "Kim");
#pragma once

#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "server/GameServers.h"
#include "support/servers/SentByGames.h"
#include "support/servers/StandInServer.h"

#include <algorithm>
#include <chrono>
#include <gtest/gtest.h>
#include <set>
#include <thread>

class BackendServer : public GameServers, public StandInServer
{
public:
    explicit BackendServer(const ServerOptions& options = {})
        : GameServers(options), m_packsFolder(options.folder + "/packs")
    {
        Otherwise([this](const StandInRequest& request) { return AnswerOf(*this, request); });
    }
    ~BackendServer() { Stop(); }

    using StandInServer::On;

    /// From now on, `others` answer all requests at this address.
    void GiveWayTo(GameServers& others)
    {
        StandBetween([&](const StandInRequest& request, const Handler&) { return AnswerOf(others, request); });
    }

    /// Waits until the server offers exactly the packs in its folder, which it reads in the background. Returns false
    /// if that takes too long.
    bool OffersItsPacks()
    {
        std::set<std::string> there, offered;
        for (const std::string& file : Files::List(m_packsFolder))
            if (file.ends_with(".tar.gz"))
                there.insert(Encoding::ToHex(Digest::Sha256(Files::Read(m_packsFolder + "/" + file).ValueOr(""))));
        for (int i = 0; i < 3000; ++i) {
            const HttpReply reply = GameServers::Answer({.method = "GET", .path = "/content/packs/any"});
            const Json told = Json::Parse(reply.body).ValueOr({});
            offered.clear();
            for (const Json& pack : told["packs"].AllItems()) offered.insert(pack["digest"].Text());
            if (told.Has("packs") && offered == there) return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        }
        return false;
    }

private:
    static bool IsForService(const StandInRequest& request) { return !request.path.starts_with("/v1/app/"); }
    /// Whether the request comes from a game. Tests that ask by themselves leave out the secret key, or ask the
    /// services as games do.
    static bool IsFromGame(const StandInRequest& request)
    {
        const auto fields = request.Fields();
        return (IsForService(request) && request.method == "POST") ||
               std::ranges::count(fields, "secret_key", &HttpRequest::Field::first) > 0;
    }
    static StandInReply AnswerOf(GameServers& servers, const StandInRequest& request)
    {
        HttpReply reply = servers.Answer(request);
        const bool isUndeclared =
            (reply.status == 404 && !IsForService(request)) || Text::Contains(reply.body.substr(0, 200), "E_FIELD");
        if (IsForService(request) || IsFromGame(request)) SentByGames::Note(servers, request);
        EXPECT_FALSE(isUndeclared && IsFromGame(request))
            << "The servers must know all that games send: " << request.path << " " << reply.body;
        if (!reply.file.empty()) reply.body = Files::Read(reply.file).ValueOr("");
        return {reply.status, std::move(reply.body), std::move(reply.headers)};
    }

    std::string m_packsFolder;
};
