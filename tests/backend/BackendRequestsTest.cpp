// Requests of the game to its own servers, among them some that no screen uses yet.
#include "backend/LeagueSource.h"
#include "backend/client/Operations.h"
#include "backend/client/VXException.h"
#include "backend/client/VXManager.h"
#include "backend/client/VXNotificationMessage.h"
#include "backend/client/VXSession.h"
#include "backend/client/VXUser.h"
#include "engine/data/TemporaryFolder.h"
#include "support/ClanPlayers.h"
#include "support/Mishaps.h"

#include <filesystem>

using Vantorix::Events::Invites;
using Vantorix::Events::Notifications;
using Vantorix::Events::Sessions;

// Plays the game's client against its own servers and checks what comes back through events.
// Play(name) makes that player the current one, so the same Manager(), Backend state and Me()
// stand for different people as a test goes on, and the order of the Play calls matters. Hear runs
// an action and waits for an event, Hears tells whether it came, and Told also returns the event's
// arguments as a tuple. Where an answer has to be lost, late or senseless, a handler is put
// between game and servers, which can call the real one and then alter its reply.
class BackendRequests : public ClanPlayers
{
protected:
    // Returns a reference to the manager's own pointer, so a result that is held on to would
    // follow the next change of player. The tests therefore call it anew wherever they need the
    // current player.
    static const std::shared_ptr<VXUser>& Me() { return Manager().currentPlayerUser; }
    static std::shared_ptr<VXUser> Named(const std::string& name) { return VXUser::Make("username", name); }
};

TEST_F(BackendRequests, AChallengeWaitsForItsAnswer)
{
    Play("Elm");
    Play("Oak");
    // The session is kept in a shared_ptr of its own because its sess_id is needed after Elm has
    // become the current player.
    const std::shared_ptr<VXSession> sent = std::get<0>(Told(Sessions::OnNewChallengeSent, [] {
        VXSession::NewChallenge(Me(), {.oppn = Named("Elm"), .score = 40.0f, .custom_attribs = {{"ring", "old"}}}, {});
    }));
    EXPECT_EQ(sent->find_user_with_id(*Me())->state, "waiting");

    Play("Elm");
    Hear(Notifications::OnNotificationMsgsReceived, [] { Manager().PollNotificationsOnce({}); });
    // Stops the test here if the poll brought no such session, because the next line dereferences
    // the entry.
    ASSERT_TRUE(Me()->active_sessions.contains(sent->sess_id));
    VXSession& received = *Me()->active_sessions[sent->sess_id];
    EXPECT_EQ(received.find_user_with_id(*Me())->state, "play");
    const RoundScore& toBeat = received.find_user_with_id(*Named("Oak"))->round_score;
    EXPECT_EQ(toBeat.score, 40.0f);
    EXPECT_EQ(toBeat.extra["ring"].Text(), "old");
    const VXSession::Challenge answer = {.oppn = Named("Oak"), .score = 50.0f};
    // The third argument of the event is the outcome for the one who replies: 50 beats Oak's 40,
    // hence "win". The same answer given again has to fail.
    EXPECT_EQ(std::get<2>(Told(Sessions::OnChallengeReplied, [&] { received.ReplyChallenge(answer, {}); })), "win");
    EXPECT_TRUE(Hears(Sessions::OnChallengeReplyFailed, [&] { received.ReplyChallenge(answer, {}); })) << "once";

    Play("Oak");
    const std::vector<VXNotificationMessage> messages =
        std::get<0>(Told(Notifications::OnNotificationMsgsReceived, [] { Manager().PollNotificationsOnce({}); }));
    ASSERT_EQ(messages.size(), 1u);
    // The pointer form of any_cast yields null for another type instead of throwing, so a wrong
    // kind of message ends in the ASSERT below.
    const auto* answered = std::any_cast<std::shared_ptr<VXSession>>(&messages.front().data);
    ASSERT_TRUE(answered);
    EXPECT_EQ((*answered)->find_user_with_id(*Named("Elm"))->round_score.score, 50.0f);
    EXPECT_EQ((*answered)->find_user_with_id(*Me())->round_score.result, SessionResult::LOSS);
}

