/*
 * Checks how spent energy refills with time, for one pool and for the pools of all modes. The
 * fixture's clock returns m_now, so a test moves time by changing that field and then calls
 * UpdateEnergyLevel, which works out what has come back since the last filling.
 */
#include "core/balancing/GameVariables.h"
#include "player/PlayerModeEnergy.h"

#include "engine/data/DateTime.h"

#include <gtest/gtest.h>

class Energy : public testing::Test
{
protected:
    Energy()
    {
        GameVariables::Instance().EnergyFillingTimeInSec = 300;
        DateTime::SetClock([this] { return DateTime::FromUnixSeconds(m_now); });
        m_pool.Init();
    }
    ~Energy() override
    {
        // The clock's function holds a pointer to this fixture, so it must go before the fixture
        // does.
        DateTime::SetClock({});
        GameVariables::Instance() = {};
    }
    double m_now = 5000.0;
    ModeSpecificEnergy m_pool;
};

TEST_F(Energy, ComesBackWithTime)
{
    // The pool starts with 10, so 4 are left, and taking 5 is refused.
    ASSERT_TRUE(m_pool.AttemptConsumeEnergy(6));
    EXPECT_FALSE(m_pool.AttemptConsumeEnergy(5));
    struct Case
    {
        double now;
        int energy;
        int64_t countsFrom;
    };
    // A point takes 300 seconds and comes only after more than that: none at 5300, one at 5301.
    // The count goes on from the whole step, not from now, so no waiting is lost: at 6000 two more
    // steps have passed since 5300, which gives 7 points and 5900. At 9000 ten steps have passed,
    // but the level stops at 10.
    for (const Case& it :
         {Case{5299.0, 4, 5000}, {5300.0, 4, 5000}, {5301.0, 5, 5300}, {6000.0, 7, 5900}, {9000.0, 10, 8900}}) {
        m_now = it.now;
        m_pool.UpdateEnergyLevel();
        EXPECT_EQ(m_pool.m_EnergyLevel, it.energy) << it.now;
        EXPECT_EQ(m_pool.m_fLastFillingTick, it.countsFrom) << it.now;
    }
}

TEST_F(Energy, ComesOnceWhateverHappensToTheClock)
{
    constexpr double year = 365.0 * 86'400.0;
    m_pool.AttemptConsumeEnergy(9);
    m_now += year;
    m_pool.UpdateEnergyLevel();
    EXPECT_EQ(m_pool.m_EnergyLevel, 10);
    m_pool.AttemptConsumeEnergy(9);
    m_now -= year; // the clock is set back a year: the wait begins anew, and doesn't take a year
    m_pool.UpdateEnergyLevel();
    EXPECT_EQ(m_pool.m_EnergyLevel, 1);
    // One second more than a step, counted from the clock that was set back.
    m_now += 301.0;
    m_pool.UpdateEnergyLevel();
    EXPECT_EQ(m_pool.m_EnergyLevel, 2);
}

TEST_F(Energy, IsKeptForEachMode)
{
    GameVariables::Instance().m_PlayerEnergy = {{1, 12, 8}, {10, 15, 9}};
    PlayerModeEnergy all;
    all.Init();
    all.GetModeSpecificEnergy(eGameMode::STORY_MODE).AttemptRefillEnergy();
    all.GetModeSpecificEnergy(eGameMode::ALLIANCE_EVENT).AttemptConsumeEnergy(3);
    EXPECT_EQ(all.Pack(), "052;1253;1253;053;52;152;553;853;500053;52;252;1053;1053;053;");
    PlayerModeEnergy read;
    EXPECT_TRUE(read.LoadData(all.Pack()));
    EXPECT_EQ(read.Pack(), all.Pack());
    EXPECT_FALSE(read.LoadData("052;99953;953;many53;52;752;x"));
    // Broken text is reported by false, and this pool still packs to the same fields as in the
    // whole text above.
    EXPECT_EQ(read.GetModeSpecificEnergy(eEnergyMode::DEFAULT).Pack(), "1253;1253;053;");
}
