// Bodies that are thrown aren't stiff, and lie as their clips have them once they have come to rest.
#include "fight/presentation/DrawnThrow.h"

#include "engine/scene/SceneObject.h"
#include "fight/presentation/DrawnSkin.h"
#include "fight/presentation/PosedActor.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <utility>

namespace {

/// How far the throw moves the joint up, relative to the hips, at this moment of a Press Slam.
float Raised(const char* joint, float seconds)
{
    // Each call plays the throw from its beginning with new actors and a new DrawnThrow, because
    // what is drawn at one moment depends on the frames before it.
    PosedActor attacker("PressSlamAction", "Titan", 0.0f, false), victim("PressSlamReaction", "Comet", 0.0f, true);
    DrawnThrow thrown;
    thrown.BelongTo(victim.figure);
    const auto height = [&] {
        return victim.figure.FindDeep(joint)->Position().y - victim.figure.FindDeep("Hips")->Position().y;
    };
    constexpr float frame = 1.0f / 60.0f;
    float raised = 0.0f;
    for (float now = 0.0f; now < seconds; now += frame) {
        attacker.Show(now);
        victim.Show(now);
        // The height before the bend is subtracted and the one after it added, which leaves the
        // change. A foot that goes from 0.3 m above the hips to 0.1 m gives -0.3 + 0.1 = -0.2, so
        // a negative result means that the joint hangs lower than in the clip. Every frame
        // overwrites the value, and the last one before the given moment is returned.
        raised = -height();
        thrown.Bend(victim.Played(), attacker.Played(), frame);
        raised += height();
    }
    return raised;
}

}

// The sign tells the three phases apart: below zero the limb hangs, above zero it stays behind a
// body that falls away under it, and near zero the clip's own pose is back.
TEST(DrawnThrow, LimbsHangWhileTheBodyIsCarriedTrailWhileItFallsAndComeToRest)
{
    // seconds into the clip at which the body is carried, falls, and lies
    constexpr float carried = 3.6f, falling = 4.2f, lying = 5.1f;
    for (const char* joint : {"HandL", "HandR", "FootL", "FootR"}) {
        EXPECT_LT(Raised(joint, carried), -0.15f) << joint;
        EXPECT_GT(Raised(joint, falling), 0.05f) << joint;
        constexpr float flesh =
            0.02f; // metres by which the hips lie higher than in the clip, since they aren't in the mat
        EXPECT_NEAR(Raised(joint, lying), 0.0f, flesh) << joint;
    }
}

TEST(DrawnThrow, LegsDoNotHangWhileTheBodyIsPressedUpLikeABar)
{
    // These moments are spread over the time of the press, in which the feet have to stay within
    // 0.1 m of their height in the clip, relative to the hips.
    for (const float seconds : {1.3f, 1.7f, 2.1f, 2.5f, 2.9f})
        for (const char* joint : {"FootL", "FootR"}) EXPECT_NEAR(Raised(joint, seconds), 0.0f, 0.1f) << seconds;
}

TEST(DrawnThrow, CarriedFightersKickWithOneFootAfterTheOther)
{
    // seconds into the Press Slam in which the body is held up, and between two moments that are compared
    constexpr float begin = 3.2f, end = 3.8f, step = 0.05f;
    // Both start at 0 and are checked on opposite sides of it, so the test passes only if each
    // foot is at some moment more than 0.1 m higher than the other. Legs that swing together, or a
    // single raised leg, would fail one of the two checks.
    float farthest = 0.0f, nearest = 0.0f;
    for (float now = begin; now < end; now += step) {
        const float apart = Raised("FootL", now) - Raised("FootR", now);
        farthest = std::max(farthest, apart);
        nearest = std::min(nearest, apart);
    }
    EXPECT_GT(farthest, 0.1f);
    EXPECT_LT(nearest, -0.1f);
}

