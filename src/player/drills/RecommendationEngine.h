// Which drill is recommended after another one.
#pragma once

class ScenarioDB;
struct ScenarioDef;

namespace RecommendationEngine {

/// Returns the first existing drill that the current one recommends; otherwise the first drill of all, even if it is
/// the current one. Null if there are no drills.
const ScenarioDef* GetRecommendedNext(const ScenarioDef* current, const ScenarioDB& drills);

}
