// How a special goes on after its first move: the time in which the opponent can reverse it, the hold in which it waits
// until its success is decided, and the move that follows. The attacker's move set runs it.
#include "core/balancing/GameVariables.h"
#include "determinism/services/Det.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Card.h"
#include "fight/cards/Deck.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/FrameLink.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/controller/Counts.h"
#include "fight/engine/KRN.h"
#include "fight/events/NoticeEvents.h"
#include "fight/flow/CallBackManager.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/MoveRelation.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/flow/TutorialManager.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveLookUpInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"
#include "roster/CharacterDetails.h"
#include "roster/abilities/eAbilityCategoryType.h"
#include "roster/kinds/eAbilityTriggerType.h"
#include "services/analytics/Reports.h"

#include <algorithm>

namespace {

constexpr std::string_view windowEnd = "ReversalResponseWindow_End";
constexpr float noticeSeconds = 3.0f;
constexpr int chainFrames = 3; // frames at a move's end in which a chained special begins

bool HasAbility(const ControlsScript& fighter, eAbilityCategoryType category)
{
    return CharacterAbilities::HasRunningAbility(*fighter.m_CharacterDetailsRef, category);
}

constexpr float windowAbilitySeconds = 3.0f;

void Trigger(const ControlsScript& fighter, eAbilityTriggerType trigger)
{
    constexpr bool isOpponents = false, isAtReversalWindow = true;
    CharacterAbilities::CheckForAbilityTriggers(*fighter.m_CharacterDetailsRef, fighter.playerNum, trigger, isOpponents,
                                                windowAbilitySeconds, isAtReversalWindow);
}

void GainEnergyOfCharge(const ControlsScript& fighter)
{
    EnergySystem* energy = fighter.MyEnergySystem();
    if (!energy) return;
    ForEachRunning(*fighter.m_CharacterDetailsRef, eAbilityCategoryType::CHARGE_ENERGY, [&](AbilityBase& ability) {
        energy->IncrementEnergyVal(ability.Param1() * static_cast<float>(ability.ActiveCount()), true);
    });
}

void TriggerAbilitiesOf(const ControlsScript& fighter, const Ptr<Card>& card)
{
    if (!card) return;
    constexpr bool isAtStart = true, isAtReversalWindow = true;
    CharacterAbilities::CheckSignatureMoveAbilityTrigger(*fighter.m_CharacterDetailsRef, fighter.playerNum,
                                                         card->m_myButton, isAtStart, isAtReversalWindow,
                                                         windowAbilitySeconds);
    if (card->isSpecial()) Trigger(fighter, eAbilityTriggerType::INIT_ALL);
    switch (card->m_specialTier) {
    case eCardTier::SP_CHARGE:
        Trigger(fighter, eAbilityTriggerType::INIT_CHARGE);
        return GainEnergyOfCharge(fighter);
    case eCardTier::SP_SHARED:
        return Trigger(fighter, eAbilityTriggerType::INIT_SHARED_SP);
    case eCardTier::SP_SIGNATURE:
        return Trigger(fighter, eAbilityTriggerType::INIT_SIGNATURE);
    case eCardTier::SP_SUPER:
        return Trigger(fighter, eAbilityTriggerType::INIT_SUPER);
    default:
        return;
    }
}

bool IsReversalBlocked(const ControlsScript& fighter, const Ptr<Card>& card)
{
    if (HasAbility(fighter, eAbilityCategoryType::NO_REVERSE_ALL)) return true;
    if (!card) return false;
    switch (card->m_specialTier) {
    case eCardTier::SP_CHARGE:
        return HasAbility(fighter, eAbilityCategoryType::NO_REVERSE_CHARGE);
    case eCardTier::SP_SHARED:
        return HasAbility(fighter, eAbilityCategoryType::NO_REVERSE_SPECIAL);
    case eCardTier::SP_SIGNATURE:
        return HasAbility(fighter, eAbilityCategoryType::NO_REVERSE_SIGNATURE);
    default:
        return false;
    }
}

bool IsForLadders(const Ptr<Card>& card) { return card && card->m_isMatchSpecificMove == eMatchType::LADDER; }

void SetFlowsOn(ControlsScript& fighter)
{
    fighter.SetFlow_ON();
    fighter.opControlsScript->SetFlow_ON();
}

void Decide(const ControlsScript& fighter, Ptr<Card> card)
{
    if (Ptr<MoveMapBase> map = fighter.GetMyMoveMap()) map->Decide(card);
}

void ForgetRequests(const ControlsScript& fighter)
{
    if (Ptr<MoveMapBase> map = fighter.GetMyMoveMap()) map->ForgetRequests();
}

/// Ends the tag that the fighter's card would have brought, so that the partner stays outside.
void KeepPartnerOut(ControlsScript& fighter)
{
    if (fighter.IsTagTransitionCard(fighter.GetCurrentCard()) && KRN::MyLevelManager)
        KRN::MyLevelManager->NewTagReversed(fighter);
}

/// Ends the fighter's special, because the opponent has reversed it and continues with another one.
void EndForReversal(ControlsScript& fighter)
{
    KeepPartnerOut(fighter);
    ControlsScript& opponent = *fighter.opControlsScript;
    opponent.special.bHasReversed = true;
    opponent.special.m_iContReversalCount = fighter.special.m_iContReversalCount + 1;
    fighter.special.bHasReversed = false;
    fighter.SetCurrentCard(nullptr);
    ForgetRequests(fighter);
    fighter.special.SetReverseResultCard(nullptr);
}

/// Whether a computer controls the opponent. Then a special needn't wait for a decision, since the computer has already
/// decided.
bool IsAgainstComputer(const ControlsScript& fighter) { return !KRN::IsPerson(fighter.opControlsScript->playerNum); }

bool IsLeftAlone(const ControlsScript& fighter)
{
    return IsAgainstComputer(fighter) || !MoveRelation::CanSelfReverse(*fighter.opControlsScript);
}

Ptr<FrameLink> FreeLink(const Ptr<MoveInfo>& move)
{
    if (!move) return nullptr;
    auto free = std::find_if(move->frameLinks.begin(), move->frameLinks.end(), [](Ptr<FrameLink> link) {
        return !link->linkableMoves.empty() && !link->linkableMoves.front();
    });
    return free == move->frameLinks.end() ? nullptr : *free;
}

void SetNextMove(FrameLink& link, Ptr<MoveInfo> move)
{
    if (link.linkableMoves.empty()) link.linkableMoves.push_back(nullptr);
    link.linkableMoves.front() = move;
}

/// Makes the link lead to `move` in the last frames of `from`.
void LinkAtEnd(FrameLink& link, const MoveInfo& from, Ptr<MoveInfo> move)
{
    SetNextMove(link, move);
    link.activeFramesBegins = from.totalFrames - chainFrames;
    link.activeFramesEnds = from.totalFrames;
}

/// Makes the link lead from the move `from` to `move` in any frame, not only in the last ones.
void LinkAtOnce(FrameLink& link, const MoveInfo& from, Ptr<MoveInfo> move)
{
    SetNextMove(link, move);
    link.activeFramesBegins = 0;
    link.activeFramesEnds = from.totalFrames;
    link.cancelable = true;
    link.m_isSuccessCase = eReversalResult::SUCCESS;
}

}

