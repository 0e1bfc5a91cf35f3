#include "fight/camera/ClearView.h"

#include <gtest/gtest.h>

namespace {

ShownBody Standing(float x, Vec3 ahead)
{
    const Vec3 chest(x, 1.4f, 0.0f), face(x, 1.7f, 0.0f);
    return {face, ahead, chest, {{{x, 0.9f, 0.0f}, {x, 1.5f, 0.0f}, 0.2f, false}, {face, face, 0.1f, false}}};
}

constexpr float widest = 60.0f;

/// The camera's place after it has gone round the fighters, whose middle is above the origin.
Vec3 After(float turn, Vec3 eye) { return FromEuler({0.0f, turn, 0.0f}) * eye; }

}

TEST(ClearView, LeavesAGoodSideAlone)
{
    const std::array facing{Standing(-0.5f, glm::normalize(Vec3(1.0f, 0.0f, -1.0f))),
                            Standing(0.5f, glm::normalize(Vec3(-1.0f, 0.0f, -1.0f)))};
    EXPECT_EQ(TurnToSee(facing, {0.0f, 1.5f, -4.0f}, widest), 0.0f);
}

TEST(ClearView, GoesRoundABackThatHidesTheOther)
{
    // the left fighter stands between the camera and the right one, who looks at the left one and at the viewer
    const std::array hidden{Standing(-0.5f, {1.0f, 0.0f, 0.0f}),
                            Standing(0.5f, glm::normalize(Vec3(-1.0f, 0.0f, -1.0f)))};
    const Vec3 eye(-3.8f, 1.5f, -0.3f);
    const float turn = TurnToSee(hidden, eye, widest);
    EXPECT_GT(Clearness(hidden, After(turn, eye)), Clearness(hidden, eye) + 0.3f);
}

TEST(ClearView, StaysOnItsSideOfTheRing)
{
    // both look away from the camera's side, so both faces would be seen from behind the ring only
    const std::array away{Standing(-0.5f, {0.0f, 0.0f, 1.0f}), Standing(0.5f, {0.0f, 0.0f, 1.0f})};
    for (const float x : {-3.0f, 0.0f, 3.0f}) {
        const Vec3 eye(x, 1.5f, -2.5f);
        EXPECT_LT(After(TurnToSee(away, eye, 180.0f), eye).z, -1.0f) << x;
    }
}
