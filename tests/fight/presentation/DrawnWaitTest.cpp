/*
 * Checks how two fighters sway, step, lean back and hold their ribs while their clip stands still.
 * A Waiting holds the pair, and its Frame lets DrawnWait draw one frame, measures how far that
 * moved the hips and a toe, and puts the joints back, so that the next frame starts from the
 * clip's pose. The DrawnWait itself lives on between frames. The order and number of Frame calls
 * therefore matter, and tests that compare two cases make a new Waiting for each.
 */
#include "fight/presentation/DrawnWait.h"

#include "engine/scene/SceneObject.h"
#include "fight/presentation/DrawnPoses.h"
#include "fight/presentation/PosedActor.h"
#include "fight/presentation/SkinSpots.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr DrawnWait::Manner quick{.pace = 1.3f, .sway = 0.05f, .step = 0.25f, .feinting = 0.5f, .diving = 0.5f};
constexpr DrawnWait::Manner slow{.pace = 0.7f, .sway = 0.05f, .step = 0.1f, .feinting = 0.1f, .diving = 0.0f};

/// Two fighters whose clip stands still, so that all that moves is how they wait.
struct Waiting
{
    PosedActor one{"IdleHeavy", "Falcon", 0.0f, false}, other{"IdleHeavy", "Titan", 0.0f, true};
    DrawnWait wait;
    float tiredness = 0.0f; // of the first fighter
    float fromRibs = 9.0f;  // metres from the first fighter's nearest hand to the ribs, in the last frame

    // The opponent stands along x. For the first fighter a negative x thus leads away from the
    // opponent, and z leads across the line between them.
    Waiting() { other.figure.SetPosition({1.8f, 0.0f, 0.0f}); }

    /// The places of both fighters' hips, and of the first one's toes, relative to where the clip has them.
    std::array<Vec3, 3> Frame(bool isWaiting, bool isThreatened = false, float untilBlow = 0.0f)
    {
        constexpr float seconds = 1.0f / 60.0f;
        const std::array joints{one.figure.FindDeep("Hips"), other.figure.FindDeep("Hips"),
                                one.figure.FindDeep("ToeL")};
        std::array<Vec3, 3> ways{};
        // The old place goes in with a minus and the new one is added after drawing, so a joint
        // that wasn't moved gives zero.
        for (size_t i = 0; i < joints.size(); ++i) ways[i] = -joints[i]->Position();
        DrawnPoses poses;
        for (const PosedActor* actor : {&one, &other})
            for (const Joint& joint : actor->skeleton->AllJoints()) poses.Remember(*actor->figure.FindDeep(joint.name));
        wait.Draw({DrawnWait::Fighter{.figure = one.figure,
                                      .manner = quick,
                                      .isWaiting = isWaiting,
                                      .isThreatened = isThreatened,
                                      .untilBlow = untilBlow,
                                      .tiredness = tiredness},
                   {other.figure, slow, isWaiting, false}},
                  seconds);
        fromRibs = 9.0f;
        for (const auto& [hand, ribs] : {std::pair{"HandL", "Spine.left"}, {"HandR", "Spine.right"}})
            fromRibs = std::min(
                fromRibs, glm::distance(one.figure.FindDeep(hand)->Position(), SkinSpots::PlaceOn(one.figure, ribs)));
        // The places are read after Settle and before PutBack, while the figures still have the
        // drawn pose.
        poses.Settle();
        for (size_t i = 0; i < joints.size(); ++i) ways[i] += joints[i]->Position();
        poses.PutBack();
        return ways;
    }
};

}

TEST(DrawnWait, FightersMoveWhileTheyWaitEachInTheirOwnManner)
{
    Waiting pair;
    std::array<float, 2> moved{};
    std::array<Vec3, 3> before = pair.Frame(true);
    for (int frame = 0; frame < 60 * 20; ++frame) {
        const std::array<Vec3, 3> now = pair.Frame(true);
        for (size_t i = 0; i < moved.size(); ++i) moved[i] += glm::distance(now[i], before[i]);
        // At 60 frames a second, 0.07 m a frame is a speed of 4.2 m/s.
        ASSERT_LT(glm::distance(now[0], before[0]), 0.07f) << "the body leaps in frame " << frame;
        ASSERT_NEAR(now[2].y, 0.0f, 0.02f) << "the foot leaves the mat, or sinks into it, in frame " << frame;
        before = now;
    }
    EXPECT_GT(moved[1], 1.0f);
    EXPECT_GT(moved[0], 1.3f * moved[1]) << "a quick wrestler moves more than a slow one";
}

