#include "support/servers/SentByGames.h"
#include "engine/data/Files.h"
#include "engine/data/Text.h"

#include <gmock/gmock.h>

/// Whatever no game sends could only be of use to somebody who has changed one. So the servers take nothing else. The
/// file lists what real games send; each test with a real game fails if the servers refuse something of it.
TEST(SentByGames, IsAllThatTheServersTake)
{
    std::set<std::string> sent;
    for (const std::string& line : Text::Lines(Files::Read("tests/backend/SentByGames.txt").ValueOr("")))
        if (!line.empty() && !line.starts_with('#')) sent.insert(line);
    const std::set<std::string> taken = SentByGames::Taken(GameServers());
    std::vector<std::string> unsent, refused;
    std::ranges::set_difference(taken, sent, std::back_inserter(unsent));
    std::ranges::set_difference(sent, taken, std::back_inserter(refused));
    EXPECT_EQ(Text::Join(unsent, "\n"), "") << "no game sends that";
    EXPECT_EQ(Text::Join(refused, "\n"), "") << "games send that, too";
}
