// The levels of a rank, and how experience leads through them. Wrestlers and team managers both use them.
#pragma once

#include <functional>
#include <vector>

class Fields;

struct CharacterLevel
{
    int m_id = 0; // counts from 1
    int m_upgradeXp = 0;
    /// Where the level lies between the lowest and the highest values of the numbers, from 0 to 1.
    float m_InterpMultiplier = 0.0f;

    void Describe(Fields& f);
};

namespace Levels {

using List = std::vector<CharacterLevel>;

/// Raises the level as far as the experience suffices, and leaves the rest of the experience. At the last level,
/// experience is limited to what that level can take. The callback is called for each level.
void Climb(const List& levels, int& level, int& xp, const std::function<void()>& onLevel = {});
/// Whether more experience still has an effect at that level.
bool TakesXp(const List& levels, int level, int xp);
/// The experience that is missing until the end of `lastLevel`.
int NeededFrom(const List& levels, int level, int xp, int lastLevel);

}
