/*
 * Poses pairs of fighters in locks, holds and pins through a DrawnPair and measures the bodies
 * that result: how near hands are to skin, how far joints bend, and whether faces can be seen.
 * Tests that judge one moment let PlayTogether bring the pair there. Those that follow a movement
 * show both clips and call Bend for each frame, keeping the same DrawnPair throughout. The pairs
 * of names vary the builds, because a grip that fits one body may miss another. Figures are
 * destroyed after each pair, before the next is made.
 */
#include "engine/render/Camera.h"
#include "fight/presentation/BodyVolume.h"
#include "fight/presentation/DrawnPair.h"
#include "fight/presentation/DrawnSkin.h"
#include "fight/presentation/Limb.h"
#include "fight/presentation/PosedActor.h"
#include "fight/presentation/SkinSpots.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <gtest/gtest.h>

namespace {

// GraspOf fills these by position and a test unpacks them by position. All three are floats, so a
// change of their order would compile and silently mix metres with degrees.
struct Grasp
{
    float gap;   // metres from the knuckles to the skin that the hand holds
    float elbow; // degrees; 180 is a straight arm
    float wrist; // degrees by which it is bent
};

/// How this hand holds the opponent's neck, or one of the arms.
Grasp GraspOf(const PosedActor& holder, const std::string& side, const PosedActor& opponent)
{
    const Limb arm(holder.figure, "Hand" + side);
    const Vec3 knuckles = holder.figure.FindDeep("Fingers" + side)->Position(), elbow = arm.lower->Position();
    const std::vector<std::string> parts{"Neck", "Head", "ShoulderL", "ShoulderR", "Chest",
                                         "ArmL", "ArmR", "ForearmL",  "ForearmR"};
    // The search starts at 1 m, so this is also the result when no skin is nearer; it is far
    // beyond the limit that the test sets.
    float gap = 1.0f;
    for (const Vec3& point : SkinOf(opponent.figure, 1, parts)) gap = std::min(gap, glm::distance(point, knuckles));
    // Both directions start at the elbow. In a straight arm they are opposite, their dot product
    // is -1 and the angle is 180 degrees; a right angle gives 0 and 90 degrees.
    const Vec3 up = glm::normalize(arm.upper->Position() - elbow), down = glm::normalize(arm.end->Position() - elbow);
    // The hand's own axis is turned into world space to be compared with the forearm. A hand that
    // continues the forearm's line gives a wrist angle of 0.
    const Vec3 along = arm.end->Rotation() * HandAxes(*arm.end).along;
    return {gap, Degrees(std::acos(glm::dot(up, down))), Degrees(std::acos(glm::dot(down, along)))};
}

/// Whether both eyes look to the viewer's side, and nothing of the opponent is in front of them.
bool ShowsFace(const PosedActor& actor, const PosedActor& opponent, Vec3 viewer)
{
    constexpr float aside = 0.03f, thickness = 0.01f; // metres: from the nose to an eye, and half a line of sight
    constexpr float profile = 0.35f;                  // cosine of the angle at which the nose hides one eye
    const SceneObject& head = *actor.figure.FindDeep("Head");
    const Vec3 nose = SkinSpots::PlaceOn(actor.figure, "Head.front");
    const std::vector<Vec3> skin = SkinOf(opponent.figure);
    // A cosine above 0.35 lets the head turn up to about 69 degrees away from the viewer.
    return glm::dot(head.Forward(), glm::normalize(viewer - nose)) > profile &&
           std::ranges::all_of(std::array{-aside, aside}, [&](float side) {
               // Each eye is the nose moved sideways along the head's own axis, so it follows a
               // tilted head. The line of sight is a thin capsule from there to the viewer, and a
               // single point of the opponent's skin inside it hides the face.
               const Capsule sight{nose + head.Rotation() * Vec3(side, 0.0f, 0.0f), viewer, thickness, false};
               return std::ranges::none_of(skin, [&](Vec3 point) { return sight.DepthOf(point) > 0.0f; });
           });
}

/// Expects that the viewer sees both faces in the middle of this lock.
void ExpectBothFaces(const std::string& lock, const char* by, const char* on)
{
    constexpr float locked = 0.6f; // seconds
    const Vec3 viewer(0.6f, 1.2f, -2.4f);
    SceneObject& camera = SceneObject::Create("Camera");
    camera.SetTag("MainCamera");
    camera.Add<Camera>();
    // The camera stands exactly where the lines of sight end, so the pair is posed and judged for
    // the same view.
    camera.SetPosition(viewer);
    PosedActor attacker(lock + "Action", by, 0.0f, false), victim(lock + "Reaction", on, 0.0f, true);
    DrawnPair pair;
    PlayTogether(pair, attacker, victim, locked);
    EXPECT_TRUE(ShowsFace(attacker, victim, viewer)) << by << " seizes " << on << " in " << lock;
    EXPECT_TRUE(ShowsFace(victim, attacker, viewer)) << on << " is seized by " << by << " in " << lock;
    // The camera goes too, or the next pair would be posed with a second object tagged as the main
    // camera.
    for (SceneObject* object : {&attacker.figure, &victim.figure, &camera}) object->DestroyNow();
}

}

