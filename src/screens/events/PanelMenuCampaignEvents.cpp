#include "screens/events/PanelMenuCampaignEvents.h"

#include "core/helpers/Utility.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "game/GameManager.h"
#include "items/ItemNames.h"
#include "modes/events/CampaignEventProgressionData.h"
#include "modes/events/EventManager.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/teams/Team.h"
#include "screens/events/PanelPopupCampaignEventComplete.h"
#include "screens/events/PanelPopupUnlockingConditions.h"
#include "screens/nodemap/PanelMenuEpisodeSelect.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>
#include <functional>

LISTED_COMPONENT(PanelMenuCampaignEvents);

void PanelMenuCampaignEvents::Describe(Fields& f)
{
    PanelMenuEvents::Describe(f);
    SKIPPED(f, m_isChapterOver, m_justOpened);
}

eGameMode PanelMenuCampaignEvents::Mode() const { return eGameMode::CAMPAIGN_EVENT; }
std::shared_ptr<CampaignEventProgressionData> PanelMenuCampaignEvents::Campaign() const
{
    return CampaignEventProgressionData::Of(m_event);
}

void PanelMenuCampaignEvents::InitializePanel()
{
    PanelMenuEvents::InitializePanel();
    untilDestroyed.Add(OnCampaignSelectEvent, this, &PanelMenuCampaignEvents::OnCampaignSelect);
    untilDestroyed.Add(OnCampaignModeShiftEvent, this, [this](float seconds) { PlaceEvents(seconds); });
}

/// Opens a chapter. Only one can be played at a time, so the player's way through another chapter ends.
void PanelMenuCampaignEvents::OnCampaignSelect(const std::shared_ptr<EventData>& event, int chapter)
{
    if (!GetActive() || GetInTransition() || m_stateProgress || !CheckEntry(event)) return;
    CampaignEventProgressionData::Of(event)->SelectChapter(chapter);
    SelectEvent(event);
}

/// Reads in which chapter and event the player is. While a won fight is being shown, that is still the chapter of this
/// fight.
void PanelMenuCampaignEvents::RefreshData()
{
    PanelMenuEvents::RefreshData();
    m_isChapterOver = m_event && Campaign()->showDiffRwdPopup;
}

std::string PanelMenuCampaignEvents::EventName(int event) const
{
    const CampaignEventData* written = Campaign()->GetConditions(event);
    return written && !written->m_EventName.empty() ? Texts::Get(written->m_EventName)
                                                    : Texts::Format("k_EPISODE_INDEX", event + 1);
}

const CampaignEventData* PanelMenuCampaignEvents::ConditionsFor(int event) const
{
    const CampaignEventData* wish = Campaign()->GetConditions(event);
    return wish && wish->HasConditions() && !Campaign()->IsEarned(event) ? wish : nullptr;
}

std::string PanelMenuCampaignEvents::ReasonOf(int event) const
{
    const std::shared_ptr<CampaignEventProgressionData> campaign = Campaign();
    if (campaign->IsOpen(event)) return {};
    if (!campaign->IsEarned(event))
        return Texts::Get(ConditionsFor(event) ? "k_CAMPAIGN_EVENT_LOCKED" : "k_EVENT_DIFFICULTY_LOCKED");
    const int64_t seconds = campaign->GetTimeValueForEvent(event) - GameManager::TimeInSeconds();
    return Texts::Format("k_CAMPAIGN_EVENT_OPENS", Utility::GetTimeString(std::max<int64_t>(seconds, 60)));
}

/// When an event opens; 0 if it is open, or waits for a victory rather than for its time.
int64_t PanelMenuCampaignEvents::OpeningOf(int event) const
{
    const int64_t opens = Campaign()->GetTimeValueForEvent(event);
    return Campaign()->IsEarned(event) && opens > GameManager::TimeInSeconds() ? opens : 0;
}

void PanelMenuCampaignEvents::ShowEpisodes()
{
    const int chapter = Campaign()->m_currentEpisodeIndex;
    const auto describe = [this, target = Campaign()->GetChapterDifficulty(chapter)](int event) {
        PanelMenuEpisodeSelect::Card card = CardOf(event);
        card.title = EventName(event);
        card.target = target;
        card.closed = ReasonOf(event);
        card.isExplained = ConditionsFor(event) != nullptr;
        card.opens = OpeningOf(event);
        if (card.opens > 0) card.closedTitle = Texts::Get("k_EVENT_OPENS_IN");
        if (!Campaign()->IsEarned(event)) {
            card.closedTitle = Texts::Get("k_EVENT_COMPLETE_LOCKED");
            card.closed = EventName(event - 1);
        }
        card.hasJustOpened = m_justOpened == event;
        return card;
    };
    PanelMenuEpisodeSelect::EnableDifficultySelect(
        *this,
        {.progression = GetProgression(),
         .place = {.episode = chapter},
         .title = m_event->league->name,
         .subtitle = EpisodeDifficulty::GetDifficultyText(Campaign()->GetChapterDifficulty(chapter)),
         .describe = describe},
        m_episode, Bind(this, &PanelMenuCampaignEvents::OnDifficultySelect));
    m_justOpened = CampaignEventProgressionData::none;
}

