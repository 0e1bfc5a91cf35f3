// The client's requests about clans and factions (groups of players that the backend has from the beginning), and how
// it reads the answers.
#include "backend/VXLeague.h"
#include "backend/async/ServerClock.h"
#include "backend/client/BusyCount.h"
#include "backend/client/Operations.h"
#include "backend/client/VXAppState.h"
#include "backend/client/VXException.h"
#include "backend/client/VXInventory.h"
#include "backend/client/VXManager.h"
#include "backend/client/VXNotificationMessage.h"
#include "backend/client/VXUser.h"
#include "backend/client/groups/ClanActivityManager.h"
#include "backend/client/groups/VXClan.h"
#include "backend/client/groups/VXFaction.h"
#include "engine/data/Text.h"
#include "engine/scene/SceneObject.h"
#include "support/Hears.h"
#include "support/servers/BackendServer.h"

#include <gmock/gmock.h>

namespace Groups = Vantorix::Events::Groups;
using Vantorix::Events::ActivityFeed, Vantorix::Events::Leagues;

namespace {

// The expected requests show ids in this form, 32 lowercase hex digits. The fixture's clan is made
// from the same id in braces, with dashes and capitals, so the client has to bring it to this
// form.
constexpr const char* clanId = "0123456789abcdef0123456789abcdef";
constexpr const char* itemId = "00000000000000000000000000000005";

/// A server that gives the same answer to every request.
class GroupRequests : public testing::Test
{
protected:
    GroupRequests()
    {
        client.app_id = "kravix";
        VXManager::SetBaseUrl(VXManager::ENVIRONMENT::SANDBOX, server.Url("/v1/app"));
        // This handler stands before the server's own, which it never calls: whatever the request,
        // the reply is m_reply as Answer or Refuse last set it.
        server.StandBetween([this](const StandInRequest&, const StandInServer::Handler&) {
            // The server's threads read m_reply while the test's thread may be writing it.
            const std::lock_guard lock(m_lock);
            return StandInReply::Json(m_reply);
        });
    }
    ~GroupRequests() override { client.Object().DestroyNow(); }

    // Takes the members that follow the status, without braces: "clans": [] makes {"status": "ok",
    // "clans": []}, and an empty text makes {"status": "ok"}.
    void Answer(const std::string& members)
    {
        const std::lock_guard lock(m_lock);
        m_reply = R"({"status": "ok")" + (members.empty() ? "" : ", " + members) + "}";
    }
    // The text is sent through the same StandInReply::Json as an accepted answer, so the client
    // has to find the refusal in the body.
    void Refuse()
    {
        const std::lock_guard lock(m_lock);
        m_reply = R"({"status": "error", "error": {"code": -130003, "code_str": "E_NO", "message": "no"}})";
    }

    /// The last request as one line: "POST path name=value&name=value".
    std::string Sent() const
    {
        const StandInRequest request = server.Requests().back();
        std::string line = request.method + " " + Text::Replace(request.path, "/v1/app/kravix/", "");
        // exchange yields the space before the first field and & before the later ones; without
        // fields the line ends with the path. Names and values are joined without escaping, so A &
        // B appears as it is.
        char before = ' ';
        for (const auto& [name, value] : request.Fields())
            if (name != "secret_key" && name != "once") line += std::exchange(before, '&') + name + "=" + value;
        return line;
    }

    /// Calls the operation twice: the server first accepts it, then refuses it. Each time exactly one event must report
    /// the result, and the number of open requests must return to what it was.
    template <class... Results> void Check(const Vantorix::Operation<Results...>& operation,
                                           const std::function<void()>& call, const std::string& sent,
                                           const std::string& reply = {})
    {
        SCOPED_TRACE(sent);
        // Both counts run on through the two rounds: they must be 1 and 0 after the accepted
        // request, 1 and 1 after the refused one. A second event, or one of the wrong kind, breaks
        // the pair.
        int successes = 0, failures = 0;
        const Connection succeeds = operation.succeeded.Connect([&](const auto&...) { ++successes; });
        const Connection fails = operation.failed.Connect([&](const VXException&, const std::string&) { ++failures; });
        for (bool isRefused : {false, true}) {
            isRefused ? Refuse() : Answer(reply);
            {
                // The gate surrounds just the call, not the wait for the reply, so the request has
                // to stay counted after the gate is gone.
                const BusyCount::Gate gate(BusyCount::Gate::Kind::Counted);
                call();
            }
            // Holds only if no request was open before. The wait below sees to that for the next
            // round and the next Check.
            EXPECT_EQ(BusyCount::Get(), 1);
            // ASSERT leaves Check, not the test that called it, so the remaining operations are
            // still tried.
            ASSERT_TRUE(RunFramesUntil([] { return BusyCount::Get() == 0; }));
            EXPECT_EQ(Sent(), sent);
            EXPECT_EQ(std::pair(successes, failures), std::pair(1, isRefused ? 1 : 0));
        }
    }

private: // declared before the server, since its threads use these members until it ends
    std::mutex m_lock;
    std::string m_reply;

protected:
    StandInServer server;
    VXManager& client = SceneObject::Create("VXManager").Add<VXManager>();
    std::shared_ptr<VXUser> oak = VXUser::Make("username", "Oak"), elm = VXUser::Make("username", "Elm");
    std::shared_ptr<VXClan> clan = std::make_shared<VXClan>("{01234567-89AB-cdef-0123-456789abcdef}");
};

}

