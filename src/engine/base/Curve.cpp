/*
 * Evaluates a curve as cubic Hermite pieces, with each tangent taken from the points on both
 * sides.
 */
#include "engine/base/Curve.h"

#include "engine/base/Fields.h"

#include <algorithm>

void CurvePoint::Describe(Fields& f) { MEMBERS(f, time, value); }

void Curve::Describe(Fields& f) { f("points", points); }

static float Slope(const CurvePoint& from, const CurvePoint& to)
{
    float seconds = to.time - from.time;
    return seconds > 0.0f ? (to.value - from.value) / seconds : 0.0f;
}

float Curve::At(float time) const
{
    if (points.empty()) return 0.0f;
    if (time <= points.front().time) return points.front().value;
    if (time >= points.back().time) return points.back().value;
    // Here `time` lies strictly between the first and last point, so the search ends in range and
    // `span` is above zero.
    size_t next = 1;
    while (points[next].time <= time) ++next;
    const CurvePoint& a = points[next - 1];
    const CurvePoint& b = points[next];
    const CurvePoint& before = points[next > 1 ? next - 2 : next - 1];
    const CurvePoint& after = points[std::min(next + 1, points.size() - 1)];

    float span = b.time - a.time, t = (time - a.time) / span;
    // Slopes are per second, but t runs from 0 to 1. For "0,0 0.3,1.2 1,1", the first piece starts
    // with 4 * 0.3 = 1.2.
    float start = Slope(before, b) * span, end = Slope(a, after) * span;
    float t2 = t * t, t3 = t2 * t;
    return (2.0f * t3 - 3.0f * t2 + 1.0f) * a.value + (t3 - 2.0f * t2 + t) * start + (3.0f * t2 - 2.0f * t3) * b.value +
           (t3 - t2) * end;
}
