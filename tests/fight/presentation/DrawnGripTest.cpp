#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/camera/ViewKeeper.h"
#include "fight/controller/ControlsScript.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/flow/Reversals.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "support/RealFight.h"

#include <algorithm>
#include <cmath>
#include <gtest/gtest.h>
#include <utility>
#include <vector>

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
        if (ViewKeeper::ShowsFace()) return; // the neck isn't drawn then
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
    EXPECT_LT(farthest, 0.26f) << attacker << " against " << opponent;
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

TEST(DrawnGrip, KeepsHandsOffTheNeckWhileAFighterStepsUpOrBreaksFree)
{
    RealFight fight("Polar", "Mantis");
    ASSERT_TRUE(fight.RunToBell());
    fight.ComeTogether();
    for (const int player : {1, 2}) fight.GiveEnergy(player);
    const auto runUntil = [&](int player, eReversalResult part) {
        return fight.RunUntil([&] {
            const Ptr<MoveInfo>& move = fight.Fighter(player).currentMove;
            return move && move->m_reversalType == part;
        });
    };
    float nearest = 1.0f; // metres from the other fighter's neck to the nearer hand
    const auto watch = [&](int player, int frames) {
        nearest = 1.0f;
        const Connection draw = Loop::Draw().Connect([&] {
            for (const char* hand : {"HandL", "HandR"})
                nearest =
                    std::min(nearest, glm::distance(fight.Fighter(player).character->FindDeep(hand)->Position(),
                                                    fight.Fighter(3 - player).character->FindDeep("Neck")->Position()));
        });
        fight.RunFrames(frames);
    };
    fight.Press(2, eButton::MOVE_3);
    ASSERT_TRUE(runUntil(2, eReversalResult::INIT_1));
    watch(2, 12);
    EXPECT_GT(nearest, 0.4f) << "The attacker steps up";
    ASSERT_TRUE(fight.RunUntil([&] { return !Reversals::Offered(fight.Fighter(1)).empty(); }, 3.0f));
    fight.Press(1, eButton::MOVE_3);
    ASSERT_TRUE(runUntil(1, eReversalResult::REACTION_REVERSE));
    fight.RunFrames(15); // lets go
    watch(1, 15);
    EXPECT_GT(nearest, 0.3f) << "The opponent breaks free";
}

TEST(DrawnGrip, LetsTheOpponentLeanIntoALockInsteadOfDroppingIntoIt)
{
    for (const char* opponent : {"Titan", "Oak", "Baker", "Falcon"}) {
        RealFight fight("Thunder", opponent);
        ASSERT_TRUE(fight.RunToBell());
        fight.ComeTogether();
        fight.GiveEnergy(1);
        const SceneObject& figure = *fight.Fighter(2).character;
        const SceneObject &head = *figure.FindDeep("Head"), &hips = *figure.FindDeep("Hips");
        std::vector<Vec3> places; // of the head, as seen from the hips
        const Connection draw = Loop::Draw().Connect([&] { places.push_back(head.Position() - hips.Position()); });
        fight.Press(1, eButton::MOVE_3);
        ASSERT_TRUE(fight.RunUntil([&] {
            const Ptr<MoveInfo>& move = fight.Fighter(1).currentMove;
            return move && move->m_reversalType == eReversalResult::INIT_2;
        }));
        fight.RunFrames(12);
        constexpr size_t moment = 3; // frames
        float way = 0.0f;            // metres in that time
        for (size_t i = moment; i < places.size(); ++i)
            way = std::max(way, glm::distance(places[i - moment], places[i]));
        EXPECT_LT(way, 0.16f) << opponent;
    }
}

