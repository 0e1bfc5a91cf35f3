// The same session over every kind of link: Wi-Fi with real sockets, and the phones' radios with stand-ins.
#include "engine/base/EnumTable.h"
#include "localmp/transports/LocalTransportFactory.h"
#include "support/links/StandInRadios.h"
#include "support/links/TwoSessions.h"

#include <gtest/gtest.h>

using enum LocalMpSessionState;

namespace {

// Runs each test below once for each kind of link listed at the end, on a new pair of sessions.
// The tests use only the sessions, so where the links behave differently, the test has to allow
// for it.
class EveryLink : public testing::TestWithParam<LocalTransportKind>
{
protected:
    // Static, because it is called while the pair is still being constructed.
    static std::unique_ptr<ILocalTransport> Make(MemoryAir&)
    {
        LocalTransportFactory::Preferred = GetParam();
        LocalTransportFactory::OwnRadios = {[] { return std::make_unique<StandInBluetooth>(); },
                                            [] { return std::make_unique<StandInNearby>(); },
                                            [] { return std::make_unique<StandInApplePeer>(); }};
        std::unique_ptr<ILocalTransport> link = LocalTransportFactory::Create();
        EXPECT_EQ(link->Kind(), GetParam());
        return link;
    }
    TwoSessions two{true, Make};
};

}

TEST_P(EveryLink, CarriesAMatchAndAnother)
{
    two.Meet();
    two.StartMatch();
    std::vector<int> heard;
    Connection hears =
        two.host.OnLockstepFrame.Connect([&](const LocalMpLockstepFrame& frame) { heard.push_back(frame.FirstFrame); });
    for (int i = 0; i < 50; ++i) {
        EXPECT_TRUE(two.joiner.SendLockstepFrame({.Player = 2, .FirstFrame = i}));
        two.Pass(0.02);
    }
    // Lockstep frames aren't guaranteed to arrive, so one of the fifty may be missing.
    EXPECT_GE(heard.size(), 49u);
    two.joiner.SetPaused(true);
    EXPECT_TRUE(two.PassUntil([&] { return two.host.MatchPaused(); }));
    // The joiner paused, but the host may end the pause, and the joiner must follow.
    two.host.SetPaused(false);
    EXPECT_TRUE(two.PassUntil([&] { return !two.joiner.MatchPaused(); }));
    two.host.ReportMatchEnd(true, "ko");
    // The joiner has to know that the match is over before a rematch can be asked for.
    ASSERT_TRUE(two.PassUntil([&] { return two.joiner.MatchCompleted(); }));
    for (LocalMpSessionService* session : {&two.host, &two.joiner}) session->RequestRematch();
    ASSERT_TRUE(two.PassUntil([&] { return two.joiner.State() == RematchLobby && two.host.State() == RematchLobby; }));
    // A rematch begins on the same connection, without meeting again.
    two.StartMatch();

    two.joiner.QuitMatch();
    ASSERT_TRUE(two.PassUntil([&] { return two.host.State() == Ended; }));
    EXPECT_EQ(two.host.Info().StatusMessage, "Opponent left — no winner");
    two.Meet(); // a new match is possible at once
}

