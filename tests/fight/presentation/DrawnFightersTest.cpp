#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/flow/Decisions.h"
#include "fight/hands/Hands.h"
#include "fight/moves/MoveInfo.h"
#include "support/RealFight.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <gtest/gtest.h>
#include <set>
#include <utility>

namespace {

/// Strikes the second fighter once. False if the blow doesn't land.
bool LandBlow(RealFight& fight)
{
    const float health = fight.Health(2);
    fight.Press(1, eButton::TAP);
    return fight.RunUntil([&] { return fight.Health(2) < health; });
}

/// How far the second fighter's head is drawn from its place in the guard, relative to the hips.
class BentTrunk
{
public:
    explicit BentTrunk(RealFight& fight)
        : m_head(*fight.Fighter(2).character->FindDeep("Head")), m_hips(*fight.Fighter(2).character->FindDeep("Hips"))
    {
        constexpr int frames = 60;
        for (int i = 0; i < frames; ++i) {
            fight.RunFrames(1);
            m_onGuard += m_drawn / static_cast<float>(frames); // fighters sway, and rest, while they wait
        }
    }
    float Metres() const { return glm::distance(m_drawn, m_onGuard); }

private:
    const SceneObject &m_head, &m_hips;
    Vec3 m_drawn{0.0f}, m_onGuard{0.0f};
    Connection m_draw = Loop::Draw().Connect([this] { m_drawn = m_head.Position() - m_hips.Position(); });
};

}

TEST(DrawnFighters, HangBackAfterABlowUnlessTheyStandLikeAWallAndStraightenUpWithoutStoopingForward)
{
    for (const char* struck : {"Falcon", "Baker", "Titan"}) {
        RealFight fight("Oak", struck);
        ASSERT_TRUE(fight.RunToBell());
        fight.ComeTogether();
        const SceneObject& figure = *fight.Fighter(2).character;
        const SceneObject &head = *figure.FindDeep("Head"), &hips = *figure.FindDeep("Hips");
        float lean = 0.0f; // radians that the trunk leans forward
        const Connection draw = Loop::Draw().Connect([&] {
            const Vec3 trunk = head.Position() - hips.Position();
            lean = std::atan2(glm::dot(trunk, figure.Forward()), trunk.y);
        });
        const auto leansIn = [&](int frames) {
            std::vector<float> leans;
            for (int i = 0; i < frames; ++i) {
                fight.RunFrames(1);
                leans.push_back(lean);
            }
            return leans;
        };
        const float onGuard = std::ranges::max(leansIn(60)); // a fighter who waits leans to and fro
        ASSERT_TRUE(LandBlow(fight));
        const std::vector<float> leans = leansIn(80);
        const auto farthest = std::ranges::min_element(leans);
        EXPECT_LT(*std::max_element(farthest, leans.end()), onGuard + 0.15f) << struck << " stoops";
        if (struck == std::string("Titan")) {
            EXPECT_GT(*farthest, -0.2f) << "a powerhouse is thrown back";
            continue;
        }
        EXPECT_LT(*farthest, -0.3f) << struck;
        const auto isUpright = [](float now) { return now > 0.0f; };
        EXPECT_GE(std::find_if(farthest, leans.end(), isUpright) - farthest, 14) << struck << " whips back";
    }
}

TEST(DrawnFighters, MoveEvenlyOnFastScreensAndAreNeverSeenOnTheWayToWhereTheyArePut)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    ControlsScript& fighter = *KRN::GetControlsScript(1);
    const SceneObject& body = fighter.Object();
    float drawn = 0.0f;
    const Connection draw = Loop::Draw().Connect([&] { drawn = body.Position().x; });
    const auto way = [&] {
        const float before = drawn;
        Loop::Frame(1.0f / 180.0f);
        return drawn - before;
    };

    fight.Press(1, eButton::DASH_FORWARD);
    for (int i = 0; i < 30; ++i) way();
    std::vector<float> ways;
    int moves = 0;
    for (int i = 0; i < 30; ++i) {
        const Vec3 left = body.Position();
        ways.push_back(way());
        moves += body.Position() != left;
    }
    const auto [least, most] = std::ranges::minmax(ways);
    EXPECT_GT(least, 0.01f);
    EXPECT_LT(most, 1.5f * least);
    EXPECT_EQ(moves, 10) << "only the steps of the fight should move the fighter's body, apart from the drawing";

    fight.RunFrames(40);
    const float old = drawn, put = KRN::config->roundOptions.p1XPosition;
    ASSERT_GT(old - put, 0.5f);
    KRN::DelaySynchronizedSteps({&fighter, &ControlsScript::ResetData, false}, 1);
    for (int i = 0; i < 12; ++i) {
        way();
        EXPECT_GT(std::abs(drawn - (old + put) / 2.0f), (old - put) / 4.0f) << i;
    }
    EXPECT_NEAR(drawn, put, 0.15f);
}

