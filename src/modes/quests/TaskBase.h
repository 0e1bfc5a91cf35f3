// One task of a quest or a collection: how far the player is, how often he has done it, and what he has taken for it.
// Its owner decides when it counts.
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
    bool isRepeated = false;       // its quest counts how often it was done, and it is never over
    bool asksForLevel = false;     // only some owners let a task wait until its player has grown
    std::string key;               // of the ledger, for what it gives; its bonus has one of its own
    int paidLootCase = -1;         // a number of GachaType: whose keys it has given, where they fill one after another
    int64_t m_UnlockTimeStamp = 0; // by the game's clock, in seconds

    /// How often that has completed it, often 0. Absent where it doesn't count here.
    std::optional<int> Count(const Happening& happening);

    /// What it gives, and its bonus, were claimed.
    bool m_IsTaskRwdBasicClaimed() const;
    bool m_IsTaskRwdBonusClaimed() const;
    /// What it has for a player who has done it.
    std::vector<RewardLedger::Prize> Prizes(bool withBonus) const;

    bool IsTaskCompleted() const { return m_iTaskCompletionCount > 0 && !isRepeated; }
    bool IsTaskUnlocked() const;
    int LevelNeeded() const { return asksForLevel ? m_TaskDefn.LevelNeeded() : 0; }
    bool CanClaim(bool passOwned = false) const;
    /// Towards the next time.
    double TaskCount() const { return m_count; }
    double TaskMax() const { return m_target; }
    /// For those whose target depends on others.
    void SetTaskMax(double target) { m_target = target; }
    /// From 0 to 1, and "3/5".
    float TaskProgressVal() const;
    std::string TaskProgress() const;
    std::string RoundProgress() const; // without how often it was done before
    /// "Win 5 matches in the story"
    std::string TaskDescription() const;

    void Pack(PackedText& f);

private:
    std::string BonusKey() const { return key + "/bonus"; }

    /// All whom it asks to train are at the top of their ladders: matches count in its place.
    bool AsksForMatches() const;

    double m_count = 0.0;
    double m_target = TargetOf(m_TaskDefn);

    static double TargetOf(const TaskDefinition& definition);
};
