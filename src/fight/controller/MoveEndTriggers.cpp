// What a move's end settles for the abilities. A special that leads into a pin is settled when the pin has ended.
#include "fight/abilities/AbilityBase.h"
#include "fight/cards/Card.h"
#include "fight/combat/FrameLink.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/flow/FightBase.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/TutorialManager.h"
#include "fight/input/PanelGameInput.h"
#include "fight/moves/MoveInfo.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"
#include "roster/abilities/eAdvanceAbilityTriggerType.h"

namespace {

using Trigger = eAbilityTriggerType;
using Event = eAdvanceAbilityTriggerType;

constexpr int doubleReversal = 2; // turns in a row

/// For what the fighter has done; or, the other way round, for what was done to him.
void Fire(const ControlsScript& fighter, std::initializer_list<Trigger> triggers, bool isOthersSuccess = false)
{
    const ControlsScript& opponent = *fighter.opControlsScript;
    for (Trigger trigger : triggers)
        fighter.m_CharacterDetailsRef->CheckForAbilityTriggers(fighter.playerNum, trigger, isOthersSuccess);
    for (Trigger trigger : triggers)
        opponent.m_CharacterDetailsRef->CheckForAbilityTriggers(opponent.playerNum, trigger, !isOthersSuccess);
}

/// For sequences of deeds: the opponent's side hears it under another name.
// At rest: abilities that wait for them.
void Tell(const ControlsScript& fighter, Event done, Event suffered = Event::NONE) {}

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

void FireReversal(const ControlsScript& fighter, int turns)
{
    Fire(fighter, {Trigger::REVERSE_SUCCESS});
    Tell(fighter, Event::REVERSE, Event::OPP_REVERSE);
    if (turns >= doubleReversal) Tell(fighter, Event::DOUBLE_REVERSE);
}

// At rest: signature moves of single characters, what abilities count of moves, and talents.
void FireSuccess(ControlsScript& fighter, eCardTier tier)
{
    switch (tier) {
    case eCardTier::SP_CHARGE:
        fighter.AddToMoveTracker(eMoveType::CHARGE);
        Tell(fighter, Event::CHARGE_ATTACK);
        return Fire(fighter, {Trigger::CHARGE_SUCESS});
    case eCardTier::SP_SHARED:
        fighter.AddToMoveTracker(eMoveType::SPECIAL_MOVE);
        Tell(fighter, Event::SHARED_SP, Event::OPP_SHARED_SP);
        return Fire(fighter, {Trigger::SHARED_SP_SUCCESS, Trigger::SPECIAL_SUCCESS});
    case eCardTier::SP_SIGNATURE:
        fighter.AddToMoveTracker(eMoveType::SIGNATURE);
        Tell(fighter, Event::SIGNATURE_SUCCESS, Event::OPP_SIGNATURE_SUCCESS);
        return Fire(fighter, {Trigger::SIGNATURE_SUCCESS, Trigger::SPECIAL_SUCCESS});
    case eCardTier::SP_SUPER:
        fighter.AddToMoveTracker(eMoveType::SUPER);
        Tell(fighter, Event::SUPER_SIGNATURE_SUCCESS, Event::OPP_SUPER_SIGNATURE_SUCCESS);
        return Fire(fighter, {Trigger::SUPER_SUCCESS});
    default:
        return;
    }
}

void SettleStrike(ControlsScript& fighter, const Card& card)
{
    const ControlsScript& opponent = *fighter.opControlsScript;
    const bool isTap = card.m_type == eMoveType::TAP;
    if ((!isTap && card.m_type != eMoveType::SWIPE) || opponent.isBlocking) return;
    ForgetReversals(fighter);
    Fire(fighter, {Trigger::TAP_SWIPE_SUCCESS, Trigger::ALL});
    if (opponent.currentHit)
        Tell(fighter, isTap ? Event::TAP : Event::SWIPE, isTap ? Event::OPP_TAP : Event::OPP_SWIPE);
    fighter.PlayAbilityVFXAtTrigger(isTap ? Trigger::TAP_SUCCESS : Trigger::SWIPE_SUCCESS, fighter.playerNum);
}

void SettleSpecial(ControlsScript& fighter, const Card& card)
{
    const bool hasTurnedRound = fighter.bHasReversed && !fighter.opControlsScript->bHasReversed;
    const int turns = fighter.m_iContReversalCount;
    ForgetReversals(fighter);
    if (card.m_isMatchSpecificMove == eMatchType::EVENT_A || card.m_isMatchSpecificMove == eMatchType::EVENT_B) return;
    if (hasTurnedRound) {
        FireReversal(fighter, turns);
    } else if (card.m_isSubmission) {
        Fire(fighter, {Trigger::SUBMISSION_SUCCESS});
        Tell(fighter, Event::SUBMISSION_SUCCESS, Event::OPP_SUBMISSION_SUCCESS);
    }
    FireSuccess(fighter, card.m_specialTier);
    if (card.m_isModifierActive || card.m_isWeaponMove) {
        Fire(fighter, {Trigger::NODQ_SUCCESS});
        Tell(fighter, Event::NODQ_SUCCESS, Event::OPP_NODQ_SUCCESS);
    }
    fighter.m_CharacterDetailsRef->CheckForAbilityTriggers(fighter.playerNum, Trigger::ALL_SP_SUCCESS);
    Fire(fighter, {Trigger::ALL});
    FireHeld(fighter);
    if (PanelGameInput* panel = fighter.playerNum == 2 ? LevelManager::InputHandler() : nullptr)
        panel->EnableInputAll();
}

void SettleBrokenPin(const ControlsScript& fighter)
{
    Fire(fighter, {Trigger::PIN_BREAK}, true);
    Tell(*fighter.opControlsScript, Event::PIN_BREAK, Event::OPP_PIN_BREAK);
}

/// Its end leaves the fight as it was: another move follows that belongs to it.
bool GoesOn(const MoveInfo& move)
{
    return move.m_reversalType == eReversalResult::LOOP || move.m_reversalType == eReversalResult::INIT_1 ||
           move.m_reversalType == eReversalResult::INIT_2 || move.m_reversalType == eReversalResult::REACTION_REVERSE;
}

/// Nobody falls for lack of health where people have to give up.
bool IsByHealth()
{
    const FightBase* fight = GameManager::CurrentFight();
    return !TutorialManager::TutorialActive() && !(fight && fight->m_matchType == eMatchType::SUBMISSION);
}

bool IsTagFight()
{
    const FightBase* fight = GameManager::CurrentFight();
    return fight && FightBase::GetFightTagAny(fight->m_fightType);
}

}

