// Some events bring players together who don't know each other: a league puts them into groups, and those of one group
// play as an alliance that is made for it. Nobody who has an alliance of his own loses it: he plays with that.
#pragma once

#include "engine/base/Ref.h"

#include <cstdint>

class EventData;
class QV_Clan;

class CoopClans : public Tracked
{
public:
    /// Again and again: he joins his group's, or makes it, and leaves it once the event is over.
    void Update();
    static bool IsOne(const QV_Clan& clan);

private:
    void Join(const EventData& event);

    double m_nextTry = 0.0; // in real seconds since the start
};