TEST(DrawnFighters, AreSeenStruckWhileTheFightHoldsItsBreath)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    fight.ComeTogether();
    const SceneObject& head = *fight.Fighter(2).character->FindDeep("Head");
    Vec3 drawn{0.0f};
    const Connection draw = Loop::Draw().Connect([&] { drawn = head.Position(); });

    fight.Press(1, eButton::TAP);
    Vec3 onGuard{0.0f};
    const float health = fight.Health(2);
    ASSERT_TRUE(fight.RunUntil([&] {
        if (fight.Health(2) < health) return true;
        onGuard = head.Position();
        return false;
    }));
    fight.RunFrames(2);
    EXPECT_GT(glm::distance(onGuard, drawn), 0.15f);
}

TEST(DrawnFighters, LeapWithNoLimbWhenTheyAreStruck)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    fight.ComeTogether();
    const SceneObject &hips = *fight.Fighter(2).character->FindDeep("Hips"),
                      &hand = *fight.Fighter(2).character->FindDeep("HandL");
    Vec3 place{0.0f};
    float farthest = 0.0f;
    const Connection draw = Loop::Draw().Connect([&] {
        const Vec3 before = std::exchange(place, hand.Position() - hips.Position());
        if (before != Vec3(0.0f)) farthest = std::max(farthest, glm::distance(before, place));
    });
    const float health = fight.Health(2);
    for (int blow = 0; blow < 4; ++blow) {
        fight.Press(1, blow % 2 == 0 ? eButton::TAP : eButton::RIGHT_SWIPE);
        fight.RunFrames(40);
    }
    EXPECT_LT(fight.Health(2), health);
    EXPECT_LT(farthest, 0.3f) << "metres in a frame";
}

TEST(DrawnFighters, StaggerForAThirdOfASecondAfterAWeakBlow)
{
    RealFight fight("Falcon", "Oak");
    ASSERT_TRUE(fight.RunToBell());
    fight.ComeTogether();
    const BentTrunk trunk(fight);
    ASSERT_TRUE(LandBlow(fight));
    int frames = 0;
    for (int i = 0; i < 60; ++i) {
        fight.RunFrames(1);
        frames += trunk.Metres() > 0.2f;
    }
    EXPECT_GE(frames, 20);
    EXPECT_LT(frames, 40);
}

TEST(DrawnFighters, StumbleOnTheirFeetWhenAKickDrivesThemBack)
{
    RealFight fight("Walrus", "Comet");
    ASSERT_TRUE(fight.RunToBell());
    fight.ComeTogether();
    const SceneObject& figure = *fight.Fighter(2).character;
    const std::array<const SceneObject*, 3> joints{figure.FindDeep("Hips"), figure.FindDeep("ToeL"),
                                                   figure.FindDeep("ToeR")};
    std::array<Vec3, 3> places{}, ways{};
    const Connection draw = Loop::Draw().Connect([&] {
        for (size_t i = 0; i < joints.size(); ++i)
            ways[i] = joints[i]->Position() - std::exchange(places[i], joints[i]->Position());
    });
    const float health = fight.Health(2);
    fight.Press(1, eButton::RIGHT_SWIPE);
    ASSERT_TRUE(fight.RunUntil([&] { return fight.Health(2) < health; }));
    float driven = 0.0f;
    int gliding = 0; // frames in which neither foot stands
    for (int i = 0; i < 50; ++i) {
        fight.RunFrames(1);
        constexpr float still = 0.03f; // metres in a frame
        driven += std::abs(ways[0].x);
        gliding += glm::length(ways[1]) > still && glm::length(ways[2]) > still;
    }
    EXPECT_GT(driven, 0.8f);
    EXPECT_LT(gliding, 10);
}

