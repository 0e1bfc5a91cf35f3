/*
 * Tries the current drill's recommended ids in their order, skipping empty and unknown ones;
 * without a current drill there are no ids, so the table's first drill is the answer.
 */
#include "player/drills/RecommendationEngine.h"

#include "player/drills/ScenarioDB.h"

const ScenarioDef* RecommendationEngine::GetRecommendedNext(const ScenarioDef* current, const ScenarioDB& drills)
{
    for (const std::string& id : current ? current->recommendedNext : std::vector<std::string>())
        if (const ScenarioDef* next = id.empty() ? nullptr : drills.GetScenario(id)) return next;
    return drills.scenarios.empty() ? nullptr : &drills.scenarios.front();
}
