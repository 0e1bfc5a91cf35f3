/*
 * Lets two sessions, or a session and a hand-driven opponent, talk over an in-memory link and
 * checks what both players see from the first contact to the end. The usual path is to meet, start
 * a match, report its result, and then ask for a rematch or leave. Tests cut the link, delay
 * messages or let time pass at chosen points on this path. The clock, the account lookup and the
 * match tuning are static hooks that both sessions share. The last tests check the switches, the
 * peer list, the name cleaning and the input window directly, without a link.
 */
#include "support/links/TwoSessions.h"

#include "localmp/protocol/PeerNames.h"
#include "localmp/session/LocalMpAccountGate.h"
#include "localmp/session/LocalMpLockstepCapability.h"
#include "localmp/session/LocalMpQaSwitches.h"
#include "localmp/session/MatchEndings.h"
#include "online/AsyncGameManager.h"

#include <gmock/gmock.h>
#include <random>
#include <set>

using namespace LocalMpProtocol;
using enum LocalMpSessionState;
using testing::HasSubstr;

namespace {

/// A device that joins or hosts as the test wants, and can send anything.
struct Stranger
{
    explicit Stranger(MemoryAir& air) : transport(air) {}
    // The type can differ from the payload's own. The message goes straight to the transport, past
    // the checks in a session's Send, so a test can say things that a real joiner or host would be
    // kept from saying.
    template <class Payload> void Say(const Payload& payload, MessageType type = Payload::type)
    {
        transport.SendReliable(ChannelControl, BuildJson(payload, type));
    }
    // It belongs to neither of the two sessions, so a test ticks it by hand after joining and
    // before speaking.
    MemoryTransport transport;
};

}

// The host is P1 and the joiner is P2. Characters 2 and 6 in the start message are therefore the
// host's and the joiner's picks, whichever device reads it.
TEST(LocalMpSession, GoesFromTheLobbyThroughAMatchToAnother)
{
    TwoSessions two;
    two.Meet();
    EXPECT_EQ(two.host.State(), Connected);
    EXPECT_EQ(two.host.Info().StatusMessage, "Connected to Ann — press Ready");
    EXPECT_EQ(two.host.Info().SessionId, two.joiner.Info().SessionId);

    two.StartMatch();
    const StartMatchPayload &ours = *two.host.LastStartMatch(), &theirs = *two.joiner.LastStartMatch();
    // Comparing the JSON compares the whole message at once. In lockstep, both devices compute the
    // fight themselves, so a difference in the seed or in a fighter would make the two fights
    // drift apart.
    EXPECT_EQ(BuildJson(ours), BuildJson(theirs));
    EXPECT_GT(ours.seed, 0);
    EXPECT_EQ(ours.p1Character, 2);
    EXPECT_EQ(ours.p2Spec.character, 6);
    EXPECT_EQ(ours.p1Spec.talents, "");
    EXPECT_EQ(two.joiner.Remote().spec.talents, "1:200000");
    EXPECT_EQ(two.joiner.Role(), LocalMpRole::Lockstep);
    EXPECT_EQ(two.joiner.Info().StatusMessage, "In match");

    // Copies the number, because ours refers to the session's own record of the start message,
    // which may change when the next match starts.
    int seed = ours.seed;
    // The first argument says whether P1 won, so false gives the victory to P2. The joiner must
    // have received this result before it asks for a rematch, and the rematch lobby opens once
    // both have asked.
    two.host.ReportMatchEnd(false, "");
    EXPECT_EQ(two.host.Info().StatusMessage, "Match over — P2 wins");
    ASSERT_TRUE(two.PassUntil([&] { return two.joiner.MatchCompleted(); }));
    two.joiner.RequestRematch();
    ASSERT_TRUE(two.PassUntil([&] { return two.host.Remote().wantsRematch; }));
    two.host.RequestRematch();
    ASSERT_TRUE(two.PassUntil([&] { return two.joiner.State() == RematchLobby; }));
    EXPECT_EQ(two.host.State(), RematchLobby);
    two.StartMatch();
    EXPECT_NE(two.host.LastStartMatch()->seed, seed);
    EXPECT_EQ(two.host.LastStartMatch()->p2Character, 6);
}

// Presses go from the joiner to the host, and snapshots go the other way. Both are numbered from 1
// again in the second match. If a receiver still remembered the numbers of the first match, it
// would take 1 to 5 for old messages and drop them, and the totals would stay at 5 instead of
// reaching 10.
TEST(LocalMpSession, EachMatchCountsItsPressesAndSnapshotsAnew)
{
    TwoSessions two(false);
    int presses = 0, snapshots = 0;
    Connection hears[] = {two.host.OnInputFrame.Connect([&](auto&) { ++presses; }),
                          two.joiner.OnFightSnapshot.Connect([&](auto&) { ++snapshots; })};
    two.Meet();
    for (int match : {1, 2}) {
        two.StartMatch();
        for (int i = 1; i <= 5; ++i) {
            two.joiner.SendInputFrame({.playerSlot = 2, .auxParam = i});
            two.host.SendSnapshot({.Sequence = static_cast<uint32_t>(i)});
            two.Pass(0.1);
        }
        EXPECT_EQ(presses, 5 * match);
        EXPECT_EQ(snapshots, 5 * match);
        two.host.ReportMatchEnd(true, "ko");
        ASSERT_TRUE(two.PassUntil([&] { return two.joiner.MatchCompleted(); }));
        for (LocalMpSessionService* session : {&two.host, &two.joiner}) session->RequestRematch();
        ASSERT_TRUE(two.PassUntil([&] { return two.joiner.State() == RematchLobby; }));
    }
}

// Returning to the lobby after a result keeps the link, so the host is still connected 20 seconds
// later. Its session ends when it declines the rematch. The joiner, still at the results, then
// finds its request answered with a reason, and its own way back leads to Idle, since no opponent
// is left.
TEST(LocalMpSession, AfterAMatchEitherMayLeave)
{
    TwoSessions two;
    two.Meet();
    two.StartMatch();
    two.host.ReportMatchEnd(true, "ko");
    ASSERT_TRUE(two.PassUntil([&] { return two.joiner.MatchCompleted(); }));
    two.host.EndMatchReturnToLobby();
    EXPECT_EQ(two.host.State(), Connected);
    two.Pass(20.0); // neither side may give up within this time
    EXPECT_EQ(two.host.State(), Connected);
    two.host.DeclineRematch(false);
    EXPECT_EQ(two.host.State(), Idle);
    two.joiner.RequestRematch();
    EXPECT_TRUE(two.PassUntil([&] { return two.joiner.RematchDeclineReason() != ""; }));
    EXPECT_EQ(two.joiner.Info().StatusMessage, "Opponent left — no rematch");
    two.joiner.EndMatchReturnToLobby();
    EXPECT_EQ(two.joiner.State(), Idle);
    EXPECT_TRUE(two.host.Host());
}

