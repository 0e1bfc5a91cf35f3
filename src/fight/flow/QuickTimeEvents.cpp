#include "fight/flow/QuickTimeEvents.h"

#include "core/balancing/GameVariables.h"
#include "determinism/run/DeterminismMode.h"
#include "engine/base/Color.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "fight/cards/Card.h"
#include "fight/combat/GameplayQVA.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/ArenaEvents.h"
#include "fight/events/NoticeEvents.h"
#include "fight/events/SpecialEvents.h"
#include "fight/flow/Decisions.h"
#include "fight/flow/course/LadderMeter.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"
#include "ui/framework/UIManager.h"

#include <cstdlib>

namespace {

using Type = QTEInfo::EventType;
using Result = QuickTimeEvents::EventResult;

constexpr float ladderPauseSeconds = 0.5f;
constexpr float ladderBlowSeconds = 0.25f;
constexpr float tappedTextSeconds = 30.0f;

enum class Then
{
    RunsOn,
    FightGoesOn,
    Ends // the fight doesn't continue
};

float HealthOfOther(const ControlsScript& fighter) { return fighter.opControlsScript->m_healthManager->FactorHealth(); }

/// Whether the held fighter gets free whatever the result of the event is.
bool AlwaysGetsFree(const ControlsScript& fighter)
{
    return fighter.opControlsScript->isPinChanceActive() || GameManager::Mode() == eGameMode::TRAINING;
}

Then SetCounter(ControlsScript& fighter)
{
    fighter.special.m_qteResult = eReversalResult::COUNTER;
    fighter.SetFlowToCounter();
    return Then::FightGoesOn;
}

/// Wins the match with a pin or a hold, unless an ability or the training mode lets the held fighter get free. Nothing
/// frees that fighter any more if the match was decided before, when the player saw that the pin holds.
Then WinMatch(ControlsScript& fighter, eQTEType type)
{
    if (!fighter.special.m_canGameEnd && (QuickTimeEvents::s_isEscaping || AlwaysGetsFree(fighter)))
        return SetCounter(fighter);
    fighter.special.m_qteResult = eReversalResult::SUCCESS;
    fighter.special.m_qteType = type;
    fighter.SetGameToEndThroughPin();
    return Then::Ends;
}

Then SetSuccess(ControlsScript& fighter)
{
    fighter.special.m_qteResult = eReversalResult::SUCCESS;
    fighter.SetFlowToSuccess();
    return Then::Ends;
}

/// Whether the pinned fighter has a last chance. It counts if the pin couldn't be broken any more: the fighter may then
/// still get free at the last count.
bool HasLastChance(const ControlsScript& fighter, Type type, int count)
{
    const bool isForGood = type == Type::PIN_FORCE_END || (type == Type::PIN && HealthOfOther(fighter) <= 0.0f);
    return isForGood && count == QuickTimeEvents::fullCount && fighter.opControlsScript->pins.lastChanceNum >= 1;
}

/// Whether the pinned fighter gets free. The meter belongs to the player: a hit on it frees the player's fighter, or
/// holds the opponent.
bool IsPinBroken(Result result) { return (result == Result::CRITICAL) == QuickTimeEvents::_info.IsPlayerPin; }

/// How a pin stands after a result of its event.
struct PinVerdict
{
    bool isForced = false; // no press could break the pin
    bool isBroken = false;
    // the pin has held for the full count, which wins the match unless something else frees the pinned fighter
    bool isHeld = false;
    eQTEType finish{}; // how the match is won if the pin holds
};

PinVerdict JudgePin(const ControlsScript& fighter, Type type, Result result, int count)
{
    const bool isForced = type == Type::PIN_FORCE_END && !HasLastChance(fighter, type, count);
    if (isForced)
        return {.isForced = true,
                .isHeld = std::abs(count) >= QuickTimeEvents::fullCount,
                .finish = fighter.special.m_qteType};
    const bool isBroken = IsPinBroken(result);
    return {
        .isBroken = isBroken, .isHeld = !isBroken && count >= QuickTimeEvents::fullCount, .finish = eQTEType::PIN_DOWN};
}

void CountPin(const ControlsScript& fighter, const PinVerdict& pin)
{
    fighter.opControlsScript->m_GameplayQVA->couldKickOut = !pin.isForced;
}

Then EndPin(ControlsScript& fighter, Type type, Result result, int count)
{
    const PinVerdict pin = JudgePin(fighter, type, result, count);
    CountPin(fighter, pin);
    if (HasLastChance(fighter, type, count)) --fighter.opControlsScript->pins.lastChanceNum;
    if (pin.isBroken) return SetCounter(fighter);
    return pin.isHeld ? WinMatch(fighter, pin.finish) : Then::RunsOn;
}

Then EndSubmission(ControlsScript& fighter)
{
    // the held fighter has health left and doesn't give up, so the fight goes on
    if (!HealthManager::IsBeaten(HealthOfOther(fighter))) return SetCounter(fighter);
    const Then then = WinMatch(fighter, eQTEType::SUBMISSION_TAPOUT);
    if (then == Then::Ends)
        ArenaEvents::OnSetBigScreenTextEvent(Texts::Get("k_INGAME_TAPPED"), Color{}, 0.0f, tappedTextSeconds);
    return then;
}

/// The health that a hold takes in a second.
float HoldDamage(const ControlsScript& fighter)
{
    const Ptr<Card> card = fighter.GetCurrentCard();
    const CharacterDetails& attacker = *fighter.m_CharacterDetailsRef;
    const float damage =
        card ? card->GetDamage(false, true, attacker) : GameVariables::Instance().CardDamageVariables.DAMAGE_SUBMISSION;
    return damage * attacker.m_DamageClassBonus;
}

/// One blow of a hold that hurts repeatedly, or one on a ladder.
void LandBlow(Ref<ControlsScript> attacker, float damage)
{
    if (!attacker) return;
    HealthManager& victim = *attacker->opControlsScript->m_healthManager;
    victim.DamageMe(damage, attacker->currentMove, nullptr, false, true, true, false);
}

Then HurtLater(ControlsScript& fighter, float damage, float untilBlowSeconds)
{
    KRN::DelaySynchronizedAction({&LandBlow, Ref<ControlsScript>(&fighter), damage}, untilBlowSeconds);
    fighter.SetFlowToLoopDamage();
    return Then::RunsOn;
}

Then ApplyHoldDamage(ControlsScript& fighter)
{
    const Ptr<Card> card = fighter.GetCurrentCard();
    const float damage = GameVariables::Instance().CardDamageVariables.DAMAGE_SUBMISSION_TAP;
    return HurtLater(fighter, damage * fighter.m_CharacterDetailsRef->m_DamageClassBonus,
                     card ? card->m_loopDamageTime : 0.0f);
}

/// A kick from the ladder at the fighter who shakes it. The damage is a part of the victim's full health.
Then Kick(ControlsScript& fighter, Type type)
{
    const CARD_DAMAGE_DATA& damages = GameVariables::Instance().CardDamageVariables;
    const float part = type == Type::LADDER_OFFENSE ? damages.DAMAGE_LADDER_OFFENSE : damages.DAMAGE_LADDER_DEFENSE;
    return HurtLater(fighter, part * fighter.opControlsScript->m_healthManager->m_FullHealth, ladderBlowSeconds);
}

/// Reverses the climb: the opponent, who has shaken the fighter off the ladder, climbs instead.
void TurnLadderRound(ControlsScript& fighter, Ptr<Card> attempt)
{
    ControlsScript& opponent = *fighter.opControlsScript;
    fighter.special.m_qteResult = eReversalResult::REVERSE;
    fighter.SetFlowToReverse();
    opponent.GetMyMoveMap()->Decide(attempt);
    opponent.special.SetReverseResultCard(attempt);
    opponent.SetFlowToLoopDelayed(ladderPauseSeconds);
    fighter.GetMyMoveMap()->ForgetRequests();
    fighter.SetCurrentCard(nullptr);
    --LadderMeter::s_turnsLeft;
    NoticeEvents::Show(opponent.playerNum, "k_LADDER_TURNED");
}

Then EndLadder(ControlsScript& fighter, Type type, Result result)
{
    if (result == Result::SUCCESS) return Kick(fighter, type);
    if (HealthManager::IsBeaten(HealthOfOther(fighter))) return SetSuccess(fighter);

    const Ptr<MoveMapBase> theirs = fighter.opControlsScript->GetMyMoveMap();
    const Ptr<Card> attempt = theirs->GetCardFromDeckByMyButton(eMyButton::Ladder_Attempt);
    if (LadderMeter::s_turnsLeft >= 1 && attempt)
        TurnLadderRound(fighter, attempt);
    else
        fighter.SetFlowToCounter();
    return Then::FightGoesOn;
}

Then EndDamageBar(ControlsScript& fighter, Result result, int percent)
{
    MoveSetScript& moves = *fighter.myMoveSetScript;
    const Ptr<MoveInfo> success = moves.GetSuccessMoveForCard(fighter.GetCurrentCard());
    if (success && (result == Result::SUCCESS || result == Result::CRITICAL))
        fighter.opControlsScript->m_healthManager->m_QTEDamageBarMult = static_cast<float>(percent) / 100.0f;
    if (success && success->m_sourceLoopType != eLoopType::IRISH_WHIP) moves.ConnectSuccessMoveAfterDamageBarQTE();
    return Then::FightGoesOn;
}

void ShowScreens(UIManager::GameState state)
{
    if (!DeterminismMode::IsResimulating() && !QuickTimeEvents::IsShownByOthers)
        UIManager::OnGameUITransitionEvent(state);
}

Then Decide(ControlsScript& fighter, Type type, Result result, int count)
{
    if (fighter.special.m_canGameEnd) return WinMatch(fighter, fighter.special.m_qteType);
    switch (type) {
    case Type::PIN:
    case Type::PIN_FORCE_END:
        return EndPin(fighter, type, result, count);
    case Type::SUBMISSION:
        return EndSubmission(fighter);
    case Type::SUBMISSION_TAP:
        return result == Result::SUCCESS && !AlwaysGetsFree(fighter) ? ApplyHoldDamage(fighter) : SetCounter(fighter);
    case Type::LADDER_OFFENSE:
    case Type::LADDER_DEFENSE:
        return EndLadder(fighter, type, result);
    case Type::DAMAGE_BAR:
        return EndDamageBar(fighter, result, count);
    default:
        return Then::RunsOn;
    }
}

}

