// Clans as the game's client uses them: its requests, and the events that follow.
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/QV_UserInventory.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/async/ServerClock.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/ClanWrite.h"
#include "backend/clans/HeldClanLock.h"
#include "backend/clans/QV_Clan.h"
#include "backend/clans/QV_ClanActivityItemRequested.h"
#include "backend/client/Operations.h"
#include "backend/client/groups/VXClan.h"
#include "engine/base/Connections.h"
#include "engine/data/Text.h"
#include "engine/scene/SceneObject.h"
#include "services/utilities/ServiceSettings.h"
#include "support/ClanPlayers.h"

#include <atomic>
#include <functional>
#include <gmock/gmock.h>
#include <set>

using testing::ElementsAre;
using Backend = QV_AsyncMultiplayer;

namespace {

class Clans : public ClanPlayers
{
protected:
    // Adds the fields that name Oak as the one who acts, for requests whose path doesn't name the
    // player. The form is taken by value, so the caller's own stays as it was, and the comma
    // expression returns it after the insertion.
    static Form AsOak(Form more)
    {
        const Form oak{{"mode", "username"}, {"id", "Oak"}};
        return more.insert(more.end(), oak.begin(), oak.end()), more;
    }
    /// Oak, who plays on another device, founds a clan. Returns the clan's path.
    std::string LetOakFound(const Form& forest = {{"name", "Forest"}})
    {
        // The profile comes first, since the next request founds the clan in the name of this
        // player. "Oak" as the last argument is the device, so later requests on Oak's behalf must
        // name the same one.
        Tell(server, "profile/username/Oak/new", {}, "Oak");
        return "groups/clan/" + Tell(server, "groups/clan/user/username/Oak/new", forest, "Oak")["clan"]["id"].Text();
    }
    /// Lets Elm play on this device and join Oak's clan. The game asks for the clan's news only when the test says so.
    std::string LetElmJoin()
    {
        // The default form sets no membership rule, so the clan is open and Elm's request below
        // ends in OnClanAutoJoinedSuccessEvent at once, with no reply from Oak.
        const std::string clan = LetOakFound();
        Play("Elm");
        Hear(Backend::OnClanAutoJoinedSuccessEvent,
             [] { Manager().clans.SendClanJoinRequest(Find("Forest"), ClanRole::none, {}, {}); });
        // Joining starts the polling by itself, as HaveAWholeMemberWhicheverMessageComesFirst
        // checks. A poll at a time of its own would take in news that a test still wants to wait
        // for.
        Manager().clanFeed.StopClanActivityPolling();
        return clan;
    }
    /// Lets Elm ask to join, and Oak accept, without Elm's game having heard of it yet.
    std::string LetInElm()
    {
        // A closed clan turns Elm's join into a mere request, so the game hears
        // OnClanJoinRequestSuccessEvent instead of the event for an immediate join.
        const std::string clan = LetOakFound({{"name", "Forest"}, {"membership", "closed"}}),
                          requests = clan + "/membership/requests";
        Play("Elm");
        Hear(Backend::OnClanJoinRequestSuccessEvent,
             [] { Manager().clans.SendClanJoinRequest(Find("Forest"), ClanRole::none, {}, {}); });
        const Json all = Ask(server, requests + "?mode=username&id=Oak", "Oak")["membership_requests"];
        // Elm is the first to ask, so the first entry is Elm's request. The server takes the
        // replies as JSON text inside one form field: a list whose single entry accepts a list
        // with this one id.
        const Json answer = Json::Members{{"accept", true}, {"request_ids", Json::Items{all[0]["request_id"]}}};
        // Oak accepts at the server alone. Nothing here polls for notifications or loads the
        // profile again, so the test that calls this chooses which of the two tells Elm's game
        // first.
        Tell(server, requests, AsOak({{"requests", Json(Json::Items{answer}).Write()}}), "Oak");
        return clan;
    }
};

}

// Follows one clan from founding to deletion with three players who take turns on this device.
// Changing the player with Play matters: what one player did must then be found by another one's
// game, not just remembered by the game that did it.
TEST_F(Clans, AreJoinedLedAndLeft)
{
    Play("Oak");
    Found("Forest");
    EXPECT_EQ(Role(), "owner");
    EXPECT_THAT(Members(), ElementsAre("Oak owner"));

    Play("Elm");
    Hear(Backend::OnClanAutoJoinedSuccessEvent,
         [] { Manager().clans.SendClanJoinRequest(Find("Forest"), ClanRole::none, {}, {}); });
    EXPECT_EQ(Role(), "member");
    // The expected lists are in the order of names, not of rank, and each entry is a name followed
    // by a role.
    EXPECT_THAT(Members(), ElementsAre("Elm member", "Oak owner"));

    Play("Oak");
    // Closing the clan is what makes Ash wait further down: Elm's identical call succeeded at once
    // while the clan was open. Sending a single field also shows that an update leaves the tag
    // alone.
    Hear(Backend::OnClanUpdateSuccessEvent,
         [] { Manager().clans.UpdateClan(Json::Members{{"membership", "closed"}}, {}); });
    EXPECT_EQ(Clan().privacy, ClanPrivacy::closed);
    EXPECT_EQ(Clan().tag, "OAK") << "the rest stays";

    Play("Ash");
    Hear(Backend::OnClanJoinRequestSuccessEvent,
         [] { Manager().clans.SendClanJoinRequest(Find("Forest"), ClanRole::none, {}, {}); });
    EXPECT_FALSE(Manager().player->HasJoinedClan()) << "Ash should have to wait until the clan accepts the request";

    Play("Oak");
    Hear(Backend::OnClanListJoinRequestsSuccessEvent, [] { Manager().clans.GetClanJoinRequests({}); });
    // An assertion that ends the test, since the next line reads the first element and must not do
    // so in an empty list.
    ASSERT_EQ(Clan().requests.requestList.size(), 1u);
    EXPECT_EQ(Clan().requests.requestList[0].user->userName, "Ash");
    // The role given here is the one Ash starts with, so Ash comes in as a rookie, while Elm, who
    // joined without a reply, became a member. After the answer, no request may be left waiting
    // for a reply.
    Hear(Backend::OnClanRespondJoinRequestsSuccessEvent,
         [] { Manager().clans.RespondClanJoinRequests(ClanRole::rookie, Clan().requests.requestList, {}, {}); });
    EXPECT_EQ(Clan().requests.PendingReplies(), 0);
    Hear(Backend::OnClanListMembersSuccessEvent, [] { Manager().clans.GetClanMembers(true, {}); });
    EXPECT_THAT(Members(), ElementsAre("Ash rookie", "Elm member", "Oak owner"));
    Hear(Backend::OnClanPromotionSuccessEvent,
         [] { Manager().clans.PromoteClanMember("Elm", ClanRole::co_leader, {}); });
    // Ash goes up from rookie to member and straight back down, so the list after it must differ
    // from the previous one in Elm's role alone. Both events are awaited in turn, as the demotion
    // needs the promotion to be done.
    Hear(Backend::OnClanPromotionSuccessEvent, [] { Manager().clans.PromoteClanMember("Ash", ClanRole::member, {}); });
    Hear(Backend::OnClanDemotionSuccessEvent, [] { Manager().clans.DemoteClanMember("Ash", ClanRole::rookie, {}); });
    EXPECT_THAT(Members(), ElementsAre("Ash rookie", "Elm co_leader", "Oak owner"));

    Play("Ash");
    EXPECT_EQ(Clan().name, "Forest") << "Ash's profile should name the clan";
    EXPECT_EQ(Role(), "rookie");
    Play("Elm");
    // Elm may do this as co_leader, the rank that Oak gave above. Ash isn't playing at that moment
    // and finds out at the next start.
    Hear(Backend::OnRemoveClanMemberSuccessEvent, [] { Manager().clans.RemoveClanMember("Ash", {}); });
    Play("Ash");
    EXPECT_FALSE(Manager().player->HasJoinedClan());
    // This reads the server's record of Ash, not the game's. The attribute is itself JSON text, so
    // the check looks for the quoted pair within it.
    EXPECT_THAT(server.Player("Ash")["attribs"]["clanMiscData"].Text(), testing::HasSubstr(R"("currently_joined":"0")"))
        << "others hear of it, too";
    // The profile has already told the game that Ash is out, yet the notification must still raise
    // the event, as it is what tells the player of the removal.
    Hear(Backend::OnClanMemberKickedEvent, [] { Manager().PollNotificationsOnce({}); });
    EXPECT_TRUE(RunFramesUntil([&] { return server.Player("Ash")["messages"].Count() == 0; }))
        << "the message should be gone, or Ash hears of the removal again when the game starts anew";

    Play("Oak");
    // The owner may leave while others remain. Elm is still in the clan, so Find still returns it
    // on the next lines, and its id can be used to look up when Oak left.
    Hear(Backend::OnPlayerLeftClanEvent, [] { Manager().clans.LeaveClan({}); });
    EXPECT_FALSE(Manager().player->HasJoinedClan());
    EXPECT_GT(Manager().player->clansLeftData.ClanLeftTimestamp(Find("Forest")->id), 0);
    Play("Elm");
    EXPECT_EQ(Role(), "owner") << "the next in rank follows";
    Hear(Backend::OnDeleteClanSuccessEvent, [] { Manager().clans.DeleteClan(true, {}); });
    EXPECT_EQ(Find("Forest"), nullptr);
}

