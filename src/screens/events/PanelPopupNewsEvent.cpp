#include "screens/events/PanelPopupNewsEvent.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "modes/events/CampaignEventProgressionData.h"
#include "modes/events/EventManager.h"
#include "modes/quests/QuestSystemManager.h"
#include "screens/DeepLinks.h"
#include "screens/boards/EventBoards.h"
#include "screens/events/EventBanner.h"
#include "screens/story/PanelPopupSeasonRewards.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupNewsEvent);

void PanelPopupNewsEvent::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelEvent, labelInfo, textureEvent, labelTimer, enterButton, actEventInfo, buttonReward,
            DifficultyRewardTxt, scrollViewRewards, gridDifficultyRewards, &PanelPopupNewsEvent::OnButton_Rewards);
    SKIPPED(f, promoEvent);
}

void PanelPopupNewsEvent::Promote(const std::shared_ptr<EventData>& event, const std::string& info)
{
    const auto lead = [event] {
        if (const auto enter = DeepLinks::OpenerOfMode(event->mode, event->league->id)) enter();
    };
    Popups::Ask<PanelPopupNewsEvent>(EnumText(event->mode), IfYes(lead), event, info);
}

static const char* TitleOf(eGameMode mode)
{
    switch (mode) {
    case eGameMode::PVP_EVENT:
        return "k_POP_NEWS_VERSUS_TITLE";
    case eGameMode::QUEST:
        return "k_POP_NEWS_QUEST_TITLE";
    case eGameMode::CAMPAIGN_EVENT:
        return "k_POP_NEWS_CAMPAIGN_TITLE";
    case eGameMode::ALLIANCE_SEASONS:
        return "k_POP_AL_SEASON_TITLE";
    default:
        return "k_POP_NEWS_EV_TITLE";
    }
}

/// Returns the text with the key `info`, or another one if that doesn't suit this kind of event. Without a key, returns
/// the event's description.
static std::string InfoOf(const EventData& event, const std::string& info)
{
    if (info.empty()) return event.league->description;
    const bool isUsual = info == "k_POP_NEWS_EV_INFO_1";
    if (isUsual && event.mode == eGameMode::CAMPAIGN_EVENT) return Texts::Get("k_POP_NEWS_CAMPAIGN_INFO_1");
    if (isUsual && event.mode == eGameMode::QUEST) return Texts::Get("k_POP_NEWS_QUEST_INFO_1");
    // the usual text names the end of the event, and this event has none
    if (isUsual && event.EndTime() <= 0) return event.league->description;
    return Texts::Get(info);
}

/// Returns the rewards for the first task of a quest that pays for each task instead of for points; empty for other
/// events.
static std::vector<ItemInfo> FirstTaskRewards(const std::shared_ptr<EventData>& event)
{
    if (event->mode != eGameMode::QUEST || !event->progressRewards.empty()) return {};
    for (const QuestSystemManager::EventQuest* it :
         QuestSystemManager::Current().GetAllValidQuests(event->objQuestMode))
        if (it->event == event && !it->quest->m_QuestTasks.empty()) {
            const std::vector<RewardItem>& rewards = it->quest->m_QuestTasks.front().m_TaskDefn.m_BasicRwds;
            return {rewards.begin(), rewards.end()};
        }
    return {};
}

/// Returns the hardest difficulty of a map that has rewards; -1 if there is none. Campaigns aren't included, since a
/// list of their own shows their rewards.
static int HardestOf(const EventData& event, EpisodeData* map)
{
    int hardest = map && event.mode != eGameMode::CAMPAIGN_EVENT ? map->GetValidDifficultyCount() - 1 : -1;
    const auto paysNothing = [](const EpisodeDifficulty& difficulty) {
        return difficulty.m_difficultyReward.m_ItemList.empty() && difficulty.m_completionReward.m_ItemList.empty();
    };
    while (hardest >= 0 && paysNothing(*map->GetDifficulty(hardest))) --hardest;
    return hardest;
}

/// Returns the event's most important rewards; for a season, those of the best alliance.
static std::vector<ItemInfo> RewardsOf(const std::shared_ptr<EventData>& event, const EpisodeDifficulty* hardest)
{
    constexpr size_t most = 15;
    std::vector<ItemInfo> items = FirstTaskRewards(event);
    if (!event->allianceRewards.empty())
        for (const RewardItem& item : event->allianceRewards.front().rewards) ItemInfo(item).AddTo(items);
    if (hardest && items.empty())
        for (const Reward* reward : {&hardest->m_difficultyReward, &hardest->m_completionReward})
            for (const RewardItem& item : reward->m_ItemList) ItemInfo(item).AddTo(items);
    std::ranges::stable_sort(items, {}, [](const ItemInfo& item) { return ItemBase::GetItemOrder(item.Item); });
    items.resize(std::min(items.size(), most));
    return items;
}

void PanelPopupNewsEvent::ShowPopup(const std::shared_ptr<EventData>& event, const std::string& info)
{
    promoEvent = event;
    const QV_League& league = *event->league;
    labelTitle->SetText(Texts::Get(TitleOf(event->mode)));
    labelEvent->SetText(league.name);
    labelInfo->SetText(InfoOf(*event, info));
    EventBanner::Show(*textureEvent, *event);
    const int64_t end = event->EndTime();
    labelTimer->Object().SetActive(end > 0);
    if (end > 0) labelTimer->Show(end, [this] { ClosePopup(true); });
    const std::shared_ptr<PvEProgressionData> way = PvEProgressionData::Of(event);
    const std::shared_ptr<EpisodeData> map = way ? way->Episode() : nullptr;
    const int hardest = HardestOf(*event, map.get());
    const std::vector<ItemInfo> rewards = RewardsOf(event, map ? map->GetDifficulty(hardest) : nullptr);
    PanelMenuItemObject::ShowAll(*gridDifficultyRewards, rewards);
    DifficultyRewardTxt->Object().SetActive(!rewards.empty());
    if (hardest > 0) {
        const eDifficulty target = map->GetDifficulty(hardest)->GetTargetDifficulty(static_cast<eDifficulty>(hardest));
        DifficultyRewardTxt->SetText(
            Texts::Format("k_POP_NEWS_REWARDS_ON", EpisodeDifficulty::GetDifficultyText(target)));
    }
    scrollViewRewards->ResetPosition();
    buttonReward->SetActive(!event->rankRewards.empty() || !event->progressRewards.empty() ||
                            event->mode == eGameMode::CAMPAIGN_EVENT);
    ShowEntry();
}

void PanelPopupNewsEvent::ShowEntry()
{
    const bool hasMap = promoEvent->mode == eGameMode::PVE_EVENT;
    const EventManager::EventPtr other = hasMap ? EventManager::EventBeingPlayed(promoEvent->mode) : nullptr;
    const bool isElsewhere = other && other != promoEvent;
    enterButton->SetActive(!isElsewhere);
    actEventInfo->SetText(isElsewhere ? Texts::Format("k_POP_EVT_PROMO_ACT_EVENT_INFO", other->league->name) : "");
}

void PanelPopupNewsEvent::OnButton_Rewards()
{
    if (promoEvent->mode == eGameMode::CAMPAIGN_EVENT)
        Popups::Open<PanelPopupSeasonRewards>(promoEvent->league->name, *CampaignEventProgressionData::Of(promoEvent));
    else
        EventBoards::ShowRewards(promoEvent);
}
