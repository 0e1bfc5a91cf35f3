/*
 * Measures in running fights how the ring's camera frames the fighters: their size and order in
 * the picture, its answer to hard blows, and the opponent's feet during a tag. Each test lets some
 * frames pass after the bell so that the camera settles, then gathers values in a callback for
 * each drawn frame and judges them when the fight has run on. Joints are turned into places in the
 * picture with the main camera's own matrices.
 */
#include "determinism/run/DeterminismMode.h"
#include "engine/base/Random.h"
#include "engine/render/Camera.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/camera/CameraScript.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/hands/Hands.h"
#include "support/RealFight.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <optional>

namespace {

/// The point's place in the picture: 1 is its upper or right edge.
Vec2 Drawn(Vec3 point)
{
    const Camera& camera = *Camera::Main();
    const Vec4 drawn = camera.Projection() * camera.View() * Vec4(point, 1.0f);
    // The division by w brings the picture to the range from -1 to 1. It holds for points in front
    // of the camera; behind it, w is negative and the signs would flip.
    return Vec2(drawn) / drawn.w;
}

Vec2 DrawnJoint(RealFight& fight, int player, const char* joint)
{
    return Drawn(fight.Fighter(player).character->FindDeep(joint)->Position());
}

}

TEST(RingView, ShowsWholeFightersLargeAndFromTheSameSide)
{
    Random::Start(2);
    RealFight fight("Oak", "Titan");
    fight.LetComputersPlay();
    ASSERT_TRUE(fight.RunToBell());
    fight.RunFrames(60); // the camera arrives
    int frames = 0, whole = 0, ordered = 0;
    float height = 0.0f, fastest = 0.0f;
    std::optional<Vec3> before;
    const Connection draw = Loop::Draw().Connect([&] {
        // Counts only live play in which the camera follows both. The last place is forgotten in
        // between, or the camera's way back would look like one huge step in `fastest`.
        if (!DeterminismMode::FightIsLive() || !KRN::cameraScript->FollowsBoth()) {
            before.reset();
            return;
        }
        float top = -1.0f, bottom = 1.0f;
        bool isWhole = true;
        for (const int player : {1, 2}) {
            for (const char* joint : {"Head", "HandL", "HandR", "FootL", "FootR"}) {
                const Vec2 place = DrawnJoint(fight, player, joint);
                // The upper limit is stricter than the others: a joint in the top tenth of the
                // picture's height counts as outside.
                isWhole &= std::abs(place.x) < 1.0f && place.y > -1.0f && place.y < 0.8f;
                top = std::max(top, place.y);
                bottom = std::min(bottom, place.y);
            }
        }
        ++frames;
        whole += isWhole;
        // The picture is 2 units high, so half the span is the part that is filled: from -0.6 to
        // 0.6 makes 0.6.
        height += (top - bottom) / 2.0f;
        const bool isLeft = fight.Fighter(1).Object().Position().x < fight.Fighter(2).Object().Position().x;
        // Counts the frames in which the fighters' order along the ring's x axis is also their
        // order in the picture.
        ordered += isLeft == (DrawnJoint(fight, 1, "Hips").x < DrawnJoint(fight, 2, "Hips").x);
        const Vec3 place = Camera::Main()->Object().Position();
        if (before) fastest = std::max(fastest, glm::distance(place, *before));
        before = place;
    });
    fight.RunFrames(2400);
    ASSERT_GT(frames, 900);
    EXPECT_GT(height / static_cast<float>(frames), 0.57f) << "the part of the picture's height that the fighters fill";
    // Of 1000 frames, at least 971 must show all ten joints.
    EXPECT_GT(whole, frames * 97 / 100) << "a kick may reach out of the picture for a moment";
    EXPECT_EQ(ordered, frames);
    EXPECT_LT(fastest, 0.2f) << "metres in a frame";
}

TEST(RingView, GoesToTheVictimWithAHardBlowAndLooksPastTheStriker)
{
    RealFight fight;
    ASSERT_TRUE(fight.RunToBell());
    fight.ComeTogether();
    fight.RunFrames(60);
    Vec3 place{0.0f}, ahead{0.0f};
    const Connection draw = Loop::Draw().Connect([&] {
        place = Camera::Main()->Object().Position();
        ahead = Camera::Main()->Object().Forward();
    });
    fight.RunFrames(1);
    const float quiet = place.z, health = fight.Health(2);
    const float straight = ahead.x;
    float nearest = quiet;
    for (int blow = 0; blow < 3; ++blow) {
        fight.Press(1, eButton::RIGHT_SWIPE);
        for (int frame = 0; frame < 60; ++frame) {
            fight.RunFrames(1);
            // The largest z is kept from every frame, as the camera may have gone back by the end
            // of the loop. `ahead`, in contrast, is judged as it is after the last blow.
            nearest = std::max(nearest, place.z);
        }
    }
    ASSERT_LT(fight.Health(2), health);
    EXPECT_GT(nearest, quiet + 0.1f);
    EXPECT_GT(ahead.x, straight + 0.05f) << "the left fighter strikes, so the camera looks to the right";
}

TEST(RingView, ShowsTheWholeOpponentWhileAPartnerComesIn)
{
    RealFight fight("Baker", "Titan", "Polar");
    ASSERT_TRUE(fight.RunToBell());
    fight.ComeTogether();
    fight.RunFrames(120); // until the camera rests, and the partner may come
    float lowest = 1.0f;  // place of the opponent's feet in the picture
    int frames = 0;
    const Connection draw = Loop::Draw().Connect([&] {
        if (!Hands::Of(1).IsTagging()) return;
        ++frames;
        for (const char* foot : {"FootL", "FootR"}) lowest = std::min(lowest, DrawnJoint(fight, 2, foot).y);
    });
    fight.Press(1, eButton::TAG);
    fight.RunFrames(240);
    // Without a tag, `lowest` would keep its first value and the next check would pass without
    // having seen anything.
    EXPECT_GT(frames, 60);
    EXPECT_GT(lowest, -1.0f);
}
