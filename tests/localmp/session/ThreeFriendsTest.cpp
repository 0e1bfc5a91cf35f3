// Three players with a device each find, leave, refuse and fight each other in any order, with network connections of
// any quality. Whatever they have done, a match has only one result, no player waits for one who has gone, and any two
// of them can fight again.
//
//     SEED=7 STEPS=100000 build/localmp_tests --gtest_filter=ThreeFriends.*
#include "engine/scene/Time.h"
#include "localmp/session/LocalMpQaSwitches.h"
#include "localmp/session/LocalMpSessionService.h"
#include "localmp/transports/wifi/WifiUdpTransport.h"
#include "support/Asked.h"
#include "support/Dice.h"
#include "support/links/BadRoad.h"
#include "support/links/SessionGame.h"

#include <deque>
#include <fmt/format.h>
#include <gtest/gtest.h>

using enum LocalMpSessionState;
using LocalMpProtocol::MatchEndPayload;
using LocalMpProtocol::StartMatchPayload;

namespace {

constexpr double frame = 0.05; // length of a frame in seconds
// With 0.05 seconds a frame, this gives 60 steps a second.
constexpr int stepsAFrame = 3;

// The world that all players share: one clock, one source of chance and one log. Since the choices
// in this test draw from the same dice, an additional draw anywhere changes what follows for the
// same seed.
struct Town
{
    MemoryAir air;
    std::mt19937 dice = NewDice();
    std::deque<std::string> way; // what has happened last, which a failure prints

    // Gives 0 to count - 1, so count must be at least 1.
    int Draw(int count) { return std::uniform_int_distribution(0, count - 1)(dice); }
    bool Happens(double chance) { return std::bernoulli_distribution(chance)(dice); }
    // Gives a moment and not a duration: at 12.0, Soon(3.0) lies between 12.0 and 15.0.
    double Soon(double most) { return air.now + std::uniform_real_distribution(0.0, most)(dice); }
    void Tell(const std::string& what)
    {
        way.push_back(fmt::format("{:.1f} {}", air.now, what));
        if (way.size() > 40) way.pop_front();
    }
    // Adds a failure without stopping the caller. The loop of the test ends at its next step, when
    // it sees HasFailure.
    void Complain(const std::string& fault)
    {
        std::string all;
        for (const std::string& each : way) all += "\n  " + each;
        ADD_FAILURE() << fault << ", after" << all;
    }
};

/// What one device knows about a match.
struct Fought
{
    // Also tells matches apart when CompareResults puts the players' results side by side.
    int seed;
    std::string result; // winner, such as "player 1", or "nobody"; empty while the match goes on
};

/// A player, with everything that the game does around a session: the lobby, the ring and the results.
class Friend
{
public:
    // The handlers capture this, so a Friend must not move in memory; the fixture therefore holds
    // each one by a unique_ptr.
    Friend(Town& town, std::string name) : m_town(town), m_name(std::move(name))
    {
        session.SetRequireJoinApproval(true);
        m_hears.push_back(session.OnStartMatch.Connect([this](const StartMatchPayload& start) {
            if (m_ring.enteredAt >= 0.0) return; // the player is on the way to the ring already
            fights.push_back({start.seed, ""});
            // Each player draws a delay of their own, so the two enter the ring at different
            // moments, as on real devices.
            m_ring = {.enteredAt = m_town.Soon(1.0), .start = start};
            Tell("begins match " + std::to_string(start.seed));
        }));
        m_hears.push_back(session.OnMatchCompleted.Connect(
            [this](const MatchEndPayload& end) { Note(end.p1Won ? "player 1" : "player 2"); }));
        m_hears.push_back(session.OnOpponentLeft.Connect([this](const std::string&) { Note("nobody"); }));
        m_hears.push_back(session.OnLockstepFrame.Connect([this](const LocalMpLockstepFrame& packet) {
            // Counts only packets that join on to the steps already known. With 10 known, steps 12
            // to 15 leave a gap and are ignored, while 5 to 14 raise the count to 14. The maximum
            // keeps a late or doubled packet from lowering it.
            if (packet.FirstFrame <= m_ring.others + 1) m_ring.others = std::max(m_ring.others, packet.LastFrame());
        }));
        m_hears.push_back(session.OnRematchLobby.Connect([this] {
            // An empty ring lets OnStartMatch accept the next match, which the host begins when
            // m_againAt has come.
            m_ring = {};
            m_againAt = m_town.Soon(3.0);
        }));
        m_hears.push_back(session.OnStateChanged.Connect([this](LocalMpSessionState state) {
            // GiveUpWaiting measures its patience from this moment.
            m_since = m_town.air.now;
            Tell(EnumText(state) + " '" + session.Info().StatusMessage + "'");
        }));
    }

