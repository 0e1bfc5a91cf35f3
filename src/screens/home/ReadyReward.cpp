/*
 * Finds the rewards that the player can claim now and pays them all in one go. FindAll() claims
 * nothing: each ReadyReward holds a text, the items to expect and a function that claims them
 * later. CollectAll() hands the expected items to CurrencyLimits, and PayAndShow() runs from the
 * callback given there. The popup then lists what the claims returned, not what was expected.
 */
#include "screens/home/ReadyReward.h"

#include "engine/data/Texts.h"
#include "items/ItemInfo.h"
#include "modes/quests/DailyQuestManager.h"
#include "modes/quests/QuestSystemManager.h"
#include "player/PlayerData.h"
#include "player/calendars/QV_DailyReward.h"
#include "player/inbox/PlayerInbox.h"
#include "screens/frame/CurrencyLimits.h"
#include "screens/frame/PanelMenuPlayer.h"
#include "screens/frame/PanelPopupRewardReasons.h"
#include "screens/inbox/PanelMenuSocialInbox.h"

namespace {

using Items = std::vector<RewardItem>;

void Append(Items& all, const Items& more) { all.insert(all.end(), more.begin(), more.end()); }

void AddGifts(std::vector<ReadyReward>& all)
{
    // Turns a gift that may be absent into a list, empty if the claim gave nothing.
    const auto list = [](const std::optional<RewardItem>& gift) { return gift ? Items{*gift} : Items(); };
    for (const auto calendar : QV_DailyReward::all)
        if (const auto gift = QV_DailyReward::Current().CurrentReward(calendar))
            all.push_back({Texts::Get("k_DAILY_REWARDS_TITLE"), "", {*gift}, [=] {
                               return list(QV_DailyReward::Current().ClaimReward(calendar));
                           }});
}

void AddTasks(std::vector<ReadyReward>& all, eQuestType type)
{
    const Quest* quest = DailyQuestManager::Current().GetQuest(type);
    const std::string kind = Texts::Get(type == eQuestType::BEGINNER_QUEST ? "k_BEGINNER_QUEST" : "k_QUESTS_TITLE");
    // A missing quest ends the loop before it starts. The function below keeps the task's index
    // rather than a reference, and claims through the manager when it is called.
    for (size_t i = 0; quest && i < quest->m_QuestTasks.size(); ++i)
        if (const TaskBase& task = quest->m_QuestTasks[i]; task.CanClaim())
            all.push_back({kind, task.TaskDescription(), DailyQuestManager::GetRewards(type, task), [=] {
                               const auto claimed = DailyQuestManager::Current().Claim(type, i);
                               return claimed ? claimed->News() : Items();
                           }});
}

void AddSeason(std::vector<ReadyReward>& all)
{
    const bool hasPass = PlayerData::HasSeasonPass();
    const QuestSystemManager::EventQuest* season = QuestSystemManager::Current().GetValidSeasonQuest();
    // The pass counts twice: it affects whether a day can be claimed, and which of its rewards are
    // left.
    for (size_t i = 0; season && i < season->quest->m_QuestTasks.size(); ++i)
        if (const TaskBase& day = season->quest->m_QuestTasks[i]; day.CanClaim(hasPass))
            all.push_back({Texts::Get("k_HOME_WIDGET_SEASON"), day.TaskDescription(), day.RewardsLeft(hasPass), [i] {
                               // The season is looked up again, since it may have ended between
                               // finding the reward and paying it. Then nothing is paid.
                               const auto* now = QuestSystemManager::Current().GetValidSeasonQuest();
                               return now ? QuestSystemManager::Current().Claim(*now, i) : Items();
                           }});
}

void AddMessages(std::vector<ReadyReward>& all)
{
    for (const auto& message : PlayerInbox::Claimable(PlayerInbox::Current().GetMessages()))
        all.push_back({Texts::Get("k_INBOX_REWARDS"), message->DisplayTitle(), message->m_RewardItem,
                       [message] { return PanelMenuSocialInbox::Pay({message}); }});
}

void PayAndShow(const std::vector<ReadyReward>& all)
{
    std::vector<PanelPopupRewardReasons::Reason> reasons;
    // The tally is switched off before the first payment. If nothing gets paid, it is switched on
    // again below; otherwise the popup opens.
    PanelMenuPlayer::OnToggleTallyEvent(false);
    for (const ReadyReward& each : all) {
        const Items paid = each.pay();
        // A claim that gives nothing leaves no trace in the popup.
        if (paid.empty()) continue;
        // Only neighbours of the same kind are merged: two daily quests followed by a season day
        // make two groups. The rewards of a kind must therefore stay together in FindAll().
        if (reasons.empty() || reasons.back().kind != each.kind) reasons.push_back({each.kind, {}, {}});
        // Daily gifts have no description and add only their items.
        if (!each.what.empty()) reasons.back().what.push_back(each.what);
        for (const RewardItem& item : paid) reasons.back().items.emplace_back(item);
    }
    if (reasons.empty()) return PanelMenuPlayer::OnToggleTallyEvent(true);
    PanelPopupRewardReasons::Open(reasons);
}

}

std::vector<ReadyReward> ReadyReward::FindAll()
{
    std::vector<ReadyReward> all;
    AddGifts(all);
    AddTasks(all, eQuestType::BEGINNER_QUEST);
    AddTasks(all, eQuestType::DAILY_QUEST);
    AddSeason(all);
    AddMessages(all);
    return all;
}

void ReadyReward::CollectAll()
{
    const std::vector<ReadyReward> all = FindAll();
    Items items;
    for (const ReadyReward& each : all) Append(items, each.items);
    // The callback owns a copy of the list, so it can still run after this method has returned.
    CurrencyLimits::WarnOfLimits(items, [all] { PayAndShow(all); });
}
