#include "screens/calendars/PanelPopupDailyRewards.h"

#include "core/helpers/Utility.h"
#include "engine/base/Fields.h"
#include "engine/data/DateTime.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/pointer/UiPointer.h"
#include "game/GameManager.h"
#include "items/ItemInfo.h"
#include "items/tables/ItemTables.h"
#include "modes/quests/QuestCallbackManager.h"
#include "player/PlayerData.h"
#include "player/passes/VipPassManager.h"
#include "screens/calendars/PanelDailyRewardTab.h"
#include "screens/calendars/PanelMenuDailyRewardObject.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/vip/PanelPopupVipHub.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/CountdownLabel.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupDailyRewards);

void PanelPopupDailyRewards::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, gridTabs, gridDays, labelDesc, labelNext, labelDays, countdownNext, buttonClaim, labelClaim,
            &PanelPopupDailyRewards::OnButton_Claim);
    SKIPPED(f, m_calendars, m_tabs, m_days, m_current, m_standing, m_lookedAt, m_prize);
}

static QV_DailyReward& Daily() { return QV_DailyReward::Current(); }
static VipPassManager& Pass() { return *PlayerData::Current().m_vipPassManager; }

/// How far the player has come in a calendar of daily rewards.
struct PanelPopupDailyRewards::View
{
    std::vector<RewardItem> days;
    // how many rewards the player has taken, and how many they can have taken at most when the calendar ends
    int claimed = 0, reachable = 0;
    bool isClaimable = false; // whether there is a reward to take now
    int64_t wait = 0;         // seconds until the next reward
    int daysRemaining = 0;
    bool isForOthers = false; // whether the player lacks the pass for this calendar

    explicit View(const Calendar& calendar)
    {
        const int64_t now = GameManager::TimeInSeconds();
        if (!calendar) {
            OfPass(now);
            return;
        }
        QV_DailyRewardManager& manager = Daily().Get(*calendar);
        for (const auto& day : manager.RewardsList(now)) days.push_back(day.item.Reward());
        claimed = manager.ClaimedCount();
        reachable = manager.ReachableCount(now);
        isClaimable = Daily().CurrentReward(*calendar).has_value();
        wait = manager.SecondsToWait(now);
        daysRemaining = manager.DaysRemaining(now);
        // how many of the calendar's days are over; those before the player installed the game aren't shown as missed
        const int passed = static_cast<int>(days.size()) - daysRemaining;
        if (GameManager::GetInstallDays() < passed) days.resize(std::min(days.size(), static_cast<size_t>(reachable)));
    }

private:
    void OfPass(int64_t now)
    {
        const VIPCalendarData& data = ItemTables::Current().m_vipCalendar->m_vipCalendarData;
        for (const auto& day : data.m_listReward) days.push_back(day.item);
        isForOthers = !Pass().Perks().m_VipLoginCalendar;
        if (isForOthers) return;
        isClaimable = Pass().GetTodaysReward().has_value();
        const VipCalendarSaveData& taken = Pass().Calendar();
        const int left = data.m_calendarLength - static_cast<int>(taken.GetCurrentDay());
        daysRemaining = left;
        claimed = taken.m_RewardDay;
        reachable = claimed + left - (isClaimable ? 0 : 1);
        wait = taken.GetNextCollectionTime() - now;
    }
};

void PanelPopupDailyRewards::ShowPopup(QV_DailyReward::Calendar first)
{
    Fill();
    const auto wished = std::ranges::find(m_calendars, Calendar(first));
    if (wished != m_calendars.end()) m_current = static_cast<size_t>(wished - m_calendars.begin());
    ShowClaimable();
    QuestCallbackManager::VisitSection(eQuestVisitSectionType::DAILY_LOGIN);
}

std::vector<int> PanelPopupDailyRewards::Standing()
{
    std::vector<int> standing;
    std::vector<Calendar> calendars(QV_DailyReward::all.begin(), QV_DailyReward::all.end());
    calendars.emplace_back();
    for (const Calendar& calendar : calendars) {
        const View view(calendar);
        standing.insert(standing.end(), {static_cast<int>(view.days.size()), view.claimed, view.daysRemaining});
    }
    return standing;
}

void PanelPopupDailyRewards::OnFrame()
{
    const int64_t now = GameManager::TimeInSeconds();
    if (std::exchange(m_lookedAt, now) != now && !m_prize) UpdateIfNewDay();
}

/// Updates the popup if a new day or month has begun while the popup was open. False if nothing has changed.
bool PanelPopupDailyRewards::UpdateIfNewDay()
{
    if (m_standing.empty() || Standing() == m_standing) return false;
    Fill();
    if (m_tabs.empty())
        ClosePopup(true);
    else
        OnTabPressed(*m_tabs[m_current]);
    return true;
}

