// What the player adds to his characters: copies and materials, boosts, talents, and the materials of a rank-up.
#include "roster/stats/StatRow.h"

// At rest: all of these, until the player owns something.

void CharacterDetails::SetOverDriveLevel(const COwnedCharacter*) {}
void CharacterDetails::ApplyBoostsOnStat(float&, float&) const {}
void CharacterDetails::ApplyTalents(float&, float&, float&, float&, float&) {}
bool CharacterDetails::IsRankUpConditionSatisfied() const { return true; }
void CharacterDetails::ConsumeRankupMaterial() {}

void CharacterDetails::UpdateCurrentAndSlotHealthInRatio(float ratio)
{
    m_CurrentHealthFactor = ratio;
    m_CurrentHealth = m_Health * ratio;
}
