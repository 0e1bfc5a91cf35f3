// Wins for the wrestlers of a cage tournament, which two players report to one server.
#include "modes/versus/SuperstarWins.h"

#include "backend/QV_League.h"
#include "core/data/PackedText.h"
#include "game/GameManager.h"
#include "support/ClanPlayers.h"
#include "support/ClockAhead.h"

namespace {

/// The first round of the cage ends in a minute.
class WinsOfAll : public ClanPlayers
{
protected:
    static constexpr int minute = 60;

    void SetUp() override
    {
        ClanPlayers::SetUp();
        Json cage = *Json::Parse(R"({"id": "Cage", "lastsHours": 1, "configs": {"custom": [{"mode": "VEXHOLD", "extra":
            {"VexholdTimeSplit": {"Selection": 1, "QuarterFinals": 20, "SemiFinals": 10, "Finals": 10}}}]}})");
        cage.Set("first", start - 20 * minute - QV_League::timeOffsetSec);
        server.SetLeagues(Json::Items{cage});
    }
    void TearDown() override { DateTime::SetClock({}); }
    /// Goes to so many seconds after the first round's end.
    void GoTo(int second)
    {
        ServerClock::now = static_cast<double>(ends[0] + second);
        SetClockTo(DateTime::FromUnixSeconds(ServerClock::now));
    }
    static bool AreTold()
    {
        return RunFramesUntil([] { return !Backend::IsBusy(); });
    }
    static std::unique_ptr<SuperstarWins> Again(const SuperstarWins& before)
    {
        auto wins = std::make_unique<SuperstarWins>("Cage");
        EXPECT_TRUE(PackedText::Read(PackedText::Write(";", before), ";", *wins));
        return wins;
    }
    /// Waits until the server tells the final number of the wrestler's wins in the first round.
    int FinalOf(SuperstarWins& wins, int superstar) const
    {
        wins.Refresh(0, ends[0]);
        EXPECT_TRUE(RunFramesUntil([&] { return wins.IsFinal(0, ends[0]); }));
        return wins.WinsOf(0, superstar);
    }

    const int64_t start = DateTime::UtcNow().UnixSeconds();
    const SuperstarWins::Ends ends = {start + minute, start + 11 * minute, start + 21 * minute};
};

}

TEST_F(WinsOfAll, AreCountedTogether)
{
    SuperstarWins offline("Cage");
    offline.Add(0, 4, ends);
    Play("Oak");
    SuperstarWins("Cage").Add(0, 4, ends);
    ASSERT_TRUE(AreTold());

    Play("Elm");
    SuperstarWins wins("Cage");
    wins.Add(0, 4, ends);
    wins.Add(1, 0, ends);
    ASSERT_TRUE(AreTold());

    GoTo(15);
    EXPECT_EQ(FinalOf(wins, 4), 2);
    EXPECT_EQ(wins.WinsOf(0, 0), 0) << "that was another round";
    const auto late = Again(offline);
    late->Send(ends); // asks the server first whether it still counts wins
    ASSERT_TRUE(AreTold());
    late->Send(ends);
    ASSERT_TRUE(AreTold());
    EXPECT_EQ(FinalOf(*late, 4), 2) << "nobody's result changes because of a win that comes too late";
    SuperstarWins others("Cage");
    EXPECT_EQ(FinalOf(others, 4), 2);
}

/// If the answer to a win was lost, the win is reported again, and still counts only once.
TEST_F(WinsOfAll, AreNeverLost)
{
    SuperstarWins offline("Cage");
    offline.Add(0, 3, ends);
    Play("Oak");
    const auto later = Again(offline);
    later->Send(ends);
    const auto killed = Again(*later); // reports the same wins, as after a game that was killed before the answer
    killed->Send(ends);
    ASSERT_TRUE(AreTold());
    EXPECT_EQ(PackedText::Write(";", *killed), PackedText::Write(";", SuperstarWins("Cage")))
        << "nothing is left to tell";
    GoTo(15);
    EXPECT_EQ(FinalOf(*killed, 3), 1);
}
