// Two processes play over the network, and one of them is killed. The other player must be informed, and must be able
// to play again.
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/scene/Time.h"
#include "fight/FightTypes.h"
#include "localmp/session/LocalMpAccountGate.h"
#include "localmp/session/LocalMpQaSwitches.h"
#include "localmp/session/LocalMpSessionService.h"
#include "localmp/transports/wifi/WifiUdpTransport.h"
#include "support/GameProcess.h"
#include "support/links/Turns.h"

#include <gtest/gtest.h>
#include <optional>

using enum LocalMpSessionState;

namespace {

/// A player who goes as far as the other one allows: to the lobby, through a match, and to the next one.
struct Player
{
    /// The two processes take turns by means of a file that they share, beside `path`.
    Player(const std::string& path, bool isFirst) : turns(path + ".turns", isFirst)
    {
        RegisterFightTypes();
        // Each process sets this for itself, since the switches are static state and the two
        // players share no memory, only files and the network.
        LocalMpQaSwitches::Get().LockstepFights = true;
        LocalMpAccountGate::ResolveAccount = [] { return "Ann"; };
        // The clock stands still except in Frame, so the seconds measured by the tests are
        // simulated ones and don't depend on how fast the machine is.
        Time::SetClock([] { return now; });
        // There is no ring to load here, so the match counts as started as soon as it is
        // announced. Without this answer the session would not be told that its match has begun.
        starts = session.OnStartMatch.Connect([this](auto&) { session.NotifyMatchStarted(); });
    }
    // Takes the steps that the present state allows, and is called once per frame until the wanted
    // state is reached. The other process plays up to RematchLobby, so it is the surviving player
    // who holds the pair back: with Connected it doesn't get ready, and with anything short of
    // RematchLobby no host on this side ends the match.
    void Play(LocalMpSessionState upTo)
    {
        if (session.State() == Connected && upTo != Connected) session.SetReady(true);
        if (session.State() == InMatch && !session.Local().isFightLoaded) session.ReportLocalFightLoaded();
        // Only the host reports the end, and only once both have loaded. The joiner sees
        // MatchCompleted through its session and then asks for the rematch as well.
        bool isOver = session.IsHost() && session.BothFightLoaded() && upTo == RematchLobby;
        if (isOver && !session.MatchCompleted()) session.ReportMatchEnd(true, "ko");
        if (session.MatchCompleted() && !session.Local().wantsRematch) session.RequestRematch();
    }
    void Frame(double seconds = 0.01)
    {
        // The clock moves before the tick, so that the session sees the new time, and the turn
        // passes to the other process only when this frame is done.
        now += seconds;
        session.Tick(seconds);
        turns.Pass();
    }

    /// Starts another opponent, and meets them. The host writes the address into the folder, where the other player
    /// reads it.
    void Meet(const std::string& path, const TemporaryFolder& folder)
    {
        // The previous process object goes first, so the condition below finds either no process
        // or the new one. It holds once a started process has ended, as it does after Kill.
        other.reset();
        turns.Expect([this] { return other && !other->IsRunning(); });
        other.emplace("LostPlayer.DISABLED_Other", folder.Path(), path);
    }

    // Static, because the clock function captures nothing. It goes on from one case to the next
    // instead of starting at zero again.
    static inline double now = 0.0;
    Turns turns;
    std::optional<GameProcess> other;
    LocalMpSessionService session{std::make_unique<WifiUdpTransport>()};
    Connection starts;
};

}

// The prefix DISABLED_ keeps an ordinary run from starting this half of the game; Meet starts it
// by name. An empty or absent port file makes this player the host, who then writes the port;
// otherwise the player joins the port found there.
TEST(LostPlayer, DISABLED_Other)
{
    std::string path = GameProcess::Argument(), port = Files::Read(path).ValueOr("");
    Player player(path, false);
    if (port.empty()) {
        player.session.SetRequireJoinApproval(Files::Exists(path + ".asks"));
        ASSERT_TRUE(player.session.Host());
        ASSERT_TRUE(Files::Write(path, std::to_string(player.session.Info().HostConnectPort)));
    } else {
        ASSERT_TRUE(player.session.JoinAddress("127.0.0.1", static_cast<uint16_t>(std::stoi(port))));
    }
    // The loop has no end of its own: this player goes on until the surviving test kills the
    // process.
    for (;; player.Frame()) player.Play(RematchLobby);
}

