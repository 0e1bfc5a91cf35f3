// Arms and legs don't jump, whatever leads hands and feet.
#include "fight/presentation/SteadyLimbs.h"

#include "fight/presentation/Blows.h"
#include "fight/presentation/PosedActor.h"

#include <algorithm>
#include <cmath>
#include <gtest/gtest.h>

// Something wants the middle joint on the far side of the limb from one frame to the next. The
// joint has to travel there in small steps while the hand or foot stays put.
TEST(SteadyLimbs, LetElbowsAndKneesSwingRoundInsteadOfJumping)
{
    constexpr float frame = 1.0f / 60.0f, farthest = 0.11f; // seconds; metres that a joint moves at most in a frame
    PosedActor fighter("IdleLight", "Falcon", 0.0f, false);
    for (const char* end : {"HandL", "FootR"}) {
        const Limb limb(fighter.figure, end);
        SteadyLimbs steady;
        steady.BelongTo(fighter.figure);
        // The first call sees the limb as the clip left it. That pose is what the movement in the
        // loop starts from.
        steady.Bend(fighter.Played(), Lunge(), frame);
        Vec3 joint = limb.lower->Position();
        const Vec3 tip = limb.end->Position(), axis = glm::normalize(tip - limb.upper->Position());
        const Quat facing = limb.end->Rotation(), upper = limb.upper->Rotation();
        // A turn about the line from the limb's root to its tip moves only the middle joint, on a
        // circle around that line. 2.5 radians are about 143 degrees.
        const Vec3 otherSide = limb.upper->Position() + glm::angleAxis(2.5f, axis) * (joint - limb.upper->Position());
        // The way must be longer than two frames' worth, 0.22 m, or the limit in the loop would
        // prove little.
        ASSERT_GT(glm::distance(joint, otherSide), 2.0f * farthest) << end;
        for (int i = 0; i < 20; ++i) {
            // Set anew from the first rotation in each frame, because Bend writes its own result
            // over it. Turning the current rotation instead would move the goal further round
            // every time.
            limb.upper->SetRotation(glm::angleAxis(2.5f, axis) * upper); // something keeps the joint on the other side
            steady.Bend(fighter.Played(), Lunge(), frame);
            EXPECT_LT(glm::distance(joint, limb.lower->Position()), farthest) << end << " in frame " << i;
            EXPECT_LT(glm::distance(tip, limb.end->Position()), 0.001f) << end;
            joint = limb.lower->Position();
        }
        // Twenty frames, a third of a second, have to be enough to arrive; lagging behind for good
        // would be wrong, too.
        EXPECT_LT(glm::distance(joint, otherSide), 0.001f) << end;
        // The next limb is tested on the same figure, so the upper bone and the end get back the
        // rotations they had.
        limb.upper->SetRotation(upper);
        limb.end->SetRotation(facing);
    }
}

// The joint is to turn by 2.8 radians, about 160 degrees. With less than 25 degrees a frame that
// takes at least seven of the 20 frames.
TEST(SteadyLimbs, LetHandsAndHeadsTurnRoundInsteadOfFlipping)
{
    constexpr float frame = 1.0f / 60.0f, widest = 25.0f; // seconds; degrees in a frame
    for (const char* name : {"HandL", "Head"}) {
        SCOPED_TRACE(name);
        PosedActor fighter("IdleLight", "Falcon", 0.0f, false);
        SceneObject& joint = *fighter.figure.FindDeep(name);
        SteadyLimbs steady;
        steady.BelongTo(fighter.figure);
        steady.Bend(fighter.Played(), Lunge(), frame);
        const Quat turned = glm::angleAxis(2.8f, joint.Up()) * joint.Rotation();
        // The dot product of two unit quaternions is the cosine of half the angle between them,
        // hence the factor 2. A quaternion and its negative are the same rotation, hence abs; min
        // keeps a rounding error above 1 out of acos.
        const auto degreesFrom = [&](Quat other) {
            return Degrees(2.0f * std::acos(std::min(std::abs(glm::dot(joint.Rotation(), other)), 1.0f)));
        };
        Quat last = joint.Rotation();
        for (int i = 0; i < 20; ++i) {
            joint.SetRotation(turned); // something finds that it belongs there
            steady.Bend(fighter.Played(), Lunge(), frame);
            EXPECT_LT(degreesFrom(last), widest) << "in frame " << i;
            last = joint.Rotation();
        }
        EXPECT_LT(degreesFrom(turned), 1.0f);
    }
}

