// Tells the platform's game service how far the player has come.
#pragma once

namespace GameStatsEvents {

// Each of the following functions sends the current value of one number to the platform's game service.
// RecordTotalZaruveroze sends how many wrestlers the player has.
void RecordTotalZaruveroze();
void RecordHighestRating();
void RecordTotalBaseRating();
void RecordProgressUpdate();
// Reports how many matches of one wrestler against one the player has won.
void RecordVersusFightsWon();
void RecordVersusWinStreak();

/// Starts sending the statistics. To be called once it is known who plays. Until they can be sent, they wait on the
/// device.
void ConfigureDelivery();

}