// The request is made at 0 seconds. It still stands at 29 and has run out at 31.
TEST(LocalMpSession, NobodyWaitsForARematchForever)
{
    TwoSessions two;
    two.Meet();
    two.StartMatch();
    two.host.ReportMatchEnd(true, "ko");
    two.Pass(0.1);
    two.host.RequestRematch();
    two.Pass(29.0);
    EXPECT_TRUE(two.joiner.Remote().wantsRematch);
    two.Pass(2.0);
    EXPECT_EQ(two.host.RematchDeclineReason(), "timeout");
    // A request that has run out is withdrawn, which is not the same as a refusal. The joiner
    // therefore sees neither a wish for a rematch nor a declined one.
    EXPECT_FALSE(two.joiner.Remote().wantsRematch);
    EXPECT_FALSE(two.joiner.Remote().declinedRematch);
}

// The joiner leaves while the host waits for its answer to the rematch. The 65 seconds are longer
// than the rematch wait and the 60 seconds for a lost link, so any late timer would have shown
// itself before the checks.
TEST(LocalMpSession, APlayerWhoHasLeftIsNotWaitedFor)
{
    TwoSessions two;
    two.Meet();
    two.StartMatch();
    two.host.ReportMatchEnd(true, "ko");
    ASSERT_TRUE(two.PassUntil([&] { return two.joiner.MatchCompleted(); }));
    two.host.RequestRematch();
    int lost = 0;
    Connection hears = two.host.OnOpponentLeft.Connect([&](const std::string&) { ++lost; });
    two.joiner.QuitMatch();
    two.Pass(65.0);
    EXPECT_EQ(two.host.Info().StatusMessage, "Opponent left — no rematch");
    EXPECT_TRUE(two.host.MatchCompleted());
    EXPECT_EQ(lost, 0) << "the winner should keep the victory, although the other player has left";
    // With the opponent gone there is no lobby to return to, so this leads to Idle and not to
    // Connected.
    two.host.EndMatchReturnToLobby();
    EXPECT_EQ(two.host.State(), Idle);
}

// A pause and the end of the match can cross on their way. The end must win on both devices, or
// one player would be left in a paused fight that nobody resumes.
TEST(LocalMpSession, NobodyStandsStillInADecidedMatch)
{
    using Press = void (*)(TwoSessions& two);
    const Press presses[] = {
        // Each of these functions sends two messages at the same time.
        [](TwoSessions& two) { two.host.ReportMatchEnd(true, "ko"), two.joiner.SetPaused(true); },
        [](TwoSessions& two) { two.joiner.NoteLockstepSimEnd(true, "ko"), two.host.SetPaused(true); },
        [](TwoSessions& two) { two.joiner.SetPaused(true), two.joiner.NoteLockstepSimEnd(true, "ko"); }};
    for (const Press press : presses) {
        TwoSessions two;
        two.Meet();
        two.StartMatch();
        // With this delay, each device acts before it hears what the other one did.
        two.air.weather.delaySeconds = 0.1;
        press(two);
        // The wait must be longer than the 3 seconds after which a joiner accepts its own result.
        // In the second and third function the host reports none, so the match completes in this
        // way.
        two.Pass(4.0);
        EXPECT_TRUE(two.joiner.MatchCompleted());
        // A pause after the end must have no effect either, on the device that asks for it or on
        // the other one.
        two.joiner.SetPaused(true);
        two.Pass(0.5);
        EXPECT_FALSE(two.joiner.MatchPaused());
        EXPECT_FALSE(two.host.MatchPaused());
    }
}

/// If the link is lost while the results are shown, the match must end for a player who leaves this screen. Otherwise,
/// it would still count as running in the player's next fight.
TEST(LocalMpSession, APlayerWhoLeavesTheResultsIsFreeThoughTheLinkIsLost)
{
    TwoSessions two;
    two.Meet();
    two.StartMatch();
    two.host.ReportMatchEnd(true, "ko");
    ASSERT_TRUE(two.PassUntil([&] { return two.joiner.MatchCompleted(); }));
    two.air.Break();
    two.Pass(0.1);
    ASSERT_EQ(two.joiner.State(), Reconnecting);
    // The session is waiting for the link here, so it cannot go back to a connected lobby. It must
    // give up the wait and become Idle at once, without using up the 60 seconds it would otherwise
    // have.
    two.joiner.EndMatchReturnToLobby();
    EXPECT_EQ(two.joiner.State(), Idle);
}

