// What the operator asks of running servers by commands.
#include "server/Orders.h"
#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "server/WorkTime.h"
#include "support/servers/BackendServer.h"

#include <future>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

using Servers::Orders;

/// Two windows ask about two players. The first order takes so long that the second command waits for its turn.
TEST(Orders, GetTheirOwnAnswersHoweverManyComeAtOnce)
{
    TemporaryFolder folder;
    // Stands for the servers' side and has all three outcomes: an exception, a slow answer and a
    // quick one. An exception must reach whoever gave the order as the error of their Result.
    const Orders servers(folder.Path(), [](const Orders::Order& order) -> Result<std::string> {
        if (order.name == "Nobody") throw std::runtime_error("the disk is broken");
        if (order.name == "Ann") std::this_thread::sleep_for(std::chrono::seconds(4));
        return "of " + order.name;
    });
    std::vector<std::pair<std::string, std::future<Result<std::string>>>> answers;
    // Each command gets a thread of its own, so all four are given at nearly the same time. The
    // name is captured by value, as the loop goes on before the thread reads it.
    for (const char* name : {"Ann", "Zoe", "Nobody", "Ben"})
        answers.emplace_back(name, std::async(std::launch::async,
                                              [&folder, name] { return Orders::Give(folder.Path(), {"tell", name}); }));
    for (auto& [name, answer] : answers) {
        const Result<std::string> told = answer.get();
        // Answers and errors are compared alike, so a mixed-up answer fails just as a lost one
        // does.
        EXPECT_EQ(told ? *told : told.Error(), name == "Nobody" ? "the disk is broken" : "of " + name);
    }
    EXPECT_THAT(Files::List(folder.Path()), testing::IsEmpty()) << "answers tell everything about a player";
}

/// Somebody has stored much, and somebody else asks what the servers know of them.
TEST(Orders, LetOthersPlayMeanwhile)
{
    TemporaryFolder folder;
    GameServers servers({.folder = folder.Path()});
    servers.AddPlayer({.attributes = Json::Members{{"username", "Ann"}}});
    // Fifty saves of two million letters make about 100 MB, enough for the question about Ann to
    // take noticeably long.
    const std::string much(2'000'000, 'a');
    for (int i = 0; i < 50; ++i)
        servers.AddPlayer({.attributes = Json::Members{{"username", "Big" + std::to_string(i)}},
                           .save = Json::Members{{"gameData", much}}});
    std::atomic<bool> isDone = false;
    auto told = std::async(std::launch::async, [&] {
        const double begun = Servers::SteadyTime();
        EXPECT_TRUE(servers.TellAbout("Ann")->Has("player"));
        isDone = true;
        return Servers::SteadyTime() - begun;
    });
    double longest = 0.0;
    // Plays on for as long as the other thread is asking, and keeps the longest wait for an
    // answer.
    while (!isDone) {
        const double asked = Servers::SteadyTime();
        EXPECT_EQ(servers.Answer({.method = "GET", .path = "/v1/app/kravix/profile/username/Ann"}).status, 200);
        longest = std::max(longest, Servers::SteadyTime() - asked);
    }
    const double took = told.get();
    // If the servers stood still for the whole question, one request would wait nearly all that
    // time. With a question of 0.8 seconds, for example, each answer must come in less than 0.4.
    EXPECT_LT(longest, took / 2) << took;
}
