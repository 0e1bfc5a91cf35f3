// Wrestlers of the cage, for whom two players fight at one server.
#include "modes/versus/SuperstarWins.h"

#include "game/GameManager.h"
#include "support/ClanPlayers.h"

namespace {

class WinsOfAll : public ClanPlayers
{
protected:
    static bool AreTold()
    {
        return RunFramesUntil([] { return !Backend::IsBusy(); });
    }
};

}

TEST_F(WinsOfAll, AreCountedTogether)
{
    const int64_t over = GameManager::TimeInSeconds() - 60;
    Play("Oak");
    SuperstarWins("Cage").Add(1, 4, false);
    ASSERT_TRUE(AreTold());

    Play("Elm");
    SuperstarWins wins("Cage");
    wins.Add(1, 4, false);
    wins.Add(1, 0, true);
    ASSERT_TRUE(AreTold());
    EXPECT_FALSE(wins.IsFinal(1, over));
    wins.Refresh(1, over);
    ASSERT_TRUE(RunFramesUntil([&] { return wins.IsFinal(1, over); }));
    EXPECT_EQ(wins.Of(1, 4), 2);
    EXPECT_EQ(wins.Of(1, 0), 0) << "it came too late";
    EXPECT_EQ(wins.Of(0, 4), 0) << "that was another round";
}
