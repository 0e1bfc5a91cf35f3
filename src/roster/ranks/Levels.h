// The levels of a rank, and how experience leads through them. Wrestlers and team managers both use them.
#pragma once

#include <functional>
#include <vector>

class Fields;

struct CharacterLevel
{
    int m_id = 0; // number of the level, from 1 on
    int m_upgradeXp = 0;
    /// Where this level lies between the lowest and the highest values of a wrestler or manager, from 0 to 1.
    float m_InterpMultiplier = 0.0f;

    void Describe(Fields& f);
};

namespace Levels {

using List = std::vector<CharacterLevel>;

/// Raises `level` as far as the experience `xp` suffices, and leaves the rest in `xp`. At the last level, experience is
/// limited to what that level can take. `onLevel` is called for each new level.
void RaiseLevel(const List& levels, int& level, int& xp, const std::function<void()>& onLevel = {});
/// Whether more experience still has an effect at that level.
bool TakesXp(const List& levels, int level, int xp);
/// The experience that is missing until the end of `lastLevel`.
int NeededFrom(const List& levels, int level, int xp, int lastLevel);

}
