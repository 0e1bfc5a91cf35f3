// Greets the player with what his calendars have for him today. He gets it a moment later, and may then look at the
// calendars themselves.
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
    Ref<SceneObject> buttonCalendar, buttonClose; // as soon as he has got it
    Ref<VideoButton> buttonAd;                    // for more of it
    Ref<SceneObject> panelClaim;                  // above all, for what flies

    /// The calendars that have something for the player now; on his first day only that of newcomers greets him.
    static std::vector<QV_DailyReward::Calendar> Claimable(bool isFirstDay);

    void Describe(Fields& f) override;
    void ShowPopup(bool isFirstDay);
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

    std::vector<QV_DailyReward::Calendar> m_calendars; // one for each row
    std::vector<Ref<PanelPopupDailyRewardsClaimObject>> m_rows;
    struct Given
    {
        Ref<PanelPopupDailyRewardsClaimObject> row;
        RewardItem reward;
    };
    std::vector<Given> m_given; // what he may have once more
    bool m_isClaimed = false;
};
