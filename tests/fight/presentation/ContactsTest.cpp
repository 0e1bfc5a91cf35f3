// How well two drawn fighters touch. To see all clips for two, from the worst on:
//   build/fight_tests --gtest_also_run_disabled_tests --gtest_filter=Contacts.DISABLED_OfAllClips
#include "fight/presentation/BodyVolume.h"
#include "fight/presentation/DrawnPair.h"
#include "fight/presentation/DrawnSkin.h"
#include "fight/presentation/PosedActor.h"
#include "fight/presentation/SkinSpots.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <functional>
#include <map>

namespace {

/// A figure in its present pose: its skin, and its volume.
struct PosedBody
{
    std::vector<Vec3> skin;
    Capsules volume;

    explicit PosedBody(const PosedActor& actor) : skin(SkinOf(actor.figure))
    {
        BodyVolume bones;
        bones.BelongTo(actor.figure);
        volume = bones.Now();
    }
    /// Metres from the place to the skin; negative inside.
    float GapTo(Vec3 place) const
    {
        float gap = 1.0f;
        for (const Vec3& point : skin) gap = std::min(gap, glm::distance(point, place));
        return IsIn(place) ? -gap : gap;
    }
    bool IsIn(Vec3 place) const
    {
        return std::ranges::any_of(volume, [&](const Capsule& part) { return part.DepthOf(place) > 0.0f; });
    }
};

/// Two fighters in the clips of a move for two, as a fight draws them.
struct PosedPair
{
    PosedActor attacker, victim;
    DrawnPair drawn;

    PosedPair(const std::string& move, const std::string& by, const std::string& on)
        : attacker(move + "Action", by, 0.0f, false), victim(move + "Reaction", on, 0.0f, true)
    {}
    PosedPair(const PosedPair&) = delete;
    ~PosedPair()
    {
        attacker.figure.DestroyNow();
        victim.figure.DestroyNow();
    }
    /// Draws the picture at this time in the clips, a frame after the last one.
    void Draw(float seconds, float frame)
    {
        attacker.Show(seconds);
        victim.Show(seconds);
        drawn.Bend({attacker.Played(), victim.Played()}, {}, frame);
    }
};

struct Contact
{
    float depth = 0.0f; // metres by which one body is in the other at most
    float gap = 0.0f;   // metres from the knuckles of a holding hand to the opponent's skin at most
    float seconds = 0.0f;
};

/// Plays the clips for two as a fight draws them, and returns the moment at which the bodies are deepest in each other.
Contact ContactIn(const std::string& move, const std::string& by, const std::string& on)
{
    PosedPair pair(move, by, on);
    Contact worst;
    constexpr float frame = 1.0f / 60.0f;
    constexpr int every = 12; // frames from one measured moment to the next
    for (int i = 0; static_cast<float>(i) * frame < pair.attacker.clip->Length(); ++i) {
        const float seconds = static_cast<float>(i) * frame;
        pair.Draw(seconds, frame);
        if (i == 0 || i % every != 0) continue; // in the first frame, nothing has come to its place yet
        const PosedBody first(pair.attacker), second(pair.victim);
        float depth = 0.0f;
        for (const Vec3& point : first.skin)
            if (second.IsIn(point)) depth = std::max(depth, -second.GapTo(point));
        for (const auto& grip : pair.attacker.clip->touches->grips)
            if (grip.hand.starts_with("Hand") && !grip.partnerSpot.empty() &&
                FirmnessOf(grip, pair.attacker.Played()) == 1.0f)
                worst.gap =
                    std::max(worst.gap,
                             second.GapTo(pair.attacker.figure.FindDeep("Fingers" + grip.hand.substr(4))->Position()));
        if (depth > worst.depth) worst.seconds = seconds;
        worst.depth = std::max(worst.depth, depth);
    }
    return worst;
}

}

TEST(Contacts, HandsHoldTheSkinOfSmallAndHugeOpponents)
{
    // metres from the knuckles of a hand to the skin that it holds
    constexpr float farthest = 0.08f;
    for (const char* hold : {"HoldLoop", "HoldChinLoop", "HoldCrabLoop"})
        for (const auto& [by, on] : {std::pair{"Baker", "Titan"}, {"Titan", "Baker"}, {"Granite", "Comet"}})
            EXPECT_LT(ContactIn(hold, by, on).gap, farthest) << hold << ", " << by << " and " << on;
}

