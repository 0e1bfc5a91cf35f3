// Strikes land on their targets although the fighters are larger or smaller than those for whom the clips were made.
#include "fight/presentation/Blows.h"

#include "fight/presentation/BodyVolume.h"
#include "fight/presentation/PosedActor.h"
#include "fight/presentation/SkinSpots.h"

#include <gtest/gtest.h>

namespace {

struct Arrived
{
    float gap = 0.0f;        // distance between the striking part and its target on the skin
    float footHeight = 0.0f; // height of the foot on which the striker stands
};

// Poses both fighters at the time of the clip's first blow and measures there, without playing the
// clip up to it. With isBent false, LandBlows isn't called, so the result is what the clip alone
// achieves and serves as the baseline for the bent one.
Arrived Strike(const std::string& clip, const std::string& tip, const std::string& by, const std::string& on,
               bool isBent)
{
    const float seconds = Resources::Load<Clip>("animations/" + clip)->blows.at(0).time;
    const PosedActor striker(clip, by, seconds, false), struck("IdleHeavy", on, 0.0f, true);
    // The fight keeps bodies at this distance, so a striker who comes nearer pushes the other one away.
    struck.figure.SetPosition(striker.figure.FindDeep("Root")->Position() + Vec3(PosedActor::nearest, 0.0f, 0.0f));
    Lunge lunge;
    // A whole second passes in this single call, so the striker is drawn at the end of the lunge
    // and not at its first step.
    if (isBent) LandBlows(striker.Played(), struck.Played(), {}, lunge, 1.0f);
    // the striker is mirrored, so the blow lands on the other side of the opponent's body
    const std::string spot = SkinSpots::OtherSide(striker.clip->blows[0].partnerSpot);
    // A spot is written as joint, dot, place: "Head.front" belongs to the joint Head. The place on
    // the skin is relative to that joint, which is why it goes through ToWorld before it is
    // compared.
    const SceneObject& joint = *struck.figure.FindDeep(spot.substr(0, spot.find('.')));
    const Vec3 skin = joint.ToWorld(SkinSpots::PlaceOn(SkinSpots::Of(struck.figure), spot));
    return {glm::distance(striker.figure.FindDeep(tip)->Position(), skin),
            striker.figure.FindDeep("FootL")->Position().y};
}

}

TEST(Blows, FistsAndBootsArriveBetweenAnyTwoFighters)
{
    struct Case
    {
        const char *clip, *tip;
    };
    float worst = 0.0f;
    for (const Case& it : {Case{"Jab", "FingersL"}, Case{"Cross", "FingersR"}, Case{"Elbow", "HandR"},
                           Case{"Chop", "FingersR"}, Case{"BodyBlow", "FingersR"}, Case{"Uppercut", "FingersR"},
                           Case{"LowKick", "FootR"}, Case{"BigBoot", "FootR"}, Case{"Roundhouse", "FootR"}})
        for (const auto& [by, on] :
             {std::pair{"Falcon", "Titan"}, std::pair{"Titan", "Comet"}, std::pair{"Oak", "Oak"}}) {
            SCOPED_TRACE(std::string(it.clip) + " by " + by);
            const Arrived bare = Strike(it.clip, it.tip, by, on, false), bent = Strike(it.clip, it.tip, by, on, true);
            // Keeps the largest miss of the bare clips, over all strikes and pairs. If it stayed
            // small, the limit for the bent blows would be met without any bending, and the test
            // would prove nothing.
            worst = std::max(worst, bare.gap);
            EXPECT_LT(bent.gap, 0.12f) << "instead of " << bare.gap;
            // Reaching farther must not lift the striker off the mat or push the standing foot
            // into it, so its height may change by 5 cm at most.
            EXPECT_NEAR(bent.footHeight, bare.footHeight, 0.05f);
        }
    EXPECT_GT(worst, 0.4f) << "nobody here needs any help";
}

