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
    Ref<Tracked> m_Object; // the object that is referred to: a scene object or a component
    // name or path of the object in the scene, or that of a template or a packaged table; only used with lazyLoad
    std::string m_ObjectPath;
    bool lazyLoad = false;
    bool fromResource = false;

    void Describe(Fields& f);
    bool isValid() const;
    /// Returns the object; null if there is none with that name, or it was destroyed.
    Tracked* GetEngineObject() const;
    /// Returns the packaged table to which this refers; null if it refers to anything else.
    const std::shared_ptr<ModelContainer>& GetTable() const;
    void Reset() { engineObject = nullptr; }
    /// Creates a copy of the scene object or template to which this refers, with the same name. Null if it refers to
    /// anything else.
    SceneObject* Instantiate(SceneObject* parent) const;

private:
    mutable Ref<Tracked> engineObject;
    mutable std::string m_foundPath;
    mutable std::shared_ptr<ModelContainer> m_table;
    mutable std::string m_tablePath;
};
