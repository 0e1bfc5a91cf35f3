/*
 * Lets the ropes of one side swing, bend and disappear. A clip is a list of timed impacts: OnFrame
 * advances a clock and pushes all ropes whenever an impact falls due, with m_next marking the
 * first one still to come. GiveWay and LetThrough work apart from that clock: they compare each
 * rope's start with the capsules of a body and hold the rope at one point outside of it. Both take
 * a rope's height and its distance from the ring from its start alone, so they treat it as level
 * and parallel to its side.
 */
#include "fight/presentation/ropes/RopeScript.h"

#include "engine/base/Fields.h"
#include "engine/render/models/Rope.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <cmath>

/// Skips the impacts that are in the past already.
void RopeScript::Begin()
{
    // The search stops at the first impact that isn't past, so m_pushes must be sorted by seconds.
    // At an age of 0.5 with impacts at 0.2 and 0.5, m_next becomes 1: the comparison is strict
    // here, and OnFrame still plays the one at 0.5.
    const auto clip = m_clip.Now();
    m_seconds = m_clip.Age();
    for (m_next = 0; clip && m_next < clip->m_pushes.size() && clip->m_pushes[m_next].seconds < m_seconds;) ++m_next;
}

void RopeScript::ShowRopes(bool isVisible)
{
    for (const Ref<Rope>& rope : m_ropes)
        if (rope) rope->SetEnabled(isVisible);
}

void RopeScript::SetOpacity(float opacity)
{
    // Ropes that have this opacity already are left alone, so repeated calls with the same value
    // cost little.
    for (const Ref<Rope>& rope : m_ropes)
        if (rope && rope->tint.a != opacity) rope->SetOpacity(opacity);
}

void RopeScript::SetMaterial(const std::shared_ptr<Material>& material)
{
    for (const Ref<Rope>& rope : m_ropes)
        if (rope) rope->materials = {material};
}

// Measures along the outward direction how far the first rope lies beyond the eye. An eye 1 metre
// inside the ropes gives 1 and passes; one 0.2 metres inside or anywhere outside doesn't. A side
// without a first rope counts as in front.
bool RopeScript::IsInFront(Vec3 eye) const
{
    constexpr float nearest = 0.4f;
    if (m_ropes.empty() || !m_ropes.front()) return true;
    const Rope& rope = *m_ropes.front();
    return glm::dot(rope.Object().ToWorld(rope.start) - eye, Object().Rotation() * Vec3(0.0f, 0.0f, 1.0f)) > nearest;
}

void RopeScript::GiveWay(Vec3 place, const Capsules& trunk) const
{
    constexpr float inside = 0.3f; // metres to the ropes; a fighter who stands closer climbs through them
    const Vec3 out = Object().Rotation() * Vec3(0.0f, 0.0f, 1.0f);
    for (const Ref<Rope>& rope : m_ropes) {
        // A null rope gets the fighter's own place, hence a distance of 0, and is skipped by the
        // next line. The code below relies on this when it uses the rope unchecked.
        const Vec3 start = rope ? rope->Object().ToWorld(rope->start) : place;
        if (glm::dot(start - place, out) < inside) continue;
        float farthest = 0.0f;
        Vec3 touched(0.0f);
        for (const Capsule& part : trunk) {
            constexpr float level = 0.01f; // metres; the height of a bone that lies
            // Finds the point of the bone at the rope's height. A bone from 1.0 to 1.6 metres and
            // a rope at 1.3 give 0.3 / 0.6 = 0.5. The clamp keeps the point on the bone, and a
            // nearly level bone uses its middle, which avoids a division by almost zero.
            const float rise = part.to.y - part.from.y, up = start.y - part.from.y;
            const float along = std::abs(rise) > level ? std::clamp(up / rise, 0.0f, 1.0f) : 0.5f;
            Vec3 point = glm::mix(part.from, part.to, along);
            // Pythagoras in the capsule's round section: with radius 0.15 and the rope 0.1 above
            // the point, 0.0225 - 0.01 = 0.0125 remains, so the body reaches about 0.11 metres
            // outwards at that height. Zero or less means that the rope misses this part.
            const float above = start.y - point.y, thickness = part.radius * part.radius - above * above;
            if (thickness <= 0.0f) continue;
            point += out * (std::sqrt(thickness) + rope->radius) + Vec3(0.0f, above, 0.0f);
            // Only the part that sticks out farthest past the rope at rest counts, since the rope
            // is held at a single point.
            const float beyond = glm::dot(point - start, out);
            if (beyond <= farthest) continue;
            farthest = beyond;
            touched = point;
        }
        if (farthest > 0.0f) rope->Hold(touched);
    }
}

void RopeScript::LetThrough(const Capsules& trunk) const
{
    constexpr float farthest = 0.5f; // metres that a rope is lifted at most
    const Vec3 out = Object().Rotation() * Vec3(0.0f, 0.0f, 1.0f);
    for (const Ref<Rope>& rope : m_ropes) {
        if (!rope) continue;
        const Vec3 start = rope->Object().ToWorld(rope->start);
        Vec3 back = start; // the highest place of the body where the rope crosses it
        for (const Capsule& part : trunk) {
            // Signed distances of the bone's ends from the rope's vertical plane, positive outside
            // the ring. With -0.3 and 0.1, the bone crosses the plane at -0.3 / -0.4 = 0.75 of its
            // length.
            const float from = glm::dot(part.from - start, out), to = glm::dot(part.to - start, out);
            constexpr float level = 0.01f; // metres; a bone that lies along the rope
            const float along = std::abs(to - from) > level ? std::clamp(from / (from - to), 0.0f, 1.0f) : 0.5f;
            const Vec3 bone = glm::mix(part.from, part.to, along);
            const float beside = glm::dot(bone - start, out), high = part.radius * part.radius - beside * beside;
            if (high <= 0.0f || bone.y + std::sqrt(high) + rope->radius <= back.y) continue;
            // Removes the remaining sideways distance, so that the rope is lifted straight up
            // within its own plane.
            back = bone - out * beside + Vec3(0.0f, std::sqrt(high) + rope->radius, 0.0f);
        }
        // Without a part that reaches above the rope, back still equals start and nothing happens.
        // A body that would need a lift of 0.5 metres or more doesn't move the rope at all.
        if (back.y > start.y && back.y < start.y + farthest) rope->Hold(back);
    }
}

void RopeScript::OnFrame()
{
    const auto clip = m_clip.Now();
    m_seconds += Time::Delta() * speed;
    // A loop, since one long frame can pass several impacts; each is played once because m_next
    // moves on.
    while (clip && m_next < clip->m_pushes.size() && clip->m_pushes[m_next].seconds <= m_seconds)
        Push(clip->m_pushes[m_next++]);
}

// The place is found in the rope's own space, but the velocity is turned by this side's rotation,
// so its third component points out of the ring for every rope.
void RopeScript::Push(const RopePush& push) const
{
    for (const Ref<Rope>& rope : m_ropes)
        if (rope)
            rope->Push(rope->Object().ToWorld(glm::mix(rope->start, rope->end, push.part)),
                       Object().Rotation() * push.velocity);
}

void RopeScript::Describe(Fields& f)
{
    MEMBERS(f, m_ropes, speed);
    SKIPPED(f, m_clip, m_seconds, m_next);
}

void RopePush::Describe(Fields& f) { MEMBERS(f, seconds, part, velocity); }

void RopeAnim::Describe(Fields& f) { MEMBERS(f, m_ropeAnimationType, m_pushes); }
