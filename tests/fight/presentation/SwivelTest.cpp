// Knees and elbows give way to the opponent's limbs, while hands and feet stay where they are.
#include "fight/presentation/Swivel.h"

#include "fight/presentation/PosedActor.h"

#include <gtest/gtest.h>

namespace {

/// A part of the opponent's leg that crosses the limb's middle joint, a little to one side.
Capsule Across(const Limb& limb, float radius)
{
    constexpr float aside = 0.02f, half = 0.2f; // metres
    const Vec3 joint = limb.lower->Position() + Vec3(0.0f, 0.0f, aside);
    return {joint - Vec3(0.0f, half, 0.0f), joint + Vec3(0.0f, half, 0.0f), radius, true};
}

}

TEST(Swivel, TurnsAJointOutOfTheOpponentsLimb)
{
    constexpr float radius = 0.05f, longEnough = 1.0f; // metres; seconds after which every movement is over
    const PosedActor fighter("IdleLight", "Falcon", 0.0f, false);
    for (const char* end : {"HandL", "FootR"}) {
        const Limb limb(fighter.figure, end);
        const Capsule other = Across(limb, radius);
        const Vec3 root = limb.upper->Position(), tip = limb.end->Position();
        ASSERT_GT(other.DepthOf(limb.lower->Position()), 0.0f);
        Swivel(0.03f, 1.5f).Bend(limb, {}, {other}, longEnough);
        EXPECT_LT(other.DepthOf(limb.lower->Position()), 0.0f) << end;
        EXPECT_LT(glm::distance(root, limb.upper->Position()), 0.001f) << end;
        EXPECT_LT(glm::distance(tip, limb.end->Position()), 0.001f) << end;
    }
}