TEST(Blows, LaySolesFlatOnTheChestInsteadOfPointingTheToesIntoIt)
{
    for (const char* clip : {"BigBoot", "Roundhouse"}) {
        const float seconds = Resources::Load<Clip>(std::string("animations/") + clip)->blows.at(0).time;
        const PosedActor striker(clip, "Velvet", seconds, false), struck("IdleHeavy", "Thunder", 0.0f, true);
        Lunge lunge;
        LandBlows(striker.Played(), struck.Played(), {}, lunge, 1.0f);
        BodyVolume body;
        body.BelongTo(struck.figure);
        const Vec3 toes = striker.figure.FindDeep("ToeR")->Position();
        // DepthOf is positive inside a capsule, so the toes may sink up to 3 cm into any part of
        // the trunk. A foot that goes in toes first would exceed this.
        for (const Capsule& part : body.Trunk()) EXPECT_LT(part.DepthOf(toes), 0.03f) << clip;
    }
}

TEST(Blows, StopABellyBumpWhenTheHipsMeet)
{
    constexpr float frame = 1.0f / 60.0f;
    PosedActor striker("BellyBumpAction", "Polar", 0.0f, false), struck("BellyBumpReaction", "Thunder", 0.0f, true);
    Lunge lunge;
    const float landing = striker.clip->blows.at(0).time;
    for (float now = 0.0f; now <= landing; now += frame) {
        striker.Show(now);
        struck.Show(now);
        // The flag is true just in the last frame of the loop, when the next one would pass the
        // landing. With a landing at 0.5 s, a frame at 0.49 s sets it, since 0.49 + 0.017 is more
        // than 0.5.
        LandBlows(striker.Played(), struck.Played(), {.hits = 1, .isLanding = now + frame > landing}, lunge, frame);
    }
    const auto hips = [](const PosedActor& actor) { return SkinSpots::PlaceOn(actor.figure, "Hips.front").x; };
    // The striker comes from the lower x, so a positive difference means that the bellies overlap.
    // Up to 4 cm of that is accepted.
    EXPECT_LT(hips(striker) - hips(struck), 0.04f);
}

TEST(Blows, GoForAnOpponentInReachAndLandWhereTheyCount)
{
    // Returns the distance from the fist to the head's joint. Without an outcome LandBlows is
    // skipped, which gives the bare clip's distance. The lunge is new in each call, so the calls
    // below don't influence one another and may come in any order.
    const auto gap = [](float apart, std::optional<Ruling::Outcome> outcome) {
        const PosedActor striker("Cross", "Comet", Resources::Load<Clip>("animations/Cross")->blows.at(0).time, false),
            struck("IdleHeavy", "Titan", 0.0f, true);
        struck.figure.SetPosition({apart, 0.0f, 0.0f});
        Lunge lunge;
        if (outcome) LandBlows(striker.Played(), struck.Played(), {.outcome = *outcome}, lunge, 1.0f);
        return glm::distance(striker.figure.FindDeep("FingersR")->Position(),
                             struck.figure.FindDeep("Head")->Position());
    };
    using enum Ruling::Outcome;
    // Metres between the figures. At the edge, a blow that is still open is led less far than one
    // that has counted; beyond reach, an open one isn't led at all.
    constexpr float near = 1.5f, edge = 2.15f, outOfReach = 2.4f;
    EXPECT_LT(gap(near, Open), gap(near, std::nullopt) - 0.2f);
    EXPECT_EQ(gap(near, None), gap(near, std::nullopt))
        << "the opponent lies on the ground, so the blow shouldn't be led to the head";
    // The comparison is exact on purpose: out of reach, the pose must stay that of the clip, not
    // merely one close to it.
    EXPECT_EQ(gap(outOfReach, Open), gap(outOfReach, std::nullopt));
    EXPECT_LT(gap(edge, Counted), gap(edge, Open) - 0.1f);
}

