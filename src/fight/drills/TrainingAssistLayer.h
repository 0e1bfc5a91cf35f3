// Helps those who still need it: the banner says which key does it, and time goes slowly while a special can be turned
// round.
#pragma once

#include "engine/base/Connections.h"
#include "fight/drills/DrillPart.h"
#include "fight/flow/TaughtFight.h"
#include "player/drills/ScenarioDef.h"

#include <optional>

class TrainingAssistLayer : public DrillPart<TrainingAssistLayer>
{
public:
    /// Of the running drill.
    AssistConfig active;

    void UpdateAssistsFromActiveScenario();
    void OnCreated() override;
    void Describe(Fields& f) override;

private:
    void SlowDown(bool isSlow);

    std::optional<TaughtFight> m_slow;
    Connections m_listening;
};
