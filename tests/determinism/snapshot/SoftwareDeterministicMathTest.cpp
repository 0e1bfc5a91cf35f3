/*
 * Checks sine, cosine, powers and rotations computed in software, partly bit for bit and partly
 * against the standard library within a small tolerance. A second class condenses math results
 * into a fingerprint, which must be repeatable. Exact comparisons are used where the result itself
 * is fixed, such as the ends of a Slerp.
 */
#include "determinism/services/SoftwareDeterministicMath.h"
#include "determinism/services/MathFingerprint.h"

#include <bit>
#include <cmath>
#include <gtest/gtest.h>
#include <limits>

using Soft = SoftwareDeterministicMath;
// Comparing bits tells 0 from -0 and lets a NaN equal itself, which comparing floats doesn't.
static uint32_t Bits(float value) { return std::bit_cast<uint32_t>(value); }

TEST(SoftwareDeterministicMath, GivesTheSameBitsEverywhere)
{
    Soft math;
    // Most expected bits are written out. Those of the last row come from std::sin, at the first
    // float above 8192.
    const std::pair<float, uint32_t> results[] = {
        {math.Sin(0.0f), 0},
        {math.Cos(0.0f), 0x3F800000},
        {math.Sin(1.0f), 0x3F576AA4},
        {math.Cos(1.0f), 0x3F0A5140},
        {math.Sin(0.5f), 0x3EF57744},
        {Soft::Asin(0.5f), 0x3F060A92},
        {Soft::Asin(1.0f), 0x3FC90FDB},
        {Soft::Acos(1.0f), 0},
        {Soft::Asin(1.5f), 0x7FC00000},
        {Soft::Acos(-1.5f), 0x7FC00000},
        {math.Sin(8192.001f), Bits(std::sin(8192.001f))},
    };
    for (const auto& [result, bits] : results) EXPECT_EQ(Bits(result), bits) << result;
}

TEST(SoftwareDeterministicMath, IsCloseToTheTruthAllAround)
{
    Soft math;
    // Covers about six full turns, so angles outside the first turn are tested as well.
    for (float angle = -20.0f; angle < 20.0f; angle += 0.037f) {
        EXPECT_NEAR(math.Sin(angle), std::sin(angle), 2e-7f) << angle;
        EXPECT_NEAR(math.Cos(angle), std::cos(angle), 2e-7f) << angle;
        // Exact, not just close: changing the sign of the angle changes only the sign of the sine.
        EXPECT_EQ(math.Sin(-angle), -math.Sin(angle));
    }
    for (float x = -1.0f; x <= 1.0f; x += 0.01f) EXPECT_NEAR(Soft::Acos(x), std::acos(x), 5e-7f) << x;
    EXPECT_TRUE(std::isnan(math.Sin(std::numeric_limits<float>::quiet_NaN())));
}

TEST(SoftwareDeterministicMath, Powers)
{
    Soft math;
    constexpr float nan = std::numeric_limits<float>::quiet_NaN(), infinity = std::numeric_limits<float>::infinity();
    EXPECT_EQ(math.Pow(2.0f, 10.0f), 1024.0f);
    EXPECT_EQ(math.Pow(2.0f, -2.0f), 0.25f);
    EXPECT_EQ(math.Pow(2.0f, 0.5f), std::pow(2.0f, 0.5f));
    EXPECT_EQ(math.Pow(2.0f, 64.0f), 0x1p64f);
    EXPECT_EQ(math.Pow(0.5f, infinity), 0.0f);
    // As with std::pow, an exponent of 0 gives 1 even for NaN.
    EXPECT_EQ(math.Pow(nan, 0.0f), 1.0f);
    EXPECT_EQ(math.PowInt(2.0f, -3), 0.125f);
    EXPECT_EQ(math.PowInt(3.0f, std::numeric_limits<int>::min()), 1.0f);
}

TEST(SoftwareDeterministicMath, Rotations)
{
    Soft math;
    const Quat identity(1.0f, 0.0f, 0.0f, 0.0f);
    // An axis of zero length has no direction, so the result is no rotation instead of a division
    // by zero.
    EXPECT_EQ(math.AngleAxis(90.0f, Vec3(0.0f)), identity);
    Quat halfTurn = math.AngleAxis(180.0f, {0.0f, 2.0f, 0.0f});
    // A quaternion holds half the angle, so 180 degrees appear as the cosine and sine of 90. Quat
    // takes w first.
    EXPECT_EQ(halfTurn, Quat(math.Cos(90.0f * 0.017453292f), 0.0f, math.Sin(90.0f * 0.017453292f), 0.0f));

    Quat right = math.AngleAxis(90.0f, {0.0f, 1.0f, 0.0f}), quarter = math.AngleAxis(22.5f, {0.0f, 1.0f, 0.0f});
    // At 0 and 1 the ends come back exactly, with their sign, though -right and right are the same
    // rotation.
    EXPECT_EQ(math.Slerp(identity, -right, 0.0f), identity);
    EXPECT_EQ(math.Slerp(identity, -right, 1.0f), -right);
    for (Quat end : {right, -right}) { // two forms of the same rotation; both must be reached by the shorter way
        Quat between = math.Slerp(identity, end, 0.25f);
        // A quarter of the way to 90 degrees is 22.5.
        EXPECT_NEAR(between.y, quarter.y, 2e-7f);
        EXPECT_NEAR(between.w, quarter.w, 2e-7f);
    }
    // The first end is slightly too long, but the result must have length 1 again.
    EXPECT_NEAR(glm::length(math.Slerp(right * 1.001f, right, 0.5f)), 1.0f, 2e-7f);
}

TEST(MathFingerprint, IsTheSameTwiceAndReadsAs16Digits)
{
    EXPECT_EQ(MathFingerprint::Compute(), MathFingerprint::Compute());
    // Leading zeros must be kept, or a small value would have fewer digits.
    EXPECT_EQ(MathFingerprint::Hex().size(), 16u);
    EXPECT_EQ(MathFingerprint::Hex().find_first_not_of("0123456789abcdef"), std::string::npos);
}
