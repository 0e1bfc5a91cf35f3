/*
 * Builds the pages of a home screen tile from the calendars that have started and still have a
 * reward left. Entries() fills m_calendars in step with the pages that it returns, so that the
 * index of the visible page also finds the calendar to open when the tile is pressed. The two
 * lists must therefore keep the same length and order.
 */
#include "screens/home/PanelMenuHomeDailyReward.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "game/GameManager.h"
#include "screens/calendars/PanelPopupDailyRewards.h"
#include "ui/framework/HomeClickTracker.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuHomeDailyReward);

void PanelMenuHomeDailyReward::Describe(Fields& f)
{
    PanelMenuHomeWidget::Describe(f);
    SKIPPED(f, m_calendars);
}

/// Returns the next reward of each calendar that has one left. If all of them have to wait, returns only the one that
/// comes first, since several times until "the daily reward" would contradict each other.
std::vector<PanelMenuHomeWidget::Entry> PanelMenuHomeDailyReward::Entries()
{
    std::vector<Entry> entries;
    m_calendars.clear();
    int64_t now = GameManager::TimeInSeconds();
    for (auto calendar : QV_DailyReward::all) {
        if (!QV_DailyReward::Current().HasStarted(calendar)) continue;
        QV_DailyRewardManager& manager = QV_DailyReward::Current().Get(calendar);
        const auto& rewards = manager.RewardsList(now);
        // The number of claimed rewards serves as the index of the next one: after 3 claims it is
        // rewards[3], the fourth.
        int next = manager.ClaimedCount();
        if (next >= manager.ReachableCount(now)) continue;
        bool isReady = QV_DailyReward::Current().CurrentReward(calendar).has_value();
        m_calendars.push_back(calendar);
        entries.push_back({.title = Texts::Get("k_HOME_WIDGET_DAILY"),
                           .item = ItemInfo(rewards[static_cast<size_t>(next)].item.Reward()),
                           .info = Texts::Format("k_HOME_WIDGET_READY", 1),
                           .end = isReady ? 0 : now + manager.SecondsToWait(now),
                           .isReady = isReady});
    }
    if (entries.empty() || std::ranges::any_of(entries, &Entry::isReady)) return entries;
    const auto first = std::ranges::min_element(entries, {}, &Entry::end);
    // Cuts the calendars down to match the single page that is returned: with ends of 500 and 300,
    // `first` is page 1, and m_calendars[1] becomes the only calendar, at index 0.
    m_calendars = {m_calendars[static_cast<size_t>(first - entries.begin())]};
    return {*first};
}

void PanelMenuHomeDailyReward::OnButton_Select()
{
    HomeClickTracker::CountClick(&ClickData::Calendar);
    Popups::Open<PanelPopupDailyRewards>(m_calendars[Current()]);
}
