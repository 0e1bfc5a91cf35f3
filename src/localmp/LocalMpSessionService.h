// The session between two devices: its link, its state and the messages that pass.
#pragma once

#include "engine/base/Event.h"

#include <cstdint>
#include <vector>

// At rest: most of the states.
enum class LocalMpSessionState : int
{
    Idle = 0,
    InMatch = 7
};

enum class LocalMpRole : int
{
    Simulator, // runs the fight for both
    Presenter, // shows what the simulator sends
    Lockstep   // one of two who run the same fight
};

// At rest: sessions can't be opened.
class LocalMpSessionService
{
public:
    virtual ~LocalMpSessionService() = default;

    LocalMpSessionState State = LocalMpSessionState::Idle;
    LocalMpRole Role = LocalMpRole::Presenter;
    struct
    {
        bool IsHost = false;
    } Info;
    Event<const std::vector<uint8_t>&> OnLockstepTables; // a whole packet

    /// False when nothing was sent.
    virtual bool SendLockstepTables(const std::vector<uint8_t>& payload) { return false; }
    virtual void FlushLockstepTables() {}
    virtual bool LockstepTablesReliable() const { return true; }
    virtual bool LockstepTablesOnNearby() const { return false; }
};

class LocalMpSessionRuntime
{
public:
    static inline LocalMpSessionService* Current = nullptr;
};
