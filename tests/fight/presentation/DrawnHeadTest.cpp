#include "fight/presentation/DrawnHead.h"

#include "engine/render/Camera.h"
#include "engine/render/models/SkinnedMesh.h"
#include "fight/presentation/DrawnPair.h"
#include "fight/presentation/Footing.h"
#include "fight/presentation/PosedActor.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <gtest/gtest.h>
#include <optional>

namespace {

/// Every point of the head and of what it wears, or of what hangs on another joint.
std::vector<Vec3> PointsOfHead(const PosedActor& actor, const std::string& joint = "Head")
{
    const SkinnedMesh& body = *actor.figure.GetInChildren<SkinnedMesh>();
    const SceneObject& head = *actor.figure.FindDeep(joint);
    std::vector<Vec3> points;
    for (const MeshVertex& vertex : body.mesh->Vertices()) {
        int share = 0;
        Vec3 place(0.0f);
        for (size_t i = 0; i < vertex.joints.size(); ++i) {
            const size_t at = vertex.joints[i];
            if (!body.bones[at]->IsBelow(head)) continue;
            share += vertex.weights[i];
            place += body.bones[at]->ToWorld(Vec3(body.skin->meshToJoint[at] * Vec4(vertex.position, 1.0f))) *
                     static_cast<float>(vertex.weights[i]);
        }
        if (share > 250) points.push_back(place / static_cast<float>(share));
    }
    return points;
}

float HeightOfHead(const PosedActor& actor) { return std::ranges::min(PointsOfHead(actor), {}, &Vec3::y).y; }

Vec3 SkullOf(const PosedActor& actor) { return actor.figure.FindDeep("Head")->ToWorld(Vec3(0.0f, 0.1f, 0.0f)); }

/// How many points of one head, or of its hat, are in the skull of the other one.
auto PointsInSkulls(const PosedActor& one, const PosedActor& other, float radius = 0.08f)
{
    const auto in = [radius](const PosedActor& inner, const PosedActor& outer) {
        const Vec3 skull = SkullOf(outer);
        return std::ranges::count_if(PointsOfHead(inner), [&](Vec3 at) { return glm::distance(at, skull) < radius; });
    };
    return in(one, other) + in(other, one);
}

constexpr float longEnough = 1.0f; // seconds after which every movement of a head is over

}

TEST(DrawnHead, RestsOnTheMatUnlessTheOpponentHoldsIt)
{
    for (const char* name : {"Titan", "Walrus", "Baker"}) {
        const PosedActor lying("PinBootLoopReaction", name, 0.5f, true);
        const float posed = HeightOfHead(lying);
        DrawnHead head;
        head.BelongTo(lying.figure);
        head.Rest(0.0f, true, longEnough);
        EXPECT_EQ(HeightOfHead(lying), posed) << name;
        head.Rest(0.0f, false, longEnough);
        EXPECT_GT(posed, 0.03f) << name << " is no test";
        EXPECT_NEAR(HeightOfHead(lying), 0.0f, 0.02f) << name;
    }
}

TEST(DrawnHead, DoesNotGoThroughTheOtherOne)
{
    using Pair = std::pair<const char*, const char*>;
    for (const auto& [first, second] :
         {Pair{"Oak", "Scarecrow"}, Pair{"Scarecrow", "Oak"}, Pair{"Walrus", "Oak"}, Pair{"Polar", "Scarecrow"}}) {
        const PosedActor attacker("GrappleInit2Action", first, 0.6f, false),
            victim("GrappleInit2Reaction", second, 0.6f, true);
        // moves the victim nearer to the attacker than the clip does
        victim.figure.SetPosition(victim.figure.Position() + Vec3(-0.35f, 0.0f, 0.0f));
        EXPECT_GT(PointsInSkulls(attacker, victim), 0) << first << " is no test";
        DrawnHead one, other;
        one.BelongTo(attacker.figure);
        other.BelongTo(victim.figure);
        DrawnHead::KeepApart(one, other, longEnough);
        // necks part the heads as far as they bend, and trunks do the rest
        for (const DrawnHead* head : {&one, &other}) head->LeanApart();
        EXPECT_EQ(PointsInSkulls(attacker, victim), 0) << first << " and " << second;
    }
}

