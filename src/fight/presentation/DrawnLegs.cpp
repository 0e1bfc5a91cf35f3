#include "fight/presentation/DrawnLegs.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Holds.h"

#include <algorithm>

namespace {

bool StepsOnOpponent(const std::string& foot, const PlayedClip& own)
{
    return own.clip.touches && std::ranges::any_of(own.clip.touches->grips, [&](const ClipTouches::Grip& grip) {
               return own.OwnSide(grip.hand) == foot && FirmnessOf(grip, own) > 0.0f;
           });
}

bool HoldsALeg(const PlayedClip& opponent)
{
    const auto holds = [&](const ClipTouches::Grip& grip) {
        return (grip.partnerSpot.starts_with("Shin") || grip.partnerSpot.starts_with("Thigh")) &&
               FirmnessOf(grip, opponent) > 0.0f;
    };
    return opponent.clip.touches && std::ranges::any_of(opponent.clip.touches->grips, holds);
}

/// Returns the parts of the opponent that this fighter's legs must not pass through. If this fighter lies, these are
/// the opponent's legs; if this fighter stands, an opponent who lies on the mat.
Capsules PartsBeside(bool isLying, const PlayedClip& opponent, const Capsules& body)
{
    // metres above the mat: the highest part of a fighter who lies, and the knees of one who stands
    constexpr float highest = 0.4f, knee = 0.6f;
    Capsules beside;
    std::ranges::copy_if(body, std::back_inserter(beside), [&](const Capsule& part) {
        return isLying ? part.isLimb && std::min(part.from.y, part.to.y) < knee
                       : std::max(part.from.y, part.to.y) < highest;
    });
    return isLying && HoldsALeg(opponent) ? Capsules() : beside;
}

/// How far the lower leg must move horizontally to leave the opponent's body.
Vec3 WayBeside(Vec3 knee, Vec3 ankle, const Capsules& lying)
{
    // metres: half the thickness of a lower leg, and the least overlap that is corrected, since nobody sees a smaller
    // one
    constexpr float thickness = 0.06f, least = 0.02f;
    Vec3 moved(0.0f);
    for (const float along : {1.0f, 0.6f})
        for (const Capsule& part : lying) {
            const Vec3 way = part.WayTo(glm::mix(knee, ankle, along) + moved);
            const float depth = part.radius + thickness - glm::length(way);
            const Vec3 level(way.x, 0.0f, way.z);
            if (depth > least && glm::length(level) > least) moved += glm::normalize(level) * (depth - least) / along;
        }
    return moved;
}

}

void DrawnLegs::BelongTo(SceneObject& figure)
{
    if (m_figure == &figure) return;
    *this = {};
    m_figure = &figure;
    m_hips = figure.FindDeep("Hips");
    m_legs = {Leg{.limb = Limb(figure, "FootL")}, Leg{.limb = Limb(figure, "FootR")}};
}

void DrawnLegs::Bend(const PlayedClip& own, const PlayedClip& opponent, const Capsules& body, float seconds)
{
    if (!m_hips) return;
    // Metres above the mat. A fighter lies if the hips are lower than `lowest`. A leg is in the air, and stays where it
    // is, if the ankle is higher than `highest`.
    constexpr float lowest = 0.35f, highest = 0.6f;
    const bool isLying = m_hips->Position().y < lowest;
    const Capsules beside = PartsBeside(isLying, opponent, body);
    for (Leg& leg : m_legs) {
        if (!leg.limb) continue;
        // `farthest`: metres by which a leg is moved at most; `lag`: seconds by which it follows later, so that it
        // moves smoothly; `still`: metres that are too few to be seen
        constexpr float farthest = 0.25f, lag = 0.08f, still = 0.001f;
        const Vec3 ankle = leg.limb.end->Position();
        Vec3 way(0.0f);
        if (!beside.empty() && ankle.y < highest && !StepsOnOpponent(leg.limb.end->Name(), own))
            way = Towards(way, WayBeside(leg.limb.lower->Position(), ankle, beside), farthest);
        constexpr float thickness = 0.07f; // of a leg that lies on the mat
        if (isLying) way.y = std::max(thickness - ankle.y, 0.0f);
        leg.moved = SmoothDamp(leg.moved, way, leg.speed, lag, seconds);
        if (glm::length(leg.moved) > still) leg.limb.Reach(ankle + leg.moved);
    }
}
