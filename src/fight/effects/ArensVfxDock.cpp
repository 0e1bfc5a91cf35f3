#include "fight/effects/ArensVfxDock.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"

std::vector<Ref<SceneObject>> ArensVfxDock::GetDockTransforms(eVFXArenaDocks dock) const
{
    const auto found = std::ranges::find(m_dockList, dock, &ArenaVfxDockObject::m_vfxDock);
    return found == m_dockList.end() ? std::vector<Ref<SceneObject>>() : found->m_dockObjects;
}

void ArenaVfxDockObject::Describe(Fields& f) { MEMBERS(f, m_vfxDock, m_dockObjects); }

void ArensVfxDock::Describe(Fields& f) { MEMBERS(f, m_dockList); }
