/*
 * Follows the fight for a running drill and reports success or failure to the ScenarioController.
 * Begin resets the counters and connects the handlers, which compare events with the type of the
 * active objective and count towards its target. OnFrame checks goals that are states, such as a
 * health level, and stages situations that some objectives need. Without an objective, moves, hits
 * and reversals go to the Judge methods, which apply the scenario's constraints.
 */
#include "fight/drills/ObjectiveEvaluator.h"

#include "engine/base/Fields.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/drills/OpponentBehaviorProfiler.h"
#include "fight/drills/ScenarioController.h"
#include "fight/engine/KRN.h"
#include "fight/flow/CallBackManager.h"
#include "fight/moves/MoveInfo.h"
#include "services/logging/GameLog.h"

#include <algorithm>

using Type = ObjectiveType;

void ObjectiveEvaluator::Describe(Fields& f)
{
    SKIPPED(f, _activeScenario, _activeObjective, _isEvaluating, _objectivePassed, _currentCount, _currentStreak,
            _tauntLandedThisScenario, _damageDealtToOpponent, _uniqueMovesExecuted, _lastP1MoveCredited, m_held,
            _frozenHold, m_fightEvents);
}

// --- Its beginning and its end

void ObjectiveEvaluator::ResetScenarioScopedState()
{
    // Begin leaves this flag alone, so a taunt made for one objective still opens a later
    // SpecialAfterTaunt objective of the same scenario.
    _tauntLandedThisScenario = false;
    SetCount(0); // shows the count before the first objective begins
}

void ObjectiveEvaluator::StartEvaluatingObjective(const ObjectiveDef& objective, const ScenarioDef& scenario)
{
    Begin(&objective, scenario);
    GameLog::Info(Text::Format("ObjectiveEvaluator: Evaluating objective '{0}' ({1}, target={2})",
                               objective.description, EnumText(objective.type), objective.targetCount));
}

void ObjectiveEvaluator::StartEvaluating(const ScenarioDef& scenario)
{
    Begin(nullptr, scenario);
    GameLog::Info("ObjectiveEvaluator: [Legacy] Evaluating scenario '" + scenario.name + "'");
}

void ObjectiveEvaluator::Begin(const ObjectiveDef* objective, const ScenarioDef& scenario)
{
    // Drops the previous objective's connections first; otherwise each event would be heard twice
    // and counted twice.
    StopEvaluating();
    // Scenario and objective are kept as pointers, so both definitions must outlive the
    // evaluation.
    _activeScenario = &scenario;
    _activeObjective = objective;
    SetCount(0);
    _currentStreak = 0;
    _objectivePassed = _lastP1MoveCredited = false;
    _damageDealtToOpponent = 0.0f;
    _uniqueMovesExecuted.clear();
    // Without both fighters the evaluator stays idle, because ListenToFight dereferences both of
    // them.
    _isEvaluating = KRN::p1ControlsScript && KRN::p2ControlsScript;
    if (!_isEvaluating) return;
    ListenToFight();
    RestrictPlayer();
}

void ObjectiveEvaluator::StopEvaluating()
{
    _isEvaluating = false;
    // Disconnects before the result below is raised. This evaluator would otherwise hear its own
    // event, and the last result of a hold can pass a SubmitOpponent objective.
    m_fightEvents.Clear();
    // Copied before the freeze is released, because the type of the hold is still needed for the
    // event afterwards.
    const auto hold = _frozenHold;
    ReleaseQTEInputFreeze();
    // a hold that still waits for the player's input ends together with the objective, and has no result
    if (hold) QuickTimeEvents::OnQTEResultEvent(*hold, QuickTimeEvents::EventResult::NULL_, 0, true);
    m_held.reset();
    // This is static state of the profiler and would outlast the objective if it weren't cleared
    // here.
    OpponentBehaviorProfiler::ForcedSpecialSlot.reset();
}

