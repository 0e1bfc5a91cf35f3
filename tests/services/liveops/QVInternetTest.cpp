/*
 * Checks how the game learns whether it is online and what time it is. Both come from the same
 * kind of question to a server: an answer proves the connection, and a date in it sets the clock.
 * The servers here speak HTTP or the time protocol over UDP, and are named by the settings or by a
 * delivered config file. Where a test sets them beforehand, it does so before StartServices.
 */
#include "engine/data/DateTime.h"
#include "engine/net/UdpSocket.h"
#include "engine/scene/Time.h"
#include "services/liveops/QVInternetConnection.h"
#include "services/liveops/QVTimer.h"
#include "services/utilities/ServiceSettings.h"
#include "support/DataFiles.h"
#include "support/servers/RemoteDataServer.h"

TEST(QVInternet, IsThereWhereNoServerCouldTellOtherwise)
{
    StartServices({});
    QVInternetConnection::StartInternetMonitoring();
    Loop::Frame(0.1f);
    EXPECT_TRUE(QVInternetConnection::IsInternetConnected());
    // Starts at -1 because 0 is what the callback gets when no server could be asked. The clock
    // then follows the device's own time.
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
    // A 502 counts as no connection, a 204 as a connection even without a date, and the last
    // answer also sets the clock.
    server.On("/date.txt", {.status = 502});
    StartServices({});
    QVInternetConnection::StartInternetMonitoring();
    EXPECT_TRUE(RunFramesUntil([] { return !QVInternetConnection::IsInternetConnected(); }));
    server.On("/date.txt", {.status = 204});
    EXPECT_TRUE(RunFramesUntil(QVInternetConnection::IsInternetConnected)) << "it has answered, if without a date";
    server.On("/date.txt", {.headers = {{"Date", "Fri, 01 Jan 2027 12:00:00 GMT"}}});
    // Noon of 1 January 2027 in UTC, as in the header above. The clock runs on after the answer,
    // hence the five seconds of tolerance.
    const auto isServersTime = [] { return std::abs(QVTimer::CurrentMilliSeconds() - 1'798'804'800'000) < 5000; };
    EXPECT_TRUE(RunFramesUntil(isServersTime));
    EXPECT_TRUE(QVInternetConnection::IsInternetConnected());
}

TEST(QVInternet, AsksServersThatItIsToldOfLater)
{
    StandInServer server;
    server.On("/date.txt", {.status = 502});
    StartServices({});
    QVInternetConnection::StartInternetMonitoring();
    // Without a server to ask, the connection is taken to be there. It is lost once the file names
    // one that answers with 502.
    EXPECT_TRUE(QVInternetConnection::IsInternetConnected());
    const std::string file = "qv_internet_check_config.json";
    DataFiles files;
    files.Deliver(file, R"({"timeServersList":[")" + server.Url("/date.txt") + R"("]})");
    // Raised by hand, as the file was put in place without a download.
    GameBalancingPlugin::OnFileDownloadComplete.Raise(file);
    EXPECT_TRUE(RunFramesUntil([] { return !QVInternetConnection::IsInternetConnected(); }));
}

TEST(QVInternet, HearsTimeServersToo)
{
    // The time protocol counts seconds from 1900, Unix time from 1970. Their sum, 4007750400,
    // still fits into 32 bits.
    constexpr uint32_t secondsUntil1970 = 2'208'988'800, newYear2027 = 1'798'761'600;
    UdpSocket server;
    // Port 0 lets the system choose a free one, which the config below then names.
    ASSERT_TRUE(server.Open({"127.0.0.1", 0}));
    DataFiles files;
    files.Deliver("qv_internet_check_config.json", R"({"timeoutInMillis":5000,"timeServersList":["127.0.0.1:)" +
                                                       std::to_string(server.LocalAddress().port) + R"("]})");
    StartServices({});
    int64_t told = -1;
    QVTimer::RefreshCurrentTimeFromServer([&](int64_t millis) { told = millis; });
    EXPECT_TRUE(RunFramesUntil([&] {
        // The server is polled between frames, so the test needs no thread for it.
        if (std::optional<Datagram> question = server.Receive()) {
            std::string answer(48, '\0');
            // Bytes 40 to 43 hold the seconds, highest byte first, and bytes 44 to 47 the
            // fraction. The client must therefore arrive at 1798761600500 milliseconds.
            for (int i = 0; i < 4; ++i)
                answer[40 + i] = static_cast<char>((secondsUntil1970 + newYear2027) >> (24 - 8 * i));
            answer[44] = '\x80'; // adds half a second to the server's time
            EXPECT_TRUE(server.Send(question->from, answer));
        }
        return told >= 0;
    }));
    EXPECT_EQ(told, newYear2027 * int64_t{1000} + 500);
}

TEST(QVInternet, TakesNoTimeFromBeforeTheDeviceSlept)
{
    // Static because the clock below is a lambda without captures.
    static std::atomic<double> slept = 0.0; // seconds for which the device has slept
    Time::SetClock([] { return Time::RealSinceBoot() + slept; });
    StandInServer server;
    ServiceSettings::backendInstead = server.Url("");
    server.On("/date.txt", [](const StandInRequest&) {
        // The device falls asleep before the answer arrives, and wakes up in the morning.
        const bool isMorning = slept.exchange(8.0 * 3600.0) > 0.0;
        return StandInReply{
            .headers = {{"Date", isMorning ? "Fri, 01 Jan 2027 08:00:00 GMT" : "Fri, 01 Jan 2027 00:00:00 GMT"}}};
    });
    StartServices({});
    int64_t told = 0;
    QVTimer::RefreshCurrentTimeFromServer([&](int64_t millis) { told = millis; });
    EXPECT_TRUE(RunFramesUntil([&] { return told > 0; }));
    // This is 08:00. The first answer, with 00:00, took eight hours by the device's clock and must
    // be thrown away, so the server is asked a second time.
    EXPECT_EQ(told, 1'798'790'400'000);
}