TEST(DrawnThrow, ABodyFallsFromWhereItIsHeldAndNotFromAnEarlierThrow)
{
    constexpr float frame = 1.0f / 60.0f;
    PosedActor attacker("PressSlamAction", "Titan", 0.0f, false), victim("PressSlamReaction", "Comet", 0.0f, true);
    // One DrawnThrow serves both moves, since the test is about what the first throw leaves behind
    // for the second.
    DrawnThrow thrown;
    thrown.BelongTo(victim.figure);
    float highest = 0.0f;
    // the second throw lifts the body for so short a time that no frame shows it at its highest place
    for (const std::string move : {"PressSlam", "TakeDownHeave"}) {
        attacker.clip = Resources::Load<Clip>("animations/" + move + "Action");
        victim.clip = Resources::Load<Clip>("animations/" + move + "Reaction");
        // Begun anew for each move, so that the check at the end sees the second throw alone.
        highest = 0.0f;
        // The half frame shifts all the moments that are shown: 1/120 s, 3/120 s, 5/120 s and so
        // on, instead of 0, 1/60 and 2/60. This is how the short lift falls between two frames.
        for (float now = frame / 2.0f; now < victim.clip->Length(); now += frame) {
            attacker.Show(now);
            victim.Show(now);
            const float before = victim.figure.FindDeep("Hips")->Position().y;
            thrown.Bend(victim.Played(), attacker.Played(), frame);
            // This is how far the throw puts the hips above their place in the clip. A fall that
            // began at the height of the earlier throw would show up here as a large value.
            highest = std::max(highest, victim.figure.FindDeep("Hips")->Position().y - before);
        }
    }
    EXPECT_LT(highest, 0.2f);
}

TEST(DrawnThrow, WhoFallsOnTheBellyReachesForTheMat)
{
    constexpr float frame = 1.0f / 60.0f, landing = 0.36f, after = 0.15f; // seconds
    constexpr float farthest = 0.1f;                                      // metres from the chest up to a hand
    PosedActor attacker("HoldChinInitAction", "Titan", 0.0f, false),
        victim("HoldChinInitReaction", "Walrus", 0.0f, true);
    DrawnThrow thrown;
    thrown.BelongTo(victim.figure);
    for (float now = 0.0f; now < landing + after; now += frame) {
        attacker.Show(now);
        victim.Show(now);
        thrown.Bend(victim.Played(), attacker.Played(), frame);
        // The frames before the landing are drawn but not checked, because the throw has to go
        // through the fall to get to the pose that counts. The checks cover the 0.15 s from 0.36
        // to 0.51.
        if (now < landing) continue;
        for (const char* hand : {"HandL", "HandR"})
            EXPECT_LT(victim.figure.FindDeep(hand)->Position().y - victim.figure.FindDeep("Chest")->Position().y,
                      farthest)
                << hand << " after " << now;
    }
}

TEST(DrawnThrow, LightBodiesBounceOffTheMatAndHeavyOnesDoNot)
{
    /// How high the body is in the picture after the moment at which it lands in the clip, in metres.
    const auto bounce = [](const std::string& move, float landing, float heft) {
        PosedActor attacker(move + "Action", "Oak", 0.0f, false), victim(move + "Reaction", "Oak", 0.0f, true);
        // The tests use 0 for the lightest body and 1 for the heaviest. It is set before the first
        // Played(), so the whole throw is drawn with it.
        victim.heft = heft;
        DrawnThrow thrown;
        thrown.BelongTo(victim.figure);
        constexpr float frame = 1.0f / 60.0f;
        float highest = 0.0f;
        for (float now = 0.0f; now < victim.clip->Length(); now += frame) {
            attacker.Show(now);
            victim.Show(now);
            thrown.Bend(victim.Played(), attacker.Played(), frame);
            // The first two frames after the landing are left out, so that the end of the fall
            // isn't taken for a bounce. With a landing at 0.84 s, heights count from about 0.873 s
            // on.
            if (now > landing + 2.0f * frame)
                highest = std::max(highest, LowestSkinOfTrunk(victim.figure, {"Hips", "Spine", "Chest"}));
        }
        return highest;
    };
    for (const auto& [move, landing] : {std::pair{"Clothesline", 0.84f}, {"PressSlam", 4.3f}}) {
        const float light = bounce(move, landing, 0.0f);
        EXPECT_GT(light, 0.1f) << move;
        // The upper limit keeps the bounce of a light body from growing into a second flight.
        EXPECT_LT(light, 0.25f) << move;
        EXPECT_LT(bounce(move, landing, 1.0f), 0.02f) << move;
    }
}

TEST(DrawnThrow, HeavyFightersWhoAreStruckDownDropWithTheirFeetOnTheMat)
{
    /// How high the lower foot is just before the body lands, in metres.
    const auto foot = [](float heft) {
        PosedActor attacker("ClotheslineAction", "Polar", 0.0f, false),
            victim("ClotheslineReaction", "Oak", 0.0f, true);
        victim.heft = heft;
        DrawnThrow thrown;
        thrown.BelongTo(victim.figure);
        constexpr float frame = 1.0f / 60.0f;
        // The loop ends after the first frame that reports the landing, and the figure keeps that
        // frame's pose for the measurement below.
        for (float now = 0.0f; now < victim.clip->Length() && !thrown.HasLanded(); now += frame) {
            attacker.Show(now);
            victim.Show(now);
            thrown.Bend(victim.Played(), attacker.Played(), frame);
        }
        return std::min(victim.figure.FindDeep("FootL")->Position().y, victim.figure.FindDeep("FootR")->Position().y);
    };
    EXPECT_LT(foot(1.0f), 0.25f);
    // The two are compared with each other as well: if the heavy fighter's lower foot is at 0.2 m,
    // the light one's has to be above 0.35 m.
    EXPECT_GT(foot(0.0f), foot(1.0f) + 0.15f);
}