TEST_F(BackendRequests, AnInvitationIsKnownByItsCode)
{
    Play("Elm");
    Play("Oak");
    const std::vector<OrderedMap<std::string, std::string>> invitees = {{{"mode", "username"}, {"id", "Elm"}},
                                                                        {{"mode", "email"}, {"id", "ash@wood"}}};
    const auto invite = [&] {
        return Told(Invites::OnInviteUsersSuccess, [&] { VXManager::InviteUsers(*Me(), invitees, {}); });
    };
    // Of the two invitees, Elm already plays and comes back among the players, so just one is left
    // to be invited. Asking again with the same list moves that one to the second element, which
    // counts those invited before.
    const auto [invited, before, players, tag] = invite();
    EXPECT_EQ(players[0]["id"].Text(), "Elm");
    ASSERT_EQ(invited.Count(), 1u);
    EXPECT_EQ(std::get<1>(invite()).Count(), 1u) << "already";
    // Copied into a string because it is used twice: the first use of the code is accepted, the
    // second one refused.
    const std::string code = invited[0]["code"].Text();
    EXPECT_TRUE(Hears(Invites::OnInviteTrackbackSuccess, [&] { VXManager::TrackInvite(Me(), code, {}); }));
    EXPECT_TRUE(Hears(Invites::OnInviteTrackbackFailed, [&] { VXManager::TrackInvite(Me(), code, {}); })) << "once";
    const VXException refused =
        std::get<0>(Told(Invites::OnInviteUsersFailed, [] { VXManager::InviteUsers(*Me(), {}, {}); }));
    EXPECT_EQ(refused.err_str, "invitees list cannot be empty");
}

/// Servers that were restored from a copy don't know which device saved last. They must still accept the player's save.
TEST_F(BackendRequests, ASaveIsKeptByServersThatGoOnFromAnEarlierCopy)
{
    // Declared before the servers that store into them, so that the folders are destroyed after
    // those servers.
    TemporaryFolder kept, copy;
    GameServers today{{.folder = kept.Path()}};
    // Both steps are waited for: the check for changed data has to be answered before the new
    // words are sent.
    const auto save = [](const char* words) {
        Hear(Backend::OnUserSaveDataModified, [] { Manager().CheckUserSaveDataChanged({}); });
        Hear(Backend::OnUpdatePlayerSavedDataSuccessEvent,
             [&] { EXPECT_TRUE(Manager().UpdatePlayerSavedData({{"gameData", words}}, true, {}, false)); });
    };
    server.GiveWayTo(today);
    Play("Yew");
    // Taken after Yew has joined but before the first save. The copy thus knows the player and
    // neither of the two saves that follow, while the running game remembers both.
    std::filesystem::copy(kept.Path(), copy.Path(), std::filesystem::copy_options::recursive);
    save("won");
    save("won more");
    GameServers earlier{{.folder = copy.Path()}};
    server.GiveWayTo(earlier);
    save("won even more");
    // Both GameServers are locals that end with this test. The game is disconnected first and the
    // handler emptied next, so that no request can reach them once they are gone.
    End();
    server.StandBetween({});
}

/// If the answer to a report of scores is lost, the game must still learn that the servers have them. Without knowing
/// that, it couldn't begin a fight in a war.
TEST_F(BackendRequests, ScoresAreToldThoughAnAnswerGetsLost)
{
    Play("Oak");
    std::atomic<int> lost = 1;
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        // The real servers answer first, so they already have the scores when the reply breaks
        // off.
        StandInReply reply = answer(request);
        // The first check keeps later requests from lowering the counter further: the first "/set"
        // takes it from 1 to 0, and those that find 0 leave it alone.
        if (request.path.ends_with("/set") && lost > 0 && lost-- > 0) reply.breaksOffAfter = 1;
        return reply;
    });
    Hear(Backend::OnUpdateProfileScoresSuccessEvent,
         [] { Manager().UpdateProfileScores(Backend::userName, {{"x8", "5"}}, {}, {}); });
    // Proves that an answer really was lost; otherwise the success above would say nothing.
    EXPECT_EQ(lost, 0);
}

