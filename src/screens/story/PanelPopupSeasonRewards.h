// The rewards for finishing a tour and each of its seasons, and for winning every node. Campaigns have chapters instead
// of seasons.
#pragma once

#include "ui/framework/popups/PopUpBase.h"

class CampaignEventProgressionData;
class Label;
class ScrollView;
class StoryModeProgressionData;
class Table;

class PanelPopupSeasonRewards : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<ScrollView> panelScroll;
    Ref<Table> tableRewards;

    void Describe(Fields& f) override;
    void ShowPopup(const std::string& title, const StoryModeProgressionData& story);
    void ShowPopup(const std::string& title, const CampaignEventProgressionData& campaign);
};
