/*
 * Runs the scoring client against a scripted server, one table row at a time. A routine on a scene
 * object makes the request while frames pass, and the result is then compared with the row, along
 * with the number of requests and the first request's body and key header.
 */
#include "engine/data/Json.h"
#include "engine/scene/SceneObject.h"
#include "services/scoring/OssineScoringClient.h"
#include "support/Frames.h"
#include "support/servers/StandInServer.h"

#include <gtest/gtest.h>

/// The client asks until there is an answer. Each row has the server's answers in their order, how many requests are
/// made, and the client's result. The last answer is repeated.
TEST(OfferScores, AreAskedForUntilThereIsAnAnswer)
{
    const std::string good =
        R"({"success":true,"data":{"bucket":"top_1pct","score":0.9,"starter_offer":{"offer":"starter_999","price_usd":8}}})";
    struct Case
    {
        std::vector<StandInReply> answers;
        size_t asked;
        bool isOk;
        const char* code;
    };
    // Status 503 and a connection that breaks off are asked again; a second 503 ends the attempts
    // with MODEL_UNAVAILABLE. Status 500, unreadable JSON, a reply without data and an error from
    // the service are final after one request.
    for (const Case& one : {Case{{StandInReply::Json(good)}, 1, true, ""},
                            {{{.status = 503}, StandInReply::Json(good)}, 2, true, ""},
                            {{{.status = 503}, {.status = 503}}, 2, false, "MODEL_UNAVAILABLE"},
                            {{{.body = good, .breaksOffAfter = 0}, StandInReply::Json(good)}, 2, true, ""},
                            {{{.status = 500}}, 1, false, "HTTP_500"},
                            {{StandInReply::Json("{")}, 1, false, "PARSE_ERROR"},
                            {{StandInReply::Json(R"({"success":true})")}, 1, false, "BAD_RESPONSE"},
                            {{StandInReply::Json(R"({"success":false,"error":{"code":"E1"}})")}, 1, false, "E1"}}) {
        StandInServer server;
        // The counter is atomic so that the handler may run on another thread than the test. With
        // two answers, calls 0, 1 and 2 would get answers 0, 1 and 1.
        std::atomic<size_t> next = 0;
        server.On("POST /score/30m",
                  [&](const StandInRequest&) { return one.answers[std::min(next++, one.answers.size() - 1)]; });
        // The window and prefix have to give the path /score/30m, the one the server handles. The
        // tiny delays keep the repeated requests from slowing the test.
        const OssineScoringClient client({.baseUrl = server.Url("/"),
                                          .pathPrefix = "/score/",
                                          .apiKey = "key",
                                          .retryDelaySeconds = 0.01f,
                                          .networkRetryBaseDelaySeconds = 0.01f});
        // The routine writes here while frames run, so the result has to live until the routine
        // has ended.
        ScoringResult result;
        auto& host = SceneObject::Create("Host").Add<Component>();
        const RoutineHandle asking = host.StartRoutine(
            client.ScoreAsync(ScoringWindow::ThirtyMinutes, {.DeviceId = "me", .MatchWins = 3}, result));
        ASSERT_TRUE(RunFramesUntil([&] { return !asking.IsRunning(); }));
        host.Object().DestroyNow();
        EXPECT_EQ(result.Ok, one.isOk) << one.code;
        EXPECT_EQ(result.ErrorCode, one.code);
        // The checks below read the first request, so the test has to stop here if the count is
        // wrong.
        ASSERT_EQ(server.Requests().size(), one.asked) << one.code;
        if (one.isOk) EXPECT_EQ(result.Data.Starter.Offer, "starter_999");
        EXPECT_EQ(Json::Parse(server.Requests()[0].body)->operator[]("match_wins").Int64(), 3);
        EXPECT_EQ(server.Requests()[0].headers.Get("X-API-Key"), "key");
    }
}
