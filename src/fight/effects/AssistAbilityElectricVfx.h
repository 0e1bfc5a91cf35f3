// Electric bolts from this object to everybody who is hit by an assist from outside the ring, or by a manager's
// ability.
#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

#include <vector>

class Electric;

class AssistAbilityElectricVfx : public Component
{
public:
    std::vector<Ref<Electric>> m_electricVfx; // the bolts that are used; if empty, all bolts of the object

    /// Makes the object with the bolts, which is hidden at first; null if its file is missing.
    static AssistAbilityElectricVfx* Make();
    /// The place in the fight's world that the camera sees behind a widget of the screen, at this distance in metres.
    static Vec3 Behind(const SceneObject& widget, float distance);

    void PlayLightingVfx(const std::vector<Vec3>& endPos, float animTime);
    void HideVfx();
    void Describe(Fields& f) override;
};
