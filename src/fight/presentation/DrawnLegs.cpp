#include "fight/presentation/DrawnLegs.h"

#include "engine/anim/Reach.h"
#include "engine/scene/SceneObject.h"
#include "fight/presentation/Blows.h"
#include "fight/presentation/Holds.h"
#include "fight/presentation/SkinSpots.h"

#include <algorithm>
#include <cmath>

namespace {

/// Returns the parts of the opponent that this fighter's legs must not pass through. If this fighter lies, these are
/// the opponent's legs; if this fighter stands, an opponent who lies on the mat.
Capsules PartsBeside(bool isLying, const Capsules& body)
{
    // metres above the mat: the highest part of a fighter who lies, and the knees of one who stands
    constexpr float highest = 0.4f, knee = 0.6f;
    Capsules beside;
    std::ranges::copy_if(body, std::back_inserter(beside), [&](const Capsule& part) {
        return isLying ? part.isLimb && std::min(part.from.y, part.to.y) < knee
                       : std::max(part.from.y, part.to.y) < highest;
    });
    return beside;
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

/// How far the foot must move so that the lower leg isn't in the opponent. A foot that stands on the mat gives way to
/// the trunk only.
Vec3 WayOff(Vec3 knee, Vec3 ankle, const Capsules& opponent)
{
    // metres: half the thickness of a leg that presses on a soft body; heights of the ankle of a standing and a lifted
    // foot; and the shortest way that has a direction
    constexpr float thickness = 0.05f, standing = 0.22f, lifted = 0.34f, shortest = 0.01f;
    const float hanging = glm::smoothstep(standing, lifted, ankle.y);
    Vec3 moved(0.0f);
    for (const float along : {1.0f, 0.6f})
        for (const Capsule& part : opponent) {
            const Vec3 way = part.WayTo(glm::mix(knee, ankle, along) + moved * along);
            const float length = std::max(glm::length(way), shortest), depth = part.radius + thickness - length;
            if (depth > 0.0f) moved += way * (depth / length / along * (part.isLimb ? hanging : 1.0f));
        }
    return moved;
}

/// How far the knee must move so that the thigh isn't in the forearm.
Vec3 WayOutOfArm(const SceneObject& figure, const Limb& leg, const Limb& arm)
{
    constexpr float thickness = 0.04f, shortest = 0.3f; // metres; the part of the thigh's length that is still a lever
    const Vec3 hip = leg.upper->Position(), elbow = arm.lower->Position(), wrist = arm.end->Position();
    const float length = glm::distance(hip, leg.lower->Position());
    Vec3 farthest(0.0f);
    for (const SkinSpots::Flesh& flesh : SkinSpots::FleshOf(figure)) {
        if (flesh.joint != leg.upper->Name()) continue;
        const Capsule thigh{leg.upper->ToWorld(flesh.from), leg.upper->ToWorld(flesh.to), flesh.radius, true};
        for (const float along : {0.2f, 0.4f, 0.6f, 0.8f, 1.0f}) {
            const Vec3 point = glm::mix(elbow, wrist, along), out = thigh.WayTo(point);
            const float depth = thigh.DepthOf(point) + thickness, lever = glm::distance(hip, point - out) / length;
            const Vec3 way = -out / std::max(glm::length(out), 0.01f) * (depth / std::max(lever, shortest));
            if (depth > 0.0f && glm::length(way) > glm::length(farthest)) farthest = way;
        }
    }
    return farthest;
}

/// How far the foot must rise so that the leg lies on the opponent's trunk, and not in it.
float RiseOver(const Limb& leg, const Capsules& body)
{
    constexpr float thickness = 0.05f; // metres: half the thickness of a leg that presses on a soft body
    const Vec3 hip = leg.upper->Position(), knee = leg.lower->Position(), ankle = leg.end->Position();
    struct Point
    {
        Vec3 place;
        float share; // by which the point rises with the foot
    };
    float rise = 0.0f;
    for (const Point& point :
         {Point{glm::mix(hip, knee, 0.6f), 0.3f}, {knee, 0.5f}, {glm::mix(knee, ankle, 0.5f), 0.75f}, {ankle, 1.0f}})
        for (const Capsule& part : body) {
            if (part.isLimb) continue;
            const Vec3 way = part.WayTo(point.place);
            const float reach = part.radius + thickness, aside = glm::length(Vec3(way.x, 0.0f, way.z));
            if (glm::length(way) < reach)
                rise = std::max(rise, (std::sqrt(reach * reach - aside * aside) - way.y) / point.share);
        }
    return rise;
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

void DrawnLegs::Bend(const PlayedClip& own, const PlayedClip& opponent, const Capsules& body, const Lunge& lunge,
                     float seconds)
{
    if (!m_hips) return;
    // Metres above the mat. A fighter lies if the hips are lower than `lowest`. A leg is in the air, and stays where it
    // is, if the ankle is higher than `highest`.
    constexpr float lowest = 0.35f, highest = 0.6f;
    const bool isLying = m_hips->Position().y < lowest;
    const Capsules beside = PartsBeside(isLying, body);
    const bool areTogether = own.clip.touches && opponent.clip.touches;
    for (Leg& leg : m_legs) {
        if (!leg.limb) continue;
        // `farthest`: metres by which a leg is moved at most; `lag`: seconds by which it follows later, so that it
        // moves smoothly; `still`: metres that are too few to be seen
        constexpr float farthest = 0.25f, lag = 0.08f, still = 0.001f;
        const Vec3 ankle = leg.limb.end->Position();
        Vec3 way(0.0f);
        const Vec3 knee = leg.limb.lower->Position();
        const bool isOnOpponent = FirmnessOf(leg.limb.end->Name(), own) > 0.0f;
        const float held = FirmnessOn(leg.limb, own, opponent);
        if (!beside.empty() && ankle.y < highest && !isOnOpponent && (!isLying || held <= 0.0f))
            way = Towards(Vec3(0.0f), WayBeside(knee, ankle, beside), farthest);
        const bool isStriking =
            lunge.limbs.contains(leg.limb.end->Name()) || lunge.limbs.contains(leg.limb.lower->Name());
        const bool givesWay = areTogether && !isStriking;
        if (givesWay && !isOnOpponent)
            way = Towards(Vec3(0.0f), way + WayOff(knee, ankle + way, body) * (1.0f - held), farthest);
        constexpr float thickness = 0.07f; // of a leg that lies on the mat
        if (isLying) way.y = std::max(thickness - ankle.y, way.y);
        if (isLying && isOnOpponent) {
            way.y = std::min(RiseOver(leg.limb, body), farthest);
            // the foot comes closer, so that the knee rises, too
            const Vec3 back = leg.limb.upper->Position() - ankle;
            way += Towards(Vec3(0.0f), Vec3(back.x, 0.0f, back.z), way.y);
        }
        leg.moved = SmoothDamp(leg.moved, way, leg.speed, lag, seconds);
        if (glm::length(leg.moved) > still) leg.limb.Reach(ankle + leg.moved);
        leg.swivel.Bend(leg.limb, {}, givesWay ? body : Capsules(), seconds);
    }
}

void DrawnLegs::SpreadFor(const PlayedClip& own, const PlayedClip& carrier, float seconds)
{
    constexpr float farthest = 0.25f, lag = 0.08f, still = 0.001f; // metres, seconds, metres
    for (Leg& leg : m_legs) {
        if (!leg.limb) continue;
        Vec3 way(0.0f);
        if (own.CarriedShare() >= 1.0f && FirmnessOn(leg.limb, own, carrier) <= 0.0f)
            for (const char* hand : {"HandL", "HandR"})
                if (const Limb arm(carrier.figure, hand); arm) way += WayOutOfArm(own.figure, leg.limb, arm);
        leg.spread = SmoothDamp(leg.spread, Towards(Vec3(0.0f), way, farthest), leg.spreading, lag, seconds);
        const Vec3 knee = leg.limb.lower->Position();
        if (glm::length(leg.spread) > still) PointTo(*leg.limb.upper, knee, knee + leg.spread);
    }
}
