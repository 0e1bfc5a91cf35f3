/*
 * Intersects and tests upright rectangles in one clip's space, to which a matrix first carries
 * whatever stands elsewhere.
 */
#include "engine/ui/drawing/ClipArea.h"

#include <glm/common.hpp>

Vec4 BoundsAfter(const Mat4& change, Vec4 rectangle)
{
    Vec2 low(rectangle), high(rectangle.z, rectangle.w), half = (high - low) * 0.5f;
    Vec2 middle(change * Vec4(low + half, 0.0f, 1.0f));
    // Turned by 90 degrees, half a size of (2, 1) reaches (1, 2).
    Vec2 reach = glm::abs(Vec2(change[0])) * half.x + glm::abs(Vec2(change[1])) * half.y;
    return {middle - reach, middle + reach};
}

bool Overlap(Vec4 a, Vec4 b) { return a.x < b.z && b.x < a.z && a.y < b.w && b.y < a.w; }

ClipArea ClipArea::Intersect(const ClipArea& outer, ClipArea inner)
{
    if (!outer.isOn) return inner;
    if (!inner.isOn) return outer;
    Vec4 bounds = BoundsAfter(inner.worldToClip * glm::inverse(outer.worldToClip), outer.bounds);
    Vec2 low = glm::max(Vec2(bounds), Vec2(inner.bounds));
    Vec2 high = glm::min(Vec2(bounds.z, bounds.w), Vec2(inner.bounds.z, inner.bounds.w));
    // Clips that don't meet give zero size, not a negative one: for 0 to 2 and 5 to 8, high rises
    // from 2 to 5.
    inner.bounds = {low, glm::max(low, high)};
    return inner;
}

bool ClipArea::Hides(Vec4 rectangle, const Mat4& place) const
{
    return isOn && !Overlap(bounds, BoundsAfter(worldToClip * place, rectangle));
}
