// The levels of a rank, and how experience leads through them. Characters and team managers both climb such.
#pragma once

#include <functional>
#include <vector>

class Fields;

struct CharacterLevel
{
    int m_id = 0; // counts from 1
    int m_upgradeXp = 0;
    float m_InterpMultiplier = 0.0f; // where the level lies in the ranges of one's numbers, from 0 to 1

    void Describe(Fields& f);
};

namespace Levels {

using List = std::vector<CharacterLevel>;

/// Goes up as far as the experience reaches, and leaves the rest of it. The last level keeps what it takes. The
/// callback comes with each level.
void Climb(const List& levels, int& level, int& xp, const std::function<void()>& onLevel = {});
/// Whether experience still does something there.
bool TakesXp(const List& levels, int level, int xp);
/// From here to the end of that level.
int NeededFrom(const List& levels, int level, int xp, int lastLevel);

}