TEST_F(GroupRequests, SayWhatTheServersExpectAndEndOnce)
{
    const std::string id = clanId, here = "groups/clan/" + id, ofOak = here + "/user/username/Oak";
    const std::string whole = R"("clan": {"id": ")" + id + R"("})";
    const std::string both = R"([{"mode":"username","id":"Oak"},{"mode":"username","id":"Elm"}])";
    // The parentheses make one request and two copies of another. Both copies are expected in
    // request_ids, so repeated ids are passed on as they are.
    const std::vector<VXClanMembershipRequest> accepted(1, {.request_id = "a1"}), rejected(2, {.request_id = "b2"});
    const auto faction = std::make_shared<VXFaction>(clanId);

    using Groups::Clan;
    Check(Clan::list, [&] { VXClan::ListClans(""); }, "GET groups/clan/list", R"("clans": [])");
    Check(
        Clan::create,
        [&] { VXClan::Create(oak, Json::Members{{"name", "A & B"}, {"attributes", Json::Items{1, nullptr}}}, ""); },
        "POST groups/clan/user/username/Oak/new name=A & B&attributes=[1,null]", whole);
    Check(Clan::details, [&] { clan->GetClanDetails(""); }, "GET " + here, whole);
    Check(
        Clan::update, [&] { clan->Update(oak, Json::Members{{"npc", false}}, true, ""); },
        "POST " + here + " mode=username&id=Oak&npc=false&replace_attrs=1", whole);
    Check(
        Clan::deleteAttrs, [&] { clan->DeleteAttrs(*oak, {"tag", "motto"}, ""); },
        "POST " + here + "/attribs/delete mode=username&id=Oak&attrib=tag&attrib=motto");
    Check(Clan::remove, [&] { clan->Delete(oak, true, ""); }, "POST " + here + "/delete mode=username&id=Oak&force=1");
    // A value that begins with a comparison is put straight after its name, as in level>=10. x=1
    // doesn't begin with one, though it contains an equals sign, so it gets another in front:
    // tag=x=1.
    Check(
        Clan::search, [&] { VXClan::Search({{"level", ">=10"}, {"name", "~=ab"}, {"tag", "x=1"}}, 5, 20, ""); },
        "POST groups/clan/search query=level>=10&query=name~=ab&query=tag=x=1&start=5&limit=20", R"("clans": [])");

    // The invite's id is brought to the form of the other ids: AB-CD goes out as abcd.
    Check(
        Clan::join, [&] { clan->Join(oak, "AB-CD", "member", ""); },
        "POST " + ofOak + "/join invite_id=abcd&role=member");
    Check(Clan::leave, [&] { clan->Leave(oak, ""); }, "POST " + ofOak + "/leave");
    Check(Clan::members, [&] { clan->ListMembers(""); }, "GET " + here + "/members", R"("members": [])");
    Check(Clan::admins, [&] { clan->ListAdmins(""); }, "GET " + here + "/admins", R"("admins": [])");
    Check(
        Clan::joinRequests, [&] { clan->ListMembershipRequests(*oak, ""); },
        "GET " + here + "/membership/requests mode=username&id=Oak", R"("membership_requests": [])");
    // Accepted and rejected requests go out together, as one JSON list with an entry for each
    // decision.
    Check(
        Clan::answerRequests, [&] { clan->UpdateMemberships(oak, "rookie", accepted, rejected, ""); },
        "POST " + here + "/membership/requests mode=username&id=Oak&requests=" +
            R"([{"accept":true,"request_ids":["a1"]},{"accept":false,"request_ids":["b2","b2"]}]&role=rookie)");
    Check(
        Clan::invite, [&] { clan->SendInvites(oak, {oak, elm}, ""); },
        "POST " + here + "/invites mode=username&id=Oak&users=" + both);
    // A null in place of the list counts as no invites, not as a bad reply.
    Check(
        Clan::invites, [&] { VXClan::ListClanInvites(oak, ""); }, "GET groups/clan/user/username/Oak/invites",
        R"("clan_invites": null)");
    // Oak, who acts, is in the path, and the member to remove is in the fields, with user: before
    // their names. The client's deviceid is sent as the mode guest.
    Check(
        Clan::removeMember, [&] { clan->RemoveMember(oak, VXUser::Make("deviceid", "7"), ""); },
        "POST " + ofOak + "/remove user:mode=guest&user:id=7");
    Check(
        Clan::reset, [&] { clan->ForceResetClanMembership(oak, ""); },
        "POST groups/clan/force_reset_membership mode=username&id=Oak&clan=" + id);

    Check(
        Clan::addAdmins, [&] { clan->AddAdmins(oak, {oak, elm}, ""); },
        "POST " + here + "/admins mode=username&id=Oak&users=" + both, R"("admins": [])");
    Check(
        Clan::removeAdmins, [&] { clan->RemoveAdmins(oak, {oak, elm}, ""); },
        "POST " + here + "/admins mode=username&id=Oak&users=" + both + "&remove=1", R"("admins": [])");
    Check(
        Clan::promote, [&] { clan->PromoteMember(*oak, elm, "co_leader", ""); },
        "POST " + here + "/username/Oak/promote user:mode=username&user:id=Elm&target_role=co_leader");
    Check(
        Clan::demote, [&] { clan->DemoteMember(*oak, elm, "member", ""); },
        "POST " + here + "/username/Oak/demote user:mode=username&user:id=Elm&target_role=member");
    // The role is for Oak, who gives the clan away, and goes out as new_role; in the two calls
    // above, target_role is for the other player.
    Check(
        Clan::transferOwnership, [&] { clan->TransferOwnership(oak, elm, "member", ""); },
        "POST " + here + "/username/Oak/ownership/transfer user:mode=username&user:id=Elm&new_role=member", whole);
    Check(
        Clan::resetRolesCounts, [&] { clan->ForceResetClanRolesCounts(""); },
        "POST groups/clan/roles/reset_counts clan=" + id);
    Check(Clan::roles, [&] { VXClan::ListAvailableRoles(""); }, "GET groups/clan/roles", R"("roles": [])");
    Check(
        Clan::permissions, [&] { VXClan::ListAvailablePermissions(""); }, "GET groups/clan/perms",
        R"("available_perms": [])");
    Check(Clan::configs, [&] { VXClan::ListClanConfigs(""); }, "GET groups/clan/configs", R"("configs": [])");
    Check(Clan::config, [&] { VXClan::ListConfigDetails("limits", ""); }, "GET groups/clan/configs/limits");

    const std::string noFeed = R"("activities": [])";
    // Of the two zeros only start is sent; the other is left out.
    Check(
        Clan::activities, [&] { clan->FetchActivities(0, 0, 50, ""); }, "GET " + here + "/activities start=0&limit=50",
        noFeed);
    Check(
        Clan::postActivity, [&] { clan->PostActivity(oak, "join", {}, Json::Members{{"a", 1}}, ""); },
        "POST " + here + R"(/activities mode=username&id=Oak&type=JOIN&extra_data={"a":1})");
    Check(
        Clan::postMsg, [&] { clan->PostMessage(oak, Json::Members{{"text", "hi"}}, ""); },
        "POST " + here + R"(/msg/post sender:mode=username&sender:id=Oak&msg={"text":"hi"})");
    Check(
        Clan::trail, [&] { VXClan::FetchUserTrail(*oak, "", "", 0, 10, ""); },
        "POST groups/clan/user/username/Oak/history start=0&limit=10", R"("events": [])");
    using Scopes = VXActivityRecord::Scopes;
    Check(
        ActivityFeed::app, [&] { VXActivityRecord::FetchAppActivityFeed(0, 5, ""); }, "GET activity start=0&limit=5",
        noFeed);
    Check(
        ActivityFeed::post,
        [&] { VXActivityRecord::PostActivity(*oak, "Won", {Scopes::APP, Scopes::FRIENDS}, {}, ""); },
        "POST activity/username/Oak/post type=WON&scopes=app,friends");

    using Groups::Faction;
    // Details name the faction by its id with dashes, while joining uses the bare digits.
    Check(
        Faction::details, [&] { faction->GetFactionDetails(""); },
        "GET groups/faction/01234567-89ab-cdef-0123-456789abcdef", R"("faction": {"id": ")" + id + R"("})");
    Check(Faction::join, [&] { faction->Join(oak, ""); }, "POST groups/faction/" + id + "/user/username/Oak/join");

    const std::string noWallet = R"("updated_wallet": {})", times = R"("lock_time": {"timeout": 30})";
    Check(Groups::Wallet::list, [&] { clan->wallet.Refresh(""); }, "GET wallet/" + here, R"("wallet": {})");
    // Amounts are written as short as they can be: 250 without decimals here, and 0.1 below
    // without the digits of its binary form.
    Check(
        Groups::Wallet::credit, [&] { clan->wallet.Credit({{"gold", 12.5}, {"cash", 250}}, ""); },
        "POST wallet/" + here + "/credit gold=12.5&cash=250", noWallet);
    Check(
        Groups::Wallet::debit, [&] { faction->wallet.Debit({{"gold", 0.1}}, ""); },
        "POST wallet/groups/faction/" + id + "/debit gold=0.1", noWallet);
    // The score's change stays text, so the sign of +0 reaches the server.
    Check(
        Groups::Scores::update, [&] { clan->scores.UpdateScores(oak, {{"e5", "+0"}}, "7", ""); },
        "POST scores/" + ofOak + "/set league_id=7&e5=+0");
    Check(
        Groups::Scores::fetch, [&] { clan->scores.Refresh(oak, ""); }, "GET scores/" + ofOak,
        R"("profile_scores": {})");
    Check(Groups::Lock::lock, [&] { clan->Lock(oak, 30, ""); }, "GET " + ofOak + "/lock timeout=30", times);
    Check(Groups::Lock::unlock, [&] { clan->Unlock(oak, ""); }, "GET " + ofOak + "/unlock");
    // With a timeout of 0 the field is missing altogether, while Lock above sends its 30.
    Check(
        Groups::Storage::lockKey, [&] { clan->LockStateKey(oak, "war", 0, ""); },
        "POST storage/" + here + "/lock mode=username&id=Oak&key=war", times);
    Check(
        Groups::Storage::unlockKey, [&] { clan->UnlockStateKey(oak, "war", ""); },
        "POST storage/" + here + "/unlock mode=username&id=Oak&key=war");
    Check(
        Groups::Storage::listKeys, [&] { clan->ListGroupStateKeys("latest", ""); },
        "GET storage/" + here + "/latest/keys");
    Check(
        Groups::Storage::fetch, [&] { clan->FetchGroupState(*oak, "latest", {{"war"}}, ""); },
        "GET storage/" + here + R"(/latest mode=username&id=Oak&keys=["war"])", R"("states": [])");
    // Even without changes the states are sent, as [], and a checksum goes with them.
    Check(
        Groups::Storage::update, [&] { clan->UpdateGroupState(*oak, {}, "latest", ""); },
        "POST storage/" + here + "/latest mode=username&id=Oak&version=latest&checksum_method=sha1&states=[]&" +
            "checksum=97d170e1550eee4afc0af065b78cda302a97674c",
        R"("updated_states": [])");

    const auto inventory = std::make_shared<VXGroupInventory>(clan);
    const std::string item = R"("item": {"id": ")" + std::string(itemId) + R"("})";
    Check(
        Groups::Inventory::list, [&] { inventory->Refresh(oak, ""); }, "GET inventory/" + ofOak + "/list",
        R"("items": [])");
    // The list above came back empty, so UpdateState below finds its item through items.at only
    // because a reply to credit or transfer has brought it. The update has to stay after them.
    Check(
        Groups::Inventory::credit, [&] { inventory->CreditItem(oak, itemId, 3, ""); },
        "POST inventory/" + ofOak + "/credit item_id=" + itemId + "&units=3", item);
    Check(
        Groups::Inventory::transfer, [&] { inventory->TransferItem(oak, "user", "7", itemId, 1, ""); },
        "POST inventory/" + ofOak + "/transfer item_id=" + itemId + "&units=1&target_type=user&target_id=7", item);
    Check(
        Groups::Inventory::updateItem,
        [&] { inventory->items.at(itemId).UpdateState(*clan, *oak, {.resources = {{{"wood", 2}}}}, ""); },
        "POST inventory/" + ofOak + "/item/" + itemId + R"( resources={"wood":2})", item);
    // The league is a temporary that ends when the call returns, while the reply is still to come,
    // so the operation must not refer to it later.
    Check(
        Leagues::join, [&] { VXLeague{.id = "7"}.JoinLeague(*clan, *oak, ""); },
        "POST leagues/7/join mode=groups:clan&id=" + id + R"(&caller={"mode":"username","id":"Oak"})");
}

