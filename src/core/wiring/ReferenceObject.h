// Refers to an object of the running scene: directly, or by a name that is looked up at the first use.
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
    std::string m_ObjectPath; // with lazyLoad: a name or path in the scene, or that of a template or a packaged table
    bool lazyLoad = false;
    bool fromResource = false;

    void Describe(Fields& f);
    bool isValid() const;
    /// Null if there is no such object, or it was destroyed.
    Tracked* GetEngineObject() const;
    /// The packaged table that it names; null if it names anything else.
    const std::shared_ptr<ModelContainer>& GetTable() const;
    void Reset() { engineObject = nullptr; }
    /// Creates a copy of the scene object or template, with its name. Null if it names neither.
    SceneObject* Instantiate(SceneObject* parent) const;

private:
    mutable Ref<Tracked> engineObject;
    mutable std::string m_foundPath;
    mutable std::shared_ptr<ModelContainer> m_table;
    mutable std::string m_tablePath;
};
