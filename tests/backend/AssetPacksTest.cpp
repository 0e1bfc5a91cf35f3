// Content packs from a server: complete ones replace the game's own files; if anything is wrong with a pack, the game
// uses its own.
#include "backend/LeagueCalendar.h"
#include "engine/data/Files.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Resources.h"
#include "engine/data/Storage.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Text.h"
#include "engine/data/bytes/Digest.h"
#include "engine/data/bytes/Encoding.h"
#include "services/Services.h"
#include "services/assetpacks/AssetPackBackupManager.h"
#include "services/assetpacks/QVAssetOnDemand.h"
#include "services/logging/Complaints.h"
#include "services/utilities/ServiceSettings.h"
#include "support/ClockAhead.h"
#include "support/Frames.h"
#include "support/servers/ServerCalls.h"

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <gmock/gmock.h>
#include <random>

class ContentPacks : public testing::Test
{
protected:
    ContentPacks()
    {
        ServiceSettings::backendInstead = server.Url("");
        EXPECT_TRUE(Files::Write(m_folder / "packs/none", ""));
        EXPECT_TRUE(Files::Write(m_game / "robe.txt", "blue"));
        Resources::AddRoot(m_game.Path());
        Services::Start();
    }
    /// Writes a pack that contains only this file, packed with the command that authors use.
    void Write(const std::string& name, const std::string& file, const std::string& text, const std::string& how = {})
    {
        TemporaryFolder source;
        ASSERT_TRUE(Files::Write(source / file, text));
        const std::string command =
            "tar czf " + m_folder / ("packs/" + name + ".tar.gz") + " -C " + source.Path() + " " + how + " .";
        ASSERT_EQ(std::system(command.c_str()), 0);
    }
    void Pack(const std::string& name, const std::string& file, const std::string& text, const std::string& how = {})
    {
        Write(name, file, text, how);
        EXPECT_TRUE(server.OffersItsPacks());
    }
    void Withdraw(const std::string& name)
    {
        EXPECT_TRUE(Files::Delete(m_folder / ("packs/" + name + ".tar.gz")));
        EXPECT_TRUE(server.OffersItsPacks());
    }
    /// Offers the pack from a server that doesn't check packs, such as an attacker's.
    void Smuggle(const std::string& name)
    {
        const std::string bytes = Files::Read(m_folder / ("packs/" + name + ".tar.gz")).ValueOr("");
        const QVAssetPack pack{name, static_cast<int64_t>(bytes.size()), Encoding::ToHex(Digest::Sha256(bytes))};
        const std::string list = R"({"packs": [)" + ToJson(pack).Write() + "]}";
        server.StandBetween([=](const StandInRequest& request, const StandInServer::Handler& answer) {
            if (request.path.find("/packs/") == std::string::npos) return answer(request);
            return StandInReply{.body = request.path.ends_with(pack.digest) ? bytes : list};
        });
    }
    static size_t Missing()
    {
        const auto status = QVAssetOnDemand::IsAllAssetPacksDownloaded();
        EXPECT_TRUE(RunFramesUntil([&] { return status->IsDone(); }));
        return status->AssetPacksWithSize().size();
    }
    /// Downloads the missing packs. Returns whether all of them have arrived.
    static bool Load()
    {
        const auto load = QVAssetOnDemand::DownloadAllOnDemandAssetPacks();
        EXPECT_TRUE(RunFramesUntil([&] { return load->IsDone(); }));
        return !load->IsAnyDownloadRequestFailed();
    }
    /// Returns the file's text as the game reads it after a restart, from which on changed packs count.
    static std::string Wears(const std::string& file)
    {
        (void)AssetPackBackupManager::MountChanges();
        return Resources::ReadFile(file).value_or("");
    }
    static std::string Robe() { return Wears("robe.txt"); }

    TemporaryFolder m_folder, m_game;
    BackendServer server{{.folder = m_folder.Path()}};
};

