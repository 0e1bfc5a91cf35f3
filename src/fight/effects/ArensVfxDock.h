// The places of an arena where its effects play. Sits on the arena.
#pragma once

#include "engine/scene/Component.h"
#include "fight/kinds/arena/eVFXArenaDocks.h"

#include <vector>

struct ArenaVfxDockObject
{
    eVFXArenaDocks m_vfxDock = eVFXArenaDocks::MAX;
    std::vector<Ref<SceneObject>> m_dockObjects;

    void Describe(Fields& f);
};

class ArensVfxDock : public Component
{
public:
    std::vector<ArenaVfxDockObject> m_dockList;

    /// Returns the arena's places of this kind; empty if it has none.
    std::vector<Ref<SceneObject>> GetDockTransforms(eVFXArenaDocks dock) const;

    void Describe(Fields& f) override;
};
