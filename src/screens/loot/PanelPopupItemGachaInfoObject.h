// The items of one kind in a loot case, six on each page.
#pragma once

#include "engine/scene/SceneObject.h"
#include "items/tables/Gacha.h"
#include "ui/shared/ItemPages.h"

class Grid;
class Label;

class PanelPopupItemGachaInfoObject : public Component
{
public:
    Ref<Label> labelTitle, labelProbability, labelPageNo;
    Ref<Grid> gridItems;

    void Describe(Fields& f) override;
    void OnFrame() override;
    /// Shows a group of items. `index` is that of the row; it delays the row's pages, so that not all rows change at
    /// the same time.
    void InitInfo(int index, GachaItemInfoGroup group);

private:
    GachaItemInfoGroup _info;
    ItemPages contents;
    float _timer = 0.0f; // seconds until the next page
};
