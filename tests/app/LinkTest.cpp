/*
 * Lets a hosting and a joining copy of the game play one match on this machine and compares the
 * results that they print.
 */
#include "engine/net/UdpSocket.h"
#include "support/GameProgram.h"

#include <gtest/gtest.h>
#include <re2/re2.h>

static std::string Found(const GameProgram& game, const std::string& pattern)
{
    std::string found;
    RE2::PartialMatch(game.Output(), pattern, &found);
    return found;
}

TEST(Link, TwoCopiesOfTheGameMeetAndFightTheSameMatch)
{
    TemporaryFolder hosts, joiners;
    GameProgram host({"--host", "--data", hosts.Path()});
    ASSERT_TRUE(host.Says("waiting for joiner (port "));
    // Opening a socket at ::1 shows whether IPv6 works here; if not, the joiner uses IPv4.
    const std::string thisDevice = UdpSocket().Open({"::1", 0}) ? "[::1]:" : "127.0.0.1:";
    GameProgram joiner({"--join", thisDevice + Found(host, "\\(port (\\d+)\\)"), "--data", joiners.Path()});
    EXPECT_EQ(joiner.Wait(), 0);
    EXPECT_EQ(host.Wait(), 0);
    // the part of the output in which both devices must agree; the number of rewinds may differ
    const std::string match = "winner=(\\w+ steps=\\d+ hash=\\w+) ";
    // Found returns an empty text without a match, so two missing results would otherwise count as
    // equal.
    EXPECT_NE(Found(host, match), "");
    EXPECT_EQ(Found(host, match), Found(joiner, match));
    EXPECT_NE(Found(host, "rollbacks=(\\d+)"), "0");
}
