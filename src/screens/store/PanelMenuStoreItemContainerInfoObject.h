// One of the products among which the player can choose, on the tile of such a choice.
#pragma once

#include "engine/scene/Component.h"

class Label;
class Picture;

class PanelMenuStoreItemContainerInfoObject : public Component
{
public:
    Ref<SceneObject> objToggle; // marks the chosen product
    Ref<Label> labelName;
    Ref<Picture> textureBanner; // a picture from the web, shown over the name

    void Describe(Fields& f) override;
    void EnableItem(int index, const std::string& name, const std::string& banner);
    void ToggleSelection(bool on);
    void OnButton_Select();

private:
    int _index = 0;
};
