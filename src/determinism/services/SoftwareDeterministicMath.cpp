// Every operation here is rounded to single precision on its own, in the order written.
#include "determinism/services/SoftwareDeterministicMath.h"

#include <cfloat>
#include <cmath>
#include <limits>

// Extra precision in intermediate results would change the last bits from one processor to
// another.
static_assert(FLT_EVAL_METHOD == 0, "floats must not be computed with more precision than they have");

namespace {

constexpr float FourOverPi = 1.2732395f;
constexpr float Dp1 = 0.78515625f; // a quarter of pi in three parts, for exact differences
constexpr float Dp2 = 2.4187565e-4f;
constexpr float Dp3 = 3.774895e-8f;
constexpr float PiOver2 = 1.5707964f;
constexpr float largestReduced = 8192.0f;

/// An angle as a distance of at most an eighth of a turn from the nearest quarter turn.
struct Reduced
{
    float distance;
    bool isHalfTurned;    // true if half a turn was subtracted from the angle
    bool isQuarterTurned; // true if a quarter turn was subtracted from the angle, so that sine and cosine change places
};

// Expects an angle from 0 to largestReduced. For 1.0, the product 1.27 gives 1 eighth, which is
// raised to 2; the distance is 1.0 - 1.5708 = -0.5708, with a quarter turn subtracted.
Reduced Reduce(float angle)
{
    int eighths = ToInt(angle * FourOverPi);
    // An odd count is raised to the next even one, since only whole quarter turns can be undone by
    // exchanging sine and cosine or changing the sign.
    eighths += eighths & 1;
    auto y = static_cast<float>(eighths);
    // The largest part must go first. Dp1 has 8 significant bits and y at most 14, so their
    // product fits a float exactly; the two small parts then restore the digits that Dp1 lacks.
    float distance = ((angle + y * -Dp1) + y * -Dp2) + y * -Dp3;
    // Of the count of eighths, bit 2 is a quarter turn and bit 4 half a turn; higher bits are
    // whole turns, which change nothing.
    return {distance, (eighths & 4) != 0, (eighths & 2) != 0};
}

// A polynomial that is only accurate for the short distances Reduce returns. Regrouping its terms
// would change the last bits.
float NearCosine(float e)
{
    float z = e * e;
    float t = z * 2.4433157e-5f + -1.3887316e-3f;
    t = z * t + 0.041666646f;
    t = z * (z * t);
    return (t + z * -0.5f) + 1.0f;
}

float NearSine(float e)
{
    float z = e * e;
    float t = z * -1.9515296e-4f + 8.332161e-3f;
    t = z * t + -0.16666655f;
    t = e * (z * t);
    return e + t;
}

float Dot(Quat a, Quat b) { return ((a.x * b.x + a.y * b.y) + a.z * b.z) + a.w * b.w; }

constexpr float notANumber = std::numeric_limits<float>::quiet_NaN();

}

float SoftwareDeterministicMath::Sin(float radians) const
{
    float angle = std::fabs(radians);
    // For larger angles the reduction is no longer exact, so the platform's function is used.
    if (angle > largestReduced) return std::sin(radians);
    Reduced reduced = Reduce(angle);
    float value = reduced.isQuarterTurned ? NearCosine(reduced.distance) : NearSine(reduced.distance);
    // Sine changes its sign with the angle and again with half a turn, so both together cancel.
    // For -4.0, the distance is -0.712 with both flags set, and the result is +0.757.
    return (radians < 0.0f) != reduced.isHalfTurned ? -value : value;
}

float SoftwareDeterministicMath::Cos(float radians) const
{
    float angle = std::fabs(radians);
    if (angle > largestReduced) return std::cos(radians);
    Reduced reduced = Reduce(angle);
    float value = reduced.isQuarterTurned ? NearSine(reduced.distance) : NearCosine(reduced.distance);
    // The sign of the angle doesn't matter to a cosine. A quarter turn makes it -sine and half a
    // turn negates it, so exactly one of the two gives a minus.
    return reduced.isHalfTurned != reduced.isQuarterTurned ? -value : value;
}

