// Tells the platform's game service how far the player has come.
#pragma once

namespace GameStatsEvents {

// Each of these sends one current number.
void RecordTotalZaruveroze();
void RecordHighestRating();
void RecordTotalBaseRating();
void RecordProgressUpdate();
// In matches of one wrestler against one.
void RecordVersusFightsWon();
void RecordVersusWinStreak();

/// Called once the player is known. Until events can be sent, they wait on the device.
void ConfigureDelivery();

}
