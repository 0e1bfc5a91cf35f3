// The whole program with a server, as on a player's device: what it gets from its services, and what happens if the
// server is silent, gone or refuses.
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/data/bytes/Encoding.h"
#include "services/utilities/ServiceSettings.h"
#include "support/GameProgram.h"
#include "support/servers/RemoteDataServer.h"

using testing::HasSubstr;
using testing::Not;

using Clock = std::chrono::steady_clock;

namespace {

/// A build of the game with its own settings, and a device on which it runs.
struct Build
{
    // The content folder holds changed copies of packaged files, and the data folder keeps what
    // the game saves. Both last as long as the Build, so several starts in one test behave like
    // restarts on the same device.
    TemporaryFolder content, data;

    /// Gives some members of a packaged JSON file these values.
    void Set(const std::string& path, const Json::Members& values)
    {
        // Starts from the packaged file and writes it back whole, so members that aren't named
        // keep their packaged values.
        Json settings = *Json::Parse(Resources::ReadFile(path).value());
        for (const auto& [name, value] : values) settings.Set(name, value);
        ASSERT_TRUE(Files::Write(content / path, settings.Write()));
    }
    /// Makes the build ask this server for every service that is used while the game starts.
    void AskAll(const StandInServer& server)
    {
        Set("QuovaneGamesData/qv_plugins_config_info/qv_game_info.json",
            {{"gameVariableApiUrl", server.Url("/variables")},
             {"pricingToolUrl_v2", server.Url("/")},
             {"countryUrl", server.Url("/country")},
             {"currencyUrl", server.Url("/currency")}});
        Set("services/ServiceSettings.json", {{"crashReportUrl", server.Url("/crashes")},
                                              {"remoteLogUrl", server.Url("/log")},
                                              {"remoteLogUser", "marked-user"},
                                              {"remoteLogPassword", "marked-password"},
                                              {"longestSilenceSeconds", 0.5}});
    }
    std::vector<std::string> Arguments() const
    {
        return {"--scene", "Services", "--content", content.Path(), "--data", data.Path()};
    }
};

// These paths must agree with the addresses in AskAll. Prices are the exception: AskAll gives only
// the server's root, and the game adds /getItemData2.0 itself.
constexpr const char* askedAtStart[] = {"/variables", "/getItemData2.0", "/country", "/currency", "/crashes", "/log"};

/// Writes the files that a crashed game leaves behind.
void LeaveUncleanEnd(const Build& build)
{
    // The next start takes the 1 for a session that never ended, and so has a crash to report.
    // Without it, /crashes wouldn't be asked.
    ASSERT_TRUE(Files::Write(build.data / "Preferences.json", R"({"qv_crashlytics_session_active":1})"));
}

/// Lets the server answer for all services.
void Deliver(RemoteDataServer& server)
{
    server.On("/table", {.body = server.Packed(R"({"timeoutInMillis":1234,"secret":"marked-row"})")});
    // The answer about variables also lists a file with its version and address. The game gets
    // that file from /table with a request of its own.
    server.Answer(R"({"gameVariableVersion":7,
                      "gameVariables":{"QV_COUNTRY_SERVER_REFRESH_DAYS":"12.5","TOKEN":"marked-variable"},"files":[)" +
                  server.File("qv_internet_check_config.json", "v1", server.Url("/table") + "?key=marked-key") + "]}");
    // The members "currencies" and "extras" are texts that contain JSON themselves, hence the
    // escaped quotes. The 45 differs from the packaged price of 60, which shows where a printed
    // price comes from.
    std::string price = R"("0":{"currencies":"{\"Gold\":45}","extras":"{\"a\":\"marked-extra\"}"})";
    std::string item = "com.quovanegames.kravix.char_rankup_material.tier_2.brawler";
    server.On("/getItemData2.0", {.body = server.Packed(R"({"items":{")" + item + R"(":{)" + price + "}}}")});
    // The country is sent in headers instead of the body, and in lower case, while the game prints
    // AT.
    server.On("/country", {.headers = {{"country_code", "at"}, {"country_name", "Austria"}}});
    // The amount is what one US dollar costs in euros, so 10 EUR are 10 / 0.8 = 12.5 dollars.
    server.On("/currency",
              {.body = Encoding::ToBase64(Compression::Deflate(R"([{"currencyCode":"EUR","amount":0.8}])"))});
    server.On("/log", {.status = 204});
    server.On("/crashes", StandInReply{});
}

