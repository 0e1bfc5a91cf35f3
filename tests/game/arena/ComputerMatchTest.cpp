// Matches of the computer against itself. KRAVIX_MATCHES asks for more matches than usual.
#include "game/arena/ComputerMatch.h"

#include "core/balancing/GameVariables.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/ArenaEvents.h"
#include "fight/teams/TagPlayer.h"
#include "fight/teams/TagTeam.h"
#include "support/Asked.h"

#include <gtest/gtest.h>

/// Matches with the same rules as in the game.
class ComputerMatches : public testing::Test
{
protected:
    void SetUp() override { GameVariables::Instance().Load(); }
};

TEST_F(ComputerMatches, GoesTheSameWayAgain)
{
    const MatchReport first = ComputerMatch::Play({.seed = 3}), again = ComputerMatch::Play({.seed = 3});
    EXPECT_TRUE(first.isGood) << first.Line();
    EXPECT_GT(first.Hits(), 10);
    EXPECT_EQ(first.Line(), again.Line());
    EXPECT_NE(first.hash, ComputerMatch::Play({.seed = 4}).hash);
}

TEST_F(ComputerMatches, IsTheSameFromEveryStepThatItIsPutBackTo)
{
    const MatchReport report = ComputerMatch::PlayWithRewinds({.seed = 5});
    EXPECT_TRUE(report.isGood) << report.Line();
    EXPECT_GT(report.Hits(), 10);
    EXPECT_GT(report.rollbacks, 1000);
    EXPECT_EQ(report.hash, ComputerMatch::Play({.seed = 5}).hash);
}

TEST_F(ComputerMatches, EndsAsItsRulesSay)
{
    for (const auto& [rules, by] : {std::pair(eMatchType::SUBMISSION, "submission"),
                                    {eMatchType::LADDER, "move"},
                                    {eMatchType::EVENT_B, "move"},
                                    {eMatchType::EVENT_C, "move"}}) {
        Pairing::rules = rules;
        std::set<std::string> ends;
        for (int seed = 1; seed <= 4; ++seed) ends.insert(ComputerMatch::Play({.seed = seed}).by);
        ends.erase("time");
        EXPECT_EQ(ends, std::set<std::string>{by}) << EnumText(rules);
    }
    Pairing::rules = eMatchType::STANDARD;
}

TEST_F(ComputerMatches, CountsItsPinsForThoseWhoLookOn)
{
    std::vector<int> counts;
    const Connection screen =
        ArenaEvents::OnSetBigScreenCountEvent.Connect([&](int count) { counts.push_back(count); });
    for (int seed = 1; seed < 10 && ComputerMatch::Play({.seed = seed}).by != "pin"; ++seed) counts.clear();
    ASSERT_GE(counts.size(), 3u);
    EXPECT_EQ(std::vector<int>(counts.end() - 3, counts.end()), (std::vector{1, 2, 3}));
}

TEST_F(ComputerMatches, PartnersAreAsGoodAsTheFirstFighters)
{
    Pairing::teamSize = 2;
    int pins = 0;
    const Connection screen = ArenaEvents::OnSetBigScreenCountEvent.Connect([&](int) {
        for (const int side : {1, 2}) // counts pins by a partner who has come into the ring, or of such a partner
            pins += KRN::GetControlsScript(side)->m_myTagPlayer->m_myTeam->m_currentPlayerIndex > 0;
        EXPECT_EQ(TindraRandomAI::Of(1)->aiDifficulty - TindraRandomAI::Of(2)->aiDifficulty, 50);
    });
    int tags = 0;
    for (int seed = 1; seed <= 3; ++seed) {
        const MatchReport report = ComputerMatch::Play({.seed = seed, .difficulties = {80, 30}});
        tags += report.sides[0].tags + report.sides[1].tags;
    }
    Pairing::teamSize = 1;
    EXPECT_GT(tags, 0);
    EXPECT_GT(pins, 0);
}

/// Specials between equal opponents are mostly reversed once. If the opponents saved energy for one that can't be
/// reversed, they would only wait for each other.
TEST_F(ComputerMatches, OfEqualsIsMostlyTurnedRoundOnce)
{
    const int count = Asked("KRAVIX_MATCHES", 24);
    int turned = 0;
    for (int seed = 0; seed < count; ++seed) {
        const MatchReport report = ComputerMatch::Play({.seed = seed});
        turned += report.sides[0].reversals + report.sides[1].reversals > 0;
    }
    EXPECT_GT(turned, count * 3 / 5);
}

TEST_F(ComputerMatches, IsMostlyWonByTheBetterOne)
{
    const int count = Asked("KRAVIX_MATCHES", 24);
    int won = 0;
    MatchReport::Side good, bad;
    const auto add = [](MatchReport::Side& sum, const MatchReport::Side& side) {
        sum.strikes += side.strikes;
        sum.blows += side.blows;
        sum.blocks += side.blocks;
        sum.specials += side.specials;
        sum.reversals += side.reversals;
    };
    for (int seed = 0; seed < count; ++seed) {
        const size_t better = static_cast<size_t>(seed % 2); // each side has the better fighter in turn
        MatchPlan plan{.seed = seed, .difficulties = {10, 10}};
        plan.difficulties[better] = 90;
        const MatchReport report = ComputerMatch::Play(plan);
        EXPECT_TRUE(report.isGood) << seed << ": " << report.Line();
        won += report.winningSide == static_cast<int>(better) + 1;
        add(good, report.sides[better]);
        add(bad, report.sides[1 - better]);
    }
    std::printf("difficulty  won  strikes  blows  blocks  specials  reversals\n");
    for (const auto& [difficulty, wins, side] : {std::tuple(90, won, good), {10, count - won, bad}})
        std::printf("%10d %4d %8d %6d %7d %9d %10d\n", difficulty, wins, side.strikes, side.blows, side.blocks,
                    side.specials, side.reversals);
    EXPECT_GE(won, count * 6 / 10);
    for (const MatchReport::Side& side : {good, bad}) {
        EXPECT_GT(side.blows, count);
        EXPECT_GT(side.blocks, 0);
        EXPECT_GT(side.specials, 0);
    }
}

/// A person who uses all kinds of specials must win more often than one who always uses the same, which the computer
/// soon expects. In fewer matches, chance could hide the difference.
TEST_F(ComputerMatches, IsWonMoreOftenWithAllSpecials)
{
    const int count = Asked("KRAVIX_MATCHES", 48);
    const auto wins = [count](const char* keys) {
        int won = 0;
        for (int seed = 0; seed < count; ++seed)
            won += ComputerMatch::Play({.seed = seed, .difficulties = {0, 35}, .keys = keys}).winningSide == 1;
        return won;
    };
    EXPECT_GT(wins("lojkiu"), wins("jo") + count / 6);
}
