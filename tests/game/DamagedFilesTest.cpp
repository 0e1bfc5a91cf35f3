// What a disk, a repair or an editor can make of the files of a player who has done a bit of everything: he gets home
// all the same, and keeps what can be kept. tools/proof asks for more rounds.
#include "engine/data/Files.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Text.h"
#include "game/Ledger.h"
#include "game/StartedGame.h"
#include "support/GameProcess.h"
#include "support/TemporaryFolder.h"
#include "support/servers/RemoteDataServer.h"

#include <filesystem>
#include <random>
#include <unistd.h>

namespace {

using Dice = std::mt19937;

struct Damage
{
    const char* name;
    /// Of the text; the other one is the same file of somebody else.
    std::string (*make)(std::string text, const std::string& others, Dice& dice);
};

const Damage damages[] = {
    {"bits flipped",
     [](std::string text, const std::string&, Dice& dice) {
         for (size_t left = 1 + dice() % 8; left > 0; --left)
             text[dice() % text.size()] ^= static_cast<char>(1 << dice() % 8);
         return text;
     }},
    {"cut off", [](std::string text, const std::string&, Dice& dice) { return text.substr(0, dice() % text.size()); }},
    {"doubled",
     [](std::string text, const std::string&, Dice& dice) { return text + text.substr(dice() % 2 * text.size() / 2); }},
    {"zeroed",
     [](std::string text, const std::string&, Dice& dice) {
         const size_t begin = dice() % 4 ? dice() % text.size() : 0;
         return text.replace(begin, std::min<size_t>(text.size() - begin, 4096),
                             std::min<size_t>(text.size() - begin, 4096), '\0');
     }},
    {"a line missing",
     [](std::string text, const std::string&, Dice& dice) {
         const size_t end = text.find('\n', dice() % text.size());
         const size_t begin = end == std::string::npos ? end : text.rfind('\n', end - 1);
         return begin == std::string::npos ? std::string() : text.erase(begin, end - begin);
     }},
    {"somebody else's", [](std::string, const std::string& others, Dice&) { return others; }},
};

std::vector<std::string> FilesOf(const TemporaryFolder& data)
{
    std::vector<std::string> files;
    for (const std::string& name : Files::ListDeep(data.Path())) {
        const bool isTold =
            name == "ledger" || name == "said" || name.starts_with("QVLogs") || name.starts_with("boot");
        if (!isTold && Files::Read(data / name).ValueOr("").size() > 0) files.push_back(name);
    }
    return files;
}

using Folder = std::unique_ptr<TemporaryFolder>;

class DamagedFiles : public testing::Test
{
protected:
    /// Somebody who has played for some seconds, with the tables of a server, until his game was killed.
    static void Live(const TemporaryFolder& data, double seconds)
    {
        RemoteDataServer server;
        std::vector<std::string> files;
        const std::string tables = "content/QuovaneGamesData/game_variable_api_files/cdn_files/";
        for (const char* name : {"GameBalancing/_GameVariables.txt", "StoreData/store_data.txt",
                                 "CharacterFiles/Char_Master_Collection.txt"}) {
            const std::string place = "/" + std::to_string(files.size());
            server.On(place, StandInReply{.body = server.Packed(Files::Read(tables + name).ValueOr(""))});
            files.push_back(server.File(name, "1", server.Url(place)));
        }
        server.Answer(R"({"gameVariableVersion":7,"gameVariables":{},"files":[)" + Text::Join(files, ",") + "]}");
        GameProcess game("GameTest.DISABLED_LivesEveryDay", data.Path(), server.Url("/variables"));
        std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
    }
};

}

/// Says what he still has.
TEST_F(GameTest, DISABLED_ComesHome)
{
    alarm(300);
    const Ledger ledger;
    StartGame();
    UiPlayer::RunSeconds(0.5f);
    GameManager::m_instance->OnQuit();
    EXPECT_TRUE(KeptFiles::Finish());
}

TEST_F(DamagedFiles, StopNobody)
{
    const char* asked = std::getenv("ROUNDS");
    const char* from = std::getenv("FIRST");
    const int first = from ? std::atoi(from) : 0, rounds = asked ? std::atoi(asked) : 6;
    const TemporaryFolder good, others;
    Live(good, 12.0);
    Live(others, 6.0);
    const std::vector<std::string> files = FilesOf(good);
    ASSERT_GT(files.size(), 3u);
    for (const std::string& file : files) std::puts(file.c_str());
    int home = 0, whole = 0;
    constexpr int atOnce = 3;
    for (int round = first; round < first + rounds; round += atOnce) {
        std::vector<std::tuple<std::string, Folder, std::unique_ptr<GameProcess>>> games;
        for (int seed = round; seed < std::min(round + atOnce, first + rounds); ++seed) {
            Dice dice(static_cast<unsigned>(seed));
            auto data = std::make_unique<TemporaryFolder>();
            std::filesystem::copy(good.Path(), data->Path(), std::filesystem::copy_options::recursive);
            std::string what = std::to_string(seed);
            for (size_t left = dice() % 3 ? 1 : 2; left > 0; --left) {
                const std::string& file = dice() % 2 ? files[dice() % files.size()] : "Preferences.json";
                const Damage& damage = damages[dice() % std::size(damages)];
                const std::string text = Files::Read(*data / file).ValueOr("");
                if (text.empty()) continue;
                EXPECT_TRUE(
                    Files::Write(*data / file, damage.make(text, Files::Read(others / file).ValueOr(""), dice)));
                what += ", " + file + " " + damage.name;
            }
            Files::Delete(*data / "said");
            auto game = std::make_unique<GameProcess>("GameTest.DISABLED_ComesHome", data->Path());
            games.emplace_back(what, std::move(data), std::move(game));
        }
        for (const auto& [what, data, game] : games) {
            const bool isHome = game->Wait() == 0;
            const std::string said = Files::Read(*data / "said").ValueOr("");
            EXPECT_TRUE(isHome) << what;
            home += isHome;
            whole += said.starts_with("start whole");
            if (!said.starts_with("start whole")) std::printf("%s: %s", what.c_str(), said.c_str());
        }
    }
    std::printf("%d damaged folders: %d got home, %d with all that they had\n", rounds, home, whole);
}
