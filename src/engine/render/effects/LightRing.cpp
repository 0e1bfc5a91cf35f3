#include "engine/render/effects/LightRing.h"

#include "engine/base/Fields.h"
#include "engine/render/effects/GlowPicture.h"
#include "engine/scene/Time.h"

#include <cmath>

void LightRing::Describe(Fields& f)
{
    MEMBERS(f, radius, width, seconds, color);
    SKIPPED(f, m_middle, m_strength, m_age);
}

void LightRing::Burst(Vec3 worldPlace, float strength)
{
    constexpr float above = 0.1f; // metres, since the ground may swing where something has landed
    m_middle = worldPlace + Vec3(0.0f, above, 0.0f);
    m_strength = strength;
    m_age = 0.0f;
}

void LightRing::OnFrame()
{
    m_age += Time::Delta();
    if (m_age >= seconds) m_strength = 0.0f;
}

void LightRing::AddTo(SceneView& view)
{
    constexpr int pieces = 40;
    if (m_strength <= 0.0f) return;
    // quick at first, then slower, as a wave that loses its force
    const float left = 1.0f - m_age / seconds, reach = radius * m_strength * (1.0f - left * left);
    const uint32_t shine = color.WithAlpha(color.a * m_strength * left).Packed();
    std::vector<CanvasVertex>& quads = view.Quads(GlowPicture(), CanvasBlend::Additive);
    const auto edge = [&](int piece, float side) {
        const float angle = 2.0f * Pi * static_cast<float>(piece) / pieces;
        const float far = std::max(reach + side * width, 0.0f);
        return CanvasVertex{m_middle + Vec3(std::cos(angle), 0.0f, std::sin(angle)) * far, {0.5f + side, 0.5f}, shine};
    };
    for (int piece = 0; piece < pieces; ++piece)
        for (const CanvasVertex& corner :
             {edge(piece, -0.5f), edge(piece, 0.5f), edge(piece + 1, 0.5f), edge(piece + 1, -0.5f)})
            quads.push_back(corner);
}
