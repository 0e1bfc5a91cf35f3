// One task of a quest or a collection: the player's progress, how often they have completed it, and which rewards were
// paid. The quest or collection decides when the task counts.
#pragma once

#include "modes/quests/TaskDefinition.h"
#include "player/rewards/RewardLedger.h"

struct Happening;
class PackedText;

class TaskBase
{
public:
    explicit TaskBase(TaskDefinition definition) : m_TaskDefn(std::move(definition)) {}

    TaskDefinition m_TaskDefn;
    int m_iTaskCompletionCount = 0;
    bool isRepeated = false;   // whether the task begins again after each completion; its quest counts the completions
    bool asksForLevel = false; // whether the task waits until the player has a certain level
    // key under which the RewardLedger notes the reward; the season pass's bonus has a key of its own
    std::string key;
    int paidLootCase = -1; // type of the loot case whose shards the task has paid, a GachaType; -1: not paid yet
    int64_t m_UnlockTimeStamp = 0; // time at which the task opens, in seconds of the game's clock

    /// Counts something that the player has done. Returns how often that has completed the task, which is often 0;
    /// absent if the task doesn't count it.
    std::optional<int> Count(const Happening& happening);

    /// Whether the player has claimed the task's reward. The next function tells this of the bonus for the season pass.
    bool m_IsTaskRwdBasicClaimed() const;
    bool m_IsTaskRwdBonusClaimed() const;
    /// Returns the rewards of a completed task; empty if it isn't completed.
    std::vector<RewardLedger::Prize> Prizes(bool withBonus) const;

    bool IsTaskCompleted() const { return m_iTaskCompletionCount > 0 && !isRepeated; }
    bool IsTaskUnlocked() const;
    int LevelNeeded() const { return asksForLevel ? m_TaskDefn.LevelNeeded() : 0; }
    bool CanClaim(bool passOwned = false) const;
    /// Returns the rewards that the player hasn't collected yet. A pass that is bought late adds rewards to tasks that
    /// were collected before.
    std::vector<RewardItem> RewardsLeft(bool passOwned) const;
    /// The progress since the last completion.
    double TaskCount() const { return m_count; }
    double TaskMax() const { return m_target; }
    /// Sets the target of a task that depends on other tasks.
    void SetTaskMax(double target) { m_target = target; }
    /// The progress from 0 to 1, and as text, such as "3/5".
    float TaskProgressVal() const;
    std::string TaskProgress() const;
    // the progress towards the next completion, since some tasks can be completed several times: "3/5"
    std::string RoundProgress() const;
    /// Returns what the player has to do: "Win 5 matches in the story".
    std::string TaskDescription() const;

    void Pack(PackedText& f);

private:
    std::string BonusKey() const { return key + "/bonus"; }

    /// Whether the task asks for training, but no fitting character can be trained further. It then counts matches
    /// instead.
    bool NeedsMatchesFirst() const;

    double m_count = 0.0;
    double m_target = TargetOf(m_TaskDefn);

    static double TargetOf(const TaskDefinition& definition);
};
