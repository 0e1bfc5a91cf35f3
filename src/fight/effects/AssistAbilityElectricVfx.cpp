#include "fight/effects/AssistAbilityElectricVfx.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"
#include "fight/effects/Electric.h"

void AssistAbilityElectricVfx::PlayLightingVfx(const std::vector<Vec3>& endPos, float animTime)
{
    if (m_electricVfx.empty())
        for (Electric* bolt : Object().GetAllInChildren<Electric>(true)) m_electricVfx.emplace_back(bolt);
    Object().SetActive(true);
    for (size_t i = 0; i < m_electricVfx.size(); ++i) {
        Electric& bolt = *m_electricVfx[i];
        bolt.Object().SetActive(i < endPos.size());
        if (i >= endPos.size()) continue;
        bolt.pointA = endPos[i];
        bolt.pointB = Object().Position();
    }
    CallLater("HideVfx", animTime);
}

void AssistAbilityElectricVfx::HideVfx()
{
    for (const Ref<Electric>& bolt : m_electricVfx) bolt->Object().SetActive(false);
    Object().SetActive(false);
}

void AssistAbilityElectricVfx::Describe(Fields& f) { MEMBERS(f, m_electricVfx, &AssistAbilityElectricVfx::HideVfx); }
