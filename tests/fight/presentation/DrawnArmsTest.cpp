/*
 * Poses two fighters at one moment of a hold, bends the arms with DrawnArms and measures where
 * forearms, palms and fingers end up against the other's capsules or skin. Meet builds the pair
 * and brings the two into touch, which has to come before the bending. BendArms works on its first
 * actor alone, so the test that checks both fighters calls it twice with the roles exchanged. The
 * last test plays the clips through a DrawnPair up to the moment it measures instead of posing
 * them there.
 */
#include "fight/presentation/DrawnArms.h"

#include "fight/presentation/Blows.h"
#include "fight/presentation/DrawnLock.h"
#include "fight/presentation/DrawnSkin.h"
#include "fight/presentation/PosedActor.h"

#include <algorithm>
#include <gtest/gtest.h>

namespace {

constexpr float longEnough = 1.0f; // seconds after which every movement of an arm is over

// Builds the capsules anew from the figure with each call, so they belong to the pose of that
// moment. A result kept from before BendArms would still describe the unbent arms.
Capsules VolumeOf(const PosedActor& actor)
{
    BodyVolume body;
    body.BelongTo(actor.figure);
    return body.Now();
}

// Both volumes are taken at the time of the call, so a second call with the roles exchanged sees
// the arms that the first one has already bent. A new DrawnArms carries nothing over from earlier
// calls, and longEnough as the time step lets this single call reach the final pose.
void BendArms(const PosedActor& actor, const PosedActor& opponent)
{
    DrawnArms arms;
    arms.BelongTo(actor.figure);
    SkinSurface skin;
    skin.BelongTo(opponent.figure);
    arms.Bend(actor.Played(), opponent.Played(), VolumeOf(actor), VolumeOf(opponent), skin, {}, {}, longEnough);
}

/// How deep the actor's forearms are inside a trunk, neck or head, the actor's own or the opponent's; for the one that
/// is deeper.
float DepthOfForearms(const PosedActor& actor, const PosedActor& opponent)
{
    // Starting at zero means that arms clear of both bodies give 0 and not a negative depth.
    float deepest = 0.0f;
    for (const std::string side : {"L", "R"}) {
        // Two points stand for a forearm: the elbow and a place 40 percent of the way to the hand,
        // which is 10 cm along a forearm of 25 cm. The hand itself is not measured here.
        const Vec3 elbow = actor.figure.FindDeep("Forearm" + side)->Position(),
                   middle = glm::mix(elbow, actor.figure.FindDeep("Hand" + side)->Position(), 0.4f);
        for (const PosedActor* body : {&actor, &opponent})
            for (const Capsule& part : VolumeOf(*body))
                if (!part.isLimb) deepest = std::max({deepest, part.DepthOf(elbow), part.DepthOf(middle)});
    }
    return deepest;
}

struct Case
{
    const char* move;
    float seconds;
    const char *attacker, *victim;
};

// Poses both halves of a move at the same second: "PinLoop" at 0.6 becomes "PinLoopAction" for the
// attacker and "PinLoopReaction" for the victim. The caller owns both actors, and the figures live
// only as long as the returned pair is kept.
std::pair<std::unique_ptr<PosedActor>, std::unique_ptr<PosedActor>> Meet(const Case& it)
{
    const std::string move = it.move;
    auto attacker = std::make_unique<PosedActor>(move + "Action", it.attacker, it.seconds, false),
         victim = std::make_unique<PosedActor>(move + "Reaction", it.victim, it.seconds, true);
    Touch(*attacker, *victim);
    return {std::move(attacker), std::move(victim)};
}

}

TEST(DrawnArms, StayOutOfBothBodies)
{
    constexpr float yielding = 0.022f; // metres by which an arm may press into a body
    for (const Case& it : {Case{"HeadlockInit2", 0.5f, "Walrus", "Falcon"},
                           Case{"HoldArmLoop", 0.8f, "Baker", "Scarecrow"}, Case{"PinLoop", 0.6f, "Granite", "Thunder"},
                           Case{"BearHug", 1.8f, "Comet", "Titan"}, Case{"BackBreaker", 1.4f, "Mantis", "Granite"}}) {
        const auto [attacker, victim] = Meet(it);
        // Arms that are already clear would pass without being bent, so a case only counts if at
        // least one fighter's forearm begins deeper than the 22 mm allowed afterwards.
        const float before = std::max(DepthOfForearms(*attacker, *victim), DepthOfForearms(*victim, *attacker));
        BendArms(*attacker, *victim);
        // The victim's arms are bent second, against the attacker's arms in their new place, and
        // both fighters are measured only after that.
        BendArms(*victim, *attacker);
        EXPECT_GT(before, yielding) << it.move << " is no test";
        EXPECT_LT(DepthOfForearms(*attacker, *victim), yielding) << it.move;
        EXPECT_LT(DepthOfForearms(*victim, *attacker), yielding) << it.move;
    }
}