TEST(Contacts, AHandHoldsTheOpponentFromTheTakedownToTheMat)
{
    constexpr float farthest = 0.13f; // metres from the knuckles of the nearer hand to the opponent's skin
    // the takedowns, and holds that go on with a body in the air, with the seconds after which the hands have arrived;
    // in one, the opponent is turned round before
    const std::map<std::string, float> ways{{"TakeDown", 0.3f},     {"TakeDownHeave", 0.5f}, {"TakeDownSweep", 0.3f},
                                            {"TakeDownTrip", 0.3f}, {"HoldInit", 0.15f},     {"HoldChinInit", 0.15f}};
    for (const auto& [way, begin] : ways)
        for (const auto& [by, on] : {std::pair{"Baker", "Titan"}, {"Titan", "Baker"}, {"Anvil", "Ray"}}) {
            PosedPair pair(way, by, on);
            const ClipEvents& events = *pair.victim.clip->Events();
            const auto landing = std::ranges::find(events, "OnLand", &ClipEvent::function);
            const float end = landing == events.end() ? pair.victim.clip->Length() : landing->time;
            constexpr float frame = 1.0f / 60.0f;
            for (float seconds = 0.0f; seconds < end; seconds += frame) {
                pair.Draw(seconds, frame);
                if (seconds < begin) continue;
                const PosedBody body(pair.victim);
                const auto gapOf = [&](const char* hand) {
                    return body.GapTo(pair.attacker.figure.FindDeep(hand)->Position());
                };
                EXPECT_LT(std::min(gapOf("FingersL"), gapOf("FingersR")), farthest)
                    << way << ", " << by << " and " << on << " after " << seconds;
            }
        }
}

TEST(Contacts, HandsHoldTheTrunkOfALiftedOpponent)
{
    constexpr float farthest = 0.13f; // metres from the knuckles of the nearer hand to the skin of trunk and thighs
    const std::vector<std::string> held{"Hips", "Spine", "Chest", "ThighL", "ThighR"};
    struct Lift
    {
        std::string way, by, on;
    };
    for (const auto& [way, by, on] : {Lift{"grips/POWERHOUSE/GrappleInit2", "Titan", "Oak"},
                                      {"grips/POWERHOUSE/GrappleInit2", "Titan", "Walrus"},
                                      {"grips/POWERHOUSE/GrappleInit2", "Walrus", "Comet"},
                                      {"BearHug", "Anvil", "Titan"},
                                      {"BodySlam", "Thunder", "Mantis"},
                                      {"SideSlam", "Velvet", "Titan"}}) {
        PosedActor attacker(way + "Action", by, 0.0f, false), victim(way + "Reaction", on, 0.0f, true);
        DrawnPair pair;
        float gap = 0.0f, lifted = 0.0f;
        constexpr float frame = 1.0f / 60.0f;
        for (float seconds = 0.0f; seconds < victim.clip->Length(); seconds += frame) {
            attacker.Show(seconds);
            victim.Show(seconds);
            pair.Bend({attacker.Played(), victim.Played()}, {}, frame);
            if (victim.Played().CarriedShare() < 1.0f || !IsHolding(attacker.Played())) continue;
            lifted += frame;
            constexpr size_t oneOf = 4;
            float nearest = 1.0f;
            for (const Vec3& point : SkinOf(victim.figure, oneOf, held))
                for (const char* hand : {"FingersL", "FingersR"})
                    nearest = std::min(nearest, glm::distance(point, attacker.figure.FindDeep(hand)->Position()));
            gap = std::max(gap, nearest);
        }
        EXPECT_GT(lifted, 0.2f) << way;
        EXPECT_LT(gap, farthest) << way << ", " << by << " and " << on;
        attacker.figure.DestroyNow();
        victim.figure.DestroyNow();
    }
}

TEST(Contacts, BothHandsStayOnALargeBodyThatIsSlammed)
{
    constexpr float lifted = 0.8f, falling = 1.3f, frame = 1.0f / 60.0f; // seconds
    constexpr float farthest = 0.14f; // metres from the knuckles of the farther hand to the skin
    const std::vector<std::string> held{"Spine",  "Chest",  "ShoulderL", "ShoulderR",
                                        "ThighL", "ThighR", "ShinL",     "ShinR"};
    PosedActor attacker("BodySlamAction", "Titan", 0.0f, false), victim("BodySlamReaction", "Polar", 0.0f, true);
    DrawnPair pair;
    for (float seconds = 0.0f; seconds < falling; seconds += frame) {
        attacker.Show(seconds);
        victim.Show(seconds);
        pair.Bend({attacker.Played(), victim.Played()}, {}, frame);
        if (seconds < lifted) continue;
        for (const char* hand : {"FingersL", "FingersR"}) {
            float gap = 1.0f;
            for (const Vec3& point : SkinOf(victim.figure, 1, held))
                gap = std::min(gap, glm::distance(point, attacker.figure.FindDeep(hand)->Position()));
            EXPECT_LT(gap, farthest) << hand << " after " << seconds;
        }
    }
}

