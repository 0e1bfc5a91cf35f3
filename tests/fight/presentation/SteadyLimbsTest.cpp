// Arms and legs don't jump, whatever leads hands and feet.
#include "fight/presentation/SteadyLimbs.h"

#include "fight/presentation/Blows.h"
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
        steady.Bend(Lunge(), Lunge(), frame);
        Vec3 joint = limb.lower->Position();
        const Vec3 tip = limb.end->Position(), axis = glm::normalize(tip - limb.upper->Position());
        const Quat facing = limb.end->Rotation(), upper = limb.upper->Rotation();
        const Vec3 otherSide = limb.upper->Position() + glm::angleAxis(2.5f, axis) * (joint - limb.upper->Position());
        ASSERT_GT(glm::distance(joint, otherSide), 2.0f * farthest) << end;
        for (int i = 0; i < 20; ++i) {
            limb.upper->SetRotation(glm::angleAxis(2.5f, axis) * upper); // something keeps the joint on the other side
            steady.Bend(Lunge(), Lunge(), frame);
            EXPECT_LT(glm::distance(joint, limb.lower->Position()), farthest) << end << " in frame " << i;
            EXPECT_LT(glm::distance(tip, limb.end->Position()), 0.001f) << end;
            joint = limb.lower->Position();
        }
        EXPECT_LT(glm::distance(joint, otherSide), 0.001f) << end;
        limb.upper->SetRotation(upper);
        limb.end->SetRotation(facing);
    }
}

TEST(SteadyLimbs, DrawLeapsAsQuickMovesExceptForBlows)
{
    constexpr float frame = 1.0f / 60.0f;
    PosedActor fighter("IdleLight", "Falcon", 0.0f, false);
    const Limb arm(fighter.figure, "HandL");
    const Vec3 from = arm.end->Position(), to = from + Vec3(0.0f, 0.3f, 0.0f);
    Lunge punch;
    punch.limbs["HandL"].weight = 1.0f;
    for (const Lunge& blow : {Lunge(), punch}) {
        SteadyLimbs steady;
        steady.BelongTo(fighter.figure);
        arm.Reach(from);
        for (int i = 0; i < 3; ++i) steady.Bend(blow, Lunge(), frame);
        std::vector<float> left;
        for (int i = 0; i < 8; ++i) {
            arm.Reach(to); // something leads the hand elsewhere from one frame to the next
            steady.Bend(blow, Lunge(), frame);
            left.push_back(glm::distance(arm.end->Position(), to));
        }
        const bool isPunch = !blow.limbs.empty();
        EXPECT_NEAR(left.front(), isPunch ? 0.0f : 0.25f, 0.02f);
        EXPECT_LT(left.back(), 0.02f);
        for (size_t i = 1; i < left.size() && !isPunch; ++i) EXPECT_LT(left[i - 1] - left[i], 0.15f) << i;
    }
}
