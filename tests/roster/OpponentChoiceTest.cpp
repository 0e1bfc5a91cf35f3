#include "roster/master/OpponentChoice.h"
#include "roster/StarterRoster.h"

#include <gtest/gtest.h>

TEST(OpponentChoice, AlwaysEndsAndLeavesTheRosterAlone)
{
    const CharMasterCollection& roster = StarterRoster();
    const auto ratings = [&] {
        std::vector<float> all;
        for (const auto& [key, original] : roster.CharacterDictionary()) all.push_back(original->m_CharRating);
        return all;
    };
    const std::vector<float> before = ratings();
    int found = 0;
    for (int i = 0; i < 1000; ++i) {
        Rivalry rivalry;
        found +=
            ChooseOpponent(roster, {.rating = static_cast<float>(i * 3), .isMale = i % 2 == 0}, rivalry) != nullptr;
    }
    EXPECT_EQ(found, 1000);
    EXPECT_EQ(ratings(), before);
}