/// Connects to the fight's events. Each side has a CallBackManager of its own, which raises the events about that
/// side's fighter.
void ObjectiveEvaluator::ListenToFight()
{
    CallBackManager& player = *KRN::p1ControlsScript->m_callBackMgr;
    CallBackManager& opponent = *KRN::p2ControlsScript->m_callBackMgr;
    // Puts each connection into m_fightEvents, so that one Clear in StopEvaluating ends them all.
    // A handler connected in another way would go on running after the objective.
    const auto hear = [this](auto& event, auto handler) { m_fightEvents.Add(event, this, std::move(handler)); };
    hear(KRN::OnMove, [this](const Ptr<MoveInfo>& move, const KRNCharacterInfo* who) { OnMoveStart(*move, who); });
    hear(player.Del_OnHit, [this](const Ptr<Hit>&) { OnP1Hit(); });
    hear(player.Del_OnBlockHit, [this](const Ptr<Hit>&) { CountIf(Type::BlockCount); });
    // A reversal of the player's move always ends the streak, but it is a failure only in drills
    // without objectives.
    hear(player.Del_OnReverse, [this] {
        _currentStreak = 0;
        if (!_activeObjective) Fail(FailReason::ComboDropped);
    });
    hear(player.Del_OnTagPlayerFinished, [this] { CountIf(Type::TagSuccess); });
    hear(opponent.Del_OnHit, [this](const Ptr<Hit>&) { OnP2Hit(); });
    hear(ControlsScript::OnSpecialDone, [this](const CharacterDetails&, eCardTier tier, bool hasTurnedRound) {
        hasTurnedRound ? OnSpecialReversed() : OnSpecialDone(tier);
    });
    hear(AdvanceAbility::OnCapturedMoveEvent, [this](eAdvanceAbilityTriggerType what, int who) {
        if (who == 1 && what == eAdvanceAbilityTriggerType::DODGE) CountIf(Type::DodgeCount);
    });
    hear(HealthManager::OnDamageDone, [this](float damage, const CharacterDetails&) { OnDamage(damage); });
    hear(QuickTimeEvents::OnQTEResultEvent, [this](QTEInfo::EventType type, QuickTimeEvents::EventResult result, int,
                                                   bool isLast) { OnGameQTEResult(type, result, isLast); });
    hear(QuickTimeEvents::OnQTEMeterLiveEvent, [this](QTEInfo::EventType type) { OnQTEMeterLive(type); });
    hear(QuickTimeEvents::OnQTEValidInputEvent, [this](QTEInfo::EventType) { ReleaseQTEInputFreeze(); });
    hear(QuickTimeEvents::OnQTEResetEvent, [this] { ReleaseQTEInputFreeze(); });
}

// --- Counting

bool ObjectiveEvaluator::IsActiveType(ObjectiveType type) const
{
    // False without an objective, so CountIf does nothing in such drills. IncrementAndCheck relies
    // on a check like this one, since it dereferences _activeObjective.
    return _isEvaluating && _activeObjective && _activeObjective->type == type;
}

void ObjectiveEvaluator::SetCount(int count)
{
    // Stores the new count before telling the listeners, and tells them only if it differs from
    // the old one.
    if (std::exchange(_currentCount, count) != count) OnCountChanged(count);
}

void ObjectiveEvaluator::CountIf(ObjectiveType type)
{
    if (IsActiveType(type)) IncrementAndCheck();
}

void ObjectiveEvaluator::IncrementAndCheck()
{
    // Events that arrive after the success no longer raise the count.
    if (_objectivePassed) return;
    SetCount(_currentCount + 1);
    ++_currentStreak;
    if (_currentCount >= _activeObjective->targetCount) Pass(false);
}

/// Ends the objective with success. The shown count is completed, so that the player doesn't see an unfinished one.
void ObjectiveEvaluator::Pass(bool immediate)
{
    // The flag is set before the report, so a second success that arrives during or after it isn't
    // reported again.
    if (std::exchange(_objectivePassed, true)) return;
    if (_activeObjective) SetCount(std::max(_currentCount, _activeObjective->targetCount));
    ScenarioController::Current().OnObjectiveEvaluated(true, FailReason::MissedInput, immediate);
}

void ObjectiveEvaluator::Fail(FailReason reason)
{
    // Leaves the counters and _objectivePassed as they are; what follows a failure is up to the
    // controller.
    ScenarioController::Current().OnObjectiveEvaluated(false, reason, false);
}

// --- Events of the fight

void ObjectiveEvaluator::OnMoveStart(const MoveInfo& move, const KRNCharacterInfo* who)
{
    // A move by anyone but the first player matters only as a cue: once the opponent's special
    // starts, the player's input is unblocked so that it can be answered.
    if (who != KRN::GetPlayer1()) {
        const Ptr<Card> card = KRN::p2ControlsScript->GetCurrentCard();
        const bool isAnswer = _activeObjective && _activeObjective->unblockInputOnOpponentSpecial;
        if (isAnswer && card && card->isSpecial()) SetPlayerInputBlocked(false);
        return;
    }
    // A new move can earn credit again, even if the one before has already been counted by
    // OnP2Hit.
    _lastP1MoveCredited = false;
    if (!_activeObjective) return JudgeMove(move);
    if (move.m_basicType != eBasicMoveType::TAUNT || !IsActiveType(Type::TauntCount)) return;
    // The taunt counts as soon as it starts. The flag is set before counting, because counting may
    // already complete the objective.
    _tauntLandedThisScenario = true;
    IncrementAndCheck();
}

void ObjectiveEvaluator::OnP1Hit()
{
    _currentStreak = 0;
    // This constraint belongs to the scenario, so it applies with and without an objective.
    if (!_activeScenario->constraints.allowHitReceived) Fail(FailReason::HitReceived);
}

/// Called when the player's fighter has hit the opponent. A move counts once, however often it hits.
void ObjectiveEvaluator::OnP2Hit()
{
    if (!_activeObjective) return JudgeHit();
    const Ptr<MoveInfo> move = KRN::p1ControlsScript->currentMove;
    if (!move || _lastP1MoveCredited) return;
    // Under SwipeCount, a swipe that hits three times adds 1, and a tap adds nothing and uses up
    // no credit.
    const bool counts = IsActiveType(Type::TapCount)      ? move->m_basicType == eBasicMoveType::T2T_ATTACK_TAP
                        : IsActiveType(Type::SwipeCount)  ? move->m_basicType == eBasicMoveType::T2T_ATTACK_SWIPE
                        : IsActiveType(Type::ChargeCount) ? move->m_chargeType != eChargeType::NONE
                                                          : false;
    if (!counts) return;
    _lastP1MoveCredited = true;
    IncrementAndCheck();
}