TEST_F(GroupRequests, ReadWhatTheyCanOfAnAnswer)
{
    // 23:13:20 one hour ahead of UTC is 22:13:20 UTC, which is 1,700,000,000 in Unix seconds.
    const std::string good = R"({"id": ")" + std::string(clanId) + R"(", "name": "Oak Hill", "member_count": 3,
        "creation_time": "2023-11-14 23:13:20 +01:00", "attributes": {"tag": "OAK"},
        "owner": {"attribs": {"username": "Ann"}, "is_bot": "TRUE"}, "role": {"name": "rookie", "perms": ["donate"]},
        "wallet": {"currencies": {"gold": 10.5}}})";
    // Of the three entries one has no id and one is a number. They must not make the whole search
    // fail, as the clan between them can be read.
    Answer(R"("clans": [{"name": "no id"}, )" + good + R"(, 7])");
    const auto [clans, total, tag] =
        Told(Groups::Clan::OnClanSearchCompleted, [] { VXClan::Search({}, 0, {}, "tag"); });
    EXPECT_EQ(total, -1);
    ASSERT_EQ(clans.size(), 1u) << "the others are left out";
    EXPECT_EQ(clans[0]->creation_time.UnixSeconds(), 1'700'000'000);
    EXPECT_EQ(clans[0]->owner->Attribute("username"), "Ann");
    EXPECT_TRUE(clans[0]->owner->is_bot.value_or(false));
    EXPECT_EQ(clans[0]->wallet.currencies.at("gold"), 10.5);
    EXPECT_EQ(clans[0]->member_role.name, "") << "nobody looks at it as a member";

    // The text 3, occurs once in good, at the member count, so this turns the count into the word
    // many and adds a description. The description could be read by itself, yet must not be taken
    // from a reply that fails.
    Answer(R"("clan": )" + Text::Replace(good, "3,", R"("many", "description": "new",)"));
    Told(Groups::Clan::OnClanDetailsFailed, [&] { clans[0]->GetClanDetails(""); });
    EXPECT_EQ(clans[0]->description, "") << "a reply that can't be read changes nothing";

    // A null clears the name, a missing member_count leaves the 3 from before, and a time given as
    // a number of milliseconds comes out as the same second.
    Answer(R"("clan": {"id": ")" + std::string(clanId) + R"(", "name": null, "creation_time": 1700000000000})");
    Told(Groups::Clan::OnClanDetailsRetrieved, [&] { clans[0]->GetClanDetails(""); });
    EXPECT_EQ(clans[0]->name, "");
    EXPECT_EQ(clans[0]->member_count, 3);
    EXPECT_EQ(clans[0]->creation_time.UnixSeconds(), 1'700'000'000);
}

TEST_F(GroupRequests, TakeTheLastWordOnAKey)
{
    // war comes twice, and the later value has to win; old is both updated and deleted in this
    // reply, and has to be gone. So one entry is left of three.
    Answer(R"("updated_states": [{"key": "war", "value": "on"}, {"key": "old", "value": "1"},
        {"key": "war", "value": "won"}], "deleted_keys": ["old"])");
    const VXGroupState state = std::get<2>(
        Told(Groups::Storage::OnGroupStateUpdated, [&] { clan->UpdateGroupState(*oak, {}, "latest", ""); }));
    ASSERT_EQ(state.entries.size(), 1u);
    EXPECT_EQ(state.Find("war")->value, "won");
}

