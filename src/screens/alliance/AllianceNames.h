// Rules for the names of alliances, and how names are written on all screens.
#pragma once

#include "engine/base/Color.h"
#include "online/AsyncAlliance.h"

#include <string>

enum class ClanPrivacy : int;
struct QV_User;

namespace AllianceNames {

/// Returns what the player is typing without the characters that an alliance's name can't contain.
std::string FilterName(const std::string& text);
std::string FilterTag(const std::string& text);
/// Returns the description without line breaks and other characters that it can't contain.
std::string FilterDescription(const std::string& text);
/// Says how long the text may be, for the line below the input field.
std::string LimitText(const AsyncAlliance::AsyncSetting& setting);
/// Whether the text contains an offensive word or a web address.
bool IsRude(const std::string& text);

/// Returns "[OAK] Oak Street Wrestlers", for a label without markup.
std::string TagAndName(const QV_Clan& clan);
/// Returns the alliance's description; for a group of strangers, the event that has brought them together.
std::string DescriptionOf(const QV_Clan& clan);
/// Returns "Founded: ...", with the date in the player's format.
std::string FoundedText(const QV_Clan& clan);
std::string PrivacyText(ClanPrivacy privacy);
/// Returns the colour for a member's role: gold, silver or bronze.
Color ColorOf(ClanRole role);
/// Returns the player's name, or "You" for the player of this device. Escaped for texts with markup.
std::string NameOf(const QV_User& user);
/// Returns the name that the alliance has stored for its member `userName`. If there is no such member, returns
/// `otherwise`, or `userName` if `otherwise` is empty.
std::string OfMember(const QV_Clan* clan, const std::string& userName, const std::string& otherwise = {});

}
