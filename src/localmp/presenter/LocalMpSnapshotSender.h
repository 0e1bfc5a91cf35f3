// Used on the host's device, in a match that only the host computes: sends how the fight looks to the joiner, step by
// step.
#pragma once

#include "engine/base/Event.h"
#include "localmp/protocol/LocalMpSnapshot.h"

#include <map>

class AbilityBase;
class ControlsScript;
class LocalMpSessionService;

class LocalMpSnapshotSender
{
public:
    LocalMpSnapshotSender();
    /// Sends how the fight looks now. Called once a step, while both players may act.
    void Send(LocalMpSessionService& session);

    LocalMpFighterState ReadFighter(const ControlsScript& fighter) const;

private:
    bool HasJustFired(const AbilityBase& ability) const;

    static constexpr double RecentFireSeconds = 0.2;

    // when each ability began; it is remembered since some end within the same step
    std::map<const AbilityBase*, double> m_firedAt;
    Connection m_hears;
    uint32_t m_sequence = 0;
};