// The answer to score 5 is held back until 6 has been accepted, and then breaks off. If the game
// now sent 5 again, it would overwrite the newer score.
TEST_F(BackendRequests, OldScoresDontComeAgainAfterNewerOnes)
{
    Play("Oak");
    const auto tell = [](const char* score) {
        Manager().UpdateProfileScores(Backend::userName, {{"x8", score}}, {}, {});
    };
    std::atomic<int> lost = 1;
    std::atomic<bool> isOvertaken = false;
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        StandInReply reply = answer(request);
        // exchange returns the former value, so the first "/set" gets 1 and goes on, while later
        // ones get 0 and are answered at once. The path is tested first, so that other requests
        // don't use up the 1.
        if (!request.path.ends_with("/set") || lost.exchange(0) == 0) return reply;
        // Blocks this handler until the test sets the flag, so the test must reach that point or
        // the request stays open.
        isOvertaken.wait(false);
        reply.breaksOffAfter = 1;
        return reply;
    });
    tell("5");
    // The counter drops only after the servers have handled the 5, so the 6 surely comes second.
    ASSERT_TRUE(RunFramesUntil([&] { return lost == 0; }));
    Hear(Backend::OnUpdateProfileScoresSuccessEvent, [&] { tell("6"); });
    // The value has to change before the notification, because a waiter that wakes up and still
    // finds false goes on waiting.
    isOvertaken = true;
    isOvertaken.notify_all();
    // A repeated request would still be under way here, so the score is read only when nothing is
    // left open.
    EXPECT_TRUE(RunFramesUntil([] { return !Backend::IsBusy(); }));
    EXPECT_EQ(server.Player("Oak")["profile_scores"]["x8"].Int(), 6);
}

TEST_F(BackendRequests, APlayerChoosesWhichNameIsShown)
{
    Play("Oak");
    // Waited for, because the display name chosen next is taken from this first name.
    Hear(Backend::OnUpdateProfileSuccessEvent, [] { Manager().UpdateProfile({{"first_name", "Olaf"}}, {}); });
    Hear(Backend::OnUpdateDisplayNameSuccessEvent, [] { Manager().UpdateDisplayName("FirstName", {}); });
    EXPECT_EQ(Backend::name, "Olaf");
    Hear(Backend::OnUnRegisterDeviceTokenSuccessEvent, [] { Manager().UnRegisterDeviceToken({}); });
}

/// An answer that the server wrote before the player's name changed arrives afterwards. The new name must stay.
TEST_F(BackendRequests, ANewNameOutlastsAnOldAnswer)
{
    Play("Oak");
    std::atomic<bool> isWrittenDown = false;
    const StandInBetween between(server, [&](const StandInRequest& request, const auto& answer) {
        // Written before the delay, so the reply still carries the name Oak however late it
        // arrives.
        StandInReply reply = answer(request);
        if (request.method == "GET" && request.path.ends_with("/profile/username/Oak")) {
            isWrittenDown = true;
            reply.delaySeconds = 0.5;
        }
        return reply;
    });
    // The outer Hear ends with the late profile answer. Inside it the profile is requested, the
    // servers write their reply, and the renaming completes during the half second of delay.
    Hear(Backend::OnGetProfileSuccessEvent, [&] {
        Manager().GetProfile({}, {});
        EXPECT_TRUE(RunFramesUntil([&] { return isWrittenDown.load(); }));
        Hear(Backend::OnUpdateUserNameSuccessEvent,
             [] { Manager().UpdateUserName("Olaf", QV_Username_Type::Custom, {}); });
    });
    EXPECT_EQ(Backend::userName, "Olaf");
    EXPECT_EQ(Me()->id, "Olaf");
}

/// The player chooses two names in a row, and the first answer arrives last. The second name must stay.
TEST_F(BackendRequests, TheLastChosenNameStays)
{
    Play("Oak");
    std::atomic<bool> isFirst = true;
    const StandInBetween between(server, [&](const StandInRequest& request, const auto& answer) {
        StandInReply reply = answer(request);
        // The exchange stands last in the condition, so that only a request to rename Oak uses up
        // the flag, and only the first of them is delayed.
        if (request.method == "POST" && request.path.ends_with("/profile/username/Oak") && isFirst.exchange(false))
            reply.delaySeconds = 0.5;
        return reply;
    });
    int named = 0;
    const Connection counts =
        Backend::OnUpdateUserNameSuccessEvent.Connect([&](const auto&, const auto&, bool, const auto&) { ++named; });
    Manager().UpdateUserName("Olaf", QV_Username_Type::Custom, {});
    // Makes sure that the servers have carried out the first renaming before the second is asked
    // for, though its answer is still held back.
    ASSERT_TRUE(RunFramesUntil([&] { return !server.Player("Olaf").IsNull(); }));
    Manager().UpdateUserName("Odin", QV_Username_Type::Custom, {});
    // Both answers must be in before the name is checked, since the late one is the one that could
    // undo it.
    ASSERT_TRUE(RunFramesUntil([&] { return named == 2; }));
    EXPECT_EQ(Backend::userName, "Odin");
    // The game and the servers have to agree: the name that the game shows must belong to a player
    // there.
    EXPECT_FALSE(server.Player(Backend::userName).IsNull());
}

