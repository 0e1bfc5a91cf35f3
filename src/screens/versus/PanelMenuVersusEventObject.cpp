#include "screens/versus/PanelMenuVersusEventObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/ItemInfo.h"
#include "modes/events/EventData.h"
#include "screens/boards/SponsorPrize.h"
#include "screens/events/EventBanner.h"
#include "screens/team/popups/PanelPopupEntryCriteria.h"
#include "screens/versus/PanelMenuVersus.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelMenuRewardObject.h"
#include "ui/shared/PriceTag.h"

#include <algorithm>
#include <cmath>

LISTED_COMPONENT(PanelMenuVersusEventObject);

void PanelMenuVersusEventObject::Describe(Fields& f)
{
    MEMBERS(f, textureBackground, labelName, labelDesc, objTimer, labelTimer, objReward, labelReward, labelScore,
            barScore, objRewardItem, objSponsor, textureSponsorReward1, labelSponsorReward1, objLocked, labelLocked,
            objUnavailable, labelOpening, buttonEnter, buttonRewards, buttonLeaderboard, objInfoEligibility,
            gridEligibility, ObjEntryCost);
    MEMBERS(f, &PanelMenuVersusEventObject::OnButton_Info, &PanelMenuVersusEventObject::OnButton_Select,
            &PanelMenuVersusEventObject::OnButton_Rewards, &PanelMenuVersusEventObject::OnButton_Leaderboard);
    SKIPPED(f, m_data);
}

void PanelMenuVersusEventObject::EnableEvent(std::shared_ptr<EventData> event, float offset)
{
    m_data = std::move(event);
    labelName->SetText(m_data->league->name);
    labelDesc->SetText(m_data->league->description);
    EventBanner::Show(*textureBackground, *m_data);
    LoadReward();
    LoadSponsorReward();
    LoadStatus();
    Object().SetLocalPosition({offset, 0.0f, 0.0f});
    Object().SetActive(true);
}

/// Shows the next prize. If the player has won all prizes, shows the last one as complete.
void PanelMenuVersusEventObject::LoadReward()
{
    const std::vector<RwdData>& rewards = m_data->progressRewards;
    const bool isShown = !rewards.empty() && !m_data->m_bSponsored;
    objReward->SetActive(isShown);
    if (!isShown) return;
    const auto next = static_cast<size_t>(m_data->progressRewardIndex + 1);
    const bool isComplete = next >= rewards.size();
    const RwdData& shown = isComplete ? rewards.back() : rewards[next];
    const double score = std::max(m_data->Score(), 0.0);
    labelReward->SetText(
        Texts::Get(isComplete ? "k_VS_STAT_NEXT_MILESTONE_COMPLETE" : "k_VS_STAT_NEXT_MILESTONE_REWARD"));
    labelScore->SetText(Texts::Fill("{0:n0} / {1:n0}", std::floor(score), shown.Limit()));
    barScore->SetValue(static_cast<float>(std::clamp(score / shown.Limit(), 0.0, 1.0)));
    if (!shown.rewards.empty()) objRewardItem->EnableReward(ItemInfo(shown.rewards.front()), isComplete);
}

void PanelMenuVersusEventObject::LoadSponsorReward()
{
    const std::vector<RwdData>& places = m_data->rankRewards;
    const bool isShown = m_data->m_bSponsored && !places.empty() && !places.front().rewards.empty();
    objSponsor->SetActive(isShown);
    if (isShown)
        labelSponsorReward1->SetText(SponsorPrize::Show(*textureSponsorReward1, &places.front().rewards.front()));
}

void PanelMenuVersusEventObject::LoadStatus()
{
    const QV_League& league = *m_data->league;
    const bool isToCome = m_data->Status() == QV_LeagueStatus::UpComing, isLocked = !m_data->IsPlayerLevelEligible();
    const bool isOver = m_data->Status() == QV_LeagueStatus::Completed, isOpen = !isToCome && !isLocked && !isOver;
    textureBackground->SetGrey(!isOpen);
    objLocked->SetActive(isLocked && !isOver);
    labelLocked->SetText(Texts::Format("k_EVENT_UNLOCKED_LEVEL", m_data->modeData.unlockLevel));
    objUnavailable->SetActive(isToCome && !isLocked);
    buttonEnter->SetActive(isOpen);
    textureBackground->Get<Button>()->SetEnabled(isOpen);
    const Currency fee = PanelMenuVersus::EntryFee(*m_data);
    ObjEntryCost->Object().SetActive(isOpen && fee.Valid());
    if (fee.Valid()) ObjEntryCost->Show(fee.Type, static_cast<int64_t>(fee.Amount));
    objInfoEligibility->SetActive(m_data->modeData.GetEligibilityActive());
    PanelPopupEntryCriteria::ShowIcons(*gridEligibility, m_data->modeData);
    buttonRewards->SetActive(!m_data->progressRewards.empty() || !m_data->rankRewards.empty());
    buttonLeaderboard->SetActive((isOpen || isOver) && m_data->bIsSelected);
    labelOpening->Show(league.StartTime());
    objTimer->SetActive(!isToCome && !isOver && m_data->EndTime() > 0);
    labelTimer->Show(league.EndTime());
}

void PanelMenuVersusEventObject::DisableEvent()
{
    m_data = nullptr;
    Object().SetActive(false);
}

void PanelMenuVersusEventObject::OnButton_Info() { Popups::Open<PanelPopupEntryCriteria>(*m_data); }
void PanelMenuVersusEventObject::OnButton_Select() { PanelMenuVersus::OnVersusEventSelectEvent(m_data); }
void PanelMenuVersusEventObject::OnButton_Rewards() { PanelMenuVersus::OnVersusEventRewardsEvent(m_data); }
void PanelMenuVersusEventObject::OnButton_Leaderboard() { PanelMenuVersus::OnVersusEventLeaderboardEvent(m_data); }