/// When a session ends, both players must read why. Each row has what one player does, what this player reads then, and
/// what the other one reads.
TEST(LocalMpSession, TheOtherOneIsToldWhyItEnds)
{
    struct Case
    {
        bool isInMatch;
        void (*end)(TwoSessions& two);
        // Both texts are null in the row where the fighters differ. The checks then expect the
        // text that StatusForPeerQuit gives for that reason.
        const char* ownStatus;
        const char* status;
    };
    // The two rows without a match that wait show different limits: a player who has locked a
    // character but isn't ready has run out of time after 91 seconds, and one who is ready and
    // waits for the other after 31.
    const Case cases[] = {
        {false, [](TwoSessions& two) { two.joiner.QuitSession("quit"); }, "Session ended", "Opponent left — no winner"},
        {true, [](TwoSessions& two) { two.joiner.QuitSession("quit"); }, "You left — no winner",
         "Opponent left — no winner"},
        {true, [](TwoSessions& two) { two.joiner.EndLockstepMatchDesync(7); }, "Sync lost — no winner",
         "Sync lost — no winner"},
        {true, [](TwoSessions& two) { two.joiner.EndLockstepMatchFightersDiffer(); }, nullptr, nullptr},
        {false, [](TwoSessions& two) { two.joiner.SetCharacterLocked(), two.Pass(91.0); }, "Session ended",
         "Match timed out"},
        {false, [](TwoSessions& two) { two.joiner.SetReady(true), two.Pass(31.0); }, "Session ended",
         "Match timed out"},
        {true,
         [](TwoSessions& two) {
             DateTime now = DateTime::UtcNow();
             // The clock reads now by reference, so changing the variable moves the time. While it
             // stands still, 59 seconds of ticks don't use up the pause, which shows that the
             // limit is measured by the clock and not by ticks. The clock must be reset before the
             // variable goes out of scope.
             DateTime::SetClock([&] { return now; });
             two.joiner.SetPaused(true);
             two.Pass(59.0);
             EXPECT_EQ(two.host.State(), InMatch);
             // The paused device keeps sending signs of life, more than three a second here, so
             // the host doesn't take the silence of a pause for a lost link.
             EXPECT_GT(two.host.PauseKeepalivesSincePause(), 200);
             now = now + TimeSpan::FromSeconds(61.0);
             // Only the joiner is ticked after the jump of 61 seconds, so it is the one that finds
             // the pause too long, ends the match and tells the host.
             two.joiner.Tick(0.02);
             DateTime::SetClock({});
         },
         "You did not resume in time. The match ended with no winner.",
         "Your opponent did not resume in time. The match ended with no winner."},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.status ? c.status : "fighters differ");
        TwoSessions two;
        two.Meet();
        if (c.isInMatch) two.StartMatch();
        c.end(two);
        two.Pass(0.1);
        EXPECT_EQ(two.joiner.State(), Ended);
        EXPECT_EQ(two.host.State(), Ended);
        EXPECT_EQ(two.joiner.Info().StatusMessage,
                  c.ownStatus ? c.ownStatus : LocalMpSessionService::StatusForPeerQuit("lockstep_fighters"));
        EXPECT_EQ(two.host.Info().StatusMessage,
                  c.status ? c.status : LocalMpSessionService::StatusForPeerQuit("lockstep_fighters"));
        EXPECT_NE(std::ranges::find(MatchEndings::All, two.host.Info().StatusMessage, &MatchEnding::status),
                  std::end(MatchEndings::All))
            << "the status should be one that the player can read in any language";
        // An ended session shows its reason for a while and then becomes Idle by itself. After 21
        // seconds this must have happened, without the player confirming anything.
        two.Pass(21.0);
        EXPECT_EQ(two.host.State(), Idle);
        two.Meet(); // the same devices can begin a new session
    }
}

// How long a session waits depends on what is lost with the link. A running lockstep match ends at
// once, a lobby waits 15 seconds, and a match that is only shown or already over waits 60.
TEST(LocalMpSession, ALostLinkIsWaitedForWhereItHelps)
{
    struct Case
    {
        const char* when;
        void (*enter)(TwoSessions& two);
        bool isLockstep;
        double waitsSeconds; // seconds before the session ends; 0: it ends at once
        const char* status;
        // the session's state at the end; `Idle` if the player needn't be told anything
        LocalMpSessionState end = Ended;
    };
    const Case cases[] = {
        {"lobby", [](TwoSessions&) {}, true, 15.0, "Reconnect timed out"},
        {"lockstep", [](TwoSessions& two) { two.StartMatch(); }, true, 0.0, "Connection lost — no winner"},
        {"shown", [](TwoSessions& two) { two.StartMatch(); }, false, 60.0, "Connection lost — no winner"},
        {"over", [](TwoSessions& two) { two.StartMatch(), two.host.ReportMatchEnd(true, "ko"), two.Pass(0.1); }, true,
         60.0, "Match over", Idle},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.when);
        TwoSessions two(c.isLockstep);
        two.Meet();
        c.enter(two);
        two.air.Break();
        two.Pass(0.1);
        if (c.waitsSeconds > 0.0) {
            EXPECT_EQ(two.host.State(), Reconnecting);
            // The link has been down for 0.1 seconds at this point, so about 14.9 of the lobby's
            // 15 seconds remain, and the tolerance of 0.2 covers this. Passing the full time
            // afterwards therefore goes just beyond the limit.
            EXPECT_NEAR(two.host.ReconnectSecondsRemaining(), c.waitsSeconds, 0.2);
            two.Pass(c.waitsSeconds);
        }
        EXPECT_EQ(two.host.State(), c.end);
        EXPECT_EQ(two.host.Info().StatusMessage, c.status);
    }
}

// The link breaks after the joiner has been asked to start, but before its game says that the
// match has started. The session must remember the loss over this gap. Otherwise, the late start
// would put the player into a match without an opponent.
TEST(LocalMpSession, ALinkLostOnTheWayIntoTheMatchEndsIt)
{
    TwoSessions two;
    two.Meet();
    bool isAsked = false;
    const Connection starts = two.joiner.OnStartMatch.Connect([&](const StartMatchPayload&) { isAsked = true; });
    two.PickAndGetReady();
    ASSERT_TRUE(two.PassUntil([&] { return isAsked; }));
    two.air.Break();
    two.Pass(0.1);
    std::string told;
    // Connected after the break, so the text can only come from what happens once the late start
    // is reported.
    const Connection hears = two.joiner.OnOpponentLeft.Connect([&](const std::string& why) { told = why; });
    // tells the session late that the match has started, as if the menu had delayed the start
    two.joiner.NotifyMatchStarted();
    two.Pass(100.0);
    EXPECT_EQ(told, "Connection lost — no winner");
}

// The joiner of a match without lockstep is a Presenter, which shows the fight that the host
// computes. While the fight is live, such a match has no time limit for the link: 100 seconds pass
// here, although the wait would otherwise end after 60. A retry then brings both back into the
// same match.
TEST(LocalMpSession, AMatchThatIsOnlyShownGoesOnAfterALostLink)
{
    TwoSessions two(false);
    two.Meet();
    two.StartMatch();
    EXPECT_EQ(two.joiner.Role(), LocalMpRole::Presenter);
    LocalMpSessionService::IsFightLiveProbe = [] { return true; };
    two.air.Break();
    two.Pass(100.0);
    // The probe is static and would keep later tests waiting without a limit, so it is cleared
    // before the checks.
    LocalMpSessionService::IsFightLiveProbe = nullptr;
    EXPECT_TRUE(two.joiner.ReconnectHasNoAutoEnd());
    EXPECT_TRUE(two.joiner.RequestLinkRetry());
    EXPECT_TRUE(two.PassUntil([&] { return two.joiner.State() == InMatch && two.host.State() == InMatch; }));
    EXPECT_EQ(two.joiner.Info().StatusMessage, "Reconnected — resuming the fight…");
}

