// Leads a match from its intro to its result. Sits on the fight scene's object "LevelManagers".
#pragma once

#include "engine/scene/Component.h"

class EnergySystem;
class PanelGameInput;

// At rest: the flow of a match.
class LevelManager : public Component
{
public:
    Ref<EnergySystem> m_playerEnergySystem;
    Ref<EnergySystem> m_opponentEnergySystem;
    Ref<PanelGameInput> m_inputHandler;
    // Seconds until they may play again.
    float lastToeToToePlayTime = 0.0f;
    float lastSubmissionLoopPlayTime = 0.0f;
    int m_reversalCount = 0;

    /// What a frame does, on the fixed step.
    void DeterminismFixedTick();
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void CountDown(float seconds);
};