TEST(Blows, EndShortOfAHeadThatLeansInIfTheOpponentStandsTooFarAwayToBeHit)
{
    const auto gap = [](bool isDrawn) { // metres from the fist to the face, along the ring
        const PosedActor striker("Cross", "Thunder", Resources::Load<Clip>("animations/Cross")->blows.at(0).time,
                                 false),
            struck("IdleHeavy", "Comet", 0.0f, true);
        struck.figure.SetPosition(striker.figure.Position() + Vec3(1.86f, 0.0f, 0.0f));
        SceneObject& hips = *struck.figure.FindDeep("Hips");
        // Only the hips move, 0.4 m towards the striker, and they take the head along. The face
        // thus comes near the fist while the figure itself still stands 1.86 m away, too far to be
        // hit.
        hips.SetPosition(hips.Position() - Vec3(0.4f, 0.0f, 0.0f));
        Lunge lunge;
        if (isDrawn) LandBlows(striker.Played(), struck.Played(), {}, lunge, 1.0f);
        return SkinSpots::PlaceOn(struck.figure, "Head.front").x - striker.figure.FindDeep("FingersR")->Position().x;
    };
    // A precondition: the bare clip must bring the fist to within 8 cm of the face, or past it.
    // Otherwise the wider gap expected next would not show that the blow was held back.
    ASSERT_LT(gap(false), 0.08f) << "the clip alone doesn't reach the face";
    EXPECT_GT(gap(true), 0.15f);
}

TEST(Blows, KeepAnArmsLengthFromAnOpponentWhoLeansIn)
{
    constexpr float frame = 1.0f / 60.0f;
    for (const char* clip : {"Cross", "Chop", "Elbow"}) {
        PosedActor striker(clip, "Walrus", 0.0f, false), struck("IdleHeavy", "Titan", 0.0f, true);
        struck.figure.SetPosition({1.5f, 0.0f, 0.0f});
        Lunge lunge;
        const float landing = striker.clip->blows.at(0).time;
        for (float now = 0.0f; now <= landing; now += frame) {
            striker.Show(now);
            // The opponent's pose is set afresh before the hips are shifted, so that the lean is
            // 0.5 m in each frame and doesn't add up over the loop.
            struck.Show(0.0f);
            SceneObject& hips = *struck.figure.FindDeep("Hips");
            hips.SetPosition(hips.Position() - Vec3(0.5f, 0.0f, 0.0f));
            LandBlows(striker.Played(), struck.Played(), {.isLanding = now + frame > landing}, lunge, frame);
        }
        const auto face = [](const PosedActor& actor) { return SkinSpots::PlaceOn(actor.figure, "Head.front").x; };
        // The struck face must stay at the higher x by more than 20 cm; a negative value would
        // mean that the heads have passed each other.
        EXPECT_GT(face(struck) - face(striker), 0.2f) << clip;
    }
}

TEST(Blows, DontPressASmallStrikerAgainstATallOpponentWhoLeansAway)
{
    constexpr float frame = 1.0f / 60.0f;
    for (const char* kind : {"TECHNICAL", "SHOWMAN", "WILDCARD"}) {
        PosedActor striker(std::string("strikes/") + kind + "/Elbow", "Mantis", 0.0f, false),
            struck("TauntHeavy", "Titan", 1.0f, true);
        struck.figure.SetPosition({1.3f, 0.0f, 0.0f});
        Lunge lunge;
        const float landing = striker.clip->blows.at(0).time;
        for (float now = 0.0f; now <= landing; now += frame) {
            striker.Show(now);
            // The opponent is held at one second of the taunt, the moment at which the figure was
            // also created, while only the striker's clip runs.
            struck.Show(1.0f);
            LandBlows(striker.Played(), struck.Played(), {.isLanding = now + frame > landing}, lunge, frame);
        }
        std::array<BodyVolume, 2> bodies;
        bodies[0].BelongTo(striker.figure);
        bodies[1].BelongTo(struck.figure);
        // Each part of one trunk is tested against each part of the other. Adding the radius turns
        // the depth of a point into that of a ball round it: a start that lies 0.20 m outside,
        // with a radius of 0.15 m, gives -0.05 and passes.
        for (const Capsule& part : bodies[0].Trunk())
            for (const Capsule& other : bodies[1].Trunk())
                EXPECT_LT(other.DepthOf(part.from) + part.radius, 0.0f) << kind;
    }
}

