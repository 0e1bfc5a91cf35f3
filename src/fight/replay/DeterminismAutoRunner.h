// Plays one fight without a player, according to a DeterminismAutoRunPlan, and writes the outcome into the plan. Sits
// on its own object, which outlives every scene.
#pragma once

#include "engine/scene/Component.h"
#include "fight/replay/DeterminismAutoRunPlan.h"

enum class eCharacterNames : int;

class DeterminismAutoRunner : public Component
{
public:
    /// Begins the planned fight, if there is one; usually there is none. Called when the game starts.
    static void AutoSpawn();

    /// How the runner starts the fight. Tests replace it.
    struct WayIn
    {
        bool (*isOpen)();
        void (*take)(eCharacterNames first, eCharacterNames second);
    };
    static WayIn wayIn;

    void OnStarted() override;
    void Describe(Fields& f) override;

private:
    Routine Run();
    Routine Play();
    Routine WatchFight();
    Routine CaptureBurst();
    void ApplyTargetFrameRate();
    void RestoreTargetFrameRate();
    void Fail(std::string failure) { m_failure = std::move(failure); }
    void ReportDeviceStage(const std::string& stage);
    void ReportOutcome();

    DeterminismAutoRunPlan _plan;
    std::string m_failure; // why the planned fight has failed; empty if it hasn't
    bool m_isBootHang = false;
    struct FrameRate
    {
        int target;
        bool isSynced;
    };
    std::optional<FrameRate> m_usualFrameRate; // the original frame rate, while that of the plan is in force
};
