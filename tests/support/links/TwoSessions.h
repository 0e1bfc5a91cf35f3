// Two players of a local match in one test, each with his session, over a link in memory.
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
    /// The game's clock is theirs from now on. Another link may take the place of the one in memory.
    explicit TwoSessions(bool isLockstep = true, const MakeLink& makeLink = {}, LocalMpHooks hostHooks = {});

    static constexpr double frame = 0.02; // seconds
    void Pass(double seconds);
    /// Whether it came to hold in time.
    bool PassUntil(const std::function<bool()>& holds, double seconds = 5.0);
    /// As the joiner sees him; null until then.
    const DiscoveredPeer* FoundHost() const;
    void Meet();
    void PickAndGetReady();
    void StartMatch();

    MemoryAir air;
    LocalMpSessionService host, joiner;
    SessionGame game;
};
