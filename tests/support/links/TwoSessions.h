// Two players of a local match within one test, each with their own session, over a link in memory.
//
//     TwoSessions two;
//     two.Meet();                  // both are in the lobby
//     two.StartMatch();            // and now in a match, its fight loaded
//     two.air.weather.lost = 0.2;
//     two.Pass(3.0);
#pragma once

#include "localmp/session/LocalMpSessionService.h"
#include "support/links/SessionGame.h"

struct TwoSessions
{
    using MakeLink = std::function<std::unique_ptr<ILocalTransport>(MemoryAir& air)>;
    /// From now on, the game's clock shows the time of `air`, the simulated radio. `makeLink` may create another kind
    /// of link than the usual one in memory.
    explicit TwoSessions(bool isLockstep = true, const MakeLink& makeLink = {}, LocalMpHooks hostHooks = {});

    static constexpr double frame = 0.02; // in seconds
    void Pass(double seconds);
    /// Lets time pass until the condition holds. Returns false if that takes too long.
    bool PassUntil(const std::function<bool()>& holds, double seconds = 5.0);
    /// The host as the joiner sees it; null until the joiner has found it.
    const DiscoveredPeer* FoundHost() const;
    void Meet();
    void PickAndGetReady();
    void StartMatch();

    MemoryAir air;
    LocalMpSessionService host, joiner;
    SessionGame game;
};