TEST(DrawnHead, BendsAsideBeforeAnOpponentWhoRushesInArrives)
{
    constexpr float frame = 1.0f / 60.0f, speed = 6.0f, away = 1.2f,
                    nearest = -0.45f; // seconds, metres a second, metres
    for (const auto& [first, second] : {std::pair{"Baker", "Comet"}, {"Comet", "Baker"}, {"Walrus", "Oak"}}) {
        PosedActor attacker("GrappleInit2Action", first, 0.6f, false),
            victim("GrappleInit2Reaction", second, 0.6f, true);
        const Vec3 place = victim.figure.Position();
        std::array<DrawnHead, 2> heads;
        heads[0].BelongTo(attacker.figure);
        heads[1].BelongTo(victim.figure);
        int deepest = 0;
        for (float gap = away; gap > nearest; gap -= speed * frame) {
            attacker.Show(0.6f);
            victim.Show(0.6f);
            victim.figure.SetPosition(place + Vec3(gap, 0.0f, 0.0f));
            for (const DrawnHead& head : heads) head.LeanApart();
            DrawnHead::KeepApart(heads[0], heads[1], frame);
            deepest = std::max(deepest, static_cast<int>(PointsInSkulls(attacker, victim)));
        }
        EXPECT_LT(deepest, 5) << first << " and " << second;
    }
}

TEST(DrawnHead, StaysOutOfTheOtherOneWhileABlowWithTheBellyBringsTheBodiesTogether)
{
    constexpr float frame = 1.0f / 60.0f, struck = 0.84f;
    SceneObject& camera = SceneObject::Create("Camera");
    camera.SetTag("MainCamera");
    camera.Add<Camera>();
    camera.SetPosition({0.6f, 1.2f, -2.4f});
    for (const auto& [first, second] : {std::pair{"Walrus", "Oak"}, {"Polar", "Walrus"}, {"Titan", "Baker"}}) {
        PosedActor attacker("grips/POWERHOUSE/PullInit2Action", first, 0.0f, false),
            victim("grips/POWERHOUSE/PullInit2Reaction", second, 0.0f, true);
        // the blow must bring the bodies nearer to each other than the clip does
        victim.figure.SetPosition(victim.figure.Position() + Vec3(0.2f, 0.0f, 0.0f));
        DrawnPair pair;
        int deepest = 0;
        for (float seconds = 0.0f; seconds < struck; seconds += frame) {
            attacker.Show(seconds);
            victim.Show(seconds);
            pair.Bend({attacker.Played(), victim.Played()}, {}, frame);
            deepest = std::max(deepest, static_cast<int>(PointsInSkulls(attacker, victim)));
        }
        EXPECT_LT(deepest, 5) << first << " and " << second;
    }
    camera.DestroyNow();
}

TEST(DrawnHead, StrikesTheOtherBrowAndIsStoppedThere)
{
    constexpr float frame = 1.0f / 60.0f;
    for (const auto& [first, second] : {std::pair{"Velvet", "Thunder"}, {"Scarecrow", "Walrus"}, {"Titan", "Comet"}}) {
        PosedActor attacker("HeadbuttAction", first, 0.0f, false), victim("HeadbuttReaction", second, 0.0f, true);
        const float struck = attacker.clip->blows.at(0).time;
        DrawnPair pair;
        float nearest = 1.0f, seconds = 0.0f;
        const auto draw = [&](const Ruling& ruling) {
            attacker.Show(seconds);
            victim.Show(seconds);
            pair.Bend({attacker.Played(), victim.Played()}, {ruling, {}}, frame);
            nearest = std::min(nearest, glm::distance(SkullOf(attacker), SkullOf(victim)));
        };
        for (; seconds < struck; seconds += frame) draw({});
        draw({.outcome = Ruling::Outcome::Counted, .isLanding = true});
        constexpr float highest = 0.1f, touching = 0.28f, skulls = 0.17f; // metres between the middles of the skulls
        EXPECT_NEAR(SkullOf(attacker).y, SkullOf(victim).y, highest) << first << " and " << second;
        EXPECT_LT(glm::distance(SkullOf(attacker), SkullOf(victim)), touching) << first << " and " << second;
        EXPECT_GT(nearest, skulls) << first << " and " << second;
    }
}

