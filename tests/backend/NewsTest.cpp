// News and reports of what other players have won, as the game exchanges them with its servers.
#include "services/liveops/NewsFeedManager.h"

#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "server/GameServers.h"
#include "services/Services.h"
#include "services/liveops/QVTickerSystem.h"
#include "services/liveops/ReedemRewardAPI.h"
#include "services/logging/Complaints.h"
#include "services/platform/DeviceInfoManager.h"
#include "services/utilities/ProjectManager.h"
#include "services/utilities/ServiceSettings.h"
#include "services/utilities/Util.h"
#include "support/Frames.h"
#include "support/servers/ServerCalls.h"

#include <gmock/gmock.h>

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

// Joins the game's services to a server of the test's own that reads its files from a temporary
// folder. The tests write files there and look at what the game makes of them. The player's
// language is German, so German texts are preferred where there are some.
struct News : testing::Test
{
    News() : server({.folder = folder.Path()})
    {
        // Set before the services start, so that whatever they ask for while starting goes to the
        // test's server.
        ServiceSettings::backendInstead = server.Url("");
        Services::Start();
        ProjectManager::GetInstance().newsFeedPluginUrl = server.Url("/news");
        ProjectManager::GetInstance().tickerSystemUrl = server.Url("/ticker/");
        DeviceInfoManager::language = "German";
    }
    void Write(const std::string& name, const std::string& text) const
    {
        ASSERT_TRUE(Files::Write(folder.Path() + "/news/" + name + ".json", text));
    }
    /// Asks for the news and returns their texts in order.
    std::vector<std::string> Ask()
    {
        // Stays empty until the answer comes, which tells an empty list of news from no answer at
        // all.
        std::optional<std::vector<std::string>> words;
        NewsFeedManager::GetUpdatedNewsFeedList([&](const NewsFeedManager::List& list) {
            words.emplace();
            // The text is inside the JSON of `callOfAction`; where that can't be parsed, an empty
            // text stands in the list.
            for (const NewsFeedManager::NewsFeed& each : list)
                words->push_back(Json::Parse(each.callOfAction).ValueOr(Json())["text"].Text());
            // Kept for tests that look at more than the texts, such as the pictures.
            shown = list;
        });
        EXPECT_TRUE(RunFramesUntil([&] { return words.has_value(); }));
        return words.value_or(std::vector<std::string>());
    }
    // Expects the callback to run before GetTickerMessage() returns. "no answer" shows that it
    // didn't, whereas an empty text means that there is no message at present.
    std::string NextMessage()
    {
        std::optional<std::string> next;
        QVTickerSystem::GetTickerMessage([&](const std::string& text) { next = text; });
        return next.value_or("no answer");
    }

    // Must be declared before `server`, which is constructed with the folder's path.
    TemporaryFolder folder;
    BackendServer server;
    NewsFeedManager::List shown;
};

