// The visible area of a draw group: an upright rectangle in some object's space.
#pragma once

#include "engine/base/Math.h"

struct ClipArea
{
    bool isOn = false;
    Mat4 worldToClip{1.0f};
    Vec4 bounds{0.0f}; // left, bottom, right, top
    Vec2 softness{0.0f};

    bool operator==(const ClipArea&) const = default;
    /// The area inside both clips, in the inner one's space.
    static ClipArea Intersect(const ClipArea& outer, ClipArea inner);
    /// Whether a rectangle that stands at `place` lies wholly outside the area.
    bool Hides(Vec4 rectangle, const Mat4& place) const;
};

/// The upright rectangle around another one that was moved, scaled or turned.
Vec4 BoundsAfter(const Mat4& change, Vec4 rectangle);
bool Overlap(Vec4 a, Vec4 b);