MoveLookUpInfo& MoveSetScript::GetMoveLookUp() const { return controlsScript->GetMyMoveMap()->MyMoveLookUp(); }

// --- The window in which the opponent can turn the special round

void MoveSetScript::ReversalResponseWindow_Start(Ptr<CustomEventParam> param)
{
    if (controlsScript->didMoveHit) OpenReversalWindow(param->m_floatValue);
}

void MoveSetScript::ReversalWindow_Reverse_Start(Ptr<CustomEventParam> param)
{
    const bool isLadder = IsForLadders(controlsScript->GetCurrentCard()) ||
                          IsForLadders(controlsScript->opControlsScript->GetCurrentCard());
    if (!isLadder && !Det::Scheduler().IsScheduled(this, windowEnd)) OpenReversalWindow(param->m_floatValue);
}

void MoveSetScript::OpenReversalWindow(float seconds)
{
    ControlsScript& fighter = *controlsScript;
    ControlsScript& opponent = *fighter.opControlsScript;
    TriggerAbilitiesOf(fighter, fighter.GetCurrentCard());
    SetFlowsOn(fighter);
    opponent.special.SetReverseResultCard(nullptr); // forgets the reversal of an earlier special
    if (IsReversalBlocked(fighter, fighter.GetCurrentCard())) {
        if (KRN::IsLocal(opponent.playerNum))
            NoticeEvents::Show(opponent.playerNum, "k_REVERSE_BLOCKED", noticeSeconds);
        return ReversalResponseWindow_End();
    }
    if (HasAbility(opponent, eAbilityCategoryType::AUTO_REVERSE_ALL) && !opponent.stun.IsInPhysicalStun_Anim())
        return ReverseByItself();

    if (!fighter.GetCurrentCard() && fighter.currentMove &&
        fighter.currentMove->m_reversalType == eReversalResult::REACTION_REVERSE) {
        Decide(fighter, fighter.special.GetReverseResultCard());
        fighter.SetCurrentCard(fighter.special.GetReverseResultCard());
    }
    Det::Scheduler().Schedule(this, windowEnd, {this, &MoveSetScript::ReversalResponseWindow_End}, seconds);
    Counts::CountReversalChance(opponent);
    if (fighter.m_callBackMgr) fighter.m_callBackMgr->OnReversalWindowOpen(seconds);
}

