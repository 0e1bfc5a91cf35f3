// Leads a drill from its first objective to its result: begins one after the other, counts its time, and holds the
// fight back once it is won or lost, until both fighters stand again and the end can be shown. There is one as long as
// the program runs.
#pragma once

#include "engine/base/Connections.h"
#include "engine/scene/Component.h"
#include "fight/flow/TaughtFight.h"
#include "fight/flow/TrainingFightSetup.h"

class ControlsScript;

NAMED_ENUM(TrainingState, NONE, SCENARIO_SELECT, CHAR_SELECT, SCENARIO_RUNNING, SCENARIO_END_SCREEN, RESET_PENDING)

// At rest: all of it.
class ScenarioController : public Component, public TrainingFightSetup::Drill
{
public:
    static constexpr float COMPLETION_SETTLE_SECONDS = 0.5f; // that both stand still before the end is shown
    static constexpr float COMPLETION_WAIT_TIMEOUT = 25.0f;
    static constexpr float NEXT_OBJECTIVE_DELAY_SECONDS = 0.8f;
    static constexpr float INPUT_WATCHDOG_INTERVAL = 0.5f;

    [[clang::no_destroy]] static inline constinit Event<TrainingState> OnStateChanged;
    /// Its end is shown: whether he has won, and otherwise why not.
    [[clang::no_destroy]] static inline constinit Event<bool, FailReason> OnScenarioEnded;
    [[clang::no_destroy]] static inline constinit Event<float> OnTimerUpdated; // seconds left
    /// An objective begins, with its place in the drill.
    [[clang::no_destroy]] static inline constinit Event<int, const ObjectiveDef&> OnObjectiveAdvanced;

    /// Null before the first drill.
    static ScenarioController* Instance();
    /// Made when first asked for.
    static ScenarioController& Get();

    const ScenarioDef* ActiveScenario = nullptr;
    const ScenarioDef* PendingScenario = nullptr; // chosen in the list
    Difficulty ActiveDifficulty = Difficulty::Beginner;
    TrainingState CurrentState = TrainingState::NONE;
    float RemainingTime = 0.0f;
    bool IsTimerActive = false;
    int CurrentObjectiveIndex = 0;

    /// Null without one: an old drill has none at all.
    const ObjectiveDef* CurrentObjective() const;
    int ObjectiveCount() const;
    bool IsCompletionPending() const { return _completionPending; }
    /// The fight is quiet enough for the end; otherwise blockedBy says what isn't, for the log.
    bool IsCombatSettled(std::string& blockedBy) const;
    bool IsCombatSettledNow() const;

    void StartNewScenario(const ScenarioDef& scenario, Difficulty difficulty, bool firstDrill);
    /// From its first objective, in the same fight.
    void ResetCurrentScenario();
    void GoToScenarioSelect();
    void GoToCharSelect();
    /// Nobody is told.
    void ResetToNone();
    void TransitionToState(TrainingState state);
    /// From whoever judges. Immediate: the end is shown at once.
    void OnObjectiveEvaluated(bool success, FailReason reason, bool immediate);
    /// Once an attempt, whichever comes first.
    void ReportFightEnd(bool won, bool quit);
    static float GetDrillTimerDelta();
    void SetPlayerFightInputDisabled(bool disabled);

    // As the fight sees it.
    bool IsOver() const override;
    bool IsEndShown() const override { return CurrentState == TrainingState::SCENARIO_END_SCREEN; }
    bool AllowsDamage() const override;
    float ClockDelta() const override { return GetDrillTimerDelta(); }

    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;

private:
    void BeginCurrentObjective();
    Routine DelayedAdvanceToNextObjective();
    void CompleteScenario(bool immediate);
    void FailScenario(FailReason reason);
    Routine ShowEndScreenWhenSettled(bool success, FailReason reason);
    void ShowEndScreenNow(bool success, FailReason reason);
    void CancelPendingCompletionWait();
    void RunInputWatchdog();

    TaughtFight m_lockdown;
    bool _completionPending = false;
    bool _qteActive = false;
    bool _fightEndReported = false;
    float _inputWatchdogTimer = 0.0f;
    double _drillStartRealtime = 0.0;
    RoutineHandle _completionRoutine, _advanceRoutine;
    Connections m_listening;
};
