// All that a device can tell of itself before they talk: a name, into which everything has to fit.
#pragma once

#include <string>
#include <string_view>

struct LocalMpNearbyIdentity
{
    std::string deviceName;
    std::string installId;
    int protocolVersion = 0;
    std::string appVersion;
    std::string profileIcon;
    std::string advertTag;   // of this hosting
    bool isWithdraw = false; // it's over

    bool CarriesVersion() const { return !appVersion.empty(); }
    /// At most 120 bytes, which costs the device's name what it must.
    std::string Compose() const;
    static LocalMpNearbyIdentity Parse(std::string_view advertised);
};
