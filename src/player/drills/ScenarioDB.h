// All drills, in the order in which they are shown. A packaged table.
#pragma once

#include "engine/data/DataAsset.h"
#include "player/drills/ScenarioDef.h"

class ScenarioDB : public DataAsset
{
public:
    static constexpr const char* ASSET_PATH = "22_Training/ScenarioDB";

    std::vector<ScenarioDef> scenarios;

    /// Returns the packaged table. Its drills stay at their addresses while the program runs.
    static const ScenarioDB& Get();
    /// Returns the drill with this id; null if there is none.
    const ScenarioDef* GetScenario(const std::string& id) const;
    void Describe(Fields& f) override;
};