TEST(Blows, WhoLungesNeitherStartsNorStopsInNoTime)
{
    const float blow = Resources::Load<Clip>("animations/Cross")->blows.at(0).time;
    // One lunge is shared by all the calls of draw below, and it is all that lasts from one to the
    // next, since the figures are created anew. The order of the calls is therefore part of the
    // test.
    Lunge lunge;
    struct Drawn
    {
        float hips; // how far the fight has moved the hips from the clip's pose
        Vec3 fist;
    };
    const auto draw = [&](const std::string& clip, float apart, float frameSeconds) {
        const PosedActor striker(clip, "Comet", blow, false), struck("IdleHeavy", "Titan", 0.0f, true);
        struck.figure.SetPosition({apart, 0.0f, 0.0f});
        const SceneObject& hips = *striker.figure.FindDeep("Hips");
        // Taken after the clip has posed the figure and before LandBlows bends it, so that the
        // difference is the lunge's share alone.
        const float before = hips.Position().x;
        LandBlows(striker.Played(), struck.Played(), {}, lunge, frameSeconds);
        return Drawn{hips.Position().x - before, striker.figure.FindDeep("FingersR")->Position()};
    };
    constexpr float near = 1.6f, outOfReach = 3.0f, frame = 1.0f / 60.0f, farthest = 0.1f;
    const Drawn landed = draw("Cross", near, 1.0f);
    ASSERT_GT(landed.hips, 0.2f) << "the striker hasn't lunged, since the arm reaches that far by itself";
    // One frame after a full lunge, the clip changes to one that is idle. The hips have to be
    // within 10 cm of where the lunge had put them, instead of jumping back to the new clip's
    // pose.
    const Drawn next = draw("IdleLight", near, frame);
    EXPECT_NEAR(next.hips, landed.hips, farthest) << "the next clip has begun";
    EXPECT_LT(glm::distance(next.fist, landed.fist), 0.5f) << "from there to its own place it is 0.8 m";
    // This frame of 0.2 s is long enough for the lunge to fade out completely, which gives the
    // next check a fresh start.
    draw("IdleLight", near, 0.2f);
    EXPECT_TRUE(lunge.IsOver());
    EXPECT_NEAR(draw("Cross", near, frame).hips, 0.0f, farthest)
        << "the opponent has just come into reach, so the striker should only begin to lunge";
    // Builds up the full lunge again, because the line before has left it just begun. Only then
    // can the next call show that it doesn't vanish when the opponent is suddenly 3 m away.
    draw("Cross", near, 1.0f);
    EXPECT_NEAR(draw("Cross", outOfReach, frame).hips, landed.hips, farthest) << "the other one has flown away";
}

TEST(Blows, ReachTheGuardAlthoughTheBlockEndsTheirClip)
{
    const float blow = Resources::Load<Clip>("animations/Cross")->blows.at(0).time;
    constexpr float frame = 1.0f / 60.0f;
    const PosedActor struck("IdleHeavy", "Oak", 0.0f, true);
    const std::shared_ptr<Clip> next = Resources::Load<Clip>("animations/IdleLight");
    Lunge lunge;
    const auto draw = [&](float seconds, const Ruling& ruling, bool hasEnded) {
        const PosedActor striker("Cross", "Oak", seconds, false);
        PlayedClip played = striker.Played();
        // the next clip has only begun to blend in, so the figure is still posed by the blow's clip
        const PlayedClip after{striker.figure, *next, 0.0f, false, played.hipHeight, 0.0f};
        // From the moment the clip has ended, LandBlows is told of the next clip, although the
        // figure still has the blow's pose. The blow must then be carried on from what the lunge
        // remembers.
        LandBlows(hasEnded ? after : played, struck.Played(), ruling, lunge, frame);
        const Vec3 guard = SkinSpots::PlaceOn(struck.figure, struck.Played().OwnSide("ForearmL.top"));
        return glm::distance(striker.figure.FindDeep("FingersR")->Position(), guard);
    };
    // The clip is left two frames before its blow would land: for a blow at 0.5 s, that is at
    // about 0.467 s. The rest of the way to the guard is up to the lunge.
    const float last = blow - 2.0f * frame;
    const auto gapAfter = [&](Ruling::Outcome outcome) {
        // Both outcomes have to start from the same state, so whatever the previous run left in
        // the shared lunge is dropped.
        lunge = {};
        for (float seconds = blow - 0.15f; seconds < last; seconds += frame) draw(seconds, {.isBlocked = true}, false);
        float gap = 0.0f;
        // Four frames, about 0.07 s, are given to finish the way; the distance in the last of them
        // counts. A blow that has counted reaches the guard in this time, while an open one stays
        // behind.
        for (int i = 0; i < 4; ++i) gap = draw(last, {.isBlocked = true, .outcome = outcome}, true);
        return gap;
    };
    const float stopped = gapAfter(Ruling::Outcome::Open), landed = gapAfter(Ruling::Outcome::Counted);
    EXPECT_LT(landed, 0.2f);
    EXPECT_GT(stopped, landed + 0.1f) << "this blow was stopped on its way";
    // Half a second later the lunge must have let go, although the ruling still says that the blow
    // has counted.
    for (int i = 0; i < 30; ++i) draw(last, {.isBlocked = true, .outcome = Ruling::Outcome::Counted}, true);
    EXPECT_TRUE(lunge.IsOver());
}

