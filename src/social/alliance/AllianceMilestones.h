// What an alliance earns together in an event: whoever crosses a limit tells it to the others, and each member's game
// puts the reward into his inbox, once.
#pragma once

#include "engine/base/Event.h"

#include <string>
#include <vector>

class EventData;
struct RwdData;

class AllianceMilestones
{
public:
    AllianceMilestones();

private:
    static void Share(const EventData& event, const std::vector<RwdData>& reached);
    static void Claim();

    std::vector<Connection> m_listening;
};
