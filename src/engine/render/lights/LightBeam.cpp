#include "engine/render/lights/LightBeam.h"

#include "engine/base/Fields.h"
#include "engine/render/Texture.h"
#include "engine/render/effects/GlowPicture.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

#include <cmath>
#include <numbers>

void LightBeam::Describe(Fields& f)
{
    MEMBERS(f, length, startWidth, endWidth, sway, color);
    SKIPPED(f, m_glow);
}

void LightBeam::AddTo(SceneView& view)
{
    // number of pieces into which the beam is cut along its length: as it gets wider, its picture would be distorted in
    // a single long piece
    constexpr int pieces = 6;
    if (!m_glow) m_glow = GlowPicture();
    const float scale = Object().WorldScale().x;
    Vec3 start = Object().Position(), along = Object().Forward() * scale;
    if (sway > 0.0f) {
        constexpr double seconds = 9.0;                             // from one side to the other and back
        const double turns = Time::Now() / seconds + start.x * 0.3; // neighbours swing at different moments
        along = glm::angleAxis(Radians(sway) * static_cast<float>(std::sin(turns * 2.0 * std::numbers::pi)),
                               Vec3(0.0f, 0.0f, 1.0f)) *
                along;
    }
    Vec3 side = glm::cross(along, view.eye - start);
    if (glm::dot(side, side) < 1e-6f) return; // the beam is seen along its axis, where it has no side to show
    side = glm::normalize(side) * (0.5f * scale);

    std::vector<CanvasVertex>& quads = view.Quads(m_glow, CanvasBlend::Additive);
    auto edge = [&](int piece, float sign) {
        float part = static_cast<float>(piece) / pieces;
        Vec3 place = start + along * (length * part) + side * (sign * glm::mix(startWidth, endWidth, part));
        // A beam gets fainter as it gets wider, since the same light spreads over more air.
        float thinning = startWidth / glm::mix(startWidth, endWidth, part);
        Color here = color.WithAlpha(color.a * (0.35f + 0.65f * thinning));
        return CanvasVertex{place, Vec2(0.5f + 0.5f * sign, 0.5f + 0.5f * part), here.Packed()};
    };
    for (int piece = 0; piece < pieces; ++piece)
        for (const CanvasVertex& corner :
             {edge(piece, -1.0f), edge(piece, 1.0f), edge(piece + 1, 1.0f), edge(piece + 1, -1.0f)})
            quads.push_back(corner);
}
