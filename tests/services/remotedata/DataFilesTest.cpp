// Tables on their way from the server into the game, and everything that can go wrong there.
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/data/Storage.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Text.h"
#include "engine/data/bytes/Encoding.h"
#include "services/remotedata/GameVariableAPI.h"
#include "services/utilities/NetworkUtil.h"
#include "support/GameProcess.h"
#include "support/Mishaps.h"
#include "support/servers/RemoteDataServer.h"

#include <fstream>

constexpr const char* table = "GameBalancing/Rewards.txt";

// Stays false after a failed download, so tests that expect a failure wait with EndDownloads
// instead.
static bool HasAllFiles() { return GameBalancingPlugin::IsAllFilesDownloaded(); }
/// Runs frames until all downloads are done.
static bool EndDownloads()
{
    // Downloads that failed count as done too, so a true result says nothing about whether the
    // files arrived.
    return RunFramesUntil([] { return !GameVariableAPI::Schema()->IsDownloading(); });
}

/// No test by itself: the tests below start it in a process of its own, as players start the game. The process's
/// argument is the address of the server that it asks for data files.
TEST(DataFiles, DISABLED_AreThere)
{
    // All of the following has to hold with a server, and also without one if an earlier run has
    // filled the data folder.
    StartServices(GameProcess::Argument());
    ASSERT_TRUE(InitializeGameBalancing());
    EXPECT_TRUE(RunFramesUntil(HasAllFiles));
    EXPECT_EQ(PluginsManager::GetVariableValue("ENABLE_GIFTS"), "1");
    EXPECT_EQ(PluginsManager::GetFileData(table), R"({"gold":5})");
    // While this object lives, downloaded files are passed over. The table was only ever
    // downloaded, so nothing is left to read.
    const GameBalancingPlugin::PackagedOnly whatTwoDevicesHave;
    EXPECT_EQ(PluginsManager::GetFileData(table), "") << "the package has none";
}

TEST(DataFiles, StayWithoutTheServer)
{
    // The folder outlives all three processes and is the only thing they share, so whatever a
    // later run knows it has read from disk.
    TemporaryFolder data;
    {
        // The server lives in this inner block, so it is gone before the last run starts.
        RemoteDataServer server;
        server.On("/table", StandInReply{.body = server.Packed(R"({"gold":5})")});
        // Both runs are offered the table as v1. The second finds that version on disk and leaves
        // the download out.
        server.Answer(R"({"gameVariableVersion":7,"gameVariables":{"ENABLE_GIFTS":1},"files":[)" +
                      server.File(table, "v1", server.Url("/table")) + "]}");
        EXPECT_EQ(GameProcess("DataFiles.DISABLED_AreThere", data.Path(), server.Url("/variables")).Wait(), 0);
        EXPECT_EQ(GameProcess("DataFiles.DISABLED_AreThere", data.Path(), server.Url("/variables")).Wait(), 0);
        EXPECT_EQ(server.Requests("/table").size(), 1u) << "the second run has the table already";
    }
    EXPECT_EQ(GameProcess("DataFiles.DISABLED_AreThere", data.Path()).Wait(), 0);
}

TEST(DataFiles, AreRepairedAfterAKillInMidDownload)
{
    TemporaryFolder data;
    RemoteDataServer server;
    std::string packed = server.Packed(R"({"gold":5})");
    // The reply stops halfway but the connection isn't ended, so the process is still waiting for
    // the rest when it is killed.
    server.On("/table", StandInReply{.body = packed, .fallsSilentAfter = packed.size() / 2});
    server.Answer(R"({"gameVariableVersion":7,"gameVariables":{"ENABLE_GIFTS":1},"files":[)" +
                  server.File(table, "v1", server.Url("/table")) + "]}");
    GameProcess killed("DataFiles.DISABLED_AreThere", data.Path(), server.Url("/variables"));
    // Killing before the request has arrived would only test a start that never began to download.
    ASSERT_TRUE(RunFramesUntil([&] { return !server.Requests("/table").empty(); }));
    killed.Kill();

    // Version and address stay as they were. The next run must notice by itself that it doesn't
    // have v1 yet.
    server.On("/table", StandInReply{.body = packed});
    EXPECT_EQ(GameProcess("DataFiles.DISABLED_AreThere", data.Path(), server.Url("/variables")).Wait(), 0);
}