TEST_F(News, FollowTheServersFiles)
{
    // The steps of this test build on each other: what is hidden, changed or deleted in one is
    // still so in the next. "{0}" is the place of the German text, which is replaced to make new
    // versions of the news.
    const std::string ring = R"({"feedId": 7, "category": "OFFER", "text": "Ring", "German": {"text": "{0}"}})";
    Write("A", Text::Replace(ring, "{0}", "Der Ring"));
    Write(
        "B",
        R"({"feedId": 9, "category": "OFFER", "text": "Only in English", "picture": "http://example.invalid/a.png"})");
    // A file that can't be parsed is left out and doesn't keep the others from being shown.
    Write("Broken", "{");
    EXPECT_THAT(Ask(), ElementsAre("Der Ring", "Only in English"));
    EXPECT_EQ(shown[1].urlBanner, "") << "pictures come over safe connections";
    // Ask() won't do here, since it waits for the answer, and the flag has to be set between the
    // request and its answer.
    bool hasAnswered = false;
    NewsFeedManager::GetUpdatedNewsFeedList([&](const auto&) { hasAnswered = true; });
    NewsFeedManager::SetCanShowFlag(9, false); // the player closes the news before the servers answer
    ASSERT_TRUE(RunFramesUntil([&] { return hasAnswered; }));
    EXPECT_THAT(Ask(), ElementsAre("Der Ring")) << "the server sends again only what has changed";
    Write("A", Text::Replace(ring, "{0}", "Neu"));
    // The news with id 9 stays hidden, although the list has been fetched again since the player
    // closed it.
    EXPECT_THAT(Ask(), ElementsAre("Neu"));
    Files::Delete(folder.Path() + "/news/A.json");
    EXPECT_THAT(Ask(), ElementsAre());
    // A request that fails leads to an empty list, not to a missing answer. The file changes
    // meanwhile, which the game notices once the address is right again.
    ProjectManager::GetInstance().newsFeedPluginUrl = server.Url("/nowhere");
    Write("B", R"({"feedId": 9, "category": "OFFER", "text": "Later"})");
    EXPECT_THAT(Ask(), ElementsAre());
    ProjectManager::GetInstance().newsFeedPluginUrl = server.Url("/news");
    EXPECT_THAT(Ask(), ElementsAre("Later")) << "a newer version shows again";
}

TEST_F(News, SpeakEnglishToThoseWhoseLanguageTheyLack)
{
    // There is neither a German text nor one outside the language blocks, so the English one is
    // taken, not the Arabic one.
    Write("A", R"({"category": "EVENTS", "English": {"text": "Ring"}, "Arabic": {"text": "حلبة"}})");
    EXPECT_THAT(Ask(), ElementsAre("Ring"));
}

/// News that make no sense must be reported to the servers' operator, since games leave them out silently.
TEST_F(News, ThatMakeNoSenseAreTold)
{
    Complaints complaints;
    // "EVENT" isn't one of the known categories, unlike "EVENTS", so it is reported as if there
    // were none.
    Write("A", R"({"category": "EVENT"})");
    Write("B", R"({"category": "EVENTS", "navigate": "STOR"})");
    Write("C", R"({"category": "EVENTS", "navigate": "STORE", "picture": "/pictures/Ring.png"})");
    // The counterpart of F: `xp_max` without `xp_min` is fine and must not be reported.
    Write("D", R"({"category": "FEATURE", "navigate": "STORE", "xp_max": 10})");
    // mistake: an end without a beginning
    Write("E", R"({"category": "EVENTS", "endTime": 1798286400})");
    // without `xp_max`, which counts as 0, no player would ever see the news
    Write("F", R"({"category": "EVENTS", "xp_min": 5})");
    // The name of the language has to begin with a capital: "english" is reported because its text
    // isn't found under "English".
    Write("G", R"({"category": "EVENTS", "english": {"text": "Ring"}, "picture": "/pictures/Photo.jpg"})");
    // Has a text but no picture, and is reported as never shown.
    Write("H", R"({"category": "EVENTS", "English": {"text": "Ring"}})");
    // The picture exists, but its path lacks "/pictures/".
    Write("I", R"({"category": "EVENTS", "English": {"text": "Ring"}, "picture": "Photo.jpg"})");
    // The times are dates in words instead of numbers of seconds.
    Write("J", R"({"category": "FEATURE", "startTime": "2027-01-02", "endTime": "2027-01-04"})");
    // Both pictures exist in the folder, but the server hands out the jpg and refuses the gif, so
    // the news with the gif is reported just like news whose picture is missing.
    for (const char* type : {"jpg", "gif"}) {
        const std::string picture = "/pictures/Photo." + std::string(type);
        ASSERT_TRUE(Files::Write(folder.Path() + picture, "drawn"));
        Write(type, R"({"category": "EVENTS", "picture": ")" + picture + "\"}");
        EXPECT_EQ(server.GameServers::Answer({.method = "GET", .path = picture}).status,
                  type == std::string("jpg") ? 200 : 404);
    }
    // "%00" stands for a zero byte, at which C's file functions stop reading a name. The path ends
    // in ".jpg" but could open the gif, so it must be refused.
    EXPECT_EQ(server.GameServers::Answer({.method = "GET", .path = "/pictures/Photo.gif%00.jpg"}).status, 404);
    // The server looks at the files when it is asked for news; the answer itself doesn't matter
    // here.
    Ask();
    EXPECT_THAT(complaints.Heard(),
                AllOf(HasSubstr("A.json has no \"category\""), HasSubstr("B.json leads to \"STOR\""),
                      HasSubstr("C.json shows /pictures/Ring.png"), HasSubstr("gif.json shows"),
                      HasSubstr("E.json has \"endTime\" without \"startTime\""), HasSubstr("F.json has \"xp_min\""),
                      HasSubstr("G.json has no \"text\" in \"English\""), HasSubstr("H.json is never shown"),
                      HasSubstr("I.json shows Photo.jpg, in place of"),
                      HasSubstr("J.json has \"startTime\" that isn't"), Not(HasSubstr("D.json")),
                      Not(HasSubstr("jpg.json"))));
}

