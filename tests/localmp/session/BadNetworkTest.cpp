// Complete sessions over real sockets, with a very bad network between them.
#include "localmp/transports/wifi/WifiUdpTransport.h"
#include "support/links/BadRoad.h"
#include "support/links/TwoSessions.h"

#include <fstream>
#include <gtest/gtest.h>

using enum LocalMpSessionState;
using LocalMpProtocol::InputFramePayload;

namespace {

// A host and a joiner on real UDP sockets, with a BadRoad between them that loses, delays and
// doubles datagrams as air.weather says. No fight runs here, so each session reports at once that
// the match has started and its fight is loaded; ReachMatch waits for these reports from both
// sides.
struct FarAway : TwoSessions
{
    FarAway() : TwoSessions(true, [](MemoryAir&) { return std::make_unique<WifiUdpTransport>(); })
    {
        EXPECT_TRUE(host.Host());
        // The road leads to the host's port, which is asked for after Host() has succeeded.
        road.emplace(air, host.Info().HostConnectPort);
        for (LocalMpSessionService* session : {&host, &joiner})
            m_starts.push_back(session->OnStartMatch.Connect([session](auto&) {
                session->NotifyMatchStarted();
                session->ReportLocalFightLoaded();
            }));
    }
    bool Until(const std::function<bool()>& holds, double seconds = 30.0)
    {
        // The road must carry its datagrams before each check, or nothing would ever arrive.
        return PassUntil([&] { return road->Pass(), holds(); }, seconds);
    }
    void Wait(double seconds)
    {
        Until([] { return false; }, seconds);
    }
    void ReachLobby()
    {
        // The joiner is given the road's port and not the host's, so that what it sends takes the
        // bad road.
        ASSERT_TRUE(joiner.JoinAddress("127.0.0.1", road->Port()));
        ASSERT_TRUE(Until([&] { return joiner.State() == Connected && host.State() == Connected; }));
    }
    void ReachMatch()
    {
        ReachLobby();
        host.SetReady(true);
        joiner.SetReady(true);
        ASSERT_TRUE(Until([&] { return host.BothFightLoaded() && joiner.BothFightLoaded(); }));
    }

    std::optional<BadRoad> road;

private:
    std::vector<Connection> m_starts;
};

}

TEST(BadNetwork, WhatMustArriveDoesSoOnceAndInOrder)
{
    FarAway far;
    far.air.weather = {.delaySeconds = 0.1, .jitterSeconds = 0.05, .lost = 0.2, .doubled = 0.1};
    far.ReachMatch();
    constexpr int count = 10000;
    int sent = 0, arrived = 0;
    Connection hears =
        far.host.OnInputFrame.Connect([&](const InputFramePayload& input) { ASSERT_EQ(input.auxParam, ++arrived); });
    double begun = far.air.now;
    EXPECT_TRUE(far.Until(
        [&] {
            // At most 200 inputs are under way at a time; the link shouldn't have to drop a send
            // because too many are waiting.
            for (; sent < count && sent < arrived + 200; ++sent) far.joiner.SendInputFrame({.auxParam = sent + 1});
            return arrived == count;
        },
        1000.0));
    EXPECT_EQ(far.joiner.Link().SendsDropped(), 0);
    EXPECT_EQ(far.host.State(), InMatch);
    RecordProperty("seconds", std::to_string(far.air.now - begun));
}