namespace {

// One way for a download to go wrong. The function gets the body of a good reply and returns what
// the server sends instead, which may be a damaged form of it or something unrelated.
struct BadDownload
{
    const char* name;
    std::function<StandInReply(const std::string& good)> reply;
};
// GoogleTest finds this function through the namespace of its argument, so it has to stay beside
// the struct. Without it, a failure would show the parameter as raw bytes.
void PrintTo(const BadDownload& bad, std::ostream* out) { *out << bad.name; }

struct DataFilesBadDownload : testing::TestWithParam<BadDownload>
{};

// Gives well-formed encrypted data under a key made up for the test, so nothing looks wrong until
// someone tries to decrypt it.
std::string EncryptedByAnother(const std::string& text)
{
    return *CryptoUtil::EncryptBytes(text, std::string(32, 'k'), std::string(16, 'v'), CryptoUtil::PaddingMode::Pkcs7);
}

/// The most memory that the program has used since the last call, in megabytes.
int MegabytesSince()
{
    // Stays 0 if the status has no such line.
    int kilobytes = 0;
    std::ifstream status("/proc/self/status");
    for (std::string line; std::getline(status, line);)
        if (line.starts_with("VmHWM:")) kilobytes = std::stoi(line.substr(6));
    // Linux sets the peak back to the present use when 5 is written here. This has to come after
    // the reading, or the old peak would be lost.
    EXPECT_TRUE(std::ofstream("/proc/self/clear_refs") << 5 << std::flush);
    return kilobytes / 1024;
}

}

TEST_P(DataFilesBadDownload, LeavesTheOldTable)
{
    RemoteDataServer server;
    StartServices(server.Url("/variables"));
    // The version serves as the path as well: "old" is fetched from /old and "new" from /new, so
    // the requests for each can be counted apart.
    auto offer = [&](const std::string& version) {
        server.Answer(R"({"files":[)" + server.File(table, version, server.Url("/" + version)) + "]}");
    };
    server.On("/old", StandInReply{.body = server.Packed(R"({"gold":5})")});
    server.On("/new", GetParam().reply(server.Packed(R"({"gold":6})")));
    offer("old");
    // The old table must have arrived before the bad one is offered, otherwise there would be
    // nothing to keep.
    ASSERT_TRUE(InitializeGameBalancing() && RunFramesUntil(HasAllFiles));

    offer("new");
    // The first call throws away the peak of the preparations, so the second returns roughly what
    // the program uses right now.
    MegabytesSince();
    int before = MegabytesSince();
    ASSERT_TRUE(InitializeGameBalancing());
    ASSERT_TRUE(EndDownloads());
    // The server's list names the new version, so the old table doesn't count as complete,
    // although it can still be read.
    EXPECT_FALSE(HasAllFiles());
    // A failed file isn't asked for again within the same run.
    EXPECT_EQ(server.Requests("/new").size(), 1u);
    EXPECT_EQ(PluginsManager::GetFileData(table), R"({"gold":5})");
    // This compares peaks, so buffers that were freed again before the download ended count too.
    EXPECT_LT(MegabytesSince() - before, 300);

    // The version is still "new". A failed attempt must not have recorded it as present, or this
    // start would skip the download.
    server.On("/new", StandInReply{.body = server.Packed(R"({"gold":6})")});
    ASSERT_TRUE(InitializeGameBalancing() && EndDownloads());
    EXPECT_EQ(PluginsManager::GetFileData(table), R"({"gold":6})") << "the next start repairs it";
}

