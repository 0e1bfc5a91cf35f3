#include "fight/presentation/Footing.h"

#include "engine/scene/SceneObject.h"

#include <algorithm>

Footing::Footing(const SceneObject& figure)
{
    // height of the ankle in metres, for a standing and for a lifted foot
    constexpr float standing = 0.22f, lifted = 0.34f;
    for (const std::string side : {"L", "R"}) {
        const Limb leg(figure, "Foot" + side);
        if (!leg) continue;
        const Vec3 place = leg.end->Position();
        const float share = (lifted - place.y + figure.Position().y) / (lifted - standing);
        if (share > 0.0f) legs.push_back({leg, side, place, std::min(share, 1.0f)});
    }
}

void Footing::Stand() const
{
    for (const Leg& leg : legs) leg.limb.Reach(glm::mix(leg.limb.end->Position(), leg.place, leg.share));
}

void LeanBy(SceneObject& figure, Vec3 way)
{
    SceneObject* hips = figure.FindDeep("Hips");
    if (!hips) return;
    const Footing footing(figure);
    hips->SetPosition(hips->Position() + way);
    footing.Stand();
}

void BendTrunk(const SceneObject& figure, Vec3 way)
{
    SceneObject *spine = figure.FindDeep("Spine"), *chest = figure.FindDeep("Chest");
    const SceneObject* neck = figure.FindDeep("Neck");
    if (!spine || !chest || !neck) return;
    // radians that the trunk bends at most; square metres that are too few to be drawn
    constexpr float widest = 0.7f, least = 0.000025f;
    const Vec3 lever = neck->Position() - spine->Position(), axis = glm::cross(lever, way);
    if (glm::length(axis) < least) return;
    const float angle = std::min(glm::length(axis) / glm::dot(lever, lever), widest);
    const Quat half = glm::angleAxis(angle / 2.0f, glm::normalize(axis));
    for (SceneObject* joint : {spine, chest}) joint->SetRotation(half * joint->Rotation());
}
