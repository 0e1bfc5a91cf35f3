// What players do in their clans, as their games ask for it and hear of it.
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/QV_Clan.h"
#include "engine/base/Connections.h"
#include "engine/data/Text.h"
#include "engine/scene/SceneObject.h"
#include "services/utilities/ServiceSettings.h"
#include "support/Frames.h"
#include "support/SecondPlayer.h"
#include "support/ServerCalls.h"

#include <functional>
#include <gmock/gmock.h>
#include <set>

using testing::ElementsAre;
using Backend = QV_AsyncMultiplayer;

namespace {

class Clans : public testing::Test
{
protected:
    void SetUp() override
    {
        ServiceSettings::backendInstead = SecondPlayer::Message() ? SecondPlayer::Message() : server.Url("");
        QV_ServerLayer::IsEnabledUserNameAntiHack = false; // they share a device
    }
    ~Clans() override { End(); }

    static Backend& Manager() { return *Backend::Instance(); }
    static QV_Clan& Clan() { return *Manager().PlayersClan(); }
    static std::string Role() { return EnumText(Manager().player->clanRole); }

    static void End()
    {
        if (Backend::Instance()) Manager().Object().DestroyNow();
    }
    /// His game begins, with an account that he may have had before.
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
    /// Runs until it is raised.
    template <class... Args, class Ask> static void Hear(Event<Args...>& event, Ask ask)
    {
        bool isRaised = false;
        const Connection hears = event.Connect([&](const auto&...) { isRaised = true; });
        ask();
        EXPECT_TRUE(RunFramesUntil([&] { return isRaised; }));
    }
    static void Found(const std::string& name, const char* membership = "open")
    {
        Hear(Backend::OnCreateClanSuccessEvent, [&] {
            Manager().CreateClan(Json::Members{{"name", name}, {"membership", membership}, {"tag", "OAK"}}, {});
        });
        EXPECT_TRUE(RunFramesUntil([] { return !Backend::IsBusy(); }));
    }
    static Backend::Clan Find(const std::string& name)
    {
        Backend::Clan found;
        const Connection hears = Backend::OnSearchClansSuccessEvent.Connect([&](const auto& clans, const auto&) {
            if (!clans.empty()) found = clans.front();
        });
        Hear(Backend::OnSearchClansSuccessEvent, [&] { Manager().SearchClans({{"name", name}}, 1, 0, {}); });
        return found;
    }
    static int Count() { return ::Text::ToInt(Clan().savedData["count"]).value_or(0); }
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

}

TEST_F(Clans, AreJoinedLedAndLeft)
{
    Play("Oak");
    Found("Forest");
    EXPECT_EQ(Role(), "owner");
    EXPECT_THAT(Members(), ElementsAre("Oak owner"));

    Play("Elm");
    Hear(Backend::OnClanAutoJoinedSuccessEvent,
         [] { Manager().SendClanJoinRequest(Find("Forest"), ClanRole::none, {}, {}); });
    EXPECT_EQ(Role(), "member");
    EXPECT_THAT(Members(), ElementsAre("Elm member", "Oak owner"));

    Play("Oak");
    Hear(Backend::OnClanUpdateSuccessEvent, [] { Manager().UpdateClan(Json::Members{{"membership", "closed"}}, {}); });
    EXPECT_EQ(Clan().privacy, ClanPrivacy::closed);
    EXPECT_EQ(Clan().tag, "OAK") << "the rest stays";

    Play("Ash");
    Hear(Backend::OnClanJoinRequestSuccessEvent,
         [] { Manager().SendClanJoinRequest(Find("Forest"), ClanRole::none, {}, {}); });
    EXPECT_FALSE(Manager().player->HasJoinedClan()) << "he has to wait";

    Play("Oak");
    Hear(Backend::OnClanListJoinRequestsSuccessEvent, [] { Manager().GetClanJoinRequests({}); });
    ASSERT_EQ(Clan().requests.requestList.size(), 1u);
    EXPECT_EQ(Clan().requests.requestList[0].user->userName, "Ash");
    Hear(Backend::OnClanRespondJoinRequestsSuccessEvent,
         [] { Manager().RespondClanJoinRequests(ClanRole::rookie, Clan().requests.requestList, {}, {}); });
    EXPECT_EQ(Clan().requests.PendingReplies(), 0);
    Hear(Backend::OnClanListMembersSuccessEvent, [] { Manager().GetClanMembers(true, {}); });
    EXPECT_THAT(Members(), ElementsAre("Ash rookie", "Elm member", "Oak owner"));
    Hear(Backend::OnClanPromotionSuccessEvent, [] { Manager().PromoteClanMember("Elm", ClanRole::co_leader, {}); });
    Hear(Backend::OnClanPromotionSuccessEvent, [] { Manager().PromoteClanMember("Ash", ClanRole::member, {}); });
    Hear(Backend::OnClanDemotionSuccessEvent, [] { Manager().DemoteClanMember("Ash", ClanRole::rookie, {}); });
    EXPECT_THAT(Members(), ElementsAre("Ash rookie", "Elm co_leader", "Oak owner"));

    Play("Ash");
    EXPECT_EQ(Clan().name, "Forest") << "his profile says so";
    EXPECT_EQ(Role(), "rookie");
    Play("Elm");
    Hear(Backend::OnClanListMembersSuccessEvent, [] { Manager().GetClanMembers(true, {}); });
    Hear(Backend::OnRemoveClanMemberSuccessEvent, [] { Manager().RemoveClanMember("Ash", {}); });
    Play("Ash");
    EXPECT_FALSE(Manager().player->HasJoinedClan());
    Hear(Backend::OnClanMemberKickedEvent, [] { Manager().PollNotificationsOnce({}); });

    Play("Oak");
    Hear(Backend::OnPlayerLeftClanEvent, [] { Manager().LeaveClan({}); });
    EXPECT_FALSE(Manager().player->HasJoinedClan());
    EXPECT_GT(Manager().player->clansLeftData.ClanLeftTimestamp(Find("Forest")->id), 0);
    Play("Elm");
    EXPECT_EQ(Role(), "owner") << "the next in rank follows";
    Hear(Backend::OnDeleteClanSuccessEvent, [] { Manager().DeleteClan(true, {}); });
    EXPECT_EQ(Find("Forest"), nullptr);
}

/// The owner's game is another one.
TEST_F(Clans, TellWhatTheirLeadersDoMeanwhile)
{
    const Form oak{{"mode", "username"}, {"id", "Oak"}}, elm{{"user:mode", "username"}, {"user:id", "Elm"}};
    const auto with = [&](Form more) { return more.insert(more.end(), oak.begin(), oak.end()), more; };
    const auto poll = [] { Manager().PollNotificationsOnce({}); };
    Tell(server, "profile/username/Oak/new", {}, "Oak");
    const Form closed{{"name", "Forest"}, {"membership", "closed"}};
    const Json made = Tell(server, "groups/clan/user/username/Oak/new", closed, "Oak")["clan"];
    const std::string clan = "groups/clan/" + made["id"].Text(), requests = clan + "/membership/requests";

    Play("Elm");
    Hear(Backend::OnClanJoinRequestSuccessEvent,
         [] { Manager().SendClanJoinRequest(Find("Forest"), ClanRole::none, {}, {}); });
    const Json asked = Ask(server, requests + "?mode=username&id=Oak", "Oak")["membership_requests"][0]["request_id"];
    const Json answers = Json::Items{Json::Members{{"accept", true}, {"request_ids", Json::Items{asked}}}};
    Tell(server, requests, with({{"requests", answers.Write()}}), "Oak");
    Hear(Backend::OnClanAutoJoinedSuccessEvent, poll);
    EXPECT_THAT(Members(), ElementsAre("Elm member", "Oak owner"));

    Tell(server, clan + "/user/username/Oak/remove", elm, "Oak");
    Hear(Backend::OnClanMemberKickedEvent, poll);
    EXPECT_FALSE(Manager().player->HasJoinedClan());
    Tell(server, clan + "/invites", with({{"users", R"([{"mode":"username","id":"Elm"}])"}}), "Oak");
    Hear(Backend::OnGetPendingClanInvitesSuccessEvent, poll);
    ASSERT_EQ(Manager().player->clanInvites.inviteList.size(), 1u);
    Hear(Backend::OnClanAutoJoinedSuccessEvent, [] { Manager().player->clanInvites.inviteList[0].AcceptInvite(); });
    Tell(server, clan + "/delete", with({{"force", "1"}}), "Oak");
    Hear(Backend::OnClanDissolvedEvent, poll);
    EXPECT_FALSE(Manager().player->HasJoinedClan());
}

TEST_F(Clans, ChangeWhatTheyShareOneAtATime)
{
    constexpr int each = 10;
    const bool isSecond = SecondPlayer::Message();
    Play(isSecond ? "Elm" : "Oak");
    std::optional<SecondPlayer> second;
    if (isSecond) {
        Hear(Backend::OnClanAutoJoinedSuccessEvent,
             [] { Manager().SendClanJoinRequest(Find("Forest"), ClanRole::none, {}, {}); });
    } else {
        Found("Forest");
        second.emplace(server.Url(""));
        EXPECT_TRUE(RunFramesUntil([&] { return server.Player("Elm")["trail"].Count() > 0; })) << "he is in it";
    }
    int added = 0, refused = 0; // somebody else had it
    Connections steps;
    Component* owner = Backend::Instance();
    const auto lock = [] { Manager().AcquireLock("count", 60, "add"); };
    steps.Add(Backend::OnAcquireClanLockFailureEvent, owner, [&](const QV_ClanLock* lock, int, auto&&...) {
        EXPECT_TRUE(lock && !lock->userName.empty()) << "he learns who has it";
        ++refused;
    });
    steps.Add(Backend::OnAcquireClanLockSuccessEvent, owner,
              [](auto&&...) { Manager().GetClanSavedData(Manager().PlayersClan(), {"count"}, "add"); });
    const auto write = [](const std::string& tag) {
        if (tag == "add") Manager().UpdateClanSavedData({{"count", std::to_string(Count() + 1)}}, "add");
    };
    steps.Add(Backend::OnGetClanSavedDataSuccessEvent, owner, [=](auto&&, auto&&, const auto& tag) { write(tag); });
    steps.Add(Backend::OnGetClanSavedDataFailureEvent, owner, [=](int code, auto&&, const auto& tag) {
        EXPECT_EQ(code, -130001) << "nobody has written yet";
        write(tag);
    });
    steps.Add(Backend::OnUpdateClanSavedDataSuccessEvent, owner,
              [](auto&&...) { Manager().ReleaseLock("count", false, "add"); });
    steps.Add(Backend::OnReleaseClanLockSuccessEvent, owner, [&](auto&&...) { ++added; });
    for (int tries = 0; added < each && tries < 1000; ++tries) {
        const int before = added + refused;
        lock();
        ASSERT_TRUE(RunFramesUntil([&] { return added + refused > before; }));
    }
    steps.Clear();
    EXPECT_EQ(added, each);
    if (isSecond) return;
    EXPECT_TRUE(RunFramesUntil([&] { return second->HasEnded(); }, 30.0));
    EXPECT_TRUE(second->HasPassed());
    Hear(Backend::OnGetClanSavedDataSuccessEvent, [] { Manager().GetClanSavedData(Manager().PlayersClan(), {}, {}); });
    EXPECT_EQ(Count(), 2 * each);
    Hear(Backend::OnUpdateClanSavedDataSuccessEvent, [] { Manager().UpdateClanSavedData({{"count", ""}}, {}); });
    EXPECT_FALSE(Clan().savedData.contains("count"));
}

TEST_F(Clans, KeepMoneyTogether)
{
    Play("Oak");
    Found("Forest");
    Hear(Backend::OnClanWalletUpdatedEvent, [] { Manager().CreditClanWallet({{"currency_1", 12.5}}, {}); });
    Hear(Backend::OnClanWalletDebitSuccessEvent, [] { Manager().DebitClanWallet({{"currency_1", 2.0}}, {}); });
    EXPECT_EQ(Clan().wallet.GetValue("currency_1"), 10.5);
    Hear(Backend::OnClanWalletDebitFailureEvent, [] { Manager().DebitClanWallet({{"currency_1", 11.0}}, {}); });
    Play("Oak");
    EXPECT_EQ(Clan().wallet.GetValue("currency_1"), 10.5);
    Hear(Backend::OnUpdateClanProfileScoresSuccessEvent, [] {
        Manager().UpdateClanProfileScores({{"hp", "++7"}}, {}, {});
    });
    EXPECT_EQ(Clan().profileScores.hp, 7.0);
}

/// Whoever asked hears of it, and can ask again.
TEST_F(Clans, AnswerThoughTheWayIsGone)
{
    using Tag = const std::string&;
    Play("Oak");
    Found("Forest");
    const Backend::Clan clan = Manager().PlayersClan();
    const std::function<void(Tag)> requests[] = {
        [](Tag tag) {
            Manager().UpdateClan(Json::Members{{"description", "Trees"}}, tag);
        },
        [](Tag tag) { Manager().UpdateClanExistingEventsData(tag); },
        [](Tag tag) { Manager().DeleteClanAttributes({"tag"}, tag); },
        [&](Tag tag) { Manager().GetClanInfo(clan->id, true, tag); },
        [](Tag tag) { Manager().ListClans(tag); },
        [](Tag tag) {
            Manager().SearchClans({{"name", "Forest"}}, 1, 0, tag);
        },
        [](Tag tag) { Manager().GetClanMembers(true, tag); },
        [](Tag tag) { Manager().GetClanJoinRequests(tag); },
        [](Tag tag) { Manager().GetPendingClanInvites(tag); },
        [](Tag tag) { Manager().SendClanInvites({}, tag); },
        [](Tag tag) { Manager().FetchClanRoles(tag); },
        [](Tag tag) {
            Manager().PostClanMessage(Json::Members{{"text", "Hello"}}, tag);
        },
        [&](Tag tag) {
            Manager().GetClanSavedData(clan, {"a", "b"}, tag);
        },
        [](Tag tag) {
            Manager().UpdateClanSavedData({{"a", "1"}, {"b", ""}}, tag);
        },
        [](Tag tag) { Manager().AcquireLock("a", 60, tag); },
        [](Tag tag) { Manager().ReleaseLock("a", true, tag); },
        [](Tag tag) { Manager().AcquireLock(60, tag); },
        [](Tag tag) { Manager().ReleaseLock(tag); },
        [](Tag tag) {
            Manager().UpdateClanProfileScores({{"hp", "1"}}, {}, tag);
        },
        [&](Tag tag) { Manager().GetClanProfileScores(clan->id, tag); },
        [](Tag tag) {
            Manager().CreditClanWallet({{"currency_1", 1.0}}, tag);
        },
        [&](Tag tag) { Manager().FetchClanWallet(clan, tag); },
        [&](Tag tag) { Manager().ForceResetClanRolesCounts(clan, tag); },
        [](Tag tag) { Manager().ForceResetClanMembership(tag); },
    };
    std::set<std::string> failed, answered;
    const Connection fails = Backend::OnServerErrorEvent.Connect([&](int, Tag, Tag tag) { failed.insert(tag); });
    const Connection succeeds = Backend::OnSuccessEvent.Connect([&](Tag tag) { answered.insert(tag); });
    const Connection refuses = Backend::OnFailureEvent.Connect([&](const auto&, Tag tag) { answered.insert(tag); });
    const auto askAll = [&](const std::set<std::string>& ended) {
        for (size_t i = 0; i < std::size(requests); ++i) {
            const std::string tag = Text::Format("request {0}", i);
            requests[i](tag);
            EXPECT_TRUE(RunFramesUntil([&] { return ended.contains(tag) && !Backend::IsBusy(); })) << tag;
        }
    };
    server.StandBetween([](auto&&...) { return StandInReply{.status = 500}; });
    askAll(failed);
    answered.clear();
    server.StandBetween([](const StandInRequest& request, const auto& answer) { return answer(request); });
    askAll(answered);
}

/// The chat itself isn't reached; what the backend says of it is.
TEST_F(Clans, HaveAChannelOfTheirOwnInTheChat)
{
    QV_ServerLayer::IsChatEnabled = true;
    server.On(
        "GET /v1/app/*/chat/user/*/*/join",
        StandInReply::Json(R"({"status": "ok", "connect": {"server": "chat.example", "channels": ["#kravix", "#fans"],
                  "auth": {"username": "u", "password": "p", "nick": "Oak-1-2"}}})"));
    Play("Oak");
    Found("Forest");
    Hear(Backend::OnJoinChatServerSuccessEvent, [] { Manager().JoinChatServer({"#of_<clan_id>"}, {}); });
    std::vector<std::string> names;
    for (const auto& channel : Manager().chatHandler->chatChannels) names.push_back(channel->name);
    EXPECT_THAT(names, ElementsAre("#fans", testing::StartsWith("#Alias"), "#" + Clan().id));
    const std::string path = "/v1/app/" + ServiceSettings::Get().backendAppId + "/chat/user/username/Oak/join";
    EXPECT_THAT(server.Requests(path).back().query, testing::HasSubstr("sess_id=%23of_" + Clan().id));
}
