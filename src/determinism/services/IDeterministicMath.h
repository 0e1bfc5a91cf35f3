// The mathematical functions of a fight that processors may compute differently.
#pragma once

#include "engine/base/Math.h"

class IDeterministicMath
{
public:
    virtual ~IDeterministicMath() = default;

    virtual float Pow(float x, float y) const = 0; // At rest: a rule of the fight that needs powers
    virtual float PowInt(float x, int n) const = 0;
    virtual float Sin(float radians) const = 0;
    virtual float Cos(float radians) const = 0;
    virtual Quat AngleAxis(float degrees, Vec3 axis) const = 0;
    virtual Quat Slerp(Quat a, Quat b, float t) const = 0;
};
