#include "screens/drills/TrainingFightUIRoot.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "fight/drills/ScenarioController.h"
#include "screens/drills/PanelTrainingEndScreen.h"
#include "screens/drills/PanelTrainingUIOverlay.h"
#include "screens/drills/PanelTutorialProgress_Practice.h"

LISTED_COMPONENT(TrainingFightUIRoot);

void TrainingFightUIRoot::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, panelOverlay, panelProgress, panelEndScreen);
}

void TrainingFightUIRoot::InitializePanel()
{
    panelProgress->Initialize(false);
    panelEndScreen->Initialize(false);
}

void TrainingFightUIRoot::RegisterListeners()
{
    whileShown.Add(ScenarioController::OnStateChanged, this, &TrainingFightUIRoot::OnStateChanged);
}

void TrainingFightUIRoot::PrepareEnablePanel(bool)
{
    if (const ScenarioController* drill = ScenarioController::Instance()) OnStateChanged(drill->CurrentState);
}

void TrainingFightUIRoot::OnStateChanged(TrainingState state)
{
    panelOverlay->Show(state == TrainingState::SCENARIO_RUNNING);
    const bool hasEnded = state == TrainingState::SCENARIO_END_SCREEN;
    if (hasEnded != panelEndScreen->IsOpen()) hasEnded ? panelEndScreen->Enable(false) : panelEndScreen->Disable(false);
}
