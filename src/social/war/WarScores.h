// How strong the player's alliance is at war, and what its members' fights are worth. Its members share it.
#pragma once

#include "social/war/AllianceWarScoreInfo.h"

#include <string>

class PackedText;

struct WarScores
{
    double Rating = 0.0, Prestige = 0.0;
    eAllianceWarTier Tier = eAllianceWarTier::NONE;
    double ExpectedOutcome = 0.0;
    double TierMuliplier = 1.0;
    double WinDeltaRating = 0.0, LoseDeltaRating = 0.0;
    double kFactor = 1.0; // how much a war moves the rating
    double WinBonus = 0.0;
    int TotalAttackBonus = 0, TotalUniqueDefenderScore = 0;

    /// Of the alliance as it is now.
    void Initialize();

    double GetCalculatedKFactor() const;
    /// Against one with that prestige: from 0 to 1, of a war that is won half of the time 0.5.
    double GetExpectedOutcome(double oppPrestige) const;
    double CalculateDeltaWarRating(double oppPrestige, bool isWon) const;

    /// What a fight is worth: nothing where it is lost.
    struct Points
    {
        int transition = 0, attackBonus = 0;

        int Total() const { return transition + attackBonus; }
    };
    static Points GetCalculatedScore(bool isWon, int attempts);

    std::string Pack() const;
    /// False, and nothing changes, where the text makes no sense.
    bool Load(const std::string& text);
    void Pack(PackedText& f);
};