TEST_F(BackendRequests, TheLeagueServiceSendsWhatIsNew)
{
    Json night = *Json::Parse(R"({"id": "Night", "lastsHours": 24, "name": "Night", "configs": {
        "platform": [{"game_id": "any"}], "leaderboards": [{"lb_id": "points"}]}})");
    // Began a minute ago and lasts 24 hours, so it is running throughout the test.
    night.Set("first", DateTime::UtcNow().UnixSeconds() - 60);
    server.SetLeagues(Json::Items{night});
    Play("Oak");
    ASSERT_TRUE(LeagueRequests::HasLeagueService());
    size_t news = 0;
    const Connection counts = Backend::OnGetRunningLeaguesSuccessEvent.Connect(
        [&](const auto&, const auto& leagues, const auto&) { news = leagues.size(); });
    // Returns how many leagues the latest answer brought, not a total. The first call gets 1 and
    // the second 0, so the order of the calls matters.
    const auto running = [&] {
        Hear(Backend::OnGetRunningLeaguesSuccessEvent, [] { Manager().leagues.GetRunningLeagues_QV({}); });
        return news;
    };
    const size_t first = running();
    EXPECT_EQ(first, 1u);
    EXPECT_EQ(running(), 0u) << "they haven't changed";
    Hear(Backend::OnGetFutureLeaguesSuccessEvent, [] { Manager().leagues.GetUpcomingLeagues_QV(20, {}); });
    Hear(Backend::OnGetCompletedLeaguesSuccessEvent, [] { Manager().leagues.GetCompletedLeagues_QV(20, 3600, {}); });
    Hear(Backend::OnGetLeagueInfoSuccessEvent, [] { Manager().leagues.GetLeagueInfo_QV("Night", {}); });
    // Neither is the id of the league set above, and both have to fail with the same code.
    for (const char* id : {"QV", "Nowhere"})
        EXPECT_EQ(std::get<0>(
                      Told(Backend::OnGetLeagueInfoFailureEvent, [&] { Manager().leagues.GetLeagueInfo_QV(id, {}); })),
                  -60001)
            << id;

    int asked = 0;
    const StandInBetween between(server, [&](const StandInRequest& request, const auto& answer) {
        if (!Text::Contains(request.path, "fetchRunningLeague")) return answer(request);
        // Only the first request for running leagues gets the senseless page. A count of 2 shows
        // that it was repeated, and just once.
        return ++asked == 1 ? StandInReply{.body = "a page of somebody else"} : answer(request);
    });
    (void)running();
    EXPECT_EQ(asked, 2) << "an answer without sense is asked for once more";
}

/// The operator cancels a league while the game is open, and takes that back.
TEST_F(BackendRequests, TheLeagueServiceTellsWhatIsCancelled)
{
    Json night = *Json::Parse(R"({"id": "Night", "everyHours": 24, "lastsHours": 24, "name": "Night", "configs": {
        "platform": [{"game_id": "any"}], "leaderboards": [{"lb_id": "points"}]}})");
    night.Set("first", DateTime::UtcNow().UnixSeconds() - 60);
    Play("Oak");
    // Puts the league on the servers with the given flag, lets the game fetch it, and reads the
    // status from the game's own list. A league missing there gives None, so the comparison fails
    // instead of a null being dereferenced.
    const auto statusIf = [&](bool isCancelled) {
        night.Set("cancelled", isCancelled);
        server.SetLeagues(Json::Items{night});
        Hear(Backend::OnGetRunningLeaguesSuccessEvent, [] { Manager().leagues.GetRunningLeagues_QV({}); });
        const QV_Leagues::League league = LeagueSource::Current().leagues.GetLeague("Nightx0");
        return league ? league->Status() : QV_LeagueStatus::None;
    };
    EXPECT_EQ(statusIf(false), QV_LeagueStatus::Started);
    EXPECT_EQ(statusIf(true), QV_LeagueStatus::Completed);
    // Completed alone could also mean that the league ran to its end, so the cancellation is
    // checked separately.
    EXPECT_TRUE(LeagueSource::Current().IsCancelled("Nightx0"));
    EXPECT_EQ(statusIf(false), QV_LeagueStatus::Started);
    EXPECT_FALSE(LeagueSource::Current().IsCancelled("Nightx0"));
}