// Knowing the session id is not enough to resume the match. The stranger sends the right id under
// another name, and the host becomes Connected, as with a new opponent in the lobby, and not
// InMatch.
TEST(LocalMpSession, OnlyTheLostPlayerComesBackToTheMatch)
{
    TwoSessions two(false);
    two.Meet();
    two.StartMatch();
    two.air.Break();
    two.Pass(0.1);
    ASSERT_EQ(two.host.State(), Reconnecting);
    Stranger stranger(two.air);
    ASSERT_TRUE(stranger.transport.Join("", 0));
    two.Pass(0.1);
    stranger.transport.Tick();
    stranger.Say(
        HelloPayload{.protocolVersion = 29, .accountDisplayName = "Bob", .sessionId = two.host.Info().SessionId});
    two.Pass(0.1);
    EXPECT_EQ(two.host.State(), Connected);
}

// After both have returned to the lobby, one player gets ready alone. The host's readiness from
// the last match must not count any more, or this would start a new match. The unchanged seed
// shows that no start message has been made.
TEST(LocalMpSession, NobodyIsPulledIntoAnotherMatch)
{
    TwoSessions two;
    two.Meet();
    two.StartMatch();
    two.host.ReportMatchEnd(true, "ko");
    two.Pass(0.1);
    int seed = two.host.LastStartMatch()->seed;
    for (LocalMpSessionService* session : {&two.host, &two.joiner}) session->EndMatchReturnToLobby();
    two.joiner.SetReady(true);
    two.Pass(0.1);
    EXPECT_EQ(two.host.LastStartMatch()->seed, seed);
    EXPECT_EQ(two.host.State(), Connected);
}

// The handler calls Host while the old session is still being ended. The session must not finish
// its cleanup over the new state, so it has to be Hosting afterwards and able to meet a joiner
// again.
TEST(LocalMpSession, AHandlerMayBeginAnew)
{
    TwoSessions two;
    two.Meet();
    Connection begins = two.host.OnOpponentLeft.Connect([&](const std::string&) { EXPECT_TRUE(two.host.Host()); });
    two.joiner.QuitSession("quit");
    two.Pass(0.1);
    EXPECT_EQ(two.host.State(), Hosting);
    two.Meet();
}

// The first silence lasts 8 seconds. It is noticed within 5, and after 9 the two are connected
// again, with the joiner's readiness kept. The second one lasts longer than the lobby waits: it is
// noticed within 5 seconds, the wait takes 15 more, and so the session has given up after 20.
TEST(LocalMpSession, SilenceInTheLobbyIsNoticedAndForgiven)
{
    TwoSessions two;
    two.Meet();
    two.joiner.SetReady(true);
    two.Pass(1.0);
    two.air.silentUntil = two.air.now + 8.0;
    two.Pass(5.0);
    EXPECT_EQ(two.host.State(), Reconnecting);
    two.Pass(4.0);
    EXPECT_EQ(two.host.State(), Connected);
    EXPECT_EQ(two.joiner.State(), ReadyCheck);
    two.air.silentUntil = two.air.now + 100.0;
    two.Pass(20.0);
    EXPECT_EQ(two.host.Info().StatusMessage, "Reconnect timed out");
}

// With approval required, a joiner is held until the host's player answers. In the rows where
// nobody is accepted, whether by refusal, by 31 seconds without an answer or because the joiner
// leaves, the host goes on hosting for the next one, while the joiner's session ends.
TEST(LocalMpSession, TheHostAsksThePlayerFirst)
{
    struct Case
    {
        std::function<void(TwoSessions&)> answer;
        LocalMpSessionState host, joiner;
        const char* status; // the status text that the joiner's player reads
    };
    const Case cases[] = {
        {[](TwoSessions& two) { EXPECT_TRUE(two.host.AcceptJoinRequest()); }, Connected, Connected,
         "Connected to Ann — press Ready"},
        {[](TwoSessions& two) { EXPECT_TRUE(two.host.DeclineJoinRequest("declined")); }, Hosting, Ended,
         "Host declined the match"},
        {[](TwoSessions& two) { two.Pass(31.0); }, Hosting, Ended, "The host did not answer"},
        {[](TwoSessions& two) { two.joiner.QuitSession("quit"); }, Hosting, Ended, "Session ended"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.status);
        TwoSessions two;
        two.host.SetRequireJoinApproval(true);
        ASSERT_TRUE(two.host.Host());
        ASSERT_TRUE(two.joiner.JoinAddress("", 0));
        ASSERT_TRUE(two.PassUntil([&] { return two.host.State() == AwaitingApproval; }));
        EXPECT_EQ(two.host.Info().StatusMessage, "Ann wants to play");
        EXPECT_TRUE(two.joiner.AwaitingHostApproval());
        c.answer(two);
        two.Pass(0.1);
        EXPECT_EQ(two.host.State(), c.host);
        EXPECT_EQ(two.joiner.State(), c.joiner);
        EXPECT_EQ(two.joiner.Info().StatusMessage, c.status);
    }
}

