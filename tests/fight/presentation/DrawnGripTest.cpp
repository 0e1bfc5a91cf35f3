#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/MoveInfo.h"
#include "support/RealFight.h"

#include <algorithm>
#include <gtest/gtest.h>

namespace {

/// Lets the attacker seize the opponent, and checks the hand for so many frames from the beginning of this part on.
void ExpectAHandOnTheNeck(const std::string& attacker, const std::string& opponent, eButton special,
                          eReversalResult part, int frames)
{
    RealFight fight(attacker, opponent);
    ASSERT_TRUE(fight.RunToBell());
    fight.ComeTogether();
    fight.GiveEnergy(1);
    const auto joint = [&](int player, const char* name) { return fight.Fighter(player).character->FindDeep(name); };
    const SceneObject &neck = *joint(2, "Neck"), &left = *joint(1, "FingersL"), &right = *joint(1, "FingersR");
    float gap = 0.0f; // metres from the neck to the nearer hand's knuckles, since it's the palm that holds
    const Connection draw = Loop::Draw().Connect([&] {
        gap =
            std::min(glm::distance(neck.Position(), left.Position()), glm::distance(neck.Position(), right.Position()));
    });
    fight.Press(1, special);
    ASSERT_TRUE(fight.RunUntil([&] {
        const Ptr<MoveInfo>& move = fight.Fighter(1).currentMove;
        return move && move->m_reversalType == part;
    }));
    float farthest = 0.0f;
    for (int i = 0; i < frames; ++i) {
        fight.RunFrames(1);
        farthest = std::max(farthest, gap);
    }
    EXPECT_LT(farthest, 0.25f) << attacker << " against " << opponent;
}

}

TEST(DrawnGrip, KeepsAHandOnTheOpponentFromTheStruggleIntoTheThrow)
{
    ExpectAHandOnTheNeck("Granite", "Mantis", eButton::MOVE_2, eReversalResult::SUCCESS, 20);
}

TEST(DrawnGrip, KeepsAHandOnAnOpponentWhomShortArmsHardlyReach)
{
    ExpectAHandOnTheNeck("Velvet", "Thunder", eButton::MOVE_2, eReversalResult::SUCCESS, 20);
}

TEST(DrawnGrip, KeepsAHandOnTheOpponentBetweenBlowsAndUntilTheSpecialIsChosen)
{
    ExpectAHandOnTheNeck("Granite", "Mantis", eButton::MOVE_1, eReversalResult::INIT_2, 180);
}