float SoftwareDeterministicMath::Asin(float x)
{
    float a = std::fabs(x);
    if (a > 1.0f) return notANumber;
    bool isLarge = a > 0.5f;
    // Above 0.5 it uses asin(a) = pi/2 - 2 * asin(sqrt((1 - a) / 2)), which keeps w at 0.5 or
    // less, where the polynomial holds. For 0.8, z is 0.1, w is 0.316 and the result 0.927.
    float z = isLarge ? (1.0f - a) * 0.5f : a * a;
    float w = isLarge ? std::sqrt(z) : a;
    // For smaller values, the cubic term would be lost in rounding anyway.
    if (!(w < 1e-4f)) {
        float p = z * 0.0421632f + 0.024181312f;
        p = z * p + 0.045470025f;
        p = z * p + 0.074953005f;
        p = z * p + 0.16666752f;
        w = w + w * (z * p);
    }
    float result = isLarge ? PiOver2 - (w + w) : w;
    return x < 0.0f ? -result : result;
}

// Near either end, the half-angle formula avoids subtracting two almost equal numbers, which would
// lose digits. It also passes Asin at most 0.5. For 0.8 the result is 2 * asin(0.316) = 0.6435.
float SoftwareDeterministicMath::Acos(float x)
{
    if (x < -1.0f || x > 1.0f) return notANumber;
    if (x < -0.5f) {
        float half = Asin(std::sqrt((x + 1.0f) * 0.5f));
        return Pi - (half + half);
    }
    if (x > 0.5f) {
        float half = Asin(std::sqrt((1.0f - x) * 0.5f));
        return half + half;
    }
    return PiOver2 - Asin(x);
}

float SoftwareDeterministicMath::PowInt(float x, int n) const
{
    // The smallest integer has no positive counterpart; its power counts as 1.
    int left = n == std::numeric_limits<int>::min() ? 0 : std::abs(n);
    float result = 1.0f;
    // Multiplies in the squares that the bits of the exponent select: for 5, binary 101, x and
    // x^4.
    for (float square = x; left > 0; left >>= 1, square *= square)
        if (left & 1) result *= square;
    return n < 0 ? 1.0f / result : result;
}

float SoftwareDeterministicMath::Pow(float x, float y) const
{
    int whole = ToInt(y);
    // The comparison finds whole exponents: 2.5 differs from its integer and goes to the
    // platform's function, as does 64.
    if (static_cast<float>(whole) == y && -63 <= whole && whole <= 63) return PowInt(x, whole);
    return std::pow(x, y);
}

Quat SoftwareDeterministicMath::AngleAxis(float degrees, Vec3 axis) const
{
    float length = std::sqrt(axis.z * axis.z + (axis.x * axis.x + axis.y * axis.y));
    // So short an axis has no usable direction, so the result is no rotation; this also avoids a
    // division by zero.
    if (length < 1e-8f) return Quat(1.0f, 0.0f, 0.0f, 0.0f);
    float half = (degrees * 0.5f) * 0.017453292f;
    // Dividing by the length here means that the axis needn't have length 1.
    float scale = Sin(half) / length;
    return Quat(Cos(half), axis.x * scale, axis.y * scale, axis.z * scale);
}

Quat SoftwareDeterministicMath::Slerp(Quat a, Quat b, float t) const
{
    if (t <= 0.0f) return a;
    if (t >= 1.0f) return b;
    float cosine = Dot(a, b);
    // A quaternion and its negative are the same rotation; negating one makes the turn take the
    // shorter way.
    if (cosine < 0.0f) {
        b = -b;
        cosine = -cosine;
    }
    float weightA = 1.0f - t, weightB = t;
    // Almost equal rotations keep the linear weights, since the sine to divide by would be close
    // to zero. This also keeps a cosine rounded to above 1 away from Acos, which would return NaN.
    if (!(cosine > 0.9995f)) {
        float angle = Acos(cosine);
        float sine = Sin(angle);
        weightA = Sin((1.0f - t) * angle) / sine;
        weightB = Sin(angle * t) / sine;
    }
    Quat mix(b.w * weightB + a.w * weightA, b.x * weightB + a.x * weightA, b.y * weightB + a.y * weightA,
             b.z * weightB + a.z * weightA);
    // Linear weights make the mix slightly shorter than 1, so it is scaled back.
    float scale = 1.0f / std::sqrt(Dot(mix, mix));
    return Quat(mix.w * scale, mix.x * scale, mix.y * scale, mix.z * scale);
}
