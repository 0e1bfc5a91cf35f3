// The running fight as the determinism layer sees it, and the objects that a run needs: a recorder of its inputs, or a
// recording that replaces both players; clips that move with the steps; and their tables.
#pragma once

#include "determinism/run/IDeterministicFight.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "fight/replay/InputRecorder.h"

#include <optional>

class AnimatorControl;
class ControlsScript;
class KRN;

class FightInRuns final : public IDeterministicFight
{
public:
    static void Install();

    void CaptureRoots(IRootCapture& state) override;
    void WriteState(FightStateWriter& writer) override;
    std::vector<HeapObject*> Definitions() override;
    std::vector<Figure> Figures() override;
    std::vector<Part> Parts() override;
    void GoBack(const std::function<void()>& restore) override;

    bool HasSteps() override;
    void RunStep() override;
    void BeginStep() override;
    void EndStep() override;

    void BeginRun(const DeterminismArmFile& arm, DeterminismRunLog& log) override;
    LineUp GetLineUp() override;
    void EndRun() override;

private:
    /// A fighter, and the name for this fighter in the run's log, such as "p2" or "p1.team[1]".
    struct Contestant
    {
        std::string name;
        Ref<ControlsScript> fighter;
    };
    /// Returns first the two fighters in the ring, who may be null, then the waiting partners.
    static std::vector<Contestant> Contestants();

    void StartReplay(const std::string& fileName);
    void EndWithRecording();
    void TakeAnimators();
    void LogAnimators() const;
    void GiveBackAnimators();
    void SaveRecording();
    void LogReplay();

    /// A fighter whose clips are driven by the steps.
    struct SteppedAnimator
    {
        Ref<AnimatorControl> wrapper;
        bool wasStepped = false; // whether steps already drove the clips when the run began; restored at its end
    };

    Ref<KRN> m_hub;
    DeterminismRunLog* m_log = nullptr; // the run's log; null if there is no run
    std::vector<Connection> m_connections;
    std::optional<InputRecorder> m_recorder;
    std::string m_recordingName;
    std::optional<int> m_lastStep; // last step of the recording that is played, since the beginning of the round
    std::vector<SteppedAnimator> m_steppedAnimators;
};

/// The animator of the fighter's figure; null for null.
Animator* AnimatorOf(ControlsScript* fighter);
