// Whole fights that the computer plays for both sides, as they are drawn: blows arrive, feet stand, and no limb leaps.
#include "engine/base/Random.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/camera/ViewKeeper.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/presentation/DrawnFighters.h"
#include "fight/presentation/DrawnGuard.h"
#include "fight/presentation/DrawnSkin.h"
#include "game/arena/BareFight.h"
#include "game/arena/Pairing.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

namespace {

struct Seen
{
    // blows that the fight has counted, and how many of them are too far from the opponent in the first picture after
    int blows = 0, missed = 0;
    int leaps = 0;     // how often a hand or foot suddenly jumps to another place in the picture
    float slid = 0.0f; // metres that feet have moved on the mat
    float seconds = 0.0f;
};

/// The joints of one fighter, and how far they have moved in the last two frames.
class Watched
{
public:
    void Look(const ControlsScript& fighter, Seen& seen)
    {
        const SceneObject& figure = *fighter.character;
        const bool isStanding =
            fighter.currentState == PossibleStates::Stand && figure.FindDeep("Hips")->Position().y > standing;
        // metres: a fighter who moves farther in one step was put there by the fight, as at the beginning of a hold
        constexpr float farthestStep = 0.2f;
        const bool isOver = fighter.outroPlayed || fighter.opControlsScript->outroPlayed; // the camera has cut
        const bool wasPut = std::exchange(m_isPut, isOver || glm::distance(figure.Position(), m_place) > farthestStep);
        for (size_t i = 0; i < joints.size(); ++i) {
            Joint& joint = m_joints[i];
            const Vec3 place = figure.FindDeep(joints[i])->Position(), way = place - joint.place;
            // `farthest`: metres in a frame beyond which a joint counts as leaping; `lowest`: height up to which a foot
            // counts as standing on the mat; `still`: metres in a frame beyond which such a foot counts as sliding
            constexpr float farthest = 0.25f, lowest = 0.035f, still = 0.015f;
            const float last = glm::length(joint.way), around = std::max(joint.before, glm::length(way));
            if (last > around + farthest && !wasPut) ++seen.leaps;
            if (isStanding && i < toes && std::max(place.y, joint.place.y) < lowest && glm::length(way) > still &&
                glm::length(way) < farthest)
                seen.slid += glm::length(way);
            joint = {place, way, last};
        }
        m_place = figure.Position();
    }

private:
    static constexpr float standing = 0.6f; // height of the hips above which a fighter stands
    static constexpr size_t toes = 2;       // the first joints are the toes
    static constexpr std::array joints{"ToeL", "ToeR", "HandL", "HandR"};
    struct Joint
    {
        Vec3 place{0.0f}, way{0.0f};
        float before = 0.0f; // metres that the joint has moved in the frame before
    };
    std::array<Joint, joints.size()> m_joints;
    Vec3 m_place{0.0f};
    bool m_isPut = false;
};

/// Lets the computer play for both sides from the bell on.
bool Begin(BareFight& fight)
{
    fight.LetComputersPlay();
    return fight.RunToBell();
}

void Watch(const std::string& one, const std::string& other, uint64_t seed, Seen& seen)
{
    Random::Start(seed);
    BareFight fight(one, other);
    ASSERT_TRUE(Begin(fight));

    std::array<Watched, 2> watched;
    std::array<bool, 2> isLanding{}; // for each fighter, whether the fight has counted a blow since the last picture
    const Connection hit = KRN::OnHit.Connect([&](const HitBox*, const Ptr<MoveInfo>&, KRN::Player striker) {
        isLanding[striker == KRN::GetPlayer1() ? 0 : 1] = true;
    });
    const Connection block = KRN::OnBlock.Connect([&](const HitBox*, const Ptr<MoveInfo>&, KRN::Player struck) {
        isLanding[struck == KRN::GetPlayer1() ? 1 : 0] = true;
    });
    const Connection draw = Loop::Draw().Connect([&] {
        for (size_t i = 0; i < watched.size(); ++i) {
            watched[i].Look(fight.Fighter(static_cast<int>(i) + 1), seen);
            const std::optional<Vec3> limb = DrawnFighters::BlowOf(static_cast<int>(i) + 1);
            if (!std::exchange(isLanding[i], false) || !limb) continue;
            constexpr float far = 0.07f; // metres to the nearest point of the skin; with more, the blow is seen to miss
            ++seen.blows;
            const std::vector<Vec3> skin = SkinOf(*fight.Fighter(2 - static_cast<int>(i)).character);
            seen.missed += std::ranges::none_of(skin, [&](Vec3 point) { return glm::distance(point, *limb) < far; });
        }
    });
    constexpr int seconds = 30;
    fight.RunFrames(seconds * static_cast<int>(BareFight::framesPerSecond));
    seen.seconds += seconds;
}

}

