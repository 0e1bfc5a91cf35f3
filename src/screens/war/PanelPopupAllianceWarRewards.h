// The rewards of a war: those for each result in the alliance's own tier, and those for a victory in the other tiers.
#pragma once

#include "social/war/AllianceWarRewards.h"
#include "ui/framework/popups/PopUpBase.h"

class EventData;
class Grid;
class Label;
class PanelPopupEventRewardsObject;
class ScrollView;
class TabStrip;

class PanelPopupAllianceWarRewards : public PopUpBase
{
public:
    Ref<Label> labelTitle, labelRank;
    Ref<Label> labelPoints; // the points that the player has won
    Ref<TabStrip> tabs;
    Ref<ScrollView> scrollRewards;
    Ref<Grid> gridRewards;

    void Describe(Fields& f) override;
    void ShowPopup(const std::shared_ptr<EventData>& war, eAllianceWarTier tier);

private:
    void ToggleRewards(bool war);

    AllianceWarRewards m_rewards;
    eAllianceWarTier m_tier = eAllianceWarTier::NONE;
    // the rewards for crossing the map and for capturing all of it; a player who captures the last nodes gets both
    std::vector<RewardItem> m_forCrossing, m_forWholeMap;
    double m_ownPoints = 0.0;
    std::vector<Ref<PanelPopupEventRewardsObject>> m_rows;
};
