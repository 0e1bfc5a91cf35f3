#include "screens/drills/PanelTrainingUIOverlay.h"

#include "core/input/DeviceInUse.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/scene/UnscaledWait.h"
#include "fight/cards/Card.h"
#include "fight/controller/ControlsScript.h"
#include "fight/drills/ObjectiveEvaluator.h"
#include "fight/drills/ScenarioController.h"
#include "fight/drills/TrainingAssistLayer.h"
#include "fight/engine/KRN.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/moves/MoveMapBase.h"
#include "player/drills/UILoc.h"
#include "screens/drills/PanelTutorialProgress_Practice.h"

LISTED_COMPONENT(PanelTrainingUIOverlay);

using Banner = PanelTutorialProgress_Practice;

void PanelTrainingUIOverlay::Describe(Fields& f)
{
    SKIPPED(f, _isShown, _hiddenForCinematic, _hiddenForScenarioEnd, m_listening);
}

void PanelTrainingUIOverlay::OnCreated()
{
    m_listening.Add(ScenarioController::OnObjectiveAdvanced, this, [this](int index, const ObjectiveDef&) {
        if (_isShown) Push(index > 0);
    });
    m_listening.Add(ObjectiveEvaluator::OnCountChanged, this, &PanelTrainingUIOverlay::OnCountChanged);
    m_listening.Add(DeviceInUse::Changed(), this, [this] {
        if (_isShown) Push(false);
    });
}

void PanelTrainingUIOverlay::Show(bool isShown)
{
    StopAllRoutines();
    _isShown = isShown;
    _hiddenForCinematic = _hiddenForScenarioEnd = false;
    Banner::OnProgressEnableEvent(isShown, false);
    if (isShown) Push(false);
}

/// Returns the action for the cheapest special move that the fighter has. Absent if there is none.
static std::optional<FightDeed> Special()
{
    const Ptr<MoveMapBase> moves = KRN::p1ControlsScript ? KRN::p1ControlsScript->GetMyMoveMap() : nullptr;
    for (const auto& [button, deed] : {std::pair(eButton::MOVE_3, FightDeed::Special),
                                       {eButton::MOVE_2, FightDeed::Signature},
                                       {eButton::MOVE_1, FightDeed::Super}})
        if (moves && moves->GetCard(button)) return deed;
    return std::nullopt;
}

/// Returns the action that the objective asks for, so that the screen can show the action's key. Absent if the
/// objective doesn't ask for a single action.
static std::optional<FightDeed> DeedFor(const ObjectiveDef& objective)
{
    using enum ObjectiveType;
    switch (objective.type) {
    case TapCount:
        return FightDeed::Tap;
    case SwipeCount:
        return FightDeed::Swipe;
    case ChargeCount:
        return FightDeed::Charge;
    case BlockCount:
        return FightDeed::Block;
    case DodgeCount:
        return FightDeed::DashBackward;
    case SpecialCount:
    case SpecialAfterTaunt:
    case PinOpponent:
    case SubmitOpponent:
        return objective.specialTierGate == SpecialTierGate::SP1Only ? FightDeed::Super : Special();
    case TauntCount:
        return FightDeed::Taunt;
    case TagSuccess:
        return FightDeed::Tag;
    default:
        return std::nullopt;
    }
}

/// Returns the objective's text, worded for the player's present input device.
static std::string TextOf(const ObjectiveDef& objective)
{
    ObjectiveDef worded = objective;
    worded.descriptionKey = DeviceInUse::TextForDevice(objective.descriptionKey);
    return worded.GetDescription();
}

/// Shows the present objective, with the number that it asks for. The number is left out if it is 1, or a share of
/// somebody's health. A drill without objectives shows its own description.
void PanelTrainingUIOverlay::Push(bool animate)
{
    const ScenarioController& drill = ScenarioController::Current();
    const ObjectiveDef* objective = drill.CurrentObjective();
    const int count = ObjectiveEvaluator::Current().CurrentCount();
    if (!objective) {
        const ScenarioDef& rules = *TrainingFightSetup::ActiveScenario();
        return Banner::OnProgressInitEvent(
            {UILoc::Get(rules.objectiveKey, rules.objective), count, rules.constraints.targetCount, std::nullopt},
            animate);
    }
    const bool isCounted = objective->type != ObjectiveType::DamageToHealthThreshold && objective->targetCount >= 2;
    const bool showsKey = TrainingAssistLayer::Current().active.showMoveDisplay;
    Banner::OnProgressInitEvent({TextOf(*objective), count, isCounted ? objective->targetCount : 0,
                                 showsKey ? DeedFor(*objective) : std::nullopt},
                                animate);
}

void PanelTrainingUIOverlay::OnCountChanged(int count)
{
    if (!_isShown) return;
    Banner::OnProgressUpdateEvent(count);
    const ScenarioController& drill = ScenarioController::Current();
    const ObjectiveDef* objective = drill.CurrentObjective();
    const bool isLast = objective && drill.CurrentObjectiveIndex == drill.ObjectiveCount() - 1;
    if (!isLast || count < objective->targetCount) return;
    StopAllRoutines();
    StartRoutine(HideAfterLastObjective());
}

Routine PanelTrainingUIOverlay::HideAfterLastObjective()
{
    co_await UnscaledSeconds(LAST_OBJECTIVE_HIDE_DELAY_SECONDS);
    _hiddenForScenarioEnd = true;
    Banner::OnProgressVisibilityEvent(false);
}

/// Hides the banner while the player watches a special, another filmed scene or a prompt. If the player has to reverse
/// a special, the banner stays visible until the prompt for the reversal appears.
void PanelTrainingUIOverlay::OnFrame()
{
    if (!_isShown || _hiddenForScenarioEnd) return;
    const ScenarioController& drill = ScenarioController::Current();
    const ObjectiveDef* objective = drill.CurrentObjective();
    const bool isAboutIt = objective && objective->type == ObjectiveType::ReverseSpecialCount;
    const bool isAsked = QuickTimeEvents::_running.type != QTEInfo::EventType::NULL_;
    const bool hides = isAsked || (!isAboutIt && (KRN::IsInCinematicMode() || KRN::IsInSpecial()));
    if (hides == _hiddenForCinematic) return;
    if (!hides && drill.IsCompletionPending()) {
        _hiddenForScenarioEnd = true;
        return;
    }
    _hiddenForCinematic = hides;
    Banner::OnProgressVisibilityEvent(!hides);
}
