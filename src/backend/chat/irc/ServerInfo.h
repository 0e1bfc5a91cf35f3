// The features that a chat server has announced, with defaults for all others.
#pragma once

#include <map>
#include <optional>
#include <string>

namespace Palavrix {

struct ServerInfo
{
    // modes of members, and for each mode the sign in front of a name
    std::string PrefixModes = "ov", PrefixSigns = "@+";
    std::string ChannelTypes = "#";
    struct
    {
        std::string ChannelLists = "eIbq";       // modes that are lists of masks, such as bans
        std::string ChannelUserModes = "vo";     // modes whose parameter is a member's name
        std::string ParameterizedSettings = "k"; // modes that always have a parameter
        std::string OptionallyParameterizedSettings = "flj";
        std::string Settings;
    } SupportedChannelModes;
    std::string NetworkName;
    std::map<std::string, int> Limits; // limits that the server has announced, by its names for them, such as "NICKLEN"
    std::map<char, int> ModeListLimits; // how many masks each list can have, by the list's mode
    std::optional<char> SupportsBanExceptions, SupportsInviteExceptions;

    std::optional<char> GetModeForPrefix(char sign) const;
    /// Reads an announced feature like "CHANTYPES=#".
    void Take(const std::string& feature);
};

}
