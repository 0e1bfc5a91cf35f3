#include "fight/drills/TrainingAssistLayer.h"

#include "engine/base/Fields.h"
#include "fight/controller/ControlsScript.h"
#include "fight/drills/ObjectiveEvaluator.h"
#include "fight/drills/ScenarioController.h"
#include "fight/engine/KRN.h"
#include "fight/events/SpecialEvents.h"
#include "fight/moves/MoveInfo.h"

void TrainingAssistLayer::Describe(Fields& f) { SKIPPED(f, active, m_slow, m_isBlowComing, m_listening); }

void TrainingAssistLayer::OnCreated()
{
    m_listening.Add(ScenarioController::OnStateChanged, this,
                    [this](TrainingState) { UpdateAssistsFromActiveScenario(); });
    m_listening.Add(SpecialEvents::OnSpecialReversalEvent, this, [this](eButton button, float) {
        SlowDown(active.showReversalIndicator && button != eButton::MAX);
    });
    m_listening.Add(KRN::OnMove, this,
                    [this](const Ptr<MoveInfo>& move, const KRNCharacterInfo* who) { OnMove(*move, who); });
}

void TrainingAssistLayer::UpdateAssistsFromActiveScenario()
{
    const bool isNeeded = ScenarioController::Current().CurrentState == TrainingState::SCENARIO_RUNNING &&
                          TrainingFightSetup::ActiveDifficulty() <= Difficulty::Standard;
    active = isNeeded ? TrainingFightSetup::ActiveScenario()->assistDefaults : AssistConfig();
    m_isBlowComing = false;
    SlowDown(false);
}

/// In drills about dodging, slows time down when the opponent begins a blow: a light one lands after a fifth of a
/// second, too fast for a player to see it and react.
void TrainingAssistLayer::OnMove(const MoveInfo& move, const KRNCharacterInfo* who)
{
    if (!active.showOpponentFlash || !ObjectiveEvaluator::Current().IsActiveType(ObjectiveType::DodgeCount)) return;
    m_isBlowComing = who == KRN::GetPlayer2() && !move.hits.empty();
    SlowDown(m_isBlowComing);
}

/// Keeps time slow until the blow has landed, or the player has reacted.
void TrainingAssistLayer::OnFrame()
{
    if (!m_isBlowComing) return;
    const Ptr<MoveInfo> blow = KRN::p2ControlsScript ? KRN::p2ControlsScript->currentMove : nullptr;
    if (blow && blow->currentFrameData != CurrentFrameData::RecoveryFrames) return;
    m_isBlowComing = false;
    SlowDown(false);
}

void TrainingAssistLayer::SlowDown(bool isSlow)
{
    const float slow = m_isBlowComing ? 0.15f : 0.25f;
    if (isSlow == m_slow.has_value()) return;
    m_slow.reset();
    if (isSlow) m_slow.emplace().SetPace(slow);
}