TEST(DrawnArms, CarryingArmsPassRoundLegsAndTrunk)
{
    for (const Case& it : {Case{"BodySlam", 1.0f, "Granite", "Baker"}, Case{"BodySlam", 0.9f, "Ray", "Walrus"},
                           Case{"BackBreaker", 1.0f, "Thunder", "Walrus"}}) {
        const auto [attacker, victim] = Meet(it);
        BendArms(*attacker, *victim);
        constexpr float yielding = 0.02f; // metres by which an arm may press into a body
        for (const std::string side : {"L", "R"})
            for (const float along : {0.3f, 0.6f}) {
                // Points at 30 and 60 percent of the forearm are held against all the victim's
                // capsules, limbs included, whereas DepthOfForearms leaves limbs out.
                const Vec3 point = glm::mix(attacker->figure.FindDeep("Forearm" + side)->Position(),
                                            attacker->figure.FindDeep("Hand" + side)->Position(), along);
                for (const Capsule& part : VolumeOf(*victim))
                    EXPECT_LT(part.DepthOf(point), yielding) << it.move << ", " << it.attacker << " and " << it.victim;
            }
    }
}

TEST(DrawnArms, CarryingArmsPassRoundTheSidesOfABroadTrunk)
{
    for (const Case& it : {Case{"BodySlam", 0.8f, "Falcon", "Polar"}, Case{"BodySlam", 0.8f, "Oak", "Granite"},
                           Case{"BackBreaker", 0.9f, "Ray", "Anvil"}}) {
        const auto [attacker, victim] = Meet(it);
        BendArms(*attacker, *victim);
        SkinSurface skin;
        skin.BelongTo(victim->figure);
        // The distance to the skin counts here instead of the capsules. It is taken from a point
        // on the left forearm in the direction of the spine and is negative once the point is
        // under the skin, so -0.01 passes as a light press and -0.03 fails.
        const Vec3 forearm = glm::mix(attacker->figure.FindDeep("ForearmL")->Position(),
                                      attacker->figure.FindDeep("HandL")->Position(), 0.6f),
                   inwards = glm::normalize(victim->figure.FindDeep("Spine")->Position() - forearm);
        constexpr float yielding = 0.02f; // metres by which an arm may press into a body
        EXPECT_GT(skin.Around(forearm).To(forearm, inwards).metres, -yielding)
            << it.move << ", " << it.attacker << " and " << it.victim;
    }
}

TEST(DrawnArms, HandsMeetBehindTheBackInABearHug)
{
    for (const Case& it : {Case{"BearHug", 1.5f, "Polar", "Walrus"}, Case{"BearHug", 1.5f, "Anvil", "Titan"},
                           Case{"BearHug", 2.2f, "Baker", "Comet"}}) {
        const auto [attacker, victim] = Meet(it);
        BendArms(*attacker, *victim);
        const SceneObject& spine = *victim->figure.FindDeep("Spine");
        for (const char* hand : {"HandL", "HandR"}) {
            // The part of this offset that runs along the spine's forward direction is negative
            // behind the back. A hand 5 cm behind the spine joint gives -0.05 and passes, while
            // one level with it gives 0 and fails.
            const Vec3 place = attacker->figure.FindDeep(hand)->Position() - spine.Position();
            EXPECT_LT(glm::dot(place, spine.Forward()), -0.03f)
                << it.attacker << " holds " << it.victim << ", " << hand;
        }
    }
}

TEST(DrawnArms, PalmFingersAndThumbTouchWhatTheHandHolds)
{
    // The first pair fixes the type of the whole list, so its side must be a std::string. As a
    // bare literal it could not be joined to "Hand" and the other joint names below.
    for (const auto& [it, side] : {std::pair{Case{"GrappleInit2", 0.3f, "Oak", "Falcon"}, std::string("R")},
                                   {Case{"HoldCrabLoop", 0.5f, "Titan", "Comet"}, "L"},
                                   {Case{"HoldChinLoop", 0.5f, "Baker", "Mantis"}, "L"},
                                   {Case{"BackBreaker", 1.3f, "Juniper", "Polar"}, "R"},
                                   {Case{"ChokeSlam", 1.4f, "Granite", "Falcon"}, "L"}}) {
        const auto [attacker, victim] = Meet(it);
        BendArms(*attacker, *victim);
        SkinSurface skin;
        skin.BelongTo(victim->figure);
        const SceneObject &hand = *attacker->figure.FindDeep("Hand" + side),
                          &fingers = *attacker->figure.FindDeep("Fingers" + side);
        const HandAxes axes(hand);
        // One patch of the victim's skin, gathered around the middle of the palm, serves for the
        // hand, the fingertips and the thumb.
        const SkinPatch held = skin.Around(hand.ToWorld(axes.MiddleOfPalm(fingers)));
        for (const char* part : {"Hand", "FingerTips", "Thumb"}) {
            const SceneObject& joint = *attacker->figure.FindDeep(part + side);
            // The smallest distance decides, so one touching point is enough, and the deepest
            // point shows how far the part sinks in. Points at 0.02, 0.004 and -0.01 give a gap of
            // -0.01, which passes both checks.
            float gap = 1.0f; // metres between the two skins; negative if one is in the other
            for (const Vec3& point : SkinOf(attacker->figure, 1, {joint.Name()}))
                gap = std::min(gap, held.To(point, joint.Rotation() * axes.palm).metres);
            EXPECT_LT(gap, 0.006f) << it.move << ", " << it.attacker << " and " << it.victim << ", " << joint.Name();
            // fingers squeeze a boot, and a thumb sinks between the muscles of a shoulder
            const float deepest = joint.Name().starts_with("FingerTips") ? 0.07f : 0.06f;
            EXPECT_GT(gap, -deepest) << it.move << ", " << it.attacker << " and " << it.victim << ", " << joint.Name();
        }
    }
}