// The prefix is left empty, and the last argument names each test after its case. GoogleTest wants
// these names unique and made of letters and digits.
INSTANTIATE_TEST_SUITE_P(
    , DataFilesBadDownload,
    testing::Values(
        BadDownload{
            "Truncated",
            [](const std::string& good) { return StandInReply{.body = good, .breaksOffAfter = good.size() / 2}; }},
        BadDownload{"WrongKey",
                    [](const std::string&) {
                        // The text is compressed before it is encrypted, as in a good table, so
                        // only the key is wrong.
                        return StandInReply{.body = EncryptedByAnother(Compression::Deflate(R"({"gold":6})"))};
                    }},
        BadDownload{"LoginPage", [](const std::string&) { return StandInReply{.body = "<html>Log in</html>"}; }},
        BadDownload{"ServerError", [](const std::string& good) { return StandInReply{.status = 500, .body = good}; }},
        BadDownload{"Empty", [](const std::string&) { return StandInReply{}; }},
        BadDownload{"InflationBomb",
                    [](const std::string&) {
                        // 33 << 20 is 34,603,008 spaces. They pack into a small body, so the size
                        // only shows while it is being inflated.
                        return StandInReply{.body = RemoteDataServer::Packed(std::string(size_t{33} << 20, ' '))};
                    }},
        BadDownload{"RedirectToFile", [](const std::string&) { return StandInReply::Redirect("file:///etc/passwd"); }}),
    [](const auto& info) { return std::string(info.param.name); });

TEST(DataFiles, HoldUpNobodyElseWhenTheirServerFallsSilent)
{
    RemoteDataServer server;
    StartServices(server.Url("/variables"));
    // The server accepts the request but doesn't send a single byte of the body.
    server.On("/silent", StandInReply{.body = "x", .fallsSilentAfter = 0});
    std::string files;
    for (int i = 0; i < 40; ++i)
        files += (i ? "," : "") + server.File(std::to_string(i) + ".txt", "1", server.Url("/silent"));
    server.Answer(R"({"files":[)" + files + "]}");
    ASSERT_TRUE(InitializeGameBalancing());
    // Waits until at least eight downloads hang, so that the request below really has to get past
    // them.
    ASSERT_TRUE(RunFramesUntil([&] { return server.Requests("/silent").size() >= 8; }));
    server.On("/prices", StandInReply{.body = "prices"});
    bool isAnswered = false;
    NetworkUtil::WebRequest(
        server.Url("/prices"), "", 20, [&](const auto& answer, const auto&) { isAnswered = answer.has_value(); },
        HTTPMethod::GET);
    // The silent files are still pending here. If the request had to queue behind them, it would
    // miss these 5 seconds.
    EXPECT_TRUE(RunFramesUntil([&] { return isAnswered; }, 5.0));
}

TEST(DataFiles, ArriveInEveryWrapping)
{
    RemoteDataServer server;
    StartServices(server.Url("/variables"));
    const std::string text = "a,b\n1,2";
    const std::string packed = Compression::Deflate(text), secret = *CryptoUtil::EncryptBytes(text);
    // The flags go into the file's entry as they stand, and the body is what the server sends for
    // it.
    struct Case
    {
        std::string flags, body;
    };
    // A flag may be a boolean, a number or a word, in any case of the letters and even with a
    // trailing space. A body announced as bytes may still arrive as Base64, as the fifth case
    // shows. When both wrappings are used, encryption is the outer one.
    for (const Case& one : {Case{"", text},
                            {R"("isContentInBytes":false)", text},
                            {R"("isCompressed":"yes","isContentInBytes":1)", packed},
                            {R"("isCompressed":"Yes ")", Encoding::ToBase64(packed)},
                            {R"("isCompressed":"yes","isContentInBytes":true)", Encoding::ToBase64(packed)},
                            {R"("isEncrypted":"yes","isContentInBytes":"True")", secret},
                            {R"("isEncrypted":"yes")", Encoding::ToBase64(secret)},
                            {R"("isEncrypted":"yes","isCompressed":"yes")", Encoding::ToBase64(server.Packed(text))}}) {
        server.On("/x", StandInReply{.body = one.body});
        // The file has the same name in each round, so only a new version makes the game fetch it
        // again. It is written as a number here, where other tests send text.
        static int version = 0;
        server.Answer(R"({"files":[{"name":"x.csv","md5":)" + std::to_string(++version) + R"(,"cdnUrl":")" +
                      server.Url("/x") + "\"" + (one.flags.empty() ? "" : ",") + one.flags + "}]}");
        ASSERT_TRUE(InitializeGameBalancing() && EndDownloads());
        EXPECT_TRUE(HasAllFiles()) << one.flags;
        EXPECT_EQ(PluginsManager::GetFileData("x.csv"), text) << one.flags;
    }
}