TEST_F(GroupRequests, TellWhichAnswersToPlayersFailed)
{
    const std::vector<VXClanMembershipRequest> accepted = {{.request_id = "a1", .user = oak}};
    // A-1 matches a1 once its dash and capital are gone, which gives the failure its user, Oak. c3
    // belongs to no request that was sent, so it is reported without a user, and the entry without
    // an id is dropped: two of three remain.
    Answer(R"("failed_requests": [{"request_id": "A-1", "extra": {"why": "left"}}, {"request_id": "c3"}, {}])");
    const auto failed = std::get<2>(
        Told(Groups::Clan::OnClanMembershipsUpdated, [&] { clan->UpdateMemberships(elm, "", accepted, {}, ""); }));
    ASSERT_EQ(failed.size(), 2u);
    EXPECT_EQ(failed[0].user, oak);
    EXPECT_EQ(failed[0].extra_data["why"].Text(), "left");
    EXPECT_TRUE(failed[1].failed && !failed[1].user);
}

TEST_F(GroupRequests, AskForWhatHasHappenedSinceTheLastAnswer)
{
    client.clanActivityPollConfig = {.pollInterval = 1, .pollSize = 10};
    const BusyCount::Gate gate(BusyCount::Gate::Kind::Counted);
    // Runs frames until the poll has opened a request, then until it is answered, and returns the
    // since it was sent with. What an answer changes therefore shows in the call after it.
    const auto nextSince = [&] {
        while (BusyCount::Get() == 0) Loop::Frame(0.1f);
        EXPECT_TRUE(RunFramesUntil([] { return BusyCount::Get() == 0; }));
        return Text::Replace(Sent(), "GET groups/clan/" + clan->id + "/activities start=0&limit=10&since=", "");
    };
    // The given second serves both as the activity's id and in its time: 20 means 8 minutes and 20
    // seconds, or 500; 30 means 510 and 50 means 530. The same second again is thus the same
    // activity.
    const auto happens = [&](const char* second) {
        Answer(Text::Format(R"("activities": [{"activity_id": "{0}", "activity_type": "CHEER", "creator": {},
                               "creation_time": "1970-01-01 00:08:{0} +00:00"}])",
                            second));
    };
    std::vector<size_t> heard;
    const Connection hears = Groups::Clan::OnClanActivityFeedRetrieved.Connect(
        [&](const auto&, const auto& records, const auto&) { heard.push_back(records.size()); });
    happens("20");
    ServerClock::now = 560; // the game's clock is a minute ahead
    ClanActivityManager::StartActivityPoll(clan, 100, "");
    // This start comes from StartActivityPoll. The answer to the request brings the activity of
    // second 500.
    EXPECT_EQ(nextSince(), "100");
    // The refused request goes out with 500 and brings nothing, so the one after it has to ask
    // from 500 again.
    Refuse();
    EXPECT_EQ(nextSince(), "500");
    happens("20");
    EXPECT_EQ(nextSince(), "500") << "nobody has heard what happened since then";
    happens("30");
    EXPECT_EQ(nextSince(), "500") << "something else may have happened in that second";
    EXPECT_EQ(nextSince(), "510");
    // Four answers were heard: 20 is new, then comes again; 30 is new, then comes again. The
    // refused request isn't among them.
    EXPECT_EQ(heard, (std::vector<size_t>{1, 0, 1, 0})) << "each once";
    // The clock now stands at 515, but the next activity bears the time 530. Asking from 530 could
    // miss what happens in between, so the following since stops at 515.
    ServerClock::now = 515;
    happens("50");
    EXPECT_EQ(nextSince(), "510");
    EXPECT_EQ(nextSince(), "515") << "their clock was ahead";
    // The clock goes back from 515 to 400, and the poll has to follow it, or it could miss what
    // happens before 515.
    ServerClock::now = 400;
    PastMoment::clockIsRightSince = 400;
    EXPECT_EQ(nextSince(), "400") << "and is set back now";

    ClanActivityManager::StopActivityPoll();
    // 30 frames of 0.1 cover three intervals, in which a running poll would have asked again.
    for (int i = 0; i < 30; ++i) Loop::Frame(0.1f);
    EXPECT_EQ(BusyCount::Get(), 0);
    ServerClock::now = 700;
    // Resuming goes on from the 400 that the poll had reached, not from the clock's 700, so what
    // happened during the pause is still fetched.
    ClanActivityManager::ResumeActivityPoll(clan, "");
    EXPECT_EQ(nextSince(), "400");
    ClanActivityManager::StopActivityPoll();
    // The clock is static and would otherwise keep 700 for later tests.
    ServerClock::now = 0;
}

