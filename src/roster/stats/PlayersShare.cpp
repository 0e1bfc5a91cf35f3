// What the player's talents add to the player's wrestlers.
#include "roster/stats/StatRow.h"
#include "roster/talents/TalentTreeManager.h"

void CharacterDetails::ApplyTalents(float& health, float& damage, float& critDamage, float& critPercent,
                                    float& blockPrevent)
{
    // The modifiers are parts of the values passed in: 0.1 turns 500 health into 550. The
    // variables are changed in place, so a second call with the same ones would add the talents
    // again.
    const TalentTreeManager& talents = TalentTreeManager::Current();
    health += health * talents.GetHealthModifierFromTalents();
    damage += damage * talents.GetAttackRateModifierFromTalents();
    critDamage += critDamage * talents.GetCritDamageModifierFromTalents();
    critPercent += critPercent * talents.GetCritRateModifierFromTalents();
    blockPrevent += blockPrevent * talents.GetBlockRateModifierFromTalents();
}
