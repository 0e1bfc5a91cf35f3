// Learned opponents: their networks, and the switches that activate them.
#include "engine/data/Resources.h"
#include "fight/FightTypes.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/ai/agents/AgentSenses.h"
#include "fight/ai/agents/DenseNetwork.h"
#include "fight/ai/agents/MLUtility.h"
#include "fight/ai/agents/QVAgent.h"
#include "support/RealFight.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::FloatEq;

TEST(DenseNetwork, AnswersLayerByLayerAndRefusesWhatDoesNotFit)
{
    DenseNetwork network;
    // A layer has its biases first, then a row of weights for each output. For the input 1 and 2,
    // the first layer gives 0 + 1 + 4 = 5 and 1 - 1 + 0 = 0, the second 0.5 + 5 + 0 = 5.5.
    network.layers = {{{0.0f, 1.0f}, {1.0f, 2.0f, -1.0f, 0.0f}}, {{0.5f}, {1.0f, 10.0f}}};
    ASSERT_TRUE(network.Fits(2, 1));
    // The first layer gives 5 and 0, since values below 0 are cut off.
    EXPECT_THAT(network.Answer(std::vector{1.0f, 2.0f}), ElementsAre(FloatEq(5.5f)));
    EXPECT_FALSE(network.Fits(3, 1));
    EXPECT_FALSE(network.Fits(2, 2));
    EXPECT_FALSE(DenseNetwork().Fits(1, 1));
}

TEST(DenseNetwork, OfEachAgentFitsItsSensesAndActions)
{
    // The types are registered before the networks are loaded as resources.
    RegisterFightTypes();
    for (const char* agent : {"BalancedML", "AggresiveML", "DefensiveML"}) {
        const auto network = Resources::Load<DenseNetwork>(std::string("04_AI_Configs/Agents/") + agent);
        ASSERT_TRUE(network) << agent;
        EXPECT_TRUE(network->Fits(AgentSenses::count, QVAgent::Branches)) << agent;
    }
}

TEST(AgentSwitches, AreKeptAsAText)
{
    MLSwitchObject switches;
    switches.SwitchList = {{eAI_Type::BalancedML, eMLTrigger::Time, 30}};
    switches.antiSpamMinTime = 1.5f;
    switches.antiSpamMaxTime = 3.0f;
    // An entry ends its values with "7;" and the object around it with "8;", so the entry's text
    // can stand inside the other without being split.
    EXPECT_EQ(switches.SwitchList[0].Pack(), "27;17;307;");
    EXPECT_EQ(switches.Pack(), "18;0.38;1.58;38;27;17;307;8;");

    MLSwitchObject read;
    read.SwitchList.resize(3); // left over from an earlier fight, and must be replaced
    read.Load(switches.Pack());
    ASSERT_EQ(read.SwitchList.size(), 1u);
    EXPECT_EQ(read.SwitchList[0].SelectTrigger, eMLTrigger::Time);
    EXPECT_EQ(read.SwitchList[0].SelectAI, eAI_Type::BalancedML);
    EXPECT_EQ(read.SwitchList[0].Value, 30);
    EXPECT_EQ(read.antiSpamMinTime, 1.5f);
    // The text begins with 999999999 where the one above has 1 for its single entry. Such a count
    // must not decide the size of the list.
    read.Load("9999999998;x8;");
    EXPECT_LE(read.SwitchList.size(), 1000u);
}

TEST(AgentSwitches, DependOnHowManyMatchesWereWonInARow)
{
    // The highest number that the streak reaches wins, whatever the order: 4 reaches 3 and gives
    // C. For 5 the first entry counts, not D. The entries with "x" and without an end are passed
    // over.
    const auto table = MLUtility::ProcessMLSwitchData("<0>A<5>B<3>C<5>D<x>E<7");
    EXPECT_EQ(MLUtility::GetConfigForCurrentWinStreak(table, 4), "C");
    EXPECT_EQ(MLUtility::GetConfigForCurrentWinStreak(table, 5), "B");
    EXPECT_EQ(MLUtility::GetConfigForCurrentWinStreak(MLUtility::ProcessMLSwitchData("<2>A"), 1), "");
}

TEST(AgentSenses, SeeAFightAlikeFromBothCorners)
{
    // Both are the same character, so differences in the inputs could come only from the corner.
    RealFight fight("Titan", "Titan");
    ASSERT_TRUE(fight.RunToBell());
    const AgentSenses first(*TindraRandomAI::Of(1)), second(*TindraRandomAI::Of(2));
    const std::vector<float> seen = first.ReadInputs(true);
    EXPECT_GT(seen.at(1), 0.5f) << "the first fighter should see that this is its own corner";
    EXPECT_THAT(seen, testing::Pointwise(testing::FloatNear(0.01f), second.ReadInputs(true)));
}