namespace {

/// Two players and the game's own server.
class ClansOfPlayers : public testing::Test
{
protected:
    // Here the replies come from BackendServer itself, so calls change what later calls find, and
    // the steps of a test depend on their order.
    ClansOfPlayers()
    {
        for (const char* name : {"Oak", "Elm"}) server.AddPlayer({.attributes = Json::Members{{"username", name}}});
        client.app_id = "kravix";
        VXManager::SetBaseUrl(VXManager::ENVIRONMENT::SANDBOX, server.Url("/v1/app"));
    }
    ~ClansOfPlayers() override { client.Object().DestroyNow(); }

    // Creates a clan that Oak owns and waits for it. membership decides how others get in: open
    // lets them join at once, invite asks for an invite, and closed makes them wait for consent.
    std::shared_ptr<VXClan> Found(const char* membership)
    {
        const Json about = Json::Members{{"name", "Oak Hill"}, {"membership", membership}};
        return std::get<1>(Told(Clan::OnClanCreated, [&] { VXClan::Create(oak, about, ""); }));
    }

    using Clan = Groups::Clan;
    BackendServer server{{.isForDevelopment = true}};
    VXManager& client = SceneObject::Create("VXManager").Add<VXManager>();
    std::shared_ptr<VXUser> oak = VXUser::Make("username", "Oak"), elm = VXUser::Make("username", "Elm");
};

}

