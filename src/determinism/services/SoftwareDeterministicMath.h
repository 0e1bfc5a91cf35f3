// Sines, powers and rotations with the same bits on every device.
#pragma once

#include "determinism/services/IDeterministicMath.h"

class SoftwareDeterministicMath : public IDeterministicMath
{
public:
    /// Returns x to the power of y; for whole exponents from -63 to 63, with the same bits on every device.
    float Pow(float x, float y) const override;
    float PowInt(float x, int n) const override;
    /// Returns the sine; up to 8192 radians either way, with the same bits on every device. The same is true of Cos.
    float Sin(float radians) const override;
    float Cos(float radians) const override;
    Quat AngleAxis(float degrees, Vec3 axis) const override;
    Quat Slerp(Quat a, Quat b, float t) const override;

    static float Asin(float x);
    static float Acos(float x);
};