/// If an answer is lost, the leader's game must still learn that the change was made, or the leader would make it
/// again.
TEST_F(Clans, TellTheirLeaderWhatWasDoneThoughAnAnswerGetsLost)
{
    // Ash and Elm get profiles at the server without ever playing here, so the leader's game knows
    // them just by what the server says.
    for (const char* name : {"Ash", "Elm"}) Tell(server, std::string("profile/username/") + name + "/new", {}, name);
    Play("Oak");
    Found("Forest");
    Tell(server, "groups/clan/" + Clan().id + "/user/username/Elm/join", {}, "Elm");
    // Elm joined behind the game's back, so the list of members must be loaded before Oak can
    // promote Elm.
    Hear(Backend::OnClanListMembersSuccessEvent, [] { Manager().clans.GetClanMembers(true, {}); });
    std::set<std::string> asked;
    // The server carries out each request before its answer is cut off after one byte, so the
    // change is stored although the game can't read the reply. Inserting the path succeeds once,
    // so the first POST to a path loses its answer and a repeated one gets through.
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        StandInReply reply = answer(request);
        if (request.method == "POST" && asked.insert(request.path).second) reply.breaksOffAfter = 1;
        return reply;
    });
    Hear(Backend::OnClanInviteSentSuccessEvent, [] { Manager().clans.SendClanInvites({QV_User::Create("Ash")}, {}); });
    Hear(Backend::OnClanPromotionSuccessEvent,
         [] { Manager().clans.PromoteClanMember("Elm", ClanRole::co_leader, {}); });
    Hear(Backend::OnClanDemotionSuccessEvent, [] { Manager().clans.DemoteClanMember("Elm", ClanRole::member, {}); });
    Hear(Backend::OnClanTransferOwnershipSuccessEvent,
         [] { Manager().clans.TransferClanOwnership("Elm", ClanRole::member, {}); });
    // Elm went from member to co_leader, back to member and then to owner, and Oak took the role
    // named in the transfer. A step whose success was not recognised would have failed its Hear
    // above.
    EXPECT_THAT(Members(), ElementsAre("Elm owner", "Oak member"));
}

// Elm joins and leaves twice while answers get lost after the server has done the work. The game
// must find out by itself what has become of its request, rather than trust the error it reported.
TEST_F(Clans, KnowWhoHasComeAndGoneThoughNobodyHasAnswered)
{
    Play("Oak");
    Found("Forest");
    Play("Elm");
    const auto forest = Find("Forest");
    std::atomic<const char*> lost = nullptr; // requests whose path contains this text lose their answers
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        StandInReply reply = answer(request);
        // The pointer is read once into a local variable, since the test may set it to null
        // between the check and its use in Contains.
        if (const char* part = lost; part && Text::Contains(request.path, part)) reply.breaksOffAfter = 1;
        return reply;
    });
    // Loses the matching answers just until the game reports the error, then lets all through
    // again, so that the game's next requests can find out the truth.
    const auto unheard = [&](const char* answers, const std::function<void()>& deed) {
        lost = answers;
        Hear(Backend::OnServerErrorEvent, deed);
        lost = nullptr;
        // any request will do: the game first finds out what has become of the last one
        Manager().clans.GetPendingClanInvites({});
    };
    // Every path contains "/", so the first round loses all answers. The second loses those about
    // profiles alone, so the clan's answer to the join arrives but the update of the player's
    // profile goes unconfirmed.
    for (const char* answers : {"/", "/profile/"}) {
        unheard(answers, [&] { Manager().clans.SendClanJoinRequest(forest, ClanRole::none, {}, {}); });
        EXPECT_TRUE(RunFramesUntil([] { return Manager().player->HasJoinedClan() && Members().size() == 2; }));
        unheard("/", [] { Manager().clans.LeaveClan({}); });
        EXPECT_TRUE(RunFramesUntil([] { return !Manager().player->HasJoinedClan(); }));
        // Elm has just left, and a player who left may be kept out for a while, so Oak's
        // invitation opens the way for the next round. Oak founded the clan on this device, hence
        // the device's name.
        Invite("Oak", forest->id, "Elm", LastDeviceAt(server));
    }
}

/// The leader changes the clan's rules, and the answer is lost. The leader's game must find out that the new rules are
/// stored, and then tell the members.
TEST_F(Clans, HaveNewRulesThoughNobodyHasAnswered)
{
    Play("Oak");
    Found("Forest");
    // Unlike the test for the leader's other deeds, this loses the answer to every request that
    // carries the new rule, repeated or not. The game can't get a confirmation by sending it again
    // and has to learn the outcome from another answer.
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        StandInReply reply = answer(request);
        if (Text::Contains(request.body, "membership=closed")) reply.breaksOffAfter = 1;
        return reply;
    });
    std::string told;
    // Connected before the update is sent and kept beyond the error, since the success is reported
    // only later. It notes the caller's own tag with the privacy at that moment, so "rules closed"
    // proves both that the right request is answered and that the clan already has its new rules.
    const Connection hears = Backend::OnClanUpdateSuccessEvent.Connect(
        [&](const auto& clan, const std::string& what) { told = what + " " + EnumText(clan->privacy); });
    const Json rules = Json::Members{{"membership", "closed"}, {"max_member_count", "4"}, {"motto", "Grow"}};
    Hear(Backend::OnServerErrorEvent, [&] { Manager().clans.UpdateClan(rules, "rules"); });
    EXPECT_TRUE(RunFramesUntil([&] { return !told.empty(); }));
    EXPECT_EQ(told, "rules closed");
}

TEST_F(Clans, KnowWhoHasLeftThemOnAnotherDevice)
{
    Play("Oak");
    Found("Forest");
    // The id is copied now, because the game no longer has a clan to ask once it has learned that
    // Oak left.
    const std::string clan = Clan().id, device = LastDeviceAt(server);
    const Json noted = Json::Members{{"clan_id", clan}, {"currently_joined", "0"}};
    // Two requests stand for what a game on another device does: it leaves the clan and then notes
    // in the profile that the player is in none. This device's name is used, as Oak's profile was
    // made with it.
    Tell(server, "groups/clan/" + clan + "/user/username/Oak/leave", {}, device);
    Tell(server, "profile/username/Oak", {{"attrib:clanMiscData", noted.Write()}}, device);
    // Loading the profile is all this game does, so the comparison with the clan it still
    // remembers must raise the event and note the time of leaving.
    Hear(Backend::OnPlayerLeftClanEvent, [] { Manager().GetProfile({}, {}); });
    EXPECT_GT(Manager().player->clansLeftData.ClanLeftTimestamp(clan), 0);
}

TEST_F(Clans, TellWhatTheirLeadersDoMeanwhile)
{
    // Names the member whom the request is about. The leader who acts stands in the path instead,
    // so both can be told apart.
    const Form elm{{"user:mode", "username"}, {"user:id", "Elm"}};
    const auto poll = [] { Manager().PollNotificationsOnce({}); };
    const std::string clan = LetInElm();
    Hear(Backend::OnClanAutoJoinedSuccessEvent, poll);
    EXPECT_THAT(Members(), ElementsAre("Elm member", "Oak owner"));

    // Changes the name that others see, not the username, so the path of the next request still
    // says Oak while the notification must say "Old Oak".
    Tell(server, "profile/username/Oak", {{"attrib:name", "Old Oak"}}, "Oak");
    Tell(server, clan + "/user/username/Oak/remove", elm, "Oak");
    std::string by;
    const Connection hears = Backend::OnClanMemberKickedEvent.Connect(
        [&](const auto&, const auto&, const auto&, const std::string& who) { by = who; });
    Hear(Backend::OnClanMemberKickedEvent, poll);
    EXPECT_EQ(by, "Old Oak") << "the message should name Oak as other players read the name";
    EXPECT_FALSE(Manager().player->HasJoinedClan());
    // Two invitations from the same clan in a row. The score counts those that are waiting, and
    // must be 1 afterwards rather than 2.
    for (int i = 0; i < 2; ++i)
        Tell(server, clan + "/invites", AsOak({{"users", R"([{"mode":"username","id":"Elm"}])"}}), "Oak");
    EXPECT_EQ(server.Player("Elm")["profile_scores"]["x8"].Int(), 1) << "the second one takes the first one's place";
    Hear(Backend::OnGetPendingClanInvitesSuccessEvent, poll);
    EXPECT_EQ(Manager().player->clanInvites.PendingReplies(), 1);
    // The clan is closed, but an accepted invitation lets Elm in at once, so the event is the one
    // for an immediate join.
    Hear(Backend::OnClanAutoJoinedSuccessEvent, [] { Manager().player->clanInvites.inviteList.back().AcceptInvite(); });
    // Elm is still a member at this point, so this is a clan dissolved around its members, and
    // Elm's game must report that and drop the clan.
    Tell(server, clan + "/delete", AsOak({{"force", "1"}}), "Oak");
    Hear(Backend::OnClanDissolvedEvent, poll);
    EXPECT_FALSE(Manager().player->HasJoinedClan());
}

