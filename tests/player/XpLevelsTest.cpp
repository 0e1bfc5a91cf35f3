#include "player/XpLevels.h"

#include "player/PlayerTypes.h"
#include "support/DataFiles.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

class Levels : public testing::Test
{
protected:
    Levels()
    {
        RegisterPlayerTypes();
        // The fourth level takes 0 points, so it must be the last one: otherwise, levels would go on for ever.
        m_files.Deliver("GameBalancing/PlayerXpLevelConfig.txt",
                        R"({"XpCurveBaseData": [{"m_xpLevel": 1, "m_xpValue": 100}, {"m_xpLevel": 2, "m_xpValue": 200},
                            {"m_xpLevel": 3, "m_xpValue": 300}, {"m_xpLevel": 4, "m_xpValue": 0}]})");
        m_levels.Initialize();
    }
    DataFiles m_files;
    XpLevels m_levels;
};

TEST_F(Levels, ComeWithExperience)
{
    struct Case
    {
        int gained;
        /// What is saved then: the points within the level, the level, and all points. If the player hasn't been shown
        /// new levels yet, three values follow: the level and all points before these new levels, and the modes that
        /// they have opened.
        const char* packed;
    };
    for (const Case& it : {Case{90, "90|1|90"},
                           {20, "10|2|110|1|90|"},
                           {250, "60|3|360|1|90|2,19"},
                           {0, "60|3|360|1|90|2,19"},
                           {9000, "8760|4|9360|1|90|2,19,4"},
                           {500, "9260|4|9860|1|90|2,19,4"}}) {
        m_levels.AddXp(it.gained);
        EXPECT_EQ(m_levels.Pack(), it.packed);
    }
    EXPECT_EQ(m_levels.GetXpLevelMax(), 4);
    EXPECT_EQ(m_levels.GetXpRequired(1, 3), 300);
    EXPECT_EQ(m_levels.GetCurrentXpFactor(), 1.0f); // the bar is full, since there is no next level
}

TEST_F(Levels, OpenModesOnTheWayToALaterOne)
{
    std::vector<int> told;
    Connection listener = XpLevels::OnLevelsGained.Connect([&](int from, int to) { told = {from, to}; });
    m_levels.CacheXpLevelUp();
    m_levels.AddXp(99);
    EXPECT_FALSE(m_levels.GetXpLevelUp());
    m_levels.AddXp(1000);
    EXPECT_TRUE(m_levels.GetXpLevelUp());
    EXPECT_THAT(told, ElementsAre(1, 4));
    EXPECT_THAT(m_levels.levelUpModes, ElementsAre(eGameMode::PVP_EVENT, eGameMode::PVE_EVENT, eGameMode::TRAINING));
    XpLevels restarted;
    EXPECT_TRUE(restarted.LoadData(m_levels.Pack()));
    restarted.Initialize();
    EXPECT_EQ(restarted.levelUpFrom, 1);
    EXPECT_EQ(restarted.levelUpModes, m_levels.levelUpModes) << "the player hasn't been told of these modes yet";
}

TEST_F(Levels, AreReadFromOldAndDamagedSaves)
{
    EXPECT_TRUE(m_levels.LoadData("5|3"));
    m_levels.Initialize();
    EXPECT_EQ(m_levels.Pack(), "5|3|305"); // all points are computed from the level, since the old save lacks them
    EXPECT_FALSE(m_levels.LoadData("7|three|400"));
    EXPECT_EQ(m_levels.Pack(), "7|3|400");
    for (const auto& [saved, packed] : {std::pair("0|-4|0", "0|1|0"), {"0|2000000000|0", "0|2000000000|600"}}) {
        EXPECT_TRUE(m_levels.LoadData(saved));
        m_levels.Initialize();
        EXPECT_EQ(m_levels.Pack(), packed);
    }
}
