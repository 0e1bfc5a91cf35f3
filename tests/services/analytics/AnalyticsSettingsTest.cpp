/*
 * Checks two parts of the analytics settings without a network: how long BackoffPolicy waits
 * between attempts, and what QVARemoteConfigService takes over from an answer. An answer is first
 * read from text and then applied to a config.
 */
#include "services/analytics/pipeline/BackoffPolicy.h"
#include "services/analytics/pipeline/QVACrashlyticsDiagnosticsListener.h"
#include "services/analytics/pipeline/QVARemoteConfigService.h"
#include "services/analytics/pipeline/QVAnalyticsConfig.h"

#include <gtest/gtest.h>

TEST(BackoffPolicy, WaitsLongerEachTimeOrAsLongAsItIsTold)
{
    BackoffPolicy policy(10.0);
    // The wait doubles from 3 seconds until it meets the limit of 10. Each may be off by a fifth,
    // so the limit may show up as 8 to 12.
    for (double expected : {3.0, 6.0, 10.0, 10.0}) EXPECT_NEAR(policy.Next(), expected, expected * 0.2);
    EXPECT_EQ(policy.Attempts(), 4);
    // A wait that the server names is used exactly, even above the limit, and doesn't count as an
    // attempt.
    EXPECT_EQ(policy.Next({{"Retry-After", "120"}}), 120.0);
    EXPECT_EQ(policy.Attempts(), 4);
    // A header that isn't a number is passed over, and the policy's own wait applies.
    EXPECT_NEAR(policy.Next({{"Retry-After", "soon"}}), 10.0, 2.0);
}

TEST(QVARemoteConfigService, OnlyAWholeAnswerChangesAnything)
{
    struct Case
    {
        const char* text;
        bool isEnabled;
        const char* endpoint;
        int most;
    };
    // Upper and lower case are equal. An http address and a cap of 20 are not taken over, though
    // the answer still enables. A good status without "enabled" switches off, while a bad status
    // or a text that isn't JSON changes nothing.
    for (const Case& each : {Case{R"({"status":"OK","enabled":"YES","qvaUrl":"https://new","bulkQvaEventCap":"50"})",
                                  true, "https://new", 50},
                             Case{R"({"status":"ok","enabled":"yes","qvaUrl":"http://new","bulkQvaEventCap":"20"})",
                                  true, "https://old", 200},
                             Case{R"({"status":"ok"})", false, "https://old", 200},
                             Case{R"({"status":"error","enabled":"no"})", true, "https://old", 200},
                             Case{"<html>", true, "https://old", 200}}) {
        QVAnalyticsConfig config{.Endpoint = "https://old"};
        const QVARemoteConfigService::Answer answer = QVARemoteConfigService::Read(each.text);
        QVARemoteConfigService::Apply(answer, config);
        EXPECT_EQ(answer.isEnabled, each.isEnabled) << each.text;
        EXPECT_EQ(config.Endpoint, each.endpoint) << each.text;
        EXPECT_EQ(config.MaxBatchSize, each.most) << each.text;
    }
}