TEST_P(EveryLink, LetsTheHostsPlayerChoose)
{
    struct Case
    {
        const char* answer;
        LocalMpSessionState joiner;
        const char* status;
    };
    // The empty answer stands for a host who doesn't react at all.
    for (const Case& c : {Case{"yes", Connected, "Connected to Ann — press Ready"},
                          {"no", Ended, "Host declined the match"},
                          {"", Ended, "The host did not answer"}}) {
        SCOPED_TRACE(c.answer);
        bool isWelcome = c.joiner == Connected;
        two.host.SetRequireJoinApproval(true);
        ASSERT_TRUE(two.host.Host());
        ASSERT_TRUE(two.joiner.BeginDiscover());
        ASSERT_TRUE(two.PassUntil([&] { return two.FoundHost() != nullptr; }));
        ASSERT_TRUE(two.joiner.JoinPeer(*two.FoundHost()));
        // A request shows up either as the host's state or in its queue, and the test accepts
        // both. The answer below has to use the functions that belong to the way it came.
        ASSERT_TRUE(
            two.PassUntil([&] { return two.host.State() == AwaitingApproval || !two.host.JoinRequests().empty(); }));
        // Slightly more than half a minute, after which the joiner must have been told that no
        // answer came.
        if (*c.answer == 0)
            two.Pass(30.5);
        else if (two.host.State() == AwaitingApproval)
            isWelcome ? two.host.AcceptJoinRequest() : two.host.DeclineJoinRequest("declined");
        else if (isWelcome)
            EXPECT_TRUE(two.host.AcceptQueuedJoinRequest(two.host.JoinRequests()[0].Id));
        else
            two.host.DeclineAllQueuedJoinRequests();
        ASSERT_TRUE(two.PassUntil([&] { return two.joiner.State() == c.joiner; })) << two.joiner.Info().StatusMessage;
        EXPECT_EQ(two.joiner.Info().StatusMessage, c.status);
        two.joiner.QuitSession("quit");
        // Gives both sides time to forget the joiner before the next round.
        two.Pass(8.0);
    }
    two.host.QuitSession("quit");
    // Meet() answers no requests, so with approval still required the joiner would be left
    // waiting.
    two.host.SetRequireJoinApproval(false);
    two.Meet(); // a new match is possible
}

TEST_P(EveryLink, TellsWhoHostsAndWhoHasStopped)
{
    // A Bluetooth search is started once the host is there. On the other links the search begins
    // two seconds earlier and must still notice a host who comes later.
    bool asksOnce = GetParam() == LocalTransportKind::Bluetooth;
    if (!asksOnce) ASSERT_TRUE(two.joiner.BeginDiscover());
    two.Pass(2.0);
    ASSERT_TRUE(two.host.Host());
    if (asksOnce) ASSERT_TRUE(two.joiner.BeginDiscover());
    EXPECT_TRUE(two.PassUntil([&] { return two.FoundHost() != nullptr; }));
    // A host who is still there must not drop out of the list with time.
    two.Pass(20.0);
    EXPECT_TRUE(two.FoundHost()) << "the joiner should still find the host";
    // Kept as a copy, because FoundHost() may be null once the host has gone.
    std::string session = two.FoundHost()->SessionId;
    two.host.QuitSession("quit");
    auto isHost = [&](const DiscoveredPeer& peer) { return peer.SessionId == session; };
    auto isGone = [&] { return std::ranges::none_of(two.joiner.DiscoveredPeers(), isHost); };
    // Not expected of Bluetooth, where the search isn't assumed to go on by itself.
    if (!asksOnce) EXPECT_TRUE(two.PassUntil(isGone, 2.0));
}

/// A host who stays on the results screen must not be found by others, since the session would accept a joiner.
TEST_P(EveryLink, NobodyFindsAHostWhoseMatchIsOver)
{
    two.Meet();
    two.StartMatch();
    two.host.ReportMatchEnd(true, "ko");
    ASSERT_TRUE(two.PassUntil([&] { return two.joiner.MatchCompleted(); }));
    two.joiner.QuitMatch();
    // Quitting after the end only declines the rematch: the host keeps its results and doesn't
    // change to Ended.
    ASSERT_TRUE(two.PassUntil([&] { return two.host.Remote().declinedRematch; }));
    // Lets anything the joiner still knew of this host run out, so that the new search starts from
    // nothing.
    two.Pass(8.0);
    ASSERT_TRUE(two.joiner.BeginDiscover());
    two.Pass(3.0);
    EXPECT_FALSE(two.FoundHost());
    EXPECT_TRUE(two.host.MatchCompleted());
}

// The link's name becomes the end of the test's name, so a failure shows at once which link it
// concerns.
INSTANTIATE_TEST_SUITE_P(, EveryLink,
                         testing::Values(LocalTransportKind::Wifi, LocalTransportKind::Bluetooth,
                                         LocalTransportKind::Nearby, LocalTransportKind::ApplePeer),
                         [](const auto& info) { return EnumText(info.param); });
