// A button of the filter panel that keeps those of one value in the list. One has a field in place of a caption: it
// looks for names.
#pragma once

#include "engine/scene/SceneObject.h"
#include "ui/shared/filter/FilterChoice.h"

class Label;
class PanelMenuFilterObject;
class Sprite;
class TextInput;

class PanelMenuFilterTypeObject : public Component
{
public:
    eFilterType type = eFilterType::NONE; // set by the layout, like the index
    int typeIndex = 0;
    Ref<Sprite> spriteFilter;
    Ref<Sprite> spriteBorder;
    Ref<Label> labelFilter;
    Ref<TextInput> inputName;

    void Describe(Fields& f) override;
    void OnCreated() override;
    void InitType(PanelMenuFilterObject& panel, int index, const std::string& key); // of its caption
    void ToggleFilter(bool on);
    void OnButton_Select();
    void OnSearchName();

private:
    Ref<PanelMenuFilterObject> filter; // the one around it
};
