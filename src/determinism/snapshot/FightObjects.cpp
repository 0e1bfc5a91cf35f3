#include "determinism/snapshot/FightObjects.h"

#include "engine/scene/SceneObject.h"

#include <algorithm>

static void SetAway(SceneObject& object, bool isAway)
{
    object.SetAway(isAway);
    for (const auto& component : object.Components()) component->SetAway(isAway);
    for (int i = 0; i < object.ChildCount(); ++i) SetAway(object.Child(i), isAway);
}

void FightObjects::Add(SceneObject& object)
{
    if (s_keptStates == 0) Forget();
    s_all.push_back({AnyRef(&object)});
}

void FightObjects::Remove(SceneObject& object)
{
    for (Entry& entry : s_all)
        if (s_keptStates > 0 && entry.object.Target() == &object) return PutAway(entry);
    object.DestroyNow();
}

std::vector<SceneObject*> FightObjects::Present()
{
    std::vector<SceneObject*> present;
    for (const Entry& entry : s_all)
        if (Tracked* object = entry.object.Target()) present.push_back(static_cast<SceneObject*>(object));
    return present;
}

void FightObjects::PutAway(Entry& entry)
{
    auto* object = static_cast<SceneObject*>(entry.object.Target());
    entry.isThere = false;
    if (!object) return;
    object->SetActive(false);
    SetAway(*object, true);
}

/// Null when it was really destroyed.
SceneObject* FightObjects::BringBack(Entry& entry)
{
    auto* object = static_cast<SceneObject*>(entry.object.TargetEvenAway());
    if (object && !entry.isThere) SetAway(*object, false);
    entry.isThere = true;
    return object;
}

/// Nobody can bring back those that are away.
void FightObjects::Forget()
{
    std::erase_if(s_all, [](Entry& entry) {
        if (entry.isThere) return !entry.object;
        if (SceneObject* object = BringBack(entry)) object->Destroy();
        return true;
    });
}

void FightObjects::State::Save()
{
    Clear();
    m_isKept = true;
    ++s_keptStates;
    for (const Entry& entry : s_all) {
        Object& state = m_objects.emplace_back();
        auto* object = static_cast<SceneObject*>(entry.object.Target());
        if (object) state = {true, object->IsSetActive(), ScenePlace(*object)};
    }
}

void FightObjects::State::Restore() const
{
    for (size_t i = 0; i < s_all.size(); ++i) {
        // Those that were made later are away: the fight will make others in their place.
        if (i >= m_objects.size() || !m_objects[i].isThere) {
            PutAway(s_all[i]);
        } else if (SceneObject* object = BringBack(s_all[i])) {
            m_objects[i].place.Restore(*object);
            object->SetActive(m_objects[i].isSetActive);
        }
    }
}

void FightObjects::State::Clear()
{
    m_objects.clear();
    if (std::exchange(m_isKept, false) && --s_keptStates == 0) Forget();
}
