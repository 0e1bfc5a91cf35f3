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

    // Empty where the name can't travel.
    static std::string Custom(const std::string& textureName);
    static std::string Character(const std::string& textureName, int rarity);
    static std::optional<LocalMpProfileIcon> TryParse(std::string_view token);
    /// Up to 40 letters and digits of English, "_" and "-".
    static bool IsSafeName(std::string_view name);
};
