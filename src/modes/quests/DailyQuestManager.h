// The two sets of tasks that every player has: daily tasks, which begin anew at midnight UTC, and beginners' tasks,
// which stay until they are done. Their rewards are keys for loot cases, which are filled one after another. The game
// manager owns this manager.
#pragma once

#include "engine/data/Json.h"
#include "items/kinds/GachaType.h"
#include "modes/quests/Quest.h"

class DailyQuestManager
{
public:
    /// Returns the running game's manager; without a game, one that has no tasks.
    static DailyQuestManager& Current();
    DailyQuestManager();

    /// Raised when another day has begun, or when a set of tasks has been replaced.
    [[clang::no_destroy]] static inline constinit Event<eQuestType> OnQuestRefreshEvent;

    /// Gives the player the daily tasks if they are missing. Called once the save is loaded.
    void Begin();
    /// Gives a new player the beginners' tasks.
    void GiveBeginnerQuest();

    /// The set of tasks of this type; null if the player has none. Daily tasks are replaced at midnight, so the pointer
    /// mustn't be kept.
    Quest* GetQuest(eQuestType type) const;
    /// Whether the player still has tasks to do, or something to claim.
    bool IsOffered(eQuestType type) const;
    /// Number of rewards that can be claimed in both sets.
    int GetClaimCount() const;

    /// Returns the loot case that the keys from this set of tasks fill at the moment.
    static GachaType GetLootCase(eQuestType type);
    /// Returns the rewards that the task would bring now, or has brought.
    static std::vector<RewardItem> GetRewards(eQuestType type, const TaskBase& task);
    struct Claimed
    {
        std::vector<RewardItem> rewards;
        std::vector<GachaType> filledLootCases;
        /// Returns what the claim has brought, for display: the task's rewards, and the loot cases that they have
        /// filled.
        std::vector<RewardItem> News() const;
    };
    /// Pays a task's reward, and saves the reward together with the note that it was claimed. Absent if there is
    /// nothing to claim.
    std::optional<Claimed> Claim(eQuestType type, size_t task);

    Json Pack(eQuestType type) const;
    bool Load(eQuestType type, const Json& saved);

private:
    struct QuestSet;
    static const QuestSet& SetOf(eQuestType type);

    /// Makes a set of tasks; `day` is only needed for daily tasks.
    void Make(eQuestType type, const std::string& day = {});
    void ClaimFinishedTasks();
    void BeginNewDay();
    static std::vector<GachaType> FillLootCases(eQuestType type, int keys);

    std::unique_ptr<Quest> _dailyQuestData, _beginnerQuestData;
    // dates and saved tasks of earlier days, in case the clock goes back
    std::vector<std::pair<std::string, std::string>> m_otherDays;
    Connection m_newDay, m_progress;
};