TEST(DrawnLock, ShowsBothFacesBesideBeardsAndHats)
{
    // Some pairs come in both orders, since the one who seizes and the one who is seized play
    // different clips.
    for (const auto& [by, on] : {std::pair{"Polar", "Comet"},
                                 {"Comet", "Polar"},
                                 {"Mantis", "Baker"},
                                 {"Titan", "Thistle"},
                                 {"Oak", "Anvil"},
                                 {"Thunder", "Walrus"}})
        for (const char* lock : {"WristInit2", "GrappleInit2"}) ExpectBothFaces(lock, by, on);
}

TEST(DrawnLock, KeepsHatsAndHairOfABentFighterOutOfTheOtherFace)
{
    for (const auto& [by, on] :
         {std::pair{"Anvil", "Oak"}, {"Granite", "Velvet"}, {"Thunder", "Thistle"}, {"Anvil", "Baker"}})
        ExpectBothFaces("grips/BRAWLER/WristInit2", by, on);
}

TEST(DrawnLock, AllFourHandsHoldTheOpponentWithBentElbowsWhateverTheSizes)
{
    constexpr float locked = 0.5f;                 // seconds after which both push
    constexpr float onSkin = 0.07f, bent = 160.0f; // metres and degrees
    constexpr float folded = 75.0f;                // degrees by which no holding hand bends
    for (const auto& [by, on] : {std::pair{"Baker", "Titan"},
                                 {"Oak", "Walrus"},
                                 {"Walrus", "Baker"},
                                 {"Juniper", "Granite"},
                                 {"Granite", "Titan"}}) {
        PosedActor attacker("WristInit2Action", by, 0.0f, false), victim("WristInit2Reaction", on, 0.0f, true);
        DrawnPair pair;
        PlayTogether(pair, attacker, victim, locked);
        for (const char* side : {"L", "R"})
            for (const auto& [holder, held] : {std::pair{&attacker, &victim}, {&victim, &attacker}}) {
                const auto [gap, elbow, wrist] = GraspOf(*holder, side, *held);
                EXPECT_LT(gap, onSkin) << holder->name << " holds " << held->name << " with Hand" << side;
                // As 180 degrees is a straight arm, this asks for at least 20 degrees of bend.
                EXPECT_LT(elbow, bent) << holder->name << " holds " << held->name << " with Hand" << side;
                EXPECT_LT(wrist, folded) << holder->name << " holds " << held->name << " with Hand" << side;
            }
        attacker.figure.DestroyNow();
        victim.figure.DestroyNow();
    }
}

