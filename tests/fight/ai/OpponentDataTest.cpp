/*
 * Checks that an opponent survives being written as text and read back, and that damaged or short
 * texts change only the fields that can be read.
 */
#include "fight/episodes/OpponentData.h"

#include <gtest/gtest.h>

TEST(OpponentData, IsKeptAsText)
{
    OpponentData opponent;
    opponent.m_eName = eCharacterNames{12};
    opponent.m_eRarityType = eRarity{3};
    opponent.m_rank = 2;
    opponent.m_level = 40;
    opponent.m_health = 5200;
    opponent.m_aiBehaviour = eAiBalanceInfo::B2_Aggro;
    opponent.m_aiDifficulty = 55;
    opponent.m_statMultiplier = 1.2f;
    // Each value is followed by "6;", so 12 becomes "126;" and 5200 becomes "52006;".
    const std::string text = "126;36;26;406;52006;26;556;1.26;06;06;06;06;06;06;06;";
    EXPECT_EQ(opponent.Pack(), text);
    OpponentData read;
    read.Load(text);
    EXPECT_EQ(read.Pack(), text);
    // The text has the multiplier once, and loading fills this field from it too.
    EXPECT_EQ(read.m_scaledStatMultiplier, 1.2f);
}

TEST(OpponentData, TakesWhatItCanRead)
{
    // Missing or unreadable values keep what was there before. The third value is the rank and the
    // seventh the difficulty, where -20 is raised to 0.
    for (const auto& [text, name, rank, difficulty] : {std::tuple("", 5, 3, 30),
                                                       {"7", 7, 3, 30},
                                                       {"76;26;", 7, 3, 30},
                                                       {"76;26;16;06;06;16;-206;", 7, 1, 0},
                                                       {"76;no6;16;what6;06;16;406;", 7, 1, 40}}) {
        OpponentData opponent;
        opponent.m_eName = eCharacterNames{5};
        opponent.m_rank = 3;
        opponent.m_aiDifficulty = 30;
        opponent.Load(text);
        EXPECT_EQ(static_cast<int>(opponent.m_eName), name) << text;
        EXPECT_EQ(opponent.m_rank, rank) << text;
        EXPECT_EQ(opponent.m_aiDifficulty, difficulty) << text;
    }
}
