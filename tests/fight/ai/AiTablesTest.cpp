// The tables that the computer opponent uses, and how invalid ones are handled.
#include "core/data/CoreData.h"
#include "determinism/services/Pcg32RandomSource.h"
#include "engine/base/program/Log.h"
#include "fight/ai/MoveWeightMatrix.h"
#include "fight/ai/OpponentBalanceManager.h"
#include "fight/ai/ReactionWeightMatrix.h"
#include "services/logging/QVLogs.h"
#include "support/DataFiles.h"

#include <gmock/gmock.h>

namespace {

// Ends with a slash, since a matrix's name and ".txt" are appended to it.
constexpr const char* matrices = "AI_Configs/Weighted_Matrices/";
constexpr const char* balance = "AI_Configs/Behaviour_Info/OpponentBalanceInfo.txt";

class AiTables : public testing::Test
{
protected:
    AiTables()
    {
        RegisterCoreData();
        // The listener keeps a pointer to this fixture, so the destructor has to remove it before
        // the members are gone. Other kinds of messages are ignored.
        m_listener = Log::AddListener([this](LogKind kind, std::string_view message, std::string_view) {
            if (kind == LogKind::Error) m_errors += std::string(message) + "\n";
        });
    }
    ~AiTables() override { Log::RemoveListener(m_listener); }

    /// The errors since the last call.
    std::string Errors()
    {
        // Messages may still be on their way, so they are flushed before the text is read. The
        // exchange leaves an empty string, which keeps one case's errors out of the next.
        QVLogs::FlushAsync().wait();
        return std::exchange(m_errors, {});
    }

    // Returns the weight of the first matching answer, or -1 if the row has none, which differs
    // from an answer with a weight of 0.
    float WeightOf(const WeightMatrix& matrix, eMoveType row, eMoveType answer) const
    {
        for (const MoveWeightContainer& each : matrix.AnswersTo(static_cast<int>(row)))
            if (each.m_moveClass == answer) return each.m_weight;
        return -1.0f;
    }

    // Belongs to the fixture, so that what a test delivers stays in place until the test ends.
    DataFiles files;

private:
    std::string m_errors;
    int m_listener;
};

}

TEST_F(AiTables, AreMixedByDifficulty)
{
    // Packages a matrix with a single row, the answers to a tap. Only the weight of the block
    // varies; that of the tap is 20 in both.
    const auto package = [&](const std::string& name, const std::string& block) {
        files.Package("04_AI_Configs/Weighted_Matrices/" + name + ".json",
                      R"({"columns":["BLOCK","TAP"],"rows":["TAP"],"cells":[{"cells":[")" + block + R"(","20"]}]})");
    };
    package("low", "10");
    package("high", "30");
    MoveWeightMatrix matrix;
    // The percentage moves the weight from the easy matrix to the hard one: at 25 it is 10 + 0.25
    // * (30 - 10) = 15.
    for (const auto& [percentage, weight] : {std::pair(0, 10.0f), {25, 15.0f}, {100, 30.0f}}) {
        matrix.ConfigureDecisionMatrix("low", "high", percentage);
        EXPECT_FLOAT_EQ(WeightOf(matrix, eMoveType::TAP, eMoveType::BLOCK), weight);
    }
    EXPECT_FLOAT_EQ(matrix.GetT2TBlockRate(), 0.6f);
    // The matrix is still the one from the loop's last step, at 100 percent, so the weight to be
    // adjusted is 30.
    matrix.AdjustT2TBlockRate(0.5f);
    // the factor 0.5 has halved the usual 30 percent
    EXPECT_FLOAT_EQ(WeightOf(matrix, eMoveType::TAP, eMoveType::BLOCK), 15.0f);
}

TEST_F(AiTables, AnswersAreDrawnByTheirWeight)
{
    MoveWeightMatrix matrix;
    // The fixed seed gives the same thousand draws in each run, so the counts below can't fail by
    // chance.
    Pcg32RandomSource random(1);
    matrix.ConfigureDecisionMatrix("ai_Normal_CounterEasy", "ai_Normal_CounterHard", 0);
    std::map<eMoveType, int> drawn;
    for (int i = 0; i < 1000; ++i) ++drawn[matrix.GetMoveByHash(eMoveType::TAP, false, random)];
    EXPECT_GT(drawn[eMoveType::IDLE], drawn[eMoveType::BLOCK]);
    EXPECT_GT(drawn[eMoveType::BLOCK], 50);
    // MAX stands for no answer, which a known move must not lead to. The lookup adds a zero if it
    // was not drawn.
    EXPECT_EQ(drawn[eMoveType::MAX], 0);
    matrix.SetT2TBlockRate(100.0f);
    EXPECT_NE(matrix.GetMoveByHash(eMoveType::TAP, false, random), eMoveType::IDLE);
    EXPECT_EQ(matrix.GetMoveByHash(eMoveType::MAX, false, random), eMoveType::MAX); // an unknown move
}

