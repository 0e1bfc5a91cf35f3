// A drill to choose: what it is called, whether he has come through it, or from which level on it is open.
#pragma once

#include "engine/scene/SceneObject.h"

#include <functional>

class Label;
class Sprite;
struct ScenarioDef;

class PanelMenuObjectivesTrainingScenarioObject : public Component
{
public:
    Ref<Label> labelName;
    Ref<SceneObject> spriteSelection;
    Ref<Sprite> spriteModeType;
    Ref<SceneObject> completedObj;
    Ref<SceneObject> unlockObj;
    Ref<Label> labelLock;

    /// Null before the first one.
    const ScenarioDef* Scenario() const { return m_scenario; }
    void EnableScenario(const ScenarioDef& scenario, std::function<void(const ScenarioDef&)> onSelect);
    void SetSelected(bool selected);
    void OnButton_Select();
    void Describe(Fields& f) override;

private:
    const ScenarioDef* m_scenario = nullptr;
    std::function<void(const ScenarioDef&)> _onSelect;
};
