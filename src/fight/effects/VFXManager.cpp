#include "fight/effects/VFXManager.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/effects/VFXObject.h"
#include "fight/engine/KRN.h"

/// Null outside a fight, and where nothing is to be seen.
VFXManager* VFXManager::Current() { return DeterminismMode::IsResimulating() ? nullptr : OfFight(); }

VFXManager* VFXManager::OfFight()
{
    if (!KRN::gameEngine) return nullptr;
    auto* manager = KRN::gameEngine->GetInChildren<VFXManager>();
    return manager ? manager : &SceneObject::Create("Effects", KRN::gameEngine.Get()).Add<VFXManager>();
}

void VFXManager::PlayVFX(eVFXName name, SceneObject& at, int mirror, Vec3 offset, bool isSticky, float seconds,
                         bool orientAsParent)
{
    VFXManager* manager = name == eVFXName::None ? nullptr : OfFight();
    const int which = static_cast<int>(name) * 4 + mirror;
    if (!manager) return;
    if (!DeterminismMode::ShowsNow("Effect at " + at.Name(), which))
        return manager->ForAll([&](eVFXName, VFXObject& shown) {
            if (shown.IsPlaying(name, at, mirror)) shown.shownAt.Note();
        });
    VFXObject* effect = manager->Find(name);
    if (!effect) return;
    effect->SetTrailSpeed(manager->trailVfxSpeed);
    if (IsOfArena(name)) effect->SetParticleSpeed(manager->arenaVfxSpeed);
    effect->Play(name, at, {mirror, offset, isSticky, seconds, orientAsParent});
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

void VFXManager::StopUndone(int sinceFrame)
{
    if (VFXManager* manager = Current())
        manager->ForAll([&](eVFXName, VFXObject& effect) {
            if (effect.shownAt.TakeIsUndone(sinceFrame) && !effect.IsAvailable()) effect.StopVFX();
        });
}

void VFXManager::SetArenaVFXSpeed(float speed)
{
    VFXManager* manager = Current();
    if (!manager) return;
    manager->arenaVfxSpeed = speed;
    manager->ForAll([&](eVFXName name, VFXObject& effect) {
        if (IsOfArena(name)) effect.SetParticleSpeed(speed);
    });
}

void VFXManager::SetTrailVFXSpeed(float speed)
{
    VFXManager* manager = Current();
    if (!manager) return;
    manager->trailVfxSpeed = speed;
    manager->ForAll([&](eVFXName, VFXObject& effect) {
        if (!effect.IsAvailable()) effect.SetTrailSpeed(speed);
    });
}

/// Joins the drawing anew each time, to come after those who bend the fighters for it.
void VFXManager::OnLateFrame()
{
    m_draw =
        Loop::BeforeDraw().Connect([this] { ForAll([](eVFXName, VFXObject& effect) { effect.BeginWhereDrawn(); }); });
}

/// An effect that doesn't play.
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

void VFXManager::Describe(Fields& f) { SKIPPED(f, m_effects, m_draw, arenaVfxSpeed, trailVfxSpeed); }
