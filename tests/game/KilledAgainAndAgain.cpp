#include "game/KilledAgainAndAgain.h"

#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "support/GameProcess.h"
#include "support/TemporaryFolder.h"

#include <chrono>
#include <random>
#include <thread>

void KillAgainAndAgain(const std::string& test)
{
    const char* asked = std::getenv("ROUNDS");
    const int rounds = asked ? std::atoi(asked) : 6;
    TemporaryFolder data;
    std::mt19937 random(5);
    auto starts = [&] { return Text::Split(Files::Read(data / "said").ValueOr(""), "\n").size() - 1; };
    for (int round = 0; round <= rounds; ++round) {
        GameProcess game(test, data.Path(), round % 2 ? "late" : "");
        for (int i = 0; i < 6000 && starts() <= static_cast<size_t>(round); ++i)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
        ASSERT_EQ(starts(), static_cast<size_t>(round + 1)) << "it doesn't start any more";
        if (round < rounds) std::this_thread::sleep_for(std::chrono::milliseconds(random() % 1200));
        game.Kill();
    }
    std::vector<std::string> lines = Text::SplitWithoutEmpty(Files::Read(data / "said").ValueOr(""), "\n");
    for (const std::string& line : lines) EXPECT_TRUE(line.starts_with("whole")) << line;
    std::printf("%d kills; at last %s\n", rounds, lines.back().c_str());
}
