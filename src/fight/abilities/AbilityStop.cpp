// How an ability ends and gives back what it has changed.
#include "fight/abilities/AdvanceAbility.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/AbilityEvents.h"
#include "fight/hands/IComputerOpponent.h"

#include <cmath>

namespace {

using Category = eAbilityCategoryType;
using Kind = eCharacterAbility;

/// Restores the ability's own probability after another ability has changed it.
void RestoreProbability(AbilityBase& ability)
{
    // The value is computed again from the ability's own data, since no old value was stored. A
    // signature move's ability lies between its two bounds by rank: with 20 and 40, a RankPart of
    // 0.5 gives 30.
    if (auto* advance = dynamic_cast<AdvanceAbility*>(&ability))
        advance->SetAdvanceProbabilities();
    else if (ability.m_IsSigMoveAbility)
        ability.m_probabilityLerped =
            std::lerp(ability.m_SigProbability, ability.m_SigProbabilityMax, ability.RankPart());
    else
        ability.SetProbabilities(ability.a_charRef->m_characterRarity);
}

}

void AbilityBase::StopAbility(bool forceEnd)
{
    // Sent while the ability still counts as active, and just for a forced end.
    if (m_IsActive && forceEnd) AbilityEvents::OnAbilityEndEvent(m_PlayerNum, this);
    // Has to come before m_IsActive is cleared. Both fighters must exist, because the changes are
    // given back to both sides.
    if (m_IsActive && m_PlayerNum != 0 && KRN::p1ControlsScript && KRN::p2ControlsScript) UndoChanges();
    // Stolen abilities leave the fighter after their end, except copies that are kept for another
    // start.
    forceRemove |= isStolenAbility && !isStolenAbilityNotToRemove;
    if (std::exchange(isParamIncreased, false)) resetModifierparam();
    TempDamageHitCount = m_IntervalMultipler = repeatMoveCount = 0;
    m_durationModifer = 1.0f;
    m_IsActive = false;
    m_ActiveTimers.clear();
    for (int player : {1, 2})
        if (IComputerOpponent* ai = IComputerOpponent::Of(player))
            ai->CancelAbilityMovePref(m_PlayerNum, m_eAbilityType);
    StopTalents();
    memory.ResetHitCounts();
    // Comes after m_IsActive is cleared, because the opponent's blocker may choose again from the
    // active abilities at this point.
    ResetDisabledAbilities();
    ResetBlockerAbilityParameters(true);
    ResetRandomVariables();
}

/// Gives back to both fighters what the ability has changed.
void AbilityBase::UndoChanges()
{
    // Pin rules touch both fighters, so both are reset, whoever owns the ability.
    if (IsPinRule())
        for (int player : {1, 2}) FighterOf(player).ResetPinAbilityVariables(m_eAbilityType);
    RestoreProbabilities();
    if (m_eAbilityType == Category::IDLE_AFTER_MOVE) Opponent().EndIdleMove();
    SetHealthRules(false);
    if (m_eAbilityType == Category::MAX_HEALTH) AbilityEvents::OnAbilityHealthDisableEvent(m_PlayerNum);
    BanMoves(false);
    Owner().m_healthManager->resetAbilityVariables(m_eAbilityType);
    Log(false);
}

void AbilityBase::RestoreProbabilities()
{
    // Skips the same category as RaiseOwnProbabilities, so what was raised is what gets restored.
    if (m_eAbility == Kind::PROB_ALL_MAX)
        for (const auto* list : {&a_charRef->m_MyCharAbilities, &a_charRef->m_MyCharAdvAbilities})
            for (const Ptr<AbilityBase>& ability : *list)
                if (ability->m_eAbilityType != Category::PROB_ALL_MAX) RestoreProbability(*ability);
    if (m_eAbility == Kind::OPP_ABILITY_PROB)
        for (const Ptr<AbilityBase>& ability : CharacterAbilities::GetAllAbilities(*Opponent().m_CharacterDetailsRef))
            if (ChangesProbabilityOf(*ability)) RestoreProbability(*ability);
}
