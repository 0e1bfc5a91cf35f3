/*
 * Shows the reward calendars that have something to offer, one tab for each, and claims their
 * rewards. ShowPopup collects the calendars, makes the tabs and presses the first one; each press
 * then rebuilds the days and the line about the next reward. The lists m_calendars and m_tabs run
 * in parallel, and m_current is the open tab's place in both.
 */
#include "ui/calendars/PanelPopupDailyRewards.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "game/GameManager.h"
#include "items/ItemInfo.h"
#include "ui/calendars/PanelDailyRewardTab.h"
#include "ui/calendars/PanelMenuDailyRewardObject.h"
#include "ui/frame/PanelMenuPlayer.h"
#include "ui/frame/PanelPopupItemReward.h"
#include "ui/framework/PopupManager.h"
#include "ui/shared/CountdownLabel.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupDailyRewards);

void PanelPopupDailyRewards::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, gridTabs, gridDays, labelNext, countdownNext, buttonClaim, &PanelPopupDailyRewards::OnButton_Claim);
    SKIPPED(f, m_calendars, m_tabs, m_days, m_current);
}

static QV_DailyReward& Daily() { return QV_DailyReward::Current(); }

void PanelPopupDailyRewards::ShowPopup()
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Popup");
    // A calendar without rewards at this time gets no tab.
    for (auto calendar : QV_DailyReward::all)
        if (!Daily().Get(calendar).RewardsList(GameManager::TimeInSeconds()).empty()) m_calendars.push_back(calendar);
    LoadTabs();
    // Looks at every calendar and not just the open one, because the button claims from all of
    // them at once.
    bool isClaimable = std::ranges::any_of(m_calendars, [](auto it) { return Daily().CurrentReward(it).has_value(); });
    buttonClaim->SetActive(isClaimable);
    if (!m_tabs.empty()) OnTabPressed(*m_tabs.front());
}

void PanelPopupDailyRewards::LoadTabs()
{
    // Tab i belongs to calendar i. OnTabPressed relies on this order to get from a tab to its
    // calendar.
    m_tabs = Templates::MakeMany<PanelDailyRewardTab>("03_UI_Assets/Prefabs/Menu/PanelDailyRewardTab",
                                                      gridTabs->Object(), m_calendars.size(), "Tab_{0}");
    for (size_t i = 0; i < m_tabs.size(); ++i) {
        m_tabs[i]->InitializeNav(static_cast<int>(i));
        m_tabs[i]->EnableNav(Texts::Get(Daily().Get(m_calendars[i]).Config().RewardTitle));
        m_tabs[i]->SetBadge(Daily().CurrentReward(m_calendars[i]) ? -1 : 0);
    }
    gridTabs->Reposition();
}

void PanelPopupDailyRewards::OnTabPressed(const PanelDailyRewardTab& tab)
{
    // The tab has to be one of m_tabs, since its position becomes the index into m_calendars. This
    // comes before LoadDays and ShowNext, which both read m_current.
    m_current = static_cast<size_t>(std::ranges::find(m_tabs, &tab, &Ref<PanelDailyRewardTab>::Get) - m_tabs.begin());
    for (const auto& each : m_tabs) each->HighlightNav(each.Get() == &tab);
    LoadDays();
    ShowNext();
}

void PanelPopupDailyRewards::LoadDays()
{
    using enum PanelMenuDailyRewardObject::Day;
    int64_t now = GameManager::TimeInSeconds();
    QV_DailyRewardManager& manager = Daily().Get(m_calendars[m_current]);
    const auto& rewards = manager.RewardsList(now);
    int claimed = manager.ClaimedCount(), reachable = manager.ReachableCount(now);
    // The state of the first unclaimed day: to be claimed now, or next in line.
    auto next = Daily().CurrentReward(m_calendars[m_current]) ? Now : Next;
    // The old days have to go before new ones are made in the same grid, or both sets would be in
    // it.
    for (const auto& day : m_days) day->Object().DestroyNow();
    m_days = Templates::MakeMany<PanelMenuDailyRewardObject>("03_UI_Assets/Prefabs/Menu/PanelMenuDailyRewardObject",
                                                             gridDays->Object(), rewards.size(), "Day_{0:D2}");
    for (int i = 0; i < static_cast<int>(m_days.size()); ++i) {
        // The order of the tests matters. With 7 rewards, 3 claimed and 5 reachable, days 1 to 3
        // are Claimed, day 4 gets `next`, day 5 is Later, and days 6 and 7 are Missed. If all 5
        // reachable ones are claimed, no day gets `next`.
        auto day = i < claimed ? Claimed : i >= reachable ? Missed : i == claimed ? next : Later;
        auto place = static_cast<size_t>(i);
        m_days[place]->EnableDay(i + 1, ItemInfo(rewards[place].item.Reward()), day);
    }
    gridDays->Reposition();
}

void PanelPopupDailyRewards::ShowNext()
{
    int64_t now = GameManager::TimeInSeconds();
    QV_DailyRewardManager& manager = Daily().Get(m_calendars[m_current]);
    // Nothing is left once the claimed days equal the reachable ones, even if the calendar lists
    // more rewards. This takes precedence over the other two texts.
    bool isOver = manager.ClaimedCount() >= manager.ReachableCount(now);
    bool isNow = Daily().CurrentReward(m_calendars[m_current]).has_value();
    labelNext->SetText(Texts::Get(isOver  ? "k_DAILY_REWARDS_CLAIMED"
                                  : isNow ? "k_DAILY_REWARDS_AVAILABLE_NOW"
                                          : "k_DAILY_REWARD_NEXT_REWARD"));
    countdownNext->Object().SetActive(!isOver && !isNow);
    // The countdown takes a moment and not a duration: at time 1000 with 60 seconds to wait, it
    // gets 1060.
    if (!isOver && !isNow) countdownNext->Show(now + manager.SecondsToWait(now), [this] { LoadDays(); });
}

void PanelPopupDailyRewards::OnButton_Claim()
{
    std::vector<ItemInfo> items;
    PanelMenuPlayer::OnToggleTallyEvent(false);
    // Goes through all calendars, whichever tab is open. One that has nothing to claim adds no
    // item.
    for (auto calendar : m_calendars)
        if (auto reward = Daily().ClaimReward(calendar)) items.emplace_back(*reward);
    auto popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupItemReward>("PanelPopupItemReward");
    if (popup) popup->ShowPopup(Texts::Get("k_DAILY_REWARDS_TITLE"), {}, items);
    ClosePopup(true);
}
