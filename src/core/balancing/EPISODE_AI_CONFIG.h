// What the difficulty of opponents whom the computer plays consists of, in each family of modes, and how the story's
// matches are made.
#pragma once

#include <string>
#include <vector>

class Fields;

/// How much each value of the player counts for the difficulty. Ratings, levels and streaks are counted as parts of
/// their highest values.
struct AIDifficultyWeights
{
    // weight of the player's record, which consists of won and lost matches (WinLossWeight) and wins or losses in a row
    // (StreakWeight)
    float WinRateWeight = 0.3f;
    float StreakWeight = 0.4f;
    float WinLossWeight = 0.6f;
    int MaxStreak = 10;
    int MaxWinLossDiff = 50;
    float XpLevelWeight = 0.0f;
    float RatingDiffWeight = 0.5f;
    float OppRatingWeight = 0.1f;
    float DifficultyWeight = 0.0f;
    float StarDiffWeight = 0.1f;
    float StarRatingWeight = 0.1f;
    float AIRandomWeight = 0.1f;

    void Describe(Fields& f, const std::string& family);
};

/// Weights of the first formula for the difficulty, which AIDifficultyFormula::CalculateFirst still uses.
struct FirstAIDifficultyWeights
{
    float WinLossStreakWeight = 0.3f;
    float XpLevelWeight = 0.1f;
    float RatingDiffWeight = 0.2f;
    float OppRatingWeight = 0.25f;
    float StarRatingWeight = 0.1f;
    float DifficultyWeight = 0.05f;
    float ClassBonusWeight = 0.0f;
    float AIDiffSetWeight = 0.0f;
    float AIRandomWeight = 0.0f;
    int MinWinLossStreak = 0;
    int MaxWinLossStreak = 5;
    int CharRatingDiffMin = 0;
    int CharRatingDiffMax = 250;

    void Describe(Fields& f, const std::string& family);
};

struct EPISODE_AI_CONFIG
{
    int AIDifficultyAdjustRating = 0; // a number that is added to every difficulty
    // If true, the difficulty alone determines how often the opponent reverses or parries, and the opponent's behaviour
    // doesn't matter for that.
    bool AIDifficultySetReversal = false;
    float AIDifficultySetReversalMin = 0.5f;
    float AIDifficultySetReversalMax = 0.9f;
    bool AIDifficultySetParry = false;
    float AIDifficultySetParryMin = 0.15f;
    float AIDifficultySetParryMax = 0.9f;
    bool AIDifficultySetBlock = false;
    float AIDifficultySetBlockMin = 0.15f;
    float AIDifficultySetBlockMax = 0.9f;

    bool UseNewAIDifficulty = false;
    int MinCombinedRating = 70;
    int MaxCombinedRating = 225;
    AIDifficultyWeights StoryNew{0.1f, 1.0f, 0.0f, 10, 0, 0.2f, 0.75f, 0.25f, 0.2f, 0.1f, 0.4f, 0.0f};
    AIDifficultyWeights EventNew{0.2f, 1.0f, 0.0f, 10, 0, 0.0f, 0.6f, 0.1f, 0.2f, 0.4f, 0.1f, 0.05f};
    AIDifficultyWeights VersusNew{0.3f, 0.4f, 0.6f, 10, 50, 0.0f, 0.6f, 0.5f, 0.0f, 0.2f, 0.1f, 0.1f};
    AIDifficultyWeights RivalsNew;
    AIDifficultyWeights AllianceRivalsNew;
    AIDifficultyWeights AllianceEventNew;

    int AIBehaviourDifficultyArcLowRange = 10;
    int AIBehaviourDifficultyArcMidRange = 20;
    int AIBehaviourDifficultyArcHighRange = 40;

    FirstAIDifficultyWeights Story{.MinWinLossStreak = -6, .MaxWinLossStreak = 6};
    FirstAIDifficultyWeights Event{.MinWinLossStreak = -1, .MaxWinLossStreak = 7};
    FirstAIDifficultyWeights Versus;
    FirstAIDifficultyWeights Rivals;
    FirstAIDifficultyWeights Alliance{.MinWinLossStreak = -6, .MaxWinLossStreak = 6};

    int CharRatingOppMin = 50;
    int CharRatingOppMax = 2000;
    int XPLevelMin = 1;
    int XPLevelMax = 20;
    // How much a character's rarity adds to the difficulty.
    float CharStar1Diff = 0.0f;
    float CharStar2Diff = 0.33f;
    float CharStar3Diff = 0.66f;
    float CharStar4Diff = 1.0f;
    float CharStarHeroDiff = 0.5f;
    float CharStar5Diff = 1.0f;
    float CharStar6Diff = 1.0f;
    float CharStar7Diff = 1.0f;
    float CharRisingStarDiff = 0.5f;
    // how often a versus opponent whom the computer plays gets out of a pin at the last moment, from 0 to 1
    float VersusLastChancePercent = 0.0f;

    void Describe(Fields& f);
};

/// Limits for the strength of opponents at one difficulty. There are three pairs, for different numbers of open slots
/// in the player's team.
struct OPPONENT_GENERATION_CONFIG
{
    float DiffMinMultiplier = 12.0f;
    float DiffMaxMultiplier = 48.0f;
    float DiffMinMultiplier_4Slot = 25.0f;
    float DiffMaxMultiplier_4Slot = 150.0f;
    float DiffMinMultiplier_5Slot = 50.0f;
    float DiffMaxMultiplier_5Slot = 200.0f;
    std::vector<float> StarRatingStartSeason;

    void Describe(Fields& f);
};

/// What the difficulty of an episode is computed from.
struct EPISODE_GENERATION_CONFIG
{
    float XpLevelWeight = 0.3f;
    float AvgRatingWeight = 0.5f;
    float EpCompWeight = 0.05f;
    int NumTopChars = 3; // number of the player's best characters whose ratings count
    std::vector<OPPONENT_GENERATION_CONFIG> DifficultyConfig;

    void Describe(Fields& f);
};

struct STORY_MODE_CONFIG
{
    int MinEpisodesInASeason = 3;
    int MaxEpisodesInASeason = 5;
    int RatingDiffPercentageForTagFight = 10;
    EPISODE_GENERATION_CONFIG EpisodeConfig;
    EPISODE_AI_CONFIG AIConfig;
    // Player levels from which on the higher difficulties can be played
    int MediumLevelRequirement = 0;
    int HardLevelRequirement = 5;
    int InsaneLevelRequirement = 6;
    int EpicLevelRequirement = 7;
    int LegendaryLevelRequirement = 8;
    int UndisputedLevelRequirement = 8;
    float ChoiceNodeRewardMultiplier = 1.2f;
    int FixedSeasonCount = 5;
    int ExtStoryCount = 1;
    bool EndlessSeasonEnabled = true; // whether the main story is offered beside the tours

    void Describe(Fields& f);
};