// Versions are compared at several points, and the outcome differs. Another protocol or other
// content blocks the session, a joiner without lockstep is turned away while the host goes on
// hosting, and another build is let in but changes how a later loss of sync is explained.
TEST(LocalMpSession, RefusesOtherVersions)
{
    MemoryAir air;
    LocalMpSessionService host(std::make_unique<MemoryTransport>(air)),
        old(std::make_unique<MemoryTransport>(air), {}, {28, "0.1"});
    ASSERT_TRUE(host.Host());
    ASSERT_TRUE(old.BeginDiscover());
    old.Tick(0.02);
    // The discovered peer already carries its protocol version, so the join fails here without a
    // connection.
    EXPECT_EQ(old.JoinPeer(old.DiscoveredPeers().front()).Error(), "Version mismatch: protocol local=28 remote=29");
    EXPECT_EQ(old.State(), VersionBlocked);
    ASSERT_TRUE(old.JoinAddress("", 0)); // joins by address, so the host's version isn't known before the connection
    // Both must be ticked in turn, since each side learns the other's version from a message. Each
    // one names its own version as local, so the two texts mirror each other.
    for (int i = 0; i < 5; ++i) host.Tick(0.02), old.Tick(0.02);
    EXPECT_EQ(old.Info().StatusMessage, "Version mismatch: protocol local=28 remote=29");
    EXPECT_EQ(host.Info().StatusMessage, "Version mismatch: protocol local=29 remote=28");

    TwoSessions two;
    std::string refused;
    Connection hears = LocalMpLockstepCapability::RollbackRefused.Connect(
        [&](const std::string& name, const std::string& why) { refused = name + ": " + why; });
    ASSERT_TRUE(two.host.Host());
    Stranger joiner(two.air);
    ASSERT_TRUE(joiner.transport.Join("", 0));
    joiner.transport.Tick();
    joiner.Say(HelloPayload{.protocolVersion = 29, .deviceName = "Bob"});
    two.Pass(0.1);
    EXPECT_EQ(refused, "Bob: peer switch off or peer build without lockstep");
    EXPECT_EQ(two.host.State(), Hosting);
    ASSERT_TRUE(joiner.transport.Join("", 0));
    joiner.transport.Tick();
    joiner.Say(HelloPayload{.protocolVersion = 29, .appVersion = "0.9", .lockstep = true, .content = "other clips"});
    two.Pass(0.1);
    EXPECT_EQ(two.host.State(), VersionBlocked);
    EXPECT_EQ(two.host.Info().PeerAppVersion, "0.9");

    // may host again after meeting a joiner with another version, since the next joiner may have the right one
    ASSERT_TRUE(two.host.Host());
    ASSERT_TRUE(joiner.transport.Join("", 0));
    joiner.transport.Tick();
    joiner.Say(HelloPayload{.protocolVersion = 29, .lockstep = true, .buildGuid = "older"});
    two.Pass(0.1);
    two.host.SetReady(true);
    joiner.Say(ReadyPayload{.ready = true});
    two.Pass(0.1);
    two.host.NotifyMatchStarted();
    // Between equal builds this would read as lost sync. As the builds differ, the players are
    // told instead that their fighters differ.
    two.host.EndLockstepMatchDesync(25);
    EXPECT_EQ(two.host.Info().StatusMessage, LocalMpSessionService::StatusForPeerQuit("lockstep_fighters"));
}

// A device that has not introduced itself with a hello has no say. Its readiness and its character
// are ignored, so the character stays at -1, and its quit message doesn't stop the host from
// hosting.
TEST(LocalMpSession, StrangersEndNothing)
{
    TwoSessions two;
    ASSERT_TRUE(two.host.Host());
    {
        Stranger stranger(two.air);
        ASSERT_TRUE(stranger.transport.Join("", 0));
        auto pass = [&] { two.Pass(0.04), stranger.transport.Tick(), two.Pass(0.04); };
        pass();
        ReadyPayload ready{.ready = true, .character = 3};
        stranger.Say(ready);
        stranger.Say(CharacterLockedPayload{.character = 3});
        pass();
        EXPECT_FALSE(two.host.Remote().isReady);
        EXPECT_EQ(two.host.Remote().character, -1);
        stranger.Say(QuitPayload());
        pass();
    }
    EXPECT_EQ(two.host.State(), Hosting);
    Stranger silent(two.air);
    ASSERT_TRUE(silent.transport.Join("", 0));
    // A joiner that says nothing holds the host's place for a limited time, which has passed after
    // 16 seconds.
    two.Pass(16.0);
    EXPECT_EQ(two.host.State(), Hosting);
    EXPECT_TRUE(two.joiner.JoinAddress("", 0)); // the silent joiner doesn't block the host any more
    EXPECT_TRUE(two.PassUntil([&] { return two.host.State() == Connected; }));
}

/// A result must not count before both players are in the ring. Otherwise, a host could claim a win and leave, and the
/// joiner would stay in a ring where no fight begins.
TEST(LocalMpSession, NobodyHasWonBeforeBothStandInTheRing)
{
    TwoSessions two;
    two.Meet();
    // The handlers report that the match has started, but nobody calls ReportLocalFightLoaded.
    // Both sessions are therefore InMatch without a fight on the screen when the host claims its
    // win.
    const auto begin = [](LocalMpSessionService& session) {
        return session.OnStartMatch.Connect([&](const StartMatchPayload&) { session.NotifyMatchStarted(); });
    };
    const Connection starts[] = {begin(two.host), begin(two.joiner)};
    two.PickAndGetReady();
    ASSERT_TRUE(two.PassUntil([&] { return two.joiner.State() == InMatch; }));
    two.host.ReportMatchEnd(true, "ko");
    two.Pass(0.5);
    EXPECT_FALSE(two.joiner.MatchCompleted());
}

// Some messages belong to one side. A joiner can't name the winner, start a match or open a
// quick-time event, and a host can't send the joiner's taps. The session checks this when it
// receives as well as when it sends.
TEST(LocalMpSession, OnlyTheHostsWordCounts)
{
    TwoSessions two;
    ASSERT_TRUE(two.host.Host());
    Stranger joiner(two.air);
    ASSERT_TRUE(joiner.transport.Join("", 0));
    auto pass = [&] { two.Pass(0.04), joiner.transport.Tick(), two.Pass(0.04); };
    pass();
    // The name carries colour tags and a line break, which must not reach the status text.
    joiner.Say(HelloPayload{.protocolVersion = 29, .deviceName = "[FF0000]Bob[-]\n", .lockstep = true});
    pass();
    EXPECT_EQ(two.host.Info().StatusMessage, "Connected to Bob — press Ready");
    two.host.SetReady(true);
    joiner.Say(ReadyPayload{.ready = true});
    pass();
    two.host.NotifyMatchStarted();
    joiner.Say(MatchEndPayload{.winnerSlot = 2});
    joiner.Say(StartMatchPayload{.seed = 5});
    int shown = 0;
    Connection hears = two.host.On<QteStartPayload>().Connect([&](const QteStartPayload&) { ++shown; });
    Connection answers = two.host.On<SubmissionTapPayload>().Connect([&](const SubmissionTapPayload&) { ++shown; });
    joiner.Say(QteStartPayload());
    // A tap that names another session is dropped, even though a joiner may send taps. The next
    // one names none and is counted.
    joiner.Say(SubmissionTapPayload{.sessionId = "another"});
    pass();
    EXPECT_FALSE(two.host.MatchCompleted());
    EXPECT_NE(two.host.LastStartMatch()->seed, 5);
    EXPECT_EQ(shown, 0);
    joiner.Say(SubmissionTapPayload());
    pass();
    EXPECT_EQ(shown, 1);
    EXPECT_FALSE(two.host.Send(SubmissionTapPayload()));
    EXPECT_TRUE(two.host.Send(QteStartPayload()));
}

