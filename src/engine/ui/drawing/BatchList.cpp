#include "engine/ui/drawing/BatchList.h"

#include "engine/render/Screen.h"
#include "engine/scene/Layers.h"
#include "engine/ui/UiRoot.h"

#include <algorithm>
#include <cmath>

void BatchList::Begin(const ClipArea& clip, int depth)
{
    m_depth = depth;
    m_clip = clip;
    m_count = 0;
}

/// Moves a widget's place to whole pixels, since text is only sharp there.
static Mat4 MovedToPixels(Mat4 place)
{
    bool isUpright = std::abs(place[0][1]) < 1e-5f && std::abs(place[1][0]) < 1e-5f;
    if (!isUpright) return place;
    Vec2 middle = Vec2(Screen::Width(), Screen::Height()) * 0.5f;
    Vec2 pixel = middle + Vec2(place[3]) * UiRoot::PixelsPerUnit();
    place[3] += Vec4((glm::round(pixel) - pixel) / UiRoot::PixelsPerUnit(), 0.0f, 0.0f);
    return place;
}

/// Returns the batch for new quads: an earlier one with the same look, if nothing that was added since touches them.
/// This saves many batches, since plates and captions take turns in the tree.
BatchList::Batch& BatchList::Open(const WidgetQuads::Run& run, int layer, Vec4 bounds)
{
    constexpr size_t reach = 16;
    size_t last = m_count > reach ? m_count - reach : 0;
    for (size_t i = m_count; i > last; --i) {
        Batch& batch = m_batches[i - 1];
        const CanvasBatch& canvas = batch.canvas;
        if (canvas.texture == run.texture && canvas.blend == run.blend && canvas.effect == run.effect &&
            canvas.layer == layer) {
            batch.bounds = {glm::min(Vec2(batch.bounds), Vec2(bounds)),
                            glm::max(Vec2(batch.bounds.z, batch.bounds.w), Vec2(bounds.z, bounds.w))};
            return batch;
        }
        // bounds only tell what overlaps if a camera looks straight at the widgets, which is certain for the UI's own
        // camera alone
        if (layer != Layers::UI || Overlap(batch.bounds, bounds)) break;
    }
    if (m_count == m_batches.size()) m_batches.emplace_back();
    Batch& batch = m_batches[m_count++];
    batch.bounds = bounds;
    CanvasBatch& canvas = batch.canvas;
    canvas.texture = run.texture;
    canvas.vertices.clear();
    canvas.blend = run.blend;
    canvas.effect = run.effect;
    canvas.layer = layer;
    canvas.depth = m_depth;
    canvas.isClipped = m_clip.isOn;
    canvas.worldToClip = m_clip.worldToClip;
    Vec2 low(m_clip.bounds), high(m_clip.bounds.z, m_clip.bounds.w);
    canvas.clip = {(low + high) * 0.5f, (high - low) * 0.5f};
    canvas.clipSoftness = m_clip.softness;
    return batch;
}

void BatchList::Add(const WidgetQuads& quads, float alpha, int layer)
{
    const Mat4& place = quads.Place();
    if (m_clip.Hides(quads.Bounds(), place)) return;
    Vec4 bounds = BoundsAfter(place, quads.Bounds());
    Mat4 toWorld = quads.WantsPixels() ? MovedToPixels(place) : place;
    auto opacity = static_cast<uint32_t>(std::clamp(alpha, 0.0f, 1.0f) * 256.0f);
    size_t next = 0;
    for (const WidgetQuads::Run& run : quads.Runs()) {
        if (run.end == next) continue;
        std::vector<CanvasVertex>& vertices = Open(run, layer, bounds).canvas.vertices;
        for (; next < run.end; ++next) {
            const CanvasVertex& vertex = quads.Vertices()[next];
            uint32_t rgba = (vertex.rgba & 0xFFFFFF) | ((vertex.rgba >> 24) * opacity >> 8) << 24;
            vertices.push_back({Vec3(toWorld * Vec4(vertex.position, 1.0f)), vertex.uv, rgba});
        }
    }
}

void BatchList::Submit() const
{
    for (size_t i = 0; i < m_count; ++i) Canvas::Submit(m_batches[i].canvas);
}
