#include "fight/flow/LevelManager.h"

#include "engine/base/Fields.h"
#include "engine/scene/Time.h"
#include "fight/combat/EnergySystem.h"
#include "fight/input/PanelGameInput.h"

void LevelManager::DeterminismFixedTick()
{
    if (lastSubmissionLoopPlayTime > 0.0f) lastSubmissionLoopPlayTime -= Time::FixedDelta();
    if (lastToeToToePlayTime > 0.0f) lastToeToToePlayTime -= Time::FixedDelta();
}

void LevelManager::Describe(Fields& f)
{
    MEMBERS(f, m_playerEnergySystem, m_opponentEnergySystem, m_inputHandler, lastToeToToePlayTime,
            lastSubmissionLoopPlayTime, m_reversalCount);
}
