// A player's picture in a word that may travel: "p:Lion" is a picture of its own, "c:Kravix:3" a character with his
// rarity.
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
