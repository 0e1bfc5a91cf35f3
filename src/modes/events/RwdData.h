// One prize of an event: its reward and its conditions.
#pragma once

#include "items/RewardItem.h"
#include "modes/events/RwdCondition.h"

struct RwdData
{
    // the prize's name in saves, which stays when its conditions change: the table's "id", else its place in the list
    std::string name;
    std::string cond; // the conditions as they were written; older saves name prizes by them
    std::vector<RwdCondition> conditions;
    std::vector<RewardItem> rewards;
    // key in the RewardLedger, which knows whether the prize is paid; empty for a prize that no event pays
    std::string key;
    std::string Tag;

    /// Reads a prize. Absent if the entry doesn't describe one.
    static std::optional<RwdData> Read(const Json& entry);
    /// Reads a prize's reward. If the game doesn't know the item, the reward has no category. Absent if the amount is
    /// no number.
    static std::optional<RewardItem> ParseReward(const Json& reward);

    bool IsCalled(const std::string& saved) const { return saved == name || saved == cond; }
    /// Whether the prize has been paid.
    bool bRewarded() const;

    /// Returns the first condition, by which prizes are sorted and shown.
    const RwdCondition& First() const;
    double Limit() const { return First().limit; }
    /// Whether the prize asks for a target of an alliance instead of points.
    bool DependsOnTarget() const { return !First().coop_id.empty(); }
    bool IsEligible(const EventStanding& player) const { return RwdCondition::AreMet(conditions, player); }
    /// Returns how many points the prize takes in total; absent if the player has enough.
    std::optional<double> MissingScore(double score) const;
};