void PanelPopupDailyRewards::Fill()
{
    m_standing = Standing();
    m_calendars.clear();
    for (auto calendar : QV_DailyReward::all)
        if (Daily().HasStarted(calendar)) m_calendars.push_back(calendar);
    if (Pass().Perks().m_VipLoginCalendar || PanelPopupVipHub::IsPassForSale()) m_calendars.emplace_back();
    LoadTabs();
}

/// Marks the calendars that have a reward now, and shows the button to take it. More may come while the popup is open.
void PanelPopupDailyRewards::ShowClaimable()
{
    int count = 0;
    for (size_t i = 0; i < m_tabs.size(); ++i) {
        bool isClaimable = View(m_calendars[i]).isClaimable;
        m_tabs[i]->SetBadge(isClaimable ? -1 : 0);
        count += isClaimable;
    }
    buttonClaim->SetActive(count > 0);
    if (count == 0) return;
    const bool isHere = View(m_calendars[m_current]).isClaimable;
    labelClaim->SetText(Texts::Get(!isHere     ? "k_DAILY_REWARDS_CLAIM_OTHERS"
                                   : count > 1 ? "k_DAILY_REWARDS_CLAIM_ALL"
                                               : "k_DAILY_REWARDS_CLAIM"));
}

void PanelPopupDailyRewards::OnOpened()
{
    if (!m_tabs.empty()) OnTabPressed(*m_tabs[m_current]);
}

void PanelPopupDailyRewards::OnUncovered() { m_prize ? ShowPrize() : OnOpened(); }

/// Returns the calendar's title; for the monthly one, the name of the month.
std::string PanelPopupDailyRewards::NameOf(const Calendar& calendar)
{
    if (!calendar) return Texts::Get("k_PACK_VIP_PASS");
    if (*calendar != QV_DailyReward::Month) return Texts::Get(Daily().Get(*calendar).Config().RewardTitle);
    const auto now = static_cast<double>(GameManager::TimeInSeconds());
    return Texts::Get("k_MONTH_NAME_" + Text::ToUpper(DateTime::FromUnixSeconds(now).ToLocal().ToText("MMMM")));
}

void PanelPopupDailyRewards::LoadTabs()
{
    for (const auto& tab : m_tabs) tab->Object().DestroyNow();
    m_tabs = Templates::MakeMany<PanelDailyRewardTab>("03_UI_Assets/Prefabs/Menu/PanelDailyRewardTab",
                                                      gridTabs->Object(), m_calendars.size(), "Tab_{0}");
    for (size_t i = 0; i < m_tabs.size(); ++i) {
        m_tabs[i]->InitializeNav(static_cast<int>(i));
        m_tabs[i]->EnableNav(NameOf(m_calendars[i]));
    }
    constexpr float fits = 4.0f; // how many tabs fit without being made smaller
    gridTabs->Object().SetLocalScale(
        Vec3(std::min(fits / static_cast<float>(std::max(m_tabs.size(), size_t(1))), 1.0f)));
    gridTabs->Reposition();
    m_current = std::min(m_current, std::max(m_tabs.size(), size_t(1)) - 1);
}

void PanelPopupDailyRewards::OnTabPressed(const PanelDailyRewardTab& tab)
{
    m_current = static_cast<size_t>(std::ranges::find(m_tabs, &tab, &Ref<PanelDailyRewardTab>::Get) - m_tabs.begin());
    for (const auto& each : m_tabs) each->HighlightNav(each.Get() == &tab);
    StopAllRoutines();
    StartRoutine(LoadDays());
    ShowNext();
}

/// Adds one line of days in each frame, so that the popup opens without a delay.
Routine PanelPopupDailyRewards::LoadDays()
{
    for (const auto& day : m_days) day->Object().DestroyNow();
    m_days.clear();
    const View calendar(m_calendars[m_current]);
    const size_t count = calendar.days.size();
    constexpr size_t week = 7;
    const bool isLarge = count <= week;
    gridDays->maxPerLine = isLarge ? 4 : 8;
    gridDays->Object().SetLocalScale(Vec3(isLarge ? 1.6f : 1.0f));
    for (bool isFirst = true; m_days.size() < count; isFirst = false) {
        if (!isFirst) co_await NextFrame();
        auto line = Templates::MakeMany<PanelMenuDailyRewardObject>(
            "03_UI_Assets/Prefabs/Menu/PanelMenuDailyRewardObject", gridDays->Object(),
            std::min(count - m_days.size(), static_cast<size_t>(gridDays->maxPerLine)), "Day");
        if (line.empty()) break;
        for (const auto& day : line) ShowDay(*m_days.emplace_back(day), calendar, static_cast<int>(m_days.size()));
        gridDays->Reposition();
    }
}

