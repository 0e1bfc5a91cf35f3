#include "engine/render/models/Flex.h"

#include <cmath>

/// The three numbers in this one, from -1 to 1.
static Vec3 Unpacked(uint32_t number)
{
    const auto part = [number](int bits) {
        return static_cast<float>(static_cast<int32_t>(number << (22 - bits)) >> 22) / Flex::largest;
    };
    return {part(0), part(10), part(20)};
}

void Flex::Apply(std::span<const Vec4> amounts, Vec3& place, Vec3& normal) const
{
    if (numbers == decltype(numbers){}) return; // as most vertices
    const size_t first = (numbers[0] >> 30) * changes;
    for (size_t i = 0; i < changes; ++i) {
        const float amount = amounts[(first + i) / 4][static_cast<int>(i % 4)];
        place += Unpacked(numbers[i * 2]) * (amount * reach);
        normal += Unpacked(numbers[i * 2 + 1]) * (amount * turn);
    }
}

float FlexLimb::AmountOf(size_t change, Quat turn) const
{
    constexpr float width = 0.62f; // how far around its direction a change is still brought out
    const Vec3 apart = turn * along - towards[change];
    return std::exp(-glm::dot(apart, apart) / (2.0f * width * width));
}
