// Reports a move's end to the abilities. A special that leads into a pin is reported when the pin has ended. For tasks
// and events, a special that wins the match counts in the step that decides it.
#include "core/helpers/StringIdentifier.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/Talents.h"
#include "fight/abilities/assist/AssistAbilityManager.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Card.h"
#include "fight/combat/FrameLink.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/TutorialManager.h"
#include "fight/moves/MoveInfo.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

namespace {

using Trigger = eAbilityTriggerType;

/// Fires triggers for an action of the fighter; with `isOthersSuccess` for an action of the opponent.
void Fire(const ControlsScript& fighter, std::initializer_list<Trigger> triggers, bool isOthersSuccess = false)
{
    const ControlsScript& opponent = *fighter.opControlsScript;
    for (Trigger trigger : triggers)
        CharacterAbilities::CheckForAbilityTriggers(*fighter.m_CharacterDetailsRef, fighter.playerNum, trigger,
                                                    isOthersSuccess);
    for (Trigger trigger : triggers)
        CharacterAbilities::CheckForAbilityTriggers(*opponent.m_CharacterDetailsRef, opponent.playerNum, trigger,
                                                    !isOthersSuccess);
}

void ForgetReversals(ControlsScript& fighter)
{
    for (ControlsScript* each : {&fighter, fighter.opControlsScript.Get()}) {
        each->special.m_iContReversalCount = 0;
        each->special.bHasReversed = false;
    }
}

/// Fires the triggers that were held back until the special's end.
void FireSavedTriggers(ControlsScript& fighter)
{
    if (std::exchange(fighter.held.m_eSavedTriggerForCombo, false))
        Fire(fighter, {Trigger::COMBO_NUMBER, Trigger::COMBO_NUMBER_FIVE});
    if (std::exchange(fighter.held.m_eSavedTriggerForHit, false)) Fire(fighter, {Trigger::HIT_SUCCESS});
    if (std::exchange(fighter.held.m_eSavedTriggerForHealth, false)) Fire(fighter, {Trigger::LOW_HEALTH}, true);
    if (std::exchange(fighter.held.m_eSavedTriggerForBigDamage, false)) Fire(fighter, {Trigger::BIG_DAMAGE});
}

/// Counts the move for abilities that grow with moves.
void CountMove(ControlsScript& fighter, eMoveType move)
{
    CharacterAbilities::updateActiveModifierMoveCount(move, fighter.playerNum);
    CharacterAbilities::updateNextMoveCount(fighter.playerNum);
}

void CountSpecial(ControlsScript& fighter, eMoveType move)
{
    fighter.AddToMoveTracker(move);
    CountMove(fighter, move);
    CharacterAbilities::UpdateComboMoveBonusStatus(move, fighter.playerNum);
    fighter.CountRepeatedMove(move);
}

/// Starts those of the fighter's abilities that this signature triggers.
void FireSignature(const ControlsScript& fighter, eMyButton move)
{
    CharacterAbilities::CheckSignatureMoveAbilityTrigger(*fighter.m_CharacterDetailsRef, fighter.playerNum, move, false,
                                                         false, -1.0f);
}

/// Gives energy for an attack that wasn't blocked, if the player has the talent for it.
void GainEnergyByTalent(ControlsScript& fighter)
{
    constexpr float seconds = 1.0f;
    Talents::GainEnergy(fighter, eTalentType::UNBLOCKED_ATTACKS_GRANT_MORE_ENERGY, seconds,
                        eTalentNotification::TALENT_UNBLOCKABLE_ENERGY_GAIN);
}

void FireSuccess(ControlsScript& fighter, const Card& card)
{
    CharacterAbilities::UpdateHighLowStatus(fighter.playerNum);
    switch (card.m_specialTier) {
    case eCardTier::SP_CHARGE:
        Fire(fighter, {Trigger::CHARGE_SUCESS});
        return CountSpecial(fighter, eMoveType::CHARGE);
    case eCardTier::SP_SHARED:
        Fire(fighter, {Trigger::SHARED_SP_SUCCESS, Trigger::SPECIAL_SUCCESS});
        return CountSpecial(fighter, eMoveType::SPECIAL_MOVE);
    case eCardTier::SP_SIGNATURE:
        Fire(fighter, {Trigger::SIGNATURE_SUCCESS, Trigger::SPECIAL_SUCCESS});
        FireSignature(fighter, card.m_myButton);
        return CountSpecial(fighter, eMoveType::SIGNATURE);
    case eCardTier::SP_SUPER:
        Fire(fighter, {Trigger::SUPER_SUCCESS});
        FireSignature(fighter, card.m_myButton);
        return CountSpecial(fighter, eMoveType::SUPER);
    default:
        return;
    }
}

bool HasReversedOpponent(const ControlsScript& fighter)
{
    return fighter.special.bHasReversed && !fighter.opControlsScript->special.bHasReversed;
}

void ReportSpecialDone(const ControlsScript& fighter, const Card& card, bool hasTurnedRound)
{
    if (fighter.playerNum == KRN::localPlayer && card.m_specialTier >= eCardTier::SP_CHARGE)
        ControlsScript::OnSpecialDone(*fighter.m_CharacterDetailsRef, card.m_specialTier, hasTurnedRound);
}

/// Fires the trigger "bloodlust" once for each of the fighter's running abilities that drain the opponent's health.
void FireBloodlust(const ControlsScript& fighter)
{
    CharacterDetails::Abilities drains;
    for (eAbilityCategoryType kind : {eAbilityCategoryType::HEALTH_BLEED, eAbilityCategoryType::HEALTH_STEAL}) {
        CharacterAbilities::GetAbilitiesByCategory_Revamp(*fighter.m_CharacterDetailsRef, kind, drains, true);
        for (size_t i = std::ranges::count_if(drains, [](const auto& each) { return each->IsActive(); }); i > 0; --i)
            CharacterAbilities::CheckForAbilityTriggers(*fighter.m_CharacterDetailsRef, fighter.playerNum,
                                                        Trigger::BLOODLUST);
    }
}

void FinishStrike(ControlsScript& fighter, const Card& card)
{
    const bool isTap = card.m_type == eMoveType::TAP;
    if ((!isTap && card.m_type != eMoveType::SWIPE) || fighter.opControlsScript->isBlocking) return;
    ForgetReversals(fighter);
    if (!fighter.currentMove->hitConfirmOnStrike) return; // not reported as a success, since the strike hit nothing
    Fire(fighter, {Trigger::TAP_SWIPE_SUCCESS, Trigger::ALL});
    const Trigger success = isTap ? Trigger::TAP_SUCCESS : Trigger::SWIPE_SUCCESS;
    AssistAbilityManager::OnAction(success, fighter.playerNum);
    fighter.PlayAbilityVFXAtTrigger(success, fighter.playerNum);
    CountMove(fighter, card.m_type);
}

void FinishSpecial(ControlsScript& fighter, const Card& card)
{
    const bool hasTurnedRound = HasReversedOpponent(fighter);
    const bool isBound = IsForSignatures(card.m_isMatchSpecificMove);
    (hasTurnedRound ? fighter : *fighter.opControlsScript).special.hasTurnedLast = hasTurnedRound;
    // fired before the number of reversals in a row is reset, since abilities use this number
    if (!isBound && hasTurnedRound) Fire(fighter, {Trigger::REVERSE_SUCCESS});
    ForgetReversals(fighter);
    // a special that has decided the fight was reported when it did
    if (!fighter.HasDecidedFight()) ReportSpecialDone(fighter, card, hasTurnedRound);
    if (isBound) return;
    if (card.m_isSubmission && !hasTurnedRound) Fire(fighter, {Trigger::SUBMISSION_SUCCESS});
    FireSuccess(fighter, card);
    if (card.m_specialTier != eCardTier::SP_CHARGE) GainEnergyByTalent(fighter);
    FireBloodlust(fighter);
    CharacterAbilities::CheckForAbilityTriggers(*fighter.m_CharacterDetailsRef, fighter.playerNum,
                                                Trigger::ALL_SP_SUCCESS);
    if (card.m_isModifierActive || card.m_isWeaponMove) Fire(fighter, {Trigger::NODQ_SUCCESS});
    Fire(fighter, {Trigger::ALL});
    FireSavedTriggers(fighter);
}

/// Whether a lack of health can end the match. It can't in lessons, nor in matches in which fighters must give up.
bool IsWonByHealth()
{
    const FightBase* fight = GameManager::CurrentFight();
    return !TutorialManager::TutorialActive() && !(fight && fight->m_matchType == eMatchType::SUBMISSION);
}

}