TEST(Blows, BounceOffAGuardInsteadOfGoingOnIntoTheFace)
{
    constexpr float frame = 1.0f / 60.0f;
    for (const char* name : {"Jab", "Cross"}) {
        const float blow = Resources::Load<Clip>(std::string("animations/") + name)->blows.at(0).time;
        const PosedActor struck("BlockPose", "Comet", 0.1f, true);
        Lunge lunge;
        float farthest = -1.0f; // metres beyond the guard
        for (float seconds = blow - 0.2f; seconds < blow + 0.25f; seconds += frame) {
            const PosedActor striker(name, "Titan", seconds, false);
            // The clip may move the striker's root, so the opponent is placed anew in each frame,
            // and the guard is measured only after that.
            struck.figure.SetPosition(striker.figure.FindDeep("Root")->Position() +
                                      Vec3(PosedActor::nearest, 0.0f, 0.0f));
            const float guard = SkinSpots::PlaceOn(struck.figure, struck.Played().OwnSide("ForearmL.top")).x;
            // The landing is the first frame at or after the blow. For a blow at 0.5 s, the frame
            // at 0.51 s qualifies, since the one before was at 0.493 s; the frame at 0.527 s no
            // longer does.
            const bool hasCounted = seconds >= blow, isLanding = hasCounted && seconds - frame < blow;
            const auto outcome = hasCounted ? Ruling::Outcome::Counted : Ruling::Outcome::Open;
            LandBlows(striker.Played(), struck.Played(),
                      {.isBlocked = true, .outcome = outcome, .isLanding = isLanding}, lunge, frame);
            // The last letter of the limb's name is its side, so a limb that ends in L is measured
            // at FingersL.
            const std::string fingers = "Fingers" + std::string(1, striker.clip->blows.at(0).limb.back());
            // The first 0.05 s after the blow are left out, so that only the way the fist takes
            // after the contact is judged.
            if (seconds > blow + 0.05f)
                farthest = std::max(farthest, striker.figure.FindDeep(fingers)->Position().x - guard);
        }
        EXPECT_LT(farthest, 0.0f) << name;
    }
}

TEST(Blows, AreAtTheSkinInTheFrameInWhichTheyCount)
{
    const PosedActor struck("IdleHeavy", "Titan", 0.0f, true);
    const auto gap = [&](bool isLanding) {
        // the opponent has just come into reach
        const PosedActor striker("Cross", "Comet", Resources::Load<Clip>("animations/Cross")->blows.at(0).time, false);
        Lunge lunge;
        // Both calls start with a new lunge and last one frame; they differ in the landing flag
        // alone. It has to bring the fist to the skin at once, however little time has passed.
        LandBlows(striker.Played(), struck.Played(), {.outcome = Ruling::Outcome::Counted, .isLanding = isLanding},
                  lunge, 1.0f / 60.0f);
        return glm::distance(striker.figure.FindDeep("FingersR")->Position(),
                             SkinSpots::PlaceOn(struck.figure, "Head.front"));
    };
    EXPECT_LT(gap(true), 0.1f);
    EXPECT_GT(gap(false), 0.2f) << "without this, the arm would only be on its way";
}