/// The session must survive any message, since a player may modify the game and send anything.
TEST(LocalMpSession, OutlivesWhateverTheOtherOneSays)
{
    // Some bodies are valid JSON with values far out of range, up to the limits of int and
    // int64_t. Others are cut off or empty. A number that is used as an index or added to without
    // a check would show itself here.
    const char* bodies[] = {
        R"({"ready":true,"character":99999,"rarity":-5,"pickRound":0})",
        R"({"character":2,"rarity":0,"spec":{"character":2,"rarity":0,"rank":99999,"level":99999,"talents":"1:,;;:"}})",
        R"({"character":-7,"rarity":77,"spec":{"character":-2147483648,"rarity":2147483647,"rank":1,"level":1}})",
        R"({"wantsRematch":true})",
        R"({"paused":true})",
        R"({"playerSlot":9,"events":[{"seq":9223372036854775807},{"seq":-1},{}]})",
        R"({"reason":"match_over"})",
        "{",
        ""};
    // The fixed seed makes the generator give the same numbers in each run, so a failure can be
    // repeated.
    std::mt19937 random(3);
    TwoSessions two;
    int matches = 0;
    Connection starts = two.host.OnStartMatch.Connect([&](const StartMatchPayload&) {
        two.host.NotifyMatchStarted();
        two.host.ReportLocalFightLoaded();
        ++matches;
    });
    std::optional<Stranger> other;
    for (int i = 0; i < 20000; ++i) {
        // A message may make the host end the session or drop the link. A new stranger then joins
        // and says a valid hello, so that the following messages reach a session that listens to
        // them.
        if (!other || !other->transport.PeerReachable()) {
            two.host.AcknowledgeEnded();
            if (two.host.State() == Idle) ASSERT_TRUE(two.host.Host());
            other.emplace(two.air);
            other->transport.Join("", 0);
            two.Pass(0.04);
            other->transport.Tick();
            other->Say(HelloPayload{.protocolVersion = 29, .lockstep = true});
        }
        // The first byte is the message type, and some of the 50 values needn't belong to any
        // message.
        std::string message = static_cast<char>(random() % 50) + std::string(bodies[random() % std::size(bodies)]);
        // One message in four gets one bit flipped behind the type byte. A message with an empty
        // body has only that byte, so it is left out, which also keeps the remainder from being
        // taken by zero.
        if (random() % 4 == 0 && message.size() > 1) message[1 + random() % (message.size() - 1)] ^= 4;
        other->transport.SendReliable(static_cast<uint8_t>(random() % 2), message);
        // Time passes after every fourth message only, so the host often finds several waiting in
        // one tick.
        if (i % 4 != 0) continue;
        two.Pass(0.02);
        other->transport.Tick();
        if (two.host.State() == Connected) two.host.SetReady(true);
    }
    // Without this check, the test could pass although the host had turned everyone away and never
    // read a message within a match.
    EXPECT_GT(matches, 10);
    EXPECT_EQ(two.host.ReceiveFaults(), 0);
}

// In lockstep, both devices must compute with the same numbers. The joiner therefore applies the
// host's data before the match starts. If it refuses them or the host has none, both sessions end
// with the same text and AbandonMatchTuning is told why.
TEST(LocalMpSession, TheHostsNumbersReachTheJoinerOrThereIsNoMatch)
{
    struct Case
    {
        std::string data;
        const char* refusal; // the reason for which the joiner refuses the host's numbers; empty if they are accepted
        bool starts;
    };
    const Case cases[] = {{std::string(2500, 'x'), "", true}, {std::string(2500, 'x'), "no", false}, {"", "", false}};
    for (const Case& c : cases) {
        TwoSessions two;
        std::string taken, abandoned;
        LocalMpLockstepCapability::Game.MatchTuning = [&] { return c.data; };
        LocalMpLockstepCapability::Game.ApplyMatchTuning = [&](std::string_view data) {
            taken = data;
            return *c.refusal ? Result<void>(Failure{c.refusal}) : Result<void>();
        };
        LocalMpLockstepCapability::Game.AbandonMatchTuning = [&](const std::string& why) { abandoned = why; };
        two.Meet();
        two.PickAndGetReady();
        two.Pass(0.2);
        // The functions hold references to variables of this pass of the loop, so they are removed
        // before those go out of scope.
        LocalMpLockstepCapability::Game = {};
        EXPECT_EQ(taken, c.data);
        EXPECT_EQ(abandoned.empty(), c.starts) << abandoned;
        EXPECT_EQ(two.joiner.LastStartMatch() != nullptr, c.starts);
        if (c.starts) continue;
        EXPECT_EQ(two.host.State(), Ended);
        EXPECT_EQ(two.joiner.Info().StatusMessage, LocalMpSessionService::StatusForPeerQuit("match_settings"));
        EXPECT_EQ(two.host.Info().StatusMessage, two.joiner.Info().StatusMessage);
    }
}

// The joiner says that it is ready for picks which the host is just changing. When the two
// messages have crossed, neither device may count the joiner as ready, or the match could start
// with a pick that is no longer locked. Once the host has locked again, both can get ready as
// usual.
TEST(LocalMpSession, ALateReadyCountsNoMore)
{
    TwoSessions two;
    two.Meet();
    two.air.weather.delaySeconds = 0.1;
    for (LocalMpSessionService* session : {&two.host, &two.joiner}) session->SetCharacterLocked();
    two.Pass(0.3);
    two.joiner.SetReady(true);
    two.host.SetCharacterUnlocked(); // sent at the same time as the joiner's message
    two.Pass(0.3);
    EXPECT_FALSE(two.host.Remote().isReady);
    EXPECT_FALSE(two.joiner.Local().isReady);
    two.host.SetCharacterLocked();
    two.host.SetReady(true);
    two.joiner.SetReady(true);
    EXPECT_TRUE(two.PassUntil([&] { return two.joiner.LastStartMatch() != nullptr; }));
}

