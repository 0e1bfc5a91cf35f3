#include "player/drills/ScenarioDB.h"

#include "engine/base/Fields.h"

#include <algorithm>

void ScenarioDB::Describe(Fields& f) { MEMBERS(f, scenarios); }

const ScenarioDB& ScenarioDB::Get()
{
    static const ScenarioDB& none = *new ScenarioDB;
    static const auto& packaged = *new std::shared_ptr<const ScenarioDB>(Resources::Load<ScenarioDB>(ASSET_PATH));
    return packaged ? *packaged : none;
}

const ScenarioDef* ScenarioDB::GetScenario(const std::string& id) const
{
    const auto found = std::ranges::find(scenarios, id, &ScenarioDef::id);
    return found == scenarios.end() ? nullptr : &*found;
}
