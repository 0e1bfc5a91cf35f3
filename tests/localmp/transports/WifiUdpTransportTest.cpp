#include "localmp/transports/wifi/WifiUdpTransport.h"

#include "support/links/TwoSessions.h"

#include <gmock/gmock.h>
#include <unistd.h>

using enum LocalMpSessionState;
using testing::SizeIs;

static std::unique_ptr<ILocalTransport> OverWifi(MemoryAir&) { return std::make_unique<WifiUdpTransport>(); }

namespace {

/// A host on this machine, and others who want to join it.
struct Door : TwoSessions
{
    Door() : TwoSessions(true, OverWifi)
    {
        host.SetRequireJoinApproval(true);
        EXPECT_TRUE(host.Host());
    }
    Result<void> Join(LocalMpSessionService& session)
    {
        return session.JoinAddress("127.0.0.1", host.Info().HostConnectPort);
    }
    bool PassWithThird(const std::function<bool()>& holds)
    {
        return PassUntil([&] { return third.Tick(frame), holds(); });
    }
    LocalMpSessionService third{std::make_unique<WifiUdpTransport>()};
};

}

TEST(WifiUdpTransport, TwoDevicesFindEachOtherAndPlay)
{
    TwoSessions two(true, OverWifi);
    ASSERT_TRUE(two.joiner.BeginDiscover()); // the search starts before there is a host
    two.Pass(1.0);
    two.Meet();
    two.StartMatch();
    int frames = 0;
    Connection hears =
        two.joiner.OnLockstepFrame.Connect([&](const LocalMpLockstepFrame& frame) { frames += frame.Player == 1; });
    for (int i = 0; i < 60; ++i) {
        EXPECT_TRUE(two.host.SendLockstepFrame({.Player = 1, .FirstFrame = i, .Masks = {1}}));
        two.Pass(0.02);
    }
    EXPECT_GE(frames, 59);
    two.host.QuitMatch();
    EXPECT_TRUE(two.PassUntil([&] { return two.joiner.State() == Ended; }));
    EXPECT_EQ(two.joiner.Info().StatusMessage, "Opponent left — no winner");
    two.Meet(); // a new match is possible at once
}

TEST(WifiUdpTransport, JoinersWaitUntilThePlayerHasChosen)
{
    Door door;
    ASSERT_TRUE(door.Join(door.joiner) && door.Join(door.third));
    ASSERT_TRUE(door.PassWithThird([&] { return door.host.JoinRequests().size() == 2; }));
    EXPECT_TRUE(door.joiner.AwaitingHostApproval());
    EXPECT_EQ(door.host.JoinRequests()[0].DisplayName, "Ann");
    EXPECT_TRUE(door.host.AcceptQueuedJoinRequest(door.host.JoinRequests()[0].Id));
    ASSERT_TRUE(door.PassWithThird([&] { return door.host.State() == Connected && door.third.State() != Connecting; }));
    LocalMpSessionService& refused = door.joiner.State() == Connected ? door.third : door.joiner;
    EXPECT_EQ(refused.Info().StatusMessage, "Host declined the match");

    ASSERT_TRUE(door.Join(refused)); // a second request, while the host has an opponent
    ASSERT_TRUE(door.PassWithThird([&] { return refused.State() == Ended; }));
    EXPECT_EQ(refused.Info().StatusMessage, "The host is busy with another request");
    EXPECT_EQ(door.host.State(), Connected);
}

TEST(WifiUdpTransport, APeerThatGivesUpIsForgotten)
{
    Door door;
    ASSERT_TRUE(door.Join(door.joiner));
    ASSERT_TRUE(door.PassUntil([&] { return door.host.JoinRequests().size() == 1; }));
    door.joiner.QuitSession("quit");
    EXPECT_TRUE(door.PassUntil([&] { return door.host.JoinRequests().empty(); }));

    ASSERT_TRUE(door.Join(door.joiner));
    ASSERT_TRUE(door.PassUntil([&] { return door.host.JoinRequests().size() == 1; }));
    door.host.QuitSession("quit");
    EXPECT_TRUE(door.PassUntil([&] { return door.joiner.State() == Ended; }));
    EXPECT_EQ(door.joiner.Info().PeerEndReason, "quit") << "nobody has declined anything";
    ASSERT_TRUE(door.host.Host());

    UdpPeers mute; // connects, but never sends a greeting
    UdpPeers::Id called = *mute.Connect({"127.0.0.1", door.host.Info().HostConnectPort});
    EXPECT_TRUE(
        door.PassUntil([&] { return mute.Update(door.air.now), mute.StateOf(called) == UdpPeers::State::Connected; }));
    EXPECT_TRUE(door.PassUntil(
        [&] { return mute.Update(door.air.now), mute.StateOf(called) == UdpPeers::State::Disconnected; }, 8.0));
    EXPECT_EQ(door.host.State(), Hosting);
}

