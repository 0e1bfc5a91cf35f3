#include "core/balancing/VersusVariables.h"

#include "engine/base/Fields.h"

void PVP_1v1_CONFIG::Describe(Fields& f)
{
    MEMBERS(f, FindCostType, FindCostAmount, ReMatchCostType, ReMatchCostAmount, BaseRespectPoints, BaseShards,
            MinRating, MaxRating, PointsMin, PointsMax, ShardsMin, ShardsMax, BotsRatingvariation,
            PlayerMatchMakingVariations, ModeBgImageNameOrURL);
}

void PVP_TAG_MULTIPLIERS::Describe(Fields& f)
{
    MEMBERS(f, Winsteak, Multiplier, MinRange, MaxRange, AIBehaviour, AIDifficulty);
}

void PVP_TAG_CONFIG::Describe(Fields& f)
{
    MEMBERS(f, FindCostType, FindCostAmount, ReMatchCostType, ReMatchCostAmount, BaseRespectPoints, BaseShards,
            MinRating, MaxRating, PointsMin, PointsMax, ShardsMin, ShardsMax, RankRwdExpiryTimerinMin,
            WinStreakThresholds_S, VsRatingThresholds_L, TagMultiplerTable, DeathSquadMultiplierTable);
}

void PVP_RIVALS_CONFIG::Describe(Fields& f)
{
    MEMBERS(f, FindCostType, FindCostAmount, ReMatchCostType, ReMatchCostAmount, BaseRespectPoints, BaseShards,
            MinRating, MaxRating, PointsMin, PointsMax, ShardsMin, ShardsMax, BotsRatingvariation,
            PlayerMatchMakingVariations, NodeTraversalCost, ModeBgImageNameOrURL, LevelRequirement);
}

void VERSUS_SQUAD::Describe(Fields& f)
{
    MEMBERS(f, CoinGenerationRateSec, ClaimCoinsTimeSec, CoinMin1Star, CoinMax1Star, RatingMin1Star, RatingMax1Star,
            CoinMin2Star, CoinMax2Star, RatingMin2Star, RatingMax2Star, CoinMin3Star, CoinMax3Star, RatingMin3Star,
            RatingMax3Star, CoinMin4Star, CoinMax4Star, RatingMin4Star, RatingMax4Star, CoinMinHero, CoinMaxHero,
            RatingMinHero, RatingMaxHero);
}
