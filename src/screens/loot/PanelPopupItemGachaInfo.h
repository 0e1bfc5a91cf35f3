// Lists what a loot case may contain, and the probability of each kind.
#pragma once

#include "items/tables/Gacha.h"
#include "ui/framework/popups/PopUpBase.h"

class Grid;
class Label;
class ScrollView;

class PanelPopupItemGachaInfo : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<Grid> gridContents;
    Ref<ScrollView> scrollContents;

    void Describe(Fields& f) override;
    void ShowPopup(const Gacha& gacha);

protected:
    void OnOpened() override { StartRoutine(LoadContents()); }
    void OnUncovered() override { StartRoutine(LoadContents()); }

private:
    Routine LoadContents();

    std::vector<GachaItemInfoGroup> gachaInfo;
    size_t m_loaded = 0; // how many groups have a row already
};