TEST(LostPlayer, IsMissedInEveryState)
{
    struct Case
    {
        bool isHost; // whether the surviving player is the host
        // State of the surviving player at the moment of the kill, which is also the limit given
        // to Play.
        LocalMpSessionState killedIn;
        const char* status;
    };
    const Case cases[] = {
        {true, Connected, "Reconnect timed out"},        {false, Connected, "Reconnect timed out"},
        {true, ReadyCheck, "Reconnect timed out"},       {true, InMatch, "Connection lost — no winner"},
        {false, InMatch, "Connection lost — no winner"}, {true, RematchLobby, "Reconnect timed out"},
        {false, RematchLobby, "Reconnect timed out"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(EnumText(c.killedIn) + (c.isHost ? " of the host" : " of the joiner"));
        TemporaryFolder folder;
        std::string port = folder / "port";
        Player player(port, true);
        LocalMpSessionService& session = player.session;
        if (c.isHost) {
            ASSERT_TRUE(session.Host());
            ASSERT_TRUE(Files::Write(port, std::to_string(session.Info().HostConnectPort)));
        }
        player.Meet(port, folder);
        // Allows 1000 frames of 0.01 seconds, thus 10 simulated seconds. A joiner looks for the
        // port in each frame while Idle, because the host process may not have written it yet.
        for (int i = 0; i < 1000 && session.State() != c.killedIn; ++i, player.Frame()) {
            std::string known = Files::Read(port).ValueOr("");
            if (!c.isHost && session.State() == Idle && !known.empty())
                EXPECT_TRUE(session.JoinAddress("127.0.0.1", static_cast<uint16_t>(std::stoi(known))));
            player.Play(c.killedIn);
        }
        ASSERT_EQ(session.State(), c.killedIn) << session.Info().StatusMessage;
        player.other->Kill();
        // Frames are ten times longer from here on, so that the 200 seconds allowed for noticing
        // the loss take about 2000 frames.
        double before = session.TickedSeconds();
        while (session.State() != Ended && session.TickedSeconds() < before + 200.0) player.Frame(0.1);
        EXPECT_EQ(session.Info().StatusMessage, c.status);
        RecordProperty(EnumText(c.killedIn) + (c.isHost ? "Host" : "Joiner"),
                       std::to_string(session.TickedSeconds() - before));
        // The same session object must be able to host directly from Ended, without being built
        // anew.
        EXPECT_TRUE(session.Host());
    }
}

TEST(LostPlayer, IsMissedWhileWaitingToBeLetIn)
{
    TemporaryFolder folder;
    std::string port = folder / "port";
    Player player(port, true);
    LocalMpSessionService& session = player.session;
    session.SetRequireJoinApproval(true);
    ASSERT_TRUE(session.Host());
    ASSERT_TRUE(Files::Write(port, std::to_string(session.Info().HostConnectPort)));
    player.Meet(port, folder);
    // Play isn't called here, since the joiner is to stay in the queue without an answer.
    for (int i = 0; i < 1000 && session.JoinRequests().empty(); ++i) player.Frame();
    ASSERT_EQ(session.JoinRequests().size(), 1u);
    player.other->Kill();
    double before = session.TickedSeconds();
    while (!session.JoinRequests().empty() && session.TickedSeconds() < before + 60.0) player.Frame(0.1);
    EXPECT_TRUE(session.JoinRequests().empty());
    EXPECT_EQ(session.State(), Hosting);
    player.Meet(port, folder); // the host accepts joiners again
    for (int i = 0; i < 1000 && session.JoinRequests().empty(); ++i) player.Frame();
    ASSERT_EQ(session.JoinRequests().size(), 1u);
    // The id is copied first, so that it stays valid even if accepting changes the queue from
    // which it comes.
    EXPECT_TRUE(session.AcceptQueuedJoinRequest(std::string(session.JoinRequests().front().Id)));
    for (int i = 0; i < 1000 && session.State() != Connected; ++i) player.Frame();
    EXPECT_EQ(session.State(), Connected);
}

TEST(LostPlayer, IsMissedByAPlayerWhoWaitsForAnAnswer)
{
    TemporaryFolder folder;
    std::string port = folder / "port";
    // This file must exist before Meet, because the other process looks for it just before it
    // begins to host. The port file is still absent, which makes that process the host.
    ASSERT_TRUE(Files::Write(port + ".asks", "yes"));
    Player player(port, true);
    LocalMpSessionService& session = player.session;
    player.Meet(port, folder);
    for (int i = 0; i < 1000 && !session.AwaitingHostApproval(); ++i, player.Frame()) {
        std::string known = Files::Read(port).ValueOr("");
        if (session.State() == Idle && !known.empty())
            EXPECT_TRUE(session.JoinAddress("127.0.0.1", static_cast<uint16_t>(std::stoi(known))));
    }
    ASSERT_TRUE(session.AwaitingHostApproval());
    player.other->Kill();
    double before = session.TickedSeconds();
    while (session.State() != Ended && session.TickedSeconds() < before + 60.0) player.Frame(0.1);
    EXPECT_EQ(session.Info().StatusMessage, "Disconnected");
    EXPECT_FALSE(session.AwaitingHostApproval());
    EXPECT_TRUE(session.Host());
}
