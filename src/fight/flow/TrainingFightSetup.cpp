#include "fight/flow/TrainingFightSetup.h"

#include "game/GameManager.h"

#include <algorithm>

const ScenarioDef* TrainingFightSetup::ActiveScenario()
{
    return GameManager::Mode() == eGameMode::TRAINING ? s_scenario : nullptr;
}

float TrainingFightSetup::PlayersHealth()
{
    const ScenarioDef* scenario = ActiveScenario();
    const float start = scenario ? scenario->playerStartHealthPercent : 0.0f;
    return start > 0.0f ? std::min(start, 1.0f) : 1.0f;
}

void TrainingFightSetup::Choose(const ScenarioDef& scenario, Difficulty difficulty)
{
    s_scenario = &scenario;
    s_difficulty = difficulty;
}
