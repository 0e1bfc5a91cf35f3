#include "fight/effects/AssistAbilityElectricVfx.h"

#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/effects/Electric.h"

AssistAbilityElectricVfx* AssistAbilityElectricVfx::Make()
{
    const auto original = Resources::Load<ObjectTemplate>("effects/AssistLightning");
    return original ? original->Instantiate().Get<AssistAbilityElectricVfx>() : nullptr;
}

Vec3 AssistAbilityElectricVfx::Behind(const SceneObject& widget, float distance)
{
    const Camera* camera = Camera::Main();
    return camera ? camera->ScreenToWorld(Vec3(UiRoot::WorldToScreen(widget.Position()), distance)) : Vec3(0.0f);
}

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