TEST(DrawnFighters, TurnTheirHeadsAwayFromTheFistThatStrikes)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    fight.ComeTogether();
    const SceneObject& head = *fight.Fighter(2).character->FindDeep("Head");
    float drawn = 0.0f;
    const Connection draw = Loop::Draw().Connect([&] { drawn = head.Forward().z; });
    std::array<float, 2> turns{}; // the first two taps are a jab with the front fist and a cross with the other one
    for (float& turn : turns) {
        ASSERT_TRUE(LandBlow(fight));
        fight.RunFrames(9);
        turn = drawn;
    }
    EXPECT_GT(turns[0], turns[1] + 0.5f) << "The camera is at negative z, and heads are drawn a little turned to it.";
}

TEST(DrawnFighters, StayBentWhenTheNextBlowOfASeriesLands)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    fight.ComeTogether();
    const BentTrunk trunk(fight);
    ASSERT_TRUE(LandBlow(fight));
    fight.RunFrames(9);
    ASSERT_TRUE(LandBlow(fight));
    const float before = trunk.Metres();
    EXPECT_GT(before, 0.1f);
    for (int i = 0; i < 6; ++i) {
        fight.RunFrames(1);
        EXPECT_GT(trunk.Metres(), 0.75f * before) << i;
    }
}

TEST(DrawnFighters, GiveWayBehindTheArmsThatBlock)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    fight.ComeTogether();
    Decisions::Make(2, Decisions::Kind::Computer, static_cast<int>(Hands::Act::HoldBlock));
    fight.RunFrames(40);
    ASSERT_TRUE(fight.Fighter(2).isBlocking);
    const SceneObject& hips = *fight.Fighter(2).character->FindDeep("Hips");
    float lowest = 9.0f;
    const Connection draw = Loop::Draw().Connect([&] { lowest = std::min(lowest, hips.Position().y); });
    fight.RunFrames(20);
    const float before = std::exchange(lowest, 9.0f);
    fight.Press(1, eButton::TAP);
    fight.RunFrames(40);
    EXPECT_LT(lowest, before - 0.04f) << "the knees give";
}

TEST(DrawnFighters, BlockWithWholeArmsAfterAWeakBlow)
{
    RealFight fight("Falcon", "Titan"); // the blow is weak, since Titan is heavier
    ASSERT_TRUE(fight.RunToBell());
    fight.ComeTogether();
    const SceneObject &hand = *fight.Fighter(2).character->FindDeep("HandL"),
                      &chest = *fight.Fighter(2).character->FindDeep("Chest");
    const auto place = [&] { return chest.ToLocal(hand.Position()); };
    Vec3 drawn{0.0f};
    const Connection draw = Loop::Draw().Connect([&] { drawn = place(); });
    const float health = fight.Health(2);
    fight.Press(1, eButton::TAP);
    ASSERT_TRUE(fight.RunUntil([&] { return fight.Health(2) < health; }));
    fight.RunFrames(60);
    Decisions::Make(2, Decisions::Kind::Computer, static_cast<int>(Hands::Act::HoldBlock));
    fight.RunFrames(40);
    ASSERT_TRUE(fight.Fighter(2).isBlocking);
    EXPECT_LT(glm::distance(drawn, place()), 0.06f);
}

TEST(DrawnFighters, WaitInGuardsOfTheirOwnWhichTheFightDoesNotSee)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    const SceneObject& hand = *fight.Fighter(1).character->FindDeep("HandL");
    Vec3 drawn{0.0f};
    const Connection draw = Loop::Draw().Connect([&] { drawn = hand.Position(); });
    fight.RunFrames(60);
    EXPECT_GT(glm::distance(drawn, hand.Position()), 0.1f);
}

TEST(DrawnFighters, BrakeWithTheirFeetOnTheMatWhereTheOpponentStopsThem)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    const SceneObject &figure = *fight.Fighter(1).character, &toe = *figure.FindDeep("ToeL");
    const auto apart = [&] {
        return std::abs(fight.Fighter(1).Object().Position().x - fight.Fighter(2).Object().Position().x);
    };
    fight.Press(1, eButton::DASH_FORWARD);
    fight.Press(2, eButton::DASH_FORWARD);
    constexpr float touching = 1.25f;
    ASSERT_TRUE(fight.RunUntil([&] { return apart() < touching; }));
    ASSERT_TRUE(fight.Fighter(1).currentMove) << "the fight's own clip should still run";
    fight.RunFrames(6);
    float way = 0.0f;
    Vec3 place{0.0f};
    const Connection draw = Loop::Draw().Connect([&] {
        const Vec3 before = std::exchange(place, toe.Position());
        if (before != Vec3(0.0f)) way += glm::distance(before, place);
    });
    fight.RunFrames(12);
    EXPECT_LT(way, 0.15f) << "metres that the foot moves while the body stands";
}

