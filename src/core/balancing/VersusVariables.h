// Prices, points and opponents of the fights against other players.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

class Fields;

/// How many points of respect a win earns. The number depends on a rating that each mode defines.
struct RespectScale
{
    int BaseRespectPoints = 100;
    float MinRating = -50.0f;
    float MaxRating = 50.0f;
    float PointsMin = -50.0f; // added to BaseRespectPoints at MinRating or below
    float PointsMax = 50.0f;  // added to BaseRespectPoints at MaxRating or above

    int RespectFor(float rating) const;
    void Describe(Fields& f);
};

/// Prices and opponents of Versus with one wrestler on each side. At rest, here and in the other modes' settings:
/// shards as a reward for a victory (`BaseShards`, `ShardsMin`, `ShardsMax`), and a picture of the mode
/// (`ModeBgImageNameOrURL`).
struct PVP_1v1_CONFIG : RespectScale
{
    int FindCostType = 1; // currency for the search for an opponent, as a number of eCurrency
    int FindCostAmount = 10;
    int ReMatchCostType = 0; // currency for a rematch, as a number of eCurrency
    int ReMatchCostAmount = 1;
    int BaseShards = 125;
    float ShardsMin = -25.0f;
    float ShardsMax = 25.0f;
    float BotsRatingvariation = 0.1f;
    float PlayerMatchMakingVariations = 0.1f;
    std::string ModeBgImageNameOrURL;

    void Describe(Fields& f);
};

/// A multiplier, and the number of wins in a row from which on it applies.
struct PVP_TAG_MULTIPLIERS
{
    int Winsteak = 0;
    float Multiplier = 0.0f;
    float MinRange = 0.0f;
    float MaxRange = 0.0f;
    int AIBehaviour = 0; // the opponent's behaviour, as a number of eAiBalanceInfo
    int AIDifficulty = 0;

    void Describe(Fields& f);
};

struct PVP_TAG_CONFIG : RespectScale
{
    int FindCostType = 1; // currency for the search for an opponent, as a number of eCurrency
    int FindCostAmount = 10;
    int ReMatchCostType = 0; // currency for a rematch, as a number of eCurrency
    int ReMatchCostAmount = 2;
    int BaseShards = 125;
    float ShardsMin = -25.0f;
    float ShardsMax = 25.0f;
    int RankRwdExpiryTimerinMin = 4320;
    std::vector<int> WinStreakThresholds_S;
    std::vector<float> VsRatingThresholds_L;
    std::vector<PVP_TAG_MULTIPLIERS> TagMultiplerTable;
    std::vector<PVP_TAG_MULTIPLIERS> DeathSquadMultiplierTable;

    void Describe(Fields& f);
};

struct PVP_RIVALS_CONFIG : RespectScale
{
    int FindCostType = 1; // currency for the search for an opponent, as a number of eCurrency
    int FindCostAmount = 10;
    int ReMatchCostType = 0; // currency for a rematch, as a number of eCurrency
    int ReMatchCostAmount = 3;
    int BaseShards = 125;
    float ShardsMin = -25.0f;
    float ShardsMax = 25.0f;
    float BotsRatingvariation = 0.1f;
    float PlayerMatchMakingVariations = 0.1f;
    int NodeTraversalCost = 1;
    std::string ModeBgImageNameOrURL;
    int LevelRequirement = 5;

    void Describe(Fields& f);
};

/// How much respect the player's defenders earn while the player is away, by their stars and ratings.
struct VERSUS_SQUAD
{
    int64_t CoinGenerationRateSec = 60;
    int64_t ClaimCoinsTimeSec = 18000;
    int CoinMin1Star = 4;
    int CoinMax1Star = 20;
    int RatingMin1Star = 50;
    int RatingMax1Star = 250;
    int CoinMin2Star = 9;
    int CoinMax2Star = 49;
    int RatingMin2Star = 100;
    int RatingMax2Star = 500;
    int CoinMin3Star = 24;
    int CoinMax3Star = 179;
    int RatingMin3Star = 200;
    int RatingMax3Star = 1500;
    int CoinMin4Star = 56;
    int CoinMax4Star = 419;
    int RatingMin4Star = 400;
    int RatingMax4Star = 3000;
    int CoinMinHero = 16;
    int CoinMaxHero = 247;
    int RatingMinHero = 150;
    int RatingMaxHero = 2250;

    void Describe(Fields& f);
};