TEST(BadNetwork, SilenceIsForgivenForAWhile)
{
    struct Case
    {
        double seconds;
        bool isInMatch;
        LocalMpSessionState during, after;
        const char* status; // the status text at the end; null if the session goes on
    };
    // A second of silence isn't noticed. After 4.5 s the lobby shows Reconnecting while a match
    // stays InMatch, and both recover; after 35 s both are over, each with its own text.
    const Case cases[] = {
        {1.0, false, Connected, Connected, nullptr},
        {4.5, false, Reconnecting, Connected, nullptr},
        {35.0, false, Ended, Ended, "Reconnect timed out"},
        {1.0, true, InMatch, InMatch, nullptr},
        {4.5, true, InMatch, InMatch, nullptr},
        {35.0, true, Ended, Ended, "Connection lost — no winner"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(std::to_string(c.seconds) + (c.isInMatch ? " s in a match" : " s in the lobby"));
        FarAway far;
        far.air.weather = {.delaySeconds = 0.03, .lost = 0.05};
        c.isInMatch ? far.ReachMatch() : far.ReachLobby();
        far.Wait(1.0);
        far.air.silentUntil = far.air.now + c.seconds;
        // The state is looked at 0.1 s before the silence ends. The next wait then leaves 1.9 s in
        // which the sessions can find each other again.
        far.Wait(c.seconds - 0.1);
        EXPECT_EQ(far.host.State(), c.during);
        far.Wait(2.0);
        EXPECT_EQ(far.host.State(), c.after);
        EXPECT_EQ(far.joiner.State(), c.after);
        if (c.status) EXPECT_EQ(far.host.Info().StatusMessage, c.status);
    }
}

static int UsedKilobytes()
{
    // Both stay 0 where the file doesn't exist; the growth is then 0 too. A page is taken as 4 KB.
    int program = 0, resident = 0; // the program's size and the part of it that is in memory, in pages
    std::ifstream("/proc/self/statm") >> program >> resident;
    return resident * 4;
}

/// Sends twenty thousand invalid messages in a test run; with --gtest_repeat=50, a million.
static void SendNonsense(LocalMpSessionState during)
{
    // Counts on over the repetitions within one run of the program, so each gets other random
    // numbers, yet the same ones in the next run.
    static int round = 0;
    std::mt19937 random(static_cast<uint32_t>(++round));
    FarAway far;
    during == InMatch ? far.ReachMatch() : far.ReachLobby();
    // A third session that only searches, since the other two are already connected and the
    // announcements need a reader.
    LocalMpSessionService looks(std::make_unique<WifiUdpTransport>());
    int errors = 0;
    std::vector<Connection> hears;
    for (LocalMpSessionService* session : {&far.host, &far.joiner, &looks})
        hears.push_back(session->OnError.Connect([&](const std::string&) { ++errors; }));
    ASSERT_TRUE(looks.BeginDiscover());
    UdpSocket stranger;
    ASSERT_TRUE(stranger.Open());
    // A well-formed announcement, so that its damaged copies get further into the reading code
    // than random bytes would.
    std::string announcement =
        R"({"magic":"ZPLLMP1","deviceName":"x","sessionId":"y","protocolVersion":29,"isHost":true,"hostPort":7})";
    int before = 0;
    for (int i = 0; i < 20000; ++i) {
        // By turns: the last datagram there, the last one back, the announcement, and up to 1499
        // random bytes. The first three have about one byte in sixteen changed. The fourth kind
        // never uses samples, which has only three entries.
        const std::string* samples[] = {&far.road->lastThere, &far.road->lastBack, &announcement};
        std::string datagram = i % 4 == 3 ? std::string(random() % 1500, '\0') : *samples[i % 4];
        for (char& byte : datagram)
            if (i % 4 == 3 || random() % 16 == 0) byte = static_cast<char>(random());
        // The session datagrams go to the host's port; the announcement and the random bytes are
        // broadcast to those who search.
        bool isForDiscovery = i % 4 >= 2;
        uint16_t port = isForDiscovery ? LocalMpNetConstants::DefaultDiscoveryPort : far.host.Info().HostConnectPort;
        ASSERT_TRUE(stranger.Send({isForDiscovery ? "127.255.255.255" : "127.0.0.1", port}, datagram));
        // Lets the sessions empty their sockets between the sends. The third one isn't part of the
        // pair, so it has to be ticked separately.
        if (i % 20 == 0) far.Wait(0.02), looks.Tick(0.02);
        // Measured only after 2000 messages, so that what is allocated once at the beginning
        // doesn't count as growth.
        if (i == 2000) before = UsedKilobytes();
    }
    EXPECT_LT(UsedKilobytes() - before, 4000);
    EXPECT_EQ(far.host.State(), during);
    EXPECT_EQ(far.joiner.State(), during);
    // Changed announcements can look like ever new hosts, so the list of them has to be limited.
    EXPECT_LE(looks.DiscoveredPeers().size(), 32u);
    EXPECT_EQ(errors, 0);
}

TEST(BadNetwork, NonsenseChangesNoMatch) { SendNonsense(InMatch); }
TEST(BadNetwork, NonsenseChangesNoLobby) { SendNonsense(Connected); }
