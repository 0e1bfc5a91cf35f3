/*
 * Keeps removed fight objects restorable by putting them away instead of destroying them while
 * saved states exist. Add lists an object and its children in `s_all`, and each State raises a
 * count in the entries of the objects present when it is saved. FreeRemoved destroys what is away
 * and no longer counted. To rewind, BringAllBack must run before Restore, which then puts away
 * whatever the state doesn't list.
 */
#include "determinism/snapshot/FightObjects.h"

#include "engine/scene/SceneObject.h"

#include <algorithm>

static SceneObject* TargetOf(const AnyRef& object) { return static_cast<SceneObject*>(object.Target()); }
static SceneObject* TargetEvenAway(const AnyRef& object) { return static_cast<SceneObject*>(object.TargetEvenAway()); }

static void SetAway(SceneObject& object, bool isAway)
{
    object.SetAway(isAway);
    for (const auto& component : object.Components()) component->SetAway(isAway);
    for (int i = 0; i < object.ChildCount(); ++i) SetAway(object.Child(i), isAway);
}

void FightObjects::Add(SceneObject& object)
{
    if (s_keptStates == 0) FreeRemoved();
    // States hold plain pointers to entries. Each entry has its own allocation, so these stay
    // valid when the list grows or other entries are erased.
    s_all.push_back(std::make_unique<Entry>(Entry{AnyRef(&object)}));
    for (int i = 0; i < object.ChildCount(); ++i) Add(object.Child(i));
}

void FightObjects::Remove(SceneObject& object)
{
    const bool isKnown =
        std::ranges::any_of(s_all, [&](const auto& entry) { return entry->object.Target() == &object; });
    // An object that isn't listed is destroyed at once even if states are kept, since none of them
    // could bring it back.
    s_keptStates > 0 && isKnown ? PutAway(object) : object.DestroyNow();
}

std::vector<SceneObject*> FightObjects::Present()
{
    std::vector<SceneObject*> present;
    for (const auto& entry : s_all)
        if (SceneObject* object = TargetOf(entry->object)) present.push_back(object);
    return present;
}

void FightObjects::PutAway(SceneObject& object)
{
    object.SetActive(false);
    SetAway(object, true);
}

/// Frees removed objects that no saved state includes.
void FightObjects::FreeRemoved()
{
    std::vector<SceneObject*> forgotten;
    std::erase_if(s_all, [&](const auto& entry) {
        if (entry->states > 0 || entry->object) return false;
        if (SceneObject* object = TargetEvenAway(entry->object)) forgotten.push_back(object);
        return true;
    });
    for (SceneObject* object : forgotten) SetAway(*object, false);
    // an object may have been destroyed with its parent already; its memory stays valid until the end of the frame
    for (SceneObject* object : forgotten) object->DestroyNow();
}

// --- States

void FightObjects::State::Save()
{
    Clear();
    m_isKept = true;
    ++s_keptStates;
    for (const auto& entry : s_all) {
        SceneObject* object = TargetOf(entry->object);
        if (!object) continue;
        ++entry->states;
        m_objects.push_back({entry.get(), ScenePlace(*object)});
    }
}

void FightObjects::State::Clear()
{
    // Save and the destructor call this too, so the flag keeps a state from being uncounted twice.
    if (!std::exchange(m_isKept, false)) return;
    --s_keptStates;
    for (const Object& known : m_objects) --known.entry->states;
    m_objects.clear();
    FreeRemoved();
}

void FightObjects::State::BringAllBack()
{
    for (const auto& entry : s_all)
        if (SceneObject* object = TargetEvenAway(entry->object); object && !entry->object) SetAway(*object, false);
}

void FightObjects::State::Restore() const
{
    for (const auto& [entry, place] : m_objects)
        if (SceneObject* object = TargetOf(entry->object)) place.Restore(*object);
    auto known = m_objects.begin(); // `m_objects` is in the order of `s_all`, so both are read side by side
    // For example, with A, B and C in `s_all` but only A and C saved, B doesn't match C and is put
    // away, while `known` waits at C for the next entry. Entries that a state includes are never
    // erased, so `known` can't get stuck.
    for (const auto& entry : s_all)
        if (known != m_objects.end() && known->entry == entry.get())
            ++known;
        else if (SceneObject* object = TargetOf(entry->object))
            PutAway(*object);
}
