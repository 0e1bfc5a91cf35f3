// What a tour and each of its seasons give to whoever finishes them, and to whoever has been everywhere.
#pragma once

#include "ui/framework/PopUpBase.h"

class Label;
class ScrollView;
class StoryModeProgressionData;
class Table;

// At rest: campaigns.
class PanelPopupSeasonRewards : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<ScrollView> panelScroll;
    Ref<Table> tableRewards;

    void Describe(Fields& f) override;
    void ShowPopup(const std::string& title, const StoryModeProgressionData& story);
};
