// A button of the filter panel that sorts the list; pressed again, it reverses the order.
#pragma once

#include "engine/scene/SceneObject.h"
#include "ui/shared/filter/FilterChoice.h"

class Label;
class PanelMenuFilterObject;
class Sprite;

class PanelMenuFilterSortObject : public Component
{
public:
    Ref<Label> labelSort;
    Ref<Sprite> spriteSort; // an arrow that shows the direction of the order
    Ref<Sprite> spriteBorder;

    void Describe(Fields& f) override;
    // Prepares the button. `key` is the key of its caption.
    void InitSort(PanelMenuFilterObject& panel, eFilterSort kind, const std::string& key);
    void ToggleSort(FilterSortInfo info);
    void OnButton_Select();
    eFilterSort Sort() const { return _sort; }

private:
    eFilterSort _sort = eFilterSort::LEVEL;
    Ref<PanelMenuFilterObject> filter;
};
