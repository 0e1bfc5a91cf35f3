// What a chat server has told of itself, and what holds until it has.
#pragma once

#include <map>
#include <optional>
#include <string>

namespace Palavrix {

struct ServerInfo
{
    std::string PrefixModes = "ov", PrefixSigns = "@+"; // of members, place for place
    std::string ChannelTypes = "#";
    struct
    {
        std::string ChannelLists = "eIbq";       // each takes a mask
        std::string ChannelUserModes = "vo";     // a member's nick
        std::string ParameterizedSettings = "k"; // always something
        std::string OptionallyParameterizedSettings = "flj";
        std::string Settings;
    } SupportedChannelModes;
    std::string NetworkName;
    std::map<std::string, int> Limits;  // by the server's names for them, such as "NICKLEN"
    std::map<char, int> ModeListLimits; // by the mode
    std::optional<char> SupportsBanExceptions, SupportsInviteExceptions;

    std::optional<char> GetModeForPrefix(char sign) const;
    /// One of the features that it announces: "CHANTYPES=#".
    void Take(const std::string& feature);
};

}