void ExpectDelivered(const GameProgram& game)
{
    // None of these values is the packaged one, such as 30 days, 20000 ms or 60 gold. So the lines
    // can't appear unless the server's answers were used.
    for (const char* line :
         {"qv_internet_check_config.json: timeoutInMillis = 1234", "QV_COUNTRY_SERVER_REFRESH_DAYS: 12.5",
          "Brawler's material: 45 gold", "Country: AT", "10 EUR in US dollars: 12.5"})
        EXPECT_TRUE(game.Says(line)) << line << " is missing in\n" << game.Output();
}

}

TEST(ServicesAtStart, ShowWhatTheServerSentAlsoOnceItIsGone)
{
    Build build;
    {
        // The server ends with this block, while the build and its data folder live on. The second
        // start can show the same values only from what the first one has saved.
        RemoteDataServer server;
        build.AskAll(server);
        Deliver(server);
        GameProgram game(build.Arguments());
        ExpectDelivered(game);
        EXPECT_EQ(game.End(), 0);
    }
    GameProgram game(build.Arguments());
    ExpectDelivered(game);
    EXPECT_EQ(game.End(), 0);
}

TEST(ServicesAtStart, ASilentServerHoldsUpNeitherTheFirstFrameNorTheEnd)
{
    StandInServer server;
    // The delay is far longer than the test may take, so whatever waits for an answer is noticed.
    for (const char* path : askedAtStart) server.On(path, {.delaySeconds = 1000.0});
    Build build;
    build.AskAll(server);
    LeaveUncleanEnd(build);
    GameProgram game(build.Arguments());
    EXPECT_TRUE(game.Says("First frame"));
    for (const char* line : {"REFRESH_DAYS: 30", "maxUpdateIntervalInMillis = 20000", "Brawler's material: 60 gold",
                             "Country: ", "10 EUR in US dollars: unknown"})
        EXPECT_TRUE(game.Says(line)) << line;
    EXPECT_LT(game.Output().find("First frame"), game.Output().find("REFRESH_DAYS")) << "it waits for nobody";
    // At this moment requests are still unanswered. Ending must abandon them instead of waiting
    // for the 1000 seconds to pass.
    auto asked = Clock::now();
    EXPECT_EQ(game.End(), 0);
    EXPECT_LT(Clock::now() - asked, std::chrono::seconds(10));
    // Proves that the services did ask. Otherwise, the test would also pass if the game had
    // ignored the addresses.
    for (const char* path : askedAtStart) EXPECT_FALSE(server.Requests(path).empty()) << path;
}

TEST(ServicesAtStart, TheGameBeginsThoughNoServerAnswers)
{
    StandInServer server;
    for (const char* path : askedAtStart) server.On(path, {.delaySeconds = 1000.0});
    Build build;
    build.AskAll(server);
    // This start leads into the game itself instead of the Services scene, for a player who has
    // already accepted the terms.
    ASSERT_TRUE(Files::Write(build.data / "Preferences.json", R"({"EulaAccepted":1})"));
    auto start = Clock::now();
    GameProgram game({"--content", build.content.Path(), "--data", build.data.Path()});
    EXPECT_TRUE(game.Says("after_save_init_done"));
    std::printf("begun after %.2f s\n", std::chrono::duration<double>(Clock::now() - start).count());
    EXPECT_EQ(game.End(), 0);
    EXPECT_FALSE(server.Requests("/variables").empty());
}

TEST(ServicesAtStart, WithoutAddressesNobodyIsAsked)
{
    Build build;
    // With a crash to report, even the crash service has a reason to ask somebody, and yet nothing
    // may wait for the missing network.
    LeaveUncleanEnd(build);
    auto start = Clock::now();
    GameProgram game(build.Arguments(), GameProgram::Without::Internet);
    EXPECT_TRUE(game.Says("Brawler's material: 60 gold")); // the last line that the services print
    EXPECT_LT(Clock::now() - start, std::chrono::seconds(5));
    EXPECT_THAT(game.Output(), HasSubstr("REFRESH_DAYS: 30"));
    EXPECT_EQ(game.End(), 0);
}

