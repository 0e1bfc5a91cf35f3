// Colours with four float channels, and their text form "RRGGBB" or "RRGGBBAA".
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

struct Color
{
    float r = 1.0f, g = 1.0f, b = 1.0f, a = 1.0f;

    bool operator==(const Color&) const = default;
    Color operator*(Color other) const { return {r * other.r, g * other.g, b * other.b, a * other.a}; }
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

    static std::optional<Color> Parse(std::string_view hex);
    static Color Blend(Color from, Color to, float weight);
    std::string ToHex() const;
    /// One byte per channel, red in the lowest byte, as vertices need it.
    uint32_t Packed() const;
};
