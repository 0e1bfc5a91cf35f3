/*
 * Applies experience to a wrestler by the rules in Levels, either to the real progress or to the
 * projected one. The real upgrade also brings the projection into line and recalculates the stats
 * if the level has risen.
 */
#include "roster/ranks/CharacterRank.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "items/kinds/eTierType.h"
#include "items/kinds/eTrainingTypes.h"
#include "roster/CharacterDetails.h"

#include <cmath>

bool CharacterRank::UpgradeLevel(CharacterDetails& character, int totalXP) const
{
    const int oldLevel = character.m_currentLevel;
    character.m_currentXp += totalXP;
    // The cost follows from all the experience given, including any surplus that the last level
    // then discards.
    character.m_LevelUpCost = static_cast<int>(
        std::floor(GameVariables::Instance().CharUpgradeData.LEVEL_UP_COST_FACTOR * static_cast<float>(totalXP)));
    // The delegate runs inside this call, before the stats are recalculated.
    Levels::RaiseLevel(*m_characterLeveList, character.m_currentLevel, character.m_currentXp,
                       m_CharacterLevelUpDelegate);
    character.m_projectedLevel = character.m_currentLevel;
    character.m_projectedXp = character.m_currentXp;
    const bool hasRisen = character.m_currentLevel > oldLevel;
    if (hasRisen) {
        character.CalculateCharStatsForCurrentRankLevel(true);
        character.CalculateProjectedCharStats(character.m_currentRank, character.m_projectedLevel);
    }
    // Also called if the level hasn't risen; both levels are then equal.
    CharacterDetails::OnLevelUpFromTo(character, oldLevel, character.m_currentLevel);
    return hasRisen;
}

void CharacterRank::ProjectedUpgradeLevel(CharacterDetails& character, int totalXP) const
{
    // Experience starts from the real value, but the level rises from m_projectedLevel, so the
    // caller must first reset that to the current level.
    character.m_projectedXp = character.m_currentXp + totalXP;
    Levels::RaiseLevel(*m_characterLeveList, character.m_projectedLevel, character.m_projectedXp);
    character.CalculateProjectedCharStats(character.m_projectedRank, character.m_projectedLevel);
}

bool CharacterRank::IsLevelUpAvailable(const CharacterDetails& character) const
{
    return Levels::TakesXp(*m_characterLeveList, character.m_currentLevel, character.m_currentXp);
}
bool CharacterRank::IsProjectedLevelUpAvailable(const CharacterDetails& character) const
{
    return Levels::TakesXp(*m_characterLeveList, character.m_projectedLevel, character.m_projectedXp);
}

void CharacterRankUp::Describe(Fields& f) { MEMBERS(f, m_tier, m_TrnType, m_quantity); }
