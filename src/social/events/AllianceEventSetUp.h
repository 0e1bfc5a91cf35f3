// What belongs to an event because the player is in an alliance: his row among its members, and that he begins anew
// when he plays for another one.
#pragma once

#include "engine/base/Connections.h"

class EventData;

class AllianceEventSetUp
{
public:
    AllianceEventSetUp();

    /// Opens his row on the boards of members. It adds nothing to what he has there.
    static void SubmitZeroScore(const EventData& event);

private:
    /// He may have joined or left one.
    static void Follow();

    std::vector<Connection> m_listening;
};
