#include "fight/camera/ClearView.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

ShownBody Standing(float x, Vec3 ahead)
{
    const Vec3 chest(x, 1.4f, 0.0f), face(x, 1.7f, 0.0f);
    return {face, ahead, chest, {{{x, 0.9f, 0.0f}, {x, 1.5f, 0.0f}, 0.2f, false}, {face, face, 0.1f, false}}};
}

constexpr float widest = 60.0f;

/// Lies on the mat with the head at the left.
ShownBody Lying(float z, Vec3 ahead)
{
    const Vec3 chest(0.0f, 0.2f, z), face(-0.4f, 0.2f, z);
    return {face, ahead, chest, {{{-0.2f, 0.2f, z}, {0.4f, 0.2f, z}, 0.15f, false}, {face, face, 0.1f, false}}};
}

/// The camera's place after it has gone round the fighters.
Vec3 After(ViewTurn turn, const std::array<ShownBody, 2>& bodies, Vec3 eye)
{
    const Vec3 middle = MiddleOf(bodies);
    return middle + RotationFor(turn, eye - middle) * (eye - middle);
}

}

TEST(ClearView, LeavesAGoodSideAlone)
{
    const std::array facing{Standing(-0.5f, glm::normalize(Vec3(1.0f, 0.0f, -1.0f))),
                            Standing(0.5f, glm::normalize(Vec3(-1.0f, 0.0f, -1.0f)))};
    EXPECT_EQ(TurnToSee(facing, {0.0f, 1.5f, -4.0f}, widest), ViewTurn(0.0f));
}

TEST(ClearView, FollowsAnotherCameraOnlyFromAnotherSide)
{
    const std::array facing{Standing(-0.5f, glm::normalize(Vec3(1.0f, 0.0f, -1.0f))),
                            Standing(0.5f, glm::normalize(Vec3(-1.0f, 0.0f, -1.0f)))};
    const Vec3 eye(0.0f, 1.5f, -4.0f), before = glm::normalize(MiddleOf(facing) - eye);
    const Vec3 after = glm::normalize(MiddleOf(facing) - After(TurnToSee(facing, eye, widest, before), facing, eye));
    EXPECT_LT(glm::dot(before, after), std::cos(Radians(25.0f)));
}

TEST(ClearView, GoesRoundABackThatHidesTheOther)
{
    // the left fighter stands between the camera and the right one, who looks at the left one and at the viewer
    const std::array hidden{Standing(-0.5f, {1.0f, 0.0f, 0.0f}),
                            Standing(0.5f, glm::normalize(Vec3(-1.0f, 0.0f, -1.0f)))};
    const Vec3 eye(-3.8f, 1.5f, -0.3f);
    const ViewTurn turn = TurnToSee(hidden, eye, widest);
    EXPECT_GT(Clearness(hidden, After(turn, hidden, eye)), Clearness(hidden, eye) + 0.25f);
}

TEST(ClearView, StaysOnItsSideOfTheRing)
{
    // both look away from the camera's side, so both faces would be seen from behind the ring only
    const std::array away{Standing(-0.5f, {0.0f, 0.0f, 1.0f}), Standing(0.5f, {0.0f, 0.0f, 1.0f})};
    for (const float x : {-3.0f, 0.0f, 3.0f}) {
        const Vec3 eye(x, 1.5f, -2.5f);
        EXPECT_LT(After(TurnToSee(away, eye, 180.0f), away, eye).z, -1.0f) << x;
    }
}

TEST(ClearView, RisesToFacesThatLookUpAndSinksToThoseThatLookDown)
{
    const Vec3 low(0.0f, 0.4f, -3.0f), high(0.0f, 2.9f, -3.0f);
    const std::array up{Lying(-0.3f, {0.0f, 1.0f, 0.0f}), Lying(0.3f, {0.0f, 1.0f, 0.0f})};
    EXPECT_GT(After(TurnToSee(up, low, widest), up, low).y, 1.2f);
    const Vec3 down = glm::normalize(Vec3(0.0f, -0.9f, -1.0f));
    const std::array stooping{Standing(-0.5f, down), Standing(0.5f, down)};
    EXPECT_LT(After(TurnToSee(stooping, high, widest), stooping, high).y, 2.5f);
}
