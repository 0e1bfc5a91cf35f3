/*
 * Keeps the list of active lights, which lights enter and leave as they are activated and
 * deactivated, and hands it out with those that cast shadows first.
 */
#include "engine/render/Light.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

static std::vector<Light*>& Active()
{
    static auto* lights = new std::vector<Light*>;
    return *lights;
}

const EnumTable& NamesOf(LightKind)
{
    static const EnumTable names{{"Directional", 0}, {"Spot", 1}, {"Point", 2}};
    return names;
}

void Light::Describe(Fields& f)
{
    f("kind", kind);
    f("color", color);
    f("intensity", intensity);
    f("range", range);
    f("spotAngle", spotAngle);
    f("softness", softness);
    f("castsShadow", castsShadow);
    f("shadowSize", shadowSize);
}

void Light::OnActivated() { Active().push_back(this); }
void Light::OnDeactivated() { std::erase(Active(), this); }

const std::vector<Light*>& Light::All()
{
    // castsShadow can change while a light is active, so the order is checked at each call. Lights
    // keep their order within both groups: with shadows only from B, the list A, B, C becomes B,
    // A, C.
    auto casts = [](const Light* light) { return light->castsShadow; };
    if (!std::is_partitioned(Active().begin(), Active().end(), casts))
        std::stable_partition(Active().begin(), Active().end(), casts);
    return Active();
}

void Light::LookAt(Vec3 point) { Object().SetRotation(TurnTowards(point - Object().Position())); }
