// The messages between two devices in a match.
#pragma once

#include "determinism/tables/TableLink.h"

class LocalMpProtocol
{
public:
    /// The first byte of a packet. At rest: all other messages.
    enum class MessageType : uint8_t
    {
        LockstepTables = TableLink::packetType,
    };
};
