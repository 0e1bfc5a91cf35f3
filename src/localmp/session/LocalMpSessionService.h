// The session between two devices: its link, its state and the messages that pass.
#pragma once

#include "determinism/tables/TableRoad.h"
#include "localmp/session/LocalMpSessionInfo.h"
#include "localmp/session/LocalMpSessionState.h"

// At rest: sessions can't be opened.
class LocalMpSessionService : public TableRoad
{
public:
    LocalMpSessionState State = LocalMpSessionState::Idle;
    LocalMpRole Role = LocalMpRole::Presenter;
    LocalMpSessionInfo Info;

    bool IsHost() const override { return Info.IsHost; }
    bool SendLockstepTables(const std::vector<uint8_t>& payload) override { return false; }
};

class LocalMpSessionRuntime
{
public:
    static inline LocalMpSessionService* Current = nullptr;
};
