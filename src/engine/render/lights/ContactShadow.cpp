#include "engine/render/lights/ContactShadow.h"

#include "engine/base/Fields.h"
#include "engine/render/effects/GlowPicture.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

void ContactShadow::Part::Describe(Fields& f) { MEMBERS(f, object, radius); }
void ContactShadow::Describe(Fields& f) { MEMBERS(f, parts, floorHeight, strength); }

void ContactShadow::AddTo(SceneView& view)
{
    // metres between the floor and the shadow, since both would flicker at the same height
    constexpr float aboveFloor = 0.006f;
    std::vector<CanvasVertex>& quads = view.Quads(GlowPicture(), CanvasBlend::Normal);
    for (const Part& part : parts) {
        if (!part.object) continue;
        // The higher a part hangs above the floor, the weaker is its shadow. From twice its radius on, it casts none.
        Vec3 place = part.object->Position();
        float height = std::max(place.y - floorHeight, 0.0f), left = 1.0f - 0.5f * height / part.radius;
        if (left <= 0.0f) continue;
        uint32_t black = Color{0.0f, 0.0f, 0.0f, strength * left}.Packed();
        float x = place.x, z = place.z, y = floorHeight + aboveFloor, radius = part.radius;
        quads.push_back({Vec3(x - radius, y, z + radius), Vec2(0.0f, 1.0f), black});
        quads.push_back({Vec3(x + radius, y, z + radius), Vec2(1.0f, 1.0f), black});
        quads.push_back({Vec3(x + radius, y, z - radius), Vec2(1.0f, 0.0f), black});
        quads.push_back({Vec3(x - radius, y, z - radius), Vec2(0.0f, 0.0f), black});
    }
}
