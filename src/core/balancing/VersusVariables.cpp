/*
 * Computes the respect that a win earns and lists the settings of the versus modes for a Fields
 * object. The single, tag and rivals modes inherit RespectScale, so they share one formula, while
 * each can have its own values for it.
 */
#include "core/balancing/VersusVariables.h"

#include "engine/base/Fields.h"

#include <algorithm>
#include <cmath>

int RespectScale::RespectFor(float rating) const
{
    const float range = MaxRating - MinRating;
    // A range that is empty or reversed would divide by zero or flip the scale, so it counts as
    // part 0 and yields PointsMin.
    const float part = range > 0.0f ? std::clamp((rating - MinRating) / range, 0.0f, 1.0f) : 0.0f;
    // With the defaults, a rating of 25 gives part 0.75, lerp gives 25, and the result is 125.
    // Rounding down matters below zero: a rating of -0.5 adds -1 and gives 99, where a bare cast
    // would give 100.
    return BaseRespectPoints + static_cast<int>(std::floor(std::lerp(PointsMin, PointsMax, part)));
}

void RespectScale::Describe(Fields& f) { MEMBERS(f, BaseRespectPoints, MinRating, MaxRating, PointsMin, PointsMax); }

void PVP_1v1_CONFIG::Describe(Fields& f)
{
    // The inherited Describe is hidden by this one, so the scale's five numbers are described only
    // through this call.
    RespectScale::Describe(f);
    MEMBERS(f, FindCostType, FindCostAmount, ReMatchCostType, ReMatchCostAmount, BaseShards, ShardsMin, ShardsMax,
            BotsRatingvariation, PlayerMatchMakingVariations, ModeBgImageNameOrURL);
}

void PVP_TAG_MULTIPLIERS::Describe(Fields& f)
{
    MEMBERS(f, Winsteak, Multiplier, MinRange, MaxRange, AIBehaviour, AIDifficulty);
}

// The rows of both multiplier tables are PVP_TAG_MULTIPLIERS, whose fields are named in the method
// above.
void PVP_TAG_CONFIG::Describe(Fields& f)
{
    RespectScale::Describe(f);
    MEMBERS(f, FindCostType, FindCostAmount, ReMatchCostType, ReMatchCostAmount, BaseShards, ShardsMin, ShardsMax,
            RankRwdExpiryTimerinMin, WinStreakThresholds_S, VsRatingThresholds_L, TagMultiplerTable,
            DeathSquadMultiplierTable);
}

void PVP_RIVALS_CONFIG::Describe(Fields& f)
{
    RespectScale::Describe(f);
    MEMBERS(f, FindCostType, FindCostAmount, ReMatchCostType, ReMatchCostAmount, BaseShards, ShardsMin, ShardsMax,
            BotsRatingvariation, PlayerMatchMakingVariations, NodeTraversalCost, ModeBgImageNameOrURL,
            LevelRequirement);
}

void VERSUS_SQUAD::Describe(Fields& f)
{
    // Each star class has its own range of coins and of ratings, and the hero class has a separate
    // one.
    MEMBERS(f, CoinGenerationRateSec, ClaimCoinsTimeSec, CoinMin1Star, CoinMax1Star, RatingMin1Star, RatingMax1Star,
            CoinMin2Star, CoinMax2Star, RatingMin2Star, RatingMax2Star, CoinMin3Star, CoinMax3Star, RatingMin3Star,
            RatingMax3Star, CoinMin4Star, CoinMax4Star, RatingMin4Star, RatingMax4Star, CoinMinHero, CoinMaxHero,
            RatingMinHero, RatingMaxHero);
}