TEST_F(ClansOfPlayers, LetInPlayersWhomTheirOwnerAccepts)
{
    const std::shared_ptr<VXClan> clan = Found("closed");
    // OnClanJoined comes for a closed clan too, but its third value then holds the id of a waiting
    // request.
    const auto request = std::get<2>(Told(Clan::OnClanJoined, [&] { clan->Join(elm, "", "member", ""); }));
    EXPECT_NE(request, "");
    EXPECT_TRUE(clan->member.expired()) << "Elm should stay outside until the owner accepts the request";
    const auto waiting =
        std::get<1>(Told(Clan::OnClanMembershipRequestsRetrieved, [&] { clan->ListMembershipRequests(*oak, ""); }));
    ASSERT_EQ(waiting.size(), 1u);
    EXPECT_EQ(waiting[0].request_id, request);
    // Elm asked for the role member, but the role given here, rookie, is the one that counts.
    Told(Clan::OnClanMembershipsUpdated, [&] { clan->UpdateMemberships(oak, "rookie", waiting, {}, ""); });

    // Elm's profile must contain the clan and Elm's role in it, and so must messages about the clan.
    Told(Vantorix::Events::UserProfile::OnProfileRetrieved, [&] { elm->RefreshProfile(""); });
    ASSERT_EQ(elm->groups.size(), 1u);
    const auto elmsClan = std::dynamic_pointer_cast<VXClan>(elm->groups[0]);
    EXPECT_EQ(elmsClan->member.lock(), elm);
    EXPECT_EQ(elmsClan->member_role.name, "rookie");
    VXManager::User = elm;
    const auto messages = std::get<0>(Told(Vantorix::Events::Notifications::OnNotificationMsgsReceived,
                                           [] { VXManager::StartNotificationLoop(true, ""); }));
    VXManager::User = nullptr;
    ASSERT_EQ(messages.size(), 1u);
    // any_cast throws unless it names the very type that was stored, here a pointer to VXUserGroup
    // and not to VXClan.
    EXPECT_EQ(std::any_cast<std::shared_ptr<VXUserGroup>>(messages[0].data)->name, "Oak Hill");

    Told(Clan::OnClanPromotionSucceeded, [&] { clan->PromoteMember(*oak, elm, "member", ""); });
    // Elm is only a member at this point. The same removal succeeds below, once Elm owns the clan,
    // so it has to be tried before the transfer.
    const auto denied = std::get<0>(Told(Clan::OnClanMemberRemovalFailed, [&] { clan->RemoveMember(elm, oak, ""); }));
    EXPECT_EQ(denied.err_str, "E_GROUP_CLAN_PERMISSION_DENIED");
    Told(Clan::OnClanOwnershipTransferred, [&] { clan->TransferOwnership(oak, elm, "member", ""); });
    EXPECT_EQ(clan->owner->id, "Elm");
    const auto members = std::get<1>(Told(Clan::OnClanMemberListRetrieved, [&] { clan->ListMembers(""); }));
    ASSERT_EQ(members.size(), 2u);
    for (const auto& [who, role] : members) EXPECT_EQ(role, who->id == "Elm" ? "owner" : "member");
    Told(Clan::OnClanMemberRemoved, [&] { clan->RemoveMember(elm, oak, ""); });
    Told(Clan::OnClanDetailsRetrieved, [&] { clan->GetClanDetails(""); });
    EXPECT_EQ(clan->member_count, 1);
}

