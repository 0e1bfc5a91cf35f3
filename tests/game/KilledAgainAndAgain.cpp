#include "game/KilledAgainAndAgain.h"

#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Text.h"
#include "support/Asked.h"
#include "support/GameProcess.h"

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <gtest/gtest.h>
#include <random>
#include <thread>

namespace {

/// The small disk that the environment variable SMALL_DISK names, on which the game then stores its files. As soon as
/// there is a save, the disk is filled up for some seconds, again and again. It isn't filled earlier, since a game that
/// can't store its first save would begin with a new player at each start. The test's own notes lie on another disk.
class SmallDisk
{
public:
    explicit SmallDisk(const TemporaryFolder& notes)
    {
        if (!Exists()) return;
        std::filesystem::create_directories(Folder());
        for (const char* note : {"said", "ledger"})
            std::filesystem::create_symlink(notes / note, Folder() + "/" + note);
    }
    void Fill()
    {
        if (Exists()) m_filling = std::jthread(FillNowAndThen);
    }
    bool Exists() const { return m_path != nullptr; }
    std::string Folder() const { return std::string(m_path) + "/player"; }

private:
    static void FillNowAndThen(const std::stop_token& stop)
    {
        std::mt19937 random(7);
        const auto wait = [&] {
            for (auto left = random() % 80; left > 0 && !stop.stop_requested(); --left)
                std::this_thread::sleep_for(std::chrono::milliseconds(50));
        };
        const std::string path = std::string(std::getenv("SMALL_DISK")) + "/full", block(4096, 'x');
        while (!stop.stop_requested()) {
            wait();
            while (Files::Append(path, block)) continue;
            wait();
            Files::Delete(path);
        }
    }

    const char* m_path = std::getenv("SMALL_DISK");
    std::jthread m_filling;
};

}

std::vector<std::string> KillAgainAndAgain(const std::string& test, int usualRounds, int longestMilliseconds,
                                           const std::string& argument)
{
    const int rounds = Asked("ROUNDS", usualRounds);
    const TemporaryFolder data;
    SmallDisk disk(data);
    std::mt19937 random(5);
    std::vector<std::string> lines;
    const auto starts = [&] {
        lines = Text::SplitWithoutEmpty(Files::Read(data / "said").ValueOr(""), "\n");
        return std::ranges::count_if(lines, [](const std::string& line) { return line.starts_with("start"); });
    };
    for (int round = 0; round <= rounds; ++round) {
        GameProcess game(test, disk.Exists() ? disk.Folder() : data.Path(), argument);
        for (int i = 0; i < 6000 && starts() <= round; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
        if (starts() != round + 1) {
            ADD_FAILURE() << "it doesn't start any more";
            break;
        }
        // Settings are only written to the disk every 0.8 s. So that some of the games live long enough for that, every
        // third one lives a second longer.
        const int saved = round % 3 == 0 ? 1000 : 0;
        const int life = static_cast<int>(random() % static_cast<unsigned>(longestMilliseconds)) + saved;
        if (round < rounds) std::this_thread::sleep_for(std::chrono::milliseconds(life));
        EXPECT_TRUE(game.IsRunning()) << "it has ended by itself in life " << round;
        game.Kill();
        if (round == 0) disk.Fill();
    }
    starts(); // also reads the lines that the last of the killed games has written
    for (const std::string& line : lines) EXPECT_FALSE(Text::Contains(line, "BROKEN")) << line;
    std::printf("%d kills; at last %s\n", rounds, lines.empty() ? "nothing" : lines.back().c_str());
    return lines;
}
