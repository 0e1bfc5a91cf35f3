#include "fight/effects/VFXManager.h"

#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/camera/ViewKeeper.h"
#include "fight/engine/KRN.h"

/// Returns the running fight's manager of effects; null if there is no fight.
VFXManager* VFXManager::Current()
{
    if (!KRN::gameEngine) return nullptr;
    auto* manager = KRN::gameEngine->GetInChildren<VFXManager>();
    return manager ? manager : &SceneObject::Create("Effects", KRN::gameEngine.Get()).Add<VFXManager>();
}

void VFXManager::PlayVFX(eVFXName name, SceneObject& at, int mirror, Vec3 offset, bool isSticky, float seconds,
                         bool orientAsParent, int striker)
{
    const VFXObject::Placing placing{name, at, mirror, offset, isSticky, seconds, orientAsParent, striker};
    VFXManager* manager = name == eVFXName::None ? nullptr : Current();
    VFXObject* effect = manager ? manager->Find(placing) : nullptr;
    if (!effect) return;
    const Speeds speeds = manager->m_speeds.Now();
    effect->SetTrailSpeed(speeds.trail);
    if (IsOfArena(name)) effect->SetParticleSpeed(speeds.arena);
    effect->Play(placing);
}

void VFXManager::PlayVFX(eVFXName name, const std::vector<Ref<SceneObject>>& places, int mirror, Vec3 offset,
                         bool isSticky, float seconds)
{
    for (const Ref<SceneObject>& place : places)
        if (place) PlayVFX(name, *place, mirror, offset, isSticky, seconds);
}

bool VFXManager::IsOfArena(eVFXName name) { return EnumText(name).find("Arena") != std::string::npos; }

template <class Change> void VFXManager::ForAll(Change change)
{
    for (auto& [name, effect] : m_effects)
        for (const Ref<VFXObject>& copy : effect.copies)
            if (copy) change(name, *copy);
}

void VFXManager::SetArenaVFXSpeed(float speed)
{
    if (VFXManager* manager = Current()) manager->m_speeds.Set({speed, manager->m_speeds.Now().trail});
}

void VFXManager::SetTrailVFXSpeed(float speed)
{
    if (VFXManager* manager = Current()) manager->m_speeds.Set({manager->m_speeds.Now().arena, speed});
}

void VFXManager::ShowSpeeds()
{
    const Speeds speeds = m_speeds.Now();
    ForAll([&](eVFXName name, VFXObject& effect) {
        if (IsOfArena(name)) effect.SetParticleSpeed(speeds.arena);
        if (!effect.IsAvailable()) effect.SetTrailSpeed(speeds.trail);
    });
}

void VFXManager::OnActivated()
{
    m_picture = ForPicture(PictureStage::SURROUNDINGS, [this] {
        // The picture that announces a super shows the attacker alone, without sparks of blows that it leaves out.
        const bool hidesBlows = ViewKeeper::ShowsFace();
        ForAll([&](eVFXName, VFXObject& effect) {
            if (hidesBlows && effect.BelongsToBlow())
                effect.StopVFX();
            else
                effect.ShowWhereDrawn();
        });
    });
}

/// Returns an effect to be started with this placing. If a step runs again after a rewind, that is the effect that it
/// started the first time; otherwise, one that isn't playing.
VFXObject* VFXManager::Find(const VFXObject::Placing& placing)
{
    const auto [entry, isNew] = m_effects.try_emplace(placing.name);
    Effect& effect = entry->second;
    if (isNew) effect.original = Resources::Load<ObjectTemplate>("effects/" + EnumText(placing.name));
    for (const Ref<VFXObject>& copy : effect.copies)
        if (copy && copy->IsGuess(placing)) return copy.Get();
    for (const Ref<VFXObject>& copy : effect.copies)
        if (copy && copy->IsAvailable()) return copy.Get();
    if (!effect.original) return nullptr;
    auto* copy = effect.original->Instantiate(&Object()).Get<VFXObject>();
    if (copy) effect.copies.emplace_back(copy);
    return copy;
}

void VFXManager::Describe(Fields& f) { SKIPPED(f, m_effects, m_picture, m_speeds); }