TEST_F(ClansOfPlayers, InvitePlayersAndTellWhatHappens)
{
    const std::shared_ptr<VXClan> clan = Found("invite");
    // Both conditions fit: ~= finds oak in Oak Hill despite the capital, and Oak alone is fewer
    // than two members.
    const auto [found, total, tag] = Told(
        Clan::OnClanSearchCompleted, [] { VXClan::Search({{"name", "~=oak"}, {"member_count", "<2"}}, 0, 10, ""); });
    EXPECT_EQ(total, 1);
    ASSERT_EQ(found.size(), 1u);
    // Without an invite the clan refuses Elm; the same call with the invite's id goes through
    // below.
    const VXException refused = std::get<0>(Told(Clan::OnClanJoinFailed, [&] { found[0]->Join(elm, "", "", ""); }));
    EXPECT_EQ(refused.err_str, "E_GROUP_CLAN_PERMISSION_DENIED");
    Told(Clan::OnClanInvitesSent, [&] { clan->SendInvites(oak, {elm}, ""); });
    const auto invites = std::get<1>(Told(Clan::OnClanInvitesRetrieved, [&] { VXClan::ListClanInvites(elm, ""); }));
    ASSERT_EQ(invites.size(), 1u);
    EXPECT_EQ(invites[0].group->id, clan->id);
    EXPECT_GT(invites[0].expiry_time, invites[0].sent_time);
    Told(Clan::OnClanJoined, [&] { found[0]->Join(elm, invites[0].id, "member", ""); });
    EXPECT_EQ(found[0]->member.lock(), elm);

    Told(Clan::OnClanActivityPosted,
         [&] { clan->PostActivity(elm, "clan_custom_msg", {}, Json::Members{{"for", "Oak"}}, ""); });
    // The newest activity comes first, so feed[0] is the message that Elm has just posted.
    const auto feed =
        std::get<1>(Told(Clan::OnClanActivityFeedRetrieved, [&] { clan->FetchActivities(0, 0, 10, ""); }));
    ASSERT_EQ(feed.size(), 3u) << "two joined before";
    EXPECT_EQ(feed[0].activity_type, "CLAN_CUSTOM_MSG");
    EXPECT_EQ(feed[0].creator->Attribute("username"), "Elm");
    EXPECT_EQ(feed[0].extra_data["for"].Text(), "Oak");
    Told(Clan::OnClanLeft, [&] { clan->Leave(elm, ""); });
    // Elm has both joined and left; asking for CLAN_LEFT in this clan leaves just the one event.
    const auto trail = std::get<0>(
        Told(Clan::OnClanTrailRetrieved, [&] { VXClan::FetchUserTrail(*elm, clan->id, "CLAN_LEFT", 0, 10, ""); }));
    ASSERT_EQ(trail.size(), 1u);
    EXPECT_EQ(trail[0].group_id, clan->id);
    const auto roles = std::get<0>(Told(Clan::OnClanRolesRetrieved, [] { VXClan::ListAvailableRoles(""); }));
    EXPECT_EQ(std::ranges::count(roles, "co_leader", &VXClanRole::name), 1);
    const Json permissions =
        std::get<0>(Told(Clan::OnClanPermissionsRetrieved, [] { VXClan::ListAvailablePermissions(""); }));
    EXPECT_TRUE(permissions["invite"].Bool());
}

