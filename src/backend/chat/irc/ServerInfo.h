// The features that a chat server has announced, with defaults for all others.
#pragma once

#include <map>
#include <optional>
#include <string>

namespace Palavrix {

struct ServerInfo
{
    // letters of the modes that a channel's members can have, and for each mode the sign in front of the member's name
    std::string PrefixModes = "ov", PrefixSigns = "@+";
    std::string ChannelTypes = "#";
    struct
    {
        // letters of a channel's modes that are lists of masks, such as the list of banned users
        std::string ChannelLists = "eIbq";
        std::string ChannelUserModes = "vo"; // letters of the modes that are followed by a member's name
        // letters of the channel modes that always have a value, such as "k" with the channel's password
        std::string ParameterizedSettings = "k";
        // letters of the channel modes that have a value only when they are set. At rest: code that reads them
        std::string OptionallyParameterizedSettings = "flj";
        std::string Settings;
    } SupportedChannelModes;
    std::string NetworkName;           // At rest: code that reads it
    std::map<std::string, int> Limits; // limits that the server has announced, by its names for them, such as "NICKLEN"
    // how many entries the channel's lists can have, such as the list of banned users, by the letter of the list's mode
    std::map<char, int> ModeListLimits;
    std::optional<char> SupportsBanExceptions, SupportsInviteExceptions;

    std::optional<char> GetModeForPrefix(char sign) const;
    /// Reads an announced feature like "CHANTYPES=#".
    void Take(const std::string& feature);
};

}
