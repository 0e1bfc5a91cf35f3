// How wars of alliances are scored: what a won node is worth, and in which tier an alliance fights.
#pragma once

#include "social/war/eAllianceWarTier.h"

#include <cstdint>
#include <utility>
#include <vector>

class Fields;

/// A tier for ratings between MinRange and MaxRange, both excluded.
struct AllianceTierInfo
{
    eAllianceWarTier m_eAllianceWarTier = eAllianceWarTier::NONE;
    // MaxRange -1: no upper limit
    int64_t MinRange = 0, MaxRange = -1;
    float MuliplierVal = 1.0f; // At rest: more points for nodes in higher tiers; now, only the rewards are larger there

    void Describe(Fields& f);
};

// The numbers by which a war is scored. A won war brings no points of its own, but better rewards than a lost one.
struct AllianceWarScoreInfo
{
    std::vector<AllianceTierInfo> AllianceTierInfoList;
    int NodeTransitionValue = 0; // points for each captured node
    // additional points for winning at the first attempt, at the second one, and so on
    std::vector<int> AttackBonusValue;
    // Constants for the change of an alliance's rating after a war. Its chance to win was 1 / (1 + C ^ (d / Delta_P)),
    // where d is the rival's rating minus its own. The rating changes by (members² / F + G) * (result - chance); the
    // result is 1 for a victory.
    float Delta_P = 400.0f, C_const = 10.0f, F_const = 1.0f, G_const = 1.0f;

    static AllianceWarScoreInfo Load();
    /// Returns the tier and its multiplier, which is 1 if the rating belongs to no tier.
    std::pair<eAllianceWarTier, float> GetAllianceWarTier(double warRating) const;
    /// Returns the additional points for winning at this attempt, counted from 0.
    int GetAttackBonus(int attempt) const;
    void Describe(Fields& f);
};
