// What a device can tell about itself before a connection exists: a name, into which everything has to fit.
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
    std::string advertTag;   // identifies this time of hosting
    bool isWithdraw = false; // hosting has ended

    bool CarriesVersion() const { return !appVersion.empty(); }
    /// At most 120 bytes long; the device's name is shortened if necessary.
    std::string Compose() const;
    static LocalMpNearbyIdentity Parse(std::string_view advertised);
};
