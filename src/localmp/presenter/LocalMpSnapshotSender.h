// On the host of a match that only his device computes: tells the joiner's how the fight looks, step by step.
#pragma once

#include "localmp/protocol/LocalMpSnapshot.h"

class ControlsScript;
class LocalMpSessionService;

class LocalMpSnapshotSender
{
public:
    /// Once a step, while both may act.
    void Send(LocalMpSessionService& session);

    static LocalMpFighterState ReadFighter(const ControlsScript& fighter);

private:
    uint32_t m_sequence = 0;
};
