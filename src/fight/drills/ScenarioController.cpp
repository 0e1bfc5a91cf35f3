/*
 * Leads an attempt from result to result: StartNewScenario prepares the fight and hands the first
 * objective to ObjectiveEvaluator, whose verdicts arrive in OnObjectiveEvaluated. A verdict either
 * starts the delayed step to the next objective or goes to EndAttempt, which locks the fight and
 * shows the end at once or when the ring is calm. CountDown adds a failure of its own when the
 * time runs out. IsOver, made of CurrentState and _completionPending, guards this path, so
 * verdicts after the deciding one are ignored. RestoreFight undoes what an attempt has set up, and
 * runs before each new one.
 */
#include "fight/drills/ScenarioController.h"

#include "engine/base/Fields.h"
#include "engine/scene/Time.h"
#include "fight/drills/CombatRest.h"
#include "fight/drills/DifficultyModifierLayer.h"
#include "fight/drills/ObjectiveEvaluator.h"
#include "fight/drills/OpponentBehaviorProfiler.h"
#include "fight/drills/TrainingResetController.h"
#include "fight/engine/KRN.h"
#include "fight/events/NoticeEvents.h"
#include "player/drills/TrainingProgressStore.h"
#include "services/analytics/Reports.h"
#include "services/logging/GameLog.h"
#include "ui/framework/UIManager.h"

// The choice is kept in TrainingFightSetup, not here, and can be null; callers that dereference it
// rely on a drill having been chosen.
static const ScenarioDef* ChosenDrill() { return TrainingFightSetup::ActiveScenario(); }

void ScenarioController::Describe(Fields& f)
{
    SKIPPED(f, CurrentState, RemainingTime, CurrentObjectiveIndex, m_clock, m_lockdown, _completionPending, _qteActive,
            _startTime, m_listening);
}

void ScenarioController::OnCreated()
{
    TrainingFightSetup::drill = this;
    m_listening.Add(QuickTimeEvents::OnQTEInitEvent, this, [this](const QTEInfo&) { _qteActive = true; });
    m_listening.Add(QuickTimeEvents::OnQTEResetEvent, this, [this] { _qteActive = false; });
    // Leaving the fight's scene ends the drill by whatever way the player left, so no routine or
    // restriction outlasts it.
    m_listening.Add(Scenes::Unloaded(), this, [this](const Scene& scene) {
        if (scene.Name() == "_Game") ResetToNone();
    });
}

// TrainingFightSetup holds a bare pointer to this object, which would dangle otherwise.
void ScenarioController::OnDestroyed() { TrainingFightSetup::drill = nullptr; }

// --- Its states

void ScenarioController::TransitionToState(TrainingState state)
{
    // The new state is stored before the event is raised, so listeners that read CurrentState, as
    // TrainingAssistLayer does, see it. Entering the same state again raises nothing.
    if (std::exchange(CurrentState, state) != state) OnStateChanged(state);
}

void ScenarioController::GoToScenarioSelect()
{
    RestoreFight();
    TransitionToState(TrainingState::SCENARIO_SELECT);
}

void ScenarioController::ResetToNone()
{
    // Must come before the state changes: RestoreFight reads it through IsOver to tell whether a
    // running attempt is being quit.
    RestoreFight();
    CurrentState = TrainingState::NONE;
}

/// Restores the fight as it would be without the drill, however the drill has ended.
void ScenarioController::RestoreFight()
{
    // An attempt that is already decided has reported its win or loss in EndAttempt and isn't
    // reported again, even if its end hasn't been shown yet.
    if (!IsOver()) ReportEnd("Quit");
    // Stops a pending step to the next objective or a pending end screen, which would otherwise
    // break into the next attempt.
    StopAllRoutines();
    _completionPending = _qteActive = false;
    if (ObjectiveEvaluator* judge = ObjectiveEvaluator::Instance()) judge->StopEvaluating();
    if (OpponentBehaviorProfiler* opponent = OpponentBehaviorProfiler::Instance()) opponent->ClearProfile();
    m_lockdown.reset();
    m_clock.reset();
}

// --- An attempt