/// The game may load the player's profile before or after the notification that a clan has let the player in. Either
/// way, the player must become a full member.
TEST_F(Clans, HaveAWholeMemberWhicheverMessageComesFirst)
{
    // Two messages now wait at the server: the profile that names the clan and the notification of
    // the acceptance. This test loads the profile first; TellWhatTheirLeadersDoMeanwhile starts
    // with the notification.
    LetInElm();
    int joined = 0;
    const Connection counts = Backend::OnClanAutoJoinedSuccessEvent.Connect([&](auto&&...) { ++joined; });
    Hear(Backend::OnPlayerJoinedClanEvent, [] { Manager().GetProfile({}, {}); });
    EXPECT_THAT(Members(), ElementsAre("Elm member", "Oak owner"));
    EXPECT_TRUE(ClanFeed::bActivityPollInProgress) << "a new member's game should ask for the clan's news";
    // The notification comes second, and then the profile once more. Neither may report the
    // joining again, so the counter, connected before all three, must stop at 1.
    Hear(Backend::OnSuccessEvent, [] { Manager().PollNotificationsOnce({}); });
    Hear(Backend::OnGetProfileSuccessEvent, [] { Manager().GetProfile({}, {}); });
    EXPECT_EQ(joined, 1);
}

/// An older list of members may lack a player who has just joined. If the next list lacks the player, too, the game
/// asks the backend to reset the clan.
TEST_F(Clans, KeepAMemberWhomOneListLacks)
{
    Tell(server, "profile/username/Oak/new", {}, "Oak");
    Tell(server, "groups/clan/user/username/Oak/new", {{"name", "Forest"}}, "Oak");
    std::atomic<int> lacking = 1;
    const StandInBetween between(server, [&](const StandInRequest& request, const auto& answer) {
        StandInReply reply = answer(request);
        // Because of the short circuit, just the requests for members count. Starting from 1, the
        // first list is shortened and leaves 0; the second finds 0 and passes unchanged.
        if (!request.path.ends_with("/members") || lacking-- <= 0) return reply;
        const Json told = *Json::Parse(reply.body);
        // The server may name either player first, so this looks whose entry leads and keeps the
        // other one. With Elm first it takes entry 1, otherwise entry 0, which is Oak's.
        const bool isElmFirst = told["members"][0]["attribs"]["username"].Text() == "Elm";
        const Json others = Json::Items{told["members"][isElmFirst ? 1 : 0]};
        return StandInReply::Json(Json(Json::Members{{"status", "ok"}, {"members", others}}).Write());
    });
    Play("Elm");
    const auto join = [] { Manager().clans.SendClanJoinRequest(Find("Forest"), ClanRole::none, {}, {}); };
    Hear(Backend::OnClanAutoJoinedSuccessEvent, join);
    EXPECT_THAT(Members(), ElementsAre("Elm member", "Oak owner"));
    const std::string clan = Clan().id;
    Hear(Backend::OnPlayerLeftClanEvent, [] { Manager().clans.LeaveClan({}); });
    Invite("Oak", clan, "Elm", "Oak");
    // Set just before the second join, so that no list loaded in between uses it up. Now the first
    // list and the one that should settle the doubt both lack Elm, and the game must give up and
    // reset the clan.
    lacking = 2;
    Hear(Backend::OnResetClanSuccessEvent, join);
    EXPECT_FALSE(Manager().player->HasJoinedClan());
}

/// A device that has slept may receive a list of members that was written before somebody left. The game must still
/// learn that this member is gone.
TEST_F(Clans, HearWhoHasLeftWhileTheListWasOnItsWay)
{
    constexpr double late = 3.0; // seconds by which the answer with the list of members is late
    Play("Oak");
    Found("Forest");
    const std::string elm = "groups/clan/" + Clan().id + "/user/username/Elm/";
    EXPECT_EQ(ErrorOf(Tell(server, "profile/username/Elm/new", {}, "Elm")), "");
    EXPECT_EQ(ErrorOf(Tell(server, elm + "join", {}, "Elm")), "");
    std::atomic<int> slow = 1;
    const StandInBetween between(server, [&](const StandInRequest& request, const auto& answer) {
        StandInReply reply = answer(request);
        // The list is written by the call above, while Elm is still a member; then Elm leaves, and
        // the list stays on its way for three seconds. The reverse order would give a list without
        // Elm and prove nothing. Later lists pass as they are.
        if (request.path.ends_with("/members") && slow-- == 1) {
            reply.delaySeconds = late;
            EXPECT_EQ(ErrorOf(Tell(server, elm + "leave", {}, "Elm")), "");
        }
        return reply;
    });
    Hear(Backend::OnClanListMembersSuccessEvent, [] { Manager().clans.GetClanMembers(true, {}); });
    EXPECT_THAT(Members(), ElementsAre("Elm member", "Oak owner"));
    // Elm left about three seconds before the list arrived. A game that asked for news from the
    // moment of arrival would pass over it and keep Elm for good, so the news has to reach back to
    // when the list was written.
    Hear(Backend::OnClanActivitiesReceived, [] { Manager().clanFeed.FetchNextClanActivities({}); });
    EXPECT_THAT(Members(), ElementsAre("Oak owner"));
}

TEST_F(Clans, KnowAMemberWhoHasTakenAnotherNameOnAnotherDevice)
{
    Play("Oak");
    Found("Forest");
    const std::string device = LastDeviceAt(server);
    // The path still has the old name, which the server knows until this request changes it. The
    // game isn't told and goes on as Oak until it loads the members.
    EXPECT_EQ(ErrorOf(Tell(server, "profile/username/Oak", {{"attrib:username", "Ash"}}, device)), "");
    Manager().clans.GetClanMembers(true, {});
    EXPECT_TRUE(RunFramesUntil([] { return Clan().you && Clan().you->userName == "Ash"; }));
    EXPECT_EQ(Backend::userName, "Ash")
        << "the game should take over the member's new name, or the player would be a stranger in the clan";
}

