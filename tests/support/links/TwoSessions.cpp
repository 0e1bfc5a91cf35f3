/*
 * Drives two sessions, a host and a joiner, through the stages of a match on one simulated clock.
 * PassUntil is the only place where time passes: it ticks both sessions and then moves the air on
 * by one frame. Meet connects them and must come first; StartMatch then picks fighters and gets
 * both ready by itself.
 */
#include "support/links/TwoSessions.h"

#include <gtest/gtest.h>

static std::unique_ptr<ILocalTransport> Make(const TwoSessions::MakeLink& makeLink, MemoryAir& air)
{
    return makeLink ? makeLink(air) : std::make_unique<MemoryTransport>(air);
}

TwoSessions::TwoSessions(bool isLockstep, const MakeLink& makeLink, LocalMpHooks hostHooks)
    : host(Make(makeLink, air), std::move(hostHooks)), joiner(Make(makeLink, air)), game(air, isLockstep)
{}

bool TwoSessions::PassUntil(const std::function<bool()>& holds, double seconds)
{
    for (double end = air.now + seconds; air.now < end; air.now += frame) {
        if (holds()) return true;
        host.Tick(frame);
        joiner.Tick(frame);
    }
    // Checks once more, as the last frame's ticks may have fulfilled the condition after the
    // loop's last check.
    return holds();
}

void TwoSessions::Pass(double seconds)
{
    PassUntil([] { return false; }, seconds);
}

const DiscoveredPeer* TwoSessions::FoundHost() const
{
    // false on a real network, which may contain other hosts
    bool isAlone = host.Link().Kind() != LocalTransportKind::Wifi;
    for (const DiscoveredPeer& peer : joiner.DiscoveredPeers())
        if (isAlone || peer.SessionId == host.Info().SessionId) return &peer;
    return nullptr;
}

void TwoSessions::Meet()
{
    ASSERT_TRUE(host.Host());
    ASSERT_TRUE(joiner.BeginDiscover());
    ASSERT_TRUE(PassUntil([&] { return FoundHost() != nullptr; }));
    ASSERT_TRUE(joiner.JoinPeer(*FoundHost()));
    ASSERT_TRUE(PassUntil([&] { return joiner.State() == LocalMpSessionState::Connected; }))
        << joiner.Info().StatusMessage;
}

void TwoSessions::PickAndGetReady()
{
    for (LocalMpSessionService* session : {&host, &joiner}) session->SetCharacterLocked();
    // Each side has to hear of the other's choice before either gets ready.
    ASSERT_TRUE(PassUntil([&] { return host.Remote().isCharacterLocked && joiner.Remote().isCharacterLocked; }));
    for (LocalMpSessionService* session : {&host, &joiner}) session->SetReady(true);
}

void TwoSessions::StartMatch()
{
    // The handlers are connected before anyone is ready, since the match may start in any frame
    // after that. They stand in for the game by reporting the fight as loaded at once.
    std::vector<Connection> starts;
    for (LocalMpSessionService* session : {&host, &joiner})
        starts.push_back(session->OnStartMatch.Connect([session](const LocalMpProtocol::StartMatchPayload&) {
            session->NotifyMatchStarted();
            session->ReportLocalFightLoaded();
        }));
    PickAndGetReady();
    ASSERT_TRUE(PassUntil([&] { return host.BothFightLoaded() && joiner.BothFightLoaded(); }));
}
