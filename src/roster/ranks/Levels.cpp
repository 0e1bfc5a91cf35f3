/*
 * Moves experience through a table in which m_upgradeXp is the price of leaving a level. Levels
 * outside the table cost nothing.
 */
#include "roster/ranks/Levels.h"

#include "engine/base/Fields.h"

static int NeededAt(const Levels::List& levels, int level)
{
    return level >= 0 && level < static_cast<int>(levels.size()) ? levels[static_cast<size_t>(level)].m_upgradeXp : 0;
}

void Levels::RaiseLevel(const List& levels, int& level, int& xp, const std::function<void()>& onLevel)
{
    const int last = static_cast<int>(levels.size()) - 1;
    // With prices 100, 150 and 0, 300 experience at level 0 leaves 200 at level 1 and 50 at level
    // 2, where the limit makes it 0.
    while (level < last && xp >= NeededAt(levels, level)) {
        xp -= NeededAt(levels, level++);
        if (onLevel) onLevel();
    }
    if (level == last) xp = std::min(xp, NeededAt(levels, last));
}

bool Levels::TakesXp(const List& levels, int level, int xp)
{
    return level + 1 < static_cast<int>(levels.size()) || xp < NeededAt(levels, level);
}

int Levels::NeededFrom(const List& levels, int level, int xp, int lastLevel)
{
    if (lastLevel < level) return 0;
    // Negative if the wrestler already has more than enough.
    int needed = -xp;
    for (int i = level; i <= lastLevel; ++i) needed += NeededAt(levels, i);
    return needed;
}

void CharacterLevel::Describe(Fields& f) { MEMBERS(f, m_id, m_upgradeXp, m_InterpMultiplier); }
