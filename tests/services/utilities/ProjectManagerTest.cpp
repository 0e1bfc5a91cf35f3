/*
 * Checks how the game id and service URLs follow from packaged JSON, the platform and the debug
 * settings. GetInstance hands out one shared ProjectManager that keeps what it loaded until
 * Destroy, so the platform test makes its own. Staging addresses go from the parsed debug text
 * into the shared one.
 */
#include "services/utilities/ProjectManager.h"
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/data/TemporaryFolder.h"
#include "services/Services.h"
#include "services/utilities/QVDebugConfigData.h"

#include <gmock/gmock.h>

TEST(ProjectManager, ReadsTheLastPackagedFileAndKnowsItsPlatform)
{
    Services::Start(); // the device's type is known from this start on
    EXPECT_EQ(ProjectManager::GetInstance().GameId(), "kravix_android");
    EXPECT_EQ(ProjectManager::GetInstance().GetDefaultUrlToSendQVA(), "");

    TemporaryFolder update;
    ASSERT_TRUE(Files::Write(update / "QuovaneGamesData/qv_plugins_config_info/qv_game_info_2.json",
                             R"({"GAMEIDANDROID":"later","platform":2,"unknown":1})"));
    Resources::AddRoot(update.Path());
    // Adding a root doesn't touch the loaded instance. The new file is read once Destroy has
    // dropped that instance, and its unknown key does no harm.
    EXPECT_EQ(ProjectManager::GetInstance().GameId(), "kravix_android");
    ProjectManager::Destroy();
    EXPECT_EQ(ProjectManager::GetInstance().GameId(), "later");
}

TEST(ProjectManager, EachPlatformHasItsId)
{
    ProjectManager manager;
    manager.gameIdAndroid = "android";
    manager.gameIdAmazon = "amazon";
    manager.qvaSendUrlDefaultAndroid = "https://events.test/";
    // WebGL shares Android's id and URL. Amazon doesn't fall back to Android's URL.
    for (auto [platform, id, url] : {std::tuple{Plateform::Android, "android", "https://events.test/"},
                                     {Plateform::WebGL, "android", "https://events.test/"},
                                     {Plateform::Amazon, "amazon", ""},
                                     {Plateform::TIZEN, "", ""},
                                     {Plateform::None, "", ""}}) {
        manager.platform = platform;
        EXPECT_EQ(manager.GameId(), id);
        EXPECT_EQ(manager.GetDefaultUrlToSendQVA(), url);
    }
    manager.platform = Plateform::WebGL;
    // This id wins over gameIdAndroid and comes back in lower case.
    manager.platformIndependentGameId = "MyGame";
    EXPECT_EQ(manager.GameId(), "mygame");
}

TEST(QVDebugConfigData, StagingAddressesReplaceConfiguredOnes)
{
    EXPECT_FALSE(QVDebugConfigData::ParseJsonData("broken"));
    const char* text =
        R"({"debugFlags":["QVPluginsLogs"],"stagingCountryUrl":"https://staging.test","stagingCurrencyUrl":""})";
    QVDebugConfigData* config = QVDebugConfigData::ParseJsonData(text);
    ASSERT_TRUE(config);
    // A second text yields the same object, and the first text's flags still hold.
    EXPECT_EQ(QVDebugConfigData::ParseJsonData(R"({"debugFlags":["other"]})"), config);
    EXPECT_TRUE(config->IsLogEnabled());
    EXPECT_TRUE(config->IsDebugFlagExist("qvPLUGINSlogs"));
    EXPECT_FALSE(config->ShouldBackupQVPluginsPrefData());

    ProjectManager& configured = ProjectManager::GetInstance();
    configured.currencyUrl = "https://currency.test";
    config->SetStagingUrls();
    EXPECT_EQ(configured.countryUrl, "https://staging.test");
    // The empty staging address leaves the configured one in place.
    EXPECT_EQ(configured.currencyUrl, "https://currency.test");
}
