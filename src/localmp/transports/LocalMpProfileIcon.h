// A player's picture as a short text that can be sent: "p:Lion" is a profile picture, "c:Kravix:3" is a wrestler with
// the rarity.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

enum class LocalMpProfileIconKind : uint8_t
{
    None,
    Custom,
    Character
};

struct LocalMpProfileIcon
{
    LocalMpProfileIconKind kind = LocalMpProfileIconKind::None;
    std::string textureName;
    int rarity = 0;

    // The text for a profile picture; empty if the picture's name can't be sent.
    static std::string Custom(const std::string& textureName);
    static std::string Character(const std::string& textureName, int rarity);
    static std::optional<LocalMpProfileIcon> TryParse(std::string_view token);
    /// Whether the name only has letters of the English alphabet, digits, "_" and "-", and is at most 40 characters
    /// long.
    static bool IsSafeName(std::string_view name);
};
