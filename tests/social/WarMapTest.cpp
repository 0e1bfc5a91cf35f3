// How the members of an alliance take a rival's map together, whatever they hear of each other and in which order.
#include "backend/QV_GameScores.h"
#include "social/war/ActiveMemberInfo.h"
#include "social/war/FightScore.h"

#include <gtest/gtest.h>

TEST(WarFightScore, HoldsAFightInOneNumber)
{
    const FightScore score{.points = 1234, .node = 7, .damage = 45.5, .isWon = true, .attempts = 2};
    EXPECT_DOUBLE_EQ(score.Pack(), 1234.0000745503201);
    for (const double points : {0.0, 1.0, 110.0, 1023.0, 2047.0, 4095.0})
        for (const int node : {0, 7, 11, 999})
            for (const double damage : {0.0, 12.34, 99.99}) {
                const FightScore told{.points = points,
                                      .node = node,
                                      .damage = damage,
                                      .isWon = node == 7,
                                      .attempts = 9,
                                      .isInFight = true};
                const std::optional<FightScore> read = FightScore::Read(told.Pack());
                ASSERT_TRUE(read);
                EXPECT_EQ(read->points, points);
                EXPECT_EQ(read->node, node);
                EXPECT_NEAR(read->damage, damage, 0.011);
                EXPECT_EQ(read->isWon, told.isWon);
                EXPECT_EQ(read->attempts, 9);
                EXPECT_TRUE(read->isInFight);
            }
    for (const double none : {0.0, -5.0, 1e9}) EXPECT_FALSE(FightScore::Read(none)) << none;
}

TEST(WarMembers, TellWhomTheyBring)
{
    ActiveMemberInfo member("Ann");
    DefendingCharacterData defender;
    defender.m_level = 7;
    defender.m_NodeID = 10;
    member.m_ListOfDefendingCharacters = {defender, {}};
    member.m_ListOfAttackingCharaters.resize(1);
    const ActiveMemberInfo read("Ann", member.Pack());
    EXPECT_EQ(read.DefendersPlaced(), 1);
    ASSERT_TRUE(read.GetDefenderAtNode(10));
    EXPECT_EQ(read.GetDefenderAtNode(10)->m_level, 7);
    EXPECT_FALSE(read.GetDefenderAtNode(-1));
    EXPECT_EQ(read.m_ListOfAttackingCharaters.size(), 1u);
    EXPECT_LE(ActiveMemberInfo("Eve", "Eve$!1000000$!").m_ListOfDefendingCharacters.size(), 10u);
}
