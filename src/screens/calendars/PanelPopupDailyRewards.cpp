#include "screens/calendars/PanelPopupDailyRewards.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "game/GameManager.h"
#include "items/ItemInfo.h"
#include "screens/calendars/PanelDailyRewardTab.h"
#include "screens/calendars/PanelMenuDailyRewardObject.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "ui/framework/Popups.h"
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
    for (auto calendar : QV_DailyReward::all)
        if (!Daily().Get(calendar).RewardsList(GameManager::TimeInSeconds()).empty()) m_calendars.push_back(calendar);
    LoadTabs();
    ShowClaimable();
}

/// There may be more while he looks.
void PanelPopupDailyRewards::ShowClaimable()
{
    bool isAny = false;
    for (size_t i = 0; i < m_tabs.size(); ++i) {
        bool isClaimable = Daily().CurrentReward(m_calendars[i]).has_value();
        m_tabs[i]->SetBadge(isClaimable ? -1 : 0);
        isAny |= isClaimable;
    }
    buttonClaim->SetActive(isAny);
}

void PanelPopupDailyRewards::OnShown()
{
    if (!m_tabs.empty()) OnTabPressed(*m_tabs[m_current]);
}

void PanelPopupDailyRewards::LoadTabs()
{
    m_tabs = Templates::MakeMany<PanelDailyRewardTab>("03_UI_Assets/Prefabs/Menu/PanelDailyRewardTab",
                                                      gridTabs->Object(), m_calendars.size(), "Tab_{0}");
    for (size_t i = 0; i < m_tabs.size(); ++i) {
        m_tabs[i]->InitializeNav(static_cast<int>(i));
        m_tabs[i]->EnableNav(Texts::Get(Daily().Get(m_calendars[i]).Config().RewardTitle));
    }
    gridTabs->Reposition();
}

void PanelPopupDailyRewards::OnTabPressed(const PanelDailyRewardTab& tab)
{
    m_current = static_cast<size_t>(std::ranges::find(m_tabs, &tab, &Ref<PanelDailyRewardTab>::Get) - m_tabs.begin());
    for (const auto& each : m_tabs) each->HighlightNav(each.Get() == &tab);
    StopAllRoutines();
    StartRoutine(LoadDays());
    ShowNext();
}

/// A line a frame: the popup opens at once, and the days come in after it.
Routine PanelPopupDailyRewards::LoadDays()
{
    for (const auto& day : m_days) day->Object().DestroyNow();
    m_days.clear();
    int64_t now = GameManager::TimeInSeconds();
    QV_DailyReward::Calendar calendar = m_calendars[m_current];
    const size_t count = Daily().Get(calendar).RewardsList(now).size();
    for (bool isFirst = true; m_days.size() < count; isFirst = false) {
        if (!isFirst) co_await NextFrame();
        auto line = Templates::MakeMany<PanelMenuDailyRewardObject>(
            "03_UI_Assets/Prefabs/Menu/PanelMenuDailyRewardObject", gridDays->Object(),
            std::min(count - m_days.size(), static_cast<size_t>(gridDays->maxPerLine)), "Day");
        if (line.empty()) break;
        for (const auto& day : line) ShowDay(*m_days.emplace_back(day), calendar, static_cast<int>(m_days.size()), now);
        gridDays->Reposition();
    }
}

void PanelPopupDailyRewards::ShowDay(PanelMenuDailyRewardObject& day, QV_DailyReward::Calendar calendar, int number,
                                     int64_t now)
{
    using enum PanelMenuDailyRewardObject::Day;
    QV_DailyRewardManager& manager = Daily().Get(calendar);
    int next = manager.ClaimedCount() + 1;
    auto state = number < next                          ? Claimed
                 : number > manager.ReachableCount(now) ? Missed
                 : number > next                        ? Later
                 : Daily().CurrentReward(calendar)      ? Now
                                                        : Next;
    day.EnableDay(number, ItemInfo(manager.RewardsList(now)[static_cast<size_t>(number - 1)].item.Reward()), state);
}

void PanelPopupDailyRewards::ShowNext()
{
    int64_t now = GameManager::TimeInSeconds();
    QV_DailyRewardManager& manager = Daily().Get(m_calendars[m_current]);
    bool isOver = manager.ClaimedCount() >= manager.ReachableCount(now);
    bool isNow = Daily().CurrentReward(m_calendars[m_current]).has_value();
    labelNext->SetText(Texts::Get(isOver  ? "k_DAILY_REWARDS_CLAIMED"
                                  : isNow ? "k_DAILY_REWARDS_AVAILABLE_NOW"
                                          : "k_DAILY_REWARD_NEXT_REWARD"));
    countdownNext->Object().SetActive(!isOver && !isNow);
    if (!isOver && !isNow)
        countdownNext->Show(now + manager.SecondsToWait(now), [this] {
            ShowClaimable();
            OnTabPressed(*m_tabs[m_current]);
        });
}

void PanelPopupDailyRewards::OnButton_Claim()
{
    std::vector<ItemInfo> items;
    PanelMenuPlayer::OnToggleTallyEvent(false);
    for (auto calendar : m_calendars)
        if (auto reward = Daily().ClaimReward(calendar)) items.emplace_back(*reward);
    Popups::Open<PanelPopupItemReward>(Texts::Get("k_DAILY_REWARDS_TITLE"), "", items);
    ClosePopup(true);
}
