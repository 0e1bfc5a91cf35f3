// What the save keeps of versus fights.
#include "player/progress/PvPProgressionData.h"

#include "backend/QV_League.h"
#include "game/kinds/eGameMode.h"

#include <gtest/gtest.h>

TEST(PvPProgression, CountsFightsByHowOneMeets)
{
    PvPStatsData stats;
    // The losses come before the win, so TAG ends with a streak of 1. Streaks are kept per mode:
    // the four SINGLE wins don't add to it.
    for (int i = 0; i < 3; ++i) stats.AddLoss(eVersusMode::TAG);
    stats.AddWin(eVersusMode::TAG, 140);
    for (int i = 0; i < 4; ++i) stats.AddWin(eVersusMode::SINGLE, 100);
    stats.AddLoss(eVersusMode::SINGLE);
    const PvPStatsData::Record& single = stats.ResultsIn(eVersusMode::SINGLE);
    // The loss sets the running streak back to 0 but leaves the best one at 4.
    EXPECT_EQ(single.HighestWinstreak, 4);
    EXPECT_EQ(single.Winstreak, 0);
    EXPECT_EQ(single.WinCount, 4);
    EXPECT_EQ(stats.ResultsIn(eVersusMode::TAG).Winstreak, 1);
    EXPECT_EQ(stats.ResultsIn(eVersusMode::RIVALS).WinCount, 0);
    // 140 from TAG and 4 × 100 from SINGLE make 540.
    EXPECT_EQ(stats.AllModeTotalRespectPoints, 540);
}

TEST(PvPProgression, IsReadAsItWasWritten)
{
    PvPProgressionData data;
    data.m_PvPStatsData.AddWin(eVersusMode::SINGLE, 120);
    data.m_TagModeUnPlayed = 0;
    QV_League league;
    for (const char* id : {"Duos_28", "Trios_27"}) {
        league.id = id;
        league.endTimeStamp = 1'728'279'283;
        // Entries are told apart by the league's id, so one league object used with two ids gives
        // two entries.
        EventSpecificData& event = data.m_EventSpecificDataHandler.Of(league, eGameMode::PVP_EVENT);
        event.AddWin(140);
        event.AddWin(154);
        event.m_locScore = 2.5;
    }
    PvPProgressionData loaded;
    ASSERT_TRUE(loaded.Load(data.Pack()));
    EXPECT_EQ(loaded.Pack(), data.Pack());
    const EventSpecificData* event = loaded.m_EventSpecificDataHandler.GetEventSpecificData("Trios_27");
    ASSERT_TRUE(event);
    EXPECT_EQ(event->m_BestWinSteak, 2);
    // 140 + 154 = 294; the 120 points of the SINGLE win above stay out of the event's sum.
    EXPECT_EQ(event->m_RepectPoints, 294);
    EXPECT_EQ(loaded.m_PvPStatsData.Single.RespectPoints, 120);
    EXPECT_EQ(loaded.m_TagModeUnPlayed, 0);
    EXPECT_FALSE(loaded.Load("many83;"));
}
