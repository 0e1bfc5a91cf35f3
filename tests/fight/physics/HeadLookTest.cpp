/*
 * Runs a head-look script through whole frames of the loop and measures how far the head has
 * turned from the z axis, before, during and after a pause of the script.
 */
#include "fight/physics/HeadLookScript.h"

#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"

#include <cmath>
#include <gtest/gtest.h>

TEST(HeadLook, TurnsTheHeadGraduallyWhenItIsSwitchedOnAgain)
{
    SceneObject &body = SceneObject::Create("Body"), &neck = SceneObject::Create("Neck", &body),
                &head = SceneObject::Create("Head", &neck);
    auto& look = body.Add<HeadLookScript>();
    BendingSegment segment;
    segment.firstTransform = segment.lastTransform = head;
    segment.bendingMultiplier = 1.0f;
    segment.thresholdAngleDifference = 0.0f;
    segment.maxAngleDifference = 90.0f;
    segment.maxBendingAngle = 60.0f;
    segment.responsiveness = 4.0f;
    look.segments = {segment};
    // This lies 45 degrees to the side, so the head can end beyond the 30 degrees expected below.
    look.target = {5.0f, 0.0f, 5.0f};
    const auto turned = [&] { // degrees by which the head is turned in the next picture
        Loop::Frame(1.0f / 60.0f);
        // Rounding can lift the cosine slightly above 1, where acos would give NaN.
        return Degrees(std::acos(std::min(head.Forward().z, 1.0f)));
    };
    for (int i = 0; i < 120; ++i) turned();
    EXPECT_GT(turned(), 30.0f);
    look.SetEnabled(false);
    EXPECT_LT(turned(), 0.1f);
    look.SetEnabled(true);
    EXPECT_LT(turned(), 8.0f);
    for (int i = 0; i < 120; ++i) turned();
    EXPECT_GT(turned(), 30.0f);
}