void ControlsScript::CheckForAbilityTriggersAtMoveEnd()
{
    if (!currentMove || !m_currentCard) return;
    const MoveInfo& move = *currentMove;
    const bool isBroken = move.m_isPinType && move.m_reversalType == eReversalResult::COUNTER;
    const bool isDone = move.m_reversalType == eReversalResult::SUCCESS && !CurrentMoveContainsActiveChainForPin();
    if (move.m_reversalType == eReversalResult::BASIC) SettleStrike(*this, *m_currentCard);
    if (isBroken && !m_currentCard->m_loopDamageMove) SettleBrokenPin(*this);
    if (isBroken || isDone) SettleSpecial(*this, *m_currentCard);
}

/// The opponent has lost his last health: a partner comes in for him, or what he can do then begins.
void ControlsScript::CheckForAutoTagAbilityTrigger()
{
    ControlsScript& fallen = *opControlsScript;
    if (!currentMove || GoesOn(*currentMove) || isBlocking || !IsByHealth() || fallen.isInSpecialMoveFlow ||
        fallen.isInSpecialMode() || IsInTagTransitionTandemSuccess(*currentMove))
        return;
    if (!std::exchange(fallen.m_eSavedTriggerForZeroHealth, false)) return;
    const Ptr<AbilityBase> help =
        fallen.m_CharacterDetailsRef->GetRunningAbilityByCategory(eAbilityCategoryType::AUTO_TAG);
    if (!help || !help->IsActive())
        fallen.m_CharacterDetailsRef->CheckForAbilityTriggers(fallen.playerNum, Trigger::ZERO_HEALTH);
    else if (IsTagFight())
        fallen.AutoTag();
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