TEST(DataFiles, NeverLeaveTheirFolder)
{
    RemoteDataServer server;
    StartServices(server.Url("/variables"));
    // The table itself is good, so the only reason to refuse it is its name or address.
    server.On("/table", StandInReply{.body = server.Packed("new")});
    std::string url = server.Url("/table");
    // The third name looks harmless at first: a/.. cancels out, and the next .. leaves the folder.
    // The last entry has a proper name but an address that points to a local file.
    server.Answer(R"({"files":[)" + server.File("../../x.txt", "1", url) + "," + server.File("/etc/x.txt", "1", url) +
                  "," + server.File("a/../../x.txt", "1", url) + "," + server.File("", "1", url) + "," +
                  server.File("passwd.txt", "1", "file:///etc/passwd") + "]}");
    std::vector<std::string> before = Files::ListDeep(Storage::Folder());
    ASSERT_TRUE(InitializeGameBalancing());
    ASSERT_TRUE(EndDownloads());
    // Bad names are refused before anything is requested, not just when the file is to be written.
    EXPECT_TRUE(server.Requests("/table").empty());
    for (const std::string& path : Files::ListDeep(Storage::Folder()))
        EXPECT_FALSE(path.ends_with("x.txt") || path.ends_with("passwd.txt")) << path;
    // Reading has to refuse such names as well, whatever may lie at those paths.
    for (const char* name : {"../../x.txt", "/etc/passwd.txt", "passwd.txt"})
        EXPECT_EQ(PluginsManager::GetFileData(name), "") << name;
}

TEST(DataFiles, APageInPlaceOfAPlainTableIsNoTable)
{
    RemoteDataServer server;
    StartServices(server.Url("/variables"));
    server.On("/config", StandInReply{.body = "<html>Log in</html>"});
    const std::string name = "qv_internet_check_config.json";
    // The entry announces neither compression nor encryption, so no unpacking step can fail on the
    // page. It has to be recognised by its content.
    server.Answer(R"({"files":[{"name":")" + name + R"(","md5":"1","cdnUrl":")" + server.Url("/config") + R"("}]})");
    std::string packaged = GameBalancingPlugin::GetDefaultFileData(name);
    // If the package had no such file, the comparison at the end would only compare two empty
    // texts.
    ASSERT_NE(packaged, "");
    ASSERT_TRUE(InitializeGameBalancing());
    ASSERT_TRUE(EndDownloads());
    EXPECT_FALSE(HasAllFiles());
    EXPECT_EQ(PluginsManager::GetFileData(name), packaged);
}

