#include "roster/ranks/CharacterRank.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "items/kinds/eTierType.h"
#include "items/kinds/eTrainingTypes.h"
#include "roster/CharacterDetails.h"

#include <cmath>

namespace {

/// Goes up through the levels as far as the experience reaches, and leaves the rest of it. The last level keeps what it
/// takes. The callback comes with each level.
void Climb(const CharacterRank::Levels& levels, int& level, int& xp, auto onLevel)
{
    while (level >= 0 && level < static_cast<int>(levels.size())) {
        const int needed = levels[static_cast<size_t>(level)].m_upgradeXp;
        if (xp < needed) return;
        if (level + 1 == static_cast<int>(levels.size())) {
            xp = needed;
            return;
        }
        xp -= needed;
        ++level;
        onLevel();
    }
}

int NeededAt(const CharacterRank::Levels& levels, int level)
{
    return level >= 0 && level < static_cast<int>(levels.size()) ? levels[static_cast<size_t>(level)].m_upgradeXp : 0;
}

bool TakesXp(const CharacterRank& rank, int level, int xp)
{
    return level < rank.MaxLevel() || xp < NeededAt(rank.GetLevelList(), level);
}

float PartOf(const CharacterRank::Levels& levels, int level, int xp)
{
    const int needed = NeededAt(levels, level);
    return needed > 0 ? static_cast<float>(xp) / static_cast<float>(needed) : 1.0f;
}

}

bool CharacterRank::UpgradeLevel(CharacterDetails& character, int totalXP) const
{
    const int oldLevel = character.m_currentLevel;
    character.m_currentXp += totalXP;
    character.m_LevelUpCost = static_cast<int>(
        std::floor(GameVariables::Instance().CharUpgradeData.LEVEL_UP_COST_FACTOR * static_cast<float>(totalXP)));
    Climb(*m_characterLeveList, character.m_currentLevel, character.m_currentXp, [&] {
        if (m_CharacterLevelUpDelegate) m_CharacterLevelUpDelegate();
    });
    character.m_projectedLevel = character.m_currentLevel;
    character.m_projectedXp = character.m_currentXp;
    const bool hasRisen = character.m_currentLevel > oldLevel;
    if (hasRisen) {
        character.CalculateCharStatsForCurrentRankLevel(true);
        character.CalculateProjectedCharStats(character.m_currentRank, character.m_projectedLevel);
    }
    CharacterDetails::OnLevelUpFromTo(character, oldLevel, character.m_currentLevel);
    return hasRisen;
}

void CharacterRank::ProjectedUpgradeLevel(CharacterDetails& character, int totalXP) const
{
    character.m_projectedXp = character.m_currentXp + totalXP;
    Climb(*m_characterLeveList, character.m_projectedLevel, character.m_projectedXp, [] {});
    character.CalculateProjectedCharStats(character.m_projectedRank, character.m_projectedLevel);
}

bool CharacterRank::IsLevelUpAvailable(const CharacterDetails& character) const
{
    return TakesXp(*this, character.m_currentLevel, character.m_currentXp);
}
bool CharacterRank::IsProjectedLevelUpAvailable(const CharacterDetails& character) const
{
    return TakesXp(*this, character.m_projectedLevel, character.m_projectedXp);
}

float CharacterRank::GetUpgradeLevelXpRatio(const CharacterDetails& character) const
{
    return PartOf(*m_characterLeveList, character.m_currentLevel, character.m_currentXp);
}
float CharacterRank::GetProjectedUpgradeLevelXpRatio(const CharacterDetails& character) const
{
    return PartOf(*m_characterLeveList, character.m_projectedLevel, character.m_projectedXp);
}

void CharacterLevel::Describe(Fields& f) { MEMBERS(f, m_id, m_upgradeXp, m_InterpMultiplier); }
void CharacterRankUp::Describe(Fields& f) { MEMBERS(f, m_tier, m_TrnType, m_quantity); }
