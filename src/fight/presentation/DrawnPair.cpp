#include "fight/presentation/DrawnPair.h"

#include "engine/anim/Clip.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/SkinSpots.h"

#include <algorithm>
#include <cmath>

constexpr float matHeight = 0.0f;
// For arms, the mat is one more thing that they stay out of: a ball that is so large that its top is level.
constexpr float matRadius = 200.0f;
constexpr Vec3 matMiddle{0.0f, matHeight - matRadius, 0.0f};
constexpr Capsule mat{matMiddle, matMiddle, matRadius, false};

constexpr float untilBack = 0.2f; // seconds after a blow with the head until the heads are side by side again

/// Whether the clip brings the fighter in touch with the opponent. Most clips don't.
static bool Touches(const PlayedClip& played) { return played.clip.touches || !played.clip.blows.empty(); }

/// Whether any of these blows is struck with the head, or at the opponent's.
static bool AreForHeads(const std::vector<ClipBlow>& blows)
{
    return std::ranges::any_of(
        blows, [](const ClipBlow& blow) { return blow.limb == "Head" || blow.partnerSpot.starts_with("Head"); });
}

/// Whether two fighters on their feet hold each other or are about to, and nobody strikes with the head.
static bool AreLocked(const PlayedPair& fighters)
{
    constexpr float squatting = 0.4f; // metres from the mat to the hips
    const auto isReady = [](const PlayedClip& fighter) {
        const SceneObject* hips = fighter.figure.FindDeep("Hips");
        return hips && hips->Position().y > matHeight + squatting && fighter.CarriedShare() <= 0.0f &&
               !IsButting(fighter, untilBack);
    };
    const bool isMoveForTwo = fighters[0].clip.touches && fighters[1].clip.touches;
    return std::ranges::all_of(fighters, isReady) && (isMoveForTwo || std::ranges::any_of(fighters, IsHolding));
}

/// Whether the fighter pins the opponent, or has the opponent in a hold on the mat.
static bool HoldsDown(const PlayedClip& own, const PlayedClip& opponent)
{
    constexpr float lying = 0.4f, soon = 0.25f; // metres from the mat to the hips; seconds before and after a blow
    const SceneObject* hips = opponent.figure.FindDeep("Hips");
    return own.IsAttacker() && opponent.IsVictim() && IsHolding(own) && !IsButting(own, soon) && hips &&
           hips->Position().y < matHeight + lying;
}

void DrawnPair::Bend(const PlayedPair& fighters, const std::array<Ruling, 2>& rulings, float seconds)
{
    for (size_t i = 0; i < fighters.size(); ++i) {
        m_recoils[i].BelongTo(fighters[i].figure);
        GiveWay(fighters, i, rulings[1 - i]);
        m_recoils[i].Bend(seconds);
    }
    const auto& [one, other] = fighters;
    std::optional<size_t> attacker;
    if (one.clip.touches && other.clip.touches) {
        attacker = one.IsAttacker() ? 0 : 1;
        KeepInTouch(fighters[*attacker], fighters[1 - *attacker], m_headRoom, seconds);
    } else {
        m_headRoom = {};
    }
    const HeldPlaces bent(fighters);
    for (size_t i = 0; i < fighters.size(); ++i) {
        m_stoops[i].BelongTo(fighters[i].figure);
        m_stoops[i].Bend(fighters[i], fighters[1 - i], seconds);
    }
    bent.Reach();
    for (size_t i = 0; i < fighters.size(); ++i) {
        m_struggles[i].BelongTo(fighters[i].figure);
        m_struggles[i].Bend(fighters[i], fighters[1 - i], seconds);
    }
    const size_t victim = one.IsVictim() ? 0 : 1;
    for (const size_t i : {victim, 1 - victim}) {
        m_throws[i].BelongTo(fighters[i].figure);
        if (i != victim) m_throws[i].ComeDownWith(m_throws[victim], fighters[i]);
        m_throws[i].Bend(fighters[i], fighters[1 - i], seconds);
    }
    for (size_t i = 0; i < fighters.size(); ++i) {
        m_followers[i].BelongTo(fighters[i].figure);
        m_followers[i].Bend(fighters[i], fighters[1 - i], seconds);
    }
    for (size_t i = 0; i < fighters.size(); ++i) m_bodies[i].BelongTo(fighters[i].figure);
    for (size_t i = 0; i < fighters.size(); ++i) {
        m_locks[i].BelongTo(fighters[i].figure);
        m_locks[i].ComeCloser(fighters[i], fighters[1 - i], m_bodies[1 - i].Now(), seconds);
    }
    const HeldPlaces held(fighters);
    m_trunks.KeepApart(m_bodies, attacker, seconds);
    for (const DrawnHead& head : m_heads) head.LeanApart();
    for (size_t i = 0; i < fighters.size(); ++i) m_heads[i].StayInRing(!fighters[i].clip.touches, seconds);
    held.Reach();
    const bool mayStrike = std::ranges::any_of(fighters, Touches) || !std::ranges::all_of(m_lunges, &Lunge::IsOver);
    const auto land = [&](bool areForHeads) {
        for (size_t i = 0; i < fighters.size(); ++i)
            if (mayStrike && AreForHeads(fighters[i].clip.blows) == areForHeads)
                LandBlows(fighters[i], fighters[1 - i], rulings[i], m_lunges[i], seconds);
    };
    land(false); // these may bring the heads together
    BendNecks(fighters, seconds);
    land(true);
    for (size_t i = 0; i < fighters.size(); ++i)
        m_heads[i].StopAt(m_bodies[1 - i].Now(), m_lunges[i].limbs.contains("Head"), seconds);
    BendLimbs(fighters, seconds);
}

