// Clans as all operations need them: who is in one and what he may, and what they tell of themselves.
#pragma once

#include "server/accounts/Players.h"

namespace Servers::Groups {

Documents::Keys KeysOf(const Json& group);

/// Null where there is none.
const Json* Find(Documents& documents, const std::string& id);
/// The clan that the player is in; null where he is in none.
const Json* Of(Documents& documents, const Json& player);
Json& Make(Documents& documents);
/// With all that is kept for it. How its events stood, and what they have brought, stays for a while: whoever has
/// helped asks for that later.
void Remove(Documents& documents, const Json& group);
/// What it leaves so, by its keys; null for nothing.
const Json& LeftBy(Documents& documents, const std::string& group);
/// What members share of an event, or of what it has brought, stands behind a name and a colon.
bool IsOfEvents(const std::string& key);

/// An event has put them there, and ends it.
bool IsOfStrangers(const Json& group);
/// Where its members talk: what is said there stays as long as it does.
std::vector<std::string> ChannelsOf(const std::string& group);

bool IsIn(const Json& group, const Json& player);
/// In seconds since 1970; absent where he never has.
std::optional<int64_t> WhenLeft(Documents& documents, const Json& player, const std::string& group);
/// Who plays on that device; null where that is no member.
const Json* MemberWith(Documents& documents, const std::string& device, const Json& group);

/// Made-up ones need a minute to let him into their clan; then the next look at his messages brings their answer.
void AskMadeUpLeaders(Documents& documents, const Json& player);

/// What he finds in its treasury. A made-up one lets everybody in and take from it: what was there before he came is
/// his after a day only.
Json MoneyFor(const Json& group, const Json& player);
/// Null where that player is gone.
const Json* OwnerOf(Documents& documents, const Json& group);
/// The group as everybody sees it, or one of its members.
Json Told(Documents& documents, const Json& group, const Json* member = nullptr);
/// The group as boards show it, beside players.
Json Shown(const Json& group);
Json MembersOf(Documents& documents, const Json& group, bool isOfLeaders);
/// What its members are together: their rating, and on average that of their best wrestlers.
void ReckonRatings(Documents& documents, Json& group);
Json Denied(const std::string& why);

/// Puts an activity into the group's feed.
void PutActivity(Documents& documents, const Json& group, const Json& by, const std::string& type, Json told);
/// There, and in the trail of whom it concerns.
void Record(Documents& documents, const Json& group, const Json& by, const Json& whom, const std::string& activity,
            Json told);
void TellMembers(Documents& documents, const Json& group, const Json& message);

/// The version of what members share.
inline constexpr const char* keptTexts = "latestVersion";

// --- Roles

/// 0 is the highest.
size_t RankOf(const std::string& role);
/// Null where there is none.
Json RoleNamed(const std::string& name);
const std::string& RoleIn(const Json& group, const Json& player);
bool May(const Json& group, const Json& player, const std::string& right);
bool IsAbove(const Json& group, const Json& player, const Json& other);
/// Whoever has left has no role any more.
void HandOver(Documents& documents, Json& clan, const Json& from, const Json& to, const std::string& newRole);

}