/// If games can't use a pack, its author must be told, or they would wonder why nothing changes.
TEST_F(ContentPacks, ThatGamesCannotUseAreTold)
{
    Complaints complaints;
    Write("Good", "robe.txt", "black");
    Write("Deep", "content/robe.txt", "black");
    Write("Two.words", "robe.txt", "black");
    Write("Servers", "services/ServiceSettings.json", "{}");
    Write("Texts", "texts/Shared.json", R"({"texts": {"k_BUTTON_OK": {"English": "Fine",}}})");
    Write("Older", "texts/English.json", R"({"texts": {"k_BUTTON_OK": "Fine"}})");
    Write("OlderButGood", "texts/English/Menu.json", R"({"texts": {"k_BUTTON_OK": "Fine"}})");
    EXPECT_TRUE(Files::Write(m_folder / "packs/Empty.tar.gz", "no pack"));
    constexpr ptrdiff_t bad = 6;
    EXPECT_TRUE(RunFramesUntil([&] { return std::ranges::count(complaints.Heard(), '\n') == bad && Missing() == 5; }))
        << "some of which change nothing, but none is loaded in vain at each start";
    EXPECT_THAT(
        complaints.Heard(),
        testing::AllOf(testing::HasSubstr("Deep.tar.gz changes nothing"),
                       testing::HasSubstr("Two.words.tar.gz reaches nobody"),
                       testing::HasSubstr("Servers.tar.gz is of no use to games: services/ServiceSettings.json"),
                       testing::HasSubstr("Texts.tar.gz has a slip, and games go on with their own file: texts/Shared"),
                       testing::HasSubstr("texts/English.json doesn't say in which language k_BUTTON_OK is"),
                       testing::HasSubstr("Empty.tar.gz is of no use"), testing::Not(testing::HasSubstr("Good"))));
}

TEST_F(ContentPacks, ComeBeforeTheGamesOwn)
{
    EXPECT_EQ(Missing(), 0u);
    Pack("Night", "robe.txt", "black");
    EXPECT_EQ(Missing(), 1u);
    EXPECT_EQ(Robe(), "blue");
    EXPECT_TRUE(Load());
    EXPECT_EQ(Robe(), "black");
    EXPECT_EQ(Missing(), 0u);

    Pack("Night", "robe.txt", "silver"); // a newer version of the pack
    EXPECT_EQ(Missing(), 1u);
    EXPECT_TRUE(Load());
    EXPECT_EQ(Robe(), "silver");
    Withdraw("Night");
    EXPECT_EQ(Missing(), 0u);
    EXPECT_EQ(Robe(), "blue");
}

/// Points that arrive after the end of a league don't change its places, so the servers must know the same end as the
/// games.
TEST_F(ContentPacks, TellTheServersWhenTheGamesLeaguesEnd)
{
    const DateTime now = DateTime::UtcNow();
    Json cup = Json::Members{{"id", "Cup"}, {"first", now.UnixSeconds() - 7200}, {"everyHours", 24}, {"lastsHours", 1}};
    Tell(server, "profile/username/Ann/new", {}, "Ann");
    const auto pointsAfter = [&](const char* told) {
        Tell(server, "scores/profile/username/Ann/set", {{"league_id", "Cup_0"}, {"points", told}}, "Ann");
        return Ask(server, "leaderboards?lb_id=Cup_0%3Apoints")["leaderboards"]["score"]["all"][0]["score"].Double();
    };
    EXPECT_EQ(pointsAfter("5"), 5.0) << "nobody knows it";
    Pack("Events", std::string("QuovaneGamesData/game_variable_api_files/cdn_files/") + LeagueCalendar::file,
         Json(Json::Items{cup}).Write());
    SetClockAhead([] { return 60.0; });
    EXPECT_EQ(pointsAfter("9"), 0.0) << "it is over, and nobody has won anything there";
    Withdraw("Events");
    SetClockAhead([] { return 120.0; });
    EXPECT_EQ(pointsAfter("9"), 9.0);
    DateTime::SetClock({});
}

TEST_F(ContentPacks, ComeFromEveryPacker)
{
    const std::string far = std::string(90, 'a') + "/" + std::string(120, 'b') + ".txt";
    for (const std::string format : {"gnu", "pax"}) {
        Pack("Night", far, format, "--format=" + format);
        EXPECT_EQ(Missing(), 1u);
        EXPECT_TRUE(Load()) << format;
        EXPECT_EQ(Wears(far), format);
    }
}

