#include "engine/data/DateTime.h"
#include "services/liveops/QVInternetConnection.h"
#include "services/liveops/QVTimer.h"
#include "services/utilities/ServiceSettings.h"
#include "support/servers/RemoteDataServer.h"

TEST(QVInternet, IsThereWhereNoServerCouldTellOtherwise)
{
    StartServices({});
    QVInternetConnection::StartInternetMonitoring();
    Loop::Frame(0.1f);
    EXPECT_TRUE(QVInternetConnection::IsInternetConnected());
    int64_t told = -1;
    QVTimer::RefreshCurrentTimeFromServer([&](int64_t millis) { told = millis; });
    EXPECT_TRUE(RunFramesUntil([&] { return told == 0; }));
    EXPECT_NEAR(static_cast<double>(QVTimer::CurrentMilliSeconds()),
                static_cast<double>(DateTime::UtcNow().UnixMilliseconds()), 1000.0);
}

TEST(QVInternet, ComesWithTheServersTime)
{
    StandInServer server;
    ServiceSettings::backendInstead = server.Url("");
    server.On("/date.txt", {.status = 502});
    StartServices({});
    QVInternetConnection::StartInternetMonitoring();
    EXPECT_TRUE(RunFramesUntil([] { return !QVInternetConnection::IsInternetConnected(); }));
    server.On("/date.txt", {.headers = {{"Date", "Fri, 01 Jan 2027 12:00:00 GMT"}}});
    EXPECT_TRUE(RunFramesUntil(QVInternetConnection::IsInternetConnected));
    EXPECT_NEAR(static_cast<double>(QVTimer::CurrentMilliSeconds()), 1'798'804'800'000.0, 5000.0);
}