TEST_F(AiTables, FromTheServerReplaceThePackagedOnesOnlyWhenTheyAreSound)
{
    const std::string easy = "ai_Normal_CounterEasy", file = matrices + easy + ".txt";
    MoveWeightMatrix matrix;
    // With the same matrix on both sides, mixing changes nothing, and the weight is the one in the
    // file.
    matrix.ConfigureDecisionMatrix(easy, easy, 0);
    const float packaged = WeightOf(matrix, eMoveType::TAP, eMoveType::BLOCK);
    // In order: a weight that isn't a number, a row that comes twice, an unknown move, JSON that
    // breaks off, and an object without a table. After each, the packaged weight must remain and
    // the error must name the file.
    for (const char* bad :
         {R"({"columns":["BLOCK"],"rows":["TAP"],"cells":[{"cells":["many"]}]})",
          R"({"columns":["BLOCK"],"rows":["TAP","TAP"],"cells":[{"cells":["1"]},{"cells":["1"]}]})",
          R"({"columns":["KARATE"],"rows":["TAP"],"cells":[{"cells":["1"]}]})", R"({"rows":[)", "{}"}) {
        files.Deliver(file, bad);
        matrix.ConfigureDecisionMatrix(easy, easy, 0);
        EXPECT_EQ(WeightOf(matrix, eMoveType::TAP, eMoveType::BLOCK), packaged) << bad;
        EXPECT_THAT(Errors(), testing::HasSubstr(file)) << bad;
    }
    files.Deliver(file, R"({"columns":["BLOCK"],"rows":["TAP"],"cells":[{"cells":["7"]}]})");
    // A delivered file takes effect when the matrix is configured again, so this call is needed
    // before the weight is read.
    matrix.ConfigureDecisionMatrix(easy, easy, 0);
    EXPECT_EQ(WeightOf(matrix, eMoveType::TAP, eMoveType::BLOCK), 7.0f);
}

TEST_F(AiTables, ABadBalanceTableLeavesThePackagedOne)
{
    const float packaged =
        OpponentBalanceManager::Current().GetBalanceInfo(eAiBalanceInfo::B1_Normal).m_decisionFrequencyEasy;
    EXPECT_GT(packaged, 0.0f);
    // An empty list, a key that comes twice, a negative frequency and a text that isn't JSON.
    for (const char* bad : {R"({"m_OppBalInfoList":[]})", R"({"m_OppBalInfoList":[{"m_key":1},{"m_key":1}]})",
                            R"({"m_OppBalInfoList":[{"m_key":1,"m_decisionFrequencyEasy":-1}]})", "no table"}) {
        files.Deliver(balance, bad);
        const OpponentBalanceManager table = OpponentBalanceManager::Current();
        // The packaged value was read from B1_Normal, so this relies on both rows having the same
        // frequency in the packaged table. The bad tables have no row for B4_Wild.
        EXPECT_EQ(table.GetBalanceInfo(eAiBalanceInfo::B4_Wild).m_decisionFrequencyEasy, packaged) << bad;
        EXPECT_THAT(Errors(), testing::HasSubstr(balance)) << bad;
    }
    files.Deliver(balance, R"({"m_OppBalInfoList":[{"m_key":1,"m_decisionFrequencyEasy":9}]})");
    EXPECT_EQ(OpponentBalanceManager::Current().GetBalanceInfo(eAiBalanceInfo::B1_Normal).m_decisionFrequencyEasy,
              9.0f);
}

TEST_F(AiTables, HaveAWayToFightForEachClass)
{
    const OpponentBalanceManager table = OpponentBalanceManager::Current();
    // Goes through the enum by number, so the classes must stay together between BC_Brawler and
    // MAX.
    for (int key = static_cast<int>(eAiBalanceInfo::BC_Brawler); key < static_cast<int>(eAiBalanceInfo::MAX); ++key) {
        const OpponentBalanceInfo row = table.GetBalanceInfo(static_cast<eAiBalanceInfo>(key));
        // Shows that the class has a row of its own and didn't get another one instead.
        EXPECT_EQ(static_cast<int>(row.m_key), key);
        MoveWeightMatrix counters;
        counters.ConfigureDecisionMatrix(row.matrixCounterEasy(), row.matrixCounterHard(), 100);
        // in percent: at the highest difficulty, the computer blocks seldom, but sometimes
        EXPECT_GT(counters.GetT2TBlockRate(), 0.5f) << key;
        ReactionWeightMatrix decisions;
        decisions.ConfigureDecisionMatrix(row.matrixDecisionEasy(), row.matrixDecisionHard(), 100);
        EXPECT_FALSE(decisions.AnswersTo(static_cast<int>(eAiCustEnum::CloseRange)).empty()) << key;
    }
    // Read once after the loop, so an error about the table or a matrix of any class fails the
    // test.
    EXPECT_EQ(Errors(), "");
}

TEST_F(AiTables, NameTheirMatrices)
{
    using enum eAIMatrix;
    // Some names have no easy or hard form, such as the one for Perfect_Hard. MAX, which names no
    // matrix, leads to the normal easy one.
    for (const auto& [matrix, counter] : {std::pair(Normal_Easy, "ai_Normal_CounterEasy"),
                                          {Wild_Hard, "ai_Wild_CounterHard"},
                                          {Perfect_Hard, "ai_PerfectCounter"},
                                          {Test, "ai_TestCounter"},
                                          {AI_FTUE_Easy, "ai_FTUE_CounterEasy"},
                                          {AI_FTUE_2_Hard, "ai_FTUE_2_CounterHard"},
                                          {AI_Class_HighFlyer, "ai_Class_HighFlyer_Counter"},
                                          {MAX, "ai_Normal_CounterEasy"}})
        EXPECT_EQ(OpponentBalanceInfo{.m_matrixCounterEasy = matrix}.matrixCounterEasy(), counter);
}
