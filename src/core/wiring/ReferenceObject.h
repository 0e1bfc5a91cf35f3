// Names an object of the running scene: directly, or by the name under which it is found when first used.
#pragma once

#include "engine/base/Ref.h"

#include <memory>
#include <string>

class Fields;
class ModelContainer;
class SceneObject;

class ReferenceObject
{
public:
    Ref<Tracked> m_Object;    // a scene object or a component
    std::string m_ObjectPath; // with lazyLoad: a name or path in the scene, or that of a template or packaged table
    bool lazyLoad = false;
    bool fromResource = false;

    void Describe(Fields& f);
    bool isValid() const;
    /// Null when there is none, or no more.
    Tracked* GetEngineObject() const;
    /// The packaged table that it names. Null where it names anything else.
    const std::shared_ptr<ModelContainer>& GetTable() const;
    void Reset() { engineObject = nullptr; }
    /// A copy of the scene object or template under its own name. Null when it names none.
    SceneObject* Instantiate(SceneObject* parent) const;

private:
    mutable Ref<Tracked> engineObject;
    mutable std::string m_foundPath;
    mutable std::shared_ptr<ModelContainer> m_table;
    mutable std::string m_tablePath;
};
