// All drills, in the order in which they are shown. A packaged table.
#pragma once

#include "engine/data/DataAsset.h"
#include "player/drills/ScenarioDef.h"

class ScenarioDB : public DataAsset
{
public:
    static constexpr const char* ASSET_PATH = "22_Training/ScenarioDB";

    std::vector<ScenarioDef> scenarios;

    /// The packaged one. As long as the program runs, its drills stay where they are.
    static const ScenarioDB& Get();
    /// Null without one of that id.
    const ScenarioDef* GetScenario(const std::string& id) const;
    void Describe(Fields& f) override;
};