TEST(DrawnGrip, LetsTheFirstBlowTouchInTheFrameInWhichTheFightCountsIt)
{
    for (const auto& [attacker, opponent] : {std::pair{"Comet", "Titan"}, {"Falcon", "Oak"}, {"Juniper", "Granite"}}) {
        RealFight fight(attacker, opponent);
        ASSERT_TRUE(fight.RunToBell());
        fight.ComeTogether();
        fight.GiveEnergy(1);
        const SceneObject& chest = *fight.Fighter(2).character->FindDeep("Chest");
        float gap = 0.0f; // metres from the middle of the chest to the nearest hand or foot
        const Connection draw = Loop::Draw().Connect([&] {
            gap = 1.0f;
            for (const char* limb : {"HandL", "HandR", "FootL", "FootR"})
                gap = std::min(gap,
                               glm::distance(fight.Fighter(1).character->FindDeep(limb)->Position(), chest.Position()));
        });
        fight.Press(1, eButton::MOVE_3);
        ASSERT_TRUE(fight.RunUntil([&] {
            const Ptr<MoveInfo>& move = fight.Fighter(1).currentMove;
            return move && move->hitConfirmOnStrike;
        }));
        EXPECT_LT(gap, 0.42f) << attacker << " against " << opponent;
    }
}

TEST(DrawnGrip, DrivesTheStruckBodyBackAsSoonAsTheFirstBlowCounts)
{
    for (const char* attacker : {"Polar", "Comet"}) { // who ram with the head, and kick backwards
        RealFight fight(attacker, "Baker");
        ASSERT_TRUE(fight.RunToBell());
        fight.ComeTogether();
        fight.GiveEnergy(1);
        const SceneObject& chest = *fight.Fighter(2).character->FindDeep("Chest");
        Vec3 place(0.0f);
        const Connection draw = Loop::Draw().Connect([&] { place = chest.Position(); });
        fight.Press(1, eButton::MOVE_3);
        ASSERT_TRUE(fight.RunUntil([&] {
            const Ptr<MoveInfo>& move = fight.Fighter(1).currentMove;
            return move && move->hitConfirmOnStrike;
        }));
        const Vec3 before = place;
        fight.RunFrames(3);
        EXPECT_GT(glm::distance(place, before), 0.08f) << attacker;
    }
}

TEST(DrawnGrip, LetsAFighterWhoseBackKickIsBlockedTurnRoundInOneMovement)
{
    RealFight fight("Comet", "Titan");
    ASSERT_TRUE(fight.RunToBell());
    fight.ComeTogether();
    fight.GiveEnergy(1);
    const SceneObject& hips = *fight.Fighter(1).character->FindDeep("Hips");
    Quat before = hips.Rotation();
    float widest = 0.0f; // degrees in a frame
    const Connection draw = Loop::Draw().Connect([&] {
        const float same = std::min(std::abs(glm::dot(std::exchange(before, hips.Rotation()), hips.Rotation())), 1.0f);
        widest = std::max(widest, Degrees(2.0f * std::acos(same)));
    });
    fight.Hold(2, "P2Button5"); // blocks
    fight.Press(1, eButton::MOVE_3);
    ASSERT_TRUE(fight.RunUntil([&] { return !!fight.Fighter(1).currentMove; }));
    ASSERT_TRUE(fight.RunUntil([&] { return !fight.Fighter(1).currentMove; }));
    fight.RunFrames(30);
    EXPECT_GT(widest, 5.0f);
    EXPECT_LT(widest, 40.0f);
}

TEST(DrawnGrip, LetsAKickThatMeetsNobodyGoBackAtOnce)
{
    RealFight fight("Comet", "Titan");
    ASSERT_TRUE(fight.RunToBell());
    fight.GiveEnergy(1);
    const SceneObject& foot = *fight.Fighter(1).character->FindDeep("FootR");
    float now = 0.0f, highest = 0.0f; // metres
    const Connection draw = Loop::Draw().Connect([&] { highest = std::max(highest, now = foot.Position().y); });
    fight.Press(1, eButton::MOVE_3);
    ASSERT_TRUE(fight.RunUntil([&] { return !!fight.Fighter(1).currentMove; }));
    fight.Press(2, eButton::DASH_BACK);
    ASSERT_TRUE(fight.RunUntil([&] { return !fight.Fighter(1).currentMove; }));
    ASSERT_FLOAT_EQ(fight.Health(2), 1000.0f) << "The kick has met the opponent";
    EXPECT_GT(highest, 0.7f);
    EXPECT_LT(now, 0.4f);
}