TEST(ReplyTag, IsAnsweredToAllThoughOneOfThemFails)
{
    Mishaps::Expect();
    const AnswerEvent<int> event;
    int heard = 0;
    // The second handler is chained to this tag and throws. The sum must still be 3: 0 would mean
    // that this handler was skipped, 6 that it was called twice.
    const ReplyTag tag = ReplyTag().When(event, [&](int number) { heard += number; });
    event(3, tag.When(event, [](int) { throw std::out_of_range("no such wrestler"); }));
    EXPECT_EQ(heard, 3);
}

/// A second request must wait until the first one's failure is handled, or that failure would undo it.
TEST_F(BackendRequests, AQuestionStaysOpenUntilItsFailureIsHandled)
{
    const AnswerEvent<int> event;
    OpenQuestion question;
    // Stays empty until the failure handler has run, which tells "not called yet" from "called
    // when the question was closed". The event is never fired here, so the failure handler is the
    // one to run.
    std::optional<bool> wasOpen;
    (void)question.Begin({}).Either(event, [](int) {}, [&] { wasOpen = static_cast<bool>(question); });
    // No frame has run since the question began, so the handler can't have been called. It runs in
    // a later frame, and the question closes only after it.
    EXPECT_TRUE(question) << "the failure is known, but not handled yet";
    EXPECT_TRUE(RunFramesUntil([&] { return wasOpen.has_value(); }));
    EXPECT_TRUE(*wasOpen);
    EXPECT_FALSE(question);
}

TEST_F(BackendRequests, EachGetsItsOwnAnswerOnce)
{
    Play("Elm");
    Play("Oak");
    std::vector<std::string> heard;
    const auto ask = [&](const std::string& name) {
        // Every tag carries the same words, so equal text must not make one request receive
        // another's answer.
        const ReplyTag tag = ReplyTag("the same words")
                                 .Either(
                                     Backend::OnGetProfileSuccessEvent,
                                     [&heard](const Backend::User& user) { heard.push_back(user->userName); },
                                     [&heard] { heard.emplace_back("nobody"); });
        Manager().GetProfile(name, tag);
    };
    // Compares everything heard since the last call and empties the list for the next. The names
    // are sorted because two answers may come in either order, so the expected ones must be given
    // sorted too.
    const auto hears = [&](std::vector<std::string> expected) {
        // Waits for at least the expected number, so that a surplus answer shows up in the
        // comparison.
        EXPECT_TRUE(RunFramesUntil([&] { return heard.size() >= expected.size() && !Backend::IsBusy(); }));
        (void)RunFramesUntil([] { return false; }, 0.1); // waits, to be sure that no other event follows
        std::ranges::sort(heard);
        EXPECT_EQ(std::exchange(heard, {}), expected);
    };
    ask("Elm");
    ask("Oak");
    hears({"Elm", "Oak"});
    ask("Nobody there");
    hears({"nobody"});
    // Stays in place for the requests that follow, until another handler replaces it.
    server.StandBetween([](const StandInRequest&, const auto&) { return StandInReply{.status = 500}; });
    ask("Elm");
    hears({"nobody"});
    server.StandBetween([](const StandInRequest&, const auto&) { return StandInReply{.body = "no sense"}; });
    ask("Elm");
    hears({"nobody"});
    // No frames run between this request and the disconnection, so its failure has to be told
    // after the connection has ended.
    ask("Elm");
    End(); // disconnects the game from its servers
    hears({"nobody"});
}
