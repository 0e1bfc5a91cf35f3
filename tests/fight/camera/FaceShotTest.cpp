/*
 * Tries a short close shot of one fighter's face on bodies made by hand. A shot gives no view
 * before it has begun, then one for each picture while its time is counted down, and it ends by
 * itself if the face is hidden.
 */
#include "fight/camera/FaceShot.h"

#include <gtest/gtest.h>

namespace {

constexpr float frame = 1.0f / 60.0f;
constexpr Vec3 usualEye(0.0f, 1.5f, -5.0f);

ShownBody Standing(float x, Vec3 ahead)
{
    const Vec3 chest(x, 1.4f, 0.0f), face(x, 1.7f, 0.0f);
    // The trunk is a capsule, and the head is one with both ends at the same point, which makes it
    // a ball.
    return {face, ahead, chest, {{{x, 0.9f, 0.0f}, {x, 1.5f, 0.0f}, 0.2f, false}, {face, face, 0.1f, false}}};
}

}

TEST(FaceShot, LooksAtTheFaceFromTheViewersSideForLessThanASecond)
{
    const std::array bodies{Standing(-0.6f, {1.0f, 0.0f, 0.0f}), Standing(0.6f, {-1.0f, 0.0f, 0.0f})};
    for (const size_t fighter : {0u, 1u}) {
        FaceShot shot;
        EXPECT_FALSE(shot.CurrentView(bodies, usualEye, frame)) << "before it begins";
        shot.Begin(fighter);
        int frames = 0;
        // The loop ends with the shot, when no view comes back. Between 31 and 59 pictures at 60 a
        // second are about half a second to just under one.
        for (; const auto view = shot.CurrentView(bodies, usualEye, frame); ++frames, shot.CountDown(frame)) {
            const Vec3 way = bodies[fighter].face - view->place;
            ASSERT_LT(view->place.z, 0.0f);
            ASSERT_GT(glm::dot(bodies[fighter].ahead, -glm::normalize(way)), 0.1f) << "not the back of the head";
            ASSERT_GT(glm::dot(view->ahead, glm::normalize(way)), 0.95f);
        }
        EXPECT_GT(frames, 30);
        EXPECT_LT(frames, 60);
    }
}

TEST(FaceShot, LeavesAFaceAloneThatArmsHide)
{
    std::array bodies{Standing(-0.15f, {1.0f, 0.0f, 0.0f}), Standing(0.15f, {-1.0f, 0.0f, 0.0f})};
    const Capsule arms{{-2.0f, 1.7f, -0.5f}, {2.0f, 1.7f, -0.5f}, 0.4f, true};
    FaceShot shot;
    bodies[0].volume.push_back(arms);
    shot.Begin(0);
    EXPECT_FALSE(shot.CurrentView(bodies, usualEye, frame));
    EXPECT_FALSE(shot.IsOn());
}
