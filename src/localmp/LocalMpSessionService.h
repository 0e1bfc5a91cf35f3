// The session between two devices: its link, its state and the messages that pass.
#pragma once

#include "determinism/tables/TableRoad.h"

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
class LocalMpSessionService : public TableRoad
{
public:
    LocalMpSessionState State = LocalMpSessionState::Idle;
    LocalMpRole Role = LocalMpRole::Presenter;
    struct
    {
        bool IsHost = false;
    } Info;

    bool IsHost() const override { return Info.IsHost; }
    bool SendLockstepTables(const std::vector<uint8_t>& payload) override { return false; }
};

class LocalMpSessionRuntime
{
public:
    static inline LocalMpSessionService* Current = nullptr;
};