// Two players each raise a shared number ten times. One turn is a chain of events: get the lock,
// read the number, write it plus one, release the lock. Reading and writing happen under the lock,
// as two players who both read 7 would both write 8, and one change would be lost.
TEST_F(Clans, ChangeWhatTheyShareOneAtATime)
{
    constexpr int each = 10;
    // There may be no second player here. The test then checks this game's own ten turns and ends
    // before the checks that need both.
    const std::unique_ptr<SecondPlayer> second = MeetInForest();
    int added = 0, refused = 0; // refused: another player had the lock
    Connections steps;
    Component* owner = Backend::Instance();
    const auto lock = [] { Manager().clanData.AcquireLock(counted, 60, "add"); };
    steps.Add(Backend::OnAcquireClanLockFailureEvent, owner, [&](const QV_ClanLock* lock, int, auto&&...) {
        EXPECT_TRUE(lock && !lock->userName.empty()) << "a player who doesn't get the lock should learn who has it";
        ++refused;
    });
    steps.Add(Backend::OnAcquireClanLockSuccessEvent, owner,
              [](auto&&...) { Manager().clanData.GetClanSavedData(Manager().PlayersClan(), {counted}, "add"); });
    // Handlers hear the answers to all requests of the game, also those it makes by itself. The
    // tag lets just this chain's own reading lead to a write.
    const auto write = [](const std::string& tag) {
        if (tag == "add") Manager().clanData.UpdateClanSavedData({{counted, std::to_string(Count() + 1)}}, "add");
    };
    steps.Add(Backend::OnGetClanSavedDataSuccessEvent, owner, [=](auto&&, auto&&, const auto& tag) { write(tag); });
    // The very first reader finds nothing stored, which is reported as a failure. The chain must
    // go on from here as well, or it would stop with the lock held.
    steps.Add(Backend::OnGetClanSavedDataFailureEvent, owner, [=](int code, auto&&, const auto& tag) {
        EXPECT_EQ(code, -130001) << "nobody has written yet";
        write(tag);
    });
    steps.Add(Backend::OnUpdateClanSavedDataSuccessEvent, owner,
              [](auto&&...) { Manager().clanData.ReleaseLock(counted, false, "add"); });
    steps.Add(Backend::OnReleaseClanLockSuccessEvent, owner, [&](auto&&...) { ++added; });
    // Each attempt ends in one of two ways, a finished turn or a refusal, so the sum of both shows
    // when to try again. Refusals don't count as turns, and the limit of 1000 attempts keeps the
    // loop from running for ever.
    for (int tries = 0; added < each && tries < 1000; ++tries) {
        const int before = added + refused;
        lock();
        ASSERT_TRUE(RunFramesUntil([&] { return added + refused > before; }));
    }
    // Must happen before the requests below: deleting the number also raises the event for a
    // successful update, and the chain would answer it by releasing a lock.
    steps.Clear();
    EXPECT_EQ(added, each);
    if (!second) return;
    EXPECT_TRUE(RunFramesUntil([&] { return second->HasEnded(); }, 30.0));
    EXPECT_TRUE(second->HasPassed());
    Hear(Backend::OnGetClanSavedDataSuccessEvent,
         [] { Manager().clanData.GetClanSavedData(Manager().PlayersClan(), {}, {}); });
    EXPECT_EQ(Count(), 2 * each);
    // An empty text deletes the entry, so the key must be gone from the clan's data rather than be
    // present with nothing in it.
    Hear(Backend::OnUpdateClanSavedDataSuccessEvent,
         [] { Manager().clanData.UpdateClanSavedData({{counted, ""}}, {}); });
    EXPECT_FALSE(Clan().savedData.contains(counted));
}

/// Two games change a shared text several times at once. No change may be lost.
TEST_F(Clans, LoseNoChangeOfWhatTheyShare)
{
    constexpr int each = 5;
    const std::unique_ptr<SecondPlayer> second = MeetInForest();
    int written = 0;
    // Works from the texts it is handed and keeps nothing itself, so it gives the right result
    // whenever it is called with newer ones. A missing or unreadable number counts as 0, and 4
    // becomes 5.
    const auto add = [](const ClanWrite::Texts& saved) {
        const auto count = saved.find(counted);
        const int before = count == saved.end() ? 0 : ::Text::ToInt(count->second).value_or(0);
        return ClanWrite::Texts{{counted, std::to_string(before + 1)}};
    };
    // All five writes are started without waiting for one another, so they compete within this
    // game as well as with the second player. Each reports once through its callback whether it
    // was written.
    for (int i = 0; i < each; ++i)
        ClanWrite::Run(counted, {counted}, add, [&](bool isWritten) { written += isWritten; });
    EXPECT_TRUE(RunFramesUntil([&] { return written == each; }, 50.0)) << written;
    if (!second) return;
    // Waiting for the second player alone is not enough: this game may still be releasing its last
    // lock, and the check at the end expects the lock to be free.
    EXPECT_TRUE(RunFramesUntil([&] { return second->HasEnded() && !Backend::IsBusy(); }, 50.0));
    EXPECT_TRUE(second->HasPassed());
    Hear(Backend::OnGetClanSavedDataSuccessEvent,
         [] { Manager().clanData.GetClanSavedData(Manager().PlayersClan(), {}, {}); });
    EXPECT_EQ(Count(), 2 * each);
    bool isFree = false;
    // IsNew tells a lock granted afresh from one that this player already held, so it would be
    // false if one of the writes had left the lock behind.
    const Connection hears = Backend::OnAcquireClanLockSuccessEvent.Connect(
        [&](const QV_ClanLock* lock, const auto&...) { isFree = lock->IsNew; });
    Hear(Backend::OnAcquireClanLockSuccessEvent, [] { Manager().clanData.AcquireLock(counted, 60, {}); });
    EXPECT_TRUE(isFree) << "nobody has kept it";
}

/// The answer to an earlier question may come after the answer about the change. It doesn't contain the change.
TEST_F(Clans, KeepChangesWhenOlderAnswersArrive)
{
    Play("Oak");
    Found("Forest");
    int lost = 0;
    for (int i = 1; i <= 100; ++i) {
        // Three questions go out just before the write, and their answers may carry the number of
        // the previous round. In round 5 such an answer says 4, and taking it after the write
        // would undo the 5 in the game's memory.
        for (int asked = 0; asked < 3; ++asked)
            Manager().clanData.GetClanSavedData(Manager().PlayersClan(), {counted}, {});
        Hear(Backend::OnUpdateClanSavedDataSuccessEvent,
             [i] { Manager().clanData.UpdateClanSavedData({{counted, std::to_string(i)}}, {}); });
        // Hear returns with the answer about the write, when older ones may still be on their way.
        // The number is checked after all have arrived; the order varies, hence 100 rounds.
        ASSERT_TRUE(RunFramesUntil([] { return !Backend::IsBusy(); }));
        lost += Count() != i;
    }
    EXPECT_EQ(lost, 0);
}

/// Older versions of the game store the clan's shared texts under another version name ("latestVersion"). Old and new
/// versions of the game must both be able to change these texts.
TEST_F(Clans, ShareWhatEarlierGamesHaveWritten)
{
    using Storage = Vantorix::Events::Groups::Storage;
    Play("Oak");
    Found("Forest");
    Hear(Storage::OnGroupStateUpdated, [] {
        // Writes through the clan's backend object instead of clanData, because that lets the test
        // choose the version name under which the text is stored.
        Clan().ToBackend()->UpdateGroupState(*Manager().currentPlayerUser, {{counted, "7"}}, "latestVersion", {});
    });
    Hear(Backend::OnGetClanSavedDataSuccessEvent,
         [] { Manager().clanData.GetClanSavedData(Manager().PlayersClan(), {}, {}); });
    EXPECT_EQ(Count(), 7);
}

TEST_F(Clans, AnswerAllWhoWantALock)
{
    Play("Oak");
    std::vector<std::string> heard;
    // Turns the result into a word by its number, so the words must stand in the order in which
    // HeldClanLock declares its results.
    const auto note = [&](const HeldClanLock::Answer& answer) {
        const char* names[] = {"held", "refused", "unreachable", "failed"};
        heard.push_back(names[static_cast<int>(answer.result)]);
    };
    // Waits for an answer and takes it out of the list at the same time. Each call thus sees what
    // has come since the last one, and fails if a request was answered twice.
    const auto hears = [&](const char* what) {
        EXPECT_TRUE(RunFramesUntil([&] { return !heard.empty(); })) << what;
        EXPECT_THAT(std::exchange(heard, {}), ElementsAre(what));
    };
    {
        const HeldClanLock none("door", 60, note);
        EXPECT_TRUE(heard.empty()) << "not before the caller goes on";
        hears("unreachable"); // the player is in no clan, so there is nobody who could grant the lock
    }
    Found("Forest");
    HeldClanLock lock("door", 60, note);
    hears("held");
    EXPECT_TRUE(lock.IsHeld());
    // The new lock is made before the old one is given up, and both are for the same key.
    // Releasing the old one must not take away what the new one is to hold.
    lock = HeldClanLock("door", 60, note);
    hears("held");
    // An unlock would be sent in the background, so the count of such requests means something
    // only when the game has nothing left to do.
    EXPECT_TRUE(RunFramesUntil([] { return !Backend::IsBusy(); }));
    const std::string path = "/v1/app/kravix/storage/groups/clan/" + Clan().id + "/unlock";
    EXPECT_EQ(server.Requests(path).size(), 0u) << "the player holds the lock again, so nothing should unlock it";

    // A lock that is granted too late is released.
    std::atomic<bool> isTooLate = false;
    const StandInBetween late(server, [&](const StandInRequest& request, const auto& answer) {
        StandInReply reply = answer(request);
        // The server has already granted the lock when this holds the answer back. It goes on once
        // the test sets the flag, and later answers no longer wait.
        if (request.path.ends_with("/lock")) isTooLate.wait(false);
        return reply;
    });
    // Gives up after 0.2 seconds. The assignment also drops the door's lock, which is the first
    // unlock request; the second follows when the window's lock arrives after nobody wants it any
    // more.
    lock = HeldClanLock("window", 60, 0.2, note);
    EXPECT_FALSE(lock.IsHeld());
    hears("failed");
    isTooLate = true;
    isTooLate.notify_all();
    EXPECT_TRUE(RunFramesUntil([&] { return server.Requests(path).size() == 2; })) << "the door's and the window's";

    // The answer to a request for a lock gets lost. The player may hold the lock nevertheless, so the game must release
    // it.
    server.StandBetween([](const StandInRequest& request, const auto& answer) {
        // Calling the server first is the point: it grants the lock, and the caller is told 503.
        // The count rises to 3 only if the game unlocks what it was never told it had.
        StandInReply reply = answer(request);
        return request.path.ends_with("/lock") ? StandInReply{.status = 503} : reply;
    });
    lock = HeldClanLock("gate", 60, note);
    hears("failed");
    EXPECT_TRUE(RunFramesUntil([&] { return server.Requests(path).size() == 3; })) << "the gate's";
}

