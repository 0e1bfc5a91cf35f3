/*
 * Talent points are spent, refused and refunded here on a TalentTreeManager, and the saved text of
 * PlayerTalentData is read back whole and damaged. The tests with a manager call StarterRoster()
 * before they construct it, then add the points to spend. The balance and the attack modifier show
 * whether a refused upgrade left a trace.
 */
#include "roster/StarterRoster.h"
#include "roster/talents/TalentTreeManager.h"
#include "support/DataFiles.h"

#include <gtest/gtest.h>

#include <random>

TEST(Talents, AreTakenTierByTierAndGivenBack)
{
    StarterRoster();
    TalentTreeManager talents;
    talents.AddTalentPoints(6);
    // fails, since no talent of the first tier was chosen yet
    EXPECT_FALSE(talents.UpgradeTalent(eTalentType::INCREASE_CRIT_DAMAGE, 1, 1));
    EXPECT_TRUE(talents.UpgradeTalent(eTalentType::INCREASE_ATTACK_DAMAGE, 0, 3));
    // only one talent of each tier can be chosen
    EXPECT_FALSE(talents.UpgradeTalent(eTalentType::INCREASE_CRIT_RATE, 0, 1));
    EXPECT_TRUE(talents.UpgradeTalent(eTalentType::INCREASE_CRIT_DAMAGE, 1, 1));
    // The two upgrades used 5 of the 6 points although they raised only 4 levels, so a level
    // doesn't always cost one point.
    EXPECT_EQ(talents.m_PlayerTalentData.AvailableTalentPoints, 1);
    EXPECT_FLOAT_EQ(talents.GetAttackRateModifierFromTalents(), 0.06f);
    EXPECT_TRUE(talents.ResetTalentTreeByCategory(eTalentCategoryType::OFFENSE, [](int, int) { return true; }));
    EXPECT_EQ(talents.m_PlayerTalentData.AvailableTalentPoints, 6);
    EXPECT_FALSE(talents.isTalentOwned(eTalentType::INCREASE_ATTACK_DAMAGE));
}

TEST(Talents, TakeNoPointsForLevelsThatTheyDontHave)
{
    DataFiles files;
    // Delivered before the manager is constructed. Its three levels are worth 2, 4 and 6 percent,
    // hence 0.06 at level 3.
    files.Deliver("TalentFiles/TalentsConfig.txt", R"({"m_ListTalents": [{"TalentType": 1, "MaxLevel": 3,
        "talentParameters": [{"perLevelProgressionPerc": [2, 4, 6]}]}]})");
    StarterRoster();
    TalentTreeManager talents;
    talents.AddTalentPoints(5);
    // Asking for more levels than exist is refused as a whole, not cut down to 3.
    EXPECT_FALSE(talents.UpgradeTalent(eTalentType::INCREASE_ATTACK_DAMAGE, 0, 4));
    EXPECT_TRUE(talents.UpgradeTalent(eTalentType::INCREASE_ATTACK_DAMAGE, 0, 3));
    EXPECT_FALSE(talents.UpgradeTalent(eTalentType::INCREASE_ATTACK_DAMAGE, 0, 1));
    EXPECT_EQ(talents.m_PlayerTalentData.AvailableTalentPoints, 2);
    EXPECT_FLOAT_EQ(talents.GetAttackRateModifierFromTalents(), 0.06f);
}

TEST(Talents, ComeBackFromTheSaveAndSurviveADamagedOne)
{
    PlayerTalentData talents;
    talents.AvailableTalentPoints = 4;
    talents.UnlockedTalents = {{eTalentCategoryType::DEFENCE, {{0, eTalentType::INCREASE_BASE_HEALTH, 5}}}};
    talents.AddNewTagToSection(2, 1);
    const std::string text = talents.Pack();
    PlayerTalentData loaded;
    EXPECT_TRUE(loaded.Unpack(text));
    EXPECT_EQ(loaded.Pack(), text);

    // A letter right behind the first digit must make Unpack report failure.
    EXPECT_FALSE(loaded.Unpack("4x" + text.substr(1)));

    // The fixed seed gives the same damage in each run, so a failure can be repeated.
    std::mt19937 random(7);
    for (int round = 0; round < 2000; ++round) {
        std::string damaged = text.substr(0, random() % (text.size() + 1));
        for (char& letter : damaged)
            if (random() % 8 == 0) letter = static_cast<char>(random() % 256);
        // The result doesn't matter here: reading and packing again must merely survive, also on
        // top of what the last round left.
        loaded.Unpack(damaged);
        loaded.Pack();
    }
}