void DrawnPair::GiveWay(const PlayedPair& fighters, size_t struck, const Ruling& blow)
{
    const Lunge::Reach* limb = m_lunges[1 - struck].Striking();
    if (!blow.isLanding || !limb) return;
    constexpr float least = 0.01f; // metres; if the striking limb has moved less, the blow pushes straight ahead
    const Vec3 ahead = fighters[1 - struck].figure.Forward();
    // a body on the mat can't give way much; `lying` is the height of the place in metres
    constexpr float lying = 0.4f, onMat = 0.3f;
    const SceneObject &figure = fighters[struck].figure, *hips = figure.FindDeep("Hips");
    const Vec3 place = SkinSpots::PlaceOn(figure, limb->spot);
    // a chair comes down on the head, and so presses the body together instead of bending it
    const Vec3 push = m_lunges[1 - struck].ChairLanded() > 0.0f && hips ? hips->Position() - place
                      : glm::length(limb->way) > least                  ? glm::normalize(limb->way) + ahead
                                                                        : ahead;
    // A heavy body is driven back less far than a light one, but it bends as deeply, or more.
    constexpr float deeper = 0.3f;
    const float depth = std::sqrt(blow.force) * (1.0f + deeper * fighters[struck].heft);
    const float force = depth * (place.y - figure.Position().y < lying ? onMat : 1.0f);
    const PlayedClip& striker = fighters[1 - struck];
    const bool isHeld = blow.hits > 0 && std::ranges::any_of(striker.clip.blows, [&](const ClipBlow& it) {
                            return KicksHead(it, striker);
                        });
    m_recoils[struck].BeginRecoil(place, glm::normalize(push) * force, blow.pause, isHeld);
}

void DrawnPair::BendNecks(const PlayedPair& fighters, float seconds)
{
    for (size_t i = 0; i < fighters.size(); ++i) {
        m_heads[i].BelongTo(fighters[i].figure);
        m_heads[i].Rest(matHeight, DrawnHead::IsHeldBy(fighters[1 - i]), seconds);
    }
    const std::array bodies{m_bodies[0].Now(), m_bodies[1].Now()};
    for (size_t i = 0; i < fighters.size(); ++i) m_heads[i].TipHat(bodies[1 - i], seconds);
    const Camera* camera = Camera::Main();
    const bool areLocked = AreLocked(fighters);
    if (camera) DrawnHead::ShowBoth(m_heads[0], m_heads[1], camera->Object().Position(), areLocked, seconds);
    const auto isButting = [](const PlayedClip& fighter) { return IsButting(fighter, untilBack); };
    DrawnHead::KeepApart(m_heads[0], m_heads[1], seconds, areLocked || std::ranges::any_of(fighters, isButting));
    for (size_t i = 0; i < fighters.size(); ++i) m_heads[i].LeaveTrunk(bodies[1 - i], matHeight, seconds);
    for (size_t i = 0; i < fighters.size(); ++i) m_heads[i].KeepOut(fighters[1 - i], seconds);
    for (size_t i = 0; i < fighters.size() && camera; ++i) {
        m_heads[i].ShowFace(fighters[1 - i], m_bodies[1 - i], camera->Object().Position(), seconds);
        m_heads[i].LookUp(camera->Object().Position(), HoldsDown(fighters[i], fighters[1 - i]), seconds);
    }
}

void DrawnPair::BendLimbs(const PlayedPair& fighters, float seconds)
{
    // each limb must know where those before it have come to
    for (size_t i = 0; i < fighters.size(); ++i) {
        m_legs[i].BelongTo(fighters[i].figure);
        m_legs[i].Bend(fighters[i], fighters[1 - i], m_bodies[1 - i].Now(), m_lunges[i], seconds);
    }
    for (size_t i = 0; i < fighters.size(); ++i) {
        m_pinned[i].BelongTo(fighters[i].figure);
        m_pinned[i].Bend(fighters[i], fighters[1 - i], matHeight, seconds);
        m_skins[i].BelongTo(fighters[i].figure);
        m_arms[i].BelongTo(fighters[i].figure);
        m_clasps[i].BelongTo(fighters[i].figure);
    }
    // the attacker's arms come first, since the opponent may hold them
    const size_t first = fighters[1].IsAttacker() || fighters[1].lead.firmness > 0.0f ? 1 : 0;
    for (const size_t i : {first, 1 - first}) {
        const Capsules opponent = m_bodies[1 - i].Now();
        m_locks[i].Hold(fighters[i], fighters[1 - i], opponent, seconds);
        Capsules inWay = m_bodies[i].Now();
        inWay.push_back(mat);
        m_arms[i].Bend(fighters[i], fighters[1 - i], inWay, opponent, m_skins[1 - i], m_lunges[i], m_locks[i], seconds);
        m_clasps[i].Bend(fighters[i], fighters[1 - i], seconds);
        m_followers[i].Remember(fighters[i], fighters[1 - i]);
    }
    m_locks[first].Follow(fighters[1 - first].figure);
    m_legs[1 - first].SpreadFor(fighters[1 - first], fighters[first], seconds);
}
