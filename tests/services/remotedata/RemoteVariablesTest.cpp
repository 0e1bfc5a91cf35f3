#include "engine/data/Files.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/platform/QVEngineManager.h"
#include "services/pricing/PricingPlugin.h"
#include "services/remotedata/QVGameUpdateManager.h"
#include "services/utilities/QVPlayerPref.h"
#include "services/utilities/ServiceSettings.h"
#include "support/Mishaps.h"
#include "support/servers/RemoteDataServer.h"

using testing::HasSubstr;

static std::string Value(const char* name) { return PluginsManager::GetVariableValue(name); }

TEST(RemoteVariables, ComeFromThePackageWithoutAServer)
{
    // With an empty address there is no server to ask, so the value 30 read below has to come from
    // the package.
    StartServices("");
    EXPECT_EQ(Value("QV_COUNTRY_SERVER_REFRESH_DAYS"), "") << "nothing counts before the start has ended";
    ASSERT_TRUE(InitializeGameBalancing(2.0));
    EXPECT_EQ(Value("QV_COUNTRY_SERVER_REFRESH_DAYS"), "30");
    EXPECT_TRUE(GameBalancingPlugin::IsAllRequiredFilesDownload());
}

TEST(RemoteVariables, AreReadAsTheCallerWantsThem)
{
    RemoteDataServer server;
    StartServices(server.Url("/variables"));
    // One value of each JSON kind. As text, true reads "True" and null reads as empty; as an int,
    // a word gives 0. BIG is beyond 32 bits and is therefore read as int64_t.
    server.Answer(R"({"status":"OK","gameVariables":{"SWITCH":1,"PART":0.5,"YES":true,"BIG":5000000000,"NOTHING":null,
                      "WORD":"ab"}})");
    ASSERT_TRUE(InitializeGameBalancing());
    EXPECT_EQ(Value("SWITCH"), "1");
    EXPECT_EQ(Value("PART"), "0.5");
    EXPECT_EQ(Value("YES"), "True");
    EXPECT_EQ(Value("NOTHING"), "");
    EXPECT_EQ(PluginsManager::GetVariableValue<int>("SWITCH"), 1);
    EXPECT_EQ(PluginsManager::GetVariableValue<int>("WORD"), 0);
    EXPECT_EQ(PluginsManager::GetVariableValue<int64_t>("BIG"), 5'000'000'000);
    // The type of the fallback picks the type of the result: a number here, a text in the next
    // line.
    EXPECT_EQ(GameBalancingPlugin::GetVariableValue("MISSING", 7), 7);
    EXPECT_EQ(GameBalancingPlugin::GetVariableValue("MISSING", "none"), "none");
}

TEST(RemoteVariables, TheLastOnesStayWhenAnAnswerIsNoGood)
{
    RemoteDataServer server;
    StartServices(server.Url("/variables"));
    server.Answer(R"({"gameVariableVersion":3.5,"cohortId":12,"gameVariables":{"A":"1"}})");
    ASSERT_TRUE(InitializeGameBalancing());
    // The requests made from here on still end with language=English, as the last check shows.
    DeviceInfoManager::language = "Chinese (Simplified)";
    // The bodies are encrypted here by hand, because the first one has to arrive unencrypted. The
    // others are an error status, a cohort that is no number, an empty set of variables, a failing
    // server and a list in place of an object. After every one of them A must still be 1.
    for (const StandInReply& reply :
         {StandInReply{.body = R"({"gameVariables":{"A":"not encrypted"}})"},
          StandInReply{.body = *CryptoUtil::EncryptData(R"({"status":"error","gameVariables":{"A":"refused"}})")},
          StandInReply{.body = *CryptoUtil::EncryptData(R"({"cohortId":"x","gameVariables":{"A":"damaged"}})")},
          StandInReply{.body = *CryptoUtil::EncryptData(R"({"gameVariableVersion":4,"gameVariables":{}})")},
          StandInReply{.status = 503},
          StandInReply{.body = *CryptoUtil::EncryptData(R"({"gameVariableVersion":5,"gameVariables":["A"]})")}}) {
        server.On("/variables", reply);
        ASSERT_TRUE(InitializeGameBalancing());
        EXPECT_EQ(Value("A"), "1") << reply.body;
    }
    // Request 0 is the one that fetched A, and request n belongs to row n of the loop, counted
    // from 1.
    std::vector<StandInRequest> requests = server.Requests("/variables");
    EXPECT_THAT(requests[0].query, HasSubstr("gameId=kravix_android&uniqueId="));
    EXPECT_THAT(requests[0].query, HasSubstr("&gameVariableVersion=0&cohortId=0&buildVersion="));
    EXPECT_THAT(requests[1].query, HasSubstr("&gameVariableVersion=3.5&cohortId=12&"));
    // Request 5 follows the fourth row, which had version 4, no cohort and no variables. So an
    // empty set still moves the version on to 4 and the cohort back to 0, although A keeps its
    // value.
    EXPECT_THAT(requests[5].query, HasSubstr("&gameVariableVersion=4&cohortId=0&"));
    EXPECT_THAT(requests[1].query, testing::EndsWith("&isNewsFeedRequired=true&language=English"));
}

