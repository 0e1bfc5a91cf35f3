// What the player adds to his characters: copies and materials, boosts, talents, and the materials of a rank-up.
#include "roster/stats/StatRow.h"
#include "roster/talents/TalentTreeManager.h"

// At rest: all of these, until the player owns something.

void CharacterDetails::ApplyBoostsOnStat(float&, float&) const {}
bool CharacterDetails::IsRankUpConditionSatisfied() const { return true; }
void CharacterDetails::ConsumeRankupMaterial() {}

void CharacterDetails::ApplyTalents(float& health, float& damage, float& critDamage, float& critPercent,
                                    float& blockPrevent)
{
    const TalentTreeManager& talents = TalentTreeManager::Current();
    health += health * talents.GetHealthModifierFromTalents();
    damage += damage * talents.GetAttackRateModifierFromTalents();
    critDamage += critDamage * talents.GetCritDamageModifierFromTalents();
    critPercent += critPercent * talents.GetCritRateModifierFromTalents();
    blockPrevent += blockPrevent * talents.GetBlockRateModifierFromTalents();
}

void CharacterDetails::UpdateCurrentAndSlotHealthInRatio(float ratio)
{
    m_CurrentHealthFactor = ratio;
    m_CurrentHealth = m_Health * ratio;
}
