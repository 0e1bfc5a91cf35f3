// The small value types that abilities consist of.
#include "engine/base/Fields.h"
#include "fight/abilities/AbilityDefinition.h"
#include "fight/abilities/AbilityTimer.h"
#include "fight/abilities/MoveTally.h"
#include "fight/kinds/eMoveType.h"

#include <cmath>

// The kind and the category must lie strictly between NONE and MAX, while a trigger may equal
// either bound. The floats are checked through their sum, because one NaN or infinity among them
// makes the whole sum not finite.
bool AbilityDefinition::IsValid() const
{
    return m_eAbility > eCharacterAbility::NONE && m_eAbility < eCharacterAbility::MAX &&
           m_eAbilityType > eAbilityCategoryType::NONE && m_eAbilityType < eAbilityCategoryType::MAX &&
           m_eTriggerType >= eAbilityTriggerType::NONE && m_eTriggerType <= eAbilityTriggerType::MAX &&
           std::isfinite(m_duration + m_durationMax + m_AbilityParam1 + m_AbilityParam1Max + m_AbilityParamPassive);
}

void AbilityDefinition::Describe(Fields& f)
{
    MEMBERS(f, m_eAbility, m_eAbilityType, m_duration, m_durationMax, m_AbilityParam1, m_AbilityParam1Max,
            m_AbilityParamPassive, m_AbilityPassivePersistent, m_IsResistAbility, m_probability, m_probabilityMax,
            m_eTriggerType, m_triggerOnOppSuccess);
}

// `startPart` is a fraction of the stack's duration, not a number of seconds. The pause itself
// begins later, in Step.
void AbilityTimer::SetCooldownParameters(float startPart, float seconds)
{
    CooldownStartTime = startPart;
    cooldownDuration = seconds;
    IsCooldownTriggered = true;
}

bool AbilityTimer::Step(float seconds)
{
    m_Timer -= seconds;
    // A stack that has run out returns before its pause is looked at.
    if (m_Timer <= 0.0f) return false;
    // With a duration of 10 and a start part of 0.4, the pause begins in the first step that
    // leaves 4 seconds or less.
    if (IsCooldownTriggered && !CooldownInProgress && m_Timer <= m_duration * CooldownStartTime) {
        CooldownInProgress = true;
        cooldownTimer = cooldownDuration;
    }
    // The step that begins the pause already counts towards it. Clearing both flags at the end
    // keeps the pause from beginning again, although the remaining time is still below its start.
    if (cooldownTimer > 0.0f && (cooldownTimer -= seconds) <= 0.0f) IsCooldownTriggered = CooldownInProgress = false;
    return true;
}

void AbilityTimer::Describe(Fields& f)
{
    MEMBERS(f, m_Timer, m_duration, IsCooldownTriggered, CooldownStartTime, cooldownDuration, cooldownTimer,
            CooldownInProgress);
}

// The pointer leads into this tally, so a caller can count through it, but only as long as the
// tally exists.
int* MoveTally::CounterOf(eMoveType type)
{
    switch (type) {
    case eMoveType::NONE:
        return &Any;
    case eMoveType::TAP:
        return &Tap;
    case eMoveType::SWIPE:
        return &Swipe;
    case eMoveType::CHARGE:
        return &Charge;
    case eMoveType::SPECIAL_MOVE:
        return &SP1;
    case eMoveType::SIGNATURE:
        return &SP2;
    case eMoveType::SUPER:
        return &SP3;
    case eMoveType::TAUNT:
        return &Taunt;
    default:
        return nullptr;
    }
}

void MoveTally::Describe(Fields& f) { MEMBERS(f, Tap, Swipe, Charge, SP1, SP2, SP3, Taunt, Any); }

// --- Counted moves

void MoveMemory::Step(float step)
{
    // The time only runs while hits are being counted, as the second condition isn't evaluated
    // otherwise.
    if (isAbilityModifierHitCountActive && (hitCountDuration -= step) <= 0.0f) ResetHitCounts();
    // One fighter is enough to end the phase. With a limit of 3 it ends once either side has made
    // a fourth move. A reset in the line above has already set both counts to 0 for this check.
    if (moves.Any > moveCountLimit || oppMoves.Any > moveCountLimit) isAbilityModifierNextXMovesActive = false;
}

void MoveMemory::ResetHitCounts()
{
    // Builds a new tally from the taps and swipes; the fields that aren't named become 0.
    const auto butStrikes = [](const MoveTally& tally) { return MoveTally{.Tap = tally.Tap, .Swipe = tally.Swipe}; };
    moves = oppMoves = {};
    hits = butStrikes(hits);
    oppHits = butStrikes(oppHits);
    hitCountDuration = 0.0f;
    m_HighLowBonusCount = 0;
    // The flags for the next moves and for the combo bonus, and the move limit, aren't touched
    // here.
    lastMoveWasAerial = m_ActivateHighFly_Bonus = isAbilityModifierHitCountActive = false;
}

void MoveMemory::Describe(Fields& f)
{
    MEMBERS(f, moves, hits, oppMoves, oppHits, isAbilityModifierHitCountActive, hitCountDuration,
            isAbilityModifierNextXMovesActive, moveCountLimit, lastMoveWasAerial, m_ActivateHighFly_Bonus,
            m_HighLowBonusCount, m_ActivateComboMoveBonus);
}