TEST_F(Clans, KeepMoneyTogether)
{
    Play("Oak");
    Found("Forest");
    Hear(Backend::OnClanWalletUpdatedEvent, [] { Manager().clanData.CreditClanWallet({{"currency_1", 12.5}}, {}); });
    Hear(Backend::OnClanWalletDebitSuccessEvent, [] { Manager().clanData.DebitClanWallet({{"currency_1", 2.0}}, {}); });
    EXPECT_EQ(Clan().wallet.GetValue("currency_1"), 10.5);
    // 11 is more than the remaining 12.5 - 2 = 10.5, so the debit must be refused as a whole.
    // Playing Oak anew then shows that the stored amount is still 10.5.
    Hear(Backend::OnClanWalletDebitFailureEvent,
         [] { Manager().clanData.DebitClanWallet({{"currency_1", 11.0}}, {}); });
    Play("Oak");
    EXPECT_EQ(Clan().wallet.GetValue("currency_1"), 10.5);
    Hear(Backend::OnUpdateClanProfileScoresSuccessEvent,
         [] { Manager().clanData.UpdateClanProfileScores({{"e1", "++7"}}, {}, {}); });
    EXPECT_EQ(Clan().profileScores.e[0], 7.0);
}

/// Without a network, the caller still hears that the request has failed, and can repeat it.
TEST_F(Clans, AnswerThoughTheWayIsGone)
{
    using Tag = const std::string&;
    Play("Oak");
    Found("Forest");
    const Backend::Clan clan = Manager().PlayersClan();
    // Each entry makes one request with the tag it is given, so the answers can be told apart.
    // Where one depends on another, order matters: a lock is asked for before it is released.
    const std::function<void(Tag)> requests[] = {
        [](Tag tag) { Manager().clans.UpdateClan(Json::Members{{"description", "Trees"}}, tag); },
        [](Tag tag) { Manager().clans.UpdateClanExistingEventsData(tag); },
        [](Tag tag) { Manager().clans.DeleteClanAttributes({"tag"}, tag); },
        [&](Tag tag) { Manager().clans.GetClanInfo(clan->id, true, tag); },
        [](Tag tag) { Manager().clans.ListClans(tag); },
        [](Tag tag) { Manager().clans.SearchClans({{"name", "Forest"}}, 1, 0, tag); },
        [](Tag tag) { Manager().clans.GetClanMembers(true, tag); },
        [](Tag tag) { Manager().clans.GetClanJoinRequests(tag); },
        [](Tag tag) { Manager().clans.GetPendingClanInvites(tag); },
        [](Tag tag) { Manager().clans.SendClanInvites({}, tag); },
        [](Tag tag) { Manager().clans.FetchClanRoles(tag); },
        [](Tag tag) { Manager().clans.PostClanMessage(Json::Members{{"text", "Hello"}}, tag); },
        [&](Tag tag) { Manager().clanData.GetClanSavedData(clan, {"a", "b"}, tag); },
        [](Tag tag) { Manager().clanData.UpdateClanSavedData({{"a", "1"}, {"b", ""}}, tag); },
        [](Tag tag) { Manager().clanData.AcquireLock("a", 60, tag); },
        [](Tag tag) { Manager().clanData.ReleaseLock("a", true, tag); },
        [](Tag tag) { Manager().clanData.AcquireLock(60, tag); },
        [](Tag tag) { Manager().clanData.ReleaseLock(tag); },
        [](Tag tag) { Manager().clanData.UpdateClanProfileScores({{"hp", "1"}}, {}, tag); },
        [&](Tag tag) { Manager().clanData.GetClanProfileScores(clan->id, tag); },
        [](Tag tag) { Manager().clanData.CreditClanWallet({{"currency_1", 1.0}}, tag); },
        [&](Tag tag) { Manager().clanData.FetchClanWallet(clan, tag); },
        [&](Tag tag) { Manager().clans.ForceResetClanRolesCounts(clan, tag); },
        [](Tag tag) { Manager().clans.ForceResetClanMembership(tag); },
    };
    std::set<std::string> failed, answered;
    const Connection fails = Backend::OnServerErrorEvent.Connect([&](int, Tag, Tag tag) { failed.insert(tag); });
    const Connection succeeds = Backend::OnSuccessEvent.Connect([&](Tag tag) { answered.insert(tag); });
    // A refusal counts as answered, because the backend was reached and replied. Some of these
    // requests may be refused even with a working network; what counts is that the caller hears of
    // it.
    const Connection refuses = Backend::OnFailureEvent.Connect([&](const auto&, Tag tag) { answered.insert(tag); });
    // Sends one request at a time and waits for both its tag and an idle game, so that neither an
    // earlier request nor a repetition still running can mix with the next one.
    const auto askAll = [&](const std::set<std::string>& ended) {
        for (size_t i = 0; i < std::size(requests); ++i) {
            const std::string tag = Text::Format("request {0}", i);
            requests[i](tag);
            EXPECT_TRUE(RunFramesUntil([&] { return ended.contains(tag) && !Backend::IsBusy(); })) << tag;
        }
    };
    server.StandBetween([](auto&&...) { return StandInReply{.status = 500}; });
    askAll(failed);
    // The second round uses the same tags. Entries left from the first would end its waits before
    // any answer has come.
    answered.clear();
    server.StandBetween([](const StandInRequest& request, const auto& answer) { return answer(request); });
    askAll(answered);
}

/// The chat server itself can't be reached here; the backend's answer about it is what counts.
TEST_F(Clans, HaveAChannelOfTheirOwnInTheChat)
{
    // Stands in for the backend's reply about the chat, for any player. Its channels are what the
    // list at the end is compared with.
    server.On(
        "GET /v1/app/*/chat/user/*/*/join",
        StandInReply::Json(R"({"status": "ok", "connect": {"server": "127.0.0.1:9", "channels": ["#kravix", "#fans"],
                  "auth": {"username": "u", "password": "p", "nick": "Oak-1-2"}}})"));
    Play("Oak");
    Found("Forest");
    const std::string path = "/v1/app/" + ServiceSettings::Get().backendAppId + "/chat/user/username/Oak/join";
    // "%23" is the encoded "#". The test asks for "#of_<clan_id>", so finding the real id in the
    // query shows that the game has filled in the placeholder.
    const auto hasAsked = [&] {
        return std::ranges::any_of(server.Requests(path), [](const StandInRequest& request) {
            return ::Text::Contains(request.query, "sess_id=%23of_" + Clan().id);
        });
    };
    // The game joins the clan's own channels by itself. While that request runs, the game refuses others, so the test
    // repeats its request.
    EXPECT_TRUE(RunFramesUntil([&] {
        if (!hasAsked()) Manager().JoinChatServer({"#of_<clan_id>"}, {});
        return hasAsked() && !Backend::IsBusy();
    }));
    std::vector<std::string> names;
    for (const auto& channel : Manager().chatHandler->chatChannels) names.push_back(channel->name);
    EXPECT_THAT(names, ElementsAre("#Private", "#fans", testing::StartsWith("#Alias"), "#" + Clan().id));
}

// --- Limits of time, by the server's clock

static void Pass(int64_t seconds)
{
    // Starts at the present time on the first call and keeps its value across calls and tests.
    // Pass(0) therefore just makes the clock stand still, and a negative number puts it back.
    static std::atomic<int64_t> now = DateTime::UtcNow().UnixSeconds();
    now += seconds;
    DateTime::SetClock([] { return DateTime::FromUnixSeconds(static_cast<double>(now)); });
    // Moving the server's clock alone changes nothing in the game, which knows the time from the
    // server's answers. This makes it ask, so both agree before the test goes on.
    EXPECT_TRUE(Hears(Backend::OnCurrentTimeSuccessEvent, [] { Backend::Instance()->GetCurrentTime({}); }));
    EXPECT_EQ(Backend::TimeInSeconds(), now);
}