/// News contain times in seconds, messages in milliseconds. If an author confuses them, the server reports it: a
/// present for next week would come at once.
TEST_F(News, AndMessagesWithSlipsAreTold)
{
    Complaints complaints;
    // Both times are a thousand times too large for seconds.
    Write("A", R"({"category": "EVENTS", "startTime": 1798286400000, "endTime": 1798372800000})");
    Ask();
    // The beginning of a message, to which each file adds its own time. B and C name the same
    // moment, B in seconds and C in milliseconds, so only B is wrong. D's time of 0 isn't
    // complained about, but its misspelt picture is.
    const std::string present = R"({"rwd_name": "Hello", "rwd_data": "NO,NO,,,", "create_ts": )";
    ASSERT_TRUE(Files::Write(folder.Path() + "/inbox/B.json", present + "1798286400}"));
    ASSERT_TRUE(Files::Write(folder.Path() + "/inbox/C.json", present + "1798286400000}"));
    ASSERT_TRUE(Files::Write(folder.Path() + "/inbox/D.json", present + R"(0, "rwd_img_url": "/pictures/Rign.png"})"));
    (void)server.GameServers::Answer({.method = "POST", .path = "/inbox", .body = "{}"});
    EXPECT_THAT(complaints.Heard(), AllOf(HasSubstr("A.json has \"startTime\" in milliseconds"),
                                          HasSubstr("B.json has \"create_ts\" in seconds"),
                                          HasSubstr("D.json shows /pictures/Rign.png"), Not(HasSubstr("C.json"))));
}

/// Each player hears the others' news once, and nobody can send news in another player's name.
TEST_F(News, GoFromPlayerToPlayer)
{
    const std::string own = DeviceInfoManager::GetDeviceUniqueIdentifier();
    // Sends a message as the game would and returns the server's unpacked answer, or nothing if it
    // can't be unpacked. The JSON is nested as text: the words are a string within the message,
    // the message is a string within the form, and the form is compressed.
    const auto say = [&](const std::string& device, const char* name) {
        const Json words = Json::Members{
            {"PlayerName", name}, {"GachaType", "DAILY"}, {"eCharacterNames", "Oak"}, {"eRarity", "STAR_3"}};
        const Json sent = Json::Members{{"timeStamp", "1"}, {"data", words.Write()}};
        const Json form = Json::Members{{"deviceId", device}, {"data", Json::Items{sent.Write()}}};
        const std::string packed = Util::CompressToString(form.Write()).value_or("");
        return Util::DecompressToString(
            WebRequest::Post(server.Url("/ticker/sendMsg"), packed, "text/plain").SendAndWait().body);
    };
    server.AddPlayer({.attributes = Json::Members{{"username", "kim"}, {"name", "Kim"}, {"device_id", own}}});
    server.AddPlayer({.attributes = Json::Members{{"username", "lee"}, {"name", "Lee"}, {"device_id", "his"}}});
    // No player has this device, so the message is refused even though there is a player called
    // Lee.
    EXPECT_THAT(say("nobody's", "Lee"), testing::Optional(HasSubstr("error")));
    EXPECT_THAT(say(own, "Kim"), testing::Optional(HasSubstr("ok")));
    // Accepted, but the server puts the player's real name in place of the invented one, as the
    // message heard below shows.
    EXPECT_THAT(say("his", "The Champion"), testing::Optional(HasSubstr("ok")));
    std::string heard;
    // Kim's message was sent first, yet Lee's is the first one heard: players aren't told their
    // own news.
    EXPECT_TRUE(RunFramesUntil([&] { return !(heard = NextMessage()).empty(); }));
    EXPECT_THAT(heard, HasSubstr(R"("PlayerName":"Lee")"));
    server.AddPlayer({.attributes = Json::Members{{"username", "max"}, {"name", "Max"}, {"device_id", "his"}}});
    // Two players now have this device. The name given belongs to one of them, so it is kept.
    EXPECT_THAT(say("his", "Max"), testing::Optional(HasSubstr("ok")));
    EXPECT_TRUE(RunFramesUntil([&] { return !(heard = NextMessage()).empty(); }));
    EXPECT_THAT(heard, HasSubstr(R"("PlayerName":"Max")")) << "they share a device";
    // Counted before the refresh, so that the wait below ends with a new request and not with an
    // earlier one.
    const size_t asked = server.Requests("/ticker/getMsg").size();
    QVTickerSystem::RefreshTickerMessagesFromServer();
    EXPECT_TRUE(RunFramesUntil([&] { return server.Requests("/ticker/getMsg").size() > asked; }));
    // The server has received the request by now, but the game may still have to handle the
    // answer; these frames give it time to do so.
    for (int i = 0; i < 50; ++i) Loop::Frame(0.001f);
    EXPECT_EQ(NextMessage(), "") << "the servers send the message again, but the player knows it already";
}

