// Shines along its object's z. A scene has a few lights; only the first one that casts shadows gets a shadow map.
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
    float range = 15.0f;     // for spot and point lights: distance up to which the light reaches
    float spotAngle = 60.0f; // degrees across the whole cone
    float softness = 0.4f;   // softness of the cone's edge, as a part of the angle
    bool castsShadow = false;
    // for spot lights: figures also throw shadows on themselves, for which the area around the visible figures gets a
    // finer shadow map
    bool shadesFigures = false;
    // for directional lights: width of the area with shadows, around the light's object, in metres
    float shadowSize = 10.0f;
    // for spot lights: angle of the cone with shadows, in degrees; a smaller cone has finer shadows
    float shadowAngle = 60.0f;
    /// Shines only on skinned meshes, to brighten their edges while the floor stays dark.
    bool isForFigures = false;

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override;

    /// The active lights: those that cast shadows first, those for figures last.
    static const std::vector<Light*>& All();
};