bool ControlsScript::HasDecidedFight() const
{
    return special.m_canGameEnd || (currentMove && currentMove->m_strCustomData == StringIdentifier::QUIT_WITH_OUTRO);
}

void ControlsScript::DecideFight()
{
    if (m_currentCard) ReportSpecialDone(*this, *m_currentCard, HasReversedOpponent(*this));
    KRN::FireDecided(playerNum);
}

eMoveType ControlsScript::LastSpecial() const
{
    const bool isUnsettled = special.m_canGameEnd && m_currentCard && IsSpecialOrCharge(m_currentCard->m_specialTier) &&
                             !IsForSignatures(m_currentCard->m_isMatchSpecificMove);
    if (isUnsettled) return m_currentCard->m_type;
    return moveTrackList.empty() ? eMoveType::MAX : moveTrackList.back();
}

void ControlsScript::CheckForAbilityTriggersAtMoveEnd()
{
    if (!currentMove || !m_currentCard) return;
    const MoveInfo& move = *currentMove;
    const bool isBroken = move.m_isPinType && move.m_reversalType == eReversalResult::COUNTER;
    const bool isDone = move.m_reversalType == eReversalResult::SUCCESS && !CurrentMoveContainsActiveChainForPin();
    if (move.m_reversalType == eReversalResult::BASIC) FinishStrike(*this, *m_currentCard);
    if (isBroken && !m_currentCard->m_loopDamageMove) Fire(*this, {Trigger::PIN_BREAK}, true);
    if (isBroken || isDone) FinishSpecial(*this, *m_currentCard);
}

/// Called when the opponent has lost all health. If one of the opponent's running abilities calls a partner in that
/// case, the opponent's partner comes in. Otherwise, those of the opponent's abilities begin that a loss of all health
/// triggers.
void ControlsScript::CheckForAutoTagAbilityTrigger()
{
    ControlsScript& fallen = *opControlsScript;
    if (!currentMove || currentMove->GoesOn() || isBlocking || !IsWonByHealth() || fallen.special.isInSpecialMoveFlow ||
        fallen.isInSpecialMode() || IsInTagTransitionTandemSuccess(*currentMove))
        return;
    if (!std::exchange(fallen.held.m_eSavedTriggerForZeroHealth, false)) return;
    const Ptr<AbilityBase> help =
        CharacterAbilities::GetRunningAbilityByCategory(*fallen.m_CharacterDetailsRef, eAbilityCategoryType::AUTO_TAG);
    if (!help || !help->IsActive())
        CharacterAbilities::CheckForAbilityTriggers(*fallen.m_CharacterDetailsRef, fallen.playerNum,
                                                    Trigger::ZERO_HEALTH);
    else if (TagManager::IsTagFight())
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
