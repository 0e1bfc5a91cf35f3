#include "fight/presentation/HallLight.h"

#include "core/helpers/Utility.h"
#include "engine/render/lights/Atmosphere.h"
#include "engine/render/lights/Light.h"

#include <algorithm>
#include <cmath>

static HallLight::State Mix(const HallLight::State& from, const HallLight::State& to, float share)
{
    return {std::lerp(from.surroundings, to.surroundings, share), std::lerp(from.hall, to.hall, share),
            std::lerp(from.cone, to.cone, share), Color::Blend(from.mat, to.mat, share),
            std::lerp(from.figures, to.figures, share)};
}

/// Keeps the fighters as bright as before in a darker hall, and narrows the light from above to a cone around them.
void HallLight::ChangeLamps(const Aim& aim)
{
    for (Light* light : Light::All()) {
        if (light->kind != LightKind::Spot) continue;
        SceneObject& lamp = light->Object();
        m_lamps.push_back({*light, light->intensity, light->spotAngle, lamp.LocalPose()});
        const bool isKey = lamp.Name() == "Light_Key";
        light->intensity *= isKey || light->isForFigures ? m_now.figures / std::sqrt(m_now.hall) : m_now.hall;
        if (!isKey) continue;
        if (aim.from) lamp.SetPosition(*aim.from);
        light->spotAngle *= m_now.cone;
        const Quat aimed = TurnTowards(aim.middle - lamp.Position());
        lamp.SetRotation(aim.from ? aimed : glm::slerp(lamp.Rotation(), aimed, 1.0f - m_now.cone));
    }
}

void HallLight::Shine(Atmosphere& air, const State& goal, const Aim& aim, bool hasCut, float seconds)
{
    constexpr float secondsToFade = 0.5f;
    if (goal != m_goal) {
        m_from = m_now;
        m_goal = goal;
        m_share = 0.0f;
    }
    m_share = hasCut ? 1.0f : std::min(m_share + seconds / secondsToFade, 1.0f);
    m_now = Mix(m_from, m_goal, glm::smoothstep(0.0f, 1.0f, m_share));
    if (m_now.surroundings == 1.0f && m_now.hall == 1.0f) return;
    m_air = air;
    m_above = air.above;
    m_below = air.below;
    m_front = air.front;
    m_exposure = air.exposure;
    air.above = Utility::ColorMultiply(air.above, m_now.surroundings);
    air.below = Utility::ColorMultiply(air.below, m_now.surroundings);
    air.exposure *= m_now.hall;
    // what the fighters lose with the hall comes from the viewer's side instead
    air.front = Utility::ColorMultiply(air.front, std::sqrt((2.0f - m_now.surroundings) / m_now.hall));
    ChangeLamps(aim);
}

void HallLight::PutBack()
{
    if (Atmosphere* air = m_air.Get()) {
        air->above = m_above;
        air->below = m_below;
        air->front = m_front;
        air->exposure = m_exposure;
    }
    for (const Lamp& lamp : m_lamps) {
        if (!lamp.light) continue;
        lamp.light->intensity = lamp.intensity;
        lamp.light->spotAngle = lamp.angle;
        lamp.light->Object().SetLocalPose(lamp.pose);
    }
    m_air = nullptr;
    m_lamps.clear();
}
