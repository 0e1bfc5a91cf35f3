/*
 * Resolves a reference in one of three ways: the object that was set directly, a scene object
 * looked up by name with lazyLoad, or a template or table loaded by its path if fromResource is
 * set too. A scene object or table that was found is kept in mutable members next to its path, and
 * a changed path leads to a new search.
 */
#include "core/wiring/ReferenceObject.h"

#include "core/data/ModelContainer.h"
#include "engine/base/Fields.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/Template.h"

void ReferenceObject::Describe(Fields& f)
{
    MEMBERS(f, m_Object, m_ObjectPath, lazyLoad, fromResource);
    SKIPPED(f, engineObject, m_foundPath, m_table, m_tablePath);
}

bool ReferenceObject::isValid() const
{
    if (lazyLoad && fromResource) return Templates::Exists(m_ObjectPath) || GetTable();
    return lazyLoad ? GetEngineObject() != nullptr : m_Object.IsSet();
}

Tracked* ReferenceObject::GetEngineObject() const
{
    if (!lazyLoad) return m_Object.Get();
    if (m_foundPath != m_ObjectPath) engineObject = nullptr;
    // A search that found nothing is repeated at the next call, so an object that appears later is
    // still found.
    if (!engineObject && !fromResource) {
        engineObject = Scenes::FindObject(m_ObjectPath);
        m_foundPath = m_ObjectPath;
    }
    return engineObject.Get();
}

const std::shared_ptr<ModelContainer>& ReferenceObject::GetTable() const
{
    std::string path = lazyLoad && fromResource ? m_ObjectPath : "";
    if (m_tablePath != path) {
        // The path is noted before loading, so even a load that gives null isn't repeated until
        // the path changes.
        m_tablePath = path;
        m_table = path.empty() ? nullptr : Resources::Load<ModelContainer>(path);
    }
    return m_table;
}

SceneObject* ReferenceObject::Instantiate(SceneObject* parent) const
{
    if (lazyLoad && fromResource) {
        SceneObject& place = parent ? *parent : UiRoot::Get().Object();
        return Templates::Make(m_ObjectPath, place, CopyName::Kept).Get();
    }
    auto* original = dynamic_cast<SceneObject*>(GetEngineObject());
    if (!original) return nullptr;
    SceneObject& copy = SceneObject::Copy(*original, parent, true);
    copy.SetActive(true); // the copy is activated, since the original may be inactive in its layout
    return &copy;
}
