// The card of a drill: its name, and whether the player has completed it, or the level that it needs.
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

    /// The drill that the card shows; null: none yet.
    const ScenarioDef* Scenario() const { return m_scenario; }
    void EnableScenario(const ScenarioDef& scenario, std::function<void(const ScenarioDef&)> onSelect);
    void SetSelected(bool selected);
    void OnButton_Select();
    void Describe(Fields& f) override;

private:
    const ScenarioDef* m_scenario = nullptr;
    std::function<void(const ScenarioDef&)> _onSelect;
};