/// A report names only the device. If several players share that device, the server adds all of their names.
TEST(Reports, NameAllWhoPlayThere)
{
    std::string named;
    BackendServer server({.hearsReport = [&](const Json& event) { named = event["Player"].Text(); }});
    // Three players on one device, two of them called Kim, and one whose name contains the "/"
    // that separates names in the report.
    for (const auto& [userName, name] : {std::pair("Kim", "Kim"), {"42", "Lee/Kim Wu"}, {"Eve", "Kim"}})
        server.AddPlayer({.attributes = Json::Members{{"username", userName}, {"name", name}, {"device_id", "sofa"}}});
    // An event lies within a session, the session within the data of a device, and that data is
    // written as text into the "qva" entry of a batch.
    const Json session = Json::Members{{"Events", Json::Items{Json::Members{{"EventID", "at the sofa"}}}}};
    // "Sofa" must find the players of "sofa", so case doesn't matter for devices.
    const Json data = Json::Members{{"DeviceID", "Sofa"}, {"Sessions", Json::Items{session}}};
    const Json batch = Json::Members{{"__logs__", Json::Items{Json::Members{{"qva", data.Write()}}}}};
    WebRequest::Post(server.Url("/analytics/events"), batch.Write(), "application/json").SendAndWait();
    // A name that equals the user name stands alone; otherwise the user name follows in brackets,
    // which tells Eve's "Kim" from the real one. "/" and spaces within a name become "-", so
    // "Lee/Kim Wu" can't pass for two players.
    EXPECT_EQ(named, "Kim/Lee-Kim-Wu(42)/Kim(Eve)") << "nobody can report something in Kim's name";
}

/// A code can be redeemed again until the game has paid its reward, and then never again on any of the player's
/// devices.
TEST_F(News, CodesPayOnce)
{
    using ReedemRewardAPI::Error;
    // The file's name is the code in capitals. "Welcome" finds it too, so the server ignores case.
    ASSERT_TRUE(Files::Write(folder.Path() + "/codes/WELCOME.json", R"({"developerData": "20 gold, ok?"})"));
    // Runs frames until the answer to a code has come. Without an answer the test fails and gets
    // an empty reward.
    const auto redeem = [](const char* code) {
        std::optional<ReedemRewardAPI::ReedemRewardData> reward;
        ReedemRewardAPI::Reedem(code, [&](const auto& got) { reward = got; });
        EXPECT_TRUE(RunFramesUntil([&] { return reward.has_value(); }));
        return reward.value_or(ReedemRewardAPI::ReedemRewardData());
    };
    // There is no file for this code, which gives another error than a device without a player
    // does in the next line.
    EXPECT_EQ(redeem("ok").errorCode, Error::E002);
    EXPECT_EQ(redeem("Welcome").errorCode, Error::E001) << "any device may say that it's a new one";
    const std::string own = DeviceInfoManager::GetDeviceUniqueIdentifier();
    for (const char* stranger : {"ann", "wu"}) // they say that it is theirs
        server.AddPlayer({.attributes = Json::Members{{"username", stranger}, {"device_id", own}}, .isSignedIn = true});
    server.AddPlayer({.attributes = Json::Members{{"username", "kim"}, {"device_id", own}}});
    // Asking twice gives the reward twice, because the game hasn't yet said that it was collected.
    for (int i = 0; i < 2; ++i) EXPECT_EQ(redeem("Welcome").developerData, "20 gold, ok?");
    ReedemRewardAPI::SetCollected("Welcome");
    EXPECT_EQ(redeem("Welcome").errorCode, Error::E003) << "the device knows it";
    // In another spelling the device doesn't know the code yet and asks the server. That may not
    // have heard of the collection yet and would still answer with the reward, so the code is
    // tried until the answer changes.
    EXPECT_TRUE(RunFramesUntil([&] { return redeem("WELCOME").errorCode == Error::E003; })) << "and so does the server";
    // The server's refusal is remembered on the device for this spelling too, so the number of
    // requests must stay the same.
    const size_t asked = server.Requests("/qvgamesapi/redeemReward").size();
    EXPECT_EQ(redeem("WELCOME").errorCode, Error::E003);
    EXPECT_EQ(server.Requests("/qvgamesapi/redeemReward").size(), asked) << "which isn't asked again";
}
