// A player who wins one match after the other, each worth a chip, while his game is killed at any moment: in a save,
// there are as many chips as wins in a row.
//
//     TEST_F(StoryMatch, DISABLED_WinsForEver) { ... tell.Win(wins); ... }         // the game that is killed
//     TEST_F(StoryMatch, ...) { KilledWhileWinning::Kill("StoryMatch.DISABLED_WinsForEver"); }
#pragma once

#include "engine/data/Files.h"
#include "engine/data/Storage.h"
#include "engine/data/Text.h"
#include "items/Reward.h"
#include "player/PlayerData.h"
#include "support/GameProcess.h"
#include "support/TemporaryFolder.h"

#include <chrono>
#include <fstream>
#include <gtest/gtest.h>
#include <random>
#include <thread>

namespace KilledWhileWinning {

inline Reward Chip() { return Reward({{eItemCategory::CURRENCY, static_cast<int>(eCurrency::MatchChips), 0, 1}}); }

/// What the killed game says of itself.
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

/// As often as ROUNDS says.
inline void Kill(const std::string& test)
{
    TemporaryFolder data;
    std::mt19937 random(7);
    const char* asked = std::getenv("ROUNDS");
    const int rounds = asked ? std::atoi(asked) : 3;
    const auto starts = [&] { return Text::Split(Files::Read(data / "said").ValueOr(""), "start").size() - 1; };
    for (int round = 1; round <= rounds + 1; ++round) {
        GameProcess game(test, data.Path());
        for (int i = 0; i < 6000 && starts() < static_cast<size_t>(round); ++i)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        ASSERT_EQ(starts(), static_cast<size_t>(round)) << "it doesn't start any more";
        if (round <= rounds) std::this_thread::sleep_for(std::chrono::milliseconds(random() % 2000));
        game.Kill();
    }
    std::ifstream lines(data / "said");
    std::vector<double> wonAt{0.0}; // by the number of wins
    std::string what;
    double seconds = 0.0, most = 0.0;
    int won = 0;
    for (size_t wins = 0, chips = 0; lines >> what >> seconds >> wins >> chips; wonAt.resize(wins + 1, seconds)) {
        ASSERT_EQ(wins, chips);
        won += what == "won";
        if (what == "start" && wins + 1 < wonAt.size()) most = std::max(most, wonAt.back() - wonAt[wins + 1]);
    }
    std::printf("%d kills in %d wins, at most %.2f s lost\n", rounds, won, most);
    EXPECT_GT(won, 0);
    EXPECT_LT(most, 10.0); // the machine may be busy
}

}
