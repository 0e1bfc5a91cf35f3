#include "backend/chat/irc/ServerInfo.h"

#include "engine/data/Text.h"

#include <algorithm>

namespace Palavrix {

std::optional<char> ServerInfo::GetModeForPrefix(char sign) const
{
    const size_t at = PrefixSigns.find(sign);
    if (at >= PrefixModes.size()) return {};
    return PrefixModes[at];
}

void ServerInfo::Take(const std::string& feature)
{
    const size_t sign = feature.find('=');
    if (sign == std::string::npos) return;
    const std::string key = Text::ToUpper(feature.substr(0, sign)), value = feature.substr(sign + 1);
    const std::vector<std::string> parts = Text::Split(value, ",");
    if (const size_t end = value.find(')'); key == "PREFIX" && value.starts_with('(') && end < value.size()) {
        PrefixModes = value.substr(1, end - 1);
        PrefixSigns = value.substr(end + 1);
    } else if (key == "CHANTYPES") {
        ChannelTypes = value;
    } else if (key == "CHANMODES" && parts.size() >= 4) {
        SupportedChannelModes.ChannelLists = parts[0];
        SupportedChannelModes.ParameterizedSettings = parts[1];
        SupportedChannelModes.OptionallyParameterizedSettings = parts[2];
        SupportedChannelModes.Settings = parts[3];
    } else if (key == "MAXLIST") {
        for (const std::string& part : parts)
            if (const size_t colon = part.find(':'); colon != std::string::npos && colon > 0)
                if (const auto most = Text::ToInt(part.substr(colon + 1))) ModeListLimits[part[colon - 1]] = *most;
    } else if (key == "NETWORK") {
        NetworkName = value;
    } else if ((key == "EXCEPTS" || key == "INVEX") && !value.empty()) {
        (key == "EXCEPTS" ? SupportsBanExceptions : SupportsInviteExceptions) = value[0];
    } else if (const auto number = Text::ToInt(value)) {
        Limits[key] = *number;
    }
}

}