    // One frame of this device. The session ticks first, so that the steps after it work with the
    // state and the packets that have just arrived.
    void Tick()
    {
        if (m_road) m_road->Pass();
        // The probe is static and thus shared by all sessions in this process. It must be set anew
        // before each tick, or a session would ask about another player's fight.
        LocalMpSessionService::IsFightLiveProbe = [this] { return IsFighting(); };
        session.Tick(frame);
        EnterRing();
        Fight();
        BeginAgain();
        GiveUpWaiting();
    }

    /// Does something random that is possible in the session's current state.
    void Do(const std::vector<std::unique_ptr<Friend>>& friends)
    {
        switch (session.State()) {
        case Idle:
        case Ended:
        case VersionBlocked:
            session.AcknowledgeEnded();
            m_ring = {}; // forgets the last match, which the player has left
            if (m_town.Happens(0.4)) return static_cast<void>(session.Host());
            // The draw may hit this player or one who isn't hosting; Visit then does nothing and
            // the step passes.
            return Visit(*friends[static_cast<size_t>(m_town.Draw(static_cast<int>(friends.size())))]);
        case Hosting:
            if (const auto asked = session.JoinRequests(); !asked.empty() && m_town.Happens(0.7))
                return static_cast<void>(session.AcceptQueuedJoinRequest(asked.back().Id));
            if (m_town.Happens(0.1)) session.DeclineAllQueuedJoinRequests();
            if (m_town.Happens(0.05)) Leave();
            return;
        case AwaitingApproval:
            return m_town.Happens(0.8) ? void(session.AcceptJoinRequest()) : void(session.DeclineJoinRequest("no"));
        case Connected:
        case ReadyCheck:
            // The chances are tried in turn: 4% leave, 10% of the others unlock their character,
            // and the rest lock it or, if it is locked, get ready. One time in ten this withdraws
            // the readiness instead.
            if (m_town.Happens(0.04)) return Leave();
            if (m_town.Happens(0.1)) return session.SetCharacterUnlocked();
            if (!session.Local().isCharacterLocked) return session.SetCharacterLocked();
            return session.SetReady(m_town.Happens(0.9));
        case InMatch:
            if (session.MatchCompleted()) return AfterMatch();
            if (m_town.Happens(0.03)) return session.QuitMatch();
            // A pause is ended far more readily than it is begun, so that matches get on and can
            // reach their end.
            if (IsFighting() && m_town.Happens(session.MatchPaused() ? 0.7 : 0.1))
                session.SetPaused(!session.MatchPaused());
            return;
        // Covers the states not named above, such as Connecting and RematchLobby.
        default:
            if (m_town.Happens(0.03)) Leave();
            if (m_town.Happens(0.2)) session.RequestLinkRetry();
        }
    }

    // Ends the session from whatever state it is in. ExpectTheyCanFight relies on the session
    // being Idle directly afterwards.
    void Leave()
    {
        Tell("leaves");
        session.QuitSession("quit");
        session.AcknowledgeEnded();
        m_ring = {};
    }

    void Visit(Friend& host)
    {
        if (&host == this || host.session.State() != Hosting) return;
        Tell("visits " + host.m_name);
        // The session is given the port of the road and not that of the host, so its packets pass
        // through the bad connection. A new visit replaces the road of the last one.
        m_road.emplace(m_town.air, host.session.Info().HostConnectPort);
        (void)session.JoinAddress("127.0.0.1", m_road->Port());
    }

    std::string Describe() const
    {
        return m_name + " " + EnumText(session.State()) + " '" + session.Info().StatusMessage + "'";
    }

