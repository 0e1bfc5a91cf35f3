#include "fight/camera/ClearView.h"

#include <algorithm>
#include <cmath>

namespace {

/// How far the part of the body is hidden by other parts, from 0 to 1. Parts that contain the point don't count.
float HiddenShare(const std::array<ShownBody, 2>& bodies, Vec3 point, Vec3 eye)
{
    constexpr float step = 0.15f, farthest = 1.5f; // metres from the point towards the eye
    constexpr float free = -0.08f, hidden = 0.04f; // depth inside another part of a body
    const Vec3 way = glm::normalize(eye - point);
    float deepest = free;
    for (const ShownBody& body : bodies)
        for (const Capsule& part : body.volume) {
            if (part.DepthOf(point) > free) continue;
            for (float ahead = step; ahead < farthest; ahead += step)
                deepest = std::max(deepest, part.DepthOf(point + way * ahead));
        }
    return glm::smoothstep(free, hidden, deepest);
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
    // how much each face and chest counts, and that the two are beside each other in the picture
    constexpr float faces = 0.3f, chests = 0.1f, beside = 0.2f;
    constexpr float least = 0.3f; // metres between the chests; bodies that are closer lie on top of each other
    const Vec3 apart = bodies[1].chest - bodies[0].chest, ahead = glm::normalize(bodies[0].chest + apart * 0.5f - eye);
    float seen = beside * std::min(glm::length(glm::cross(apart, ahead)) / std::max(glm::length(apart), least), 1.0f);
    for (size_t i = 0; i < bodies.size(); ++i)
        seen += faces * FaceShown(bodies, i, eye) + chests * (1.0f - HiddenShare(bodies, bodies[i].chest, eye));
    return seen;
}

float TurnToSee(const std::array<ShownBody, 2>& bodies, Vec3 eye, float widest)
{
    constexpr float step = 12.0f;  // degrees
    constexpr float price = 0.2f;  // what the widest turn must gain at least
    constexpr float front = 0.35f; // cosine of the widest angle to the camera's usual side of the ring
    const Vec3 middle = (bodies[0].chest + bodies[1].chest) * 0.5f;
    float best = 0.0f, most = Clearness(bodies, eye);
    for (float turn = step; turn <= widest; turn += step)
        for (const float way : {-turn, turn}) {
            const Vec3 place = middle + FromEuler({0.0f, way, 0.0f}) * (eye - middle);
            if (middle.z - place.z < front * glm::distance(middle, place)) continue;
            const float gain = Clearness(bodies, place) - price * turn / widest;
            if (gain <= most) continue;
            most = gain;
            best = way;
        }
    return best;
}