void QuickTimeEvents::DescribeStatics(Fields& f) { MEMBERS(f, _info, s_holdDamage, s_isEscaping, _running); }
void RunningQuickTimeEvent::Describe(Fields& f) { MEMBERS(f, type, value, sinceFrame); }

void QuickTimeEvents::EndOpenEvent()
{
    _info = {};
    s_holdDamage = 0.0f;
    s_isEscaping = false;
    _running = {};
}

void QuickTimeEvents::OnQTEInit(const QTEInfo& info)
{
    SpecialEvents::OnDisplayReversalEvent(nullptr, 0.0f);
    _info = info;
    OnQTEInitEvent(info);
}

void QuickTimeEvents::OnQTEDisplay(ControlsScript& fighter)
{
    const Type type = _info.QTE;
    const bool isBar = type == Type::DAMAGE_BAR;
    ShowScreens(UIManager::GameState::EVENT);
    if (type == Type::SUBMISSION) s_holdDamage = HoldDamage(fighter);
    s_isEscaping = false;
    const float value = isBar ? fighter.myMoveSetScript->GetDamageBarQTEDuration() : HealthOfOther(fighter);
    _running = {type, value, DeterminismMode::FixedFrame};
    if (!IsShownByOthers) OnQTEDisplayEvent(type, value, &OnQTEResult);
    if (!isBar) fighter.special.isInSpecialMoveFlow = true;
}

