// Kills the game at random moments while a player wins one match after the other. Each win is rewarded with one chip,
// so every save must contain as many chips as wins in a row.
//
//     TEST_F(StoryMatch, DISABLED_WinsForEver) { ... tell.Win(wins); ... }         // the game that is killed
//     TEST_F(StoryMatch, ...) { KilledWhileWinning::Kill("StoryMatch.DISABLED_WinsForEver"); }
#pragma once

#include "engine/data/Storage.h"
#include "game/KilledAgainAndAgain.h"
#include "items/Reward.h"
#include "player/PlayerData.h"

#include <chrono>
#include <fstream>
#include <gtest/gtest.h>
#include <sstream>
#include <thread>
#include <vector>

namespace KilledWhileWinning {

inline Reward Chip() { return Reward({{eItemCategory::CURRENCY, static_cast<int>(eCurrency::MatchChips), 0, 1}}); }

/// What the game writes down before it is killed. The test that has started the game reads it afterwards.
class Diary
{
public:
    Diary() : m_said(Storage::PathOf("said"), std::ios::app) { m_said.precision(12); }
    void Tell(const char* what, int wins)
    {
        const auto now = std::chrono::steady_clock::now().time_since_epoch();
        m_said << what << " " << std::chrono::duration<double>(now).count() << " " << wins << " "
               << PlayerData::Current().m_wallet.Balance(eCurrency::MatchChips) << std::endl;
    }

private:
    std::ofstream m_said;
};

/// Kills the game as many times as ROUNDS says.
inline void Kill(const std::string& test)
{
    constexpr int usualRounds = 3, longestMilliseconds = 2000;
    std::vector<double> wonAt{0.0}; // the time of each win in seconds, by the number of wins
    std::string what;
    double seconds = 0.0, most = 0.0;
    int won = 0;
    for (const std::string& line : KillAgainAndAgain(test, usualRounds, longestMilliseconds)) {
        size_t wins = 0, chips = 0;
        std::istringstream(line) >> what >> seconds >> wins >> chips;
        ASSERT_EQ(wins, chips);
        won += what == "won";
        if (what == "start" && wins + 1 < wonAt.size()) most = std::max(most, wonAt.back() - wonAt[wins + 1]);
        wonAt.resize(wins + 1, seconds);
    }
    std::printf("%d wins, at most %.2f s lost\n", won, most);
    EXPECT_GT(won, 0);
    // the player may lose the wins of the last 10 seconds; a generous limit, since the machine may be busy
    EXPECT_LT(most, 10.0);
}

}
