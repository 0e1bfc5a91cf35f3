// Which drill comes after another.
#pragma once

class ScenarioDB;
struct ScenarioDef;

namespace RecommendationEngine {

/// The first that it recommends and that there is, else the first of all, even if that is the same. Null where there is
/// none.
const ScenarioDef* GetRecommendedNext(const ScenarioDef* current, const ScenarioDB& drills);

}
