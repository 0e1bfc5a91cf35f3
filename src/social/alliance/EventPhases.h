// Announces the phases of an alliance's events in its feed, once for all members. The first game that finds a phase
// unannounced does it, while a lock keeps the others from doing the same.
#pragma once

#include "engine/base/Ref.h"

#include <set>
#include <string>

class EventPhases : public Tracked
{
public:
    /// Announces the phases that have begun. Called each time the alliance's feed has been read.
    void Announce();

private:
    bool m_isAsking = false;
    std::set<std::string> m_known; // phases that were already announced, with the ids of their alliances
};
