// What a device tells about itself before a connection exists. Everything has to fit into the name by which other
// devices see it.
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
    std::string advertTag;   // identifies one period in which the device hosts, since it may host again later
    bool isWithdraw = false; // whether the name says that hosting has ended

    bool CarriesVersion() const { return !appVersion.empty(); }
    /// Returns the name by which other devices see this one: at most 120 bytes, so the device's own name is shortened
    /// if necessary.
    std::string Compose() const;
    static LocalMpNearbyIdentity Parse(std::string_view advertised);
};
