/*
 * Names the members of the cooldown settings to a Fields object, which gets references to them and
 * can so fill them in place. The two config types pass their CoolDownCost members as whole
 * objects, whose own Describe then names the three values inside.
 */
#include "core/balancing/CoolDownVariables.h"

#include "engine/base/Fields.h"

void CoolDownCost::Describe(Fields& f) { MEMBERS(f, CooldownTime, CooldownCostType, CooldownCostAmountPerMinute); }

void PVP_CONFIG::Describe(Fields& f)
{
    MEMBERS(f, useCoolDownScaling, CoolDownTimeMin, CoolDownTimeMax, CoolDownXPMin, CoolDownXPMax, coolDownCost1Star,
            coolDownCost2Star, coolDownCost3Star, coolDownCost4Star, coolDownCostHero, coolDownCost5Star,
            coolDownCost6Star, coolDownCostRisingStar, coolDownCost7Star, SeasonPassCoolDownFactor);
}

// Lists its costs under names that begin with "alliance", so it can't share the list of
// PVP_CONFIG, although the first five names are the same.
void ALLIANCE_COOLDOWN_CONFIG::Describe(Fields& f)
{
    MEMBERS(f, useCoolDownScaling, CoolDownTimeMin, CoolDownTimeMax, CoolDownXPMin, CoolDownXPMax,
            allianceCoolDownCost1Star, allianceCoolDownCost2Star, allianceCoolDownCost3Star, allianceCoolDownCost4Star,
            allianceCoolDownCostHero, allianceCoolDownCost5Star, allianceCoolDownCost6Star,
            allianceCoolDownCostRisingStar, allianceCoolDownCost7Star);
}
