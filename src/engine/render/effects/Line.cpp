#include "engine/render/effects/Line.h"

#include "engine/base/Fields.h"
#include "engine/render/Texture.h"

#include <algorithm>

void Line::Describe(Fields& f) { MEMBERS(f, points, texture, startWidth, endWidth, startColor, endColor, isAdditive); }

void Line::AddTo(SceneView& view)
{
    if (points.size() < 2) return;
    std::vector<CanvasVertex>& quads = view.Quads(texture, isAdditive ? CanvasBlend::Additive : CanvasBlend::Normal);
    const size_t last = points.size() - 1;
    const float strength = Strength();
    CanvasVertex previous[2] = {};
    for (size_t i = 0; i <= last; ++i) {
        float part = static_cast<float>(i) / static_cast<float>(last);
        Vec3 along = points[std::min(i + 1, last)] - points[i > 0 ? i - 1 : 0];
        Vec3 side = glm::cross(along, view.eye - points[i]);
        float length = glm::length(side);
        if (length > 1e-9f) side *= glm::mix(startWidth, endWidth, part) * strength * 0.5f / length;
        const Color color = Color::Blend(startColor, endColor, part);
        const uint32_t rgba = color.WithAlpha(color.a * strength).Packed();
        CanvasVertex here[2] = {{points[i] - side, Vec2(part, 0.0f), rgba}, {points[i] + side, Vec2(part, 1.0f), rgba}};
        if (i > 0)
            for (const CanvasVertex& corner : {previous[0], here[0], here[1], previous[1]}) quads.push_back(corner);
        std::copy(std::begin(here), std::end(here), previous);
    }
}
