/*
 * Loads the packaged table of drills on the first call of Get and finds drills in it by a linear
 * search for their id.
 */
#include "player/drills/ScenarioDB.h"

#include "engine/base/Fields.h"

#include <algorithm>

void ScenarioDB::Describe(Fields& f) { MEMBERS(f, scenarios); }

static std::shared_ptr<const ScenarioDB> LoadPackaged()
{
    DataAsset::Register<ScenarioDB>();
    const auto packaged = Resources::Load<ScenarioDB>(ScenarioDB::ASSET_PATH);
    // An empty table stands in for one that can't be loaded, so that Get can dereference the
    // pointer without a check.
    return packaged ? packaged : std::make_shared<ScenarioDB>();
}

const ScenarioDB& ScenarioDB::Get()
{
    // The pointer is allocated and not freed, so the table outlives other static objects at exit.
    static const auto& packaged = *new auto(LoadPackaged());
    return *packaged;
}

const ScenarioDef* ScenarioDB::GetScenario(const std::string& id) const
{
    const auto found = std::ranges::find(scenarios, id, &ScenarioDef::id);
    return found == scenarios.end() ? nullptr : &*found;
}
