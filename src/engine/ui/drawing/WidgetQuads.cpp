/*
 * Gathers a widget's quads as vertices, four for each, and splits them into runs wherever the
 * texture, blend or effect changes. Use opens a run, and Add extends the last one by moving its
 * end.
 */
#include "engine/ui/drawing/WidgetQuads.h"

#include "engine/render/Texture.h"

void WidgetQuads::Clear()
{
    // The vectors keep their memory for the next filling. m_bounds needs no reset, since the first
    // quad starts it anew.
    m_vertices.clear();
    m_runs.clear();
    m_isOnPixels = false;
}

void WidgetQuads::Use(const std::shared_ptr<Texture>& texture, CanvasBlend blend, CanvasEffect effect)
{
    if (!m_runs.empty()) {
        const Run& last = m_runs.back();
        if (last.texture == texture && last.blend == blend && last.effect == effect) return;
    }
    m_runs.push_back({texture, blend, effect, m_vertices.size()});
}

void WidgetQuads::Add(Vec4 bounds, Vec4 uv, uint32_t bottomColor, uint32_t topColor)
{
    Add({{bounds.x, bounds.y}, {bounds.z, bounds.y}, {bounds.z, bounds.w}, {bounds.x, bounds.w}},
        {{uv.x, uv.y}, {uv.z, uv.y}, {uv.z, uv.w}, {uv.x, uv.w}}, {bottomColor, bottomColor, topColor, topColor});
}

void WidgetQuads::Add(const Vec2 (&corners)[4], const Vec2 (&uvs)[4], const uint32_t (&colors)[4])
{
    // Add moves the end of the last run, so there must be one, even if Use wasn't called.
    if (m_runs.empty()) Use(nullptr);
    if (m_vertices.empty()) m_bounds = Vec4(corners[0], corners[0]);
    for (int i = 0; i < 4; ++i) {
        m_vertices.push_back({Vec3(corners[i], 0.0f), uvs[i], colors[i]});
        m_bounds = {glm::min(Vec2(m_bounds), corners[i]), glm::max(Vec2(m_bounds.z, m_bounds.w), corners[i])};
    }
    m_runs.back().end = m_vertices.size();
}
