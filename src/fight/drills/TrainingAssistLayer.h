// Helps players who still need it: the banner names the key to press, and time slows down when the player has to be
// quick.
#pragma once

#include "engine/base/Connections.h"
#include "fight/drills/DrillPart.h"
#include "fight/flow/TaughtFight.h"
#include "player/drills/ScenarioDef.h"

#include <optional>

class KRNCharacterInfo;
class MoveInfo;

class TrainingAssistLayer : public DrillPart<TrainingAssistLayer>
{
public:
    /// The help of the running drill.
    AssistConfig active;

    void UpdateAssistsFromActiveScenario();
    void OnCreated() override;
    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void OnMove(const MoveInfo& move, const KRNCharacterInfo* who);
    void SlowDown(bool isSlow);

    std::optional<TaughtFight> m_slow;
    bool m_isBlowComing = false;
    Connections m_listening;
};