TEST(SeenFights, ShowBlowsThatArriveFeetThatStandAndLimbsThatDoNotLeap)
{
    Seen seen;
    for (const auto& [one, other] : {std::pair{"Comet", "Titan"}, {"Oak", "Comet"}, {"Baker", "Thistle"}})
        for (const uint64_t seed : {1, 2}) Watch(one, other, seed, seen);
    // The limits allow a few misses and leaps, since some blows count from afar, and fights push fighters about.
    EXPECT_GT(seen.blows, 30);
    EXPECT_LT(seen.missed, 0.12f * static_cast<float>(seen.blows));
    EXPECT_LT(seen.leaps, seen.seconds / 20.0f);
    EXPECT_LT(seen.slid, 0.065f * seen.seconds);
}

TEST(SeenFights, ShowFightersWhoGetUpInOneMovementWhileTheirOpponentsMoveTheirHands)
{
    int risen = 0;                   // frames in which a fighter gets up
    float widest = 0.0f, way = 0.0f; // degrees by which hips turn in a frame, and metres that hands of opponents move
    for (const auto& [one, other] : {std::pair{"Comet", "Titan"}, {"Ray", "Oak"}}) {
        Random::Start(1);
        BareFight fight(one, other);
        ASSERT_TRUE(Begin(fight));
        std::array<Quat, 2> turns;
        std::array<Vec3, 2> hands;
        const Connection draw = Loop::Draw().Connect([&] {
            for (size_t i = 0; i < turns.size(); ++i) {
                const ControlsScript& fighter = fight.Fighter(static_cast<int>(i) + 1);
                const Quat turn = std::exchange(turns[i], fighter.character->FindDeep("Hips")->Rotation());
                const Vec3 hand = std::exchange(hands[i], fighter.character->FindDeep("HandL")->Position());
                const float cosine = std::min(std::abs(glm::dot(turn, turns[i])), 1.0f);
                if (DrawnGuard::IsWatching(*fighter.opControlsScript))
                    widest = std::max(widest, Degrees(2.0f * std::acos(cosine)));
                if (!DrawnGuard::IsWatching(fighter)) continue;
                ++risen;
                way += glm::distance(hand, hands[i]);
            }
        });
        fight.RunFrames(40 * static_cast<int>(BareFight::framesPerSecond));
    }
    ASSERT_GT(risen, 100);
    EXPECT_LT(widest, 11.0f);
    EXPECT_GT(way / static_cast<float>(risen), 0.015f) << "metres in a frame";
}

TEST(SeenFights, ShowNobodyWhoFlipsRoundFromOneFrameToTheNext)
{
    // in the first fight, a blow stops a fighter who spins with the back to the opponent
    for (const auto& [one, other, seed] : {std::tuple{"Ray", "Polar", 14}, {"Polar", "Comet", 21}}) {
        Random::Start(static_cast<uint64_t>(seed));
        const eMatchType before = std::exchange(Pairing::rules, eMatchType::SUBMISSION);
        BareFight fight(one, other);
        Pairing::rules = before;
        ASSERT_TRUE(Begin(fight));
        std::array<Quat, 2> turns;
        float widest = 0.0f; // degrees
        int frame = 0;
        const Connection draw = Loop::Draw().Connect([&] {
            ++frame;
            for (size_t i = 0; i < turns.size(); ++i) {
                const ControlsScript& fighter = fight.Fighter(static_cast<int>(i) + 1);
                const Quat turn = std::exchange(turns[i], fighter.character->FindDeep("Hips")->Rotation());
                const float cosine = std::min(std::abs(glm::dot(turn, turns[i])), 1.0f);
                if (frame > 1 && !ViewKeeper::HasCut()) widest = std::max(widest, Degrees(2.0f * std::acos(cosine)));
            }
        });
        fight.RunFrames(30 * static_cast<int>(BareFight::framesPerSecond));
        EXPECT_LT(widest, 55.0f) << one << " against " << other;
    }
}
