// Leads a drill from its first objective to its result: begins the objectives in order, counts the time, and holds the
// fight back once the drill is won or lost, until both fighters stand again and the end can be shown.
#pragma once

#include "engine/base/Connections.h"
#include "fight/drills/DrillPart.h"
#include "fight/flow/TaughtFight.h"
#include "fight/flow/TrainingFightSetup.h"

#include <optional>

NAMED_ENUM(TrainingState, NONE, SCENARIO_SELECT, SCENARIO_RUNNING, SCENARIO_END_SCREEN, RESET_PENDING)

class ScenarioController : public DrillPart<ScenarioController>, public TrainingFightSetup::Drill
{
public:
    // how long both fighters stand still before the end is shown
    static constexpr float COMPLETION_SETTLE_SECONDS = 0.5f;
    static constexpr float COMPLETION_WAIT_TIMEOUT = 25.0f;
    static constexpr float NEXT_OBJECTIVE_DELAY_SECONDS = 0.8f;

    [[clang::no_destroy]] static inline constinit Event<TrainingState> OnStateChanged;
    /// Raised when the end is shown, with whether the player has won, and if not, the reason.
    [[clang::no_destroy]] static inline constinit Event<bool, FailReason> OnScenarioEnded;
    /// Raised when an objective begins, with its index in the drill.
    [[clang::no_destroy]] static inline constinit Event<int, const ObjectiveDef&> OnObjectiveAdvanced;

    TrainingState CurrentState = TrainingState::NONE;
    float RemainingTime = 0.0f; // seconds until the drill is lost; 0: no limit
    int CurrentObjectiveIndex = 0;

    /// Returns the objective that is due; null if there is none: some drills have rules instead of objectives.
    const ObjectiveDef* CurrentObjective() const;
    int ObjectiveCount() const;
    /// Whether the drill is decided and waits for the fighters to come to rest.
    bool IsCompletionPending() const { return _completionPending; }

    /// Begins a drill. With `firstDrill`, the fight has just begun; otherwise it is put back to the state in which an
    /// attempt begins.
    void StartNewScenario(const ScenarioDef& scenario, Difficulty difficulty, bool firstDrill);
    /// Begins with the drill's first objective again, in the same fight.
    void ResetCurrentScenario();
    void GoToScenarioSelect();
    /// Ends the drill without raising an event.
    void ResetToNone();
    void TransitionToState(TrainingState state);
    /// Called with the result of an objective. Goes on to the next one, or ends the drill if this was the last one or
    /// has failed. `immediate`: the end is shown at once.
    void OnObjectiveEvaluated(bool success, FailReason reason, bool immediate);
    /// Lets time run again after the end, since the player leaves the drill.
    void LeaveFreeze();

    // --- For the fight

    bool IsOver() const override { return CurrentState != TrainingState::SCENARIO_RUNNING || _completionPending; }
    bool IsEndShown() const override { return CurrentState == TrainingState::SCENARIO_END_SCREEN; }
    bool AllowsDamage() const override;
    std::optional<float> SecondsLeft() const override;

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;

private:
    void BeginCurrentObjective();
    Routine DelayedAdvanceToNextObjective();
    void EndAttempt(bool success, FailReason reason, bool immediate);
    Routine ShowEndScreenWhenSettled(bool success, FailReason reason);
    void ShowEndScreenNow(bool success, FailReason reason);
    void RestoreFight();
    void ReportEnd(const char* result);
    std::string ActivityInRing() const;
    void CountDown();

    std::optional<TaughtFight> m_clock;    // stops the round's clock for as long as it has a value
    std::optional<TaughtFight> m_lockdown; // stops all actions of both fighters for as long as it has a value
    bool _completionPending = false;
    bool _qteActive = false;
    double _startTime = 0.0; // when the attempt began
    Connections m_listening;
};
