// Numbers for team ratings: how much each member counts by their stars, in the player's team and in the opponent's, and
// the ratings for which opponents are chosen.
#pragma once

// Holds the weights and factors behind team ratings as plain data with defaults. The members fall
// into weights for the player's team, the same weights for the opponent's team, factors and ranges
// for target ratings by difficulty, and two constants for a meter. Nothing here checks that a
// range's minimum lies below its maximum, so whoever changes one of a pair must look at the other.
class Fields;

struct TEAM_CONSTANTS
{
    // With all weights at 1.0, a member's stars make no difference to how much they count.
    float m_Wt_TeamRating_Star1 = 1.0f;
    float m_Wt_TeamRating_Star2 = 1.0f;
    float m_Wt_TeamRating_Star3 = 1.0f;
    float m_Wt_TeamRating_Star4 = 1.0f;
    float m_Wt_TeamRating_Star5 = 1.0f;
    float m_Wt_TeamRating_Star6 = 1.0f;
    float m_Wt_TeamRating_Star7 = 1.0f;
    float m_Wt_TeamRating_Hero = 1.0f;
    float m_Wt_TeamRating_Rising = 1.0f;
    // Kept apart from the player's weights, so a change to one side must be repeated here if both
    // teams are to be weighed alike.
    float m_Wt_TeamRating_Star1_opp = 1.0f;
    float m_Wt_TeamRating_Star2_opp = 1.0f;
    float m_Wt_TeamRating_Star3_opp = 1.0f;
    float m_Wt_TeamRating_Star4_opp = 1.0f;
    float m_Wt_TeamRating_Star5_opp = 1.0f;
    float m_Wt_TeamRating_Star6_opp = 1.0f;
    float m_Wt_TeamRating_Star7_opp = 1.0f;
    float m_Wt_TeamRating_Hero_opp = 1.0f;
    float m_Wt_TeamRating_Rising_opp = 1.0f;
    float targetRatingEasyFactor = 0.05f;
    float targetRatingMedFactor = 0.1f;
    float targetRatingHardFactor = 0.15f;
    // From here up to Undisputed, the defaults equal the factor for Hard.
    float targetRatingInsaneFactor = 0.15f;
    float targetRatingEpicFactor = 0.15f;
    float targetRatingLegendaryFactor = 0.15f;
    float targetRatingUndisputedFactor = 0.15f;
    int targetRatingNumTop = 3;
    bool useNewTargetRating = true;
    // The default ranges rise without overlapping: 0.75 to 0.85, 0.95 to 1.05, then 1.25 to 1.35
    // for Hard and each difficulty above it.
    float tRatingStoryEasyMultiplierMin = 0.75f;
    float tRatingStoryEasyMultiplierMax = 0.85f;
    float tRatingStoryMediumMultiplierMin = 0.95f;
    float tRatingStoryMediumMultiplierMax = 1.05f;
    float tRatingStoryHardMultiplierMin = 1.25f;
    float tRatingStoryHardMultiplierMax = 1.35f;
    float tRatingStoryInsaneMultiplierMin = 1.25f;
    float tRatingStoryInsaneMultiplierMax = 1.35f;
    float tRatingStoryEpicMultiplierMin = 1.25f;
    float tRatingStoryEpicMultiplierMax = 1.35f;
    float tRatingStoryLegendaryMultiplierMin = 1.25f;
    float tRatingStoryLegendaryMultiplierMax = 1.35f;
    float tRatingStoryUndisputedMultiplierMin = 1.25f;
    float tRatingStoryUndisputedMultiplierMax = 1.35f;
    float meterRatingConstant = 1.25f;
    float meterHealthConstant = 1.1f;

    void Describe(Fields& f);
};
