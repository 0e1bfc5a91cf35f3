/*
 * Holds a draw group's depth, alpha and clip, and answers what the clip shows. Changes of depth,
 * clipping or base clip mark the draw list's order as stale, so its next update collects all
 * layers anew. Alpha and clip offset don't need this, since the draw list compares them with the
 * last values whenever it draws.
 */
#include "engine/ui/drawing/DrawGroup.h"

#include "engine/base/Fields.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/drawing/DrawList.h"
#include "engine/ui/widgets/Widget.h"

#include <algorithm>

void DrawGroup::Describe(Fields& f)
{
    f("depth", m_depth);
    f("alpha", m_alpha);
    f("isClipping", m_isClipping);
    f("baseClip", m_baseClip);
    f("clipOffset", m_clipOffset);
    f("clipSoftness", m_clipSoftness);
    SKIPPED(f, clipMoved);
}

void DrawGroup::OnActivated() { DrawList::MarkOrderChanged(); }
void DrawGroup::OnDeactivated() { DrawList::MarkOrderChanged(); }

void DrawGroup::SetDepth(int depth)
{
    if (depth == m_depth) return;
    m_depth = depth;
    DrawList::MarkOrderChanged();
}

void DrawGroup::SetAlpha(float alpha) { m_alpha = std::clamp(alpha, 0.0f, 1.0f); }

float DrawGroup::FinalAlpha() const { return m_alpha * Widget::AlphaUnder(Object().Parent()); }

void DrawGroup::SetClipping(bool isClipping)
{
    if (isClipping == m_isClipping) return;
    m_isClipping = isClipping;
    MarkChanged();
}

void DrawGroup::SetBaseClip(Vec4 centerAndSize)
{
    if (centerAndSize == m_baseClip) return;
    m_baseClip = centerAndSize;
    MarkChanged();
}

void DrawGroup::SetClipOffset(Vec2 offset)
{
    if (offset == m_clipOffset) return;
    m_clipOffset = offset;
    // Raised after the offset is stored, so that listeners already get the new rectangle from
    // ClipBounds.
    clipMoved.Raise(*this);
}

Vec4 DrawGroup::ClipBounds() const
{
    // A size of 300 by 200 around (0, 0), with an offset of (10, 0), gives -140, -100, 160, 100.
    Vec2 center = Vec2(m_baseClip) + m_clipOffset;
    Vec2 half = Vec2(m_baseClip.z, m_baseClip.w) * 0.5f;
    return {center - half, center + half};
}

std::array<Vec3, 4> DrawGroup::WorldCorners() const
{
    if (!m_isClipping) {
        float x = UiRoot::Width() * 0.5f, y = UiRoot::Height * 0.5f;
        return {Vec3(-x, -y, 0.0f), Vec3(-x, y, 0.0f), Vec3(x, y, 0.0f), Vec3(x, -y, 0.0f)};
    }
    Vec4 bounds = ClipBounds();
    auto corner = [&](float x, float y) { return Object().ToWorld({x, y, 0.0f}); };
    return {corner(bounds.x, bounds.y), corner(bounds.x, bounds.w), corner(bounds.z, bounds.w),
            corner(bounds.z, bounds.y)};
}

bool DrawGroup::Shows(Vec3 worldPoint) const
{
    if (m_isClipping) {
        Vec2 point(Object().ToLocal(worldPoint));
        Vec4 clip = ClipBounds();
        if (point.x < clip.x || point.y < clip.y || point.x > clip.z || point.y > clip.w) return false;
    }
    // The search starts at the parent, so the group can't find itself and recurse forever. A group
    // that doesn't clip just passes the question outwards.
    const SceneObject* parent = Object().Parent();
    const DrawGroup* around = parent ? parent->GetInParents<DrawGroup>() : nullptr;
    return !around || around->Shows(worldPoint);
}

void DrawGroup::MarkChanged() { DrawList::MarkOrderChanged(); }
