/*
 * Pairs a wrestler's counter for a material with the limit from the balancing data, which is read
 * anew on each call.
 */
#include "roster/stats/MaterialUse.h"

#include "core/balancing/GameVariables.h"
#include "roster/CharacterDetails.h"

MaterialUse MaterialUse::Of(const CharacterDetails& who, eItemCategory material)
{
    const CHAR_DATA& limits = GameVariables::Instance().CharData;
    switch (material) {
    case eItemCategory::OVERDRIVE_MATERIAL:
        return {who.GetAppliedODMats(), limits.MAX_OVERDRIVE_ITEM_COUNT};
    case eItemCategory::SKILL_MATERIAL_SMASH:
        return {who.m_iCountAppliedSmashSkill, limits.MAX_SMASH_SKILL_PER_CHAR};
    case eItemCategory::SKILL_MATERIAL_STEAL:
        return {who.m_iCountAppliedStealSkill, limits.MAX_STEAL_SKILL_PER_CHAR};
    case eItemCategory::FREE_AGENT:
        return {who.m_iCountAppliedFreeAgent, limits.MAX_FREE_AGENT_PER_CHAR};
    default:
        // Both counts stay 0, so UsesLeft returns 0 and UsedPart returns 1: such a material looks
        // used up.
        return {};
    }
}
