#include "game/arena/ArenaLook.h"

#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/render/Texture.h"
#include "engine/render/effects/Billboard.h"
#include "engine/render/lights/Atmosphere.h"
#include "engine/render/lights/Light.h"
#include "engine/render/lights/LightBeam.h"
#include "engine/render/models/Material.h"
#include "engine/render/models/Rope.h"
#include "engine/scene/SceneObject.h"
#include "game/arena/ArenaHall.h"

struct ArenaColors
{
    const char* hall;        // name of the model around the ring, in arenas/halls
    const char* pictures;    // folder of the look's pictures, in arenas/looks
    Color ropes, middleRope; // two of the corners have the colour of the middle rope
    Color corners;           // colour of the other two
    Color strips;            // colour of the lights around the stage and in the truss
    Color accent;            // colour of the ribbon around the hall, and of every second beam
    Color left, right;       // light of these two on the hall, on its left and right side
    Color key, fill, back;
    Color above, below, rim, haze; // light from above, from below, and along the edges of figures; colour of the haze
};

namespace {

const ArenaColors looks[] = {
    {.hall = "Arena",
     .pictures = "Home",
     .ropes{0.91f, 0.91f, 0.93f},
     .middleRope{0.77f, 0.13f, 0.17f},
     .corners{0.14f, 0.31f, 0.66f},
     .strips{0.35f, 0.63f, 1.0f},
     .accent{1.0f, 0.58f, 0.16f},
     .left{0.25f, 0.53f, 1.19f},
     .right{1.06f, 0.53f, 0.15f},
     .key{1.0f, 0.95f, 0.86f},
     .fill{0.62f, 0.76f, 1.0f},
     .back{0.80f, 0.90f, 1.0f},
     .above{0.34f, 0.38f, 0.50f},
     .below{0.24f, 0.21f, 0.24f},
     .rim{1.0f, 1.2f, 1.5f},
     .haze{0.055f, 0.075f, 0.15f}},
    {.hall = "Theatre",
     .pictures = "Crimson",
     .ropes{0.95f, 0.93f, 0.88f},
     .middleRope{0.93f, 0.62f, 0.10f},
     .corners{0.49f, 0.07f, 0.16f},
     .strips{1.0f, 0.72f, 0.28f},
     .accent{1.0f, 0.80f, 0.50f},
     .left{1.05f, 0.47f, 0.33f},
     .right{0.95f, 0.62f, 0.40f},
     .key{1.0f, 0.96f, 0.90f},
     .fill{0.75f, 0.78f, 1.0f},
     .back{0.92f, 0.92f, 1.0f},
     .above{0.38f, 0.37f, 0.46f},
     .below{0.25f, 0.20f, 0.23f},
     .rim{1.2f, 1.15f, 1.3f},
     .haze{0.13f, 0.028f, 0.055f}},
    {.hall = "Square",
     .pictures = "Neon",
     .ropes{0.16f, 0.89f, 0.97f},
     .middleRope{0.94f, 0.14f, 0.62f},
     .corners{0.10f, 0.62f, 0.72f},
     .strips{0.86f, 0.16f, 1.0f},
     .accent{0.16f, 0.89f, 0.97f},
     .left{1.00f, 0.15f, 0.94f},
     .right{0.10f, 0.75f, 1.06f},
     .key{1.0f, 0.95f, 0.92f},
     .fill{0.84f, 0.68f, 1.0f},
     .back{0.50f, 0.95f, 1.0f},
     .above{0.46f, 0.40f, 0.60f},
     .below{0.28f, 0.18f, 0.32f},
     .rim{0.9f, 1.2f, 1.6f},
     .haze{0.11f, 0.03f, 0.17f}},
    {.hall = "Stadium",
     .pictures = "Frost",
     .ropes{0.93f, 0.98f, 1.0f},
     .middleRope{0.05f, 0.60f, 0.55f},
     .corners{0.80f, 0.88f, 0.90f},
     .strips{0.42f, 1.0f, 0.92f},
     .accent{1.0f, 0.74f, 0.36f},
     .left{0.30f, 0.82f, 0.98f},
     .right{1.05f, 0.74f, 0.50f},
     .key{1.0f, 0.96f, 0.90f},
     .fill{0.78f, 0.92f, 0.95f},
     .back{0.88f, 0.94f, 0.96f},
     .above{0.36f, 0.40f, 0.46f},
     .below{0.24f, 0.23f, 0.25f},
     .rim{1.05f, 1.2f, 1.25f},
     .haze{0.03f, 0.09f, 0.13f}},
};

/// The number of the arena's look. Arenas that share a scene share the look, too.
size_t LookOf(eScene arena)
{
    // the number of each arena's look, beginning with ARENA_1
    constexpr size_t of[] = {1, 2, 0, 0, 3, 1, 0, 0, 1, 2, 2, 3, 3};
    const auto number = static_cast<size_t>(arena) - static_cast<size_t>(eScene::ARENA_1);
    return number < std::size(of) ? of[number] : 0;
}

void ColorLamp(const SceneObject& arena, const char* lamp, Color color)
{
    const SceneObject* object = arena.FindDeep(lamp);
    if (Light* light = object ? object->Get<Light>() : nullptr) light->color = color;
}

// the search must include inactive objects, since all objects are inactive while their scene is built
constexpr bool withInactive = true;

void ColorRopes(const SceneObject& arena, const ArenaColors& colors)
{
    constexpr float below = 0.7f, above = 1.1f; // metres above the mat; the middle rope hangs between these heights
    for (Rope* rope : arena.GetAllInChildren<Rope>(withInactive))
        for (const std::shared_ptr<Material>& material : rope->materials)
            material->color = rope->start.y > below && rope->start.y < above ? colors.middleRope : colors.ropes;
}

void ColorBeams(const SceneObject& arena, const ArenaColors& colors)
{
    constexpr float air = 0.7f; // how thick it is
    bool isAccent = false;
    for (LightBeam* beam : arena.GetAllInChildren<LightBeam>(withInactive))
        if (beam->Name() == "Beam")
            beam->color = (std::exchange(isAccent, !isAccent) ? colors.accent : colors.strips).WithAlpha(air);
}

}

