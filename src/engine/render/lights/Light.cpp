#include "engine/render/lights/Light.h"

#include "engine/base/Fields.h"

#include <algorithm>

static std::vector<Light*>& Lights()
{
    static auto* lights = new std::vector<Light*>;
    return *lights;
}

void Light::Describe(Fields& f)
{
    MEMBERS(f, kind, color, intensity, range, spotAngle, softness, castsShadow, shadesFigures, isForFigures, shadowSize,
            shadowAngle);
}

void Light::OnActivated() { Lights().push_back(this); }
void Light::OnDeactivated() { std::erase(Lights(), this); }

const std::vector<Light*>& Light::All()
{
    auto rank = [](const Light* light) { return light->castsShadow ? 0 : light->isForFigures ? 2 : 1; };
    auto comesFirst = [&](const Light* a, const Light* b) { return rank(a) < rank(b); };
    if (!std::is_sorted(Lights().begin(), Lights().end(), comesFirst))
        std::stable_sort(Lights().begin(), Lights().end(), comesFirst);
    return Lights();
}
