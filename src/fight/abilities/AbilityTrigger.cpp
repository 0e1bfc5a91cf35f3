// Whether an ability begins when its event has happened, and what it does in each step while it runs.
#include "determinism/services/Det.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/controller/ControlsScript.h"
#include "fight/flow/TutorialManager.h"

#include <cmath>

namespace {

// replaces the drawn number if the ability must begin: lower than every probability
constexpr float everyTime = -1000.0f;
constexpr int mostInfections = 3;
constexpr int mostForcedTaunts = 1;

/// What the ability's modifiers say about its intervals, after each of which it grows or stuns the opponent. If several
/// modifiers set the same value, the last one counts.
struct Intervals
{
    float interval = 0.0f;
    float param = 0.0f;
    float stunSeconds = 0.0f;

    explicit Intervals(const AbilityBase& ability)
    {
        for (const AbilityModifier& modifier : ability.AbilityModifierList) {
            if (modifier.modifierType == eAbilityModifierTypes::NONE) continue;
            interval = modifier.ValueOf(eModifierAttribute::TICK_INTERVAL).value_or(interval);
            param = modifier.ValueOf(eModifierAttribute::PARAM_VALUE).value_or(param);
            stunSeconds = modifier.ValueOf(eModifierAttribute::DURATION_INTERVAL).value_or(stunSeconds);
        }
    }
};

/// Returns the timer by which intervals are counted, which is the one that lasts longest; null if the ability has no
/// time that runs out.
const AbilityTimer* TimerThatCounts(const AbilityBase& ability)
{
    const AbilityTimer* timer = ability.LatestActiveTimer();
    const bool counts = ability.m_duration > 0.0f && !ability.IsWithoutEnd() && timer && timer->m_duration > 0.0f;
    return counts ? timer : nullptr;
}

void RaiseParameter(AbilityBase& ability, const Intervals& of)
{
    const AbilityTimer* timer = TimerThatCounts(ability);
    if (!timer) return;
    const float elapsed = timer->m_duration - timer->m_Timer;
    if (elapsed < static_cast<float>(ability.m_IntervalMultipler) * of.interval) return;
    ++ability.m_IntervalMultipler;
    ability.m_AbilityParam1Lerped += of.param;
}

bool IsInSpecial(const ControlsScript& fighter) { return fighter.isCinematic || fighter.isInSpecialMode(); }

void StunEachInterval(AbilityBase& ability, const Intervals& of, float step)
{
    const AbilityTimer* timer = TimerThatCounts(ability);
    if (!timer) return;
    const float elapsed = timer->m_duration - timer->m_Timer;
    if (std::trunc((elapsed - step) / of.interval) >= std::trunc(elapsed / of.interval)) return;
    ControlsScript& opponent = ability.Opponent();
    if (IsInSpecial(ability.Owner()) || IsInSpecial(opponent) || ability.isDisabled) return;
    opponent.SetStunAfterDelay(of.stunSeconds);
    AbilityBase::OnOpponentStunned(ability.m_PlayerNum);
}

}

void AbilityBase::CheckForAbilityTrigger(int player)
{
    m_PlayerNum = player;
    if (TutorialManager::TutorialActive()) return;
    if (!DrawsToBegin()) {
        pityValue += m_probabilityLerped * pityValueMultiplier;
        return;
    }
    m_StartChildAbility |= m_bIsAdvanceAbility && !m_ParentAbility;
    if (IsResisted() || IsAtItsLimit()) return;
    if (!IsActive())
        StartAbility();
    else if (CanStack())
        ReStartAbility();
    pityValue = 0.0f;
}

bool AbilityBase::DrawsToBegin()
{
    // drawn even if the result doesn't matter, so that the sequence of random numbers stays the same
    float draw = Det::Rng().Range(0.0f, 100.0f);
    if (m_ConsumeStacks || m_eTriggerType == eAbilityTriggerType::STACKS) draw = everyTime;
    if (m_ParentAbility) return m_bIsAdvanceAbility && std::exchange(m_ParentAbility->m_StartChildAbility, false);
    return draw <= Probability() + pityValue;
}

bool AbilityBase::IsResisted() const
{
    if (isPowerAbility || m_Unstoppable) return false;
    return CharacterAbilities::didAbilityResist_Revamp(*Opponent().m_CharacterDetailsRef, m_eAbilityType, m_PlayerNum);
}

bool AbilityBase::IsAtItsLimit() const
{
    const CharacterDetails& character = *Owner().m_CharacterDetailsRef;
    if (m_eAbility == eCharacterAbility::INFECTION)
        return CountStacks(character, eAbilityCategoryType::INFECTION) > mostInfections;
    return m_eAbility == eCharacterAbility::TAUNT_MOVE &&
           CountStacks(character, eAbilityCategoryType::TAUNT_MOVE) > mostForcedTaunts;
}

bool AbilityBase::CanStack() const
{
    return m_eTriggerType != eAbilityTriggerType::LOW_HEALTH && m_eTriggerType != eAbilityTriggerType::FULL_ENERGY &&
           randomType == eCharacterAbility::NONE && !isPersistent && !isStolenAbility;
}

void AbilityBase::DoFixedUpdate()
{
    if (!m_IsActive) return;
    const float step = Det::Clock().FixedDeltaTime();
    StepTimers(step);
    if (!hasModifier()) return;

    const Intervals intervals(*this);
    if (intervals.interval > 0.0f && intervals.param > 0.0f) {
        RaiseParameter(*this, intervals);
        isParamIncreased = true;
    }
    if (intervals.interval > 0.0f && intervals.stunSeconds > 0.0f && m_eAbility == eCharacterAbility::STUN)
        StunEachInterval(*this, intervals, step);
    memory.Step(step);
}
