// Elbows and knees don't jump to the other side, whatever leads hands and feet.
#include "fight/presentation/SteadyLimbs.h"

#include "fight/presentation/PosedActor.h"

#include <gtest/gtest.h>

TEST(SteadyLimbs, LetElbowsAndKneesSwingRoundInsteadOfJumping)
{
    constexpr float frame = 1.0f / 60.0f, farthest = 0.11f; // seconds; metres that a joint moves at most in a frame
    PosedActor fighter("IdleLight", "Falcon", 0.0f, false);
    for (const char* end : {"HandL", "FootR"}) {
        const Limb limb(fighter.figure, end);
        SteadyLimbs steady;
        steady.BelongTo(fighter.figure);
        steady.Bend(frame);
        Vec3 joint = limb.lower->Position();
        const Vec3 tip = limb.end->Position(), axis = glm::normalize(tip - limb.upper->Position());
        const Quat facing = limb.end->Rotation(), upper = limb.upper->Rotation();
        const Vec3 otherSide = limb.upper->Position() + glm::angleAxis(2.5f, axis) * (joint - limb.upper->Position());
        ASSERT_GT(glm::distance(joint, otherSide), 2.0f * farthest) << end;
        for (int i = 0; i < 20; ++i) {
            limb.upper->SetRotation(glm::angleAxis(2.5f, axis) * upper); // something keeps the joint on the other side
            steady.Bend(frame);
            EXPECT_LT(glm::distance(joint, limb.lower->Position()), farthest) << end << " in frame " << i;
            EXPECT_LT(glm::distance(tip, limb.end->Position()), 0.001f) << end;
            joint = limb.lower->Position();
        }
        EXPECT_LT(glm::distance(joint, otherSide), 0.001f) << end;
        limb.upper->SetRotation(upper);
        limb.end->SetRotation(facing);
    }
}
