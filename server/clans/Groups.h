// Functions on clans that several operations need: members and their rights, and the data that others may see.
#pragma once

#include "server/accounts/Players.h"

namespace Servers::Groups {

Documents::Keys KeysOf(const Json& group);

/// Returns the clan; null if there is none with this id.
const Json* Find(Documents& documents, const std::string& id);
/// Returns the player's clan; null if the player is in none.
const Json* Of(Documents& documents, const Json& player);
Json& Make(Documents& documents);
/// Deletes the clan and its data. The results of its events are kept for a while, since former members may still ask
/// for them.
void Remove(Documents& documents, const Json& group);
/// Returns what was kept of a deleted clan, by key; null if there is nothing.
const Json& LeftBy(Documents& documents, const std::string& group);
/// Whether a key of the shared data belongs to an event or its rewards; such keys begin with a name and a colon.
bool IsOfEvents(const std::string& key);

/// Whether the clan was made for an event, and ends with it.
bool IsOfStrangers(const Json& group);
/// Returns the clan's chat channels, whose lines are kept as long as the clan exists.
std::vector<std::string> ChannelsOf(const std::string& group);

bool IsIn(const Json& group, const Json& player);
/// Returns when the player left the clan, in seconds since 1970; absent if that never happened.
std::optional<int64_t> WhenLeft(Documents& documents, const Json& player, const std::string& group);
/// Returns for how many seconds the player can't return to a clan that they have left, or that has expelled them,
/// unless they are invited. Games have the same rule.
int64_t StaysOutFor(Documents& documents, const Json& player, const Json& group);
/// Returns the member who plays on the device; null if there is none.
const Json* MemberWith(Documents& documents, const std::string& device, const Json& group);

/// Lets made-up leaders accept the player's request after a minute. The answer comes with the next notifications.
void AskMadeUpLeaders(Documents& documents, const Json& player);

/// Takes the player out of their clan, if there is one. Another member becomes its owner if necessary.
void Leave(Documents& documents, const Json& player);

/// Returns the treasury as the player may use it. Made-up clans accept everybody, so their earlier money is available
/// to a new member only after a day.
Json MoneyFor(const Json& group, const Json& player);
/// Returns the clan's owner; null if the owner's account is gone.
const Json* OwnerOf(Documents& documents, const Json& group);
/// Beginning of the name of the attribute in which a member notes gifts; the member's user name follows.
inline constexpr const char* statsOfMember = "_custom_stats_";
/// Returns the clan's data for everybody or, with `member`, for one of its members.
Json Told(Documents& documents, const Json& group, const Json* member = nullptr);
/// Returns the clan as leaderboards show it.
Json Shown(const Json& group);
Json MembersOf(Documents& documents, const Json& group, bool isOfLeaders);
/// Calculates the clan's scores from its members: the sum of their ratings, and the prestige, which is the average
/// rating of their best wrestlers.
void ReckonRatings(Documents& documents, Json& group);
Json Denied(const std::string& why);

/// Whether an activity that a member's game tells is put into the feed: nobody tells what only leaders or the servers
/// can know, or more than others can read.
bool IsNews(Documents& documents, const Json& group, const Json& by, const std::string& type, const Json& told);
/// Puts an activity into the group's feed.
void PutActivity(Documents& documents, const Json& group, const Json& by, const std::string& type, Json told);
/// Adds an activity to the clan's feed, and to the personal feed of `whom`, the player whom it concerns.
void Record(Documents& documents, const Json& group, const Json& by, const Json& whom, const std::string& activity,
            Json told);
void TellMembers(Documents& documents, const Json& group, const Json& message);

/// Texts that members share are stored by version. The game keeps all of them under this name of a version.
inline constexpr const char* keptTexts = "latestVersion";

// --- Roles

/// Returns how high a role is; 0 is the highest role.
size_t RankOf(const std::string& role);
/// Whether members with this role lead the clan.
bool IsOfLeader(const std::string& role);
/// Returns the role with this name; null if there is none.
Json RoleNamed(const std::string& name);
const std::string& RoleIn(const Json& group, const Json& player);
bool May(const Json& group, const Json& player, const std::string& right);
bool IsAbove(const Json& group, const Json& player, const Json& other);
/// Makes `to` the owner; `from` gets the new role, unless they have left.
void HandOver(Documents& documents, Json& clan, const Json& from, const Json& to, const std::string& newRole);

}
