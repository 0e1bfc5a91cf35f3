/*
 * Moves records between a list of copies in use and a list of free ones. Take reuses a free copy
 * of the same template if there is one, and otherwise makes a new copy; PutBack moves the record
 * back to the free ones.
 */
#include "core/components/ObjectPool.h"

#include "engine/base/Fields.h"

#include <algorithm>

SceneObject* ObjectPool::GetObject(const SceneObject& original)
{
    ObjectPool* pool = sharedInstance();
    return pool ? pool->Take(original) : nullptr;
}

void ObjectPool::Pool(SceneObject& object)
{
    if (ObjectPool* pool = sharedInstance()) pool->PutBack(object);
}

void ObjectPool::Describe(Fields& f) { SKIPPED(f, activeObjects, passiveObjects); }

SceneObject* ObjectPool::Take(const SceneObject& original)
{
    // Removes from both lists the copies that were destroyed with their scene.
    for (auto* records : {&activeObjects, &passiveObjects})
        std::erase_if(*records, [](const Record& record) { return !record.pObject; });
    // The destroyed copies are gone from the list by now, so a match still has a living object.
    auto free = std::find_if(passiveObjects.begin(), passiveObjects.end(),
                             [&](const Record& record) { return record.original == original.Serial(); });
    if (free == passiveObjects.end()) {
        activeObjects.push_back({SceneObject::Copy(original, nullptr, true), original.Serial()});
    } else {
        activeObjects.push_back(*free);
        passiveObjects.erase(free);
    }
    // Both branches have put the record at the end of the list. A reused copy was deactivated by
    // PutBack and must be activated again.
    SceneObject& taken = *activeObjects.back().pObject;
    taken.SetActive(true);
    return &taken;
}

void ObjectPool::PutBack(SceneObject& object)
{
    auto record = std::find_if(activeObjects.begin(), activeObjects.end(),
                               [&](const Record& active) { return active.pObject == &object; });
    // An object without an active record is only deactivated. So a copy that is put back twice
    // isn't listed as free twice, and can't be handed to two users at once.
    if (record != activeObjects.end()) {
        passiveObjects.push_back(*record);
        activeObjects.erase(record);
    }
    object.SetActive(false);
}
