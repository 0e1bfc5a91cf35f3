/*
 * Packs a device's identity into one short text and reads it back. Compose joins six fields in a
 * fixed order, and Parse finds them by position, so both must change together. Only the device's
 * name is shortened to make the text fit.
 */
#include "localmp/transports/radio/LocalMpNearbyIdentity.h"

#include "engine/data/Text.h"
#include "localmp/protocol/PeerNames.h"

#include <algorithm>

constexpr const char* Separator = "\x1F";
constexpr const char* WithdrawPrefix = "-";
constexpr size_t MaxDeviceNameBytes = 40, MaxAdvertisedBytes = 120;

static std::string Clean(const std::string& field)
{
    // A separator inside a field would shift the later fields in Parse.
    return Text::Replace(Text::Replace(field, Separator, " "), "\t", " ");
}

std::string LocalMpNearbyIdentity::Compose() const
{
    bool tellsVersion = !appVersion.empty() || !profileIcon.empty() || !advertTag.empty();
    std::string fields[] = {installId, tellsVersion ? std::to_string(protocolVersion) : "", appVersion, profileIcon,
                            advertTag.empty() ? "" : (isWithdraw ? WithdrawPrefix : "") + advertTag};
    std::string tail;
    for (const std::string& field : fields) tail += Separator + Clean(field);
    while (tail.ends_with(Separator)) tail.pop_back(); // empty parts at the end are left out
    // A tail of 90 bytes leaves 30 for the name; one of 50 leaves 70, of which the name may use
    // 40. The inner min keeps the unsigned subtraction from wrapping.
    size_t room = MaxAdvertisedBytes - std::min(MaxAdvertisedBytes, tail.size());
    return Clean(PeerNames::CutTo(std::min(room, MaxDeviceNameBytes), deviceName)) + tail;
}

LocalMpNearbyIdentity LocalMpNearbyIdentity::Parse(std::string_view advertised)
{
    std::vector<std::string> fields = Text::Split(advertised, Separator);
    // Restores the empty fields that Compose cut off at the end, so that the indices below exist.
    fields.resize(6);
    LocalMpNearbyIdentity identity{
        .deviceName = fields[0], .installId = fields[1], .profileIcon = fields[4], .advertTag = fields[5]};
    if (std::optional<int> version = Text::ToInt(fields[2]); version && !fields[3].empty()) {
        identity.protocolVersion = *version;
        identity.appVersion = fields[3];
    }
    // "-ab12" gives the tag "ab12" and a withdrawal; a lone "-" gives an empty tag and no
    // withdrawal.
    identity.isWithdraw = fields[5].size() > 1 && fields[5].starts_with(WithdrawPrefix);
    if (fields[5].starts_with(WithdrawPrefix)) identity.advertTag.erase(0, 1);
    return identity;
}