void ScenarioController::StartNewScenario(const ScenarioDef& scenario, Difficulty difficulty, bool firstDrill)
{
    // Comes before Choose, so that a "Quit" is reported with the name and start time of the old
    // drill.
    RestoreFight();
    TrainingFightSetup::Choose(scenario, difficulty);
    CurrentObjectiveIndex = 0;
    // A negative limit becomes 0, which means no limit.
    RemainingTime = std::max(scenario.timeLimit, 0.0f);
    m_clock.emplace().StopClock();
    ObjectiveEvaluator::Current().ResetScenarioScopedState();
    if (!firstDrill) TrainingResetController::ResetCombatState();
    TrainingResetController::SetStartValues(scenario);
    OpponentBehaviorProfiler::Current().ApplyProfile(scenario, difficulty);
    _startTime = Time::RealSinceStart();
    // Has to precede the first objective, since OnObjectiveEvaluated drops verdicts while the
    // state isn't SCENARIO_RUNNING. It also has to follow Choose, because listeners read the
    // chosen drill.
    TransitionToState(TrainingState::SCENARIO_RUNNING);
    GameLog::Info(Text::Format("ScenarioController: Started scenario '{0}' [{1} objectives] at difficulty '{2}'",
                               scenario.name, ObjectiveCount(), EnumText(difficulty)));
    BeginCurrentObjective();
}

void ScenarioController::ResetCurrentScenario()
{
    if (!ChosenDrill()) return;
    // Leaves SCENARIO_RUNNING for a moment, so that StartNewScenario enters it as a real change
    // and listeners are told even if the attempt was still running. RestoreFight then finds the
    // attempt over and reports no "Quit".
    TransitionToState(TrainingState::RESET_PENDING);
    UIManager::OnGameUITransitionEvent(UIManager::GameState::FIGHT);
    StartNewScenario(*ChosenDrill(), TrainingFightSetup::ActiveDifficulty(), false);
}

int ScenarioController::ObjectiveCount() const
{
    return ChosenDrill() ? static_cast<int>(ChosenDrill()->objectives.size()) : 0;
}

const ObjectiveDef* ScenarioController::CurrentObjective() const
{
    // In a drill without objectives the count is 0, so index 0 is already out of range and the
    // result is null.
    const bool isThere = CurrentObjectiveIndex >= 0 && CurrentObjectiveIndex < ObjectiveCount();
    return isThere ? &ChosenDrill()->objectives[static_cast<size_t>(CurrentObjectiveIndex)] : nullptr;
}

void ScenarioController::BeginCurrentObjective()
{
    ObjectiveEvaluator& judge = ObjectiveEvaluator::Current();
    const ObjectiveDef* objective = CurrentObjective();
    // Drills with rules instead of objectives raise no OnObjectiveAdvanced.
    if (!objective) return judge.StartEvaluating(*ChosenDrill());
    judge.StartEvaluatingObjective(*objective, *ChosenDrill());
    OnObjectiveAdvanced(CurrentObjectiveIndex, *objective);
    GameLog::Info(Text::Format("ScenarioController: Objective {0}/{1} — '{2}' ({3})", CurrentObjectiveIndex + 1,
                               ObjectiveCount(), objective->description, EnumText(objective->type)));
}

/// Begins the next objective after a short delay, in which the attempt can still fail.
Routine ScenarioController::DelayedAdvanceToNextObjective()
{
    // Until the delay is over, the index and the restrictions are still those of the objective
    // just passed, and the drill's time runs on.
    co_await Seconds(NEXT_OBJECTIVE_DELAY_SECONDS);
    ObjectiveEvaluator::Current().StopEvaluating();
    ++CurrentObjectiveIndex;
    BeginCurrentObjective();
}

void ScenarioController::OnObjectiveEvaluated(bool success, FailReason reason, bool immediate)
{
    if (IsOver()) return;
    // With three objectives, indices 0 and 1 lead on and 2 ends the drill. Without objectives the
    // bound is -1, so a first success ends it.
    if (!success || CurrentObjectiveIndex >= ObjectiveCount() - 1) return EndAttempt(success, reason, immediate);
    // A second success during the delay starts the delay anew instead of skipping an objective.
    StopAllRoutines();
    StartRoutine(DelayedAdvanceToNextObjective());
}

void ScenarioController::EndAttempt(bool success, FailReason reason, bool immediate)
{
    // If the attempt fails during the delay, the next objective must not begin any more.
    StopAllRoutines();
    ObjectiveEvaluator::Current().StopEvaluating();
    OpponentBehaviorProfiler::Current().ClearProfile();
    m_lockdown.emplace();
    m_lockdown->Allow({});
    m_lockdown->HoldOpponent(true);
    // From here on IsOver is true although CurrentState stays SCENARIO_RUNNING until the end is
    // shown.
    _completionPending = true;
    ReportEnd(success ? "Win" : "Loss");
    // saved at once, since the player may leave before the end is shown
    if (success) TrainingProgressStore::MarkCompleted(ChosenDrill()->id);
    if (!immediate) {
        StartRoutine(ShowEndScreenWhenSettled(success, reason));
        return;
    }
    m_lockdown->SetPace(0.0f);
    ShowEndScreenNow(success, reason);
}

