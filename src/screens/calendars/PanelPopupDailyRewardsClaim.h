// Greets the player with today's rewards from the calendars. They are given after a moment; then the player can open
// the calendars.
//
//     PanelPopupDailyRewardsClaim::HandOver(isAfterNews); // with this popup or, after other news, perhaps a banner
#pragma once

#include "player/calendars/QV_DailyReward.h"
#include "ui/framework/popups/PopUpBase.h"

#include <vector>

class Grid;
class Label;
class PanelPopupDailyRewardsClaimObject;
class VideoButton;

class PanelPopupDailyRewardsClaim : public PopUpBase
{
public:
    Ref<Label> labelTitle;
    Ref<Grid> gridRewards;
    Ref<SceneObject> buttonCalendar, buttonClose; // shown once the rewards are given
    Ref<VideoButton> buttonAd;                    // offers more rewards for a video
    Ref<SceneObject> panelClaim;                  // lies above everything else; holds the flying items

    /// The calendars that have a reward now.
    static std::vector<QV_DailyReward::Calendar> Claimable();
    /// Hands over today's rewards, since those that aren't taken today are lost. If `isBrief`, a banner tells of small
    /// ones, and the popup opens only for others. Returns false if there are none.
    static bool HandOver(bool isBrief);

    void Describe(Fields& f) override;
    void ShowPopup();
    void OnButton_Calendar();

protected:
    void OnOpened() override;
    void OnUncovered() override;
    void DestroyPanel() override;

private:
    Routine DelayedClaim();
    void ClaimRewards();
    void ShowTicks();
    void OfferMore();

    std::vector<QV_DailyReward::Calendar> m_calendars; // the calendar of each row
    std::vector<Ref<PanelPopupDailyRewardsClaimObject>> m_rows;
    struct Given
    {
        Ref<PanelPopupDailyRewardsClaimObject> row;
        RewardItem reward;
    };
    std::vector<Given> m_given; // rewards that the player can get a second time for a video
    bool m_isClaimed = false;
};
