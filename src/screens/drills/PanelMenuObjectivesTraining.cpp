/*
 * Lets the player choose a drill from a grid of cards and start it. The cards are made once and
 * filled again at each opening. A press on a card comes back through a callback to
 * OnScenarioSelected(), which keeps the choice that the fight button later launches.
 */
#include "screens/drills/PanelMenuObjectivesTraining.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "fight/drills/DrillMatch.h"
#include "fight/drills/ScenarioController.h"
#include "game/GameManager.h"
#include "modes/quests/QuestSystemManager.h"
#include "player/drills/ScenarioDB.h"
#include "player/drills/UILoc.h"
#include "screens/drills/PanelMenuObjectivesTrainingScenarioObject.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "ui/framework/input/MenuKeyboard.h"

LISTED_COMPONENT(PanelMenuObjectivesTraining);

void PanelMenuObjectivesTraining::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, gridScenarios, labelDescription, buttonFight, &PanelMenuObjectivesTraining::OnButton_Fight);
    SKIPPED(f, _selectedScenario, _scenarioCards);
}

// Any stored value other than 1 counts as new.
bool PanelMenuObjectivesTraining::IsNew() { return PlayerPrefsManager::GetInt(TRAINING_NEW_BADGE) != 1; }

void PanelMenuObjectivesTraining::InitializePanel()
{
    // One card for each drill, in the order of the database: PrepareEnablePanel() pairs them by
    // index, so both lists must keep the same length and order.
    _scenarioCards = Templates::MakeMany<PanelMenuObjectivesTrainingScenarioObject>(
        "03_UI_Assets/Prefabs/Menu/PanelMenuObjectivesTrainingScenarioObject", gridScenarios->Object(),
        ScenarioDB::Get().scenarios.size(), "Drill_{0}");
}

void PanelMenuObjectivesTraining::PrepareEnablePanel(bool)
{
    ScenarioController::Current().GoToScenarioSelect();
    for (size_t i = 0; i < _scenarioCards.size(); ++i)
        _scenarioCards[i]->EnableScenario(ScenarioDB::Get().scenarios[i],
                                          [this](const ScenarioDef& drill) { OnScenarioSelected(&drill); });
    // Each opening starts without a choice, so the fight button is disabled until a card is
    // pressed. The cards have their drills by now, so none of them matches null and no card is
    // marked.
    OnScenarioSelected(nullptr);
    if (!IsNew()) return;
    // Stored before the others are told, so that IsNew() already answers no when they ask.
    PlayerPrefsManager::SetInt(TRAINING_NEW_BADGE, 1);
    QuestSystemManager::OnChanged(); // hides the "new" marks
}

void PanelMenuObjectivesTraining::PrepareDisablePanel(bool) { ScenarioController::Current().ResetToNone(); }

/// Chooses a drill. Null: the player has yet to choose one.
void PanelMenuObjectivesTraining::OnScenarioSelected(const ScenarioDef* scenario)
{
    _selectedScenario = scenario;
    // Comparing addresses is enough, because a card hands back the very drill that it was given.
    for (const auto& card : _scenarioCards) card->SetSelected(card->Scenario() == scenario);
    labelDescription->SetText(scenario ? UILoc::Get(scenario->objectiveKey, scenario->objective)
                                       : Texts::Get("k_TRAINING_SELECT_DRILL_HEADER"));
    buttonFight->SetEnabled(scenario != nullptr);
    if (scenario) MenuKeyboard::FrameMainButton();
}

/// Begins the drill. Works only in the menu: a second press while the ring is loading would remove fighters who are
/// already there.
void PanelMenuObjectivesTraining::OnButton_Fight()
{
    if (_selectedScenario && GameManager::m_state == eGameState::MENU)
        DrillMatch::Launch(*_selectedScenario, _selectedScenario->defaultDifficulty);
}
