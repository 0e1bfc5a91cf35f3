// What a fighter's model shows: its meshes, its accessories, its weapons, and the effects that moves ask for.
#pragma once

#include "engine/scene/Component.h"

#include <string_view>
#include <vector>

class HitBoxesScript;
class SkinnedMesh;

// At rest: accessories, weapons and effects.
class QuickCharacterController : public Component
{
public:
    std::vector<Ref<SkinnedMesh>> m_renderers;
    bool m_isPlayer = false;

    void SetRenderers();
    void ManageAccessories() {}
    void DisableAllWeapons() {}
    void DisableTauntWeaponsOnAnimEnd() {}

    void Describe(Fields& f) override;
};
