#include "screens/calendars/PanelPopupDailyRewardsClaim.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "game/GameManager.h"
#include "items/ItemInfo.h"
#include "player/rewards/RewardAnalyser.h"
#include "player/save/PlayerSaveData.h"
#include "screens/calendars/PanelPopupDailyRewards.h"
#include "screens/calendars/PanelPopupDailyRewardsClaimObject.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/RewardFlight.h"
#include "services/analytics/Reports.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/VideoButton.h"

LISTED_COMPONENT(PanelPopupDailyRewardsClaim);

void PanelPopupDailyRewardsClaim::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, gridRewards, buttonCalendar, buttonClose, buttonAd, panelClaim,
            &PanelPopupDailyRewardsClaim::OnButton_Calendar);
    SKIPPED(f, m_calendars, m_rows, m_given, m_isClaimed);
}

std::vector<QV_DailyReward::Calendar> PanelPopupDailyRewardsClaim::Claimable(bool isBeginner)
{
    std::vector<QV_DailyReward::Calendar> found;
    for (auto calendar : QV_DailyReward::all)
        if ((calendar == QV_DailyReward::Beginner) == isBeginner && QV_DailyReward::Current().CurrentReward(calendar))
            found.push_back(calendar);
    return found;
}

void PanelPopupDailyRewardsClaim::ShowPopup(bool isBeginner)
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Popup");
    labelTitle->SetText(Texts::Get(isBeginner ? "k_DAILY_REWARDS_BEGINNER_TITLE" : "k_DAILY_REWARDS_TITLE"));
    buttonCalendar->SetActive(false);
    buttonClose->SetActive(false);
    m_calendars = Claimable(isBeginner);
    m_rows = Templates::MakeMany<PanelPopupDailyRewardsClaimObject>(
        "03_UI_Assets/Prefabs/Popup/PanelPopupDailyRewardsClaimObject", gridRewards->Object(), m_calendars.size(),
        "Reward_{0}");
    QV_DailyReward& daily = QV_DailyReward::Current();
    for (size_t i = 0; i < m_rows.size(); ++i) {
        QV_DailyRewardManager& calendar = daily.Get(m_calendars[i]);
        const std::string name = isBeginner ? Texts::Format("k_DAILY_REWARDS_DAY", calendar.ClaimedCount() + 1)
                                            : Texts::Get(calendar.Config().RewardTitle);
        m_rows[i]->EnableReward(name, ItemInfo(daily.CurrentReward(m_calendars[i]).value()));
    }
    gridRewards->Reposition();
}

void PanelPopupDailyRewardsClaim::OnShown()
{
    if (!m_isClaimed && !m_rows.empty()) StartRoutine(DelayedClaim());
}

Routine PanelPopupDailyRewardsClaim::DelayedClaim()
{
    constexpr float untilClaim = 1.0f, untilTick = 0.5f;
    co_await Seconds(untilClaim);
    ClaimRewards();
    co_await Seconds(untilTick);
    for (const auto& row : m_rows) row->EnableTick();
    PanelMenuPlayer::OnToggleTallyEvent(true);
}

/// Some things are given once only.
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
    if (!m_given.empty()) buttonAd->Offer("RewardDoubler", [this](float factor) { ClaimAgain(factor - 1.0f); });
    PanelMenuNavigation::OnRefreshNavigationEvent(NavigationState::SQUAD);
    PanelMenuNavigation::OnRefreshNavigationEvent(NavigationState::LOOT);
}

void PanelPopupDailyRewardsClaim::ClaimAgain(float times)
{
    buttonAd->Hide();
    for (const auto& [row, reward] : std::exchange(m_given, {})) {
        RewardAnalyser::ProcessRewardItem(reward, times, "REWARD_AD");
        Reports::Tell("On_Ad_Clicked", {{"kind", "Double_Rewards"}, {"reward", reward}});
        RewardFlight::BeginCopy(*row->objItem, *panelClaim);
    }
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
}

void PanelPopupDailyRewardsClaim::OnButton_Calendar()
{
    Popups::Open<PanelPopupDailyRewards>();
    ClosePopup(true);
}

void PanelPopupDailyRewardsClaim::DestroyPanel()
{
    if (m_isClaimed) PanelMenuPlayer::OnToggleTallyEvent(true);
}
