// How far an alliance's events are: its feed tells all members once of each part. Whoever's game finds that nobody has
// told it yet does so, while a lock keeps the others from doing it, too.
#pragma once

#include "engine/base/Ref.h"

#include <set>
#include <string>

class EventPhases : public Tracked
{
public:
    /// Announces phases that have begun, each time that the feed has brought what is new.
    void Announce();

private:
    bool m_isAsking = false;
    std::set<std::string> m_known; // parts that somebody has told, by alliance
};
