// How likely each thing in a loot case is: what may be in it, by its kind.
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
    size_t m_loaded = 0; // of them
};
