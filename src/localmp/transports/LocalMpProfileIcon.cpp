/*
 * Writes and reads the text form of a player's picture. Both directions apply the same limits on
 * name and rarity, so whatever the builders return, unless empty, can be parsed again.
 */
#include "localmp/transports/LocalMpProfileIcon.h"

#include "engine/data/Text.h"

#include <algorithm>

constexpr size_t MaxNameLength = 40;
constexpr int MaxRarity = 99;

bool LocalMpProfileIcon::IsSafeName(std::string_view name)
{
    auto isSafe = [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' || c == '-';
    };
    // A colon isn't allowed, so a name can't be confused with the parts around it.
    return !name.empty() && name.size() <= MaxNameLength && std::ranges::all_of(name, isSafe);
}

std::string LocalMpProfileIcon::Custom(const std::string& textureName)
{
    return IsSafeName(textureName) ? "p:" + textureName : "";
}

std::string LocalMpProfileIcon::Character(const std::string& textureName, int rarity)
{
    if (!IsSafeName(textureName) || rarity < 0 || rarity > MaxRarity) return {};
    return "c:" + textureName + ":" + std::to_string(rarity);
}

std::optional<LocalMpProfileIcon> LocalMpProfileIcon::TryParse(std::string_view token)
{
    LocalMpProfileIcon icon;
    // The minimum keeps substr from throwing when the token is shorter than its prefix.
    std::string_view name = token.substr(std::min<size_t>(2, token.size()));
    if (token.starts_with("p:")) {
        icon.kind = LocalMpProfileIconKind::Custom;
    } else if (token.starts_with("c:")) {
        // For "c:Kravix:3", `name` is "Kravix:3" here; the colon at 6 splits it into "Kravix" and
        // rarity 3.
        size_t end = name.rfind(':');
        std::optional<int> rarity = end == name.npos ? std::nullopt : Text::ToInt(name.substr(end + 1));
        if (!rarity || *rarity < 0 || *rarity > MaxRarity) return std::nullopt;
        icon.kind = LocalMpProfileIconKind::Character;
        icon.rarity = *rarity;
        name = name.substr(0, end);
    }
    // The kind is still None if the token had neither prefix.
    if (icon.kind == LocalMpProfileIconKind::None || !IsSafeName(name)) return std::nullopt;
    icon.textureName = name;
    return icon;
}
