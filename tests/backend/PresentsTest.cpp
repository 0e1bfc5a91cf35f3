// The operator's presents in players' inboxes, however many there are.
#include "engine/data/TemporaryFolder.h"
#include "server/GameServers.h"
#include "server/WorkTime.h"
#include "services/logging/Complaints.h"
#include "services/utilities/CryptoUtil.h"
#include "support/ClockAhead.h"

#include <algorithm>
#include <fstream>
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Puts presents as files into the servers' inbox folder and reads what players get from there. Put
// writes a file, Ask sends a player's request, and InboxOf decrypts the reply and lists the names
// of the presents in their order. Nobody tells the servers about a change, so they have to notice
// new, altered and removed files between two requests.
class Presents : public testing::Test
{
protected:
    void SetUp() override
    {
        std::filesystem::create_directories(folder / "inbox");
        // Two players are shown as Max, to make that name ambiguous. The device id equals the user
        // name, so Ask can use the same text for both.
        for (const auto& [name, shown] : {std::pair("Zoe", "Zoe"), {"Ben", "Ben"}, {"Max_1", "Max"}, {"Max_2", "Max"}})
            servers.AddPlayer({.attributes = Json::Members{{"username", name}, {"name", shown}, {"device_id", name}}});
    }

    /// Writes a present into its file, without replacing that, as many editors do.
    void Put(const std::string& name, const std::string& whom = {})
    {
        // An empty "for" makes the present one for everybody.
        const Json present = Json::Members{{"rwd_name", name}, {"rwd_data", "NO,NO,,,"}, {"for", whom}};
        // The stream is a temporary that closes at the end of the statement, so the file is
        // complete before the next request.
        std::ofstream(folder / ("inbox/" + name + ".json")) << present.Write();
    }

    HttpReply Ask(const std::string& who)
    {
        const Json asked = Json::Members{{"player", servers.Player(who)["vantorix_id"]}};
        return servers.Answer(
            {.method = "POST", .path = "/inbox", .headers = {{"Device-Key", who}}, .body = asked.Write()});
    }
    std::vector<std::string> InboxOf(const std::string& who)
    {
        // A reply that can't be decrypted or parsed ends as an empty list, which looks the same as
        // an empty inbox.
        const std::string reply = CryptoUtil::DecryptData(Ask(who).body).value_or("");
        const Json told = Json::Parse(reply).ValueOr({});
        std::vector<std::string> names;
        for (const Json& message : told["rewardResponseList"].AllItems()) names.push_back(message["rwd_name"].Text());
        return names;
    }

    // Declared before the servers, so that it is made before them and removed only after they are
    // gone.
    TemporaryFolder folder;
    GameServers servers{{.folder = folder.Path()}};
};

}

TEST_F(Presents, ReachThoseForWhomTheyAre)
{
    Complaints complaints;
    Put("All");
    // Written in small letters, yet it must reach Ben.
    Put("ForBen", "ben");
    Put("ForMax", "Max");
    Put("ForZoe", "Zoe");
    EXPECT_THAT(InboxOf("Zoe"), ElementsAre("All", "ForZoe"));
    EXPECT_THAT(InboxOf("Ben"), ElementsAre("All", "ForBen"));
    EXPECT_THAT(InboxOf("Max_1"), ElementsAre("All")) << "two are called Max, and nobody knows who is meant";
    EXPECT_THAT(complaints.Heard(), HasSubstr("ForMax.json reaches nobody: several players are called \"Max\""));
    std::filesystem::remove(folder / "inbox/ForZoe.json");
    EXPECT_THAT(InboxOf("Zoe"), ElementsAre("All")) << "it was withdrawn";
}

/// Kim has a number as user name, as players have who signed in first. So her name is free once she is gone.
TEST_F(Presents, StayTheirsForWhomTheyWereWhoeverIsCalledSoLater)
{
    int hours = 0;
    SetClockAhead([&] { return hours * 3600.0; });
    const auto add = [&](const char* userName) {
        servers.AddPlayer({.attributes = Json::Members{{"username", userName}, {"name", "Kim"}}});
    };
    add("4711");
    Put("Sorry", "Kim");
    EXPECT_THAT(InboxOf("4711"), ElementsAre("Sorry"));
    // Two hours on, the present must still be there for the same account.
    hours = 2;
    EXPECT_THAT(InboxOf("4711"), ElementsAre("Sorry"));
    ASSERT_TRUE(servers.Forget("Kim"));
    // The newcomer has the name for which "Sorry" was written, but that present was already the
    // forgotten player's.
    add("Kim");
    EXPECT_THAT(InboxOf("Kim"), IsEmpty());
    Put("Welcome", "Kim");
    EXPECT_THAT(InboxOf("Kim"), ElementsAre("Welcome"));
}

/// The folder's own time doesn't change when somebody writes to an old file.
TEST_F(Presents, ReachTheRightOneAfterACorrection)
{
    constexpr int others = 30;
    for (int i = 0; i < others; ++i) Put("Other" + std::to_string(i), "Max_1");
    Put("Sorry", "Zeo");
    // Makes the servers read the file with the wrong name before it is corrected.
    EXPECT_THAT(InboxOf("Zoe"), IsEmpty());
    // "Zeo" and "Zoe" are equally long, so even the file's size stays the same. Only its contents
    // and its own time can give the change away.
    Put("Sorry", "Zoe");
    std::vector<std::string> found;
    // The correction needn't show at once, but at the latest after as many requests as there are
    // other presents.
    for (int asked = 0; asked < others && found.empty(); ++asked) found = InboxOf("Zoe");
    EXPECT_THAT(found, ElementsAre("Sorry"));
}

TEST_F(Presents, CostNothingHoweverManyThereAre)
{
    const auto secondsWith = [&](int presents) {
        // None of them is for Zoe, so her reply stays the same and only the search for her
        // presents can take longer.
        for (int i = 0; i < presents; ++i) Put("Present" + std::to_string(i), i % 2 == 0 ? "Ben" : "Max_2");
        std::vector<double> times;
        for (int asked = 0; asked < 50; ++asked) {
            const double begun = Servers::WorkTime();
            Ask("Zoe");
            times.push_back(Servers::WorkTime() - begun);
        }
        std::ranges::sort(times);
        // The median leaves out single slow requests, such as the first one after a thousand files
        // have appeared.
        return times[times.size() / 2];
    };
    const double few = secondsWith(1), many = secondsWith(1000);
    EXPECT_LT(many, 4.0 * few) << "reading all their files takes a hundred times as long";
}
