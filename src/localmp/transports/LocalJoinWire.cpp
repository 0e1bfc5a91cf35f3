/*
 * Encodes and decodes the short messages by which a joiner asks for admission and a host answers.
 * In the join messages the first byte is the kind; a request goes on with a byte for the system,
 * then the name, a separator and the icon. A refusal is a single number that stands for a code
 * word.
 */
#include "localmp/transports/LocalJoinWire.h"

#include "engine/data/Text.h"

#include <algorithm>
#include <array>

namespace LocalJoinWire {

enum : char
{
    CodeRequest = 1,
    CodeAdmitted,
    CodeWithdrawn
};
constexpr const char* Separator = "\x1F";

// Turns separators inside a text into spaces, so that the first separator in a request is the one
// between name and icon.
static std::string Clean(std::string_view value) { return Text::Replace(value, Separator, " "); }

std::string BuildRequest(const Request& request)
{
    std::string icon = Text::Length(request.profileIcon) > MaxIconChars ? "" : Clean(request.profileIcon);
    std::string name = Text::Substring(Clean(request.displayName), 0, MaxNameChars);
    return std::string{CodeRequest, static_cast<char>(request.os)} + name + Separator + icon;
}

std::optional<Request> TryReadRequest(std::string_view payload)
{
    // The kind and system bytes are checked apart from the texts, because only the rest has to be
    // UTF-8.
    if (payload.size() < 2 || payload[0] != CodeRequest || !Text::IsValidUtf8(payload.substr(2))) return std::nullopt;
    auto os = static_cast<uint8_t>(payload[1]);
    std::string_view texts = payload.substr(2);
    size_t end = texts.find(Separator);
    // Without a separator, `end` is npos, so the whole rest becomes the name and the icon stays
    // empty.
    Request request{.displayName = std::string(texts.substr(0, end))};
    if (end != texts.npos) request.profileIcon = texts.substr(end + 1);
    // A number beyond the known systems doesn't spoil the request; the system just stays Unknown.
    if (os <= static_cast<uint8_t>(LocalOsFamily::Other)) request.os = static_cast<LocalOsFamily>(os);
    return request;
}

std::string BuildAdmitted() { return {CodeAdmitted}; }
bool IsAdmitted(std::string_view payload) { return payload.starts_with(CodeAdmitted); }
std::string BuildWithdrawn() { return {CodeWithdrawn}; }
bool IsWithdrawn(std::string_view payload) { return payload.starts_with(CodeWithdrawn); }

}

namespace LocalTransportRefusal {

// These reasons are sent as the numbers 1 to 4.
constexpr std::array<std::string_view, 4> Reasons = {HostBusy, Declined, DeclinedTimeout, HostLeft};

std::string BuildPayload(std::string_view reason)
{
    // Has to match the position of Declined in Reasons, since any reason not listed there is sent
    // as this number.
    constexpr char codeDeclined = 2;
    const auto known = std::ranges::find(Reasons, reason);
    return {known == Reasons.end() ? codeDeclined : static_cast<char>(known - Reasons.begin() + 1)};
}

std::optional<std::string> TryRead(uint8_t channel, std::string_view payload)
{
    // A byte from 128 up is refused whether char is signed or not: it is either below 1 or above
    // 4.
    if (channel != Channel || payload.empty() || payload[0] < 1 || payload[0] > std::ssize(Reasons))
        return std::nullopt;
    return std::string(Reasons[static_cast<size_t>(payload[0] - 1)]);
}

}
