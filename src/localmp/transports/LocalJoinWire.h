// The messages that transports exchange before the session starts: a joiner asks to be admitted, and the host answers.
#pragma once

#include "localmp/transports/LocalTransportKind.h"

#include <optional>
#include <string>
#include <string_view>

namespace LocalJoinWire {

inline constexpr uint8_t Channel = 253;
inline constexpr size_t MaxNameChars = 64;
inline constexpr size_t MaxIconChars = 48;

struct Request
{
    std::string displayName;
    std::string profileIcon;
    LocalOsFamily os = LocalOsFamily::Unknown;
};

/// Builds a request to be admitted. A name that is too long is cut; an icon that is too long is left out.
std::string BuildRequest(const Request& request);
std::optional<Request> TryReadRequest(std::string_view payload);

std::string BuildAdmitted();
bool IsAdmitted(std::string_view payload);
/// Tells the host that the joiner gives up.
std::string BuildWithdrawn();
bool IsWithdrawn(std::string_view payload);

}

namespace LocalTransportRefusal {

inline constexpr uint8_t Channel = 254;
inline constexpr const char* HostBusy = "host_busy";
// the host's player has refused; also sent for any reason that isn't in this list
inline constexpr const char* Declined = "declined";
inline constexpr const char* DeclinedTimeout = "declined_timeout";
/// The host has stopped hosting. Older versions of the game don't know this word: they only notice that the link has
/// ended.
inline constexpr const char* HostLeft = "quit";

std::string BuildPayload(std::string_view reason);
/// Returns the code word of the reason for which the host has refused; absent if the message is no refusal.
std::optional<std::string> TryRead(uint8_t channel, std::string_view payload);

}