void MoveSetScript::ShowReversalWindow(float seconds)
{
    Det::Scheduler().Schedule(this, windowEnd, {this, &MoveSetScript::CloseReversalWindow}, seconds);
    if (controlsScript->m_callBackMgr) controlsScript->m_callBackMgr->OnReversalWindowOpen(seconds);
}

bool MoveSetScript::IsReversible() { return Det::Scheduler().IsScheduled(this, windowEnd); }

void MoveSetScript::ReverseByItself()
{
    ControlsScript& opponent = *controlsScript->opControlsScript;
    const Ptr<Card> card = MoveRelation::GetAutoReversal(opponent);
    opponent.special.SetReverseResultCard(card);
    Decide(opponent, card);
    controlsScript->SetFlowToReverse();
    Det::Scheduler().Cancel(this, windowEnd);
    SetFlowToReverse();
}

void MoveSetScript::ReversalResponseWindow_End()
{
    if (controlsScript->special.m_reversalResult == eReversalResult::NONE) SetFlowToSuccess();
    if (controlsScript->special.m_reversalResult == eReversalResult::REVERSE) SetFlowToReverse();
    Det::Scheduler().Cancel(this, windowEnd);
    if (controlsScript->m_callBackMgr) controlsScript->m_callBackMgr->OnReversalWindowClose();
}

void MoveSetScript::CloseReversalWindow()
{
    if (!Det::Scheduler().IsScheduled(this, windowEnd)) return;
    Det::Scheduler().CancelAll(this);
    if (controlsScript->m_callBackMgr) controlsScript->m_callBackMgr->OnReversalWindowClose();
}

// --- The decision

void MoveSetScript::SetFlowToSuccess()
{
    ControlsScript& fighter = *controlsScript;
    const Ptr<Card> card = fighter.GetCurrentCard();
    if (!card) {
        ConnectAppropriateMove();
    } else {
        const Ptr<MoveInfo> success = GetSuccessMoveForCard(card);
        const bool hasBar = success && success->bHasDamageBarQTE &&
                            success->m_sourceLoopType != eLoopType::IRISH_WHIP &&
                            // no damage bar in the first fights, which don't teach it yet
                            !TutorialManager::IsFirstFight();
        if (hasBar && KRN::IsPerson(fighter.playerNum))
            ShowDamageBar();
        else
            ConnectSuccess(success);
    }
    CloseReversalWindow();
}

void MoveSetScript::ConnectSuccess(Ptr<MoveInfo> move)
{
    SetLoopChainMove(move);
    controlsScript->SetFlowToSuccess();
}

void MoveSetScript::SetFlowToReverse()
{
    ControlsScript& fighter = *controlsScript;
    const Ptr<Card> card = fighter.GetCurrentCard(), answer = fighter.opControlsScript->special.GetReverseResultCard();
    if (card && answer) {
        const Ptr<MoveInfo> move = GetMoveLookUp().GetReverseMoveForCard(*card, *answer);
        EndForReversal(fighter);
        SetLoopChainMove(move);
    } else {
        KeepPartnerOut(fighter);
        ConnectAppropriateMove();
    }
    CloseReversalWindow();
}

/// Called when the fighter has reversed a special: takes the energy for the card that has reversed it, and begins that
/// card's hold.
void MoveSetScript::OnReverseEnd()
{
    const Ptr<Card> card = controlsScript->special.GetReverseResultCard();
    if (!card || IsForLadders(card)) return; // climbing a ladder has its own sequence
    controlsScript->ConsumeEnergy(card, true);
    CreateDynamicChainMove(GetMoveLookUp().GetLoopMoveForCard(*card), 1);
}

