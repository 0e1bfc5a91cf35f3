/*
 * Asks for the largest possible rank, level and overdrive level for each character of the starter
 * roster and expects every value to come back cut to that character's own maximum.
 */
#include "localmp/session/FighterLimits.h"
#include "roster/StarterRoster.h"

#include <gtest/gtest.h>

#include <limits>

TEST(LocalMpFighterLimits, LetNobodyBeMoreThanThereCanBe)
{
    constexpr int Huge = std::numeric_limits<int>::max();
    for (const auto& [key, who] : StarterRoster().CharacterDictionary()) {
        const auto held = HeldToLimits({.rank = Huge, .level = Huge, .overDriveLevel = Huge}, who.get());
        EXPECT_EQ(held.rank, who->MaxRank());
        EXPECT_EQ(held.level, who->m_characterRankList.back().MaxLevel());
        EXPECT_EQ(held.overDriveLevel, who->MostOverdrive());
    }
}