TEST_F(Clans, LockUntilTheServersTimeSaysSo)
{
    Play("Oak");
    Found("Forest");
    Pass(0);
    const int64_t now = Backend::TimeInSeconds();
    QV_ClanLocks& locks = Clan().locks;
    int ended = 0;
    const Connection hears = Backend::OnClanLockExpired.Connect([&] { ++ended; });
    // The lower-case "oak" is deliberate: IsLockedByYou must recognise the player Oak whatever the
    // case of the letters.
    const auto oak = QV_User::Create("oak"), elm = QV_User::Create("Elm");
    // A lock's end can be told in several ways. A given end wins over the duration, so now + 40
    // leaves 40 seconds, not 60. Without an end, start and duration count: now - 20 + 60 leaves 40
    // as well. With neither, the lock stays.
    locks.AddLock(oak, "by its end", true, {.end = now + 40, .duration = 60}, {});
    locks.AddLock(elm, "by its length", true, {.start = now - 20, .duration = 60}, {});
    locks.AddLock(elm, "for ever", true, {}, {});
    for (const char* key : {"by its end", "by its length"}) EXPECT_EQ(locks.GetLock(key)->TimeRemaining(), 40) << key;
    // Here the server's own time is 90 seconds behind the game's. The lock ends 40 seconds after
    // that time, so 40 remain, although its end is already 50 seconds in the past by the game's
    // clock.
    locks.AddLock(oak, "ahead of the servers", true, {.current = now - 90, .end = now - 50, .duration = 60}, {});
    EXPECT_EQ(locks.GetLock("ahead of the servers")->TimeRemaining(), 40) << "the game's clock is";
    locks.RemoveLock("ahead of the servers");
    EXPECT_TRUE(locks.IsLockedByYou("by its end"));
    EXPECT_FALSE(locks.IsLockedByYou("by its length"));

    // At exactly the end, the lock still counts; one second later it doesn't. Yet the event waits:
    // none at 1 second past the end, both by 10 seconds past it, and a second Update must not
    // raise them again.
    Pass(40);
    EXPECT_TRUE(locks.IsLocked("by its end"));
    Pass(1);
    for (const char* key : {"by its end", "by its length"}) EXPECT_FALSE(locks.IsLocked(key)) << key;
    locks.Update();
    EXPECT_EQ(ended, 0) << "the holder may still be at it";
    Pass(9);
    locks.Update();
    locks.Update();
    EXPECT_EQ(ended, 2);
    EXPECT_TRUE(locks.IsLocked("for ever"));
    // Elm takes over the key of Oak's expired lock, so the new entry must replace the old one
    // together with its owner.
    EXPECT_EQ(locks.AddLock(elm, "by its end", true, {.end = now + 90}, {}).userName, "Elm");
    EXPECT_FALSE(locks.IsLockedByYou("by its end"));
}

TEST_F(Clans, OwnRewardsForSomeTime)
{
    Play("Oak");
    Found("Forest");
    Pass(0);
    const auto ids = [] {
        std::vector<std::string> there;
        for (const QV_ClanReward& reward : Clan().rewards.rewards) there.push_back(reward.id + " " + reward.customData);
        return there;
    };
    const int64_t now = Backend::TimeInSeconds();
    // The last argument is the time at which the reward ends, and 0 means that it has no end. So
    // the boost runs out after 50 seconds and the statue stays.
    const auto boost = QV_ClanReward::Create("boost", "x2", "Attack", now + 50);
    const auto statue = QV_ClanReward::Create("statue", "|", "Pride", 0);
    // Rewards appear only once they are stored, which the event reports; until then the list stays
    // empty. The one that ended a second ago must not appear at all.
    Hear(QV_ClanPerformanceRewards::OnRewardsAdded, [&] {
        Clan().rewards.AddReward(boost, true, false, {});
        Clan().rewards.AddReward(statue, true, false, {});
        Clan().rewards.AddReward(QV_ClanReward::Create("late", "", "", now - 1), true, false, {});
        EXPECT_TRUE(ids().empty()) << "not before the others have them, too";
    });
    EXPECT_THAT(ids(), ElementsAre("boost x2", "statue |"));

    Pass(50);
    EXPECT_FALSE(Clan().rewards.GetReward("boost")->IsExpired());
    // At exactly 50 seconds the boost is still valid, and one more second ends it. Passing time
    // raises the event by itself, and starting the game anew must not bring the boost back.
    Hear(QV_ClanPerformanceRewards::OnRewardExpired, [] { Pass(1); });
    EXPECT_THAT(ids(), ElementsAre("statue |"));
    Hear(QV_ClanPerformanceRewards::OnRefreshRewards, [] { Play("Oak"); });
    EXPECT_THAT(ids(), ElementsAre("statue |"));
}

/// The game gets all news of its clan at once, and the list of members only afterwards. It must still report who has
/// joined, left or got another role.
TEST_F(Clans, FollowTheirNews)
{
    Tell(server, "profile/username/Ash/new", {}, "Ash");
    const std::string clan = LetElmJoin();
    // Puts a second between Elm's joining and what follows, so the news clearly comes after it.
    Pass(1);

    const auto does = [&](const char* what, const char* whom, const char* role) {
        // The server reads the role from another field when ownership changes hands. There it is
        // the new role of the old owner, so the later transfer with "member" leaves Oak as a
        // member.
        const char* named = std::string(what) == "ownership/transfer" ? "new_role" : "target_role";
        const Form fields{{"user:mode", "username"}, {"user:id", whom}, {named, role}};
        EXPECT_EQ(ErrorOf(Tell(server, clan + "/username/Oak/" + what, fields, "Oak")), "") << what;
    };
    const auto posts = [&](const char* type, const char* text) {
        Tell(server, clan + "/activities", {{"mode", "username"}, {"id", "Oak"}, {"type", type}, {"extra_data", text}},
             "Oak");
    };
    // Everything happens at the server while Elm's game isn't asking. Ash comes and goes, so the
    // list of members never shows Ash, and the news alone can tell of it. Elm is promoted and then
    // demoted, so the order decides that Elm ends as a rookie.
    Tell(server, clan + "/user/username/Ash/join", {}, "Ash");
    does("promote", "Elm", "co_leader");
    does("demote", "Elm", "rookie");
    Tell(server, clan + "/user/username/Ash/leave", {}, "Ash");
    posts("CLAN_CUSTOM_MSG", R"({"customData": "Hello", "tag": 7})");
    posts("CLAN_EVENT_END", R"({"customData": "Cake"})");
    posts("GIFT_RECEIVED", R"(["nothing"])");
    std::vector<std::string> heard;
    std::string role;
    const Connection hears = Backend::OnClanActivitiesReceived.Connect([&](const auto&, const auto& added, auto&&...) {
        for (const auto& activity : added) {
            const auto about = activity->GetActivityUser();
            heard.push_back(EnumText(activity->activityType) + " " + (about ? about->userName : ""));
        }
        // Notes the role while the event is being reported, not afterwards, so it shows that the
        // news had already been applied when listeners heard of it.
        role = Role();
    });
    const auto hearNews = [&] {
        heard.clear();
        // asks several times, since an older list of members may arrive first
        for (int i = 0; i < 3 && heard.empty(); ++i)
            Hear(Backend::OnClanListMembersSuccessEvent, [] { Manager().clanFeed.StartClanActivityPolling({}); });
        Manager().clanFeed.StopClanActivityPolling();
    };
    {
        const StandInBetween newer(server, [](const StandInRequest& request, const auto& answer) {
            StandInReply reply = answer(request);
            // The game doesn't know this type and must take the activity as NONE with no user,
            // which gives the expected entry "NONE ", and still handle the rest of the news.
            reply.body = Text::Replace(reply.body, "CLAN_EVENT_END", "CLAN_PICNIC"); // news of a later version
            return reply;
        });
        hearNews();
    }
    EXPECT_THAT(heard, testing::IsSupersetOf({"CLAN_JOINED Ash", "CLAN_MEMBER_PROMOTED Elm", "CLAN_MEMBER_DEMOTED Elm",
                                              "CLAN_LEFT Ash", "CLAN_CUSTOM_MSG Oak", "NONE "}));
    EXPECT_EQ(role, "rookie") << "what happened last counts";
    EXPECT_THAT(Members(), ElementsAre("Elm rookie", "Oak owner"));
    const auto hello = Clan().activities.GetActivities(ActivityType::CLAN_CUSTOM_MSG);
    EXPECT_EQ(hello.at(0)->As<QV_ClanActivityMessage>()->message, "Hello");

    Pass(1);
    std::atomic<bool> isLost = true;
    const StandInBetween between(server, [&](const StandInRequest& request, const auto& answer) {
        // Just the question about the clan itself fails, as its path ends with the clan's. Lists
        // of members and news have longer paths and still arrive, so the game hears that the rules
        // changed but can't load them yet.
        const bool isAboutIt = request.method == "GET" && request.path.ends_with(clan);
        return isAboutIt && isLost ? StandInReply{.status = 503} : answer(request);
    });
    Tell(server, clan, {{"mode", "username"}, {"id", "Oak"}, {"membership", "closed"}}, "Oak");
    posts("CLAN_INFO_UPDATED", R"({"customData": "Forest"})");
    hearNews();
    isLost = false;
    // Nothing new was posted in the meantime, so this event comes only if the game remembers that
    // it still owes itself the clan's data.
    Hear(Backend::OnClanInfoSuccessEvent, [] { Manager().clanFeed.StartClanActivityPolling({}); });
    Manager().clanFeed.StopClanActivityPolling();
    EXPECT_EQ(Clan().privacy, ClanPrivacy::closed) << "asked for again with the next news";

    Pass(1);
    does("ownership/transfer", "Elm", "member");
    hearNews();
    EXPECT_THAT(heard, ElementsAre("CLAN_OWNERSHIP_TRANSFER Elm"));
    EXPECT_EQ(role, "owner");
    EXPECT_THAT(Members(), ElementsAre("Elm owner", "Oak member"));
}

