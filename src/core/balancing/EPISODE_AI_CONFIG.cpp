/*
 * Lists the settings for computer-played opponents and for the story under the names they have in
 * the balancing data. STORY_MODE_CONFIG contains the other configs, so describing it leads down to
 * them. The two types of weights are used for several families of modes at one level, so their
 * Describe takes a prefix that keeps the families apart.
 */
#include "core/balancing/EPISODE_AI_CONFIG.h"

#include "engine/base/Fields.h"

// Puts the family directly before each name: "VersusNew" and "MaxStreak" give
// "VersusNewMaxStreak". The order of the members in the struct matters too, because StoryNew,
// EventNew and VersusNew get their defaults by position; a member inserted in the middle would
// shift them.
void AIDifficultyWeights::Describe(Fields& f, const std::string& family)
{
    f(family + "WinRateWeight", WinRateWeight);
    f(family + "StreakWeight", StreakWeight);
    f(family + "WinLossWeight", WinLossWeight);
    f(family + "MaxStreak", MaxStreak);
    // The default is 0 for StoryNew and EventNew, so code that divides by it has to check first.
    f(family + "MaxWinLossDiff", MaxWinLossDiff);
    f(family + "XpLevelWeight", XpLevelWeight);
    f(family + "RatingDiffWeight", RatingDiffWeight);
    f(family + "OppRatingWeight", OppRatingWeight);
    f(family + "DifficultyWeight", DifficultyWeight);
    f(family + "StarDiffWeight", StarDiffWeight);
    f(family + "StarRatingWeight", StarRatingWeight);
    f(family + "AIRandomWeight", AIRandomWeight);
}

void FirstAIDifficultyWeights::Describe(Fields& f, const std::string& family)
{
    f(family + "WinLossStreakWeight", WinLossStreakWeight);
    f(family + "XpLevelWeight", XpLevelWeight);
    f(family + "RatingDiffWeight", RatingDiffWeight);
    f(family + "OppRatingWeight", OppRatingWeight);
    f(family + "StarRatingWeight", StarRatingWeight);
    f(family + "DifficultyWeight", DifficultyWeight);
    f(family + "ClassBonusWeight", ClassBonusWeight);
    f(family + "AIDiffSetWeight", AIDiffSetWeight);
    f(family + "AIRandomWeight", AIRandomWeight);
    // Can be negative, which stands for losses in a row: Story starts with a range from -6 to 6.
    f(family + "MinWinLossStreak", MinWinLossStreak);
    f(family + "MaxWinLossStreak", MaxWinLossStreak);
    f(family + "CharRatingDiffMin", CharRatingDiffMin);
    f(family + "CharRatingDiffMax", CharRatingDiffMax);
}

void EPISODE_AI_CONFIG::Describe(Fields& f)
{
    MEMBERS(f, AIDifficultyAdjustRating, AIDifficultySetReversal, AIDifficultySetReversalMin,
            AIDifficultySetReversalMax, AIDifficultySetParry, AIDifficultySetParryMin, AIDifficultySetParryMax,
            AIDifficultySetBlock, AIDifficultySetBlockMin, AIDifficultySetBlockMax, UseNewAIDifficulty,
            MinCombinedRating, MaxCombinedRating);
    // The "New" in the prefix is needed, since both types of weights have names such as
    // XpLevelWeight: it separates "EventNewXpLevelWeight" from "EventXpLevelWeight".
    StoryNew.Describe(f, "StoryNew");
    EventNew.Describe(f, "EventNew");
    VersusNew.Describe(f, "VersusNew");
    RivalsNew.Describe(f, "RivalsNew");
    AllianceRivalsNew.Describe(f, "AllianceRivalsNew");
    AllianceEventNew.Describe(f, "AllianceEventNew");
    MEMBERS(f, AIBehaviourDifficultyArcLowRange, AIBehaviourDifficultyArcMidRange, AIBehaviourDifficultyArcHighRange);
    Story.Describe(f, "");
    Event.Describe(f, "Event");
    Versus.Describe(f, "Versus");
    Rivals.Describe(f, "Rivals");
    Alliance.Describe(f, "Alliance");
    MEMBERS(f, CharRatingOppMin, CharRatingOppMax, XPLevelMin, XPLevelMax, CharStar1Diff, CharStar2Diff, CharStar3Diff,
            CharStar4Diff, CharStarHeroDiff, CharStar5Diff, CharStar6Diff, CharStar7Diff, CharRisingStarDiff,
            VersusLastChancePercent);
}

void OPPONENT_GENERATION_CONFIG::Describe(Fields& f)
{
    MEMBERS(f, DiffMinMultiplier, DiffMaxMultiplier, DiffMinMultiplier_4Slot, DiffMaxMultiplier_4Slot,
            DiffMinMultiplier_5Slot, DiffMaxMultiplier_5Slot, StarRatingStartSeason);
}

void EPISODE_GENERATION_CONFIG::Describe(Fields& f)
{
    // DifficultyConfig is empty by default, unlike the numbers beside it, so an index into it is
    // valid only once entries have been read.
    MEMBERS(f, XpLevelWeight, AvgRatingWeight, EpCompWeight, NumTopChars, DifficultyConfig);
}

void STORY_MODE_CONFIG::Describe(Fields& f)
{
    // Legendary and Undisputed both start with a requirement of 8, so by default a player reaches
    // both at the same level.
    MEMBERS(f, MinEpisodesInASeason, MaxEpisodesInASeason, RatingDiffPercentageForTagFight, EpisodeConfig, AIConfig,
            MediumLevelRequirement, HardLevelRequirement, InsaneLevelRequirement, EpicLevelRequirement,
            LegendaryLevelRequirement, UndisputedLevelRequirement, ChoiceNodeRewardMultiplier, FixedSeasonCount,
            ExtStoryCount, EndlessSeasonEnabled);
}
