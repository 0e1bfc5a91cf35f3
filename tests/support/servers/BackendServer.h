// The game's servers in a test's own process: they answer as ./serve does, but for what the test answers itself, holds
// back or loses.
//
//     BackendServer server;
//     ... the game signs up at server.Url() ...
//     EXPECT_EQ(server.Player("Kim")["attribs"]["name"].Text(), "Kim");
#pragma once

#include "engine/data/Files.h"
#include "server/GameServers.h"
#include "support/servers/StandInServer.h"

class BackendServer : public GameServers, public StandInServer
{
public:
    explicit BackendServer(const ServerOptions& options = {}) : GameServers(options)
    {
        Otherwise([this](const StandInRequest& request) {
            HttpReply reply = GameServers::Answer(request);
            if (!reply.file.empty()) reply.body = Files::Read(reply.file).ValueOr("");
            return StandInReply{reply.status, std::move(reply.body), std::move(reply.headers)};
        });
    }
    ~BackendServer() { Stop(); }

    using StandInServer::On;
};
