// Requests for the player's country, for exchange rates, and for a newer build of the game.
#include "engine/data/DateTime.h"
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/bytes/Encoding.h"
#include "engine/input/Browser.h"
#include "services/remotedata/GameUpdateConfigData.h"
#include "services/remotedata/QVCountryUtil.h"
#include "services/remotedata/QVCurrencyUtil.h"
#include "services/remotedata/QVGameUpdateManager.h"
#include "support/Mishaps.h"
#include "support/servers/RemoteDataServer.h"

TEST(QVCountryUtil, AsksOnceAndAnswersEverybody)
{
    Mishaps::Expect();
    StandInServer server;
    // The header's name has capitals and the code is in small letters, but both have to be
    // understood: "br" is told as "BR". The delay keeps the request open while all three callers
    // join it.
    server.On("/", StandInReply{.headers = {{"Country_Code", "br"}, {"country_name", "Brazil"}}, .delaySeconds = 0.05});
    Services::Start();
    // The address is set between the two starts so that it is in place before the country is first
    // asked for.
    ProjectManager::GetInstance().countryUrl = server.Url();
    StartServices("");
    std::vector<std::string> told;
    // This listener comes first and throws. The two after it must be told all the same.
    QVCountryUtil::GetCountryCode_Callback([](const std::string&) { throw std::runtime_error("only this one fails"); });
    QVCountryUtil::GetCountryCode_Callback([&](const std::string& code) { told.push_back(code); });
    QVCountryUtil::GetCountryName_Callback([&](const std::string& name) { told.push_back(name); });
    EXPECT_EQ(QVCountryUtil::GetCountry(), "");
    EXPECT_TRUE(RunFramesUntil([&] { return told.size() == 2; }));
    EXPECT_THAT(told, testing::ElementsAre("BR", "BRAZIL"));
    EXPECT_EQ(QVCountryUtil::GetCountry(), "BRAZIL");
    EXPECT_EQ(server.Requests().size(), 1u);
}

TEST(QVCountryUtil, AsksAgainWhenTheAnswerIsTooOld)
{
    RemoteDataServer server;
    server.On("/country", StandInReply{.headers = {{"country_code", "BR"}, {"country_name", "Brazil"}}});
    // The answer's lifetime is a game variable, sent as text. One day puts the limit between the
    // 23 and 25 hours tried below.
    server.Answer(R"({"gameVariables":{"QV_COUNTRY_SERVER_REFRESH_DAYS":"1"}})");
    Services::Start();
    ProjectManager::GetInstance().countryUrl = server.Url("/country");
    StartServices(server.Url("/variables"));
    ASSERT_TRUE(InitializeGameBalancing());
    ASSERT_TRUE(RunFramesUntil([] { return !QVCountryUtil::GetCountry().empty(); }));
    DateTime now = DateTime::UtcNow();
    // The hours count from the same moment in each round, and the requests are totals. After 23
    // hours the answer still holds; after 25 a second request goes out; at -100 the last answer
    // lies in the future, which counts as too old and leads to a third.
    for (auto [hoursLater, requests] : {std::pair{23, 1u}, {25, 2u}, {-100, 3u}}) {
        DateTime::SetClock([=] { return now + TimeSpan::FromHours(hoursLater); });
        QVCountryUtil::Initialize();
        // The condition never comes true, so this just runs frames for a moment. Without it, a
        // request too many could arrive after the count was taken.
        RunFramesUntil([] { return false; }, 0.1);
        EXPECT_EQ(server.Requests("/country").size(), requests) << hoursLater;
    }
}

TEST(QVCountryUtil, FollowsTheLanguageSettingsWithoutAServer)
{
    StartServices("");
    EXPECT_EQ(QVCountryUtil::GetCountryCode(), "US");
    std::string told;
    // The callback is answered even without a server, with the country's name in capitals.
    QVCountryUtil::UpdateUserLocation([&](const std::string& name, const std::string&) { told = name; });
    EXPECT_TRUE(RunFramesUntil([&] { return told == "UNITED STATES"; })) << told;
}

TEST(QVCurrencyUtil, FetchesTheRatesOnceADay)
{
    StandInServer server;
    // An amount is what one dollar costs in that currency. 800 INR at 80 make 10 dollars, and
    // 1,000 EUR at 0.5 make 2000.
    std::string rates = R"([{"currencyCode":"INR","amount":80},{"currencyCode":"EUR","amount":0.5}])";
    server.On("/", StandInReply{.body = Encoding::ToBase64(Compression::Deflate(rates))});
    StartServices("");
    ProjectManager::GetInstance().currencyUrl = server.Url();
    DateTime now = DateTime::UtcNow();
    // Moves the clock, waits for the callback and returns the total of requests so far, so an
    // unchanged number means that the stored rates were used.
    auto initialize = [&](double hoursLater) {
        DateTime::SetClock([=] { return now + TimeSpan::FromHours(hoursLater); });
        bool isDone = false;
        QVCurrencyUtil::Initialize([&] { isDone = true; });
        EXPECT_TRUE(RunFramesUntil([&] { return isDone; }));
        return server.Requests().size();
    };
    EXPECT_EQ(initialize(0), 1u);
    EXPECT_EQ(initialize(23), 1u);
    EXPECT_EQ(QVCurrencyUtil::GetPriceInUSD(800, "INR"), 10);
    // A price may also be text with separators between the thousands.
    EXPECT_EQ(QVCurrencyUtil::GetPriceInUSD("1,000", "EUR"), 2000);
    // A currency without a rate gives 0.
    EXPECT_EQ(QVCurrencyUtil::GetPriceInUSD(1, "XYZ"), 0);

    server.On("/", StandInReply{.body = "<html>Log in</html>"});
    // The callback comes after a failed request too, otherwise the wait inside would fail.
    EXPECT_EQ(initialize(25), 2u);
    EXPECT_EQ(initialize(26), 3u) << "a failure isn't remembered as a success";
    EXPECT_EQ(initialize(-100), 4u) << "a clock that was set back doesn't end it";
    // Three failures later, the rates from the first answer are still in use.
    EXPECT_EQ(QVCurrencyUtil::GetPriceInUSD(800, "INR"), 10);
}

