/*
 * Plays a day and a half of country requests against a local server that answers in headers. Ask
 * turns the helper's callback into a return value by running frames until it has come. The order
 * of the steps matters: a remembered answer is shared between helper objects, so the ones that
 * must fail come before the one that succeeds.
 */
#include "services/platform/QVGeoLocationHelper.h"
#include "engine/data/DateTime.h"
#include "support/Frames.h"
#include "support/servers/StandInServer.h"

#include <gtest/gtest.h>

/// Returns the country's name, or "nothing".
static std::string Ask(QVGeoLocationHelper& helper)
{
    std::string name;
    helper.UpdateGeoLocation([&](const auto& info) { name = info ? info->CountryName : "nothing"; });
    // The answer has to come in a later frame, not inside the call, even for a helper without
    // addresses.
    EXPECT_EQ(name, "");
    EXPECT_TRUE(RunFramesUntil([&] { return !name.empty(); }));
    return name;
}

TEST(QVGeoLocationHelper, AsksOnceADayAndKeepsTheLastAnswer)
{
    StandInServer server;
    WebHeaders austria{{"country_code", "AT"}, {"country_name", "Austria"}};
    server.On("/half", {.headers = {{"country_code", "AT"}}});
    server.On("/refused", {.status = 403, .headers = austria});
    server.On("/mute", {.headers = austria, .delaySeconds = 60.0});
    server.On("/good", {.headers = austria});

    QVGeoLocationHelper nobody("", "");
    EXPECT_EQ(Ask(nobody), "nothing");
    QVGeoLocationHelper failing(server.Url("/refused"), server.Url("/mute"), 0.1f);
    EXPECT_EQ(Ask(failing), "nothing");
    EXPECT_TRUE(QVGeoLocationHelper::CanRequestForUserLocation()) << "nobody has told yet";

    // The first address gives a code but no name, so the helper has to go on to the second.
    QVGeoLocationHelper helper(server.Url("/half"), server.Url("/good"));
    int answers = 0;
    for (int i = 0; i < 2; ++i) helper.UpdateGeoLocation([&](const auto&) { ++answers; });
    EXPECT_EQ(Ask(helper), "Austria");
    EXPECT_EQ(answers, 2);
    EXPECT_EQ(Ask(helper), "Austria");
    EXPECT_EQ(server.Requests("/good").size(), 1u) << "all of today's share one request";

    QVGeoLocationHelper nextRun("", "");
    EXPECT_EQ(Ask(nextRun), "Austria");
    DateTime tomorrow = DateTime::UtcNow() + TimeSpan::FromHours(24);
    // The clock is static and would stay at tomorrow for later tests, hence the call at the end.
    DateTime::SetClock([=] { return tomorrow; });
    EXPECT_EQ(Ask(failing), "nothing");
    EXPECT_EQ(Ask(helper), "Austria");
    EXPECT_EQ(server.Requests("/good").size(), 2u);
    DateTime::SetClock({});
}