TEST(Contacts, ABodyThatIsPressedUpPassesTheCarriersHead)
{
    constexpr float nearest = 0.13f; // metres from the middle of the skull to the carried body
    for (const char* on : {"Falcon", "Comet", "Walrus"}) {
        PosedActor attacker("PressSlamAction", "Titan", 0.0f, false), victim("PressSlamReaction", on, 0.0f, true);
        DrawnPair pair;
        BodyVolume body;
        body.BelongTo(victim.figure);
        const SceneObject& head = *attacker.figure.FindDeep("Head");
        float gap = 1.0f;
        constexpr float frame = 1.0f / 60.0f;
        for (float seconds = 0.0f; seconds < victim.clip->Length(); seconds += frame) {
            attacker.Show(seconds);
            victim.Show(seconds);
            pair.Bend({attacker.Played(), victim.Played()}, {}, frame);
            if (victim.Played().CarriedShare() < 1.0f) continue;
            // an arm may lie around the carrier's neck
            for (const Capsule& part : body.Trunk()) gap = std::min(gap, -part.DepthOf(head.ToWorld(skullMiddle)));
        }
        EXPECT_GT(gap, nearest) << on;
        attacker.figure.DestroyNow();
        victim.figure.DestroyNow();
    }
}

TEST(Contacts, OpponentsWhoAreTakenDownSitOnTheMatBeforeTheirFeetLeaveIt)
{
    // metres: height of a foot's joint that is off the mat, and of the hips' joint of one who sits
    constexpr float lifted = 0.25f, sitting = 0.35f;
    for (const std::string way : {"TakeDown", "TakeDownSweep", "TakeDownTrip"})
        for (const auto& [by, on] : {std::pair{"Comet", "Thunder"}, {"Falcon", "Titan"}, {"Titan", "Baker"}}) {
            PosedPair pair(way, by, on);
            constexpr float frame = 1.0f / 60.0f;
            for (float seconds = 0.0f; seconds < pair.victim.clip->Length(); seconds += frame) {
                pair.Draw(seconds, frame);
                const auto heightOf = [&](const char* joint) {
                    return pair.victim.figure.FindDeep(joint)->Position().y;
                };
                if (std::min(heightOf("FootL"), heightOf("FootR")) > lifted)
                    EXPECT_LT(heightOf("Hips"), sitting) << way << ", " << by << " and " << on << " after " << seconds;
            }
        }
}

TEST(Contacts, AHeadbuttDoesNotPushOneTrunkIntoTheOther)
{
    constexpr float deepest = 0.17f; // metres by which trunks of soft bodies overlap
    for (const auto& [by, on] : {std::pair{"Titan", "Baker"}, {"Polar", "Titan"}, {"Walrus", "Falcon"}}) {
        PosedPair pair("grips/POWERHOUSE/GrappleInit2", by, on);
        float depth = 0.0f;
        constexpr float frame = 1.0f / 60.0f;
        for (float seconds = 0.0f; seconds < pair.attacker.clip->Length(); seconds += frame) {
            pair.Draw(seconds, frame);
            std::array<BodyVolume, 2> bodies;
            bodies[0].BelongTo(pair.attacker.figure);
            bodies[1].BelongTo(pair.victim.figure);
            for (const Capsule& part : bodies[0].Trunk())
                for (const Capsule& other : bodies[1].Trunk())
                    for (const float along : {0.0f, 0.5f, 1.0f})
                        depth = std::max(depth, part.DepthOf(glm::mix(other.from, other.to, along)) + other.radius);
        }
        EXPECT_LT(depth, deepest) << by << " and " << on;
    }
}

