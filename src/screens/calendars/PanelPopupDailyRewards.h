// The calendars of daily rewards, with a tab for each that is running. Players without a VIP pass can also see what its
// calendar would give. Rewards can also be taken without a network.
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
    Ref<Label> labelDesc; // says for which players the calendar is
    Ref<Label> labelNext; // text before the countdown
    Ref<CountdownLabel> countdownNext;
    Ref<SceneObject> buttonClaim;
    Ref<Label> labelClaim, labelDays;

    void Describe(Fields& f) override;
    /// Opens the popup. The calendar `first` is shown first if it is running, or else another one.
    void ShowPopup(QV_DailyReward::Calendar first = QV_DailyReward::Beginner);
    void OnFrame() override;
    void OnTabPressed(const PanelDailyRewardTab& tab);
    /// Takes the rewards of all calendars at once.
    void OnButton_Claim();
    /// Says when the pass's calendar has the next reward, after today's has been taken.
    static std::string InfoOfNextVipReward();

protected:
    void OnOpened() override;
    void OnUncovered() override;

private:
    /// One of the calendars; absent stands for the calendar of the VIP pass.
    using Calendar = std::optional<QV_DailyReward::Calendar>;
    struct View;

    static std::string NameOf(const Calendar& calendar);
    /// Returns three numbers for each calendar: its days, the rewards that the player has taken, and the days that
    /// remain.
    static std::vector<int> Standing();
    void Fill();
    bool UpdateIfNewDay();
    void LoadTabs();
    void ShowClaimable();
    Routine LoadDays();
    static void ShowDay(PanelMenuDailyRewardObject& day, const View& calendar, int number);
    void ShowNext();
    Routine MarkDay(int day);
    void ShowPrize();

    std::vector<Calendar> m_calendars;
    std::vector<Ref<PanelDailyRewardTab>> m_tabs; // one tab for each calendar
    std::vector<Ref<PanelMenuDailyRewardObject>> m_days;
    size_t m_current = 0;
    std::vector<int> m_standing; // the result of Standing() when the popup was last filled
    int64_t m_lookedAt = 0;
    struct Prize
    {
        std::string info;
        std::vector<ItemInfo> items;
    };
    std::optional<Prize> m_prize; // the reward that the player has taken, and that will be shown next
};
