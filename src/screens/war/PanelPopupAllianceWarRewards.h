// What a war pays: in the alliance's tier by how it ends, and for a victory in each of the others.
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
    Ref<Label> labelPoints; // that he has brought to it himself
    Ref<TabStrip> tabs;
    Ref<ScrollView> scrollRewards;
    Ref<Grid> gridRewards;

    void Describe(Fields& f) override;
    void ShowPopup(const std::shared_ptr<EventData>& war, eAllianceWarTier tier);

private:
    void ToggleRewards(bool war);

    AllianceWarRewards m_rewards;
    eAllianceWarTier m_tier = eAllianceWarTier::NONE;
    std::vector<RewardItem> m_forCrossing, m_forWholeMap; // who takes all that was left gets both
    double m_ownPoints = 0.0;
    std::vector<Ref<PanelPopupEventRewardsObject>> m_rows;
};