TEST(DrawnHead, KeepsBrimsOutOfTheOtherFace)
{
    for (const auto& [first, second] : {std::pair{"Oak", "Titan"}, {"Comet", "Oak"}}) {
        const PosedActor attacker("GrappleInit2Action", first, 0.6f, false),
            victim("GrappleInit2Reaction", second, 0.6f, true);
        victim.figure.SetPosition(victim.figure.Position() + Vec3(-0.26f, 0.0f, 0.0f));
        constexpr float withFace = 0.12f; // metres from the skull's middle to nose and chin
        EXPECT_GT(PointsInSkulls(attacker, victim, withFace), 10) << first << " is no test";
        DrawnHead one, other;
        one.BelongTo(attacker.figure);
        other.BelongTo(victim.figure);
        DrawnHead::KeepApart(one, other, longEnough);
        EXPECT_EQ(PointsInSkulls(attacker, victim, withFace), 0) << first << " and " << second;
    }
}

TEST(DrawnHead, KeepsHatsAndHairOutOfTheOpponentsTrunk)
{
    for (const auto& [attacker, victim] : {std::pair{"Titan", "Oak"}, {"Walrus", "Scarecrow"}, {"Polar", "Oak"}}) {
        const PosedActor holding("HeadlockInit2Action", attacker, 0.42f, false),
            held("HeadlockInit2Reaction", victim, 0.42f, true);
        Touch(holding, held);
        BodyVolume body;
        body.BelongTo(holding.figure);
        const Capsules volume = body.Now();
        const auto inside = [&] {
            return std::ranges::count_if(PointsOfHead(held), [&](Vec3 at) {
                constexpr float noticeable = 0.02f;
                return glm::length(WayOut(at, 0.0f, volume)) > noticeable;
            });
        };
        const auto before = inside();
        EXPECT_GT(before, 20) << victim << " is no test";
        DrawnHead head;
        head.BelongTo(held.figure);
        head.LeaveTrunk(volume, 0.0f, longEnough);
        EXPECT_LE(inside(), before / 2) << victim;
    }
}

TEST(DrawnHead, KeepsTheFaceOfWhoeverDivesOntoTheOpponentOutOfTheTrunk)
{
    constexpr float frame = 1.0f / 60.0f, lies = 3.55f, getsUp = 3.8f; // seconds in the clip
    for (const auto& [first, second] : {std::pair{"Falcon", "Scarecrow"}, {"Comet", "Titan"}, {"Mantis", "Walrus"}}) {
        PosedActor attacker("SkySplashAction", first, 0.0f, false), victim("SkySplashReaction", second, 0.0f, true);
        BodyVolume body;
        body.BelongTo(victim.figure);
        DrawnPair pair;
        int deepest = 0;
        for (float seconds = lies - 0.4f; seconds < getsUp; seconds += frame) {
            attacker.Show(seconds);
            victim.Show(seconds);
            pair.Bend({attacker.Played(), victim.Played()}, {}, frame);
            if (seconds < lies) continue;
            const auto inside = std::ranges::count_if(PointsOfHead(attacker), [&, volume = body.Now()](Vec3 at) {
                constexpr float noticeable = 0.02f;
                return glm::length(WayOut(at, 0.0f, volume)) > noticeable;
            });
            deepest = std::max(deepest, static_cast<int>(inside));
        }
        EXPECT_EQ(deepest, 0) << first << " on " << second;
    }
}

TEST(DrawnHead, TipsTheHatAwayFromTheOpponent)
{
    struct Case
    {
        const char *move, *holding, *held;
        float seconds;
    };
    for (const Case& it :
         {Case{"Headbutt", "Polar", "Baker", 0.8f}, Case{"Headbutt", "Polar", "Walrus", 0.8f},
          Case{"ClinchInit2", "Titan", "Walrus", 0.2f}, Case{"HeadlockInit2", "Titan", "Walrus", 0.6f}}) {
        const PosedActor holding(std::string(it.move) + "Action", it.holding, it.seconds, false),
            held(std::string(it.move) + "Reaction", it.held, it.seconds, true);
        Touch(holding, held);
        BodyVolume body;
        body.BelongTo(holding.figure);
        const Capsules volume = body.Now();
        const auto inside = [&] {
            return std::ranges::count_if(PointsOfHead(held, "Hat"), [&](Vec3 at) {
                return std::ranges::any_of(volume, [&](const Capsule& part) { return part.DepthOf(at) > 0.0f; });
            });
        };
        const auto before = inside();
        EXPECT_GT(before, 20) << it.move << " is no test";
        DrawnHead head;
        head.BelongTo(held.figure);
        const Vec3 face = held.figure.FindDeep("Head")->Forward();
        head.TipHat(volume, longEnough);
        EXPECT_LE(inside(), before / 10) << it.move;
        EXPECT_EQ(held.figure.FindDeep("Head")->Forward(), face);
        head.TipHat({}, longEnough);
        EXPECT_EQ(inside(), before) << "the hat sits straight again";
    }
}

