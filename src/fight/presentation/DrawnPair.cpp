#include "fight/presentation/DrawnPair.h"

#include "engine/anim/Clip.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/SkinSpots.h"

#include <algorithm>

/// Whether the clip brings the fighter in touch with the opponent. Most clips don't.
static bool Touches(const PlayedClip& played) { return played.clip.touches || !played.clip.blows.empty(); }

void DrawnPair::Bend(const PlayedClip& one, const PlayedClip& other, const std::array<Ruling, 2>& rulings,
                     float seconds)
{
    GiveWay(one, other, rulings[0], 0);
    GiveWay(other, one, rulings[1], 1);
    constexpr float haste = 4.0f; // how much faster a struck fighter recovers who has to expect another blow
    m_recoils[0].Bend(IsAttacking(other) ? seconds * haste : seconds);
    m_recoils[1].Bend(IsAttacking(one) ? seconds * haste : seconds);
    if (one.clip.touches && other.clip.touches) {
        const bool isFirstAttacking = one.clip.touches->isAttacker;
        KeepInTouch(isFirstAttacking ? one : other, isFirstAttacking ? other : one, m_headRoom, seconds);
    } else {
        m_headRoom = {};
    }
    LeadByTheNeck(one, other.figure);
    LeadByTheNeck(other, one.figure);
    m_struggles[0].BelongTo(one.figure);
    m_struggles[1].BelongTo(other.figure);
    m_struggles[0].Bend(one, other, seconds);
    m_struggles[1].Bend(other, one, seconds);
    m_throws[0].BelongTo(one.figure);
    m_throws[1].BelongTo(other.figure);
    m_throws[0].Bend(one, other, seconds);
    m_throws[1].Bend(other, one, seconds);
    m_followers[0].BelongTo(one.figure);
    m_followers[1].BelongTo(other.figure);
    m_followers[0].Bend(one, other, seconds);
    m_followers[1].Bend(other, one, seconds);
    m_bodies[0].BelongTo(one.figure);
    m_bodies[1].BelongTo(other.figure);
    m_trunks.KeepApart(m_bodies, one.clip.touches && other.clip.touches, seconds);
    BendNecks(one, other, seconds);
    if (Touches(one) || Touches(other) || !std::ranges::all_of(m_lunges, &Lunge::IsOver)) {
        LandBlows(one, other, rulings[0], m_lunges[0], seconds);
        LandBlows(other, one, rulings[1], m_lunges[1], seconds);
    }
    BendLimbs(one, other, seconds);
}

void DrawnPair::GiveWay(const PlayedClip& striker, const PlayedClip& struck, const Ruling& ruling, size_t strikerIndex)
{
    Recoil& recoil = m_recoils[1 - strikerIndex];
    recoil.BelongTo(struck.figure);
    const Lunge::Reach* limb = m_lunges[strikerIndex].Striking();
    if (!ruling.isLanding || !limb) return;
    constexpr float least = 0.01f; // metres; if the striking limb has moved less, the blow pushes straight ahead
    const Vec3 ahead = striker.figure.Forward();
    const Vec3 push = glm::length(limb->way) > least ? glm::normalize(limb->way) + ahead : ahead;
    // a body on the mat can't give way much; `lying` is the height of the place in metres
    constexpr float lying = 0.4f, onMat = 0.3f;
    const Vec3 place = SkinSpots::PlaceOn(struck.figure, limb->spot);
    const float force = ruling.force * (place.y - struck.figure.Position().y < lying ? onMat : 1.0f);
    recoil.Take(place, glm::normalize(push) * force, ruling.pause);
}

void DrawnPair::BendNecks(const PlayedClip& one, const PlayedClip& other, float seconds)
{
    constexpr float matHeight = 0.0f;
    m_heads[0].BelongTo(one.figure);
    m_heads[1].BelongTo(other.figure);
    m_heads[0].Rest(matHeight, DrawnHead::IsHeldBy(other), seconds);
    m_heads[1].Rest(matHeight, DrawnHead::IsHeldBy(one), seconds);
    const Capsules first = m_bodies[0].Now(), second = m_bodies[1].Now();
    m_heads[0].TipHat(second, seconds);
    m_heads[1].TipHat(first, seconds);
    DrawnHead::KeepApart(m_heads[0], m_heads[1], seconds);
    m_heads[0].LeaveTrunk(second, matHeight, seconds);
    m_heads[1].LeaveTrunk(first, matHeight, seconds);
    m_heads[0].KeepOut(other, seconds);
    m_heads[1].KeepOut(one, seconds);
    const Camera* camera = Camera::Main();
    if (!camera) return;
    m_heads[0].ShowFace(other, m_bodies[1], camera->Object().Position(), seconds);
    m_heads[1].ShowFace(one, m_bodies[0], camera->Object().Position(), seconds);
}

void DrawnPair::BendLimbs(const PlayedClip& one, const PlayedClip& other, float seconds)
{
    const Capsules first = m_bodies[0].Now(), second = m_bodies[1].Now();
    m_legs[0].BelongTo(one.figure);
    m_legs[1].BelongTo(other.figure);
    m_legs[0].Bend(one, other, second, seconds);
    m_legs[1].Bend(other, one, first, seconds);
    m_arms[0].BelongTo(one.figure);
    m_arms[1].BelongTo(other.figure);
    m_arms[0].Bend(one, first, second, m_lunges[0], seconds);
    m_arms[1].Bend(other, second, first, m_lunges[1], seconds);
}
