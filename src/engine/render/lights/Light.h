// Shines along its object's z. A scene has a few; the first one that casts shadows has the shadow map.
#pragma once

#include "engine/base/Color.h"
#include "engine/base/NamedEnum.h"
#include "engine/scene/Component.h"

#include <vector>

NAMED_ENUM(LightKind, Directional, Spot, Point)

class Light : public Component
{
public:
    LightKind kind = LightKind::Spot;
    Color color;
    float intensity = 1.0f;
    float range = 15.0f;     // spot and point: nothing arrives beyond it
    float spotAngle = 60.0f; // degrees across the whole cone
    float softness = 0.4f;   // of the cone's edge, as a part of the angle
    bool castsShadow = false;
    bool shadesFigures = false; // they shade themselves, too, in a finer map around those that are seen (spot)
    float shadowSize = 10.0f;   // directional: metres across, around its object
    float shadowAngle = 60.0f;  // spot: degrees across; the smaller, the finer
    /// Shines on skinned meshes alone: it can draw their edges and leave the floor dark.
    bool isForFigures = false;

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override;

    /// The active ones: first those that cast shadows, last those for figures alone.
    static const std::vector<Light*>& All();
};