TEST(DrawnThrow, LightBodiesBounceUnlessTheOpponentLandsOnThem)
{
    const auto highest = [](const std::string& move) { // metres from the mat to the trunk after the fall
        PosedActor attacker(move + "Action", "Velvet", 0.0f, false), victim(move + "Reaction", "Thistle", 0.0f, true);
        victim.heft = 0.0f;
        DrawnThrow thrown;
        thrown.BelongTo(victim.figure);
        bool hasLanded = false;
        float height = 0.0f;
        constexpr float frame = 1.0f / 60.0f;
        for (float now = 0.0f; now < victim.clip->Length(); now += frame) {
            attacker.Show(now);
            victim.Show(now);
            thrown.Bend(victim.Played(), attacker.Played(), frame);
            // Once true it stays true, so the trunk is measured from the landing to the end of the
            // clip, whatever HasLanded() returns in later frames.
            hasLanded |= thrown.HasLanded();
            if (hasLanded) height = std::max(height, LowestSkinOfTrunk(victim.figure, {"Hips", "Spine", "Chest"}));
        }
        // Without a landing the height would stay 0, and the moves that mustn't bounce would pass
        // without having shown anything.
        EXPECT_TRUE(hasLanded) << move;
        return height;
    };
    EXPECT_GT(highest("BodySlam"), 0.1f);
    for (const char* move : {"CrossBody", "Thunderclap"}) EXPECT_LT(highest(move), 0.04f) << move;
}

TEST(DrawnThrow, LegsFallOnTheMatWhileAnImpactHoldsTheClipUp)
{
    PosedActor attacker("BodySlamAction", "Thunder", 0.0f, false), victim("BodySlamReaction", "Titan", 0.0f, true);
    DrawnThrow thrown;
    thrown.BelongTo(victim.figure);
    constexpr float frame = 1.0f / 60.0f;
    float now = 0.0f;
    // Draws one frame at the current moment without moving on. The callers decide whether the clip
    // advances.
    const auto draw = [&] {
        attacker.Show(now);
        victim.Show(now);
        thrown.Bend(victim.Played(), attacker.Played(), frame);
    };
    for (; now < victim.clip->Length() && !thrown.HasLanded(); now += frame) draw();
    const SceneObject& foot = *victim.figure.FindDeep("FootL");
    const float before = foot.Position().y;
    // Now stays the same here, so the clip stands still while the throw is given twelve more
    // frames, or 0.2 s.
    for (int i = 0; i < 12; ++i) draw();
    // The foot has to be high up when the body lands. Otherwise its low place afterwards wouldn't
    // prove that the leg has fallen.
    EXPECT_GT(before, 0.6f);
    EXPECT_LT(foot.Position().y, 0.3f);
}

TEST(DrawnThrow, BodiesDoNotWaitAboveTheMatWhileAnImpactHoldsTheClipUp)
{
    for (const auto& [by, on] : {std::pair{"Walrus", "Ray"}, {"Velvet", "Titan"}}) {
        PosedActor attacker("SideSlamAction", by, 0.0f, false), victim("SideSlamReaction", on, 0.0f, true);
        DrawnThrow thrown;
        thrown.BelongTo(victim.figure);
        constexpr float frame = 1.0f / 60.0f, paused = 1.45f, pause = 0.1f, nearMat = 0.03f;
        for (float now = 0.0f; now < paused + pause; now += frame) {
            // The clips run up to 1.45 s and are then held there for the last 0.1 s, while Bend
            // still gets a full frame each time. Whatever the body sinks in that time is the work
            // of the throw and not of the clip.
            attacker.Show(std::min(now, paused));
            victim.Show(std::min(now, paused));
            thrown.Bend(victim.Played(), attacker.Played(), frame);
        }
        EXPECT_LT(LowestSkinOfTrunk(victim.figure, {"Hips", "Spine", "Chest"}), nearMat) << by << " and " << on;
        attacker.figure.DestroyNow();
        victim.figure.DestroyNow();
    }
}
