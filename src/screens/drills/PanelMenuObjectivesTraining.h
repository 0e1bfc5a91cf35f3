// The list of drills, from which the player chooses one and begins it.
#pragma once

#include "ui/framework/PanelBase.h"

#include <vector>

class Button;
class Grid;
class Label;
class PanelMenuObjectivesTrainingScenarioObject;
struct ScenarioDef;

class PanelMenuObjectivesTraining : public PanelBase
{
public:
    static constexpr const char* TRAINING_NEW_BADGE = "TRAINING_NEW_BADGE";
    /// Whether the player has never opened this page.
    static bool IsNew();

    Ref<Grid> gridScenarios;
    Ref<Label> labelDescription;
    Ref<Button> buttonFight;

    void OnButton_Fight();
    void Describe(Fields& f) override;

protected:
    void InitializePanel() override;
    void PrepareEnablePanel(bool instant) override;
    void PrepareDisablePanel(bool instant) override;

private:
    void OnScenarioSelected(const ScenarioDef* scenario);

    const ScenarioDef* _selectedScenario = nullptr;
    std::vector<Ref<PanelMenuObjectivesTrainingScenarioObject>> _scenarioCards;
};
