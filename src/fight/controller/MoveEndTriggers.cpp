// What a move's end settles for the abilities. A special that leads into a pin is settled when the pin has ended.
#include "fight/cards/Card.h"
#include "fight/combat/FrameLink.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/moves/MoveInfo.h"
#include "roster/CharacterDetails.h"
#include "roster/abilities/eAbilityTriggerType.h"

namespace {

using Trigger = eAbilityTriggerType;

/// For what the fighter has done; or, the other way round, for what was done to him.
void Fire(const ControlsScript& fighter, std::initializer_list<Trigger> triggers, bool isOthersSuccess = false)
{
    const ControlsScript& opponent = *fighter.opControlsScript;
    for (Trigger trigger : triggers)
        fighter.m_CharacterDetailsRef->CheckForAbilityTriggers(fighter.playerNum, trigger, isOthersSuccess);
    for (Trigger trigger : triggers)
        opponent.m_CharacterDetailsRef->CheckForAbilityTriggers(opponent.playerNum, trigger, !isOthersSuccess);
}

void ForgetReversals(ControlsScript& fighter)
{
    for (ControlsScript* each : {&fighter, fighter.opControlsScript.Get()}) {
        each->m_iContReversalCount = 0;
        each->bHasReversed = false;
    }
}

/// What has waited for the special's end.
void FireHeld(ControlsScript& fighter)
{
    if (std::exchange(fighter.m_eSavedTriggerForCombo, false))
        Fire(fighter, {Trigger::COMBO_NUMBER, Trigger::COMBO_NUMBER_FIVE});
    if (std::exchange(fighter.m_eSavedTriggerForHit, false)) Fire(fighter, {Trigger::HIT_SUCCESS});
    if (std::exchange(fighter.m_eSavedTriggerForHealth, false)) Fire(fighter, {Trigger::LOW_HEALTH}, true);
    if (std::exchange(fighter.m_eSavedTriggerForBigDamage, false)) Fire(fighter, {Trigger::BIG_DAMAGE});
}

void FireSuccess(ControlsScript& fighter, eCardTier tier)
{
    switch (tier) {
    case eCardTier::SP_CHARGE:
        fighter.AddToMoveTracker(eMoveType::CHARGE);
        return Fire(fighter, {Trigger::CHARGE_SUCESS});
    case eCardTier::SP_SHARED:
        fighter.AddToMoveTracker(eMoveType::SPECIAL_MOVE);
        return Fire(fighter, {Trigger::SHARED_SP_SUCCESS, Trigger::SPECIAL_SUCCESS});
    case eCardTier::SP_SIGNATURE:
        fighter.AddToMoveTracker(eMoveType::SIGNATURE);
        return Fire(fighter, {Trigger::SIGNATURE_SUCCESS, Trigger::SPECIAL_SUCCESS});
    case eCardTier::SP_SUPER:
        fighter.AddToMoveTracker(eMoveType::SUPER);
        return Fire(fighter, {Trigger::SUPER_SUCCESS});
    default:
        return;
    }
}

void SettleStrike(ControlsScript& fighter, const Card& card)
{
    if ((card.m_type != eMoveType::TAP && card.m_type != eMoveType::SWIPE) || fighter.opControlsScript->isBlocking)
        return;
    ForgetReversals(fighter);
    Fire(fighter, {Trigger::TAP_SWIPE_SUCCESS, Trigger::ALL});
}

void SettleSpecial(ControlsScript& fighter, const Card& card)
{
    const bool hasTurnedRound = fighter.bHasReversed && !fighter.opControlsScript->bHasReversed;
    ForgetReversals(fighter);
    if (card.m_isMatchSpecificMove == eMatchType::EVENT_A || card.m_isMatchSpecificMove == eMatchType::EVENT_B) return;
    if (hasTurnedRound) Fire(fighter, {Trigger::REVERSE_SUCCESS});
    if (card.m_isSubmission && !hasTurnedRound) Fire(fighter, {Trigger::SUBMISSION_SUCCESS});
    FireSuccess(fighter, card.m_specialTier);
    if (card.m_isModifierActive || card.m_isWeaponMove) Fire(fighter, {Trigger::NODQ_SUCCESS});
    Fire(fighter, {Trigger::ALL});
    FireHeld(fighter);
}

}

// At rest: signature moves of single characters, sequences of moves, and talents.
void ControlsScript::CheckForAbilityTriggersAtMoveEnd()
{
    if (!currentMove || !m_currentCard) return;
    const MoveInfo& move = *currentMove;
    const bool isBroken = move.m_isPinType && move.m_reversalType == eReversalResult::COUNTER;
    const bool isDone = move.m_reversalType == eReversalResult::SUCCESS && !CurrentMoveContainsActiveChainForPin();
    if (move.m_reversalType == eReversalResult::BASIC) SettleStrike(*this, *m_currentCard);
    if (isBroken && !m_currentCard->m_loopDamageMove) Fire(*this, {Trigger::PIN_BREAK}, true);
    if (isBroken || isDone) SettleSpecial(*this, *m_currentCard);
}

/// The opponent has lost his last health.
void ControlsScript::CheckForAutoTagAbilityTrigger()
{
    ControlsScript& fallen = *opControlsScript;
    const eReversalResult role = currentMove ? currentMove->m_reversalType : eReversalResult::LOOP;
    const bool goesOn = role == eReversalResult::LOOP || role == eReversalResult::INIT_1 ||
                        role == eReversalResult::INIT_2 || role == eReversalResult::REACTION_REVERSE;
    if (goesOn || isBlocking || fallen.isInSpecialMoveFlow || fallen.isInSpecialMode()) return;
    // At rest: a partner who comes in by himself.
    if (std::exchange(fallen.m_eSavedTriggerForZeroHealth, false))
        fallen.m_CharacterDetailsRef->CheckForAbilityTriggers(fallen.playerNum, Trigger::ZERO_HEALTH);
}

bool ControlsScript::CurrentMoveContainsActiveChainForPin() const
{
    if (!currentMove || currentMove->frameLinks.empty()) return false;
    const auto& next = currentMove->frameLinks.front()->linkableMoves;
    return !next.empty() && next.front() && next.front()->m_isPinType;
}

bool ControlsScript::IsInTagTransitionTandemInit1(const MoveInfo& move, const Ptr<Card>& card) const
{
    return move.m_reversalType == eReversalResult::INIT_1 && IsTagTransitionCard(card);
}

void ControlsScript::ResetMirrorsOnAnimEnd()
{
    SetMirror(playerNum == 1 ? -1 : 1);
    if (KRN::config->characterRotationOptions.autoMirror) ForceMirror(playerNum != 1);
}
