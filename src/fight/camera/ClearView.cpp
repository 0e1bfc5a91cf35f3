#include "fight/camera/ClearView.h"

#include <algorithm>
#include <cmath>

namespace {

/// The least distance between the line from one place to another and the bone within this part of a body.
float DistanceTo(const Capsule& part, Vec3 from, Vec3 to)
{
    constexpr float shortest = 1e-6f;
    const Vec3 line = to - from, bone = part.to - part.from, gap = from - part.from;
    const float lineSquare = glm::dot(line, line), boneSquare = std::max(glm::dot(bone, bone), shortest);
    const float both = glm::dot(line, bone), gapOnLine = glm::dot(line, gap), gapOnBone = glm::dot(bone, gap);
    const float angle = lineSquare * boneSquare - both * both;
    // how far along the line, and along the bone, they are nearest to each other: from 0 to 1
    const auto along = [](float way, float whole) { return std::clamp(way / whole, 0.0f, 1.0f); };
    float onLine = angle > shortest ? along(both * gapOnBone - gapOnLine * boneSquare, angle) : 0.0f;
    const float onBone = along(both * onLine + gapOnBone, boneSquare);
    onLine = along(both * onBone - gapOnLine, lineSquare);
    return glm::length(gap + line * onLine - bone * onBone);
}

/// How much of a face or chest with this middle is hidden by other parts of the bodies, from 0 to 1. Parts that contain
/// the middle don't count.
float HiddenShare(const std::array<ShownBody, 2>& bodies, Vec3 middle, Vec3 eye)
{
    constexpr float nearest = 0.15f, farthest = 1.5f; // metres from the middle towards the eye
    constexpr float half = 0.08f;                     // metres from the middle to the edge of a face
    const Vec3 way = glm::normalize(eye - middle), from = middle + way * nearest, to = middle + way * farthest;
    float most = 0.0f;
    for (const ShownBody& body : bodies)
        for (const Capsule& part : body.volume) {
            const float aside = DistanceTo(part, from, to);
            const float covered = std::min(half, aside + part.radius) - std::max(-half, aside - part.radius);
            if (covered > most && part.DepthOf(middle) <= -half) most = covered;
        }
    return most / (2.0f * half);
}

}

float FaceShown(const std::array<ShownBody, 2>& bodies, size_t which, Vec3 eye)
{
    constexpr float fromBehind = -0.1f, fromAhead = 0.6f;
    const ShownBody& body = bodies[which];
    const float turned = glm::dot(body.ahead, glm::normalize(eye - body.face));
    return glm::smoothstep(fromBehind, fromAhead, turned) * (1.0f - HiddenShare(bodies, body.face, eye));
}

float Clearness(const std::array<ShownBody, 2>& bodies, Vec3 eye)
{
    // how much it counts that a face is seen, that both are, that a chest is seen, and that the two are beside each
    // other in the picture
    constexpr float face = 0.15f, bothFaces = 0.3f, chest = 0.1f, beside = 0.2f;
    constexpr float least = 0.3f; // metres between the chests; bodies that are closer lie on top of each other
    const Vec3 apart = bodies[1].chest - bodies[0].chest, ahead = glm::normalize(bodies[0].chest + apart * 0.5f - eye);
    float seen = beside * std::min(glm::length(glm::cross(apart, ahead)) / std::max(glm::length(apart), least), 1.0f);
    const std::array faces{FaceShown(bodies, 0, eye), FaceShown(bodies, 1, eye)};
    seen += bothFaces * std::min(faces[0], faces[1]);
    for (size_t i = 0; i < bodies.size(); ++i)
        seen += face * faces[i] + chest * (1.0f - HiddenShare(bodies, bodies[i].chest, eye));
    return seen;
}

Vec3 MiddleOf(const std::array<ShownBody, 2>& bodies) { return (bodies[0].chest + bodies[1].chest) * 0.5f; }

Quat RotationFor(ViewTurn turn, Vec3 way)
{
    const Vec3 right = glm::normalize(glm::cross(Vec3(0.0f, 1.0f, 0.0f), way));
    return FromEuler({0.0f, turn.y, 0.0f}) * glm::angleAxis(-Radians(turn.x), right);
}

ViewTurn TurnToSee(const std::array<ShownBody, 2>& bodies, Vec3 eye, float widest, Vec3 before)
{
    constexpr float step = 12.0f; // degrees
    constexpr float price = 0.2f; // what the widest turn must gain at least
    // what a turn up or down costs, compared with one to the side: low views make a fall look greater
    constexpr float rising = 1.5f, sinking = 0.5f;
    constexpr float front = 0.35f;                  // cosine of the widest angle to the camera's usual side of the ring
    constexpr float other = 0.88f;                  // cosine of the least angle to the direction in `before`
    constexpr float lowest = 2.0f, highest = 36.0f; // degrees above the horizon between which the camera rises or sinks
    const Vec3 middle = MiddleOf(bodies), way = eye - middle;
    const float height = Degrees(std::asin(way.y / glm::length(way)));
    ViewTurn best(0.0f);
    const auto isOther = [&](Vec3 place) { return glm::dot(glm::normalize(middle - place), before) < other; };
    float most = isOther(eye) ? Clearness(bodies, eye) : -1.0f;
    for (float up = -2.0f * step; up <= 2.0f * step; up += step) {
        if (up != 0.0f && (height + up < lowest || height + up > highest)) continue;
        for (float aside = -widest; aside <= widest; aside += step) {
            const ViewTurn turn(up, aside);
            const Vec3 place = middle + RotationFor(turn, way) * way;
            if (middle.z - place.z < front * glm::distance(middle, place) || !isOther(place)) continue;
            const float gain = Clearness(bodies, place) -
                               price * glm::length(ViewTurn((up > 0.0f ? rising : sinking) * up, aside)) / widest;
            if (gain <= most) continue;
            most = gain;
            best = turn;
        }
    }
    return best;
}
