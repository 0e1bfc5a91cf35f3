// Keeps copies of templates that are no longer used, and returns them when a copy is needed again.
//
//     SceneObject* dust = ObjectPool::GetObject(*dustTemplate);
//     ObjectPool::Pool(*dust);
#pragma once

#include "core/components/SingletonBehaviour.h"

#include <vector>

class ObjectPool : public SingletonBehaviour<ObjectPool>
{
public:
    static constexpr const char* ClassTag = "Component/ObjectPool";

    /// Returns an active copy of the template, at the root of the scene. Null if there is no pool.
    static SceneObject* GetObject(const SceneObject& original);
    /// Deactivates the object and keeps it for the next use. An object that didn't come from GetObject isn't returned
    /// again.
    static void Pool(SceneObject& object);

    void Describe(Fields& f) override;

private:
    struct Record
    {
        Ref<SceneObject> pObject;
        // number of the template from which the copy was made; a name isn't enough, since templates may share one
        uint32_t original;
    };
    SceneObject* Take(const SceneObject& original);
    void PutBack(SceneObject& object);

    std::vector<Record> activeObjects;
    std::vector<Record> passiveObjects;
};