TEST(Contacts, WinnersCheerBesideTheLoserAndNotBetweenTheLegs)
{
    constexpr float nearest = 0.15f; // metres from the cheering winner's ankles to the loser
    for (const char* move : {"HoldSuccess", "HoldArmSuccess", "HoldChinSuccess", "HoldCrabSuccess", "PinSuccess"})
        for (const auto& [by, on] : {std::pair{"Baker", "Titan"}, {"Titan", "Baker"}, {"Thistle", "Mantis"}}) {
            PosedPair pair(move, by, on);
            int cheering = 0;
            float gap = 1.0f;
            constexpr float frame = 1.0f / 20.0f;
            for (float seconds = 0.0f; seconds < pair.attacker.clip->Length(); seconds += frame) {
                pair.Draw(seconds, frame);
                const auto place = [&](const char* joint) { return pair.attacker.figure.FindDeep(joint)->Position(); };
                constexpr float standing = 0.7f; // metres from the mat to the hips
                const float low = std::min(place("HandL").y, place("HandR").y);
                if (low < place("Head").y || place("Hips").y < standing) continue;
                ++cheering;
                const PosedBody body(pair.victim);
                gap = std::min({gap, body.GapTo(place("FootL")), body.GapTo(place("FootR"))});
            }
            EXPECT_GT(cheering, 10) << move;
            EXPECT_GT(gap, nearest) << move << ", " << by << " and " << on;
        }
}

TEST(Contacts, ACrossBodyLiesOnTheVictimFromTheFirstTouchToTheMat)
{
    constexpr float farthest = 0.08f, rests = 0.2f; // metres between both bodies; seconds after the fall
    for (const auto& [by, on] : {std::pair{"Falcon", "Titan"}, {"Thistle", "Walrus"}, {"Baker", "Comet"}}) {
        PosedPair pair("CrossBody", by, on);
        const ClipEvents& events = *pair.victim.clip->Events();
        const auto touch = std::ranges::find(events, "OnHit", &ClipEvent::function),
                   landing = std::ranges::find(events, "OnLand", &ClipEvent::function);
        ASSERT_TRUE(touch != events.end() && landing != events.end());
        constexpr float frame = 1.0f / 60.0f;
        for (float seconds = 0.0f; seconds < landing->time + rests; seconds += frame) {
            pair.Draw(seconds, frame);
            if (seconds > touch->time)
                EXPECT_LT(PosedBody(pair.victim).GapTo(SkinSpots::PlaceOn(pair.attacker.figure, "Spine.front")),
                          farthest)
                    << by << " and " << on << " after " << seconds;
        }
    }
}

TEST(Contacts, LegsLieOnTheBodyInAnArmBar)
{
    constexpr float softness = 0.12f; // metres by which a leg may press into a huge body
    for (const auto& [by, on] : {std::pair{"Baker", "Titan"}, {"Comet", "Walrus"}})
        EXPECT_LT(ContactIn("HoldArmLoop", by, on).depth, softness) << by << " and " << on;
}

TEST(Contacts, HandsSlapTheMatAndDoNotSinkIntoIt)
{
    constexpr float deepest = 0.031f, starts = 0.3f; // metres; seconds after which hands have come to their places
    const std::vector<std::string> hands{"HandL", "HandR", "FingersL", "FingersR", "FingerTipsL", "FingerTipsR"};
    for (const std::string hold : {"HoldArmLoop", "HoldLoop", "HoldCrabLoop"})
        for (const auto& [by, on] : {std::pair{"Comet", "Anvil"}, {"Falcon", "Titan"}}) {
            PosedPair pair(hold, by, on);
            constexpr float frame = 1.0f / 60.0f;
            for (float seconds = 0.0f; seconds < pair.victim.clip->Length(); seconds += frame) {
                pair.Draw(seconds, frame);
                if (seconds > starts)
                    EXPECT_GT(LowestSkinOfTrunk(pair.victim.figure, hands), -deepest)
                        << hold << ", " << by << " and " << on << " after " << seconds;
            }
        }
}

TEST(Contacts, DISABLED_OfAllClips)
{
    std::vector<std::pair<Contact, std::string>> all;
    for (const auto& clip : Resources::LoadAll<Clip>("animations")) {
        constexpr std::string_view ending = "Action";
        if (!clip->touches || !clip->Name().ends_with(ending)) continue;
        const std::string move = clip->Name().substr(0, clip->Name().size() - ending.size());
        for (const auto& [by, on] : {std::pair{"Baker", "Titan"}, {"Titan", "Baker"}, {"Granite", "Comet"}})
            all.emplace_back(ContactIn(move, by, on), move + ", " + by + " and " + on);
    }
    std::ranges::sort(all, std::greater(), [](const auto& one) { return one.first.depth; });
    for (const auto& [contact, name] : all)
        std::printf("%4.1f cm deep at %.1f s, hands up to %4.1f cm away: %s\n", 100.0f * contact.depth, contact.seconds,
                    100.0f * contact.gap, name.c_str());
}
