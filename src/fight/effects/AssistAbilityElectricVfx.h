// The bolts of an assist that hits from outside the ring: from this object to everybody whom it hits.
#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

#include <vector>

class Electric;

class AssistAbilityElectricVfx : public Component
{
public:
    std::vector<Ref<Electric>> m_electricVfx; // all of its object, where nobody says which

    void PlayLightingVfx(const std::vector<Vec3>& endPos, float animTime);
    void HideVfx();
    void Describe(Fields& f) override;
};