TEST(WifiUdpTransport, APeerThatCallsAgainTakesItsOwnPlace)
{
    TwoSessions two(false, OverWifi);
    two.Meet();
    two.host.SetCharacterLocked();
    two.joiner.SetCharacterLocked();
    two.joiner.SetCharacterUnlocked();
    two.joiner.SetCharacterLocked();
    two.Pass(0.2);
    auto hostAlone = [&](double seconds) {
        for (double end = two.air.now + seconds; two.air.now < end; two.air.now += 0.02) two.host.Tick(0.02);
    };
    hostAlone(2.5); // lets the time pass from a crash of the joiner's game to its restart
    LocalMpSessionService again(std::make_unique<WifiUdpTransport>());
    ASSERT_TRUE(again.JoinAddress(two.FoundHost()->HostAddress, two.host.Info().HostConnectPort));
    auto isBack = [&] { return hostAlone(0.02), again.Tick(0.02), again.State() == Connected; };
    for (int i = 0; i < 100 && !isBack(); ++i) {
    }
    EXPECT_EQ(again.State(), Connected) << again.Info().StatusMessage;
    EXPECT_EQ(two.host.State(), Connected) << two.host.Info().StatusMessage;

    // The joiner must choose a wrestler again, but learns who the opponent is.
    EXPECT_FALSE(two.host.Remote().isCharacterLocked);
    again.SetCharacterLocked();
    const auto knowEachOther = [&] { return two.host.Remote().isCharacterLocked && again.Remote().isCharacterLocked; };
    for (int i = 0; i < 100 && !knowEachOther(); ++i) (void)isBack();
    EXPECT_TRUE(knowEachOther());
    bool isAsked = false;
    const Connection starts = again.OnStartMatch.Connect([&](const auto&) { isAsked = true; });
    two.host.SetReady(true);
    again.SetReady(true);
    for (int i = 0; i < 100 && !isAsked; ++i) (void)isBack();
    EXPECT_TRUE(isAsked);
}

/// The opponent's device is asleep, while the host waits at the results. A third player who looks for a host must not
/// find this one.
TEST(WifiUdpTransport, NobodyFindsAHostWhoWaitsAtTheResults)
{
    constexpr double asleep = 40.0;
    TwoSessions two(true, OverWifi);
    two.Meet();
    two.StartMatch();
    two.host.ReportMatchEnd(true, "ko");
    ASSERT_TRUE(two.PassUntil([&] { return two.joiner.MatchCompleted(); }));
    for (const double end = two.air.now + asleep; two.air.now < end; two.air.now += TwoSessions::frame)
        two.host.Tick(TwoSessions::frame);
    ASSERT_TRUE(two.joiner.BeginDiscover());
    two.Pass(3.0);
    EXPECT_FALSE(two.FoundHost());
    EXPECT_TRUE(two.host.MatchCompleted());
}

TEST(WifiUdpTransport, AHostTakesTheNextFreePort)
{
    WifiUdpTransport first, second;
    LocalTransportConfig config = LocalTransportConfig::CreateDefault();
    // The port depends on the process, since other tests may host matches at the same time.
    config.ConnectPort = static_cast<uint16_t>(20000 + getpid() % 5000);
    LocalTransportConfig other = config;
    ASSERT_TRUE(first.StartHost(config));
    ASSERT_TRUE(second.StartHost(other));
    EXPECT_GT(other.ConnectPort, config.ConnectPort);
    UdpSocket port;
    first.Disconnect();
    EXPECT_TRUE(port.Open({"0.0.0.0", config.ConnectPort}));
}

TEST(WifiUdpTransport, OnlyWhatFitsIsSent)
{
    TwoSessions two(true, OverWifi);
    two.Meet();
    ILocalTransport& link = const_cast<ILocalTransport&>(two.host.Link());
    std::string error;
    size_t arrived = 0;
    Connection fails = link.OnTransportError.Connect([&](const std::string& text) { error = text; });
    Connection hears =
        const_cast<ILocalTransport&>(two.joiner.Link()).OnReliableReceived.Connect([&](uint8_t, std::string_view text) {
            arrived = text.size();
        });
    link.SendReliable(7, std::string(1024, 'x'));
    EXPECT_EQ(link.SendsDropped(), 0);
    link.SendReliable(7, std::string(1025, 'x'));
    EXPECT_EQ(link.SendsDropped(), 1);
    EXPECT_EQ(error, "Payload exceeds MaxPayloadBytes");
    two.Pass(0.1);
    EXPECT_EQ(arrived, 1024u);
    EXPECT_THAT(link.DescribeLink(), testing::HasSubstr("connState=Connected silence=0."));
    EXPECT_FALSE(link.Join("", 1));
    EXPECT_EQ(error, "Host address is empty");
    EXPECT_FALSE(link.Join("nowhere", 1));
    EXPECT_EQ(error, "Invalid host endpoint: nowhere:1");
}