TEST(DrawnArms, FingersRunAroundTheLimbThatTheHandHolds)
{
    for (const auto& [it, hand, bone, end] :
         {std::tuple{Case{"HoldLoop", 0.5f, "Mantis", "Titan"}, "HandR", "FootL", "ToeL"},
          {Case{"HoldLoop", 0.5f, "Juniper", "Thunder"}, "HandR", "FootL", "ToeL"},
          {Case{"AirplaneSpin", 2.2f, "Thunder", "Titan"}, "HandL", "ArmL", "ForearmL"},
          {Case{"PinLoop", 0.5f, "Oak", "Walrus"}, "HandR", "ThighR", "ShinR"}}) {
        const auto [attacker, victim] = Meet(it);
        BendArms(*attacker, *victim);
        const SceneObject& holding = *attacker->figure.FindDeep(hand);
        const Vec3 limb = victim->figure.FindDeep(end)->Position() - victim->figure.FindDeep(bone)->Position();
        // This is the cosine of the angle between hand and limb, and its sign does not matter
        // because a limb may be held from either end. Staying below 0.55 keeps the two at least
        // about 57 degrees apart, so the fingers cross the limb instead of lying along it.
        const float along = glm::dot(glm::normalize(limb), holding.Rotation() * HandAxes(holding).along);
        EXPECT_LT(std::abs(along), 0.55f) << it.move << ", " << it.attacker << " and " << it.victim << ", " << hand;
    }
}

TEST(DrawnArms, CarryingHandsLieOnTheSkinWhateverTheBuild)
{
    for (const Case& it : {Case{"BodySlam", 1.2f, "Titan", "Comet"}, Case{"BodySlam", 1.2f, "Thunder", "Baker"},
                           Case{"BackBreaker", 1.3f, "Juniper", "Polar"}, Case{"SpineBuster", 0.6f, "Oak", "Walrus"}}) {
        const auto [attacker, victim] = Meet(it);
        BendArms(*attacker, *victim);
        SkinSurface skin;
        skin.BelongTo(victim->figure);
        for (const char* name : {"HandL", "HandR"}) {
            const SceneObject& hand = *attacker->figure.FindDeep(name);
            const HandAxes axes(hand);
            // The point is given in the hand's own axes, 7.5 cm along the hand and 2.8 cm out on
            // the palm's side. The check works both ways: a palm that hovers more than 25 mm off
            // the skin fails like one that sinks in as far.
            const Vec3 palm = hand.ToWorld(axes.along * 0.075f + axes.palm * 0.028f);
            EXPECT_NEAR(skin.Around(palm).To(palm, hand.Rotation() * axes.palm).metres, 0.0f, 0.025f)
                << it.move << ", " << it.attacker << " and " << it.victim << ", " << name;
        }
    }
}

TEST(DrawnArms, FingersThatALargeBodyBendsBackLeaveTheThumbInPlace)
{
    const auto [attacker, victim] = Meet({"BodySlam", 1.1f, "Walrus", "Anvil"});
    BendArms(*attacker, *victim);
    for (const std::string side : {"L", "R"}) {
        const Vec3 hand = attacker->figure.FindDeep("Hand" + side)->Position(),
                   thumb = attacker->figure.FindDeep("Thumb" + side)->ToWorld(Vec3(0.0f, 0.01f, 0.0f));
        EXPECT_LT(glm::distance(hand, thumb), 0.1f) << side;
    }
}

TEST(DrawnArms, HandsOfAFighterWhoLiesOnTheOpponentAreOnTheMat)
{
    for (const auto& [move, by, on, seconds] : {std::tuple{"CrossBody", "Baker", "Scarecrow", 1.7f},
                                                {"CrossBody", "Falcon", "Thunder", 1.7f},
                                                {"SkySplash", "Titan", "Falcon", 3.6f}}) {
        // Both actors start at second 0, because PlayTogether takes them from there to the wanted
        // second.
        PosedActor attacker(std::string(move) + "Action", by, 0.0f, false),
            victim(std::string(move) + "Reaction", on, 0.0f, true);
        DrawnPair pair;
        PlayTogether(pair, attacker, victim, seconds);
        for (const char* hand : {"HandL", "HandR"})
            EXPECT_LT(attacker.figure.FindDeep(hand)->Position().y, 0.105f) << by << " lies on " << on << ", " << hand;
        attacker.figure.DestroyNow();
        victim.figure.DestroyNow();
    }
}
