// Wins for the wrestlers of a cage tournament, which two players report to one server.
#include "modes/versus/SuperstarWins.h"

#include "core/data/PackedText.h"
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
    SuperstarWins first("Cage");
    first.Add(1, 4, 1);
    ASSERT_TRUE(AreTold());

    Play("Elm");
    SuperstarWins wins("Cage");
    wins.Add(1, 4, 1);
    wins.Add(1, 0, 2);
    ASSERT_TRUE(AreTold());
    EXPECT_FALSE(wins.IsFinal(1, over));
    wins.Refresh(1, over);
    ASSERT_TRUE(RunFramesUntil([&] { return wins.IsFinal(1, over); }));
    EXPECT_EQ(wins.Of(1, 4), 2);
    EXPECT_EQ(wins.Of(1, 0), 0) << "it came too late";
    EXPECT_EQ(wins.Of(0, 4), 0) << "that was another round";
}

/// If the answer to a win was lost, the win is reported again, and still counts only once.
TEST_F(WinsOfAll, AreNeverLost)
{
    const auto again = [](const SuperstarWins& before) {
        auto wins = std::make_unique<SuperstarWins>("Cage");
        EXPECT_TRUE(PackedText::Read(PackedText::Write(";", before), ";", *wins));
        return wins;
    };
    SuperstarWins offline("Cage");
    offline.Add(0, 3, 0);
    Play("Oak");
    const auto later = again(offline);
    later->Send(0);
    const auto killed = again(*later); // reports the same wins, as after a game that was killed before the answer
    killed->Send(0);
    ASSERT_TRUE(AreTold());
    EXPECT_EQ(PackedText::Write(";", *killed), PackedText::Write(";", SuperstarWins("Cage")))
        << "nothing is left to tell";
    killed->Refresh(0, GameManager::TimeInSeconds() - 60);
    ASSERT_TRUE(AreTold());
    EXPECT_EQ(killed->Of(0, 3), 1);
}
