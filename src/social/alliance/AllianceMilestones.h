// What an alliance earns together in an event: whoever crosses a limit tells it to the others, and each member's game
// puts the reward into his inbox, once.
#pragma once

#include "engine/base/Event.h"

#include <cstdint>
#include <string>
#include <vector>

class EventData;
struct RwdData;

class AllianceMilestones
{
public:
    AllianceMilestones();
    /// What an event sends to inboxes once it is over. In milliseconds since 1970; 0: for ever.
    static int64_t ClaimableUntil(const EventData& event);

private:
    static void Share(const EventData& event, const std::vector<RwdData>& reached);
    static void Claim();

    std::vector<Connection> m_listening;
};
