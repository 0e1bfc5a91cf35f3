/*
 * Works out an ability's present strength from numbers that are kept apart: a current value each
 * for duration, probability and parameter, and the factors on them. The constructor fills the
 * current values from the definition, and the getters multiply anew at each call, so a changed
 * factor takes effect at once. Questions about remaining time go through LatestActiveTimer, those
 * about buffs and debuffs to the shared category table.
 */
#include "fight/abilities/AbilityBase.h"

#include "engine/base/Fields.h"
#include "fight/abilities/AbilityCategoryDetails.h"
#include "fight/kinds/eMyButton.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

AbilityBase::AbilityBase(const AbilityDefinition& definition)
    : AbilityDefinition(definition), m_probabilityCalc(m_probability), m_probabilityMaxCalc(m_probabilityMax),
      m_durationLerped(m_duration), m_probabilityLerped(m_probability), m_AbilityParam1Lerped(m_AbilityParam1)
{}

// Covers every number that Duration, Probability and Param1 multiply, so both abilities then give
// equal results; a new factor in those getters needs a line here too. Timers and m_IsActive stay
// untouched, so copying starts nothing.
void AbilityBase::CopyValuesFrom(const AbilityBase& other)
{
    m_durationLerped = other.m_durationLerped;
    m_probabilityLerped = other.m_probabilityLerped;
    m_AbilityParam1Lerped = other.m_AbilityParam1Lerped;
    enhance = other.enhance;
    synergy = other.synergy;
    m_durationModifer = other.m_durationModifer;
    powerCount = other.powerCount;
    m_raisedByTalents = other.m_raisedByTalents;
    m_saltInTheWound = other.m_saltInTheWound;
    isPassive = other.isPassive;
    m_bIsAdvanceAbility = other.m_bIsAdvanceAbility;
}

float AbilityBase::Duration() const
{
    return m_durationLerped * enhance.duration * synergy.duration * m_durationModifer;
}

float AbilityBase::Probability() const
{
    // Limits the enhancement's factor, not the result: a value of 0.5 with an enhancement of 400
    // and a synergy of 1.2 gives 0.5 * 100 * 1.2 = 60.
    constexpr float most = 100.0f;
    return m_probabilityLerped * std::min(enhance.probability, most) * synergy.probability;
}

float AbilityBase::Param1() const
{
    // powerCount is multiplied in without asking isPowerAbility, so it must stay 1 for abilities
    // that don't grow.
    return m_AbilityParam1Lerped * enhance.param * synergy.param * static_cast<float>(powerCount) * m_raisedByTalents *
           m_saltInTheWound;
}

float AbilityBase::RankPart() const
{
    const int highest = a_charRef ? a_charRef->MaxRank() : 0;
    // Also catches a missing character, for which highest is 0, so the next line can neither
    // divide by zero nor follow a null pointer. Rank 3 of 5 gives 0.6.
    if (highest < 1) return 0.0f;
    return std::clamp(static_cast<float>(a_charRef->m_currentRank) / static_cast<float>(highest), 0.0f, 1.0f);
}

const AbilityModifier* AbilityBase::FindModifier(eAbilityModifierTypes type) const
{
    const auto found = std::ranges::find(AbilityModifierList, type, &AbilityModifier::modifierType);
    return found == AbilityModifierList.end() ? nullptr : &*found;
}

bool AbilityBase::IsEnhanced() const
{
    return enhance.duration != 1.0f || enhance.probability != 1.0f || enhance.param != 1.0f;
}

bool AbilityBase::IsWithoutEnd() const
{
    return m_isEndlessAbility || (isPersistent && (m_IsDefaultPassiveAbility || isPowerAbility));
}

const AbilityTimer* AbilityBase::LatestActiveTimer() const
{
    // Among equal times the first wins, which is the oldest stack: 2, 5, 5 gives the second timer.
    const auto latest = std::ranges::max_element(m_ActiveTimers, {}, &AbilityTimer::m_Timer);
    return latest == m_ActiveTimers.end() ? nullptr : &*latest;
}

AbilityTimer* AbilityBase::LatestActiveTimer()
{
    // as_const picks the const overload; without it this function would call itself forever.
    return const_cast<AbilityTimer*>(std::as_const(*this).LatestActiveTimer());
}

float AbilityBase::Timer() const
{
    const AbilityTimer* timer = LatestActiveTimer();
    return timer ? timer->m_Timer : 0.0f;
}

float AbilityBase::TimerFactor() const
{
    if (IsWithoutEnd()) return 1.0f;
    const AbilityTimer* timer = LatestActiveTimer();
    // Measured against the timer's own m_duration, not Duration(), whose factors may have changed
    // since: 3 seconds left of 12 gives 0.25.
    return timer && timer->m_duration > 0.0f ? timer->m_Timer / timer->m_duration : 0.0f;
}

bool AbilityBase::IsPaused() const
{
    const AbilityTimer* timer = LatestActiveTimer();
    return timer && timer->CooldownInProgress;
}

bool AbilityBase::GetIsBuff(eAbilityCategoryType category)
{
    return AbilityCategoryDetails::Current().IsBuff(category);
}

bool AbilityBase::GetIsDeBuff(eAbilityCategoryType category)
{
    return AbilityCategoryDetails::Current().IsDebuff(category);
}

int AbilityBase::GetAbilityPlayer(eAbilityCategoryType category, int player)
{
    if (!GetIsDeBuff(category)) return player;
    // Reached for debuffs only: one from player 1 is shown at player 2, and the reverse.
    return player == 1 ? 2 : 1;
}

void AbilityFactors::Describe(Fields& f) { MEMBERS(f, duration, probability, param); }

void AbilityBase::Describe(Fields& f)
{
    // The definition's fields come first, then the ability's own; a new field has to be listed
    // here by hand.
    AbilityDefinition::Describe(f);
    MEMBERS(f, a_charRef, m_PlayerNum, AbilityName, m_bIsAdvanceAbility, m_isDynamicAbility, m_isManagerAbility,
            isPassive, m_IsDefaultPassiveAbility, isPowerAbility, isCharTypeTrigger, m_IsSigMoveAbility,
            m_SigMoveAbilityBtn, m_TriggerSigMoveStart, isStolenAbility, isStolenAbilityNotToRemove, forceRemove);
    MEMBERS(f, m_ParentAbility, m_StartChildAbility, m_StackType, m_StackCount, m_ConsumeStacks, m_TriggerAbilityCount,
            m_Unstoppable, pityValue, pityValueMultiplier, m_SigProbability, m_SigProbabilityMax, m_probabilityCalc,
            m_probabilityMaxCalc, TempMaxStackCount);
    MEMBERS(f, m_durationLerped, m_probabilityLerped, m_AbilityParam1Lerped, enhance, synergy, m_durationModifer,
            isDurationReductionTalentActive, durationBeforeTalentApplication, m_raisedByTalents,
            isSaltInTheWoundTalentActive, m_saltInTheWound);
    MEMBERS(f, m_IsActive, isDisabled, isRemoved, isPersistent, m_isEndlessAbility, m_ActiveTimers,
            m_eAbilityPowerTriggerType, m_eAbilityPowerSpecificTriggerType, powerCount, powerCountMax, powerParam,
            powerDuration, randomType, randomCategoryType, randomAbilityRef, randomAbilityStealRef, m_IsAbilityMasked);
    MEMBERS(f, AbilityModifierList, TempDamageHitCount, memory, repeatMoveCount, m_IntervalMultipler, isParamIncreased);
}