void ArenaLook::Describe(Fields& f) { SKIPPED(f, m_plain, m_worn); }

void ArenaLook::ApplyLook(eScene arena)
{
    const size_t look = LookOf(arena);
    if (std::exchange(m_worn, look) == look) return;
    const ArenaColors& colors = looks[look];
    RemoveLook();
    ArenaHall::Build(Object(), colors.hall);
    Paint(colors);
    ColorRopes(Object(), colors);
    ColorLamp(Object(), "Light_Key", colors.key);
    ColorLamp(Object(), "Light_Fill", colors.fill);
    ColorLamp(Object(), "Light_Back", colors.back);
    auto& air = Object().GetOrAdd<Atmosphere>();
    air.above = colors.above;
    air.below = colors.below;
    air.rim = colors.rim;
    air.haze = colors.haze;
    air.left = colors.left;
    air.right = colors.right;
    ColorBeams(Object(), colors);
}

void ArenaLook::RemoveLook()
{
    for (Plain& plain : m_plain)
        if (plain.part) plain.part->materials = plain.materials;
    m_plain.clear();
}

/// Repaints copies of the materials. Parts that share a material share its copy, if they get the same colour.
void ArenaLook::Paint(const ArenaColors& colors)
{
    const std::string folder = std::string("arenas/looks/") + colors.pictures;
    const auto mat = Resources::Load<Texture>(folder + "/Mat"), signs = Resources::Load<Texture>(folder + "/Signs");
    std::map<std::pair<std::shared_ptr<Material>, bool>, std::shared_ptr<Material>> copies;
    for (MeshRenderer* part : Object().GetAllInChildren<MeshRenderer>(withInactive)) {
        const bool isAccent = part->Name() == "Ribbon", isStrip = IsOneOf(part->Name(), {"StageLights", "LampsBlue"});
        const std::vector<std::shared_ptr<Material>> plain = part->materials;
        for (std::shared_ptr<Material>& material : part->materials) {
            const bool isMat = material->Name() == "Canvas";
            const bool isSign = IsOneOf(material->Name(), {"Cloth", "Screen", "Lens"});
            const bool isCorner = material->Name() == "Corners", isOther = material->Name() == "OtherCorners";
            if (!isMat && !isSign && !isAccent && !isStrip && !isCorner && !isOther) continue;
            std::shared_ptr<Material>& copy = copies[{material, isAccent}];
            if (!copy) copy = material->Copy();
            if (isMat) copy->texture = mat;
            if (isSign) copy->texture = signs;
            if (isAccent || isStrip) copy->emissive = isAccent ? colors.accent : colors.strips;
            if (isCorner || isOther) copy->color = isCorner ? colors.middleRope : colors.corners;
            material = copy;
        }
        if (part->materials != plain) m_plain.push_back({*part, plain});
    }
}