TEST(ServicesAtStart, ACrashIsReportedOnceThoughTheServerRefusesAtFirst)
{
    // Declared before the server, so it is destroyed after it: the server's handler refers to this
    // counter. It is atomic since the handler may run on another thread.
    std::atomic<int> taken = 0;
    RemoteDataServer server;
    Build build;
    build.AskAll(server);
    Deliver(server);
    GameProgram crashing(build.Arguments());
    ExpectDelivered(crashing);
    crashing.Crash();

    auto isQueueEmpty = [&] { return Files::Read(build.data / "qv_crashlytics_queue.json").ValueOr("") == "[]"; };
    // The first start meets a refusal and must keep the report, the second delivers it, and the
    // third must find nothing left to send. So the count of taken reports ends at 1, not 2.
    for (int status : {500, 200, 200}) {
        server.On("/crashes", [&taken, status](const StandInRequest&) {
            if (status == 200) ++taken;
            return StandInReply{.status = status};
        });
        GameProgram game(build.Arguments());
        ExpectDelivered(game);
        // After a refusal the queue stays filled, so that round waits for the request instead. The
        // other rounds wait until the queue file holds an empty list.
        EXPECT_TRUE(
            RunFramesUntil([&] { return status == 200 ? isQueueEmpty() : !server.Requests("/crashes").empty(); }));
        EXPECT_EQ(game.End(), 0);
    }
    EXPECT_EQ(taken, 1);
    EXPECT_THAT(server.Requests("/crashes").at(0).body, HasSubstr("an illegal access or instruction"));
}

/// What the game has left where developers can see it, such as reports and log files: the contents by path. Leaves out
/// the files that belong to the player only.
static std::map<std::string, std::string> Traces(const Build& build, const StandInServer& server)
{
    std::map<std::string, std::string> traces;
    for (const std::string& file : Files::ListDeep(build.data.Path()))
        if (!file.starts_with("device-id") && !file.starts_with("corvandata/CDN_Files/"))
            traces[file] = Files::Read(build.data / file).ValueOr("");
    // All bodies sent to one path are joined under that path, next to the contents of the files. A
    // path that got no request has no entry.
    for (const char* path : {"/crashes", "/log"})
        for (const StandInRequest& request : server.Requests(path)) traces[path] += request.body;
    return traces;
}

TEST(ServicesAtStart, NoSecretIsLoggedOrReported)
{
    RemoteDataServer server;
    Build build;
    build.AskAll(server);
    Deliver(server);
    std::vector<std::string> arguments = build.Arguments();
    arguments.insert(arguments.end(), {"--link", "zplkravix://login?token=marked-token"});
    std::string written;
    // The first run crashes, so that the second has a report to send. Both kinds of ending can
    // leave traces, and the console output of both is collected.
    for (bool crashes : {true, false}) {
        GameProgram game(arguments);
        ExpectDelivered(game);
        if (crashes) {
            game.Crash();
        } else {
            // Ending before the report has arrived would leave nothing to search under /crashes.
            EXPECT_TRUE(RunFramesUntil([&] { return !server.Requests("/crashes").empty(); }));
            EXPECT_EQ(game.End(), 0);
        }
        written += game.Output();
    }

    auto traces = Traces(build, server);
    traces["the console"] = written;
    // An empty place would pass the search for secrets without proving anything.
    for (const char* place : {"the console", "QVLogs/session_0.log", "/crashes", "/log"})
        EXPECT_NE(traces[place], "") << place;
    // The keys come from the settings that this test process loads. Build changes only addresses,
    // the log's login and the silence limit, so the started game uses the same keys.
    const ServiceSettings& settings = ServiceSettings::Get();
    std::string id = Files::Read(build.data / "device-id").ValueOr("");
    for (const auto& [place, text] : traces)
        for (const std::string& secret :
             {std::string("marked-"), id, settings.cipherKey, settings.cipherVector, settings.saveKey})
            EXPECT_THAT(text, Not(HasSubstr(secret))) << place;
}
