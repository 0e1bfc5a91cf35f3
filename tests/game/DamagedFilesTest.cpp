// Damages a player's files as a disk, a repair or an editor might: the game still reaches the home menu, and keeps what
// can be kept. tools/proof asks for more rounds.
#include "engine/data/Files.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Text.h"
#include "game/Ledger.h"
#include "game/StartedGame.h"
#include "support/Asked.h"
#include "support/GameProcess.h"
#include "support/servers/RemoteDataServer.h"

#include <filesystem>
#include <random>
#include <unistd.h>

namespace {

using Dice = std::mt19937;

struct Damage
{
    const char* name;
    bool isNoticed; // true: the text is clearly invalid, so the game goes on with an earlier copy
    /// Returns the damaged text. `others` is the same file of another player.
    std::string (*make)(std::string text, const std::string& others, Dice& dice);
};

const Damage damages[] = {
    {"bits flipped", false,
     [](std::string text, const std::string&, Dice& dice) {
         for (size_t left = 1 + dice() % 8; left > 0; --left)
             text[dice() % text.size()] ^= static_cast<char>(1 << dice() % 8);
         return text;
     }},
    {"cut off", true,
     [](std::string text, const std::string&, Dice& dice) { return text.substr(0, dice() % text.size()); }},
    {"doubled", true,
     [](std::string text, const std::string&, Dice& dice) { return text + text.substr(dice() % 2 * text.size() / 2); }},
    {"zeroed", true,
     [](std::string text, const std::string&, Dice& dice) {
         const size_t begin = dice() % 4 ? dice() % text.size() : 0;
         return text.replace(begin, std::min<size_t>(text.size() - begin, 4096),
                             std::min<size_t>(text.size() - begin, 4096), '\0');
     }},
    {"a line missing", false,
     [](std::string text, const std::string&, Dice& dice) {
         const size_t end = text.find('\n', dice() % text.size());
         const size_t begin = end == std::string::npos ? end : text.rfind('\n', end - 1);
         return begin == std::string::npos ? std::string() : text.erase(begin, end - begin);
     }},
    {"somebody else's", false, [](std::string, const std::string& others, Dice&) { return others; }},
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

/// One start of the game in a damaged copy of the folder.
struct Start
{
    std::string what;
    bool mayLose = false; // true: the damage can't be told from a valid change, so something may be lost
    std::unique_ptr<TemporaryFolder> data = std::make_unique<TemporaryFolder>();
    std::unique_ptr<GameProcess> game;
};
constexpr int atOnce = 3;

Start Begin(int seed, const TemporaryFolder& good, const TemporaryFolder& others, const std::vector<std::string>& files)
{
    const std::string save = "Preferences.json";
    Dice dice(static_cast<unsigned>(seed));
    Start start{.what = std::to_string(seed)};
    std::filesystem::copy(good.Path(), start.data->Path(), std::filesystem::copy_options::recursive);
    int saves = 0;
    for (size_t left = dice() % 3 ? 1 : 2; left > 0; --left) {
        const std::string& file = dice() % 2 ? files[dice() % files.size()] : save;
        const Damage& damage = damages[dice() % std::size(damages)];
        const std::string text = Files::Read(*start.data / file).ValueOr("");
        if (text.empty()) continue;
        const std::string other = Files::Read(others / file).ValueOr("");
        EXPECT_TRUE(Files::Write(*start.data / file, damage.make(text, other, dice)));
        start.what += ", " + file + " " + damage.name;
        saves += file.starts_with(save);
        start.mayLose |= saves > 1 || (file == save && !damage.isNoticed);
    }
    Files::Delete(*start.data / "said");
    start.game = std::make_unique<GameProcess>("GameTest.DISABLED_ComesHome", start.data->Path());
    return start;
}

class DamagedFiles : public testing::Test
{
protected:
    /// Plays until the test's own class Ledger has noted more than this number of moments, with what the player owned
    /// at each. Then kills the game. A server delivers tables, so that the game stores files of them, too.
    static void Live(const TemporaryFolder& data, size_t moments)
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
        const auto lived = [&] { return Text::Split(Files::Read(data / "ledger").ValueOr(""), "\n").size(); };
        for (int i = 0; i < 600 && lived() <= moments; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(100));
    }
};

}

/// Starts the game once more, and reports what the player still has.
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
    const int first = Asked("FIRST", 0), rounds = Asked("ROUNDS", 6);
    const TemporaryFolder good, others;
    Live(good, 40);
    Live(others, 10);
    const std::vector<std::string> files = FilesOf(good);
    ASSERT_GT(files.size(), 3u);
    int home = 0, whole = 0;
    for (int round = first; round < first + rounds; round += atOnce) {
        std::vector<Start> starts;
        for (int seed = round; seed < std::min(round + atOnce, first + rounds); ++seed)
            starts.push_back(Begin(seed, good, others, files));
        for (const Start& start : starts) {
            const bool isHome = start.game->Wait() == 0;
            const std::string said = Files::Read(*start.data / "said").ValueOr("");
            const bool isWhole = said.starts_with("start whole");
            EXPECT_TRUE(isHome) << start.what;
            EXPECT_TRUE(isWhole || start.mayLose) << start.what << ": " << said;
            home += isHome;
            whole += isWhole;
        }
    }
    std::printf("%d damaged folders: %d got home, %d with all that they had\n", rounds, home, whole);
}
