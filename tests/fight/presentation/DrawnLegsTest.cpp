// A fighter who stands over a lying opponent doesn't stand in the opponent's body.
#include "fight/presentation/DrawnLegs.h"

#include "engine/scene/SceneObject.h"
#include "fight/presentation/Blows.h"
#include "fight/presentation/PosedActor.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

struct Stand
{
    float depth = 0.0f; // metres by which the deeper foot is in the opponent's body
    Vec3 left{0.0f};    // the left foot's place
};

// Poses both fighters at the same moment of a move and measures the standing one's feet, after
// bending the legs if `isBent`. Comparing the two cases shows what the bending does.
Stand Over(const std::string& clip, float seconds, const std::string& by, const std::string& on, bool isBent)
{
    const PosedActor standing(clip + "Action", by, seconds, false), lying(clip + "Reaction", on, seconds, true);
    Touch(standing, lying);
    BodyVolume body;
    body.BelongTo(lying.figure);
    DrawnLegs legs;
    legs.BelongTo(standing.figure);
    constexpr float longEnough = 1.0f; // seconds after which every movement is over
    // All the time passes in one call, so the feet are measured at the end of their way and not in
    // the middle of it.
    if (isBent) legs.Bend(standing.Played(), lying.Played(), body.Now(), {}, longEnough);
    Stand stand{.left = standing.figure.FindDeep("FootL")->Position()};
    for (const char* foot : {"FootL", "FootR"})
        for (const Capsule& part : body.Now())
            stand.depth = std::max(stand.depth, part.DepthOf(standing.figure.FindDeep(foot)->Position()));
    return stand;
}

}

TEST(DrawnLegs, StandBesideALyingBody)
{
    const auto depth = [](bool isBent) { return Over("HoldCrabInit", 0.35f, "Titan", "Oak", isBent).depth; };
    // Makes sure that the clip alone puts a foot more than 6 cm into the body; otherwise the next
    // line would pass even if the legs did nothing.
    EXPECT_GT(depth(false), 0.06f) << "nobody here needs any help";
    EXPECT_LT(depth(true), 0.01f);
}

TEST(DrawnLegs, StayWhereTheyStepOnTheOpponent)
{
    const auto place = [](bool isBent) { return Over("PinBootLoop", 0.2f, "Walrus", "Baker", isBent).left; };
    // Exact equality is meant: here the bending may not move the left foot at all.
    EXPECT_EQ(place(false), place(true));
}

TEST(DrawnLegs, OfACarriedFighterMakeRoomForTheCarriersArm)
{
    for (const auto& [by, on] : {std::pair{"Walrus", "Anvil"}, {"Titan", "Polar"}}) {
        const PosedActor carrier("BodySlamAction", by, 1.2f, false), carried("BodySlamReaction", on, 1.2f, true);
        Touch(carrier, carried);
        const Limb arm(carrier.figure, "HandR"), leg(carried.figure, "FootL");
        constexpr Vec3 aside{0.0f, -0.03f, 0.0f};
        // Puts the wrist 60% of the way from the hip to the knee and 3 cm lower, so that the arm
        // starts out crowding the thigh.
        arm.Reach(glm::mix(leg.upper->Position(), leg.lower->Position(), 0.6f) + aside);
        // metres from the middle of the thigh to the carrier's wrist
        const auto gap = [&] {
            // The joints are read anew in each call, so the same measure serves before and after
            // the leg is spread. The radius is zero to measure from the bone itself.
            const Capsule bone{leg.upper->Position(), leg.lower->Position(), 0.0f, true};
            return glm::length(bone.WayTo(arm.end->Position()));
        };
        EXPECT_LT(gap(), 0.04f) << by << " has room";
        DrawnLegs legs;
        legs.BelongTo(carried.figure);
        // The fighter whose legs move comes first, here the carried one. The gap must grow from
        // under 4 cm to over 7 cm.
        legs.SpreadFor(carried.Played(), carrier.Played(), 1.0f);
        EXPECT_GT(gap(), 0.07f) << by;
    }
}
