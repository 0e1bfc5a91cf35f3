#include "engine/anim/Reach.h"

#include "engine/scene/SceneObject.h"

#include <gtest/gtest.h>

TEST(Reach, KeepsTheElbowOnItsSideWhereverTheHandIsMoved)
{
    SceneObject& upper = SceneObject::Create("Upper");
    SceneObject& lower = SceneObject::Create("Lower", &upper);
    SceneObject& hand = SceneObject::Create("Hand", &lower);
    lower.SetLocalPosition({0.3f, 0.0f, 0.0f});
    hand.SetLocalPosition({0.0f, 0.3f, 0.0f});
    Vec3 before{0.0f};
    constexpr int steps = 100;
    for (int i = 0; i <= steps; ++i) { // from above the elbow's direction to below it
        for (SceneObject* joint : {&upper, &lower, &hand}) joint->SetLocalRotation(Quat(1.0f, 0.0f, 0.0f, 0.0f));
        const Vec3 place(0.4f, 0.2f - 0.4f * static_cast<float>(i) / steps, 0.01f);
        ReachFor(place, upper, lower, hand);
        EXPECT_LT(glm::distance(hand.Position(), place), 0.001f);
        if (i > 0) EXPECT_LT(glm::distance(lower.Position(), before), 0.02f) << i;
        before = lower.Position();
    }
}