TEST_F(Clans, ShowTheirRulesToAPlayerWhoJoinsAsTheyChange)
{
    const std::string clan = LetElmJoin();
    // No time is made to pass after Elm's joining, so the change may bear the same second. The
    // game must not skip it as something from before Elm came.
    Tell(server, clan, {{"mode", "username"}, {"id", "Oak"}, {"membership", "closed"}}, "Oak");
    Tell(server, clan + "/activities",
         {{"mode", "username"},
          {"id", "Oak"},
          {"type", "CLAN_INFO_UPDATED"},
          {"extra_data", R"({"customData": "Forest"})"}},
         "Oak");
    EXPECT_EQ(Clan().privacy, ClanPrivacy::open);
    Hear(Backend::OnClanInfoSuccessEvent, [] { Manager().clanFeed.StartClanActivityPolling({}); });
    EXPECT_EQ(Clan().privacy, ClanPrivacy::closed);
}

TEST_F(Clans, KeepWhatTheGameAddsToThem)
{
    Play("Oak");
    Found("Forest");
    // "name" belongs to the clan itself, not to the custom attributes. It must be left out, so the
    // clan stays "Forest" and, once the motto is deleted, the colour alone remains.
    Hear(Backend::OnClanUpdateSuccessEvent, [] {
        Clan().UpdateCustomAttributes(Json::Members{{"colour", "green"}, {"motto", "Grow"}, {"name", "Desert"}}, {});
    });
    Hear(Backend::OnDeleteClanAttributesSuccessEvent, [] { Clan().DeleteCustomAttributes({"motto"}, {}); });
    EXPECT_EQ(Clan().customAttributes, Json(Json::Members{{"colour", "green"}}));
    EXPECT_EQ(Clan().tag, "OAK");
    EXPECT_EQ(Clan().name, "Forest");

    // Seven clans with the times 100 to 700. Keeping the latest five drops "1" and "2", so "2" is
    // the nearest one that must be missing after saving and loading.
    for (int64_t left = 1; left <= 7; ++left) Manager().player->clansLeftData.Add(std::to_string(left), 100 * left);
    // ignored, since this time is earlier than the one already noted for this clan
    Manager().player->clansLeftData.Add("7", 1);
    Hear(Backend::OnUpdatePlayerSavedDataSuccessEvent, [] { Manager().player->clansLeftData.Update(); });
    Play("Oak");
    EXPECT_FALSE(Manager().player->clansLeftData.HasLeftClan("2")) << "only the last five are kept";
    EXPECT_EQ(Manager().player->clansLeftData.ClanLeftTimestamp("7"), 700);
    // A time of leaving that lies a day in the future can't be right, so it reads as 0, as if the
    // player hadn't left.
    Manager().player->clansLeftData.Add("7", Backend::TimeInSeconds() + 86'400);
    EXPECT_EQ(Manager().player->clansLeftData.ClanLeftTimestamp("7"), 0) << "the servers' clock was ahead";
}

/// Leaving a clan is stored with the save, but must not count as progress on this device.
TEST_F(Clans, AreLeftWhileAnotherDeviceHasSaved)
{
    Play("Oak");
    Found("Forest");
    // A save made by another device: the game data has gone on, and the device data names a device
    // other than this one.
    const std::string save = R"([{"key": "gameData", "value": "farther"},
        {"key": "qv_device_data", "value": "{\"another\": \"9999999999\"}"}])";
    EXPECT_EQ(Tell(server, "storage/username/Oak/latest", SaveOf(save), LastDeviceAt(server))["status"].Text(), "ok");
    // Leaving writes to the stored data from this device. The check below must still report the
    // save as changed, or the other device's progress would go unnoticed because this device wrote
    // last.
    Hear(Backend::OnUpdatePlayerSavedDataSuccessEvent, [] { Manager().clans.LeaveClan({}); });
    bool isModified = false;
    const Connection hears =
        Backend::OnUserSaveDataModified.Connect([&](bool hasChanged, auto&&) { isModified = hasChanged; });
    Hear(Backend::OnUserSaveDataModified, [] { Manager().CheckUserSaveDataChanged({}); });
    EXPECT_TRUE(isModified);
}

TEST_F(Clans, GiveWhatOneOfThemAsksFor)
{
    // The item is added at the server first, as its id is needed for the request, for the
    // donations and for the inventories.
    const QV_Item asked{.name = "Medicine", .quantity = 3, .id = server.AddItem(Json::Members{{"name", "Medicine"}})};
    const auto of = [&](int64_t quantity) { return QV_Item{.name = asked.name, .quantity = quantity, .id = asked.id}; };
    // A second passes before each poll, so what happened before it lies clearly in the past.
    const auto hearNews = [] {
        Pass(1);
        Hear(Backend::OnClanActivitiesReceived, [] { Manager().clanFeed.StartClanActivityPolling({}); });
    };
    // Looks the request up anew each time, since polling may change the clan's activities. It
    // returns null while there is none, which the assertions check before anything is read from
    // it.
    const auto request = [] {
        const auto gifts = Clan().activities.GetActivities(ActivityType::GIFT_REQUESTED);
        return gifts.empty() ? nullptr : gifts.front()->As<QV_ClanActivityItemRequested>();
    };
    const auto loadItems = [] {
        Hear(Backend::OnUserInventroySuccessEvent, [] { Manager().LoadGlobalInventory({}); });
    };
    Play("Oak");
    Found("Forest");

    Play("Elm");
    Hear(Backend::OnClanAutoJoinedSuccessEvent,
         [] { Manager().clans.SendClanJoinRequest(Find("Forest"), ClanRole::none, {}, {}); });
    loadItems();
    Hear(Backend::OnSendItemRequestsSuccessEvent,
         [&] { Manager().friends.SendItemRequests(asked, ItemRequestFrom::Clan, 3600, {}); });
    hearNews();
    ASSERT_TRUE(request());
    EXPECT_TRUE(request()->IsValid());
    EXPECT_FALSE(request()->CanDonate()) << "players can't donate to their own requests";

    for (int i = 0; i < 30; ++i) // a lively clan: its news of one day don't fit into a single answer of the server
        Tell(server, "groups/clan/" + Clan().id + "/activities",
             {{"mode", "username"},
              {"id", "Elm"},
              {"type", "CLAN_CUSTOM_MSG"},
              {"extra_data", R"({"customData": "Hi"})"}},
             LastDeviceAt(server));
    Play("Oak");
    loadItems();
    hearNews();
    ASSERT_TRUE(request());
    EXPECT_EQ(request()->user->userName, "Elm");
    EXPECT_FALSE(request()->CanDonate()) << "Oak has no such item to donate";
    Hear(Backend::OnUserInventoryCreditedEvent, [&] { Manager().TransferItemGlobalToUserInventory(of(5), {}); });
    EXPECT_TRUE(request()->CanDonate());
    // The next check takes an idle game as the sign that a refused donation sent nothing, so all
    // earlier requests must be over first.
    EXPECT_TRUE(RunFramesUntil([] { return !Backend::IsBusy(); }));
    // refused: the member has already got all that they asked for
    Manager().friends.ReplyItemRequest(of(4), *request(), {});
    EXPECT_FALSE(Backend::IsBusy());
    Pass(1);
    // Oak gives 1 and then 2, together the 3 that were asked for. Each gift is followed by an
    // activity that tells the clan, and the next round relies on it. Both gifts must add up under
    // a single sender.
    for (const int64_t given : {1, 2}) {
        Hear(Backend::OnReplyItemRequestSuccessEvent,
             [&] { Manager().friends.ReplyItemRequest(of(given), *request(), {}); });
        Hear(Backend::OnClanActivitiesReceived, [&] {
            const auto activity = Clan().activities.GetActivities(ActivityType::GIFT_REQUESTED).front();
            Manager().clanFeed.PostClanReplyItemRequestActivity(*activity, of(given), {}, {});
        });
    }
    EXPECT_EQ(request()->YouDonated(), 3);
    EXPECT_EQ(request()->senders.size(), 1u);
    EXPECT_FALSE(request()->IsValid()) << "Elm has got all that the request asked for";

    Pass(1);
    Play("Elm");
    loadItems();
    // Elm's items were sent while Elm wasn't playing. Reading the news must find them and raise
    // the event, and the inventory then holds all three.
    Hear(Backend::OnClanMissedDonationNotification, hearNews);
    EXPECT_TRUE(request()->AllItemsReceived());
    EXPECT_EQ(Manager().userInv->GetItem("Medicine")->quantity, 3);
}

