// Moves that were made for one pair of figures, played by other pairs: the hands must touch the same spots.
#include "fight/presentation/Holds.h"

#include "engine/data/Gltf.h"
#include "fight/presentation/BodyVolume.h"
#include "fight/presentation/PosedActor.h"

#include <gtest/gtest.h>

namespace {

/// For each hand with which the attacker holds the victim's body, and each boot that the attacker has on
/// it: the way from the touched spot on the victim's skin to the attacker's wrist or ankle. `isFitted`: whether `Touch`
/// has moved hands and boots to the victim's body first.
std::vector<Vec3> Gaps(const std::string& move, float seconds, std::pair<std::string, std::string> cast, bool isFitted)
{
    // Empty names in `cast` give the pair whose gaps serve as the measure for the others.
    const PosedActor attacker(move + "Action", cast.first, seconds, false),
        victim(move + "Reaction", cast.second, seconds, true);
    if (isFitted) Touch(attacker, victim);
    const Json skins = *Json::Parse(*Resources::ReadFile("characters/Skin.json"));
    std::vector<Vec3> gaps;
    for (const auto& grip : attacker.clip->touches->grips) {
        // A spot may be named as a joint, a dot and a place on it. The part before the dot is the
        // joint; without a dot, `find` gives `npos` and `substr` keeps the whole name.
        const std::string held = victim.Played().OwnSide(grip.partnerSpot);
        // The places are listed for each figure on its own, so a broad chest has its spot farther
        // out than a narrow one. They are in the axes of the glTF file and relative to the joint,
        // hence the two conversions.
        const Json& place = skins[victim.name][held];
        const SceneObject& joint = *victim.figure.FindDeep(held.substr(0, held.find('.')));
        const Vec3 spot = joint.ToWorld(Gltf::FromFile({place[0].Float(), place[1].Float(), place[2].Float()}));
        // Which grips count depends on the clip and the time but not on the cast. So the lists for
        // different casts have the same length and order, and can be compared index by index.
        if (grip.begin < seconds && seconds < grip.end)
            gaps.push_back(attacker.figure.FindDeep(grip.hand)->Position() - spot);
    }
    return gaps;
}

}

TEST(Holds, HandsLieInTheSamePlaceForAllFighters)
{
    struct Case
    {
        const char* move;
        float seconds;
        std::pair<std::string, std::string> cast;
    };
    for (const Case& it :
         {Case{"BodySlam", 1.3f, {"Juniper", "Baker"}}, Case{"BodySlam", 1.3f, {"Comet", "Oak"}},
          Case{"PressSlam", 2.7f, {"Falcon", "Polar"}}, Case{"ChokeSlam", 1.5f, {"Granite", "Juniper"}},
          Case{"PinBootLoop", 0.5f, {"Baker", "Titan"}}}) {
        // `made` is the goal, `bare` shows how far the cast misses it when it merely plays the
        // clips, and `held` is what `Touch` makes of it. Whole vectors are compared, so a hand at
        // the right distance but on the wrong side fails too.
        const std::vector<Vec3> made = Gaps(it.move, it.seconds, {}, true),
                                bare = Gaps(it.move, it.seconds, it.cast, false),
                                held = Gaps(it.move, it.seconds, it.cast, true);
        ASSERT_FALSE(made.empty()) << it.move;
        float worstBare = 0.0f;
        for (size_t i = 0; i < made.size(); ++i) {
            worstBare = std::max(worstBare, glm::distance(bare[i], made[i]));
            EXPECT_LT(glm::distance(held[i], made[i]), 0.03f) << it.move << " by " << it.cast.first;
        }
        // At least one hand must be more than 5 cm off without `Touch`. Otherwise the limit of 3
        // cm above could be met by figures that happen to fit, and the case would prove nothing.
        EXPECT_GT(worstBare, 0.05f) << it.move << " is no test for " << it.cast.first;
    }
}

TEST(Holds, FeetStayOnTheMatWhenTheHipsGoElsewhere)
{
    const float seconds = 1.5f;
    auto footHeight = [&](const std::string& attacker, const std::string& victim) {
        const PosedActor pinning("PinInitAction", attacker, seconds, false),
            pinned("PinInitReaction", victim, seconds, true);
        Touch(pinning, pinned);
        return pinning.figure.FindDeep("FootL")->Position().y;
    };
    // The measure is the height of the foot in the pair with empty names, not zero, since the
    // joint of the foot lies above the sole.
    const float made = footHeight("", "");
    EXPECT_NEAR(footHeight("Comet", "Titan"), made, 0.03f);
    EXPECT_NEAR(footHeight("Titan", "Comet"), made, 0.03f);
}

TEST(Holds, ClimbersOfAllSizesHoldTheSameLadder)
{
    struct Places
    {
        Vec3 hand;
        float sole;
    };
    const auto placesOf = [](const std::string& climber, const std::string& side) {
        constexpr float held = 0.15f; // seconds into the clip: before the right hand lets go to reach for the prize
        const PosedActor above("LadderHoldAction", climber, held, false), below("LadderHoldReaction", "", held, true);
        Touch(above, below);
        return Places{above.figure.FindDeep("Hand" + side)->Position(),
                      above.figure.FindDeep("ToeR")->Position().y}; // the opponent holds the left foot
    };
    for (const char* climber : {"Titan", "Comet", "Baker"})
        for (const char* side : {"L", "R"}) {
            const Places made = placesOf("", side), now = placesOf(climber, side);
            // The hand must be at the same place in all three directions, but for the foot only
            // the height counts, so a climber may stand farther left or right on the same rung.
            EXPECT_LT(glm::distance(now.hand, made.hand), 0.03f) << climber;
            EXPECT_NEAR(now.sole, made.sole, 0.03f) << climber;
        }
}

