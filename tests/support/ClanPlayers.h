// Players of one server and their clans. The players take turns on this device.
#pragma once

#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Text.h"
#include "engine/scene/SceneObject.h"
#include "services/utilities/ServiceSettings.h"
#include "support/Hears.h"
#include "support/links/SecondPlayer.h"
#include "support/servers/ServerCalls.h"

#include <algorithm>
#include <set>

class ClanPlayers : public testing::Test
{
protected:
    using Backend = QV_AsyncMultiplayer;

    explicit ClanPlayers(const ServerOptions& options = {.isForDevelopment = true}) : server(options) {}
    void SetUp() override
    {
        ServiceSettings::backendInstead = SecondPlayer::Message() ? SecondPlayer::Message() : server.Url("");
        // switches off a check that players don't share a device, as they do here
        QV_ServerLayer::IsEnabledUserNameAntiHack = false;
    }
    ~ClanPlayers() override { End(); }

    static Backend& Manager() { return *Backend::Instance(); }
    static QV_Clan& Clan() { return *Manager().PlayersClan(); }
    static std::string Role() { return EnumText(Manager().player->clanRole); }

    static void End()
    {
        if (Backend::Instance()) Manager().Object().DestroyNow();
    }
    /// Starts the player's game; the first time, this creates their account.
    static void Play(const std::string& name)
    {
        End();
        Backend::ResetCache();
        Hear(Backend::OnAsyncSuccessEvent, [] { Backend::Init(); });
        static std::set<std::string> known;
        Hear(Backend::OnLoginSuccessEvent, [&] {
            if (!known.insert(name).second) return Manager().Login(name, QV_Login_Type::UserName, {});
            Manager().CreateLogin({.userName = name}, {});
        });
        EXPECT_TRUE(RunFramesUntil([] { return !Backend::IsBusy(); }));
    }
    template <class Told, class Ask> static void Hear(Told& event, Ask ask) { EXPECT_TRUE(Hears(event, ask)); }
    static void Found(const std::string& name, const char* membership = "open")
    {
        Hear(Backend::OnCreateClanSuccessEvent, [&] {
            Manager().clans.CreateClan(Json::Members{{"name", name}, {"membership", membership}, {"tag", "OAK"}}, {});
        });
        EXPECT_TRUE(RunFramesUntil([] { return !Backend::IsBusy(); }));
    }
    static Backend::Clan Find(const std::string& name)
    {
        Backend::Clan found;
        const Connection hears = Backend::OnSearchClansSuccessEvent.Connect([&](const auto& clans, const auto&) {
            if (!clans.empty()) found = clans.front();
        });
        Hear(Backend::OnSearchClansSuccessEvent, [&] { Manager().clans.SearchClans({{"name", name}}, 1, 0, {}); });
        return found;
    }
    /// Lets the leader invite a player, who may return to the clan by that though they have just left it.
    void Invite(const std::string& leader, const std::string& clan, const std::string& who,
                const std::string& device) const
    {
        const Json invited = Json::Items{Json::Members{{"mode", "username"}, {"id", who}}};
        const Form form{{"mode", "username"}, {"id", leader}, {"users", invited.Write()}};
        EXPECT_EQ(ErrorOf(Tell(server, "groups/clan/" + clan + "/invites", form, device)), "");
    }
    /// Brings two players into one clan. Each plays in a process of their own, and both processes call this function.
    /// It returns the second player's process to the first player, and null to the second one.
    std::unique_ptr<SecondPlayer> MeetInForest()
    {
        const bool isSecond = SecondPlayer::Message();
        Play(isSecond ? "Elm" : "Oak");
        if (isSecond) {
            Hear(Backend::OnClanAutoJoinedSuccessEvent,
                 [] { Manager().clans.SendClanJoinRequest(Find("Forest"), ClanRole::none, {}, {}); });
            return nullptr;
        }
        Found("Forest");
        auto second = std::make_unique<SecondPlayer>(server.Url(""));
        EXPECT_TRUE(RunFramesUntil([&] { return server.Player("Elm")["trail"].Count() > 0; }))
            << "Elm should be in the clan";
        return second;
    }
    // key of a shared text that all members may change: the servers take it for that of an event which they don't know
    static constexpr const char* counted = "Countx1:";
    static int Count() { return ::Text::ToInt(Clan().savedData[counted]).value_or(0); }
    static std::vector<std::string> Members()
    {
        std::vector<std::string> members;
        for (const auto& member : Clan().members)
            members.push_back(member->userName + " " + EnumText(member->clanRole));
        std::ranges::sort(members);
        return members;
    }

    BackendServer server;
};
