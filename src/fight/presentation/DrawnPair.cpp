#include "fight/presentation/DrawnPair.h"

#include "engine/anim/Clip.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

/// Most clips are for a single fighter without any contact.
static bool Touches(const PlayedClip& played) { return played.clip.touches || !played.clip.blows.empty(); }

void DrawnPair::Bend(const PlayedClip& one, const PlayedClip& other, const std::array<Ruling, 2>& rulings,
                     float seconds)
{
    if (one.clip.touches && other.clip.touches) {
        const bool isFirstAttacking = one.clip.touches->isAttacker;
        KeepInTouch(isFirstAttacking ? one : other, isFirstAttacking ? other : one, m_headRoom, seconds);
    } else {
        m_headRoom = {};
    }
    BendNecks(one, other, seconds);
    if (Touches(one) || Touches(other) || !std::ranges::all_of(m_lunges, &Lunge::IsOver)) {
        LandBlows(one, other, rulings[0], m_lunges[0], seconds);
        LandBlows(other, one, rulings[1], m_lunges[1], seconds);
    }
    BendArms(one, other, seconds);
}

void DrawnPair::BendNecks(const PlayedClip& one, const PlayedClip& other, float seconds)
{
    constexpr float matHeight = 0.0f;
    m_heads[0].BelongTo(one.figure);
    m_heads[1].BelongTo(other.figure);
    m_heads[0].Rest(matHeight, DrawnHead::IsHeldBy(other), seconds);
    m_heads[1].Rest(matHeight, DrawnHead::IsHeldBy(one), seconds);
    DrawnHead::KeepApart(m_heads[0], m_heads[1], seconds);
    m_bodies[0].BelongTo(one.figure);
    m_bodies[1].BelongTo(other.figure);
    const Capsules first = m_bodies[0].Now(), second = m_bodies[1].Now();
    m_heads[0].LeaveTrunk(second, matHeight, seconds);
    m_heads[1].LeaveTrunk(first, matHeight, seconds);
    m_heads[0].KeepOut(other, seconds);
    m_heads[1].KeepOut(one, seconds);
    const Camera* camera = Camera::Main();
    if (!camera) return;
    m_heads[0].ShowFace(other, m_bodies[1], camera->Object().Position(), seconds);
    m_heads[1].ShowFace(one, m_bodies[0], camera->Object().Position(), seconds);
}

void DrawnPair::BendArms(const PlayedClip& one, const PlayedClip& other, float seconds)
{
    m_arms[0].BelongTo(one.figure);
    m_arms[1].BelongTo(other.figure);
    const Capsules first = m_bodies[0].Now(), second = m_bodies[1].Now();
    m_arms[0].Bend(one, first, second, m_lunges[0], seconds);
    m_arms[1].Bend(other, second, first, m_lunges[1], seconds);
}
