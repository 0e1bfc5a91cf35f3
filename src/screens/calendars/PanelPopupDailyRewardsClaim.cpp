#include "screens/calendars/PanelPopupDailyRewardsClaim.h"

#include "engine/base/Bind.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/pointer/UiPointer.h"
#include "game/GameManager.h"
#include "items/ItemInfo.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/save/PlayerSaveData.h"
#include "screens/calendars/PanelPopupDailyRewards.h"
#include "screens/calendars/PanelPopupDailyRewardsClaimObject.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/frame/RewardFlight.h"
#include "services/analytics/Reports.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/VideoButton.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupDailyRewardsClaim);

void PanelPopupDailyRewardsClaim::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, gridRewards, buttonCalendar, buttonClose, buttonAd, panelClaim,
            &PanelPopupDailyRewardsClaim::OnButton_Calendar);
    SKIPPED(f, m_calendars, m_rows, m_given, m_isClaimed);
}

std::vector<QV_DailyReward::Calendar> PanelPopupDailyRewardsClaim::Claimable()
{
    std::vector<QV_DailyReward::Calendar> found;
    std::ranges::copy_if(QV_DailyReward::all, std::back_inserter(found),
                         [](auto calendar) { return QV_DailyReward::Current().CurrentReward(calendar).has_value(); });
    return found;
}

bool PanelPopupDailyRewardsClaim::HandOver(bool isBrief)
{
    QV_DailyReward& daily = QV_DailyReward::Current();
    const std::vector<QV_DailyReward::Calendar> calendars = Claimable();
    if (calendars.empty()) return false;
    std::vector<ItemInfo> rewards;
    for (const auto calendar : calendars) rewards.emplace_back(daily.CurrentReward(calendar).value());
    if (!isBrief || !PanelPopupItemReward::IsBannerEnough(rewards)) {
        Popups::Open<PanelPopupDailyRewardsClaim>();
        return true;
    }
    rewards.clear();
    for (const auto calendar : calendars)
        if (const auto given = daily.ClaimReward(calendar)) rewards.emplace_back(*given);
    PanelPopupItemReward::ShowAsBanner(Texts::Get("k_DAILY_REWARDS_TITLE"), rewards);
    return true;
}

static std::string NameOf(QV_DailyReward::Calendar calendar, bool isAlone)
{
    const QV_DailyRewardManager& manager = QV_DailyReward::Current().Get(calendar);
    if (calendar != QV_DailyReward::Beginner) return Texts::Get(manager.Config().RewardTitle);
    return isAlone ? Texts::Format("k_DAILY_REWARDS_DAY", manager.ClaimedCount() + 1)
                   : Texts::Get("k_DAILY_REWARDS_BEGINNER_TITLE");
}

void PanelPopupDailyRewardsClaim::ShowPopup()
{
    constexpr float room = 1000.0f, largest = 1.3f;
    buttonCalendar->SetActive(false);
    buttonClose->SetActive(false);
    m_calendars = Claimable();
    const bool isOnlyBeginner = m_calendars == std::vector{QV_DailyReward::Beginner};
    labelTitle->SetText(Texts::Get(isOnlyBeginner ? "k_DAILY_REWARDS_BEGINNER_TITLE" : "k_DAILY_REWARDS_TITLE"));
    m_rows = Templates::MakeMany<PanelPopupDailyRewardsClaimObject>(
        "03_UI_Assets/Prefabs/Popup/PanelPopupDailyRewardsClaimObject", gridRewards->Object(), m_calendars.size(),
        "Reward_{0}");
    QV_DailyReward& daily = QV_DailyReward::Current();
    for (size_t i = 0; i < m_rows.size(); ++i)
        m_rows[i]->EnableReward(NameOf(m_calendars[i], isOnlyBeginner),
                                ItemInfo(daily.CurrentReward(m_calendars[i]).value()));
    const float row = gridRewards->cellWidth * static_cast<float>(std::max<size_t>(m_rows.size(), 1));
    gridRewards->Object().SetLocalScale(Vec3(std::min(room / row, largest)));
    gridRewards->Reposition();
    // ignores presses for now: Enter would press a reward that hasn't appeared yet, which opens its description
    UiPointer::SetDeaf(gridRewards->Object(), true);
}

void PanelPopupDailyRewardsClaim::OnOpened()
{
    if (!m_rows.empty()) StartRoutine(DelayedClaim());
}

void PanelPopupDailyRewardsClaim::OnUncovered() { m_isClaimed ? ShowTicks() : OnOpened(); }

Routine PanelPopupDailyRewardsClaim::DelayedClaim()
{
    constexpr float untilClaim = 1.0f, untilTick = 0.5f;
    co_await Seconds(untilClaim);
    ClaimRewards();
    co_await Seconds(untilTick);
    ShowTicks();
}

void PanelPopupDailyRewardsClaim::ShowTicks()
{
    for (const auto& row : m_rows)
        if (!row->claimTick->IsSetActive()) row->EnableTick();
    PanelMenuPlayer::OnToggleTallyEvent(true);
}

/// Whether the player can get the reward a second time for a video. Some items are given only once.
static bool MayBeDoubled(QV_DailyReward::Calendar calendar)
{
    QV_DailyRewardManager& manager = QV_DailyReward::Current().Get(calendar);
    const auto& rewards = manager.RewardsList(GameManager::TimeInSeconds());
    const auto next = static_cast<size_t>(manager.ClaimedCount());
    return next < rewards.size() && rewards[next].isDoubler;
}

void PanelPopupDailyRewardsClaim::ClaimRewards()
{
    m_isClaimed = true;
    UiPointer::SetDeaf(gridRewards->Object(), false);
    PanelMenuPlayer::OnToggleTallyEvent(false);
    for (size_t i = 0; i < m_rows.size(); ++i) {
        const bool mayBeDoubled = MayBeDoubled(m_calendars[i]);
        const std::optional<RewardItem> given = QV_DailyReward::Current().ClaimReward(m_calendars[i]);
        if (!given) continue;
        if (mayBeDoubled) m_given.push_back({m_rows[i], *given});
        RewardFlight::BeginCopy(*m_rows[i]->objItem, *panelClaim);
    }
    buttonCalendar->SetActive(true);
    buttonClose->SetActive(true);
    if (!m_given.empty()) OfferMore();
    PanelMenuNavigation::OnRefreshNavigationEvent(NavigationState::SQUAD);
    PanelMenuNavigation::OnRefreshNavigationEvent(NavigationState::LOOT);
}

void PanelPopupDailyRewardsClaim::OfferMore()
{
    const auto show = [this] {
        buttonAd->Hide();
        for (const Given& given : std::exchange(m_given, {})) RewardFlight::BeginCopy(*given.row->objItem, *panelClaim);
    };
    buttonAd->Offer("RewardDoubler", [all = m_given, show = Bind(this, show)](float factor) {
        for (const Given& given : all) {
            RewardAnalyser::ProcessRewardItem(given.reward, factor - 1.0f, "REWARD_AD");
            Reports::Record("On_Ad_Clicked", {{"kind", "Double_Rewards"}, {"reward", given.reward}});
        }
        PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
        show();
    });
}

void PanelPopupDailyRewardsClaim::OnButton_Calendar()
{
    Popups::Open<PanelPopupDailyRewards>();
    ClosePopup(true);
}

void PanelPopupDailyRewardsClaim::DestroyPanel()
{
    if (m_isClaimed) PanelMenuPlayer::OnToggleTallyEvent(true);
    PopUpBase::DestroyPanel();
}
