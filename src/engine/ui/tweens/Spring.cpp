#include "engine/ui/tweens/Spring.h"

#include "engine/base/Fields.h"
#include "engine/scene/Time.h"
#include "engine/ui/widgets/ScrollView.h"

#include <cmath>

Spring& Spring::Begin(SceneObject& object, Vec3 target, float strength)
{
    auto& spring = object.GetOrAdd<Spring>();
    spring.target = target;
    spring.strength = strength;
    spring.SetEnabled(true);
    return spring;
}

void Spring::Stop(SceneObject& object)
{
    if (auto* spring = object.Get<Spring>()) spring->SetEnabled(false);
}

bool Spring::IsRunning(const SceneObject& object)
{
    auto* spring = object.Get<Spring>();
    return spring && spring->IsEnabled();
}

void Spring::Describe(Fields& f) { MEMBERS(f, target, strength); }

void Spring::OnFrame()
{
    constexpr float arrivedWithin = 0.25f;
    Vec3 here = Object().LocalPosition();
    Vec3 next = here + (target - here) * (1.0f - std::exp(-strength * Time::UnscaledDelta()));
    bool hasArrived = glm::length(target - next) < arrivedWithin;
    if (hasArrived) next = target;
    if (auto* scroll = Get<ScrollView>())
        scroll->MoveRelative(next - here);
    else
        Object().SetLocalPosition(next);
    if (hasArrived) SetEnabled(false);
}