TEST(RemoteVariables, ADamagedCopyIsFetchedAnew)
{
    RemoteDataServer server;
    StartServices(server.Url("/variables"));
    std::string copy = QVEngineManager::GetQVPluginsDataFolderPath() + "/GameVariable_JSON.bin";
    // The stored version says 3.5, but the copy it belongs to can't be read. Sending 3.5 would
    // claim variables that the device doesn't have, so the request must say 0.
    ASSERT_TRUE(Files::Write(copy, "damaged"));
    QVPlayerPref::SetFloat("local_game_variable_version", 3.5f);
    server.Answer(R"({"gameVariableVersion":3.5,"gameVariables":{"A":"1"}})");
    ASSERT_TRUE(InitializeGameBalancing());
    EXPECT_THAT(server.Requests("/variables")[0].query, HasSubstr("&gameVariableVersion=0&"));
    // The fetched answer replaces the damaged copy, and it is encrypted on the device too.
    EXPECT_THAT(CryptoUtil::DecryptData(*Files::Read(copy)), testing::Optional(HasSubstr(R"("A":"1")")));
}

TEST(RemoteVariables, ASilentServerHoldsNobodyUp)
{
    RemoteDataServer server;
    StartServices(server.Url("/variables"));
    // The server takes the request and then sends nothing more. The start must end all the same,
    // with the packaged value 30.
    server.On("/variables", StandInReply{.body = "x", .fallsSilentAfter = 0});
    ASSERT_TRUE(InitializeGameBalancing(12.0));
    EXPECT_EQ(Value("QV_COUNTRY_SERVER_REFRESH_DAYS"), "30");
}