TEST(Blows, StayOnTheSkinWhileBothFightersStandStill)
{
    constexpr float frame = 1.0f / 60.0f;
    for (const auto& [clip, tip] : {std::pair{"ChargeKick", "FootR"}, {"BigBoot", "FootR"}, {"Cross", "FingersR"}}) {
        PosedActor striker(clip, "Ray", 0.0f, false);
        const PosedActor struck("IdleHeavy", "Oak", 0.0f, true);
        const Vec3 stand(1.7f, 0.0f, 0.0f);
        struck.figure.SetPosition(stand);
        Lunge lunge;
        const float blow = striker.clip->blows.at(0).time;
        const auto draw = [&](float seconds, const Ruling& ruling) {
            striker.Show(seconds);
            LandBlows(striker.Played(), struck.Played(), ruling, lunge, frame);
            const std::string spot = SkinSpots::OtherSide(striker.clip->blows[0].partnerSpot);
            return SkinSpots::PlaceOn(struck.figure, spot).x - striker.figure.FindDeep(tip)->Position().x;
        };
        for (float now = 0.0f; now < blow; now += frame) draw(now, {});
        // The gap in the frame that counts is the measure for the frames after it, so small misses
        // of the clip itself don't matter.
        const float landed = draw(blow, {.outcome = Ruling::Outcome::Counted, .isLanding = true});
        // the blow presses the opponent back, who trembles there
        constexpr int frames = 8;
        constexpr float pressed = 0.12f, tremor = 0.015f; // metres
        float gap = 0.0f;
        for (int i = 0; i < frames; ++i) {
            // The opponent stands alternately 0.105 and 0.135 m behind the first place, which is a
            // jump of 3 cm in each frame. The striking part has to follow both the push and the
            // tremor.
            struck.figure.SetPosition(stand + Vec3(pressed + (i % 2 ? tremor : -tremor), 0.0f, 0.0f));
            gap = draw(blow, {.outcome = Ruling::Outcome::Counted});
        }
        // The opponent ends 0.135 m farther back, so a striker who stayed put would exceed the 4
        // cm allowed here.
        EXPECT_LT(gap, landed + 0.04f) << clip;
    }
}

TEST(Blows, StopAtTheCheekOfAFaceThatIsTurnedAside)
{
    const PosedActor striker("Cross", "Comet", Resources::Load<Clip>("animations/Cross")->blows.at(0).time, false),
        struck("IdleHeavy", "Titan", 0.0f, true);
    SceneObject& head = *struck.figure.FindDeep("Head");
    // Turns the head by 80 degrees about the vertical axis, so that a cheek faces the striker
    // instead of the front of the face.
    head.SetRotation(FromEuler({0.0f, 80.0f, 0.0f}) * head.Rotation());
    Lunge lunge;
    LandBlows(striker.Played(), struck.Played(), {}, lunge, 1.0f);
    const Vec3 way = head.ToWorld(skullMiddle) - striker.figure.FindDeep("FingersR")->Position();
    // Measured along the striker's view, the fist must stop more than 9 cm before the middle of
    // the skull. The next check keeps it from passing by stopping far too early.
    EXPECT_GT(glm::dot(way, striker.figure.Forward()), 0.09f);
    EXPECT_LT(glm::length(way), 0.25f);
}

