// What an event pays: for points, and for the places on its leaderboard.
//
//     Popups::Open<PanelPopupEventRewards>(event, standing);
#pragma once

#include "modes/events/EventData.h"
#include "ui/framework/popups/PopUpBase.h"

class Grid;
class Label;
class PanelPopupEventRewardsObject;
class ScrollView;
class TabStrip;

class PanelPopupEventRewards : public PopUpBase
{
public:
    Ref<Label> labelTitle, labelPoints, labelRank;
    Ref<Label> captionPoints, captionRank; // whose they are
    Ref<TabStrip> tabs;                    // which of the two lists shows
    Ref<ScrollView> panelRewards;
    Ref<Grid> gridRewards;

    void Describe(Fields& f) override;
    /// Where the player stands; without a rank, or among none, nobody knows. Some events only have places.
    void ShowPopup(std::shared_ptr<EventData> event, const EventStanding& standing, bool isRankOnly = false);

protected:
    virtual Ref<PanelPopupEventRewardsObject> MakeRow();

private:
    /// For the places of players, or of whole alliances.
    const std::vector<RwdData>& PlaceRewards() const;
    void OnButton_Toggle(bool milestone);
    void ToggleRewards(bool milestone);
    void LoadMilestoneRewards();
    void LoadRankRewards();

    std::shared_ptr<EventData> m_data;
    EventStanding m_standing;
    std::vector<Ref<PanelPopupEventRewardsObject>> m_rows;
};