TEST(SteadyLimbs, LetForearmsAndShinsTwistGraduallyWhileHandsAndFeetStay)
{
    constexpr float frame = 1.0f / 60.0f, widest = 40.0f; // seconds; degrees in a frame
    PosedActor fighter("IdleLight", "Falcon", 0.0f, false);
    const auto degreesApart = [](Quat one, Quat other) {
        return Degrees(2.0f * std::acos(std::min(std::abs(glm::dot(one, other)), 1.0f)));
    };
    for (const char* name : {"HandR", "FootL"}) {
        SCOPED_TRACE(name);
        const Limb limb(fighter.figure, name);
        SteadyLimbs steady;
        steady.BelongTo(fighter.figure);
        steady.Bend(fighter.Played(), Lunge(), frame);
        const Quat facing = limb.end->Rotation(), before = limb.lower->Rotation();
        const Vec3 place = limb.end->Position(), bone = glm::normalize(place - limb.lower->Position());
        Quat last = before;
        for (int i = 0; i < 20; ++i) {
            limb.lower->SetRotation(glm::angleAxis(2.5f, bone) * before); // something finds that twist
            // Turning the lower bone has turned the hand or foot with it, so that gets its old
            // rotation back. Its place needs no repair, since it lies on the axis of the turn.
            limb.end->SetRotation(facing);
            steady.Bend(fighter.Played(), Lunge(), frame);
            EXPECT_LT(degreesApart(last, limb.lower->Rotation()), widest) << "in frame " << i;
            EXPECT_LT(glm::distance(place, limb.end->Position()), 0.001f);
            EXPECT_LT(degreesApart(facing, limb.end->Rotation()), 1.0f);
            last = limb.lower->Rotation();
        }
        // The whole twist is 2.5 radians, about 143 degrees. Without this check, a Bend that
        // simply refused the twist would pass.
        EXPECT_GT(degreesApart(before, last), 140.0f);
    }
}

TEST(SteadyLimbs, DrawLeapsAsQuickMovesExceptForBlows)
{
    constexpr float frame = 1.0f / 60.0f;
    // Both clips are shown at the time of the jab's first blow, so the jab is caught in the very
    // moment in which it has to hit.
    const float blow = Resources::Load<Clip>("animations/Jab")->blows.at(0).time;
    for (const char* clip : {"IdleLight", "Jab"}) {
        SCOPED_TRACE(clip);
        const PosedActor fighter(clip, "Falcon", blow, false);
        const Limb arm(fighter.figure, "HandL");
        const Vec3 to = arm.end->Position(), from = to - Vec3(0.0f, 0.3f, 0.0f);
        SteadyLimbs steady;
        steady.BelongTo(fighter.figure);
        // Reach puts the hand on the goal at once and Bend may then hold it back. The result is
        // how far the hand still is from its place in the clip.
        const auto distance = [&](Vec3 goal) { // after something has led the hand there
            arm.Reach(goal);
            steady.Bend(fighter.Played(), Lunge(), frame);
            return glm::distance(arm.end->Position(), to);
        };
        // Three frames let the hand settle 0.3 m below its place. The fourth call, in the next
        // line, gives the distance from which the leap starts.
        for (int i = 0; i < 3; ++i) distance(from);
        std::vector<float> left{distance(from)};
        for (int i = 0; i < 8; ++i) {
            left.push_back(distance(to));
            arm.Reach(to);
            // A frame without duration must show the hand where the last one left it, although
            // Reach has just put it on the goal again.
            steady.Bend(fighter.Played(), Lunge(), 0.0f); // the game is paused
            EXPECT_NEAR(glm::distance(arm.end->Position(), to), left.back(), 0.001f) << i;
        }
        EXPECT_LT(left.back(), 0.02f);
        // Without blows, a frame may bring the hand less than 0.15 m closer, so 0.3 m take several
        // frames. With a blow the hand must arrive in the first frame, or the fist would miss what
        // it hits.
        if (fighter.clip->blows.empty())
            for (size_t i = 1; i < left.size(); ++i) EXPECT_LT(left[i - 1] - left[i], 0.15f) << i;
        else
            EXPECT_LT(left[1], 0.01f);
    }
}
