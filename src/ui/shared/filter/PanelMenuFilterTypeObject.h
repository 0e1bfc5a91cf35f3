// A button of the filter panel that keeps entries with a certain value in the list. One of them has a text field
// instead, for searching by name.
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
    // `type` is the property by which the button filters, and `typeIndex` the value that the property must have. The
    // layout sets both.
    eFilterType type = eFilterType::NONE;
    int typeIndex = 0;
    Ref<Sprite> spriteFilter;
    Ref<Sprite> spriteBorder;
    Ref<Label> labelFilter;
    Ref<TextInput> inputName;

    void Describe(Fields& f) override;
    void OnCreated() override;
    // Prepares the button. `key` is the key of its caption.
    void InitType(PanelMenuFilterObject& panel, int index, const std::string& key);
    void ToggleFilter(bool on);
    void OnButton_Select();
    void OnSearchName();

private:
    Ref<PanelMenuFilterObject> filter; // the panel that contains the button
};
