#include "engine/render/lights/Light.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

static std::vector<Light*>& Active()
{
    static auto* lights = new std::vector<Light*>;
    return *lights;
}

void Light::Describe(Fields& f)
{
    MEMBERS(f, kind, color, intensity, range, spotAngle, softness, castsShadow, shadesFigures, isForFigures, shadowSize,
            shadowAngle);
}

void Light::OnActivated() { Active().push_back(this); }
void Light::OnDeactivated() { std::erase(Active(), this); }

const std::vector<Light*>& Light::All()
{
    auto rank = [](const Light* light) { return light->castsShadow ? 0 : light->isForFigures ? 2 : 1; };
    auto comesFirst = [&](const Light* a, const Light* b) { return rank(a) < rank(b); };
    if (!std::is_sorted(Active().begin(), Active().end(), comesFirst))
        std::stable_sort(Active().begin(), Active().end(), comesFirst);
    return Active();
}
