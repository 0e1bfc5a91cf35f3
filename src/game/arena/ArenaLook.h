// The look of an arena: its hall, and the colours of its lights, ropes and signs, so that each arena is recognised at a
// glance. The pictures are painted by tools/art/arena_looks.py.
#pragma once

#include "core/helpers/eScene.h"
#include "engine/scene/Component.h"

#include <memory>
#include <optional>
#include <vector>

class Material;
class MeshRenderer;

class ArenaLook : public Component
{
public:
    /// Replaces the current look. Some arenas share a look.
    void ApplyLook(eScene arena);

    void Describe(Fields& f) override;

private:
    struct Plain
    {
        Ref<MeshRenderer> part;
        std::vector<std::shared_ptr<Material>> materials;
    };
    void RemoveLook();
    void Paint(const struct ArenaColors& colors);

    std::vector<Plain> m_plain; // the original materials of the arena's model
    std::optional<size_t> m_worn;
};