TEST(RemoteVariables, NoSecretReachesTheLog)
{
    // Capturing begins before the services start, so that what they log while starting is checked
    // as well.
    testing::internal::CaptureStderr();
    RemoteDataServer server;
    StartServices(server.Url("/variables"));
    ProjectManager::GetInstance().pricingToolUrl_v2 = server.Url("/");
    server.On("/getItemData2.0", StandInReply{.body = server.Packed(R"({"items":"marked-price"})")});
    server.On("/table", StandInReply{.body = server.Packed("marked-table")});
    // The config lacks its closing brace and is no valid JSON. That leads the update check into a
    // parsing failure, where a message could easily quote the text. Every planted secret begins
    // with "marked-", so one search finds them all.
    server.Answer(R"({"gameVariables":{"TOKEN":"marked-variable","forceUpdateConfig":"{marked-config"},"files":[)" +
                  server.File("a.txt", "1", server.Url("/table") + "?key=marked-key") + "]}");
    ASSERT_TRUE(InitializeGameBalancing() && RunFramesUntil(GameBalancingPlugin::IsAllFilesDownloaded));
    QVGameUpdateManager::CheckForGameUpdate();
    bool isDone = false;
    PricingPlugin::RefreshPricingItems([&] { isDone = true; }, 5);
    ASSERT_TRUE(RunFramesUntil([&] { return isDone; }));

    std::string log = testing::internal::GetCapturedStderr();
    // This shows that the log was captured at all; the checks for absent texts would also pass on
    // an empty one.
    EXPECT_THAT(log, HasSubstr("GameBalancing"));
    EXPECT_THAT(log, testing::Not(HasSubstr("marked-")));
    EXPECT_THAT(log, testing::Not(HasSubstr(DeviceInfoManager::GetDeviceUniqueIdentifier())));
    EXPECT_THAT(log, testing::Not(HasSubstr(ServiceSettings::Get().cipherKey)));
}

TEST(PluginsManager, AnotherBuildForgetsWhatWasDownloaded)
{
    Mishaps::Expect();
    // The old files and the old version have to be in place before Initialize runs, so it is
    // called by hand further down.
    Services::Start();
    std::string folder = QVEngineManager::GetQVPluginsDataFolderPath();
    for (const char* old : {"/CDN_Files/old.txt", "/GameVariable_JSON.bin"})
        ASSERT_TRUE(Files::Write(folder + old, "x"));
    QVPlayerPref::SetFloat("local_game_variable_version", 3.0f);
    int changes = 0;
    Connection connection = PluginsManager::onBuildVersionChanged.Connect([&] {
        ++changes;
        // The listener throws after counting, and Initialize has to finish its clearing
        // regardless.
        throw std::runtime_error("a listener that isn't ready yet");
    });
    Ref<QVPluginsManager> host = QVPluginsManager::Initialize();
    // A second call returns the same host and doesn't announce the new build again, so the count
    // stays at 1.
    EXPECT_EQ(QVPluginsManager::Initialize(), host);
    EXPECT_EQ(changes, 1);
    EXPECT_TRUE(PluginsManager::IsBuildVersionChanged());
    EXPECT_EQ(PluginsManager::gameId, "kravix_android");
    EXPECT_FALSE(Files::Exists(folder + "/CDN_Files/old.txt"));
    EXPECT_FALSE(Files::Exists(folder + "/GameVariable_JSON.bin")) << "the new build's variables count";
    // The fallback 9 would show if the key were missing. Getting 0 means the version was set back,
    // not deleted.
    EXPECT_EQ(QVPlayerPref::GetFloat("local_game_variable_version", 9.0f), 0.0f);
}

TEST(PluginsManager, TheLinkThatOpenedTheGameIsHeardWhileItStarts)
{
    Mishaps::Expect();
    std::string link;
    Connection connection = PluginsManager::onDeepLinkActivated.Connect([&](const std::string& url) {
        link = url;
        throw std::runtime_error("it leads nowhere");
    });
    // The link has to be set before the start, since the event is raised while the services start.
    PluginsManager::launchLink = "zplkravix://store";
    StartServices("");
    EXPECT_EQ(link, "zplkravix://store");
    EXPECT_TRUE(PluginsManager::hasInitilized) << "whatever the link does";
}

TEST(PluginsManager, TellsThePauseBeforeTheEnd)
{
    StartServices("");
    std::vector<std::string> heard;
    Connection pause = PluginsManager::OnApplicationPaused.Connect(
        [&](bool isPaused) { heard.push_back(isPaused ? "paused" : "resumed"); });
    Connection quit = PluginsManager::OnBeforeApplicationQuit.Connect([&] { heard.push_back("quits"); });
    Loop::SetPaused(true);
    Loop::SetPaused(false);
    // The game isn't paused at this point, yet listeners hear a second "paused" before "quits".
    // Code that acts on a pause therefore gets its turn at the end too.
    Loop::Quit();
    Loop::Frame(0.01f);
    EXPECT_THAT(heard, testing::ElementsAre("paused", "resumed", "paused", "quits"));
}
