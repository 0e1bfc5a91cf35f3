/*
 * Converts colours between float channels, hex text and packed bytes, and mixes them. Going to
 * bytes, channels are clamped to 0 to 1.
 */
#include "engine/base/Color.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <cstdio>

std::optional<Color> Color::Parse(std::string_view hex)
{
    if (hex.size() != 6 && hex.size() != 8) return std::nullopt;
    uint32_t bits = 0;
    auto [end, error] = std::from_chars(hex.data(), hex.data() + hex.size(), bits, 16);
    // Parsing stops at the first character that isn't a hex digit, so "12345G" is caught by `end`.
    if (error != std::errc() || end != hex.data() + hex.size()) return std::nullopt;
    // Six digits get full alpha: "336699" becomes 0x336699FF, which puts red at bit 24 for both
    // lengths.
    if (hex.size() == 6) bits = bits << 8 | 0xFF;
    auto channel = [&](int shift) { return static_cast<float>(bits >> shift & 0xFF) / 255.0f; };
    return Color{channel(24), channel(16), channel(8), channel(0)};
}

Color Color::Blend(Color from, Color to, float weight)
{
    auto mix = [&](float a, float b) { return a + (b - a) * weight; };
    return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

std::string Color::ToHex() const
{
    auto byte = [](float channel) { return static_cast<int>(std::lround(std::clamp(channel, 0.0f, 1.0f) * 255.0f)); };
    char text[9];
    std::snprintf(text, sizeof text, "%02X%02X%02X%02X", byte(r), byte(g), byte(b), byte(a));
    return std::string(text, a >= 1.0f ? 6 : 8);
}

uint32_t Color::Packed() const
{
    // The cast cuts off fractions, so adding 0.5 rounds: 0.5 gives 128.
    auto byte = [](float channel) { return static_cast<uint32_t>(std::clamp(channel, 0.0f, 1.0f) * 255.0f + 0.5f); };
    return byte(r) | byte(g) << 8 | byte(b) << 16 | byte(a) << 24;
}