TEST(Holds, CarriedBodiesLeaveRoomForTheCarriersHead)
{
    const auto depth = [](const std::string& carrier, const std::string& carried) {
        const PosedActor attacker("AirplaneSpinAction", carrier, 2.0f, false),
            victim("AirplaneSpinReaction", carried, 2.0f, true);
        Touch(attacker, victim);
        // The point lies 10 cm from the joint of the head along the head's own y axis, so it goes
        // along when the carrier bows the head.
        const Vec3 skull = attacker.figure.FindDeep("Head")->ToWorld(Vec3(0.0f, 0.1f, 0.0f));
        BodyVolume body;
        body.BelongTo(victim.figure);
        // The capsules are read after `Touch`, when the carried body has its final place. The
        // length of the way out tells how deep the point is inside them.
        return glm::length(WayOut(skull, 0.0f, body.Now()));
    };
    for (const auto& [carrier, carried] : {std::pair{"Comet", "Titan"}, {"Granite", "Titan"}, {"Baker", "Walrus"}})
        EXPECT_LT(depth(carrier, carried), 0.01f) << carrier << " carries " << carried;
}

TEST(Holds, HandsGoFromOneGripToTheNextWithoutAJump)
{
    constexpr float frame = 1.0f / 60.0f;
    struct Case
    {
        const char *move, *hand;
        float seconds; // seconds into the clip at which the hand leaves its first grip
        std::pair<std::string, std::string> cast;
    };
    for (const Case& it : {Case{"HammerAndNail", "HandR", 0.78f, {"Anvil", "Polar"}},
                           Case{"LastDance", "HandL", 1.93f, {"Ray", "Titan"}},
                           Case{"HeadlockInit2", "HandL", 0.11f, {"Anvil", "Polar"}}}) {
        // how far `Touch` moves the attacker's hand from its place in the clip, so that it lies on the victim's body
        const auto moved = [&](float seconds) {
            const PosedActor attacker(std::string(it.move) + "Action", it.cast.first, seconds, false),
                victim(std::string(it.move) + "Reaction", it.cast.second, seconds, true);
            const SceneObject& hand = *attacker.figure.FindDeep(it.hand);
            const Vec3 made = hand.Position();
            Touch(attacker, victim);
            return hand.Position() - made;
        };
        float farthest = 0.0f;
        // The window reaches from before the hand lets go until after it has taken the next grip:
        // for 1.93 s, from 1.78 to 2.18 s. Neighbouring frames in it may differ by less than 8 cm.
        for (float at = it.seconds - 0.15f; at < it.seconds + 0.25f; at += frame) {
            farthest = std::max(farthest, glm::length(moved(at)));
            EXPECT_LT(glm::distance(moved(at), moved(at + frame)), 0.08f) << it.move << " at " << at;
        }
        // If `Touch` hardly moved the hand, there could be no jump either, so a shift of more than
        // 12 cm is required somewhere in the window.
        EXPECT_GT(farthest, 0.12f) << it.move << " is no test";
    }
}

TEST(Holds, TrunksAndHeadsDoNotGoThroughEachOther)
{
    // `step`: seconds between the moments that are tested; `deepest`: metres by which bodies may overlap, since flesh
    // gives way
    constexpr float step = 0.1f, deepest = 0.13f;
    const auto depth = [](const Capsule& one, const Capsule& other) {
        float depth = 0.0f;
        // Both ends and the middle of each axis are tested against the other capsule, in both
        // directions, because the end of one may stick in the middle of the other. The own radius
        // is added since the tested points lie on the axis, while the surface is a radius farther
        // out. Starting from 0, bodies that are apart give 0.
        for (const float along : {0.0f, 0.5f, 1.0f})
            depth = std::max({depth, other.DepthOf(glm::mix(one.from, one.to, along)) + one.radius,
                              one.DepthOf(glm::mix(other.from, other.to, along)) + other.radius});
        return depth;
    };
    for (const auto& clip : Resources::LoadAll<Clip>("animations")) {
        constexpr std::string_view ending = "Action";
        // Moves are found by the attacker's clip, and clips without touches have no partner to
        // overlap with. "BodySlamAction" leads to "BodySlam" and from there to "BodySlamReaction".
        if (!clip->touches || !clip->Name().ends_with(ending)) continue;
        const std::string move = clip->Name().substr(0, clip->Name().size() - ending.size());
        PosedActor attacker(clip->Name(), "", 0.0f, false), victim(move + "Reaction", "", 0.0f, true);
        BodyVolume first, second;
        first.BelongTo(attacker.figure);
        second.BelongTo(victim.figure);
        for (float seconds = 0.0f; seconds < clip->Length(); seconds += step) {
            attacker.Show(seconds);
            victim.Show(seconds);
            // Both figures must show the new moment before `Touch` fits them to each other, and
            // the capsules are read after that.
            Touch(attacker, victim);
            for (const Capsule& one : first.Now())
                for (const Capsule& other : second.Now())
                    if (!one.isLimb && !other.isLimb)
                        EXPECT_LT(depth(one, other), deepest) << move << " at " << seconds;
        }
        attacker.figure.DestroyNow();
        victim.figure.DestroyNow();
    }
}