TEST(DrawnFighters, LeapBackWithBothFeetAndLandInTheKnees)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    fight.ComeTogether();
    fight.RunFrames(60);
    const SceneObject& figure = *fight.Fighter(1).character;
    const std::array toes{figure.FindDeep("ToeL"), figure.FindDeep("ToeR")};
    const SceneObject& hips = *figure.FindDeep("Hips");
    constexpr float lifted = 0.08f; // metres
    int inTheAir = 0;
    float before = 0.0f, lowest = 9.0f, slide = 0.0f;
    std::array<Vec3, 2> places{};
    const Connection draw = Loop::Draw().Connect([&] {
        const bool flies = std::ranges::all_of(toes, [](const auto* toe) { return toe->Position().y > lifted; });
        inTheAir += flies;
        if (inTheAir > 0 && !flies) lowest = std::min(lowest, hips.Position().y);
        if (inTheAir == 0) before = std::max(before, hips.Position().y);
        for (size_t i = 0; i < toes.size(); ++i) {
            const Vec3 old = std::exchange(places[i], toes[i]->Position());
            if (old != Vec3(0.0f) && std::max(old.y, places[i].y) < lifted / 2.0f)
                slide = std::max(slide, glm::distance(old, places[i]));
        }
    });
    fight.Press(1, eButton::DASH_BACK);
    fight.RunFrames(40);
    EXPECT_GE(inTheAir, 4) << "frames";
    EXPECT_LE(inTheAir, 12) << "frames";
    EXPECT_LT(lowest, before - 0.08f) << "the knees don't give way at the landing";
    EXPECT_LT(slide, 0.04f) << "metres by which a foot slides over the mat in a frame";
}

TEST(DrawnFighters, AreAfterwardsExactlyAsTheStepLeftThem)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    std::vector<std::pair<const SceneObject*, Pose>> stepped;
    const std::function<void(const SceneObject&)> collect = [&](const SceneObject& joint) {
        stepped.emplace_back(&joint, joint.LocalPose());
        for (int i = 0; i < joint.ChildCount(); ++i) collect(joint.Child(i));
    };
    const Connection step = Loop::AfterFixedStep().Connect([&] {
        stepped.clear();
        for (const int player : {1, 2}) collect(fight.Fighter(player).Object());
    });
    std::set<std::string> changed;
    for (int frame = 0; frame < 1500; ++frame) {
        if (frame % 50 == 10) fight.Press(1, frame % 100 == 10 ? eButton::TAP : eButton::DASH_FORWARD);
        if (frame % 70 == 20) fight.Press(2, eButton::TAP);
        fight.RunFrames(1);
        for (const auto& [joint, pose] : stepped)
            if (joint->LocalPose() != pose) changed.insert(joint->Name());
    }
    EXPECT_EQ(changed, std::set<std::string>());
}

TEST(DrawnFighters, AreInTheHoldAsSoonAsTheHandsArrive)
{
    RealFight fight("Thunder", "Mantis");
    ASSERT_TRUE(fight.RunToBell());
    fight.ComeTogether();
    fight.GiveEnergy(1);
    const auto joint = [&](int player, const char* name) { return fight.Fighter(player).character->FindDeep(name); };
    const SceneObject &seized = *joint(2, "HandR"), &neck = *joint(2, "Neck"), &holding = *joint(1, "HandL");
    Vec3 hand{0.0f};
    float step = 0.0f, gap = 0.0f;
    const Connection draw = Loop::Draw().Connect([&] {
        const Vec3 now = seized.Position() - fight.Fighter(2).Object().Position();
        step = glm::distance(std::exchange(hand, now), now);
        gap = glm::distance(neck.Position(), holding.Position());
    });
    fight.RunFrames(2);

    fight.Press(1, eButton::MOVE_3);
    const auto isIn = [&](eReversalResult part) {
        const Ptr<MoveInfo>& move = fight.Fighter(1).currentMove;
        return move && move->m_reversalType == part;
    };
    float farthest = 0.0f;
    ASSERT_TRUE(fight.RunUntil([&] {
        farthest = std::max(farthest, step);
        return isIn(eReversalResult::INIT_2);
    }));
    EXPECT_LT(gap, 0.25f);
    for (int i = 0; i < 10; ++i) {
        fight.RunFrames(1);
        farthest = std::max(farthest, step);
    }
    EXPECT_LT(farthest, 0.25f);
}
