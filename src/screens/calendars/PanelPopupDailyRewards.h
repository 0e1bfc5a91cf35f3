// The calendars of daily rewards: a tab for each that runs, with all of its days. Who has no VIP pass sees what its
// calendar would give.
#pragma once

#include "player/calendars/QV_DailyReward.h"
#include "ui/framework/popups/PopUpBase.h"

#include <vector>

class CountdownLabel;
class ItemInfo;
class Grid;
class Label;
class PanelDailyRewardTab;
class PanelMenuDailyRewardObject;

class PanelPopupDailyRewards : public PopUpBase
{
public:
    Ref<Grid> gridTabs, gridDays;
    Ref<Label> labelDesc; // whose calendar it is
    Ref<Label> labelNext; // before
    Ref<CountdownLabel> countdownNext;
    Ref<SceneObject> buttonClaim;
    Ref<Label> labelClaim, labelDays;

    void Describe(Fields& f) override;
    /// With that calendar before him, where it runs.
    void ShowPopup(QV_DailyReward::Calendar first = QV_DailyReward::Beginner);
    void OnFrame() override;
    void OnTabPressed(const PanelDailyRewardTab& tab);
    /// All at once, whichever calendar shows.
    void OnButton_Claim();
    /// For who has just taken today's: when there is more.
    static std::string InfoOfNextVipReward();

protected:
    void OnOpened() override;
    void OnUncovered() override;

private:
    /// Absent for that of the pass.
    using Calendar = std::optional<QV_DailyReward::Calendar>;
    struct View;

    static std::string NameOf(const Calendar& calendar);
    /// Where all of them stand today.
    static std::vector<int> Standing();
    void Fill();
    bool FollowCalendar();
    void LoadTabs();
    void ShowClaimable();
    Routine LoadDays();
    static void ShowDay(PanelMenuDailyRewardObject& day, const View& calendar, int number);
    void ShowNext();
    Routine MarkDay(int day);
    void ShowPrize();

    std::vector<Calendar> m_calendars;
    std::vector<Ref<PanelDailyRewardTab>> m_tabs; // one for each
    std::vector<Ref<PanelMenuDailyRewardObject>> m_days;
    size_t m_current = 0;
    std::vector<int> m_standing; // that is shown
    int64_t m_lookedAt = 0;
    struct Prize
    {
        std::string info;
        std::vector<ItemInfo> items;
    };
    std::optional<Prize> m_prize; // that the player has claimed, and is about to see
};