/// Returns a function that explains how to open the next event; empty if any victory opens it.
std::function<void()> PanelMenuCampaignEvents::GetWinExplainer() const
{
    const CampaignEventData* wish = ConditionsFor(m_difficulty + 1);
    if (!wish) return {};
    return [wish] { Popups::Open<PanelPopupUnlockingConditions>(*wish, std::nullopt); };
}

PanelMenuNodeSelect::Map PanelMenuCampaignEvents::GetMap() const
{
    PanelMenuNodeSelect::Map map = PanelMenuEvents::GetMap();
    map.place.episode = Campaign()->m_currentEpisodeIndex;
    map.subtitle = EventName(m_difficulty);
    return map;
}

void PanelMenuCampaignEvents::PrepareTeamSelect(PanelMenuSquadSelectTeam::Opening& opening) const
{
    PanelMenuEvents::PrepareTeamSelect(opening);
    opening.onWarn = std::bind_front(&PanelMenuCampaignEvents::WarnOfTeam, this);
}

/// Warns the player if the team can't open the next event, because none of its members could win this event's last
/// fight in the required way.
bool PanelMenuCampaignEvents::WarnOfTeam(const std::vector<SquadInfo>& ids,
                                         const PopupManagerButtonDelegate& callback) const
{
    if (PanelMenuEvents::WarnOfTeam(ids, callback)) return true;
    const int next = m_difficulty + 1;
    const CampaignEventData* wish = Campaign()->GetConditions(next);
    if (!wish || !wish->IsSuperStarConditions() || Campaign()->IsEarned(next)) return false;
    const EpisodeNode& last = m_episode->GetDifficulty(m_difficulty)->Nodes.back();
    // no warning, since there is no last fight that a certain wrestler would have to win
    if (last.m_nodeFightList.empty()) return false;
    const bool isForMen = last.m_nodeFightList.front().BeginsWithMan();
    const bool hasSomebody = std::ranges::any_of(ids, [=](const SquadInfo& who) {
        const CharacterDetails* details = PlayerData::Current().GetOwnedCharacterDetails(who.ID, who.Rarity);
        return details && details->m_IsMale == isForMen && wish->IsAskedFor(*details);
    });
    if (!hasSomebody) PanelPopupUnlockingConditions::Warn(*wish, isForMen, callback);
    return !hasSomebody;
}

/// Tells what opens an event: a certain victory, or its time.
void PanelMenuCampaignEvents::ExplainClosed(int event)
{
    if (const CampaignEventData* wish = ConditionsFor(event))
        Popups::Open<PanelPopupUnlockingConditions>(*wish, std::nullopt);
    else
        Popups::Open<PanelPopupOk>(EventName(event), ReasonOf(event), false);
}

// --- Results of a victory

Routine PanelMenuCampaignEvents::ShowRewards(std::string title, Reward reward)
{
    const std::vector<RewardItem> sure = Utility::GenerateValidRewardList(reward.m_ItemList, 1.0f);
    if (sure.empty()) co_return;
    Popups::Open<PanelPopupItemReward>(title, "", std::vector<ItemInfo>(sure.begin(), sure.end()));
    co_await UIManager::UntilUncovered();
}

/// Shows the rewards of the event, then those of its chapter, then those of the whole campaign.
Routine PanelMenuCampaignEvents::ShowWonRewards()
{
    const std::shared_ptr<CampaignEventProgressionData> campaign = Campaign();
    const std::string name = m_event->league->name;
    m_justOpened = std::exchange(campaign->RecentlyUnlockedDiffIndex, CampaignEventProgressionData::none);
    co_await Celebrate(Texts::Format("k_EVENT_WON", EventName(m_difficulty)));
    if (std::exchange(campaign->showDiffRwdPopup, false) && campaign->hasPaidChapter)
        co_await ShowRewards(Texts::Format("k_POP_REWARDS_CAMPAIGN_DIFFICULTY_TITLE", name),
                             campaign->Chapter(campaign->m_currentEpisodeIndex).m_campaignDiffReward);
    if (std::exchange(campaign->showCampRwdPopup, false)) {
        Popups::Open<PanelPopupCampaignEventComplete>(*m_event, campaign->Campaign());
        co_await UIManager::UntilUncovered();
    }
    const auto missed = std::exchange(campaign->missed, std::nullopt);
    if (const CampaignEventData* next = missed ? campaign->GetConditions(m_difficulty + 1) : nullptr) {
        Popups::Open<PanelPopupUnlockingConditions>(*next, missed);
        co_await UIManager::UntilUncovered();
    }
}