TEST(DrawnGrip, ShowsNoBeginningOfASpecialTwiceInARow)
{
    RealFight fight("Baker", "Oak");
    ASSERT_TRUE(fight.RunToBell());
    const SceneObject& foot = *fight.Fighter(1).character->FindDeep("FootR");
    float highest = 0.0f; // metres that the attacker's foot is lifted until the opponent staggers back
    const Connection draw = Loop::Draw().Connect([&] {
        const Ptr<MoveInfo>& move = fight.Fighter(1).currentMove;
        if (move && move->m_reversalType == eReversalResult::INIT_1) highest = std::max(highest, foot.Position().y);
    });
    constexpr float lifted = 0.5f;
    for (const bool isWithFoot : {false, true, false}) {
        highest = 0.0f;
        ASSERT_TRUE(fight.RunUntil([&] { return !fight.Fighter(1).currentMove && !fight.Fighter(2).currentMove; }));
        fight.ComeTogether();
        fight.GiveEnergy(1);
        fight.Press(1, eButton::MOVE_3);
        ASSERT_TRUE(fight.RunUntil([&] {
            const Ptr<MoveInfo>& move = fight.Fighter(1).currentMove;
            return move && move->m_reversalType == eReversalResult::SUCCESS;
        }));
        EXPECT_EQ(highest > lifted, isWithFoot) << highest;
    }
}

TEST(DrawnGrip, LetsAnAttackerCatchTheFootAlsoInTheSecondHoldInARow)
{
    RealFight fight("Oak", "Baker");
    ASSERT_TRUE(fight.RunToBell());
    const SceneObject& hips = *fight.Fighter(2).character->FindDeep("Hips");
    float nearest = 1.0f; // metres from the attacker's hands to the feet of the opponent, who still stands
    const Connection draw = Loop::Draw().Connect([&] {
        constexpr float standing = 0.55f; // with bent knees
        const Ptr<MoveInfo>& move = fight.Fighter(1).currentMove;
        if (!move || !move->m_isPinType || hips.Position().y < standing) return;
        for (const char* hand : {"HandL", "HandR"})
            for (const char* foot : {"FootL", "FootR"})
                nearest = std::min(nearest, glm::distance(fight.Fighter(1).character->FindDeep(hand)->Position(),
                                                          fight.Fighter(2).character->FindDeep(foot)->Position()));
    });
    const Connection held = QuickTimeEvents::OnQTEDisplayEvent.Connect([](QTEInfo::EventType type, float, auto&&) {
        QuickTimeEvents::OnQTEResult(type, QuickTimeEvents::EventResult::SUCCESS, 0);
    });
    MoveMapBase& moves = *fight.Fighter(1).GetMyMoveMap();
    moves.SetSpecialSlot(eButton::MOVE_2, moves.GetCardFromDeckByMyButton(eMyButton::Ankle_Lock));
    for (const char* time : {"first", "second"}) {
        nearest = 1.0f;
        ASSERT_TRUE(fight.RunUntil([&] { return !fight.Fighter(1).currentMove && !fight.Fighter(2).currentMove; }));
        fight.ComeTogether();
        fight.GiveEnergy(1);
        fight.Press(1, eButton::MOVE_2);
        ASSERT_TRUE(fight.RunUntil([&] { return nearest < 1.0f && hips.Position().y < 0.4f; }));
        EXPECT_LT(nearest, 0.2f) << time;
    }
}