TEST(DrawnLock, AForearmThatIsHeldStaysInTheHand)
{
    constexpr float frame = 1.0f / 60.0f, held = 0.4f, end = 0.8f; // seconds; held: both hands have arrived
    for (const auto& [lock, forearm, by, on] : {std::tuple{"grips/TECHNICAL/GrappleInit2", "ForearmL", "Oak", "Walrus"},
                                                {"grips/TECHNICAL/GrappleInit2", "ForearmL", "Mantis", "Scarecrow"},
                                                {"grips/TECHNICAL/GrappleInit2", "ForearmL", "Juniper", "Thunder"},
                                                {"grips/SHOWMAN/WristInit2", "ForearmR", "Comet", "Polar"},
                                                {"grips/SHOWMAN/WristInit2", "ForearmR", "Ray", "Granite"},
                                                {"grips/TECHNICAL/PullInit2", "ForearmR", "Oak", "Titan"},
                                                {"PullInit2", "ForearmR", "Baker", "Titan"}}) {
        PosedActor attacker(std::string(lock) + "Action", by, 0.0f, false),
            victim(std::string(lock) + "Reaction", on, 0.0f, true);
        DrawnPair pair;
        float farthest = 0.0f; // metres from the knuckles to the forearm
        // The lock is played from its beginning because the pair is bent by one frame's time in
        // each step. Measuring starts at 0.4 seconds, but the frames before it must be shown and
        // bent as well.
        for (float seconds = 0.0f; seconds < end; seconds += frame) {
            attacker.Show(seconds);
            victim.Show(seconds);
            pair.Bend({attacker.Played(), victim.Played()}, {}, frame);
            if (seconds < held) continue;
            const Vec3 knuckles = attacker.figure.FindDeep("FingersL")->Position();
            float gap = 1.0f;
            // Within a frame the nearest point of the forearm counts; over all frames the worst
            // one does. A single frame in which the hand loses the arm is enough to fail.
            for (const Vec3& point : SkinOf(victim.figure, 1, {forearm}))
                gap = std::min(gap, glm::distance(point, knuckles));
            farthest = std::max(farthest, gap);
        }
        constexpr float jerked = 0.085f; // when the arm is jerked away
        EXPECT_LT(farthest, jerked) << by << " holds " << on << " in " << lock;
        attacker.figure.DestroyNow();
        victim.figure.DestroyNow();
    }
}

TEST(DrawnLock, TheHandOfAHeldArmStaysOutOfTheHoldersTrunk)
{
    constexpr float begin = 0.2f, end = 0.8f, step = 0.05f; // seconds
    constexpr float yielding = 0.04f;                       // metres by which a palm may press into a body
    for (const char* on : {"Polar", "Titan"}) {
        PosedActor attacker("grips/TECHNICAL/GrappleInit2Action", "Oak", 0.0f, false),
            victim("grips/TECHNICAL/GrappleInit2Reaction", on, 0.0f, true);
        DrawnPair pair;
        BodyVolume body;
        body.BelongTo(attacker.figure);
        float deepest = 0.0f;
        for (float seconds = begin; seconds < end; seconds += step) {
            PlayTogether(pair, attacker, victim, seconds);
            for (const std::string side : {"L", "R"}) {
                const SceneObject &hand = *victim.figure.FindDeep("Hand" + side),
                                  &fingers = *victim.figure.FindDeep("Fingers" + side);
                // The middle of the palm is found in the hand's own space, so it has to be taken
                // to the world before it is compared with the body's parts.
                const Vec3 palm = hand.ToWorld(HandAxes(hand).MiddleOfPalm(fingers));
                for (const Capsule& part : body.Now())
                    if (!part.isLimb) deepest = std::max(deepest, part.DepthOf(palm));
            }
        }
        EXPECT_LT(deepest, yielding) << "Oak holds " << on;
        for (SceneObject* object : {&attacker.figure, &victim.figure}) object->DestroyNow();
    }
}

TEST(DrawnLock, AHandThatLetsGoToStrikeDoesNotWhipAbout)
{
    constexpr float frame = 1.0f / 60.0f, end = 0.4f; // seconds; end: the first blow has landed
    for (const auto& [by, on] : {std::pair{"Oak", "Walrus"}, {"Titan", "Falcon"}}) {
        PosedActor attacker("grips/BRAWLER/WristInit2Action", by, 0.0f, false),
            victim("grips/BRAWLER/WristInit2Reaction", on, 0.0f, true);
        DrawnPair pair;
        std::vector<Vec3> places; // of the wrist, as seen from the chest
        for (float seconds = 0.0f; seconds < end; seconds += frame) {
            attacker.Show(seconds);
            victim.Show(seconds);
            pair.Bend({attacker.Played(), victim.Played()}, {}, frame);
            // Seen from the chest, so that a step or lunge of the whole body doesn't count as
            // movement of the hand.
            places.push_back(attacker.figure.FindDeep("HandR")->Position() -
                             attacker.figure.FindDeep("Chest")->Position());
        }
        float most = 0.0f; // metres by which the way from one frame to the next changes
        // This is the change between two successive steps, which is why it needs three places.
        // Steady movement through 0, 0.1 and 0.2 m gives 0, however fast it is; 0, 0.1 and -0.05 m
        // gives 0.25, which is too much.
        for (size_t i = 2; i < places.size(); ++i)
            most = std::max(most, glm::length(places[i] - 2.0f * places[i - 1] + places[i - 2]));
        EXPECT_LT(most, 0.24f) << by << " holds and strikes " << on;
        attacker.figure.DestroyNow();
        victim.figure.DestroyNow();
    }
}

