// Tells the platform's game service how far the player has come.
#pragma once

namespace GameStatsEvents {

// Each sends one number, as it is now.
void RecordTotalZaruveroze();
void RecordHighestRating();
void RecordTotalBaseRating();
void RecordProgressUpdate();
// Of one against one.
void RecordVersusFightsWon();
void RecordVersusWinStreak();

/// Once the player is known: events wait on the device until they can be sent.
void ConfigureDelivery();

}