TEST_F(ContentPacks, AreTakenWholeOrNotAtAll)
{
    Pack("Night", "robe.txt", std::string(100'000, 'x') + "black");
    EXPECT_EQ(Missing(), 1u);
    server.StandBetween([](const StandInRequest& request, const StandInServer::Handler& answer) {
        StandInReply reply = answer(request);
        if (request.path.find("/packs/Night/") != std::string::npos) reply.body[20] ^= 1;
        return reply;
    });
    EXPECT_FALSE(Load()) << "damaged on its way";
    EXPECT_EQ(Robe(), "blue");
    server.StandBetween(
        [](const StandInRequest& request, const StandInServer::Handler& answer) { return answer(request); });

    // The game was killed while it unpacked a pack: the incomplete files are deleted at the next start.
    const std::string half = AssetPackBackupManager::FolderForNew({"Night", 1, std::string(64, 'a')});
    ASSERT_TRUE(Files::Write(half + "/robe.txt", "torn"));
    AssetPackBackupManager::Mount();
    EXPECT_EQ(Robe(), "blue");
    EXPECT_FALSE(Files::Exists(half + "/robe.txt"));
    EXPECT_EQ(Missing(), 1u);
    EXPECT_TRUE(Load());
    EXPECT_TRUE(Robe().ends_with("black"));
}

/// The player entered the game without waiting for the pack, and then the power failed. The game must not blame the
/// pack for this.
TEST_F(ContentPacks, AreNotToBlameForAGameThatEndsInTheMenu)
{
    Pack("Night", "robe.txt", "black");
    EXPECT_EQ(Missing(), 1u);
    AssetPackBackupManager::SetOnTrial(false); // the game has reached its menu
    EXPECT_TRUE(Load());
    AssetPackBackupManager::Mount();
    EXPECT_THAT(Storage::Read("AssetPackTrials.json").ValueOr(""), testing::Not(testing::HasSubstr("Night")));
    AssetPackBackupManager::Mount(); // the next start, after one that ended before the menu
    EXPECT_THAT(Storage::Read("AssetPackTrials.json").ValueOr(""), testing::HasSubstr("Night"));
}

/// The player went on without waiting for the packs, and the game has restarted with the first pack. It must not
/// download the other packs twice.
TEST_F(ContentPacks, ThatAreOnTheirWayArentAskedForAgain)
{
    Pack("Night", "robe.txt", "black");
    Pack("Noon", "hat.txt", "white");
    std::atomic<bool> isHeld = true;
    std::atomic<int> loads = 0;
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        if (request.path.find("/packs/Noon/") == std::string::npos) return answer(request);
        ++loads;
        while (isHeld) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return answer(request);
    });
    EXPECT_EQ(Missing(), 2u);
    const auto load = QVAssetOnDemand::DownloadAllOnDemandAssetPacks();
    EXPECT_TRUE(RunFramesUntil([&] { return loads == 1; }));
    EXPECT_EQ(Robe(), "black");
    EXPECT_EQ(Missing(), 0u);
    isHeld = false;
    EXPECT_TRUE(RunFramesUntil([&] { return load->IsDone(); }));
    EXPECT_EQ(Wears("hat.txt"), "white");
    Pack("Noon", "hat.txt", "grey");
    EXPECT_EQ(Missing(), 1u);
}

TEST_F(ContentPacks, CountByTheirAgeWhicheverComesFirst)
{
    Pack("Night", "robe.txt", "black");
    Pack("Noon", "robe.txt", "white");
    server.StandBetween([](const StandInRequest& request, const StandInServer::Handler& answer) {
        return request.path.find("/packs/Night/") != std::string::npos ? StandInReply{.status = 503} : answer(request);
    });
    EXPECT_EQ(Missing(), 2u);
    EXPECT_FALSE(Load());
    EXPECT_EQ(Robe(), "white");
    server.StandBetween(
        [](const StandInRequest& request, const StandInServer::Handler& answer) { return answer(request); });
    EXPECT_EQ(Missing(), 1u);
    EXPECT_TRUE(Load());
    EXPECT_EQ(Robe(), "white");
}

/// The player fights while a pack arrives. It must not change moves in the middle of a fight.
TEST_F(ContentPacks, ThatComeDuringTheGameChangeNothingYet)
{
    Pack("Night", "robe.txt", "black");
    EXPECT_EQ(Missing(), 1u);
    EXPECT_TRUE(Load());
    EXPECT_EQ(Resources::ReadFile("robe.txt").value_or(""), "blue");
    EXPECT_EQ(Robe(), "black");
}

TEST_F(ContentPacks, StayWhileANewerOneIsStillWritten)
{
    Pack("Night", "robe.txt", "black");
    EXPECT_EQ(Missing(), 1u);
    EXPECT_TRUE(Load());
    const std::string file = m_folder / "packs/Night.tar.gz", whole = Files::Read(file).ValueOr("");
    ASSERT_TRUE(Files::Write(file, whole.substr(0, whole.size() / 2)));
    // the servers read this pack after the broken one, so once it is offered, the broken one was read, too
    Write("Noon", "hat.txt", "white");
    EXPECT_TRUE(RunFramesUntil([] { return Missing() == 1; }));
    EXPECT_EQ(Robe(), "black");
    Pack("Night", "robe.txt", "silver");
    EXPECT_EQ(Missing(), 2u);
    EXPECT_TRUE(Load());
    EXPECT_EQ(Robe(), "silver");
}

