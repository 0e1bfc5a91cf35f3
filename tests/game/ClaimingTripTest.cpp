// Claims daily tasks and inbox rewards while the game is killed at any moment.
#include "engine/data/Storage.h"
#include "game/KilledAgainAndAgain.h"
#include "game/SavedPlayer.h"
#include "items/kinds/eCurrency.h"
#include "modes/quests/DailyQuestManager.h"
#include "modes/quests/QuestCallbackManager.h"
#include "player/calendars/TimedEventsManager.h"
#include "player/inbox/PlayerInbox.h"
#include "player/rewards/RewardAnalyser.h"
#include "ui/framework/UIManager.h"

#include <fstream>
#include <random>

namespace {

constexpr auto day = eQuestType::DAILY_QUEST;

int CashOf(const std::vector<RewardItem>& rewards)
{
    int cash = 0;
    for (const RewardItem& reward : rewards)
        if (reward.m_ItemCategory == eItemCategory::CURRENCY && reward.m_subType1 == static_cast<int>(eCurrency::Cash))
            cash += reward.m_quantity;
    return cash;
}

}

/// Never ends. Reports at each start whether the player has every reward, and none twice: gold comes from the inbox
/// alone, cash from tasks alone. The amounts from before today are kept in fields of the player's data that nothing
/// else uses.
TEST(ClaimingTrip, DISABLED_GoesOnForEver)
{
    SavedPlayer player;
    player.game.Make<QuestCallbackManager>();
    player.game.Make<DailyQuestManager>();
    player.game.Make<PlayerInbox>();
    ASSERT_TRUE(player.Load());
    PlayerInbox& inbox = PlayerInbox::Current();
    DailyQuestManager& tasks = DailyQuestManager::Current();
    inbox.Begin();
    tasks.Begin();
    UIManager::SetInitializationComplete(true);
    PlayerData& data = PlayerData::Current();
    int &sent = data.m_reservedStatus, &earnedBefore = data.m_beginnerQuestReadState;

    int waiting = 0, earned = earnedBefore;
    for (const auto& message : inbox.GetMessages()) waiting += !message->m_isVisited;
    for (const TaskBase& task : tasks.GetQuest(day)->m_QuestTasks)
        if (task.m_IsTaskRwdBasicClaimed()) earned += CashOf(task.m_TaskDefn.m_BasicRwds);
    const bool isWhole = data.m_wallet.Gold() == sent - waiting && data.m_wallet.Cash() == earned;
    std::ofstream said(Storage::PathOf("said"), std::ios::app);
    said << (isWhole ? "start whole " : "start BROKEN ") << data.m_wallet.Gold() << " of " << sent << ", " << waiting
         << " waiting, " << data.m_wallet.Cash() << " of " << earned << std::endl;

    std::mt19937 random(static_cast<unsigned>(sent + earned));
    for (;;) {
        const RewardItem gold(eItemCategory::CURRENCY, static_cast<int>(eCurrency::Gold), -1, 1);
        const auto write = [] { return Inbox::Words{"Won", ""}; };
        if (random() % 2 && RewardAnalyser::AddRewardToInbox({gold}, write, "N" + std::to_string(sent))) ++sent;
        if (random() % 3 == 0) inbox.Claim(inbox.GetMessages());
        Happening::OnDone({.type = eQuestTaskTypes::FIGHT_WIN_FIGHT_TYPE});
        for (size_t task = 0; task < 6; task += 5) tasks.Claim(day, task);
        if (random() % 8 == 0) {
            for (const TaskBase& task : tasks.GetQuest(day)->m_QuestTasks)
                if (task.m_IsTaskRwdBasicClaimed()) earnedBefore += CashOf(task.m_TaskDefn.m_BasicRwds);
            TimedEventsManager::OnLastLaunchDateChangeEvent_UTC();
        }
        PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
        Loop::Frame(0.02f);
        GameManager::Manager<PlayerSaveData>()->LateSaveStep(0);
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
}

/// Kills the game several times; tools/proof does so more often.
TEST(ClaimingTrip, PaysEachRewardOnceWhenItIsKilled) { KillAgainAndAgain("ClaimingTrip.DISABLED_GoesOnForEver"); }
