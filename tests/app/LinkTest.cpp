#include "support/GameProgram.h"

#include <gtest/gtest.h>
#include <re2/re2.h>

TEST(Link, TwoCopiesOfTheGameMeet)
{
    TemporaryFolder hosts, joiners;
    GameProgram host({"--host", "--data", hosts.Path()});
    std::string port;
    ASSERT_TRUE(host.Says("waiting for joiner (port "));
    ASSERT_TRUE(RE2::PartialMatch(host.Output(), "\\(port (\\d+)\\)", &port));
    GameProgram joiner({"--join", "127.0.0.1:" + port, "--data", joiners.Path()});
    EXPECT_TRUE(joiner.Says("In match"));
    EXPECT_TRUE(host.Says("In match"));
    EXPECT_EQ(joiner.End(), 0);
    EXPECT_TRUE(host.Says("Opponent left — no winner"));
}
