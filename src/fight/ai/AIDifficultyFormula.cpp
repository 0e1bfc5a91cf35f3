/*
 * Turns the state of a coming fight into a difficulty in percent. Outside story mode, a fixed
 * difficulty from 1 to 99 is returned directly; otherwise a switch in the configuration chooses
 * between two formulas. Both look up weights for the game mode, bring levels, ratings, streaks and
 * rarities to small shares around 0 to 1, and add up the weighted shares. The newer sum is
 * returned unbounded, the first one is kept from 0 to 100. Nothing is stored between calls.
 */
#include "fight/ai/AIDifficultyFormula.h"

#include "core/balancing/GameVariables.h"
#include "services/logging/GameLog.h"

#include <algorithm>

namespace {

// Divisor for the chosen difficulty in CalculateNew, where 3 gives 0.5. CalculateFirst divides by
// highestIndex instead, so there 1 gives 0.5.
constexpr int highestDifficulty = 6;
constexpr int highestIndex = 2;

const EPISODE_AI_CONFIG& Config() { return GameVariables::Instance().StoryModeConfig.AIConfig; }

/// Where the value lies between the lowest and the highest one, from 0 to 1; 0 if these are equal.
float Share(float value, int lowest, int highest)
{
    // Also avoids a division by zero, and gives 0 if the limits are reversed. From 10 to 50, a
    // value of 30 gives 20 / 40 = 0.5, and 60 is cut to 1.
    if (highest <= lowest) return 0.0f;
    return std::clamp((value - static_cast<float>(lowest)) / static_cast<float>(highest - lowest), 0.0f, 1.0f);
}

float StarsOf(eRarity rarity)
{
    const EPISODE_AI_CONFIG& config = Config();
    switch (rarity) {
    case eRarity::STAR_1:
        return config.CharStar1Diff;
    case eRarity::STAR_2:
        return config.CharStar2Diff;
    case eRarity::STAR_3:
        return config.CharStar3Diff;
    case eRarity::STAR_4:
        return config.CharStar4Diff;
    case eRarity::HERO:
        return config.CharStarHeroDiff;
    case eRarity::STAR_5:
        return config.CharStar5Diff;
    case eRarity::STAR_6:
        return config.CharStar6Diff;
    case eRarity::STAR_7:
        return config.CharStar7Diff;
    case eRarity::RISING_STAR:
        return config.CharRisingStarDiff;
    // An unlisted rarity adds nothing to the sum instead of stopping the calculation.
    default:
        return 0.0f;
    }
}

bool IsEvent(eGameMode mode)
{
    // These modes share one set of weights in the newer formula. PVP_EVENT isn't among them and
    // gets the versus weights in WeightsOf.
    return mode == eGameMode::PVE_EVENT || mode == eGameMode::ROAD_TO_GLORY || mode == eGameMode::CAMPAIGN_EVENT;
}

AIDifficultyWeights WeightsOf(eGameMode mode)
{
    const EPISODE_AI_CONFIG& config = Config();
    if (IsEvent(mode)) return config.EventNew;
    switch (mode) {
    case eGameMode::STORY_MODE:
        return config.StoryNew;
    case eGameMode::PVP_RIVAL:
        return config.RivalsNew;
    case eGameMode::ALLIANCE_RIVAL:
        return config.AllianceRivalsNew;
    case eGameMode::ALLIANCE_EVENT:
        return config.AllianceEventNew;
    default:
        return config.VersusNew;
    }
}

/// Returns the weights for the difficulty in this mode; null if the mode has none.
const FirstAIDifficultyWeights* FirstWeightsOf(eGameMode mode)
{
    // The result points into the shared configuration, so the caller doesn't own it.
    // ROAD_TO_GLORY, for example, has weights in WeightsOf but none here.
    const EPISODE_AI_CONFIG& config = Config();
    switch (mode) {
    case eGameMode::STORY_MODE:
        return &config.Story;
    case eGameMode::PVE_EVENT:
        return &config.Event;
    case eGameMode::PVP_EVENT:
        return &config.Versus;
    case eGameMode::PVP_RIVAL:
        return &config.Rivals;
    case eGameMode::ALLIANCE_RIVAL:
        return &config.Alliance;
    default:
        return nullptr;
    }
}

/// Returns the balance of wins and losses in a row, from -1 (losses) to 1 (wins). A series longer than `longest` counts
/// fully.
float StreakShare(int wins, int losses, int longest)
{
    // With a longest streak of 5, three wins give 0.6, three losses -0.6, and six wins 1. If
    // `longest` is 0, a single win or loss already counts fully.
    if (wins + losses > longest) return wins >= losses ? 1.0f : -1.0f;
    return longest > 0 ? static_cast<float>(wins - losses) / static_cast<float>(longest) : 0.0f;
}

}