/// While the servers read the largest pack that games accept, other players must still get their answers.
TEST_F(ContentPacks, KeepNobodyWaitingWhileTheyAreRead)
{
    std::string text(40 << 20, ' ');
    std::ranges::generate(text, std::minstd_rand()); // random text can't be compressed
    Write("Large", "robe.txt", text);
    using Clock = std::chrono::steady_clock;
    const Clock::time_point begin = Clock::now();
    Clock::duration longest{};
    for (bool isOffered = false; !isOffered && Clock::now() - begin < std::chrono::seconds(60);) {
        const Clock::time_point asked = Clock::now();
        const HttpReply reply = server.GameServers::Answer({.method = "GET", .path = "/content/packs/any"});
        longest = std::max(longest, Clock::now() - asked);
        isOffered = Text::Contains(reply.body, "Large");
    }
    EXPECT_LT(longest, (Clock::now() - begin) / 2);
    EXPECT_EQ(Missing(), 1u);
}

/// Servers that have just started know no packs yet. The game must not take this for a withdrawal of its packs.
TEST_F(ContentPacks, StayWhileTheServersBegin)
{
    Pack("Night", "robe.txt", "black");
    EXPECT_EQ(Missing(), 1u);
    EXPECT_TRUE(Load());
    const TemporaryFolder moved;
    std::filesystem::copy(m_folder / "packs", moved / "packs");
    BackendServer begun({.folder = moved.Path()});
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler&) {
        const HttpReply reply = begun.GameServers::Answer(request);
        return StandInReply{reply.status, reply.body, reply.headers};
    });
    EXPECT_EQ(Missing(), 0u);
    EXPECT_EQ(Robe(), "black");
    EXPECT_TRUE(begun.OffersItsPacks());
    EXPECT_EQ(Missing(), 0u);
    EXPECT_EQ(Robe(), "black");
}

/// Packs stay if the answer isn't a list of packs, such as a web server's notice, even if it reports success.
TEST_F(ContentPacks, StayUntilTheirServerHasWithdrawnThem)
{
    Pack("Night", "robe.txt", "black");
    EXPECT_EQ(Missing(), 1u);
    EXPECT_TRUE(Load());
    for (const char* notice : {"<html>We are back soon</html>", R"({"status": "maintenance"})"}) {
        server.StandBetween([=](auto&&...) { return StandInReply{.body = notice}; });
        EXPECT_EQ(Missing(), 0u);
        EXPECT_EQ(Robe(), "black") << notice;
    }
}

/// If packs that can't be deleted counted as changed, the game would restart again and again.
TEST_F(ContentPacks, ThatCannotBeDeletedHaveNotChanged)
{
    Pack("Night", "robe.txt", "black");
    EXPECT_EQ(Missing(), 1u);
    EXPECT_TRUE(Load());
    EXPECT_TRUE(AssetPackBackupManager::MountChanges());
    const std::filesystem::path packs = *std::filesystem::directory_iterator(Storage::PathOf("AssetPacksBackup"));
    std::filesystem::remove_all(packs);
    // makes the folder of packs lead to files that nobody can delete
    std::filesystem::create_directory_symlink("/proc/sys/fs/epoll", packs);
    (void)AssetPackBackupManager::MountChanges();
    EXPECT_EQ(Missing(), 1u);
    EXPECT_FALSE(AssetPackBackupManager::MountChanges());
    std::filesystem::remove(packs);
}

TEST_F(ContentPacks, StayInTheirFolder)
{
    for (const char* how :
         {"--transform 's|robe|../../outside|'", "--transform 's|robe.txt|services/ServiceSettings.json|'",
          "--transform 's|robe.txt|././services/ServiceSettings.json|'",
          "--transform 's|robe.txt|QuovaneGamesData/qv_plugins_config_info/qv_game_info.json|'"}) {
        Write("Evil", "robe.txt", "stolen", how);
        Smuggle("Evil");
        EXPECT_EQ(Missing(), 1u);
        EXPECT_FALSE(Load()) << how;
    }
    EXPECT_EQ(Robe(), "blue");
    for (const std::string& file : Files::ListDeep(Storage::Folder()))
        EXPECT_EQ(file.find("outside"), std::string::npos) << file;
}

TEST_F(ContentPacks, TakeNoMoreRoomThanAnnounced)
{
    constexpr size_t size = size_t{80} << 20; // compressed, the file has only some KB
    Write("Evil", "robe.txt", std::string(size, 'x'));
    Smuggle("Evil");
    EXPECT_EQ(Missing(), 1u);
    EXPECT_FALSE(Load());
    EXPECT_EQ(Robe(), "blue");
}
