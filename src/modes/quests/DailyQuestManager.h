// The two sets of tasks that every player has: those of the day, which begin anew at midnight UTC, and those of his
// first days, which wait until he has done them. Their rewards fill loot cases with keys, one case after another. The
// game manager owns it.
#pragma once

#include "engine/data/Json.h"
#include "items/kinds/GachaType.h"
#include "modes/quests/Quest.h"

class DailyQuestManager
{
public:
    /// Of the game that runs; without a game around, one without tasks.
    static DailyQuestManager& Current();
    DailyQuestManager();

    /// Another day has begun, or there is another set.
    [[clang::no_destroy]] static inline constinit Event<eQuestType> OnQuestRefreshEvent;

    /// Once the save is there.
    void Begin();
    /// For a new player.
    void GiveBeginnerQuest();

    /// Null where there is none. It changes at midnight.
    Quest* GetQuest(eQuestType type) const;
    /// The player has still to do some of the tasks, or to claim something.
    bool IsOffered(eQuestType type) const;
    /// How many tasks of both can be claimed.
    int GetClaimCount() const;

    /// Which the set's keys fill now.
    static GachaType GetLootCase(eQuestType type);
    /// What the task gives now, or has given.
    static std::vector<RewardItem> GetRewards(eQuestType type, const TaskBase& task);
    struct Claimed
    {
        std::vector<RewardItem> rewards;
        std::vector<GachaType> filledLootCases;
        /// Both, to be shown.
        std::vector<RewardItem> News() const;
    };
    /// Gives it and notes that in the same save. Absent where there is nothing to claim.
    std::optional<Claimed> Claim(eQuestType type, size_t task);

    Json Pack(eQuestType type) const;
    bool Load(eQuestType type, const Json& saved);

private:
    struct QuestSet;
    static const QuestSet& SetOf(eQuestType type);

    /// Of the day, for the one that is told.
    void Make(eQuestType type, const std::string& day = {});
    void PayDay();
    void TurnDay();
    static std::vector<GachaType> FillLootCases(eQuestType type, int keys);

    std::unique_ptr<Quest> _dailyQuestData, _beginnerQuestData;
    std::vector<std::pair<std::string, std::string>> m_otherDays; // their tasks as he left them: a clock may come back
    Connection m_newDay, m_progress;
};