TEST(QVGameUpdateManager, OffersAnotherVersionByTheRules)
{
    RemoteDataServer server;
    StartServices(server.Url("/variables"));
    const char* offer =
        R"("IsSDKEnable":true,"AppStoreUrlAndroid":"https://store.test/game","CurrentBuildVersion":"1.2.0")";
    struct Case
    {
        std::string more;
        bool isOffered;
    };
    // Any version other than the current one is offered, even the lower 1.1.9, since the two are
    // compared for equality and not for order. The case of the letters makes no difference, as RC
    // and rc show.
    for (const Case& one : {Case{R"("NewVersion":"1.3.0")", true},
                            {R"("NewVersion":"1.1.9")", true},
                            {R"("NewVersion":"1.2.0")", false},
                            {R"("NewVersion":"1.3.0-RC","CurrentBuildVersion":"1.3.0-rc")", false},
                            {R"("NewVersion":"1.3.0","ExcludedVersions":["1.2.0"])", false},
                            {R"("NewVersion":"1.3.0","EligibleCountry":["Nowhere"])", false},
                            {R"("NewVersion":"1.3.0","IsSDKEnable":false)", false},
                            {R"("NewVersion":"1.3.0","AppStoreUrlAndroid":"file:///bin/sh")", false}}) {
        Json variables = Json::Object();
        // The configuration is JSON stored as text inside a variable. A case's own fields come
        // after the common ones and may repeat a key, so the test relies on the last value
        // winning.
        variables.Set("forceUpdateConfig", "{" + std::string(offer) + "," + one.more + "}");
        server.Answer(R"({"gameVariables":)" + variables.Write() + "}");
        ASSERT_TRUE(InitializeGameBalancing());
        EXPECT_EQ(QVGameUpdateManager::CheckForGameUpdate().IsVersionChanged, one.isOffered) << one.more;
    }
    // The last case is still in force here, and its store address is a local path, which must not
    // be opened.
    QVGameUpdateManager::OpenAppStore();
    EXPECT_EQ(Browser::LastAddress(), "") << "no program of this machine is started";
}

TEST(QVGameUpdateManager, ThePackagedOfferFetchesItsTextsOnce)
{
    StandInServer server;
    // The ETag gives the game a way to see that its copy of the texts is still current.
    server.On("/texts", StandInReply{.body = "Key,English\nTITLE,New\n", .headers = {{"ETag", "\"v1\""}}});
    TemporaryFolder package;
    ASSERT_TRUE(Files::Write(package / "force_update_data.json",
                             R"({"IsSDKEnable":true,"NewVersion":"9","AppStoreUrlAndroid":"https://store.test/",
                                 "LocalizationFileUrl":")" +
                                 server.Url("/texts") + R"("})"));
    Resources::AddRoot(package.Path());
    StartServices("");
    // The second run finds the texts of the first and must offer the same translation without
    // loading them again.
    for (int run = 0; run < 2; ++run) {
        std::optional<GameUpdateConfigData> offer;
        QVGameUpdateManager::CheckForGameUpdate([&](const GameUpdateConfigData& config) { offer = config; });
        ASSERT_TRUE(RunFramesUntil([&] { return offer.has_value(); }));
        EXPECT_TRUE(offer->IsVersionChanged);
        EXPECT_EQ(offer->GetLocalizedValueForKey("TITLE", "-"), "New");
    }
    auto requests = server.Requests("/texts");
    // Only GET requests are counted, so asking by another method whether the texts have changed is
    // allowed.
    EXPECT_EQ(std::count_if(requests.begin(), requests.end(), [](const auto& one) { return one.method == "GET"; }), 1);
    QVGameUpdateManager::OpenAppStore();
    EXPECT_EQ(Browser::LastAddress(), "https://store.test/");
}

TEST(QVGameUpdateManager, ASkippedVersionIsNotOfferedAgain)
{
    Services::Start();
    GameUpdateConfigData config;
    config.IsSDKEnable = true;
    config.NewVersion = "9.0";
    config.AppStoreUrlAndroid = "https://store.test/game";
    EXPECT_TRUE(config.CheckForVersionChanged());
    // What is remembered is the version's text and not a mere yes, as the last line shows.
    config.SetSkipUpdateValue(true);
    EXPECT_FALSE(config.CheckForVersionChanged());
    EXPECT_EQ(QVGameUpdateManager::GetSkipUpdateState(), "9.0");
}

TEST(GameUpdateConfigData, SpeaksThePlayersLanguageOrEnglish)
{
    GameUpdateConfigData config;
    // The columns are found by their headings, since English comes third here. The quoted German
    // text has a comma that must not shift the columns.
    config.ReadLocalization("Key,German,English\r\nTITLE,\"Neu, jetzt\",New\r\nONLY_GERMAN,Hallo\r\n");
    EXPECT_EQ(config.GetLocalizedValueForKey("TITLE", "-"), "New");
    // This row ends before the English column. The caller's default is returned then, not the
    // German text.
    EXPECT_EQ(config.GetLocalizedValueForKey("ONLY_GERMAN", "-"), "-");
    EXPECT_EQ(config.GetLocalizedValueForKey("MISSING", "-"), "-");
}