bool QuickTimeEvents::HasDamageBar(const ControlsScript& fighter)
{
    return _running.type == Type::DAMAGE_BAR && _info.ControlScript.Get() == &fighter;
}

void QuickTimeEvents::OnQTEResult(EventType type, EventResult result, int count)
{
    const ControlsScript* fighter = _info.ControlScript.Get();
    if (fighter)
        Decisions::Make(fighter->playerNum, Decisions::Kind::QuickTimeEvent, static_cast<int>(type),
                        static_cast<int>(result), count);
}

void QuickTimeEvents::OnPinHeld(EventType type, EventResult result, int count)
{
    const ControlsScript* fighter = _info.ControlScript.Get();
    if (fighter)
        Decisions::Make(fighter->playerNum, Decisions::Kind::PinHeld, static_cast<int>(type), static_cast<int>(result),
                        count);
}

void QuickTimeEvents::ApplyPinHeld(EventType type, EventResult result, int count)
{
    ControlsScript* fighter = _info.ControlScript.Get();
    if (!fighter || _running.type != type || fighter->special.m_canGameEnd) return;
    const PinVerdict pin = JudgePin(*fighter, type, result, count);
    CountPin(*fighter, pin);
    if (!pin.isHeld) return;
    // An ability may free the pinned fighter, which is a matter of chance. This is decided only here: if it were
    // decided again at the event's result, the ability would get a second chance.
    s_isEscaping = AlwaysGetsFree(*fighter);
    if (s_isEscaping) return;
    fighter->special.m_qteType = pin.finish;
    fighter->special.m_canGameEnd = true;
    fighter->DecideFight();
}

void QuickTimeEvents::ApplyQTEResult(EventType type, EventResult result, int count)
{
    ControlsScript* fighter = _info.ControlScript.Get();
    s_holdDamage = 0.0f;
    const Then then = fighter ? Decide(*fighter, type, result, count) : Then::RunsOn;
    if (then == Then::RunsOn) return;
    _running = {};
    OnQTEResetEvent();
    if (then == Then::FightGoesOn) ShowScreens(UIManager::GameState::FIGHT);
}

eQTEType QuickTimeEvents::FinishOf(const ControlsScript& winner)
{
    const bool isForced = _info.QTE == Type::PIN_FORCE_END && _info.ControlScript.Get() == &winner;
    return isForced && !KRN::HasEndedOnTime() ? eQTEType::PIN_DOWN : winner.special.m_qteType;
}

void QuickTimeEvents::HurtHeld(float seconds)
{
    const ControlsScript* fighter = _info.ControlScript.Get();
    if (s_holdDamage <= 0.0f || !fighter) return;
    float damage = s_holdDamage * seconds;
    fighter->opControlsScript->m_healthManager->DamageMe(damage, fighter->currentMove, nullptr, false, false, true,
                                                         true);
}