// The joiner computes the same fight, so it knows the result itself, but it gives the host's word
// 3 seconds to arrive. At 2.9 it still waits, and at 3.1 its own result stands.
TEST(LocalMpSession, AJoinersOwnResultCountsWhenTheHostsDoesntCome)
{
    TwoSessions two;
    two.Meet();
    two.StartMatch();
    two.joiner.NoteLockstepSimEnd(true, "pin");
    two.Pass(2.9);
    EXPECT_FALSE(two.joiner.MatchCompleted());
    two.Pass(0.2);
    EXPECT_TRUE(two.joiner.MatchCompleted());
}

/// A step of the fight decides the match, and both players watch it up to the bell. If one leaves in between, the
/// winner must stay the same.
TEST(LocalMpSession, LeavingADecidedMatchTakesNobodysWinAway)
{
    struct Case
    {
        const char* what;
        // Whether each side's fight has already reached the deciding step. One side may know
        // before the other, since the two devices are not at the same step, and then its word must
        // be enough.
        bool hasHostWon, winnerKnows, loserKnows;
        void (*leave)(TwoSessions& two);
    };
    const Case cases[] = {
        {"the joiner leaves", true, true, true, [](TwoSessions& two) { two.joiner.QuitMatch(); }},
        {"the joiner is a few steps ahead", true, false, true, [](TwoSessions& two) { two.joiner.QuitMatch(); }},
        {"the joiner is a few steps behind", true, true, false, [](TwoSessions& two) { two.joiner.QuitMatch(); }},
        {"the host leaves", false, true, true, [](TwoSessions& two) { two.host.QuitMatch(); }},
        {"the host is a few steps ahead", false, false, true, [](TwoSessions& two) { two.host.QuitMatch(); }},
        {"the host closes the session", false, true, true, [](TwoSessions& two) { two.host.QuitSession("quit"); }},
        {"the joiner pauses for ever", true, true, false, [](TwoSessions& two) { two.joiner.SetPaused(true); }},
        {"the link is lost", false, true, false, [](TwoSessions& two) { two.air.Break(); }},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        TwoSessions two;
        // The clock follows the simulated time, so that the pause limit can pass in the row with
        // the endless pause. It refers to this pass's sessions and is therefore reset at the end
        // of the loop.
        DateTime::SetClock([&two] { return DateTime::FromUnixSeconds(1'797'000'000.0 + two.air.now); });
        two.Meet();
        two.StartMatch();
        LocalMpSessionService &winner = each.hasHostWon ? two.host : two.joiner,
                              &loser = each.hasHostWon ? two.joiner : two.host;
        // Collects the winner's result and any text about a lost opponent in one string. The final
        // comparison thus fails if the result comes twice, or if the winner is also told that the
        // opponent has left.
        std::string told;
        const Connection hears[] = {
            winner.OnMatchCompleted.Connect([&](const auto& end) { told += end.p1Won ? "host" : "joiner"; }),
            winner.OnOpponentLeft.Connect([&](const std::string& why) { told += why; })};
        if (each.winnerKnows) winner.NoteDecided(each.hasHostWon);
        if (each.loserKnows) loser.NoteDecided(each.hasHostWon);
        two.Pass(1.0);
        EXPECT_EQ(told, "") << "the fight goes on to its end";
        each.leave(two);
        two.Pass(65.0);
        EXPECT_EQ(told, each.hasHostWon ? "host" : "joiner");
        DateTime::SetClock({});
    }
}

// A lockstep joiner that has seen the end doesn't wait out its 3 seconds when the link breaks,
// since the host's word can no longer come. A Presenter has no result of its own, so it must
// connect again, and the host then has to send the result once more.
TEST(LocalMpSession, ALostLinkCostsNobodyTheVictory)
{
    TwoSessions lockstep;
    lockstep.Meet();
    lockstep.StartMatch();
    lockstep.joiner.NoteLockstepSimEnd(false, "pin");
    lockstep.air.Break();
    lockstep.Pass(0.1);
    EXPECT_TRUE(lockstep.joiner.MatchCompleted());

    TwoSessions shown(false);
    shown.Meet();
    shown.StartMatch();
    shown.host.ReportMatchEnd(false, "pin");
    shown.air.Break(); // the host's result never arrives
    shown.Pass(0.1);
    EXPECT_FALSE(shown.joiner.MatchCompleted());
    EXPECT_TRUE(shown.joiner.RequestLinkRetry());
    EXPECT_TRUE(shown.PassUntil([&] { return shown.joiner.MatchCompleted(); }));
}

// The host's handler throws when the joiner's pause arrives. The session catches this and counts
// one fault, and the match goes on.
TEST(LocalMpSession, AHandlerThatFailsCostsItsMessageOnly)
{
    TwoSessions two(true, {}, {.OnPauseChanged = [](bool) { throw std::runtime_error("a mistake"); }});
    two.Meet();
    two.StartMatch();
    two.joiner.SetPaused(true);
    two.Pass(0.1);
    EXPECT_EQ(two.host.ReceiveFaults(), 1);
    EXPECT_EQ(two.host.State(), InMatch);
}

// Without an account name, Host must fail before it changes anything, so the state is still Idle.
TEST(LocalMpSession, AsksForANameBeforeAnything)
{
    TwoSessions two;
    LocalMpAccountGate::ResolveAccount = [] { return std::nullopt; };
    EXPECT_THAT(two.host.Host().Error(), HasSubstr("requires an account name"));
    EXPECT_EQ(two.host.State(), Idle);
}

// Machines set up from one image share the same id, so the address has to make the difference. Two
// games on one machine share the address, so there the id has to do it.
TEST(LocalMpSession, GuestsAtMachinesFromOneImageHaveDifferentNames)
{
    std::set<std::string> names;
    for (int machine = 1; machine <= 30; ++machine)
        names.insert(LocalMpAccountGate::NameOfGuest("Guest", "ff1fcc51", "10.77.0." + std::to_string(machine)));
    EXPECT_EQ(names.size(), 30u);
    EXPECT_NE(LocalMpAccountGate::NameOfGuest("Guest", "ff1fcc51", "10.77.0.1"),
              LocalMpAccountGate::NameOfGuest("Guest", "fa9b0998", "10.77.0.1"))
        << "two games on one machine";
}

TEST(LocalMpSession, LongNamesFitIntoEveryMessage)
{
    TwoSessions two;
    std::string name;
    // Makes 32 characters of four bytes each and 32 backslashes, together 160 bytes. JSON writes
    // each backslash as two, so the uncut name would need at least 192 bytes in a message.
    for (int i = 0; i < 64; ++i) name += i % 2 ? "\\" : "😀";
    LocalMpAccountGate::ResolveAccount = [&] { return name; };
    two.Meet();
    EXPECT_GT(two.host.Info().PeerDeviceName.size(), 50u);
    two.StartMatch();
    // A message that is too long for the link would be dropped and counted here.
    EXPECT_EQ(two.joiner.Link().SendsDropped(), 0);
}

TEST(LocalMpSession, TheOtherDeviceShowsANewNameAtOnce)
{
    TwoSessions two;
    two.Meet();
    std::string names[] = {"Ann", "Ann"};
    // Gives each side its name: the host's session asks first.
    LocalMpAccountGate::ResolveAccount = [&, asked = 0]() mutable { return names[asked++ % 2]; };
    names[0] = "Bea";
    AsyncGameManager::OnAsyncUserName(names[0]);
    two.Pass(0.1);
    EXPECT_EQ(two.joiner.Info().PeerAccountDisplayName, "Bea");
    EXPECT_EQ(two.host.Info().PeerAccountDisplayName, "Ann");
    names[1] = "Cleo";
    AsyncGameManager::OnAsyncUserName(names[1]);
    two.Pass(0.1);
    EXPECT_EQ(two.joiner.Info().PeerAccountDisplayName, "Bea");
    EXPECT_EQ(two.host.Info().PeerAccountDisplayName, "Cleo");
    EXPECT_EQ(two.host.State(), Connected);
}

// The limits apply on assignment, so a value out of range is never read back: 60 seconds become
// 15, and -3 becomes 0.
TEST(LocalMpQaSwitches, KeepWithinTheirLimits)
{
    LocalMpQaSwitches switches;
    EXPECT_EQ(switches.Describe(),
              "autoReconnect=off gapThreshold=5.00s retryEvery=1.00s strictResumeId=off inputs=burst "
              "keepAlive=off clipStart=frame0 predict=off/0.45s pin=on hostDelay=off/0.10s "
              "dropSpecial=on lockstep=off");
    switches.SnapshotGapSeconds = 60.0f;
    switches.ApplePeerKeepAliveHz = -3;
    EXPECT_EQ(switches.SnapshotGapSeconds, 15.0f);
    EXPECT_EQ(switches.ApplePeerKeepAliveHz, 0);
}

// The same session is heard at two addresses, and at the first one twice. The repeat adds nothing.
// When the first address is withdrawn, the entry stays and the other address moves up to take its
// place.
TEST(PeerList, AHostInTwoNetworksIsListedOnceWithBothAddresses)
{
    PeerList list;
    DiscoveredPeer host{.SessionId = "a", .HostAddress = "10.0.0.1", .InstallId = "phone"};
    for (const char* address : {"10.0.0.1", "192.168.1.5", "10.0.0.1"}) {
        host.HostAddress = address;
        list.Add(host);
    }
    ASSERT_EQ(list.All().size(), 1u);
    EXPECT_EQ(list.All()[0].HostAddress, "10.0.0.1");
    EXPECT_THAT(list.All()[0].OtherAddresses, testing::ElementsAre("192.168.1.5"));
    list.Withdraw({"a", "10.0.0.1"});
    ASSERT_EQ(list.All().size(), 1u);
    EXPECT_EQ(list.All()[0].HostAddress, "192.168.1.5");
}

TEST(PeerList, AHostKeepsItsPlaceWhileItIsHeard)
{
    PeerList list;
    const DiscoveredPeer host{.SessionId = "a", .HostAddress = "10.0.0.1", .InstallId = "phone"};
    DiscoveredPeer thief = host;
    thief.HostAddress = "10.0.0.9";
    list.Add(host);
    list.Add(thief);
    thief.SessionId = "b";
    // the host at the second address again, with a new session id, as after a restart: this replaces its first session
    list.Add(thief);
    // The second address now belongs to session b. Withdrawing session a there must remove neither
    // entry. Only withdrawing a at its own first address takes it off the list.
    list.Withdraw({"a", "10.0.0.9"});
    ASSERT_EQ(list.All().size(), 2u);
    EXPECT_EQ(list.All()[0].HostAddress, "10.0.0.1");
    list.Withdraw({"a", "10.0.0.1"});
    EXPECT_EQ(list.All().size(), 1u);
}

// Names come from other devices and are shown in the interface, so tags and control characters are
// removed, while the braces stay. In the second example no opening bracket remains, so the rest
// can't form a new tag.
TEST(PeerNames, ShowNothingButThemselves)
{
    EXPECT_EQ(PeerNames::Clean(" [FF0000]B\tob[-] {0}\xE2\x80\xAE"), "Bob {0}");
    EXPECT_EQ(PeerNames::Clean("[[b]x"), "b]x");
    EXPECT_EQ(PeerNames::Clean(std::string(100, 'x')), std::string(64, 'x'));
    // The limit counts bytes, and ö takes two in UTF-8. Three bytes hold a and one ö. Two bytes
    // would split the ö, so only a is left.
    EXPECT_EQ(PeerNames::CutTo(3, "aöö"), "aö");
    EXPECT_EQ(PeerNames::CutTo(2, "aöö"), "a");
}

// Each row continues from the one before. After 2, the jump to 5 counts 3 and 4 as lost. When 3
// comes late it passes, and the loss falls to 1. The jump to 200 adds the 194 numbers from 6 to
// 199, which makes 195. Then 100 comes late and passes once, but this far behind the newest number
// it no longer lowers the loss.
TEST(InputWindow, LetsEachPressThroughOnce)
{
    struct Case
    {
        int64_t sequence;
        bool passes;
        int repeated, lost;
    };
    InputWindow window;
    for (const Case& c : {Case{0, true, 0, 0},
                          {1, true, 0, 0},
                          {2, true, 0, 0},
                          {5, true, 0, 2},
                          {5, false, 1, 2},
                          {3, true, 1, 1},
                          {3, false, 2, 1},
                          {200, true, 2, 195},
                          {100, true, 2, 195},
                          {100, false, 3, 195}}) {
        EXPECT_EQ(window.Accepts(c.sequence), c.passes) << c.sequence;
        EXPECT_EQ(window.Repeated(), c.repeated) << c.sequence;
        EXPECT_EQ(window.Lost(), c.lost) << c.sequence;
    }
}
