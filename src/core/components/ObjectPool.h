// Keeps copies of templates that were handed back, so that the next one who needs a copy gets one of them.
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

    /// A switched-on copy at the root of the scene. Null when there is no pool.
    static SceneObject* GetObject(const SceneObject& original);
    /// Switches the object off. One that came from elsewhere isn't handed out.
    static void Pool(SceneObject& object);

    void Describe(Fields& f) override;

private:
    struct Record
    {
        Ref<SceneObject> pObject;
        uint32_t original; // its serial: templates may share a name
    };
    SceneObject* Take(const SceneObject& original);
    void PutBack(SceneObject& object);

    std::vector<Record> activeObjects;
    std::vector<Record> passiveObjects;
};
