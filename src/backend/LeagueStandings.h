// Merges a leaderboard from the server's players, the made-up ones, and this player. It only lists players whose places
// are known: the best, and those around the player.
#pragma once

#include "backend/QV_GameScores.h"

namespace LeagueStandings {

/// Fills in the board's entries and the player's place. `told` is the server's answer, `score` the player's points;
/// without them, the player doesn't take part.
void Fill(QV_GameScores& board, const QV_GameScores& told, std::vector<QV_GameScore> rivals,
          std::optional<double> score);

}
