// The rewards of an event, for points and for ranks on its leaderboard.
//
//     Popups::Open<PanelPopupEventRewards>(event, standing);
//
// Guests aren't asked to log in here, since they get the same rewards.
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
    Ref<Label> captionPoints, captionRank; // say whether the values are the player's or the alliance's
    Ref<TabStrip> tabs;                    // switch between the rewards for points and those for ranks
    Ref<ScrollView> panelRewards;
    Ref<Grid> gridRewards;

    void Describe(Fields& f) override;
    /// `standing` is the player's result; its rank may be unknown. `isRankOnly`: the event only rewards ranks.
    void ShowPopup(std::shared_ptr<EventData> event, const EventStanding& standing, bool isRankOnly = false);

protected:
    virtual Ref<PanelPopupEventRewardsObject> MakeRow();

private:
    /// The rewards for the ranks of players, or of whole alliances.
    const std::vector<RwdData>& PlaceRewards() const;
    void OnButton_Toggle(bool milestone);
    void ToggleRewards(bool milestone);
    void LoadMilestoneRewards();
    void LoadRankRewards();

    std::shared_ptr<EventData> m_data;
    EventStanding m_standing;
    std::vector<Ref<PanelPopupEventRewardsObject>> m_rows;
};
