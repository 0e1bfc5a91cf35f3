#include "fight/presentation/Limb.h"

#include "engine/anim/Reach.h"
#include "engine/data/Gltf.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

Limb::Limb(const SceneObject& figure, const std::string& hand) : end(figure.FindDeep(hand))
{
    const bool isLeg = hand.starts_with("Foot");
    const std::string side(1, hand.back());
    upper = figure.FindDeep((isLeg ? "Thigh" : "Arm") + side);
    lower = figure.FindDeep((isLeg ? "Shin" : "Forearm") + side);
}

/// Metres from the upper joint over the middle one to `tip`.
float Limb::LengthTo(const SceneObject& tip) const
{
    const Vec3 middle = lower->Position();
    return glm::distance(upper->Position(), middle) + glm::distance(middle, tip.Position());
}

Vec3 Limb::Missing(Vec3 place, const SceneObject& tip) const
{
    const Vec3 way = place - upper->Position();
    return way * std::max(1.0f - LengthTo(tip) / std::max(glm::length(way), 0.01f), 0.0f);
}

Vec3 Limb::RoundShoulder(Vec3 point, Vec3 goal) const
{
    const Vec3 shoulder = upper->Position();
    constexpr float folded = 0.45f; // distance from the shoulder, as a part of the arm's length
    const float nearest =
        std::min({folded * Length(), glm::distance(end->Position(), shoulder), glm::distance(goal, shoulder)});
    const float missing = nearest - glm::distance(point, shoulder);
    const SceneObject* chest = upper->Parent() ? upper->Parent()->Parent() : nullptr;
    if (missing <= 0.0f || !chest) return point;
    const Vec3 out = glm::normalize(shoulder - chest->Position()) + chest->Forward();
    return shoulder + glm::normalize(point - shoulder + out * missing) * nearest;
}

float Limb::IsInFront(Vec3 place) const
{
    const SceneObject* chest = upper->Parent() ? upper->Parent()->Parent() : nullptr;
    if (!chest) return 1.0f;
    constexpr float easy = 0.6f, past = 0.9f; // how steeply the arm points up, seen from the chest: 1 straight up
    const Vec3 way = place - upper->Position();
    return 1.0f - glm::smoothstep(easy, past, glm::dot(way, chest->Up()) / std::max(glm::length(way), 0.01f));
}

void Limb::Reach(Vec3 place) const { ReachFor(place, *upper, *lower, *end); }

HandAxes::HandAxes(const SceneObject& hand)
{
    // in the rest pose, the arms hang 50 degrees below level; the numbers are the cosine and sine of that
    const Vec3 sides{hand.Name().ends_with('L') ? 1.0f : -1.0f, 1.0f, 1.0f};
    along = Gltf::FromFile(Vec3(0.6428f, -0.766f, 0.0f) * sides);
    palm = Gltf::FromFile(Vec3(-0.766f, -0.6428f, 0.0f) * sides);
}

Vec3 HandAxes::MiddleOfPalm(const SceneObject& fingers) const
{
    return (along * 0.75f + palm * 0.2f) * glm::length(fingers.LocalPosition());
}

Quat Facing(const SceneObject& hand, Vec3 along, Vec3 palm)
{
    const HandAxes axes(hand);
    const glm::mat3 from(axes.along, axes.palm, glm::cross(axes.along, axes.palm)),
        to(along, palm, glm::cross(along, palm));
    return glm::normalize(glm::quat_cast(to * glm::transpose(from)));
}

BodyJoints::BodyJoints(SceneObject& figure)
    : figure(figure), hips(figure.FindDeep("Hips")), chest(figure.FindDeep("Chest")), neck(figure.FindDeep("Neck")),
      head(figure.FindDeep("Head")), arms{Limb(figure, "HandL"), Limb(figure, "HandR")},
      legs{Limb(figure, "FootL"), Limb(figure, "FootR")}
{}

void TurnAbout(SceneObject& joint, Vec3 axis, float angle)
{
    joint.SetRotation(glm::angleAxis(angle, axis) * joint.Rotation());
}
