// Calculates how difficult an opponent is, by the player's progress and the characters that the player brings.
#pragma once

#include "game/kinds/eGameMode.h"
#include "items/kinds/eRarity.h"

/// The properties of the coming fight that affect the difficulty.
struct AIDifficultyFormula
{
    eGameMode mode = eGameMode::NONE;
    int winStreak = 0;
    int lossStreak = 0;
    int winLossCount = 0; // the player's wins in this mode, minus the defeats
    float opponentRating = 1.0f;
    float playerRating = 1.0f;
    eRarity opponentRarity = eRarity::STAR_1;
    eRarity playerRarity = eRarity::STAR_1;
    int playerLevel = 1;
    int difficulty = 0;      // the difficulty that the player has chosen, from 0 on
    int classAdvantage = 0;  // advantage of the player's fighter by class: 1, 0 or -1
    int fixedDifficulty = 0; // the difficulty that the fight itself sets, in percent; 0: none
    float luck = 0.0f;       // the random part of the difficulty, from -1 to 1

    /// The difficulty in percent. It can be below 0 for opponents that are meant to be easy.
    int Calculate() const;

private:
    int CalculateNew() const;
    int CalculateFirst() const;
    float LevelShare() const;
    float OpponentShare() const;
};