TEST(DataFiles, ThoseTheGameWaitsForComeFirst)
{
    // Two of the listeners below throw on purpose.
    Mishaps::Expect();
    RemoteDataServer server;
    StartServices(server.Url("/variables"));
    auto plain = [&](const char* name, int isRequired) {
        return std::string(R"({"name":")") + name + R"(","md5":"1","isRequiredOnLaunch":)" +
               std::to_string(isRequired) + R"(,"cdnUrl":")" + server.Url(std::string("/") + name) + R"("})";
    };
    // Each file contains its own path, so the text that is read shows which file it came from.
    for (const char* path : {"/a.txt", "/b.txt", "/later.txt"}) server.On(path, StandInReply{.body = path});
    // The file that can wait is listed first, so the order of arrival must come from the flag and
    // not from the list.
    server.Answer(R"({"files":[)" + plain("later.txt", 0) + "," + plain("a.txt", 1) + "," + plain("b.txt", 1) + "]}");
    std::vector<std::string> seen;
    Connection files =
        GameBalancingPlugin::OnFileDownloadComplete.Connect([&](const std::string& name) { seen.push_back(name); });
    Connection required =
        GameBalancingPlugin::OnAllRequiredFilesDownloadComplete.Connect([&] { seen.push_back("required"); });
    // Takes any arguments, so it can be connected to events with different signatures.
    auto fail = [](auto&&...) { throw std::runtime_error("a listener that holds nobody up"); };
    Connection failing[] = {GameBalancingPlugin::OnFileDownloadComplete.Connect(fail),
                            GameBalancingPlugin::OnGameBalancingInitializeComplete.Connect(fail)};
    ASSERT_TRUE(InitializeGameBalancing());
    EXPECT_FALSE(GameBalancingPlugin::IsAllRequiredFilesDownload());
    ASSERT_TRUE(RunFramesUntil(HasAllFiles));
    EXPECT_TRUE(GameBalancingPlugin::IsAllRequiredFilesDownload());
    // The two required files may arrive in either order, so only the places after them are fixed.
    ASSERT_EQ(seen.size(), 4u);
    EXPECT_EQ(seen[2], "required");
    EXPECT_EQ(seen[3], "later.txt");
    std::string data;
    GameBalancingPlugin::GetFileData_Asynchronous("later.txt", [&](const std::string& text) { data = text; });
    EXPECT_EQ(data, "") << "it is read in the background";
    EXPECT_TRUE(RunFramesUntil([&] { return data == "/later.txt"; }));

    std::optional<bool> isChanged;
    // Returns false when no answer comes as well as when the answer is no.
    auto ask = [&] {
        isChanged.reset();
        GameBalancingPlugin::IsAnyRequiredFileChangeOnServer([&](bool answer) { isChanged = answer; });
        return RunFramesUntil([&] { return isChanged.has_value(); }) && *isChanged;
    };
    // Raises the version of a.txt from 1 to 2. The quotes in the pattern keep isRequiredOnLaunch,
    // a bare 1, from being changed too.
    std::string newer = Text::Replace(R"({"status":"OK","files":[)" + plain("a.txt", 1) + "]}", R"("1")", R"("2")");
    EXPECT_FALSE(ask()) << "an answer without a status is none here";
    server.Answer(newer);
    EXPECT_TRUE(ask());
    // The newer version has been seen but not fetched, so the table in use is still the first one.
    EXPECT_EQ(PluginsManager::GetFileData("a.txt"), "/a.txt") << "asking changes nothing";
}

TEST(DataFiles, ThePackageMayHaveThemForThePlatformAndEncrypted)
{
    StartServices("");
    TemporaryFolder package;
    // The files for one platform lie in a folder beside this one with the platform's name added,
    // and they go before the common ones.
    const std::string files = package / "QuovaneGamesData/game_variable_api_files/cdn_files";
    ASSERT_TRUE(Files::Write(files + "/both.txt", "for all") && Files::Write(files + "_android/both.txt", "for this"));
    ASSERT_TRUE(Files::Write(files + "/deep/secret.txt", *CryptoUtil::EncryptData("secret")));
    Resources::AddRoot(package.Path());
    EXPECT_EQ(PluginsManager::GetFileData("both.txt"), "for this");
    // The second argument asks for decryption. A plain file then gives an empty text and not its
    // raw content.
    EXPECT_EQ(PluginsManager::GetFileData("both.txt", true), "") << "it isn't encrypted";
    EXPECT_EQ(PluginsManager::GetFileData("both"), "") << "a name has an ending";
    EXPECT_EQ(PluginsManager::GetFileData("deep/secret.txt", true), "secret");
    // The bytes come as they lie in the package, still encrypted, so the caller has to decrypt
    // them.
    EXPECT_EQ(CryptoUtil::DecryptData(PluginsManager::GetFileData_Bytes("deep/secret.txt")), "secret");
    std::string data;
    GameBalancingPlugin::GetFileData_Asynchronous("deep/secret.txt", [&](const auto& text) { data = text; }, true);
    EXPECT_EQ(data, "secret") << "at once, where nothing was downloaded";
}
