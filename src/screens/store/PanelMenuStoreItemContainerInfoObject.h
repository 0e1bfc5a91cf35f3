// One of the bundles of a container.
#pragma once

#include "engine/scene/Component.h"

class Label;

class PanelMenuStoreItemContainerInfoObject : public Component
{
public:
    Ref<SceneObject> objToggle; // around the chosen one
    Ref<Label> labelName;

    void Describe(Fields& f) override;
    void EnableItem(int index, const std::string& name);
    void ToggleSelection(bool on);
    void OnButton_Select();

private:
    int _index = 0;
};
