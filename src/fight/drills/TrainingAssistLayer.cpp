#include "fight/drills/TrainingAssistLayer.h"

#include "engine/base/Fields.h"
#include "fight/drills/ScenarioController.h"
#include "fight/events/SpecialEvents.h"
#include "fight/kinds/eButton.h"

void TrainingAssistLayer::Describe(Fields& f) { SKIPPED(f, active, m_slow, m_listening); }

void TrainingAssistLayer::OnCreated()
{
    m_listening.Add(ScenarioController::OnStateChanged, this,
                    [this](TrainingState) { UpdateAssistsFromActiveScenario(); });
    m_listening.Add(SpecialEvents::OnSpecialReversalEvent, this, [this](eButton button, float) {
        SlowDown(active.showReversalIndicator && button != eButton::MAX);
    });
}

void TrainingAssistLayer::UpdateAssistsFromActiveScenario()
{
    const ScenarioController& drill = ScenarioController::Current();
    const bool isNeeded =
        drill.CurrentState == TrainingState::SCENARIO_RUNNING && drill.ActiveDifficulty <= Difficulty::Standard;
    active = isNeeded ? drill.ActiveScenario->assistDefaults : AssistConfig();
    SlowDown(false);
}

void TrainingAssistLayer::SlowDown(bool isSlow)
{
    constexpr float slow = 0.35f;
    if (isSlow == m_slow.has_value()) return;
    m_slow.reset();
    if (isSlow) m_slow.emplace().SetPace(slow);
}
