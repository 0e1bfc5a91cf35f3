#include "fight/flow/LevelManager.h"

#include "determinism/services/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/scene/Time.h"
#include "fight/combat/EnergySystem.h"
#include "fight/input/PanelGameInput.h"

void LevelManager::DeterminismFixedTick() { CountDown(Time::FixedDelta()); }

void LevelManager::OnFrame()
{
    if (!DeterminismMode::DrivesRenderTickers) CountDown(Time::Delta());
}

void LevelManager::CountDown(float seconds)
{
    if (lastSubmissionLoopPlayTime > 0.0f) lastSubmissionLoopPlayTime -= seconds;
    if (lastToeToToePlayTime > 0.0f) lastToeToToePlayTime -= seconds;
}

void LevelManager::Describe(Fields& f)
{
    MEMBERS(f, m_playerEnergySystem, m_opponentEnergySystem, m_inputHandler, lastToeToToePlayTime,
            lastSubmissionLoopPlayTime, m_reversalCount);
}
