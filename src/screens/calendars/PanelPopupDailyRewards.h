// The calendars of daily rewards: a tab for each that runs, and for that of the player's VIP pass, with all of its
// days.
#pragma once

#include "player/calendars/QV_DailyReward.h"
#include "ui/framework/popups/PopUpBase.h"

#include <vector>

class CountdownLabel;
class Grid;
class Label;
class PanelDailyRewardTab;
class PanelMenuDailyRewardObject;

class PanelPopupDailyRewards : public PopUpBase
{
public:
    Ref<Grid> gridTabs, gridDays;
    Ref<Label> labelNext; // before
    Ref<CountdownLabel> countdownNext;
    Ref<SceneObject> buttonClaim;
    Ref<Label> labelClaim, labelDays;

    void Describe(Fields& f) override;
    void ShowPopup();
    void OnTabPressed(const PanelDailyRewardTab& tab);
    /// All at once, whichever calendar shows.
    void OnButton_Claim();

protected:
    void OnShown() override;

private:
    /// Absent for that of the pass.
    using Calendar = std::optional<QV_DailyReward::Calendar>;
    struct View;

    void LoadTabs();
    void ShowClaimable();
    Routine LoadDays();
    static void ShowDay(PanelMenuDailyRewardObject& day, const View& calendar, int number);
    void ShowNext();

    std::vector<Calendar> m_calendars;
    std::vector<Ref<PanelDailyRewardTab>> m_tabs; // one for each
    std::vector<Ref<PanelMenuDailyRewardObject>> m_days;
    size_t m_current = 0;
};