TEST(DrawnHead, KeepsOutArmsThatDoNotHoldIt)
{
    const float seconds = 0.28f;
    const PosedActor attacker("ReversalAction", "Baker", seconds, false),
        victim("ReversalReaction", "Titan", seconds, true);
    const SceneObject& hand = *victim.figure.FindDeep("HandR");
    EXPECT_LT(glm::distance(hand.Position(), SkullOf(attacker)), 0.11f) << "no test";
    DrawnHead head;
    head.BelongTo(attacker.figure);
    head.KeepOut(victim.Played(), longEnough);
    EXPECT_GT(glm::distance(hand.Position(), SkullOf(attacker)), 0.15f);
}

TEST(DrawnHead, ShowsTheFaceWhileItsOwnerCarriesTheOpponent)
{
    const Vec3 viewer(0.5f, 1.4f, -4.0f);
    for (const auto& [move, seconds, isCarrying] :
         {std::tuple{"BearHug", 1.8f, true}, {"PowerBomb", 2.0f, true}, {"GrappleInit2", 0.3f, false}}) {
        const PosedActor attacker(std::string(move) + "Action", "Titan", seconds, false),
            victim(std::string(move) + "Reaction", "Falcon", seconds, true);
        const SceneObject& joint = *attacker.figure.FindDeep("Head");
        const auto shown = [&] { return glm::dot(joint.Forward(), glm::normalize(viewer - joint.Position())); };
        const float before = shown();
        DrawnHead head;
        head.BelongTo(attacker.figure);
        head.ShowFace(victim.Played(), {}, viewer, longEnough);
        EXPECT_EQ(shown() > before + 0.3f, isCarrying) << move << ": " << before << ", " << shown();
    }
}

TEST(DrawnHead, DoesNotSnapRoundWhenItNodsPastTheFloorInALock)
{
    const PosedActor one("GrappleInit2Action", "", 0.3f, false), other("GrappleInit2Reaction", "", 0.3f, true);
    SceneObject& joint = *other.figure.FindDeep("Head");
    SceneObject& neck = *other.figure.FindDeep("Neck");
    const Quat before = neck.Rotation();
    std::array<DrawnHead, 2> heads;
    heads[0].BelongTo(one.figure);
    heads[1].BelongTo(other.figure);
    std::optional<Quat> last;
    float widest = 0.0f; // degrees for each degree by which the head nods
    for (float nod = -40.0f; nod <= 40.0f; nod += 1.0f) {
        neck.SetRotation(before);
        const Quat facing = TurnTowards({0.0f, -1.0f, 0.0f}, other.figure.Forward());
        joint.SetRotation(glm::angleAxis(Radians(nod), other.figure.Right()) * facing);
        DrawnHead::ShowBoth(heads[0], heads[1], {0.5f, 1.4f, -4.0f}, true, longEnough);
        const Quat now = joint.Rotation();
        if (last) widest = std::max(widest, Degrees(2.0f * std::acos(std::min(std::abs(glm::dot(*last, now)), 1.0f))));
        last = now;
    }
    EXPECT_LT(widest, 12.0f);
}

TEST(DrawnHead, IsThrownBackOverTheTopRopeInsteadOfThroughIt)
{
    constexpr float topRope = 1.28f, ropes = 3.05f, giving = 0.11f;
    const auto beyond = [](const PosedActor& actor) {
        float most = 0.0f;
        for (const Vec3& point : PointsOfHead(actor))
            if (point.y < topRope) most = std::max(most, point.x - ropes);
        return most;
    };
    for (const char* name : {"Comet", "Walrus"}) {
        PosedActor struck("reactions/SHOWMAN/Swung", name, 0.15f, true);
        struck.figure.SetPosition({2.6f, 0.0f, 0.0f}); // as near to the ropes as fights let anybody come
        BendTrunk(struck.figure, {0.4f, 0.0f, 0.0f});
        TurnAbout(*struck.figure.FindDeep("Neck"), {0.0f, 0.0f, 1.0f}, -1.2f);
        EXPECT_GT(beyond(struck), 1.5f * giving) << name;
        DrawnHead head;
        head.BelongTo(struck.figure);
        head.StayInRing(true, longEnough);
        EXPECT_LT(beyond(struck), giving) << name;
    }
}