int AIDifficultyFormula::Calculate() const
{
    // A value of 0 or of 100 and more doesn't replace the calculation. Story mode always
    // calculates, but CalculateFirst still takes fixedDifficulty as one part of its sum.
    if (mode != eGameMode::STORY_MODE && fixedDifficulty > 0 && fixedDifficulty < 100) return fixedDifficulty;
    return Config().UseNewAIDifficulty ? CalculateNew() : CalculateFirst();
}

float AIDifficultyFormula::LevelShare() const
{
    return Share(static_cast<float>(playerLevel), Config().XPLevelMin, Config().XPLevelMax);
}

float AIDifficultyFormula::OpponentShare() const
{
    return Share(opponentRating, Config().CharRatingOppMin, Config().CharRatingOppMax);
}

int AIDifficultyFormula::CalculateNew() const
{
    constexpr int usualDifference = 10;
    const AIDifficultyWeights weights = WeightsOf(mode);
    // The replacement keeps the next line from dividing by zero when the configuration sets no
    // limit. The limit isn't enforced: 15 more wins than defeats, divided by 10, count as 1.5.
    const int mostDifference = weights.MaxWinLossDiff > 0 ? weights.MaxWinLossDiff : usualDifference;
    const float record = weights.WinLossWeight * static_cast<float>(winLossCount) / static_cast<float>(mostDifference) +
                         weights.StreakWeight * StreakShare(winStreak, lossStreak, weights.MaxStreak);
    const float lower = std::max(std::min(opponentRating, playerRating), 1.0f);
    // The gap is measured against the weaker rating and matters more the higher both ratings are.
    // For 1500 against 1000 it is 0.5; if their sum lies halfway between the combined limits, 0.25
    // remains. A weaker opponent gives a negative value.
    const float ratings =
        std::clamp((opponentRating - playerRating) / lower *
                       Share(opponentRating + playerRating, Config().MinCombinedRating, Config().MaxCombinedRating),
                   -1.0f, 1.0f);
    const float chosen = static_cast<float>(std::max(difficulty, 0)) / highestDifficulty;
    const float stars = StarsOf(opponentRarity);
    // The cast drops the fraction towards zero, so 62.9 becomes 62 and -3.7 becomes -3.
    return static_cast<int>(100.0f *
                            (weights.XpLevelWeight * LevelShare() + weights.DifficultyWeight * chosen +
                             weights.RatingDiffWeight * ratings + weights.WinRateWeight * record +
                             weights.OppRatingWeight * OpponentShare() + weights.StarRatingWeight * stars +
                             weights.StarDiffWeight * (stars - StarsOf(playerRarity)) + weights.AIRandomWeight * luck));
}

int AIDifficultyFormula::CalculateFirst() const
{
    const FirstAIDifficultyWeights* weights = FirstWeightsOf(mode);
    if (!weights) {
        GameLog::Error("D_AI Not a valid mode for AI Difficulty:" + EnumText(mode));
        return 0;
    }
    // Losses become negative so that one scale covers both: with limits of -5 and 5, four losses
    // are -4 and give a share of 0.1.
    const int streak = winStreak >= lossStreak ? winStreak : -lossStreak;
    const float difference = 100.0f * (opponentRating - playerRating) / std::max(opponentRating, 1.0f);
    const float range = static_cast<float>(std::max(weights->CharRatingDiffMax - weights->CharRatingDiffMin, 1));
    // Unlike Share, this can fall below 0. With limits of -50 and 50, a difference of 25 gives
    // 0.75, and -80 gives -0.3.
    const float ratings =
        std::clamp((difference - static_cast<float>(weights->CharRatingDiffMin)) / range, -1.0f, 1.0f);
    // The class advantages -1, 0 and 1 become 0, 0.5 and 1 in the last term.
    const float value =
        weights->AIRandomWeight * luck + weights->AIDiffSetWeight * static_cast<float>(fixedDifficulty) / 100.0f +
        weights->WinLossStreakWeight *
            Share(static_cast<float>(streak), weights->MinWinLossStreak, weights->MaxWinLossStreak) +
        weights->XpLevelWeight * LevelShare() + weights->RatingDiffWeight * ratings +
        weights->OppRatingWeight * OpponentShare() + weights->StarRatingWeight * StarsOf(opponentRarity) +
        weights->DifficultyWeight * static_cast<float>(difficulty) / highestIndex +
        weights->ClassBonusWeight * static_cast<float>(1 + classAdvantage) / 2.0f;
    return std::clamp(static_cast<int>(100.0f * value), 0, 100);
}
