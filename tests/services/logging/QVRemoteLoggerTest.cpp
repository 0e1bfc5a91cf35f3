#include "services/logging/QVRemoteLogger.h"
#include "engine/data/Json.h"
#include "engine/scene/Loop.h"
#include "services/logging/Logger.h"
#include "services/platform/Device.h"
#include "support/Frames.h"
#include "support/servers/StandInServer.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

/// The log lines in one request.
static std::vector<Json> LinesOf(const StandInRequest& request)
{
    Json body = *Json::Parse(request.body);
    std::vector<Json> lines;
    // The second element of a value is the log line as JSON inside a string, so it is parsed once
    // more.
    for (const Json& value : body["streams"][0]["values"].AllItems()) lines.push_back(*Json::Parse(value[1].Text()));
    return lines;
}

TEST(QVRemoteLogger, SendsTheNewestLinesInBatchesWithoutSecrets)
{
    StandInServer server;
    server.On("/push", {.status = 204});
    QVRemoteLogger::Start({.pushUrl = server.Url("/push"),
                           .tenantId = "kx",
                           .user = "me",
                           .password = "secret",
                           .batchSize = 50,
                           .flushIntervalSeconds = 0.05f,
                           .maxQueueSize = 120});
    Logger::LogWarning("too old");
    Logger::LogEssential("for " + Device::UniqueId());
    Logger::Log("Authorization: Bearer abc");
    // With the warning and the line about the device these are 121 lines for a queue of 120, so
    // the oldest, "too old", drops out. The line with the bearer token is held back and takes no
    // place. The rest goes out as 50, 50 and 20.
    for (int i = 0; i < 119; ++i) Logger::LogEssential("line " + std::to_string(i));
    EXPECT_TRUE(RunFramesUntil([&] { return server.Requests("/push").size() == 3; }));

    std::vector<StandInRequest> requests = server.Requests("/push");
    std::vector<size_t> sizes;
    for (const StandInRequest& request : requests) sizes.push_back(LinesOf(request).size());
    EXPECT_THAT(sizes, ElementsAre(50, 50, 20));
    EXPECT_EQ(requests[0].headers.Get("X-Scope-OrgID"), "kx");
    EXPECT_EQ(requests[0].headers.Get("Authorization"), "Basic bWU6c2VjcmV0");
    Json first = LinesOf(requests[0])[0];
    // The device's real id is replaced by the one for logs, even within a message.
    EXPECT_EQ(first["msg"].Text(), "for " + Device::IdForLogs());
    EXPECT_EQ(first["device_id"].Text(), Device::IdForLogs());
    EXPECT_EQ(first["level"].Text(), "log");
    EXPECT_EQ(LinesOf(requests[2]).back()["msg"].Text(), "line 118");
}

TEST(QVRemoteLogger, SendsAtOnceWhenTheGamePauses)
{
    StandInServer server;
    server.On("/push", {.status = 204});
    // The interval is far longer than the test, so only the pause can set off the request.
    QVRemoteLogger::Start({.pushUrl = server.Url("/push"), .flushIntervalSeconds = 1000.0f});
    Logger::LogError("last words");
    Loop::SetPaused(true);
    EXPECT_TRUE(RunFramesUntil([&] { return !server.Requests("/push").empty(); }));
    EXPECT_EQ(LinesOf(server.Requests("/push")[0])[0]["level"].Text(), "error");
}
