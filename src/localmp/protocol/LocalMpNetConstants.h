// Numbers that both devices of a local match must share.
#pragma once

#include <cstddef>
#include <cstdint>

namespace LocalMpNetConstants {

inline constexpr int ProtocolVersion = 29;
/// The largest message, on every kind of link.
inline constexpr size_t MaxPayloadBytes = 1024;

// Two UDP ports: a host listens on the first one, or on the first free one after it; hosts are announced on the second
// one.
inline constexpr uint16_t DefaultConnectPort = 7777;
inline constexpr int ConnectPortFallbackCount = 16;
inline constexpr uint16_t AlternateConnectPortBase = 27777;
inline constexpr int AlternateConnectPortFallbackCount = 32;
inline constexpr uint16_t DefaultDiscoveryPort = 47888;

inline constexpr const char* DiscoveryMagic = "ZPLLMP1";
inline constexpr const char* DiscoveryWithdrawMagic = "ZPLLMP1-BYE";
inline constexpr int DiscoveryWithdrawCopies = 3;
inline constexpr double DiscoveryAnnounceIntervalSeconds = 1.0;
inline constexpr double DiscoveryPeerTimeoutSeconds = 5.0;

}
