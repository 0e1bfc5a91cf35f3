/*
 * Connects a hosting and a joining session through one simulated air and moves its clock by hand,
 * so no real time passes. PassUntil does all the waiting, and the other methods build on it: Meet
 * connects the two, then StartMatch has them pick, get ready and report their fights as loaded.
 * The constructor sets global switches and resolvers that the destructor resets, so two of these
 * objects must not overlap.
 */
#include "support/TwoSessions.h"

#include "localmp/session/LocalMpAccountGate.h"
#include "localmp/session/LocalMpQaSwitches.h"

#include <gtest/gtest.h>

TwoSessions::TwoSessions(bool isLockstep, LocalMpHooks hostHooks)
    : host(std::make_unique<MemoryTransport>(air), std::move(hostHooks)), joiner(std::make_unique<MemoryTransport>(air))
{
    LocalMpQaSwitches::Get() = {.LockstepFights = isLockstep};
    LocalMpAccountGate::ResolveAccount = [] { return "Ann"; };
    LocalMpSessionService::ResolveLocalFighter = [](bool isHost) {
        LocalMpProtocol::FighterSpec spec;
        // The sides differ in character and talents, so a spec that ends up on the wrong side can
        // be noticed.
        spec.character = isHost ? 2 : 6;
        spec.rarity = 0;
        spec.talents = isHost ? "1:200000" : "";
        return spec;
    };
}

TwoSessions::~TwoSessions()
{
    LocalMpQaSwitches::Get() = {};
    LocalMpAccountGate::ResolveAccount = nullptr;
    LocalMpSessionService::ResolveLocalFighter = nullptr;
}

bool TwoSessions::PassUntil(const std::function<bool()>& holds, double seconds)
{
    constexpr double frame = 0.02;
    for (double end = air.now + seconds; air.now < end; air.now += frame) {
        if (holds()) return true;
        host.Tick(frame);
        joiner.Tick(frame);
    }
    // Asks once more, because the last tick may have fulfilled the condition just as the time ran
    // out.
    return holds();
}

void TwoSessions::Pass(double seconds)
{
    PassUntil([] { return false; }, seconds);
}

void TwoSessions::Meet()
{
    ASSERT_TRUE(host.Host());
    ASSERT_TRUE(joiner.BeginDiscover());
    ASSERT_TRUE(PassUntil([&] { return !joiner.DiscoveredPeers().empty(); }));
    ASSERT_TRUE(joiner.JoinPeer(joiner.DiscoveredPeers().front()));
    ASSERT_TRUE(PassUntil([&] { return joiner.State() == LocalMpSessionState::Connected; }))
        << joiner.Info().StatusMessage;
}

void TwoSessions::PickAndGetReady()
{
    for (LocalMpSessionService* session : {&host, &joiner}) session->SetCharacterLocked();
    // Each side must have heard of the other's choice before either gets ready.
    ASSERT_TRUE(PassUntil([&] { return host.Remote().isCharacterLocked && joiner.Remote().isCharacterLocked; }));
    for (LocalMpSessionService* session : {&host, &joiner}) session->SetReady(true);
}

void TwoSessions::StartMatch()
{
    std::vector<Connection> starts;
    // Connected before anyone is ready, so that the start can't be missed.
    for (LocalMpSessionService* session : {&host, &joiner})
        starts.push_back(session->OnStartMatch.Connect([session](const LocalMpProtocol::StartMatchPayload&) {
            session->NotifyMatchStarted();
            session->ReportLocalFightLoaded();
        }));
    PickAndGetReady();
    ASSERT_TRUE(PassUntil([&] { return host.BothFightLoaded() && joiner.BothFightLoaded(); }));
}
