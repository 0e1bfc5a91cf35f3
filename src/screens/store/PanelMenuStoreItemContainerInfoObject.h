// One of the bundles of a container.
#pragma once

#include "engine/scene/Component.h"

class Label;
class Picture;

class PanelMenuStoreItemContainerInfoObject : public Component
{
public:
    Ref<SceneObject> objToggle; // around the chosen one
    Ref<Label> labelName;
    Ref<Picture> textureBanner; // of the web, over its name

    void Describe(Fields& f) override;
    void EnableItem(int index, const std::string& name, const std::string& banner);
    void ToggleSelection(bool on);
    void OnButton_Select();

private:
    int _index = 0;
};