TEST_F(Clans, KeepMembersWhoCameWhileTheServersClockWasAhead)
{
    const DateTime then = DateTime::UtcNow();
    // The clock stands 30 days ahead while Oak founds the clan and Elm joins, leaves and joins
    // again, so all the times stored for them lie in the future.
    DateTime::SetClock([then] { return then + TimeSpan::FromSeconds(30 * 86'400.0); });
    Play("Oak");
    Found("Forest");
    Play("Elm");
    const auto join = [] { Manager().clans.SendClanJoinRequest(Find("Forest"), ClanRole::none, {}, {}); };
    Hear(Backend::OnClanAutoJoinedSuccessEvent, join);
    const std::string clan = Clan().id;
    Hear(Backend::OnLeaveClanSuccessEvent, [] { Manager().clans.LeaveClan({}); });
    Invite("Oak", clan, "Elm", LastDeviceAt(server));
    Hear(Backend::OnClanAutoJoinedSuccessEvent, join);
    // The second joining must be fully stored before the clock is put right, or some of its times
    // would be written with the correct date.
    EXPECT_TRUE(RunFramesUntil([] { return !Backend::IsBusy(); }));
    DateTime::SetClock({});
    for (const char* name : {"Oak", "Elm"}) {
        Play(name);
        ASSERT_TRUE(Manager().PlayersClan()) << name;
        // The stored time is 30 days ahead, so the game must correct it on loading. Likewise,
        // Elm's noted leaving must not outweigh the later return.
        EXPECT_LE(Manager().player->clanJoinedTimeStamp, Backend::TimeInSeconds()) << "events ask for it";
        EXPECT_FALSE(Manager().player->clansLeftData.HasLeftClan(Clan().id))
            << "the player hasn't left this clan, and might not be let in again for a month";
    }
}

/// Players who search for a clan read its strength, even if no member is playing at the moment.
TEST_F(Clans, AreAsStrongAsTheirMembers)
{
    Play("Oak");
    Found("Forest");
    const std::string clan = "groups/clan/" + Clan().id;
    // Asks the server itself, not the game, since a player who searches sees what is stored there.
    const auto rating = [&] { return Ask(server, clan)["clan"]["profile_scores"]["hp"].Double(); };
    Tell(server, "profile/username/Elm/new", {}, "Elm");
    Tell(server, "scores/profile/username/Elm/set", {{"hp", "700"}}, "Elm");
    // Oak's own strength is part of the rating, so the test compares with this value instead of
    // assuming 0. Joining must add exactly Elm's 700, and leaving must take it away again.
    const double before = rating();
    Tell(server, clan + "/user/username/Elm/join", {}, "Elm");
    EXPECT_EQ(rating(), before + 700.0);
    Tell(server, clan + "/user/username/Elm/leave", {}, "Elm");
    EXPECT_EQ(rating(), before);
}

TEST_F(Clans, FollowTheirNewsThoughTheServersClockIsPutBack)
{
    constexpr int64_t day = 86'400;
    const auto happens = [this](const std::string& what) {
        Pass(1);
        EXPECT_EQ(ErrorOf(Tell(server, what, {}, "Elm")), "");
    };
    Play("Oak");
    // Founding and joining take place a day ahead. After the clock is put back, Elm's leaving gets
    // an earlier time than Elm's joining, though it happened later.
    Pass(day);
    Found("Forest");
    happens("profile/username/Elm/new");
    happens("groups/clan/" + Clan().id + "/user/username/Elm/join");
    Hear(Backend::OnClanListMembersSuccessEvent, [] { Manager().clanFeed.FetchNextClanActivities({}); });
    Pass(-day);
    happens("groups/clan/" + Clan().id + "/user/username/Elm/leave");
    // A game that asked for what is newer than the latest known time would get nothing for a day.
    // It must still find the leaving, remove Elm, mark the activity as new and put it last.
    Hear(Backend::OnClanActivitiesReceived, [] { Manager().clanFeed.FetchNextClanActivities({}); });
    EXPECT_THAT(Members(), ElementsAre("Oak owner"));
    const auto left = Clan().activities.GetActivities(ActivityType::CLAN_LEFT);
    ASSERT_EQ(left.size(), 1u);
    EXPECT_TRUE(left[0]->bIsNew);
    EXPECT_EQ(Clan().activities.activities.back(), left[0]) << "it stands below all others";

    Play("Oak");
    // Clears what the game holds, so the following poll fetches the old activities afresh and has
    // to decide again which of them are news.
    Clan().activities.Clear();
    Pass(1);
    Hear(Backend::OnClanActivitiesReceived, [] { Manager().clanFeed.StartClanActivityPolling({}); });
    for (const auto& joined : Clan().activities.GetActivities(ActivityType::CLAN_JOINED))
        EXPECT_FALSE(joined->bIsNew) << "a member who joined before the player came is no news";
    const auto elm = Clan().activities.GetActivities(ActivityType::CLAN_JOINED).back();
    const int64_t joined = elm->creationTimeStamp;
    // Moves just the game's idea of the server's time. An activity already received must keep its
    // own time instead of being shifted along.
    ServerClock::now += 2 * day;
    EXPECT_EQ(elm->creationTimeStamp, joined) << "nor does it happen again";
}

/// The game hears that a member was removed before it knows that the server's clock was put forward. The member must
/// still disappear.
TEST_F(Clans, LoseRemovedMembersThoughTheServersClockIsPutForward)
{
    const std::string clan = LetInElm();
    const auto poll = [] { Manager().PollNotificationsOnce({}); };
    Hear(Backend::OnClanAutoJoinedSuccessEvent, poll);
    const DateTime later = DateTime::UtcNow() + TimeSpan::FromHours(1);
    // Unlike Pass, this doesn't make the game ask for the time. The removal therefore bears a time
    // an hour ahead of what the game believes.
    DateTime::SetClock([later] { return later; });
    Tell(server, clan + "/user/username/Oak/remove", {{"user:mode", "username"}, {"user:id", "Elm"}}, "Oak");
    Hear(Backend::OnPlayerLeftClanEvent, poll);
}

/// An answer that was written before the player left the clan arrives late, and must not bring the clan back.
TEST_F(Clans, StayLeft)
{
    Play("Oak");
    Found("Forest");
    std::atomic<bool> isSlow = true;
    const StandInBetween between(server, [&](const StandInRequest& request, const auto& answer) {
        StandInReply reply = answer(request);
        // The profile is written above, while Oak is still in the clan, and then held back for
        // half a second. The exchange returns true once, so later profiles arrive without delay.
        if (request.method == "GET" && request.path.ends_with("/Oak") && isSlow.exchange(false))
            reply.delaySeconds = 0.5;
        return reply;
    });
    Manager().GetProfile({}, "late", true);
    // Leaving may begin only when the server has written the old answer; otherwise that answer
    // might already say that Oak has left, and the test would prove nothing.
    EXPECT_TRUE(RunFramesUntil([&] { return !isSlow; }));
    Hear(Backend::OnLeaveClanSuccessEvent, [] { Manager().clans.LeaveClan({}); });
    // Waits until the late answer has come in as well, for it is the one that names the clan
    // again.
    EXPECT_TRUE(RunFramesUntil([] { return !Backend::IsBusy(); }));
    EXPECT_FALSE(Manager().PlayersClan());
}
