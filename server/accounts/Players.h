// Players at the servers: their names and devices, what others may see, and what waits for them.
#pragma once

#include "server/Call.h"

namespace Servers::Players {

Documents::Keys KeysOf(const Json& player);
/// Returns the attribute that identifies players who log in by this mode.
std::string IdAttribute(const std::string& mode);

/// Returns the player with this id; `mode` says which kind of id it is, such as "username". Finds players by former
/// user names, too. Null if there is none.
const Json* Find(Documents& documents, const std::string& mode, const std::string& id);
/// Like the other function, but a player's own devices also find the player by an account of the social network, even
/// after signing out of it.
const Json* Find(const Call& call, const std::string& mode, const std::string& id);
/// Returns the current and the former user names.
std::vector<std::string> UserNamesOf(const Json& player);
/// Returns the player whom a form names by its fields with this prefix, or whom some JSON names.
const Json* Named(const Call& call, const std::string& prefix = {});
const Json* Named(Documents& documents, const Json& user);
/// Returns the players in a list. Call it before any of them is changed, since each search first writes all changed
/// players to the database.
std::vector<const Json*> AllNamed(Documents& documents, const Json& users);
const Json* Read(Documents& documents, const std::string& id);
/// Whether a name contains what looks like a player's id. Nobody may be called so: the operator would take one player
/// for another.
bool HasId(const std::string& name);
/// Returns the id of the player whom the operator means: `name` is a user name, a displayed one, or "id:" and an id. The
/// failure says if nobody is meant, or several are.
Result<std::string> Called(Documents& documents, const std::string& name);
/// Returns all who play on the device, which is given by its own id.
std::vector<const Json*> On(Documents& documents, const std::string& deviceId);
/// Returns the player's name in the operator's log: "Zoe", or "Zoe(kim_42)" if the player's user name isn't the name
/// that others see. Only the user name never becomes another player's.
std::string NameForOperator(const Json& player);

/// Whether the player may set these attributes, which name accounts in social networks: each account must be the one
/// that the player already has, or one with which they have signed in on this device.
bool HasProven(const Call& call, const Json& attributes);
/// Whether no other player uses any of these identifying attributes.
bool AreFree(Documents& documents, const Json& attributes, const Json* player = nullptr);
Json& Make(Documents& documents, const Json& attributes);
/// Keeps the user names of a player who is deleted free for a year, since others may still write to them.
void KeepNamesFree(Documents& documents, const Json& player);
/// Changes the attributes; `device` is the key of the one that asks for it.
void SetAttributes(Json& player, const Json& attributes, const std::string& device = {});
/// Chooses the name by which others see the player. If another player's name looks like the wanted one, the user name
/// stands behind it. Called when the name may have changed, and at each start of the game.
void ChooseShownName(Documents& documents, Json& player);

/// Whether the device belongs to the player. This is checked since anybody can send a player's name. An account from
/// before devices had keys belongs to the first device that logs in.
bool IsTheirs(const Json& player, const std::string& device);
/// Refuses a request that only the player's own devices may send. If the device was one of them until the password
/// changed, the game learns that.
Json RefuseStranger(const Call& call, Json extra = Json::Object());
/// Returns when a game of the player has last started; absent if that wasn't noted yet.
std::optional<int64_t> LastStart(const Json& player);
/// Returns when a game of the player has last started or, if that isn't known, last saved. Absent if neither is known.
std::optional<int64_t> LastVisit(Documents& documents, const Json& player);
void NoteVisit(Json& player);
/// Notes the address from which the player plays. If it isn't known, nothing is noted.
void NoteHome(Json& player, const std::string& address);
/// Returns a number that players at the same address share. The address can't be found out by it.
double HomeAt(const std::string& address);
/// Returns the number of the address that was noted last for the player. If none was, the player has an own number.
double HomeOf(const Json& player);
/// Returns the room that an item takes up in a list, if the player with this id has sent it.
Share ShareOf(Documents& documents, const std::string& sender, size_t size = 1);
/// Makes room in a list of waiting requests, if it is full: removes one of those who have sent the most, so that
/// strangers can't keep out everybody else. The name of a request, or "from" or "by" in it, is its sender's id. Returns
/// whether a request was removed.
bool MakeRoomIn(Documents& documents, Json& waiting, size_t most);
/// Whether it is the account of a wrestler in cage tournaments, in which all games count the wrestler's wins.
inline bool IsSuperstar(const std::string& userName) { return userName.starts_with("VH_<1>_"); }
inline bool IsMadeUp(const Json& player) { return player["isMadeUp"].Bool(); }

/// Returns the player as others see them: only what the table in Public.cpp allows.
Json Shown(const Json& player);
/// Returns the player's record in the form that games expect for opponents: the attributes aren't in an object of their
/// own, but stand beside the other members.
Json Flat(const Json& player);
/// Returns the player's mode, id and displayed name, as used in other records.
Json NameOf(const Json& player);
/// Like NameOf, with further details that games show about the sender of a message.
Json SenderOf(const Json& player);

/// Stores a notification for the player's game. If there are too many, drops the oldest one of the sender who has sent
/// the most, but never a gift. Returns false if there is no room for a gift, or if the notification is too long.
bool Notify(Documents& documents, const Json& player, Json message, const Json& by = Call::nobody);
/// Drops the waiting notifications for which `isOut` returns true, but no gifts.
void DropMessages(Documents& documents, const Json& player, const std::function<bool(const Json& message)>& isOut);
/// Returns the waiting notifications, the oldest first.
Json MessagesOf(Documents& documents, const Json& player);
/// Stores a message for the player's inbox; it replaces a message with the same name. The member "texts" has its texts,
/// by language.
void PutInInbox(Documents& documents, const Json& player, const std::string& name, Json message);
void TakeFromInbox(Documents& documents, const Json& player, const std::string& name);
/// Returns the messages in the player's inbox, the newest first.
Json InboxOf(Documents& documents, const Json& player);

}

namespace Servers {

/// Returns the id by which the servers know a player or a group.
inline const std::string& IdOf(const Json& owner) { return owner[owner.Has("kind") ? "id" : "vantorix_id"].Text(); }

/// Returns a found player or clan for changes. It is written at the end of the request, and before each search among
/// its kind; reading alone causes no writes.
inline Json& ToChange(Documents& documents, const Json& owner)
{
    return *documents.Change(owner.Has("kind") ? "clan" : "player", IdOf(owner));
}

/// Long parts are stored separately from their owner: "states", "history", "messages", "letters", "trail",
/// "activities", "sponsors", "standings", "gift_requests".
Json& PartOf(Documents& documents, const Json& owner, const char* part);
const Json& ReadPartOf(Documents& documents, const Json& owner, const char* part);

}
