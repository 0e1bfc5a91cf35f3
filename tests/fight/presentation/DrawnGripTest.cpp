#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/MoveInfo.h"
#include "support/RealFight.h"

#include <algorithm>
#include <gtest/gtest.h>

namespace {

/// Lets the attacker seize and throw the opponent, and checks the hand between the two moves.
void ExpectAHandOnTheNeck(const std::string& attacker, const std::string& opponent)
{
    RealFight fight(attacker, opponent);
    ASSERT_TRUE(fight.RunToBell());
    fight.ComeTogether();
    fight.GiveEnergy(1);
    const auto joint = [&](int player, const char* name) { return fight.Fighter(player).character->FindDeep(name); };
    const SceneObject &neck = *joint(2, "Neck"), &left = *joint(1, "HandL"), &right = *joint(1, "HandR");
    float gap = 0.0f;
    const Connection draw = Loop::Draw().Connect([&] {
        gap =
            std::min(glm::distance(neck.Position(), left.Position()), glm::distance(neck.Position(), right.Position()));
    });
    fight.Press(1, eButton::MOVE_2);
    const auto isIn = [&](eReversalResult part) {
        const Ptr<MoveInfo>& move = fight.Fighter(1).currentMove;
        return move && move->m_reversalType == part;
    };
    ASSERT_TRUE(fight.RunUntil([&] { return isIn(eReversalResult::INIT_2); }));
    ASSERT_TRUE(fight.RunUntil([&] { return isIn(eReversalResult::SUCCESS); }));
    float farthest = 0.0f;
    for (int i = 0; i < 20; ++i) {
        fight.RunFrames(1);
        farthest = std::max(farthest, gap);
    }
    EXPECT_LT(farthest, 0.25f) << attacker << " against " << opponent;
}

}

TEST(DrawnGrip, KeepsAHandOnTheOpponentFromTheStruggleIntoTheThrow) { ExpectAHandOnTheNeck("Granite", "Mantis"); }

TEST(DrawnGrip, KeepsAHandOnAnOpponentWhomShortArmsHardlyReach) { ExpectAHandOnTheNeck("Velvet", "Thunder"); }
