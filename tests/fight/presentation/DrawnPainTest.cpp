/*
 * Checks how a body lying after a slam is bent by pain, frame by frame. The fixture ties DrawnPain
 * to one figure and begins it with the clip being played; the tests then let time pass through
 * MotionOf and compare joint places before and after. The clip passed in decides whether the pain
 * goes on or fades.
 */
#include "fight/presentation/DrawnPain.h"

#include "engine/scene/SceneObject.h"
#include "fight/presentation/PosedActor.h"
#include "fight/presentation/SkinSpots.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

/// Velvet after a Body Slam, and the opponent whom the test puts beside or on her.
struct Slammed
{
    static constexpr float lying = 2.0f, frame = 1.0f / 60.0f; // lying: seconds into the clip
    PosedActor body{"BodySlamReaction", "Velvet", lying, true}, opponent{"BodySlamAction", "Thunder", lying, false};
    DrawnPain pain;

    Slammed()
    {
        pain.BelongTo(body.figure);
        pain.Begin(body.Played());
    }
    Vec3 Place(const char* joint) const { return body.figure.FindDeep(joint)->Position(); }
    /// Goes on for some seconds, and returns the metres that the joint has moved on the way.
    float MotionOf(const char* joint, float seconds, const PlayedClip& played)
    {
        // Sums the path frame by frame, so a joint that sways out and back still counts.
        float moved = 0.0f;
        Vec3 before = Place(joint);
        for (float now = 0.0f; now < seconds; now += frame) {
            // Shows the same moment of the clip each time, so that what is measured comes from
            // Bend and not from the clip.
            body.Show(lying);
            pain.Bend(played, opponent.Played(), frame);
            moved += glm::distance(Place(joint), before);
            before = Place(joint);
        }
        return moved;
    }
};

}

TEST(DrawnPain, FallenFightersHoldTheirBackAndDoNotLieStill)
{
    Slammed it;
    const auto handAtBack = [&] {
        const Vec3 back = SkinSpots::PlaceOn(it.body.figure, "Spine.back");
        return std::min(glm::distance(it.Place("HandL"), back), glm::distance(it.Place("HandR"), back));
    };
    const float before = handAtBack();
    it.MotionOf("Hips", 0.6f, it.body.Played());
    EXPECT_LT(handAtBack(), std::min(before, 0.25f));
    for (const char* joint : {"Chest", "Head", "ShinL", "ShinR"}) {
        Slammed other;
        // Lets the first 0.6 seconds pass unmeasured, so that the hand's way to the back does not
        // count as restlessness.
        other.MotionOf("Hips", 0.6f, other.body.Played());
        EXPECT_GT(other.MotionOf(joint, 1.0f, other.body.Played()), 0.04f) << joint;
    }
}

TEST(DrawnPain, IsOverWhenTheFighterGetsUp)
{
    Slammed it;
    const Vec3 still = it.Place("HandL") + it.Place("HandR") + it.Place("Head");
    it.MotionOf("Hips", 0.6f, it.body.Played());
    EXPECT_GT(glm::distance(it.Place("HandL") + it.Place("HandR") + it.Place("Head"), still), 0.1f);
    const PosedActor next("StandUpBack", "Velvet", 0.0f, true);
    // The body itself still shows the slam, so once the pain is over its joints must be back at
    // the places in still.
    it.MotionOf("Hips", 0.5f, next.Played());
    EXPECT_LT(glm::distance(it.Place("HandL") + it.Place("HandR") + it.Place("Head"), still), 0.001f);
}

TEST(DrawnPain, GoesOnWhileTheOpponentComesForAPin)
{
    Slammed it;
    const PosedActor next("PinBootInitReaction", "Velvet", 0.0f, true);
    it.MotionOf("Hips", 0.6f, it.body.Played());
    EXPECT_GT(it.MotionOf("Chest", 0.5f, next.Played()), 0.02f);
}

TEST(DrawnPain, DoesNotPushAwayAnOpponentWhoLiesOnTheBody)
{
    Slammed it;
    // MotionOf poses only the body anew, so the opponent stays 0.25 metres above the chest.
    it.opponent.figure.FindDeep("Hips")->SetPosition(it.Place("Chest") + Vec3(0.0f, 0.25f, 0.0f));
    EXPECT_EQ(it.MotionOf("Chest", 1.0f, it.body.Played()), 0.0f);
}
