#include "fight/flow/TrainingFightSetup.h"

#include "game/GameManager.h"

const ScenarioDef* TrainingFightSetup::ActiveScenario()
{
    return GameManager::Mode() == eGameMode::TRAINING ? s_scenario : nullptr;
}

void TrainingFightSetup::Choose(const ScenarioDef& scenario, Difficulty difficulty)
{
    s_scenario = &scenario;
    s_difficulty = difficulty;
}
