#include "engine/anim/Reach.h"

#include "engine/scene/SceneObject.h"

#include <gtest/gtest.h>

namespace {

/// An arm with a bent elbow, which each call moves from the same pose.
struct Arm
{
    SceneObject& upper = SceneObject::Create("Upper");
    SceneObject& lower = SceneObject::Create("Lower", &upper);
    SceneObject& hand = SceneObject::Create("Hand", &lower);

    Arm()
    {
        lower.SetLocalPosition({0.3f, 0.0f, 0.0f});
        hand.SetLocalPosition({0.0f, 0.3f, 0.0f});
    }
    void Reach(Vec3 place)
    {
        for (SceneObject* joint : {&upper, &lower, &hand}) joint->SetLocalRotation(Quat(1.0f, 0.0f, 0.0f, 0.0f));
        ReachFor(place, upper, lower, hand);
    }
};

}

TEST(Reach, KeepsTheElbowOnItsSideWhereverTheHandIsMoved)
{
    Arm arm;
    Vec3 before{0.0f};
    constexpr int steps = 100;
    // the arm lies along the x axis, and the hand's target moves from above this axis to below it
    for (int i = 0; i <= steps; ++i) {
        const Vec3 place(0.4f, 0.2f - 0.4f * static_cast<float>(i) / steps, 0.01f);
        arm.Reach(place);
        EXPECT_LT(glm::distance(arm.hand.Position(), place), 0.001f);
        if (i > 0) EXPECT_LT(glm::distance(arm.lower.Position(), before), 0.02f) << i;
        before = arm.lower.Position();
    }
}

TEST(Reach, DoesNotTurnTheArmAboutWhenThePlacePassesTheShoulder)
{
    Arm arm;
    Vec3 before{0.0f};
    constexpr int steps = 100;
    for (int i = 0; i <= steps; ++i) {
        arm.Reach({0.2f - 0.4f * static_cast<float>(i) / steps, 0.02f, 0.01f});
        if (i > 0) EXPECT_LT(glm::distance(arm.lower.Position(), before), 0.03f) << i;
        before = arm.lower.Position();
    }
}