TEST(DrawnWait, FightersAreWhereTheFightHasThemSoonAfterABlowBegins)
{
    Waiting pair;
    // The waits differ in length and follow each other with the same pair, so that the blow
    // interrupts the movement at different points.
    for (const int frames : {75, 140, 210, 333}) {
        std::array<Vec3, 3> before{};
        for (int frame = 0; frame < frames; ++frame) before = pair.Frame(true);
        // Nine frames are 0.15 s. The fighters must be back by then, but without covering too much
        // of the way in one frame.
        for (int frame = 0; frame < 9; ++frame) {
            const std::array<Vec3, 3> now = pair.Frame(false);
            EXPECT_LT(glm::distance(now[0], before[0]), 0.07f) << "the body leaps back";
            before = now;
        }
        EXPECT_LT(glm::length(before[0]), 0.02f);
        EXPECT_LT(glm::length(before[1]), 0.02f);
    }
}

TEST(DrawnWait, FightersGoRoundEachOtherWithinASecond)
{
    Waiting pair;
    float farthest = 0.0f; // metres across the line between the two
    for (int frame = 0; frame < 60; ++frame) farthest = std::max(farthest, std::abs(pair.Frame(true)[0].z));
    EXPECT_GT(farthest, 0.15f);
}

TEST(DrawnWait, TiredFightersHoldTheirRibs)
{
    const auto held = [](float tiredness) {
        Waiting pair;
        pair.tiredness = tiredness;
        int frames = 0;
        for (int frame = 0; frame < 60 * 10; ++frame) {
            pair.Frame(true);
            // Adds 1 for each frame with a hand at the ribs, so more than 60 means over one second
            // out of ten.
            frames += pair.fromRibs < 0.11f;
        }
        return frames;
    };
    EXPECT_GT(held(1.0f), 60);
    EXPECT_EQ(held(0.0f), 0);
}

TEST(DrawnWait, FightersLeanBackFromAStrikeThatFallsShort)
{
    const auto leansBack = [](float apart) {
        Waiting pair;
        pair.other.figure.SetPosition({apart, 0.0f, 0.0f});
        float farthest = 0.0f;
        // The smallest x is the farthest lean back. It starts at 0, so a fighter who only leans
        // forward counts as not leaning at all.
        for (int frame = 0; frame < 30; ++frame) farthest = std::min(farthest, pair.Frame(false, true)[0].x);
        return -farthest;
    };
    EXPECT_GT(leansBack(2.0f), 0.08f);
    EXPECT_LT(leansBack(1.3f), 0.01f) << "a strike that lands finds the body in its place";
}

TEST(DrawnWait, FightersLeanBackFarthestWhenTheStrikeWouldLand)
{
    for (const int blow : {15, 27}) {
        Waiting pair;
        pair.other.figure.SetPosition({2.0f, 0.0f, 0.0f});
        float farthest = 0.0f, then = 0.0f;
        for (int frame = 0; frame < 60; ++frame) {
            // The time until the blow runs down by a frame each time and goes below zero
            // afterwards. With blow = 15 it is 0.25 s in frame 0, 0 in frame 15 and -0.25 s in
            // frame 30.
            const float back = -pair.Frame(false, true, static_cast<float>(blow - frame) / 60.0f)[0].x;
            farthest = std::max(farthest, back);
            if (frame == blow) then = back;
        }
        EXPECT_GT(then, 0.15f);
        // The lean needn't peak exactly in that frame, but has to be close: if the farthest is 0.2
        // m, it must be over 0.19 m when the strike would land.
        EXPECT_GT(then, 0.95f * farthest) << "the strike would land in frame " << blow;
    }
}
