// One prize of an event: what it gives, and to whom.
#pragma once

#include "items/RewardItem.h"
#include "modes/events/RwdCondition.h"

struct RwdData
{
    std::string name; // by which saves know it, whatever it asks for by now: its table's "id", else its place there
    std::string cond; // its conditions as they were written, by which older saves know it
    std::vector<RwdCondition> conditions;
    std::vector<RewardItem> rewards;
    std::string key; // of the ledger, which knows whether it is paid; empty for a prize that no event pays
    std::string Tag;

    /// Absent for what is none.
    static std::optional<RwdData> Read(const Json& entry);
    /// Of no category for what there isn't. Absent where its amount is no number.
    static std::optional<RewardItem> ParseReward(const Json& reward);

    bool IsCalled(const std::string& saved) const { return saved == name || saved == cond; }
    /// It has been paid.
    bool bRewarded() const;

    /// Its first condition, by which it is ranked and shown.
    const RwdCondition& First() const;
    double Limit() const { return First().limit; }
    /// The reward asks for a target that an alliance has to reach, and for no points.
    bool HangsOnTarget() const { return !First().coop_id.empty(); }
    bool IsEligible(const EventStanding& player) const { return RwdCondition::AreMet(conditions, player); }
    /// The points that are still asked for; absent where they are enough.
    std::optional<double> MissingScore(double score) const;
};