    LocalMpSessionService session{std::make_unique<WifiUdpTransport>()};
    std::vector<Fought> fights;

private:
    struct Ring
    {
        // A negative time means that it hasn't happened yet. A ring with enteredAt set belongs to
        // a match that was announced and not yet forgotten.
        double enteredAt = -1.0, loadedAt = -1.0;
        int own = 0, others = 0; // steps that this player and the opponent have computed
        StartMatchPayload start;
    };

    void Tell(const std::string& what) { m_town.Tell(m_name + ": " + what); }

    /// Notes the result of the present match that this player's game has heard of. It must not hear of another result
    /// for the same match later.
    void Note(const std::string& result)
    {
        Tell("has a result: " + result);
        // CompareResults clears the list, so a result may come when no match is on record.
        if (fights.empty()) return;
        std::string& known = fights.back().result;
        // Another result is a fault only while the player still holds this match. After leaving or
        // returning to the lobby the ring is empty, and a late result is dropped, since the first
        // one stays.
        if (!known.empty() && known != result && m_ring.enteredAt >= 0.0)
            m_town.Complain(m_name + " has heard of " + known + " and now of " + result);
        if (known.empty()) known = result;
    }

    // True while there are steps left to compute: both players have loaded, the length isn't
    // reached and no result is known. The session asks the same question through the probe.
    bool IsFighting() const
    {
        return m_ring.loadedAt >= 0.0 && session.BothFightLoaded() && m_ring.own < Length() &&
               !session.MatchCompleted();
    }
    // Both devices derive the length from the shared seed and so stop at the same step. Seed 1234
    // gives 100 + 334 = 434 steps, or 145 frames of three steps, about 7 seconds.
    int Length() const { return 100 + m_ring.start.seed % 900; } // length of the match in steps

    // Goes through two waits in turn: up to a second until the match is entered, then up to 8
    // seconds of loading. Both are checked once per frame, and loadedAt, once set, keeps either
    // from happening twice. A session that has ended or is Idle clears the ring.
    void EnterRing()
    {
        const bool isOver = session.State() == Idle || session.State() == Ended;
        if (isOver) m_ring = {};
        if (m_ring.enteredAt >= 0.0 && m_town.air.now >= m_ring.enteredAt && m_ring.loadedAt < 0.0 &&
            session.State() != InMatch) {
            // The session is given the start data before it is told that the match has started.
            session.RememberStartMatch(m_ring.start);
            session.NotifyMatchStarted();
            m_loadedAt = m_town.Soon(8.0);
        }
        const bool isLoading = session.State() == InMatch && m_ring.enteredAt >= 0.0 && m_ring.loadedAt < 0.0;
        if (!isLoading || m_town.air.now < m_loadedAt) return;
        m_ring.loadedAt = m_town.air.now;
        session.ReportLocalFightLoaded();
    }

    /// Computes the fight on this device, without getting far ahead of the other one.
    void Fight()
    {
        if (!IsFighting()) return;
        const bool isHeard = session.Link().SecondsSincePeerPacket() <= LocalMpQaSwitches::Get().SnapshotGapSeconds;
        // The silence counts only when the fight has been loaded for as long as the permitted gap,
        // so that quiet during loading isn't taken for a lost opponent.
        const bool isWaited = m_town.air.now > m_ring.loadedAt + LocalMpQaSwitches::Get().SnapshotGapSeconds;
        if (!isHeard && isWaited && !session.MatchPaused()) session.NotePeerUnreachable();
        if (isHeard) session.NotePeerResponsive();
        // The state is read again, because the notes above may have paused or ended the match.
        if (session.State() != InMatch || session.MatchPaused()) return;
        constexpr int farthestAhead = 8;
        // With 20 own steps and 14 of the opponent, this gives min(23, 22) = 22. If nothing more
        // arrives it stays at 22, but the packet is still sent every frame, so that a lost one is
        // made good.
        m_ring.own = std::min(m_ring.own + stepsAFrame, m_ring.others + farthestAhead);
        // Each packet repeats the latest steps, as many as fit, so the next one closes the gap
        // that a lost one leaves. Steps count from 1. The masks are all zero, as only the number
        // of steps matters here.
        const int first = std::max(1, m_ring.own - static_cast<int>(LocalMpLockstepCodec::MaxFrames) + 1);
        session.SendLockstepFrame({.Player = static_cast<uint8_t>(session.IsHost() ? 1 : 2),
                                   .FirstFrame = first,
                                   .Masks = std::vector<uint16_t>(static_cast<size_t>(m_ring.own - first + 1)),
                                   .AckFrame = m_ring.others});
        if (m_ring.own < Length()) return;
        // Both sides take the winner from the seed: an odd one lets the host win. Only the host
        // reports the result, while the guest notes what its own computation came to.
        const bool hasHostWon = m_ring.start.seed % 2;
        session.IsHost() ? session.ReportMatchEnd(hasHostWon, "ko") : session.NoteLockstepSimEnd(hasHostWon, "ko");
    }

