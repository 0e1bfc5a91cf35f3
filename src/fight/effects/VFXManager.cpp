#include "fight/effects/VFXManager.h"

#include "determinism/services/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/effects/VFXObject.h"
#include "fight/engine/KRN.h"

void VFXManager::PlayVFX(eVFXName name, SceneObject& at, int mirror, Vec3 offset, bool isSticky, float seconds)
{
    if (name == eVFXName::None || !KRN::gameEngine || DeterminismMode::IsResimulating()) return;
    auto* manager = KRN::gameEngine->GetInChildren<VFXManager>();
    if (!manager) manager = &SceneObject::Create("Effects", KRN::gameEngine.Get()).Add<VFXManager>();
    if (VFXObject* effect = manager->Find(name)) effect->Play(at, mirror, offset, isSticky, seconds);
}

/// One that doesn't play.
VFXObject* VFXManager::Find(eVFXName name)
{
    const auto [entry, isNew] = m_effects.try_emplace(name);
    Effect& effect = entry->second;
    if (isNew) effect.original = Resources::Load<ObjectTemplate>("effects/" + EnumText(name));
    for (const Ref<VFXObject>& copy : effect.copies)
        if (copy && copy->IsAvailable()) return copy.Get();
    if (!effect.original) return nullptr;
    auto* copy = effect.original->Instantiate(&Object()).Get<VFXObject>();
    if (copy) effect.copies.emplace_back(copy);
    return copy;
}

void VFXManager::Describe(Fields& f) { SKIPPED(f, m_effects); }
