/*
 * Keeps the list of active drawables and collects for one camera what they want drawn. Begin
 * readies a view by taking the camera's place and frustum and emptying the last frame's lists;
 * then items and quads are added, and QuadBatches puts the filled batches in order of depth. Quads
 * are gathered by texture, blend mode and depth. Throughout, a batch without vertices counts as
 * free.
 */
#include "engine/render/Drawable.h"

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <cmath>

static std::vector<Drawable*>& Drawables()
{
    // Not deleted, so that drawables that are deactivated while the program ends still find the
    // list.
    static auto* active = new std::vector<Drawable*>;
    return *active;
}

void Drawable::OnActivated() { Drawables().push_back(this); }
void Drawable::OnDeactivated()
{
    // The last drawable in the list takes the place of the removed one, since the order doesn't matter.
    auto self = std::find(Drawables().begin(), Drawables().end(), this);
    if (self == Drawables().end()) return;
    *self = Drawables().back();
    Drawables().pop_back();
}
const std::vector<Drawable*>& Drawable::All() { return Drawables(); }

Frustum::Frustum(const Mat4& viewProjection)
{
    // A point is inside if each of its clip coordinates lies between -w and w. As w comes from the
    // last row and x from the first, x >= -w turns into a dot product with rows[3] + rows[0], and
    // x <= w into one with rows[3] - rows[0].
    Mat4 rows = glm::transpose(viewProjection);
    for (int axis = 0; axis < 3; ++axis)
        for (int side = 0; side < 2; ++side) {
            Vec4 plane = side == 0 ? rows[3] + rows[axis] : rows[3] - rows[axis];
            // With a normal of length 1, the dot product in Sees is a distance that can be
            // compared with a radius.
            m_planes[static_cast<size_t>(axis * 2 + side)] = plane / glm::length(Vec3(plane));
        }
}

bool Frustum::Sees(Vec3 center, float radius) const
{
    // Only a sphere that lies wholly behind one plane is rejected. One near a corner may pass
    // although it is outside, which costs a draw but loses nothing.
    return std::all_of(m_planes.begin(), m_planes.end(),
                       [&](const Vec4& plane) { return glm::dot(plane, Vec4(center, 1.0f)) > -radius; });
}

void SceneView::Begin(const Camera& seenBy)
{
    camera = &seenBy;
    frustum = Frustum(seenBy.Projection() * seenBy.View());
    eye = seenBy.Object().Position();
    Quat turn = seenBy.Object().Rotation();
    right = turn * Vec3(1.0f, 0.0f, 0.0f);
    up = turn * Vec3(0.0f, 1.0f, 0.0f);
    items.clear();
    // Clearing keeps the vertices' memory, while the reset lets go of textures that nobody else
    // may need any more.
    for (auto& batch : m_quads) {
        batch->vertices.clear();
        batch->texture.reset();
    }
    m_used.clear();
}

std::vector<CanvasVertex>& SceneView::Quads(const std::shared_ptr<Texture>& texture, CanvasBlend blend)
{
    // The caller must add vertices before it asks for another batch, since one that is still empty
    // would be handed out again. The reference outlasts growth of m_quads, which holds only
    // pointers to the batches.
    for (auto& batch : m_quads)
        if (!batch->vertices.empty() && batch->texture == texture && batch->blend == blend && batch->depth == depth)
            return batch->vertices;
    auto free = std::find_if(m_quads.begin(), m_quads.end(), [](auto& batch) { return batch->vertices.empty(); });
    if (free == m_quads.end()) free = m_quads.insert(free, std::make_unique<CanvasBatch>());
    (*free)->texture = texture;
    (*free)->blend = blend;
    (*free)->depth = depth;
    return (*free)->vertices;
}

void SceneView::AddBillboard(std::vector<CanvasVertex>& quads, Vec3 center, Vec2 size, float turn, uint32_t rgba) const
{
    float cosine = std::cos(turn), sine = std::sin(turn);
    // Half the width and half the height, turned by the angle in radians within the plane that
    // faces the camera.
    Vec3 x = (right * cosine + up * sine) * (size.x * 0.5f), y = (up * cosine - right * sine) * (size.y * 0.5f);
    quads.push_back({center - x - y, Vec2(0.0f, 1.0f), rgba});
    quads.push_back({center + x - y, Vec2(1.0f, 1.0f), rgba});
    quads.push_back({center + x + y, Vec2(1.0f, 0.0f), rgba});
    quads.push_back({center - x + y, Vec2(0.0f, 0.0f), rgba});
}

const std::vector<const CanvasBatch*>& SceneView::QuadBatches()
{
    m_used.clear();
    // Batches of equal depth keep their order in m_quads: depths 2, 0, 2 become 0, 2, 2, with the
    // first 2 still ahead of the second.
    for (auto& batch : m_quads)
        if (!batch->vertices.empty())
            m_used.insert(std::ranges::upper_bound(m_used, batch->depth, {}, &CanvasBatch::depth), batch.get());
    return m_used;
}