/// Called when the player has completed a special that reversed the opponent's.
void ObjectiveEvaluator::OnSpecialReversed()
{
    // A reversing special counts only here and not towards SpecialCount, because ListenToFight
    // sends each finished special to one of the two handlers.
    _activeObjective ? CountIf(Type::ReverseSpecialCount) : JudgeReversal();
}

/// Called when the player has completed a special.
void ObjectiveEvaluator::OnSpecialDone(eCardTier tier)
{
    if (!IsActiveType(Type::SpecialCount) && !(IsActiveType(Type::SpecialAfterTaunt) && _tauntLandedThisScenario))
        return;
    const SpecialTierGate gate = _activeObjective->specialTierGate;
    // A special of the wrong tier is ignored and isn't a failure. Gates other than these two
    // accept whatever IsSpecial accepts.
    const bool counts = gate == SpecialTierGate::SP1Only   ? tier == eCardTier::SP_SUPER
                        : gate == SpecialTierGate::SP3Only ? tier == eCardTier::SP_SHARED
                                                           : IsSpecial(tier);
    if (counts) IncrementAndCheck();
}

void ObjectiveEvaluator::OnDamage(float damage)
{
    if (!IsActiveType(Type::DealDamage) || _objectivePassed) return;
    // The sum keeps its fractions and is cut to whole points only for the count: two hits of 10.6
    // give 21, while cutting each hit would give 20.
    _damageDealtToOpponent += damage;
    const int target = _activeObjective->targetCount, dealt = static_cast<int>(_damageDealtToOpponent);
    // Damage beyond the target isn't shown: 130 of 100 appears as 100. A target of 0 has no such
    // limit and is met by the first damage event.
    SetCount(target > 0 ? std::min(dealt, target) : dealt);
    if (dealt >= target) Pass(false);
}

void ObjectiveEvaluator::OnGameQTEResult(QTEInfo::EventType type, QuickTimeEvents::EventResult result, bool isLast)
{
    using Result = QuickTimeEvents::EventResult;
    using Event = QTEInfo::EventType;
    const bool isPin = type == Event::PIN || type == Event::PIN_FORCE_END;
    const bool isHold = type == Event::SUBMISSION || type == Event::SUBMISSION_TAP;
    const bool isHit = result == Result::SUCCESS || result == Result::CRITICAL;
    // In this branch the player is the one who attacks. A pin succeeds with a hit, whereas a hold
    // is settled only by its last result.
    if (!QuickTimeEvents::_info.IsPlayerPin) {
        if (isPin && isHit && IsActiveType(Type::PinOpponent)) Pass(true);
        if (isHold && isLast && IsActiveType(Type::SubmitOpponent)) Pass(false);
        return;
    }
    if (!IsActiveType(Type::QTEEscape)) return;
    // The last result of a hold doesn't tell who prevailed, so the player's health decides: beaten
    // means given up, otherwise the player has escaped.
    const bool hasGivenUp = isHold && KRN::p1ControlsScript->m_healthManager->IsBeaten();
    if (isPin ? isHit : isHold && isLast && !hasGivenUp) return Pass(false);
    // A hold gets here only if the player has given up. A pin result that is neither a hit nor
    // FAIL leaves the objective open.
    if (isPin ? result == Result::FAIL : isHold && isLast) Fail(FailReason::MissedInput);
}

void ObjectiveEvaluator::OnFrame()
{
    if (!_isEvaluating || !KRN::p1ControlsScript || !KRN::p2ControlsScript) return;
    if (!_activeObjective) return CheckCombo();
    if (_objectivePassed) return;
    // For the health goal the target is a percentage: 30 becomes 0.3, and the clamp below treats
    // anything above 100 as 1.
    const float target = static_cast<float>(_activeObjective->targetCount) / 100.0f;
    const EnergySystem* energy = KRN::p1ControlsScript->MyEnergySystem();
    // QTEAutoTrigger has no condition of its own and passes in the first frame that gets this far.
    const bool isDone = IsActiveType(Type::QTEAutoTrigger) ||
                        (IsActiveType(Type::DamageToHealthThreshold) &&
                         KRN::p2ControlsScript->m_healthManager->FactorHealth() <= std::clamp(target, 0.0f, 1.0f)) ||
                        (IsActiveType(Type::FillEnergyBar) && energy && energy->m_energy >= EnergyTarget());
    if (isDone) return Pass(false);
    // Reached only while the objective is still open, so nothing more is staged once it has been
    // met.
    if (IsActiveType(Type::ReverseSpecialCount)) StageSpecial();
    if (IsActiveType(Type::DodgeCount)) MoveAwayFromRopes();
}
