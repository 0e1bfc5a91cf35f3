/*
 * Shows one drill on a card and reports a press on it to whoever filled the card. EnableScenario()
 * sets the drill and the callback together and can be called again to refresh the card.
 */
#include "screens/drills/PanelMenuObjectivesTrainingScenarioObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/drills/ScenarioDef.h"
#include "player/drills/TrainingProgressStore.h"

LISTED_COMPONENT(PanelMenuObjectivesTrainingScenarioObject);

void PanelMenuObjectivesTrainingScenarioObject::Describe(Fields& f)
{
    MEMBERS(f, labelName, spriteSelection, spriteModeType, completedObj, unlockObj, labelLock,
            &PanelMenuObjectivesTrainingScenarioObject::OnButton_Select);
    SKIPPED(f, m_scenario, _onSelect);
}

/// Shows a drill. Its picture has the same name as its id.
void PanelMenuObjectivesTrainingScenarioObject::EnableScenario(const ScenarioDef& scenario,
                                                               std::function<void(const ScenarioDef&)> onSelect)
{
    // Only the address is kept, so the drill must outlive its use by the card.
    m_scenario = &scenario;
    _onSelect = std::move(onSelect);
    const bool isOpen = scenario.IsUnlocked();
    labelName->SetText(scenario.GetName());
    // A drill with the id "abc" gets the picture "Drill_abc".
    spriteModeType->SetSpriteName("Drill_" + scenario.id);
    unlockObj->SetActive(!isOpen);
    labelLock->SetText(Texts::Format("k_TRAINING_UNLOCK_LEVEL", scenario.unlockLevel));
    completedObj->SetActive(isOpen && TrainingProgressStore::IsCompleted(scenario.id));
    SetSelected(false);
}

void PanelMenuObjectivesTrainingScenarioObject::SetSelected(bool selected) { spriteSelection->SetActive(selected); }

void PanelMenuObjectivesTrainingScenarioObject::OnButton_Select()
{
    // The lock is checked again at the press, so a locked card does nothing. The test for null
    // also covers a card that hasn't been filled and has no callback yet.
    if (m_scenario && m_scenario->IsUnlocked()) _onSelect(*m_scenario);
}