TEST_F(ClansOfPlayers, LookAnewWhereAnAnswerWasLost)
{
    const std::shared_ptr<VXClan> clan = Found("open");
    Told(Clan::OnClanJoined, [&] { clan->Join(elm, "", "", ""); });
    // The server carries the request out first, and only then is its reply to promote cut short.
    // So the promotion has happened, but the client can't know.
    server.StandBetween([](const StandInRequest& request, const StandInServer::Handler& answer) {
        StandInReply reply = answer(request);
        if (request.path.ends_with("/promote")) reply.breaksOffAfter = 1;
        return reply;
    });
    // The call is a promotion, but the event waited for is the member list: with its answers lost,
    // the client looks up the roles instead.
    const auto members =
        std::get<1>(Told(Clan::OnClanMemberListRetrieved, [&] { clan->PromoteMember(*oak, elm, "co_leader", ""); }));
    EXPECT_EQ(std::ranges::count(members, "co_leader", &std::pair<std::shared_ptr<VXUser>, std::string>::second), 1);
    EXPECT_EQ(server.Requests("/v1/app/kravix/groups/clan/" + clan->id + "/username/Oak/promote").size(), 3u)
        << "it comes again, and is done once";
}

TEST_F(ClansOfPlayers, KeepWhatTwoWantFromBeingDoneTwice)
{
    const std::shared_ptr<VXClan> clan = Found("open");
    Told(Clan::OnClanJoined, [&] { clan->Join(elm, "", "", ""); });
    const auto lock = [&](const auto& who) { clan->LockStateKey(who, "war", 120, ""); };
    using Groups::Storage, Groups::Wallet;
    const Json times = std::get<3>(Told(Storage::OnGroupStateKeyLockSuccess, [&] { lock(elm); }));
    EXPECT_EQ(times["new_lock"].Int(), 1);
    EXPECT_EQ(times["timeout"].Int(), 120);
    // The error carries the holder, so the client can tell Oak who has the lock.
    const VXException refused = std::get<0>(Told(Storage::OnGroupStateKeyLockFailed, [&] { lock(oak); }));
    EXPECT_EQ(refused.extra_data["cur_owner"]["username"].Text(), "Elm");

    Told(Storage::OnGroupStateUpdated,
         [&] { clan->UpdateGroupState(*elm, {{"PERFRWD::war", "won"}, {"PERFRWD::old", "1"}}, "latest", ""); });
    // A minus before the key asks for its removal. Two keys were stored, so fetching without
    // naming any gives the one that is left.
    Told(Storage::OnGroupStateUpdated, [&] { clan->UpdateGroupState(*elm, {{"-PERFRWD::old", ""}}, "latest", ""); });
    const VXGroupState state =
        std::get<2>(Told(Storage::OnGroupStateRetrieved, [&] { clan->FetchGroupState(*oak, "latest", {}, ""); }));
    ASSERT_EQ(state.entries.size(), 1u);
    EXPECT_EQ(state.Find("PERFRWD::war")->value, "won");
    Told(Storage::OnGroupStateKeyUnlockSuccess, [&] { clan->UnlockStateKey(elm, "war", ""); });
    // The same call failed above; it succeeds now that Elm has given up the lock.
    Told(Storage::OnGroupStateKeyLockSuccess, [&] { lock(oak); });

    Told(Wallet::OnGroupWalletCredited, [&] { clan->wallet.Credit({{"currency_1", 12.5}}, ""); });
    Told(Wallet::OnGroupWalletDebited, [&] { clan->wallet.Debit({{"currency_1", 2.0}}, ""); });
    // 12.5 less 2 leaves 10.5, so 11 is too much, and the refused debit must leave the client's
    // 10.5 as it is.
    Told(Wallet::OnGroupWalletDebitFailed, [&] { clan->wallet.Debit({{"currency_1", 11.0}}, ""); });
    EXPECT_EQ(clan->wallet.currencies.at("currency_1"), 10.5);
}