/// Called shortly before a hold begins in which a special waits for a decision. If the opponent can't reverse the
/// special, or has done so already, the hold is skipped.
void MoveSetScript::OnPossibleLoopBypass()
{
    ControlsScript& fighter = *controlsScript;
    const Ptr<Card> card = fighter.GetCurrentCard(), answer = fighter.opControlsScript->special.GetReverseResultCard();
    if (!card || !card->isSpecial() || IsForLadders(card)) return;
    const bool isUnanswered = IsAgainstComputer(fighter) && !answer;
    if (isUnanswered || !MoveRelation::CanSelfReverse(*fighter.opControlsScript)) {
        const Ptr<MoveInfo> success = GetSuccessMoveForCard(card);
        if (!success || success->bHasDamageBarQTE) return;
        Det::Scheduler().Cancel(this, windowEnd);
        CreateDynamicChainMove(success, 1);
    } else if (answer) {
        const Ptr<MoveInfo> move = GetMoveLookUp().GetReverseMoveForCard(*card, *answer);
        EndForReversal(fighter);
        Det::Scheduler().Cancel(this, windowEnd);
        CreateDynamicChainMove(move, 1);
    }
}

// --- Loops

void MoveSetScript::ExitLoopIfAllSet(Ptr<MoveInfo> move)
{
    ControlsScript& fighter = *controlsScript;
    if (move->m_reversalType != eReversalResult::LOOP) return;
    const Ptr<Card> card = fighter.GetCurrentCard();
    if (move->m_isDontExitLoopImmediately) {
        if (!IsForLadders(card) || fighter.special.m_reversalResult != eReversalResult::NONE) return;
        SetFlowsOn(fighter);
        fighter.opControlsScript->SetCurrentCard(nullptr);
    } else if (!card || !card->isSpecial()) {
        ConnectAppropriateMove();
    } else if (fighter.opControlsScript->special.GetReverseResultCard()) {
        SetFlowToReverse();
    } else if (IsLeftAlone(fighter)) {
        SetFlowToSuccess();
        fighter.resolveMove();
    }
}

/// Reports to the developers that a hold would never have ended; it should never happen. `end`: how the game has ended
/// it.
static void ReportEndlessLoop(const char* end, const ControlsScript& fighter)
{
    Reports::Record("OnGameplay_Errors", {{"end", end},
                                          {"isFirst", fighter.playerNum == 1},
                                          {"loop", fighter.currentMove->m_sourceLoopType},
                                          {"who", *fighter.m_CharacterDetailsRef}});
}

/// Called if the game doesn't know with which card a hold goes on, so that it would never end. Goes on with any card of
/// the deck that has this kind of hold; if there is none, ends the special.
void MoveSetScript::ConnectAppropriateMove()
{
    ControlsScript& fighter = *controlsScript;
    ControlsScript& opponent = *fighter.opControlsScript;
    const Ptr<MoveInfo> move = fighter.currentMove;
    if (!move || move->m_reversalType != eReversalResult::LOOP) return;
    const Ptr<Card> card = fighter.GetMyMoveMap()->CurrentDeck()->GetCardOfLoopType(move->m_sourceLoopType);
    ReportEndlessLoop(card ? "Possible Infinite Loop - Success" : "FORCE KILL", fighter);
    if (!card) return ForceKillFlow();
    fighter.special.m_iContReversalCount = opponent.special.m_iContReversalCount = 0;
    fighter.SetCurrentCard(card);
    ForgetRequests(fighter);
    opponent.SetCurrentCard(nullptr);
    ForgetRequests(opponent);
    SetFlowToSuccess();
}

void MoveSetScript::ForceKillFlow()
{
    for (ControlsScript* fighter : {controlsScript.Get(), controlsScript->opControlsScript.Get()}) {
        fighter->SetFlow_OFF();
        fighter->ResetData(false);
    }
}

// --- The links of the running move

void MoveSetScript::CreateDynamicChainMove(Ptr<MoveInfo> next, int frames)
{
    const Ptr<MoveInfo> move = controlsScript->currentMove;
    if (!move) return; // nothing to do, since the move has ended before this step
    const Ptr<FrameLink> link = KRN::Objects().Make<FrameLink>();
    link->ignoreInputs = link->ignorePlayerConditions = true;
    link->activeFramesBegins = move->totalFrames - frames;
    link->activeFramesEnds = move->totalFrames;
    link->linkableMoves = {next};
    move->frameLinks = {link};
}