void PanelPopupDailyRewards::ShowDay(PanelMenuDailyRewardObject& day, const View& calendar, int number)
{
    using enum PanelMenuDailyRewardObject::Day;
    const ItemInfo item(calendar.days[static_cast<size_t>(number - 1)]);
    if (calendar.isForOthers) return day.EnableDay(number, item, WithPass, 0);
    const int next = calendar.claimed + 1;
    const auto state = number < next                 ? Claimed
                       : number > calendar.reachable ? Missed
                       : number > next               ? Later
                       : calendar.isClaimable        ? Now
                                                     : Next;
    constexpr int64_t wholeDay = 24 * 3600;
    const int64_t opens = GameManager::TimeInSeconds() + calendar.wait + (number - next) * wholeDay;
    day.EnableDay(number, item, state, opens);
}

void PanelPopupDailyRewards::ShowNext()
{
    const View calendar(m_calendars[m_current]);
    const bool isOver = calendar.claimed >= calendar.reachable;
    const bool hasToWait = !isOver && !calendar.isClaimable;
    labelDesc->Object().SetActive(!isOver); // it tells when to come back
    labelDesc->SetText(Texts::Get(m_calendars[m_current] ? "k_DAILY_REWARDS_DESC"
                                  : calendar.isForOthers ? "k_DAILY_REWARDS_VIP_INACTIVE_DESC"
                                                         : "k_DAILY_REWARDS_VIP_ACTIVE_DESC"));
    labelNext->Object().SetActive(!calendar.isForOthers);
    const int rewardsLeft = calendar.reachable - calendar.claimed; // a day whose reward is taken doesn't count any more
    const bool hasEnd = calendar.daysRemaining > 0;
    labelDays->Object().SetActive(!calendar.isForOthers && hasEnd && rewardsLeft > 0);
    labelNext->SetText(Texts::Get(isOver                 ? "k_DAILY_REWARDS_CLAIMED"
                                  : calendar.isClaimable ? "k_DAILY_REWARDS_AVAILABLE_NOW"
                                                         : "k_DAILY_REWARD_NEXT_REWARD"));
    labelDays->SetText(Texts::Format("k_DAILY_REWARDS_DAYS_REMAINING", rewardsLeft));
    ShowClaimable();
    countdownNext->Object().SetActive(hasToWait);
    if (hasToWait)
        countdownNext->Show(GameManager::TimeInSeconds() + calendar.wait, [this] { OnTabPressed(*m_tabs[m_current]); });
}

void PanelPopupDailyRewards::OnButton_Claim()
{
    // Does nothing while the reward that the player has just taken (`m_prize`) is yet to be shown. If the calendar has
    // changed, only shows the new reward, which the player takes with another press.
    if (m_prize || UpdateIfNewDay()) return;
    const View here(m_calendars[m_current]);
    Prize prize;
    PanelMenuPlayer::OnToggleTallyEvent(false);
    for (const Calendar& calendar : m_calendars) {
        const auto reward = calendar ? Daily().ClaimReward(*calendar) : Pass().ClaimTodaysReward();
        if (!reward) continue;
        prize.items.emplace_back(*reward);
        if (!calendar) prize.info = InfoOfNextVipReward();
    }
    m_prize = std::move(prize);
    restrictBackbutton = true;
    UiPointer::SetDeaf(*Object().FindDeep("frame"), true); // taps are ignored until the reward has been shown
    StartRoutine(MarkDay(here.isClaimable ? here.claimed : -1));
}

/// Marks the day as taken, then shows its prize.
Routine PanelPopupDailyRewards::MarkDay(int day)
{
    constexpr float untilSeen = 0.6f;
    if (day >= 0 && static_cast<size_t>(day) < m_days.size()) {
        m_days[static_cast<size_t>(day)]->PlayClaimAnimation();
        co_await Seconds(untilSeen);
    }
    ShowPrize();
}

void PanelPopupDailyRewards::ShowPrize()
{
    Popups::Open<PanelPopupItemReward>(Texts::Get("k_DAILY_REWARDS_TITLE"), m_prize->info, m_prize->items);
    ClosePopup(true);
}

std::string PanelPopupDailyRewards::InfoOfNextVipReward()
{
    const int64_t wait = Pass().Calendar().GetNextCollectionTime() - GameManager::TimeInSeconds();
    return Texts::Format("k_VIP_CALENDAR_REWARD_NEXT", Utility::GetTimeString(wait));
}