    void AfterMatch()
    {
        if (m_town.Happens(0.5)) return session.RequestRematch();
        session.DeclineRematch(m_town.Happens(0.3));
        session.EndMatchReturnToLobby();
    }

    void BeginAgain()
    {
        if (session.State() != RematchLobby || m_town.air.now < m_againAt) return;
        if (session.IsHost()) session.StartRematchNow();
    }

    /// Gives up a connection that takes too long, as the lobby does.
    void GiveUpWaiting()
    {
        // The host's player needs time to answer, so the limit rises from 10 to 35 seconds once
        // the request is waiting for approval. Both count from the last change of state.
        constexpr double dialSeconds = 10.0, answerSeconds = 35.0;
        if (session.State() != Connecting) return;
        if (m_town.air.now > m_since + (session.AwaitingHostApproval() ? answerSeconds : dialSeconds)) Leave();
    }

    Town& m_town;
    std::string m_name;
    std::optional<BadRoad> m_road; // the connection to the host whom this player visits
    Ring m_ring;
    // m_loadedAt is the moment planned for the end of loading; the one in the ring is set when it
    // has really ended.
    double m_loadedAt = 0.0, m_againAt = 0.0, m_since = 0.0;
    // Declared last and so destroyed first, before the ring and the session that the handlers use.
    std::vector<Connection> m_hears;
};

class ThreeFriends : public testing::Test
{
protected:
    ThreeFriends()
    {
        // Calendar time follows the town's clock from a fixed start, so it doesn't depend on the
        // day of the run.
        DateTime::SetClock([this] { return DateTime::FromUnixSeconds(1'797'000'000.0 + town.air.now); });
        for (const char* name : {"Ann", "Ben", "Cleo"}) friends.push_back(std::make_unique<Friend>(town, name));
    }
    ~ThreeFriends() override
    {
        // The sessions go while the clock still works. The clock and the probe are then reset,
        // because they hold pointers to this fixture and to a friend and would outlive both.
        friends.clear();
        DateTime::SetClock({});
        LocalMpSessionService::IsFightLiveProbe = nullptr;
    }

    // Lets all players tick at the same moment and then moves the clock. The condition is asked
    // before every frame and once more at the end, so it may also act, as haveFought does. One
    // that is always false simply lets the time pass.
    bool PassUntil(const std::function<bool()>& holds, double seconds)
    {
        for (const double end = town.air.now + seconds; town.air.now < end && !holds(); town.air.now += frame)
            for (const auto& each : friends) each->Tick();
        return holds();
    }

    void ChangeWeather()
    {
        // One change in five brings silence, mostly of up to 8 seconds and sometimes of up to 90,
        // which tests both short gaps and real losses.
        if (town.Happens(0.2)) town.air.silentUntil = town.Soon(town.Happens(0.3) ? 90.0 : 8.0);
        // Draws a delay of 0 to 0.19 seconds, a jitter of 0 to 0.09, and up to 27% each of lost
        // and doubled packets.
        town.air.weather = {.delaySeconds = 0.01 * town.Draw(20),
                            .jitterSeconds = 0.01 * town.Draw(10),
                            .lost = 0.03 * town.Draw(10),
                            .doubled = 0.03 * town.Draw(10)};
    }
    void ClearWeather()
    {
        town.air.weather = {};
        town.air.silentUntil = 0.0;
    }

    /// For each match, all players who know a winner must know the same one.
    void CompareResults()
    {
        std::map<int, std::string> winners;
        for (const auto& each : friends)
            for (const Fought& fight : each->fights) {
                if (fight.result.empty() || fight.result == "nobody") continue;
                // The first winner found for a seed stays in the map, and the others are measured
                // against it. A player who knows only "nobody" contradicts no one, since the
                // connection may have broken before the result came.
                const auto [known, isNew] = winners.emplace(fight.seed, fight.result);
                if (known->second != fight.result) town.Complain("a match has two winners");
            }
        for (const auto& each : friends) each->fights.clear();
    }

    /// Fails if a player is in a session that the other player has left.
    void ExpectNobodyWaitsAlone()
    {
        ClearWeather();
        // Outlasts the 10 and 35 seconds of GiveUpWaiting, so whoever still waits afterwards would
        // go on waiting.
        PassUntil([] { return false; }, 150.0);
        for (const auto& each : friends) {
            const LocalMpSessionService& session = each->session;
            if (session.State() == Idle || session.State() == Ended || session.State() == Hosting) continue;
            // An opponent counts as present only in the same session and neither Idle nor Ended.
            const bool isAlone = std::ranges::none_of(friends, [&](const auto& other) {
                return other != each && other->session.Info().SessionId == session.Info().SessionId &&
                       other->session.State() != Idle && other->session.State() != Ended;
            });
            // A player at the results may have no opponent any more, since players may stay there as long as they like.
            const bool isAtResults = session.State() == InMatch && session.MatchCompleted();
            // Being alone at the results is a fault only if the session still shows that the
            // opponent wants a rematch.
            if (isAlone && (!isAtResults || session.Remote().wantsRematch))
                town.Complain(each->Describe() + " and no other player is there");
        }
    }

    // Must follow ExpectNobodyWaitsAlone, which has cleared the weather, so that a failure here
    // can't be blamed on the connection.
    void ExpectTheyCanFight()
    {
        for (const auto& each : friends) {
            each->Leave();
            if (each->session.State() != Idle) town.Complain(each->Describe() + " though the player has left");
        }
        PassUntil([] { return false; }, 2.0);
        CompareResults();
        // Any of the three may host. The guest is the first friend, or the second one if the first
        // is the host, so the two are never the same.
        Friend &host = *friends[static_cast<size_t>(town.Draw(3))], &guest = *friends[0];
        Friend& visitor = &guest == &host ? *friends[1] : guest;
        ASSERT_TRUE(host.session.Host());
        visitor.Visit(host);
        // Plays both lobbies on each call: lets the visitor in, locks the characters and gets
        // ready, until both players know the result.
        const auto haveFought = [&] {
            if (const auto asked = host.session.JoinRequests(); !asked.empty())
                host.session.AcceptQueuedJoinRequest(asked.front().Id);
            host.session.AcceptJoinRequest();
            for (Friend* each : {&host, &visitor}) {
                const bool isInLobby = each->session.State() == Connected || each->session.State() == ReadyCheck;
                if (isInLobby && !each->session.Local().isCharacterLocked) each->session.SetCharacterLocked();
                if (isInLobby && !each->session.Local().isReady) each->session.SetReady(true);
            }
            return host.session.MatchCompleted() && visitor.session.MatchCompleted();
        };
        if (!PassUntil(haveFought, 120.0))
            town.Complain("two friends can't fight: " + host.Describe() + ", " + visitor.Describe());
        CompareResults();
        host.Leave();
        visitor.Leave();
        PassUntil([] { return false; }, 2.0);
    }

    // The order matters: the game and the friends use the town, so it is built first and destroyed
    // last.
    Town town;
    SessionGame game{town.air};
    std::vector<std::unique_ptr<Friend>> friends;
};

}

TEST_F(ThreeFriends, AlwaysComeToOneResultAndToTheNextMatch)
{
    const int steps = Asked("STEPS", 600);
    for (int step = 0; step < steps && !HasFailure(); ++step) {
        friends[static_cast<size_t>(town.Draw(3))]->Do(friends);
        if (town.Happens(0.05)) ChangeWeather();
        // Mostly 0 to 1.9 seconds pass between two actions, so that they overlap with unfinished
        // ones; one time in twenty 40 seconds let timeouts run out.
        PassUntil([] { return false; }, town.Happens(0.05) ? 40.0 : 0.1 * town.Draw(20));
        // The checks run after every hundredth step, thus six times in the default 600.
        if (step % 100 != 99) continue;
        ExpectNobodyWaitsAlone();
        ExpectTheyCanFight();
    }
}