TEST(DrawnLock, HandsThatPullUpTheChinDoNotCoverTheFace)
{
    constexpr float end = 0.5f; // seconds
    for (const auto& [by, on] :
         {std::pair{"Walrus", "Thistle"}, {"Polar", "Juniper"}, {"Granite", "Titan"}, {"Anvil", "Scarecrow"}}) {
        PosedActor attacker("HoldChinLoopAction", by, 0.0f, false), victim("HoldChinLoopReaction", on, 0.0f, true);
        DrawnPair pair;
        PlayTogether(pair, attacker, victim, end);
        const SceneObject& head = *victim.figure.FindDeep("Head");
        const Vec3 chin = SkinSpots::PlaceOn(victim.figure, "Head.chin");
        for (const std::string side : {"L", "R"}) {
            float highest = -1.0f, nearest = 1.0f; // metres above the head's joint, and from the chin
            for (const Vec3& point :
                 SkinOf(attacker.figure, 1, {"Hand" + side, "Fingers" + side, "FingerTips" + side, "Thumb" + side})) {
                // Height is taken in the head's own space, so it means the same when the head is
                // pulled back.
                highest = std::max(highest, head.ToLocal(point).y);
                nearest = std::min(nearest, glm::distance(point, chin));
            }
            EXPECT_LT(highest, 0.095f) << by << " holds " << on << " with Hand" << side;
            // The two limits need each other: a hand that hangs far below the head would pass the
            // first, and one that lies across the face could pass this one.
            EXPECT_LT(nearest, 0.05f) << by << " holds " << on << " with Hand" << side;
        }
        attacker.figure.DestroyNow();
        victim.figure.DestroyNow();
    }
}

TEST(DrawnLock, AHookedLegStaysInTheHandWhileThePinnedFighterKicks)
{
    constexpr float frame = 1.0f / 60.0f, held = 0.2f; // seconds
    for (const auto& [by, on] : {std::pair{"Oak", "Scarecrow"}, {"Titan", "Falcon"}})
        for (const std::string count : {"pulls/PinLoop0", "PinLoop", "pulls/PinLoop2"}) {
            PosedActor attacker(count + "Action", by, 0.0f, false), victim(count + "Reaction", on, 0.0f, true);
            DrawnPair pair;
            PlayTogether(pair, attacker, victim, held);
            const SceneObject &hand = *attacker.figure.FindDeep("HandR"), &thigh = *victim.figure.FindDeep("ThighL");
            // Remembers where the hand is in the thigh's own space. When the leg kicks and the
            // hand goes with it, this place stays the same, so only sliding along the leg is
            // measured.
            const Vec3 place = thigh.ToLocal(hand.Position());
            float farthest = 0.0f; // metres that the hand slides along the thigh
            // Continues from the moment to which the pair has been played, and runs to the end of
            // the clip because the three counts need not be equally long.
            for (float seconds = held; seconds < attacker.clip->Length(); seconds += frame) {
                attacker.Show(seconds);
                victim.Show(seconds);
                pair.Bend({attacker.Played(), victim.Played()}, {}, frame);
                farthest = std::max(farthest, glm::distance(thigh.ToLocal(hand.Position()), place));
            }
            EXPECT_LT(farthest, 0.09f) << by << " pins " << on << " in " << count;
            attacker.figure.DestroyNow();
            victim.figure.DestroyNow();
        }
}
