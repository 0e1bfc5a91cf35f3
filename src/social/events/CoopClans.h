// Some events bring together players who don't know each other: the league puts them into groups, and the players of a
// group get an alliance that is made for the event. Players who are in an alliance already play with that one.
#pragma once

#include "engine/base/Ref.h"

#include <cstdint>

class EventData;

class CoopClans : public Tracked
{
public:
    /// Called repeatedly: joins or creates the alliance of the player's group, and leaves it after the event.
    void Update();

private:
    void Join(const EventData& event);

    double m_nextTry = 0.0; // when a failed request is repeated, in real seconds since the start
};
