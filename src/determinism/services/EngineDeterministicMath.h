// The mathematics of an ordinary fight. The last bits of the results may differ from device to device.
#pragma once

#include "determinism/services/IDeterministicMath.h"

class EngineDeterministicMath final : public IDeterministicMath
{
public:
    float Pow(float x, float y) const override;
    float PowInt(float x, int n) const override;
    float Sin(float radians) const override;
    float Cos(float radians) const override;
    Quat AngleAxis(float degrees, Vec3 axis) const override;
    Quat Slerp(Quat a, Quat b, float t) const override;
};
