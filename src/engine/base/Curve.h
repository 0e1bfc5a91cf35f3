// A value over time through given points, smooth between them. Layouts write it as "0,0 0.3,1.2 1,1".
#pragma once

#include <vector>

class Fields;

struct CurvePoint
{
    float time = 0.0f;
    float value = 0.0f;
    void Describe(Fields& f);
};

struct Curve
{
    std::vector<CurvePoint> points; // in order of time

    void Describe(Fields& f);
    bool IsEmpty() const { return points.empty(); }
    /// The value at `time`. Before the first point, it is that point's value; after the last one, the last one's.
    float At(float time) const;
};
