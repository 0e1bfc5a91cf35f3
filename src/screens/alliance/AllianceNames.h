// What alliances may be called, and how that is written everywhere.
#pragma once

#include "engine/base/Color.h"
#include "online/AsyncAlliance.h"

#include <string>

enum class ClanPrivacy : int;
struct QV_User;

namespace AllianceNames {

/// What can't stand in a name or a tag is taken out while it is typed.
std::string FilterName(const std::string& text);
std::string FilterTag(const std::string& text);
/// A sentence or two on one line.
std::string FilterDescription(const std::string& text);
/// How long it may be, for a line below where it is typed.
std::string LimitText(const AsyncAlliance::AsyncSetting& setting);
/// The text has a word in it that others shouldn't have to read.
bool IsRude(const std::string& text);

/// "[OAK] Oak Street Wrestlers", for a label without markup.
std::string Whole(const QV_Clan& clan);
/// What its members say of it; of strangers, which event has brought them together.
std::string DescriptionOf(const QV_Clan& clan);
/// "Founded: ...", as the player writes dates.
std::string FoundedText(const QV_Clan& clan);
std::string PrivacyText(ClanPrivacy privacy);
/// In which a member's role is written: gold, silver or bronze.
Color ColorOf(ClanRole role);
/// "You" for the player himself. Fit for texts with markup.
std::string Of(const QV_User& user);
/// As an alliance calls a member. Whoever isn't in it has the other name, or his user name if that is one.
std::string OfMember(const QV_Clan* clan, const std::string& userName, const std::string& otherwise = {});

}