TEST(Blows, KeepTheSoleAtTheFaceWhileAKickStopsTheFight)
{
    constexpr float frame = 1.0f / 60.0f;
    const float blow = Resources::Load<Clip>("animations/SpinKickAction")->blows.at(0).time;
    PosedActor striker("SpinKickAction", "Comet", blow, false);
    const PosedActor struck("SpinKickReaction", "Falcon", blow, true);
    Lunge lunge;
    const auto gap = [&](const Ruling& ruling, float seconds) {
        striker.Show(blow);
        LandBlows(striker.Played(), struck.Played(), ruling, lunge, seconds);
        return glm::distance(striker.figure.FindDeep("FootR")->Position(),
                             SkinSpots::PlaceOn(struck.figure, "Head.front"));
    };
    Ruling ruling{.pause = 0.1f, .hits = 1};
    // A full second brings the foot to the face while the blow is still open. The ruling changes
    // only after that, as it would in a fight.
    gap(ruling, 1.0f);
    ruling = {.pause = 0.1f, .outcome = Ruling::Outcome::Counted, .hits = 1, .counted = 1, .isLanding = true};
    const float touching = gap(ruling, frame);
    ruling.isLanding = false;
    SceneObject& hips = *struck.figure.FindDeep("Hips");
    // The opponent isn't posed again, so this push of 15 cm away from the striker remains. The
    // sole may fall behind by 3 cm at most in the single frame that follows.
    hips.SetPosition(hips.Position() + striker.figure.Forward() * 0.15f);
    EXPECT_LT(gap(ruling, frame), touching + 0.03f);
}

TEST(Blows, DontPullTheStrikerAfterAnArmThatIsNotOnGuardYet)
{
    const float blow = Resources::Load<Clip>("animations/Uppercut")->blows.at(0).time;
    constexpr float frame = 1.0f / 60.0f;
    // the opponent's own blow has left the arm behind the head
    const PosedActor struck("Elbow", "Oak", Resources::Load<Clip>("animations/Elbow")->blows.at(0).time, true);
    struck.figure.SetPosition({1.8f, 0.0f, 0.0f});
    Lunge lunge;
    const auto draw = [&](float seconds, const Ruling& ruling) {
        const PosedActor striker("Uppercut", "Titan", seconds, false);
        LandBlows(striker.Played(), struck.Played(), ruling, lunge, frame);
        return lunge.body;
    };
    Vec3 before{0.0f};
    // The block isn't known on the way: the guard becomes the target only in the landing frame.
    // The value before it is kept, so that the comparison below covers the step into the landing.
    for (float seconds = 0.0f; seconds < blow - frame; seconds += frame) before = draw(seconds, {});
    const Vec3 landed = draw(blow, {.isBlocked = true, .outcome = Ruling::Outcome::Counted, .isLanding = true});
    EXPECT_LT(glm::distance(before, landed), 0.21f) << "metres in a frame";
}

TEST(Blows, LeaveTheOpponentsSkinAlsoIfTheFightPutsBothAside)
{
    constexpr float frame = 1.0f / 60.0f;
    const auto shove = Resources::Load<Clip>("animations/ShoveInit1Action");
    PosedActor striker("ShoveInit1Action", "Titan", shove->blows.at(0).time, false);
    const PosedActor struck("IdleHeavy", "Comet", 0.0f, true);
    // The root's place is read at each call, so this has to be repeated once the striker has been
    // moved or shown in another clip.
    const auto standOpposite = [&] {
        struck.figure.SetPosition(striker.figure.FindDeep("Root")->Position() + Vec3(PosedActor::nearest, 0.0f, 0.0f));
    };
    standOpposite();
    Lunge lunge;
    LandBlows(striker.Played(), struck.Played(), {}, lunge, 1.0f);
    // the next clip, in which no hand strikes, begins elsewhere
    striker.clip = Resources::Load<Clip>("animations/GrappleInit2Action");
    striker.figure.SetPosition({1.5f, 0.0f, 0.0f});
    striker.Show(0.0f);
    standOpposite();
    LandBlows(striker.Played(), struck.Played(), {}, lunge, frame);
    const Vec3 skin = SkinSpots::PlaceOn(struck.figure, "Chest.front");
    // The whole pair has moved since the blow, yet after one frame the hand is still expected near
    // the chest. A hand held at its old place in the world would be left behind.
    EXPECT_LT(glm::distance(striker.figure.FindDeep("FingersL")->Position(), skin), 0.25f);
}
