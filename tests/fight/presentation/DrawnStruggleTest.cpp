// The victim of a throw isn't picked up like a doll, but holds on to the attacker and is lifted with bent knees.
#include "fight/presentation/DrawnStruggle.h"

#include "engine/scene/SceneObject.h"
#include "fight/presentation/PosedActor.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>

namespace {

/// Two fighters in a Body Slam, which is drawn from its beginning up to this moment in seconds.
struct Slam
{
    PosedActor attacker{"BodySlamAction", "Titan", 0.0f, false}, victim{"BodySlamReaction", "Comet", 0.0f, true};

    Slam(float seconds, bool isStruggling)
    {
        std::array<DrawnStruggle, 2> struggles;
        struggles[0].BelongTo(attacker.figure);
        struggles[1].BelongTo(victim.figure);
        constexpr float frame = 1.0f / 60.0f;
        for (float now = 0.0f; now < seconds; now += frame) {
            attacker.Show(now);
            victim.Show(now);
            Touch(attacker, victim);
            if (!isStruggling) continue;
            struggles[0].Bend(attacker.Played(), victim.Played(), frame);
            struggles[1].Bend(victim.Played(), attacker.Played(), frame);
        }
    }
    static Vec3 PlaceOf(const PosedActor& actor, const char* joint) { return actor.figure.FindDeep(joint)->Position(); }
    /// Metres from the victim's farther hand to the attacker's shoulder in front of it.
    float FartherHand() const
    {
        return std::max(glm::distance(PlaceOf(victim, "HandL"), PlaceOf(attacker, "ArmR")),
                        glm::distance(PlaceOf(victim, "HandR"), PlaceOf(attacker, "ArmL")));
    }
    /// Metres from the victim's hips to the higher foot.
    float ShorterLeg() const
    {
        const Vec3 hips = PlaceOf(victim, "Hips");
        return std::min(glm::distance(hips, PlaceOf(victim, "FootL")), glm::distance(hips, PlaceOf(victim, "FootR")));
    }
};

constexpr float beforeLift = 0.46f, afterLift = 0.66f; // seconds after the beginning of the Body Slam

}

TEST(DrawnStruggle, SeizedFightersHoldOnToTheAttacker)
{
    EXPECT_GT(Slam(beforeLift, false).FartherHand(), 0.4f);
    EXPECT_LT(Slam(beforeLift, true).FartherHand(), 0.3f);
}

TEST(DrawnStruggle, AttackersGoDownBeforeTheyLiftAndKeepTheirGrip)
{
    const Slam still(beforeLift, false), drawn(beforeLift, true);
    EXPECT_LT(Slam::PlaceOf(drawn.attacker, "Hips").y, Slam::PlaceOf(still.attacker, "Hips").y - 0.1f);
    for (const char* joint : {"HandL", "HandR", "FootL", "FootR"})
        EXPECT_LT(glm::distance(Slam::PlaceOf(drawn.attacker, joint), Slam::PlaceOf(still.attacker, joint)), 0.02f)
            << joint;
}

TEST(DrawnStruggle, LiftedFightersBendTheirKnees)
{
    EXPECT_LT(Slam(afterLift, true).ShorterLeg(), Slam(afterLift, false).ShorterLeg() - 0.15f);
}

TEST(DrawnStruggle, LegsHangAfterTheLiftAndStayStraightIfTheLifterHoldsThem)
{
    struct Lift
    {
        std::string move, lifter, lifted;
        float begin, end; // seconds in which the legs are where the clip has them
    };
    for (const Lift& lift : {Lift{"grips/POWERHOUSE/GrappleInit2", "Walrus", "Juniper", 0.85f, 1.2f},
                             {"GiantSwing", "Scarecrow", "Thistle", 1.5f, 5.0f}}) {
        PosedActor attacker(lift.move + "Action", lift.lifter, 0.0f, false),
            victim(lift.move + "Reaction", lift.lifted, 0.0f, true);
        const BodyJoints body(victim.figure);
        DrawnStruggle struggle;
        struggle.BelongTo(victim.figure);
        constexpr float frame = 1.0f / 60.0f;
        float farthest = 0.0f; // metres by which a foot is moved
        for (float now = 0.0f; now < lift.end; now += frame) {
            attacker.Show(now);
            victim.Show(now);
            const std::array feet{body.legs[0].end->Position(), body.legs[1].end->Position()};
            struggle.Bend(victim.Played(), attacker.Played(), frame);
            for (size_t i = 0; i < feet.size() && now > lift.begin; ++i)
                farthest = std::max(farthest, glm::distance(body.legs[i].end->Position(), feet[i]));
        }
        EXPECT_LT(farthest, 0.05f) << lift.move;
    }
}

TEST(DrawnStruggle, FightersWhoAreBentDoubleDontReachPastTheirOwnHeads)
{
    constexpr float frame = 1.0f / 60.0f, kicked = 0.4f, over = 0.6f; // seconds
    PosedActor attacker("KickInit1Action", "Velvet", 0.0f, false), victim("KickInit1Reaction", "Scarecrow", 0.0f, true);
    const BodyJoints body(victim.figure);
    DrawnStruggle struggle;
    struggle.BelongTo(victim.figure);
    for (float now = kicked; now < over; now += frame) {
        attacker.Show(now);
        victim.Show(now);
        PlayedClip holding = attacker.Played();
        holding.lead = {"HandL", 1.0f};
        struggle.Bend(victim.Played(), holding, frame);
        for (const Limb& arm : body.arms)
            EXPECT_LT(glm::dot(arm.end->Position() - arm.upper->Position(), body.chest->Up()), 0.2f) << now;
    }
}
