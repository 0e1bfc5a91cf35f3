// A leaderboard of everybody: the server's players, the made-up ones, and the player himself. Only those are on it
// whose places are known: what lies between the best and those around him isn't.
#pragma once

#include "backend/QV_GameScores.h"

namespace LeagueStandings {

/// Gives the board its places, and the player's own. Others stand there as the server has told them; without a score he
/// doesn't take part.
void Fill(QV_GameScores& board, const QV_GameScores& told, std::vector<QV_GameScore> rivals,
          std::optional<double> score);

}
