// Sends motion tables to the other device. The session between the two implements it.
#pragma once

#include "engine/base/Event.h"

#include <cstdint>
#include <vector>

class TableRoad
{
public:
    virtual ~TableRoad() = default;

    Event<const std::vector<uint8_t>&> OnLockstepTables; // raised for each received packet

    virtual bool IsHost() const = 0;
    /// Sends a packet to the other device. Returns false if nothing was sent.
    virtual bool SendLockstepTables(const std::vector<uint8_t>& payload) = 0;
    virtual void FlushLockstepTables() {}
    virtual bool LockstepTablesReliable() const { return true; }
    virtual bool LockstepTablesOnNearby() const { return false; }
};