void ScenarioController::LeaveFreeze()
{
    // Only the pace is restored; both fighters stay locked until RestoreFight clears m_lockdown.
    if (m_lockdown) m_lockdown->SetPace(1.0f);
}

// --- Its end

std::string ScenarioController::ActivityInRing() const
{
    return _qteActive ? "QTE on screen" : CombatRest::ActivityInRing();
}

Routine ScenarioController::ShowEndScreenWhenSettled(bool success, FailReason reason)
{
    std::string blockedBy;
    float calm = 0.0f;
    // The calm has to last 0.5 seconds without a break: a disturbance after 0.4 seconds sets it
    // back to 0. After 25 seconds the end is shown in any case, so a fight that never settles
    // can't hold it back.
    for (float left = COMPLETION_WAIT_TIMEOUT; calm < COMPLETION_SETTLE_SECONDS && left > 0.0f; left -= Time::Delta()) {
        const std::string disturbance = ActivityInRing();
        calm = disturbance.empty() ? calm + Time::Delta() : 0.0f;
        // Logs a cause only when it differs from the last one, not in every frame.
        if (!disturbance.empty() && std::exchange(blockedBy, disturbance) != disturbance)
            GameLog::Info("ScenarioController: Holding the end screen — " + disturbance + ".");
        co_await NextFrame();
    }
    if (calm < COMPLETION_SETTLE_SECONDS)
        GameLog::Warn("ScenarioController: Timed out waiting for the fighters to settle after scenario end (last "
                      "blocked by: " +
                      (blockedBy.empty() ? "nothing" : blockedBy) + ") — showing the end screen anyway.");
    ShowEndScreenNow(success, reason);
}

void ScenarioController::ReportEnd(const char* result)
{
    constexpr double minute = 60.0;
    if (!ChosenDrill()) return;
    // Measured in real time, so pauses and slowed time count in full: 90 seconds are reported as
    // 1.5 minutes.
    Reports::Record("OnPracticeFightEnd", {{"drill", ChosenDrill()->name},
                                           {"result", result},
                                           {"minutes", (Time::RealSinceStart() - _startTime) / minute}});
}

void ScenarioController::ShowEndScreenNow(bool success, FailReason reason)
{
    _completionPending = false;
    GameLog::Info(success ? "ScenarioController: Scenario complete!"
                          : "ScenarioController: Scenario failed (" + EnumText(reason) + ").");
    NoticeEvents::OnUpdateResetEvent();
    UIManager::OnGameUITransitionEvent(UIManager::GameState::REWARDS);
    // Comes before OnScenarioEnded, so that its listeners already find IsEndShown true.
    TransitionToState(TrainingState::SCENARIO_END_SCREEN);
    OnScenarioEnded(success, reason);
}

// --- During a drill

bool ScenarioController::AllowsDamage() const
{
    const ObjectiveDef* objective = CurrentObjective();
    // Without a current objective, as in drills that have rules instead, damage isn't allowed.
    return objective &&
           (objective->type == ObjectiveType::DealDamage || objective->type == ObjectiveType::DamageToHealthThreshold ||
            objective->type == ObjectiveType::PinOpponent);
}

std::optional<float> ScenarioController::SecondsLeft() const
{
    // The time left is still given after the end and during a reset, so it stays at the value
    // where the attempt stopped.
    const bool hasBegun = CurrentState != TrainingState::NONE && CurrentState != TrainingState::SCENARIO_SELECT;
    const bool isTimed = ChosenDrill() && ChosenDrill()->timeLimit > 0.0f && hasBegun;
    return isTimed ? std::optional(RemainingTime) : std::nullopt;
}

void ScenarioController::OnFrame()
{
    if (IsOver()) return;
    CountDown();
}

/// Counts down the drill's time, also while the fight waits for the player's first input in a hold, but not while the
/// game is paused.
void ScenarioController::CountDown()
{
    // Covers drills without a limit, whose time is 0 from the start.
    if (RemainingTime <= 0.0f) return;
    const UIManager::GameState screen = UIManager::GetStateGame();
    const bool isPaused = screen == UIManager::GameState::PAUSE || screen == UIManager::GameState::CHEAT;
    const bool isFrozen = ObjectiveEvaluator::Current().IsQTEInputFreezeActive() && !isPaused;
    // A frozen hold sets the fight's pace to 0, so scaled time would stand still and the player
    // could wait forever.
    RemainingTime -= isFrozen ? Time::UnscaledDelta() : Time::Delta();
    if (RemainingTime > 0.0f) return;
    RemainingTime = 0.0f;
    OnObjectiveEvaluated(false, FailReason::TimeExpired, false);
}
