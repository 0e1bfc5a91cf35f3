/*
 * Keeps the props of a fight, loads each at its first use and finds it by its name afterwards.
 * SetModifier fetches or loads the prop, hands the state to its controller, and then hides or
 * shows the ring's own parts if the prop replaces them. Hidden props stay in the list, ready for
 * the next move, but Step passes over them.
 */
#include "fight/presentation/ModifierManager.h"

#include "core/helpers/SceneIdentifier.h"
#include "determinism/snapshot/FightObjects.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/flow/LevelManager.h"
#include "fight/moves/frames/ModifierObject.h"
#include "fight/presentation/ArenaManager.h"
#include "fight/presentation/ModifierController.h"
#include "services/logging/GameLog.h"

#include <algorithm>

namespace {

// MAX means that there is no level manager; Season then gives no suffix.
eScene Arena() { return LevelManager::_instance ? LevelManager::_instance->m_currentArena : eScene::MAX; }

std::string Season()
{
    const eScene arena = Arena();
    return arena == eScene::ARENA_9 ? "_Halloween" : arena == eScene::ARENA_13 ? "_Christmas" : "";
}

/// Whether the prop replaces the ring, which looks different in each arena.
/// At rest: no move breaks the ring yet, and no arena has a broken ring.
bool BreaksRing(const std::string& name) { return name.find("_RingBreak") != std::string::npos; }

void SetRingVisible(bool isVisible)
{
    const ArenaManager* arena = LevelManager::_instance ? LevelManager::_instance->m_arenaManager.Get() : nullptr;
    if (!arena) return;
    for (const Ref<SceneObject>& part : arena->RingObjects)
        if (part) part->SetActive(isVisible);
}

}

std::shared_ptr<ObjectTemplate> ModifierManager::LoadProp(const std::string& kind, const std::string& name)
{
    // For "Modifiers" in ARENA_9, "18_ModifierAssets/Modifiers_Halloween" is tried first, then
    // "18_ModifierAssets/Modifiers". So a season's folder needs only the props that differ, and an
    // error is logged only if the usual folder lacks the prop too.
    const std::string folder = "18_ModifierAssets/" + kind, season = Season();
    auto prop = season.empty() ? nullptr : Resources::Load<ObjectTemplate>(folder + season + "/" + name);
    if (!prop) prop = Resources::Load<ObjectTemplate>(folder + "/" + name);
    if (!prop) GameLog::Error("There is no such prop: " + folder + "/" + name);
    return prop;
}

void ModifierManager::SetModifier(const ModifierObject& object, const ModifierState& state,
                                  const ControlsScript& caster)
{
    ModifierController* prop = GetModifier(object.m_type);
    if (!prop) prop = LoadModifier(object.m_type);
    if (!prop) return;
    prop->SetState(object, state, caster);
    const bool appears = state.m_state == eModifierState::ENABLE, goes = state.m_state == eModifierState::DISABLE;
    // ENABLE passes false and hides the ring's parts; DISABLE passes true and brings them back.
    // Other states leave the ring as it is.
    if ((appears || goes) && BreaksRing(prop->Name())) SetRingVisible(goes);
}

ModifierController* ModifierManager::GetModifier(eModifierTypes type) const
{
    // An empty reference matches no type, so SetModifier loads that prop anew.
    const auto found = std::ranges::find_if(
        m_modifiers, [&](const Ref<ModifierController>& prop) { return prop && prop->Name() == EnumText(type); });
    return found == m_modifiers.end() ? nullptr : found->Get();
}

/// Creates the prop, and registers it with the fight's objects, so that a rewind restores it or removes it.
ModifierController* ModifierManager::LoadModifier(eModifierTypes type)
{
    const std::string name = EnumText(type);
    // The layout of a prop that replaces the ring has the arena's scene name in front of its own.
    const std::string ring = BreaksRing(name) ? SceneIdentifier::GetSceneString(Arena()) + "_" : "";
    const auto original = LoadProp("Modifiers", ring + name);
    auto* prop = original ? original->Instantiate(&Object()).Get<ModifierController>() : nullptr;
    if (!prop) return nullptr;
    // GetModifier looks for the plain type name. With any other name, the prop would never be
    // found, and each SetModifier would load one more.
    prop->Object().SetName(name);
    // A new prop stays hidden until a state of ENABLE places it.
    prop->DisableModifier();
    FightObjects::Add(prop->Object());
    return m_modifiers.emplace_back(prop).Get();
}

SceneObject* ModifierManager::InRing(eModifierTypes type)
{
    const ModifierManager* props = LevelManager::_instance ? LevelManager::_instance->m_modifierManager.Get() : nullptr;
    const ModifierController* prop = props ? props->GetModifier(type) : nullptr;
    // A prop that is loaded but hidden counts as not in the ring.
    return prop && prop->IsActive() ? &prop->Object() : nullptr;
}

void ModifierManager::DisableAllModifiers()
{
    for (const Ref<ModifierController>& prop : m_modifiers) {
        if (!prop) continue;
        prop->DisableModifier();
        if (BreaksRing(prop->Name())) SetRingVisible(true);
    }
}

void ModifierManager::Step(float seconds)
{
    // The clip and the countdown of a hidden prop stand still.
    for (const Ref<ModifierController>& prop : m_modifiers)
        if (prop && prop->IsActive()) prop->Step(seconds);
}

void ModifierManager::Describe(Fields& f) { SKIPPED(f, m_modifiers); }
