#include "game/KilledAgainAndAgain.h"

#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "support/GameProcess.h"
#include "support/TemporaryFolder.h"

#include <algorithm>
#include <chrono>
#include <gtest/gtest.h>
#include <random>
#include <thread>

std::vector<std::string> KillAgainAndAgain(const std::string& test, int usualRounds, int longestMilliseconds,
                                           const std::string& argument)
{
    const char* asked = std::getenv("ROUNDS");
    const int rounds = asked ? std::atoi(asked) : usualRounds;
    TemporaryFolder data;
    std::mt19937 random(5);
    std::vector<std::string> lines;
    const auto starts = [&] {
        lines = Text::SplitWithoutEmpty(Files::Read(data / "said").ValueOr(""), "\n");
        return std::ranges::count_if(lines, [](const std::string& line) { return line.starts_with("start"); });
    };
    for (int round = 0; round <= rounds; ++round) {
        GameProcess game(test, data.Path(), argument);
        for (int i = 0; i < 6000 && starts() <= round; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
        if (starts() != round + 1) {
            ADD_FAILURE() << "it doesn't start any more";
            break;
        }
        const int saved = round % 3 == 0 ? 1000 : 0; // settings are written once in 0.8 s
        const int life = static_cast<int>(random() % static_cast<unsigned>(longestMilliseconds)) + saved;
        if (round < rounds) std::this_thread::sleep_for(std::chrono::milliseconds(life));
        EXPECT_TRUE(game.IsRunning()) << "it has ended by itself in life " << round;
        game.Kill();
    }
    starts(); // the last one's lines, too
    for (const std::string& line : lines) EXPECT_FALSE(Text::Contains(line, "BROKEN")) << line;
    std::printf("%d kills; at last %s\n", rounds, lines.empty() ? "nothing" : lines.back().c_str());
    return lines;
}
