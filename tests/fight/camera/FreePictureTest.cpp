#include "fight/camera/FreePicture.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>

namespace {

constexpr float fieldOfView = 40.0f, aspect = 16.0f / 9.0f;

/// A standing fighter whose feet are at this place, as seen from a camera at the origin.
SeenFighter Standing(Vec3 feet)
{
    const auto at = [&](float height) { return feet + Vec3(0.0f, height, 0.0f); };
    SeenFighter fighter;
    fighter.head = at(1.7f);
    fighter.top = at(1.9f);
    fighter.body = {{at(0.9f), at(1.5f), 0.2f, false}, {at(0.1f), at(0.9f), 0.1f, true}};
    return fighter;
}

SeenFighter Lying(Vec3 hips)
{
    SeenFighter fighter;
    fighter.head = hips + Vec3(0.8f, 0.0f, 0.0f);
    fighter.top = hips + Vec3(1.0f, 0.0f, 0.0f);
    fighter.body = {{hips, hips + Vec3(0.6f, 0.0f, 0.0f), 0.2f, false},
                    {hips, hips - Vec3(0.8f, 0.0f, 0.0f), 0.1f, true}};
    return fighter;
}

/// The place in the picture at which the camera draws the point. 1 is the upper or right edge.
Vec2 Drawn(Vec3 point, Vec3 offset)
{
    const Vec3 seen = point - offset;
    const float up = -seen.z * std::tan(Radians(fieldOfView) * 0.5f);
    return {seen.x / (up * aspect), seen.y / up};
}

}

TEST(FreePicture, LeavesGoodViewsAlone)
{
    const std::array fight{Standing({-0.6f, -1.2f, -5.5f}), Standing({0.6f, -1.2f, -5.5f})};
    EXPECT_EQ(OffsetToShow(fight, fieldOfView, aspect), Vec3(0.0f));
    const std::array portrait{Standing({0.0f, -1.4f, -2.6f}), Standing({9.0f, -1.4f, -2.6f})};
    EXPECT_EQ(OffsetToShow(portrait, fieldOfView, aspect), Vec3(0.0f)) << "the other fighter isn't in the picture";
}

TEST(FreePicture, ShowsBothHeadsBelowTheHealthBars)
{
    const std::array<std::array<SeenFighter, 2>, 3> shots{{
        // the camera must move, or a health bar would cover one fighter's head
        {Standing({-0.8f, -0.9f, -3.0f}), Lying({0.2f, -0.9f, -3.0f})},
        // the camera must move, or the loser would be below the picture
        {Standing({0.0f, -1.2f, -3.9f}), Lying({0.0f, -1.1f, -3.2f})},
        // the camera must move, or only a part of the winner would be in the picture
        {Standing({0.5f, -1.0f, -1.6f}), Lying({-0.4f, -0.5f, -1.5f})},
    }};
    for (const auto& fighters : shots) {
        const Vec3 offset = OffsetToShow(fighters, fieldOfView, aspect);
        EXPECT_NE(offset, Vec3(0.0f));
        for (const SeenFighter& fighter : fighters) {
            const Vec2 head = Drawn(fighter.head, offset);
            EXPECT_LT(std::abs(head.x), 1.0f);
            EXPECT_LT(head.y, 0.7f);
            EXPECT_GT(head.y, -1.0f);
        }
    }
}

TEST(FreePicture, LeavesRoomBesideAndBelowFightersWhoWereCutOff)
{
    const std::array fighters{Lying({-2.2f, -0.9f, -3.6f}), Lying({-1.0f, -1.25f, -3.6f})};
    const Vec3 offset = OffsetToShow(fighters, fieldOfView, aspect);
    for (const SeenFighter& fighter : fighters) {
        const Vec2 hips = Drawn(fighter.body.front().from, offset);
        EXPECT_GT(hips.x, -0.85f);
        EXPECT_GT(hips.y, -0.8f);
    }
}

TEST(FreePicture, BringsFightersAtTheEdgeToTheMiddle)
{
    // both fighters are in the lower left corner of the picture
    const std::array fighters{Lying({-1.2f, -0.95f, -4.5f}), Lying({-0.9f, -1.05f, -4.5f})};
    const Vec3 aside = OffsetToCentre(fighters, Vec3(0.0f), fieldOfView, aspect);
    const Vec2 before = Drawn(fighters[0].body.front().from, Vec3(0.0f));
    const Vec2 after = Drawn(fighters[0].body.front().from, aside);
    EXPECT_LT(std::abs(after.x), 0.5f * std::abs(before.x));
    EXPECT_LT(std::abs(after.y), 0.5f * std::abs(before.y));
    EXPECT_EQ(aside.z, 0.0f);
    const Vec3 more = OffsetToCentre(fighters, aside, fieldOfView, aspect);
    EXPECT_LT(glm::length(more), 0.05f) << "the fighters are in the middle already";
}

TEST(FreePicture, KeepsAwayFromBodies)
{
    const std::array fighters{Standing({0.0f, -1.3f, -0.5f}), Standing({0.3f, -1.3f, -1.2f})};
    const Vec3 offset = OffsetToShow(fighters, fieldOfView, aspect);
    for (const SeenFighter& fighter : fighters)
        for (const Capsule& part : fighter.body) EXPECT_LT(part.DepthOf(offset), -1.0f);
}

TEST(FreePicture, ShowsTheMatBelowAFighterWhoIsLiftedForAThrow)
{
    // a camera that looks at the trunks of both, so that the mat is below the picture
    const Mat4 view = glm::inverse(glm::translate(Mat4(1.0f), Vec3(0.0f, 1.4f, 3.0f)));
    const auto lifted = [&](bool isThrown) {
        const Vec3 hips(-0.3f, 1.3f, 0.0f), head(0.4f, 1.3f, 0.0f);
        return SeenFighter(view, head, head, {{hips, head, 0.15f, false}}, isThrown);
    };
    const Vec3 mat = view * Vec4(0.0f, 0.0f, 0.0f, 1.0f);
    const auto lowest = [&](bool isThrown) {
        return Drawn(mat, OffsetToShow(std::array{lifted(isThrown)}, fieldOfView, aspect)).y;
    };
    EXPECT_LT(lowest(false), -1.1f) << "a fighter who leaps by choice doesn't move the camera";
    EXPECT_GT(lowest(true), -1.001f);
}

TEST(FreePicture, ShowsRaisedFistsAndTheFeetBelow)
{
    constexpr Vec3 feet(0.0f, -1.2f, -4.0f);
    EXPECT_EQ(OffsetToShowHeight(feet + Vec3(0.0f, 2.0f, 0.0f), feet, fieldOfView), Vec3(0.0f));
    for (const float height : {2.6f, 3.3f}) {
        const Vec3 fists = feet + Vec3(0.1f, height, 0.3f), offset = OffsetToShowHeight(fists, feet, fieldOfView);
        EXPECT_LT(Drawn(fists, offset).y, 0.95f);
        EXPECT_GT(Drawn(feet, offset).y, -0.95f);
    }
}