void MoveSetScript::SetLoopChainMove(Ptr<MoveInfo> next)
{
    const Ptr<MoveInfo> move = controlsScript->currentMove;
    if (!move || !next) return;
    for (Ptr<FrameLink> link : move->frameLinks) {
        if (link->m_isSuccessCase == eReversalResult::LOOP) continue;
        link->m_isSuccessCase = next->m_reversalType;
        SetNextMove(*link, next);
        link->cancelable = true;
        return;
    }
}

// --- Specials that follow without input

void MoveSetScript::OnChargeLoop()
{
    const Ptr<MoveMapBase> map = controlsScript->GetMyMoveMap();
    const Ptr<FrameLink> link = FreeLink(controlsScript->currentMove);
    if (!link || !map->m_chargeSuccessCard) return;
    const Ptr<Card> card = std::exchange(map->m_chargeSuccessCard, nullptr);
    map->Decide(card);
    controlsScript->SetCurrentCard(card);
    const MoveInfo& charge = *controlsScript->currentMove;
    LinkAtOnce(*link, charge, GetMoveLookUp().GetInitMoveForCard(*card));
    if (charge.hitConfirmOnStrike) // the special follows only a charge that has hit
        NoticeEvents::Show(controlsScript->playerNum, "k_GAMEPLAY_NOTIFICATION_CH_HIT");
}

/// Lets a special follow a charge without input, if the energy suffices. For the computer, too, player 1's energy
/// decides this.
void MoveSetScript::OnForceConnectSP(Ptr<CustomEventParam> param)
{
    const Ptr<MoveMapBase> map = controlsScript->GetMyMoveMap();
    const Ptr<FrameLink> link = FreeLink(controlsScript->currentMove);
    Ptr<Card> card = map->GetSpecialCardByTier(param->m_chooseSpecialTier);
    if (!card) card = map->GetAnySpecial();
    if (!link || !card) return;
    const int payer = KRN::IsPerson(controlsScript->playerNum) ? controlsScript->playerNum : 1;
    const EnergySystem* energy = KRN::MyLevelManager ? KRN::GetControlsScript(payer)->MyEnergySystem() : nullptr;
    if (!param->m_ignoreEnergy && energy && card->m_cost > energy->m_energy) return;
    map->Decide(card);
    controlsScript->SetCurrentCard(card);
    const Ptr<MoveInfo> init = GetMoveLookUp().GetInitMoveForCard(*card);
    if (param->m_startMoveAtFrame)
        LinkAtOnce(*link, *controlsScript->currentMove, init);
    else
        LinkAtEnd(*link, *controlsScript->currentMove, init);
}

// --- The damage bar, which a special waits for

void MoveSetScript::ShowDamageBar()
{
    if (!QuickTimeEvents::HasDamageBar(*controlsScript)) controlsScript->ShowDamageBarQTE();
}

float MoveSetScript::GetDamageBarQTEDuration() const
{
    const Ptr<MoveInfo> success = GetSuccessMoveForCard(controlsScript->GetCurrentCard());
    return success && success->bHasDamageBarQTE ? success->damageBarDuration
                                                : GameVariables::Instance().GameplayVariables.QTE_DAMAGE_BAR_DURATION;
}

Ptr<MoveInfo> MoveSetScript::GetSuccessMoveForCard(Ptr<Card> card) const
{
    return card ? GetMoveLookUp().GetSuccessMoveForCard(*card) : nullptr;
}

void MoveSetScript::ConnectSuccessMoveAfterDamageBarQTE()
{
    if (const Ptr<MoveInfo> success = GetSuccessMoveForCard(controlsScript->GetCurrentCard())) ConnectSuccess(success);
}

void MoveSetScript::ResetDamageBarQTEParamsOnSuccessMove()
{
    const Ptr<MoveInfo> move = controlsScript->currentMove;
    if (!move || move->m_reversalType != (move->m_isPinType ? eReversalResult::COUNTER : eReversalResult::SUCCESS))
        return;
    for (const ControlsScript* fighter : {controlsScript.Get(), controlsScript->opControlsScript.Get()})
        fighter->m_healthManager->m_QTEDamageBarMult = 1.0f;
}
