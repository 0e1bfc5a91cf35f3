// Players as the servers know them: by which names and devices, what others are told of them, and what waits for them.
#pragma once

#include "server/Call.h"

namespace Servers::Players {

Documents::Keys KeysOf(const Json& player);
/// By which the accounts of a service are told apart.
std::string IdAttribute(const std::string& mode);

/// Null where there is no such player. Former user names lead to the player, too.
const Json* Find(Documents& documents, const std::string& mode, const std::string& id);
/// As he is called, and as he was.
std::vector<std::string> UserNamesOf(const Json& player);
/// The player whom a form names, by its fields with that prefix, or some JSON.
const Json* Named(const Call& call, const std::string& prefix = {});
const Json* Named(Documents& documents, const Json& user);
/// The players whom a list names, before any of them is changed: each search writes those that may have been.
std::vector<const Json*> AllNamed(Documents& documents, const Json& users);
const Json* Read(Documents& documents, const std::string& id);
/// The ids of those whom somebody may mean who writes that name: whose user name it is, or all that others read so.
std::vector<std::string> Called(Documents& documents, const std::string& name);
/// Of all who play on that device, as it calls itself. Some devices are shared.
std::vector<std::string> NamesOn(Documents& documents, const std::string& deviceId);

/// He has signed in on that device with the account of a social network that he names, or names none that is new.
bool HasProven(const Call& call, const Json& attributes);
/// He may tell any address as his own, but is found only by that with which he has signed in.
void KeepProvenMail(const Call& call, Json& player);
/// Nobody else is known by one of them.
bool AreFree(Documents& documents, const Json& attributes, const Json* player = nullptr);
Json& Make(Documents& documents, const Json& attributes);
void SetAttributes(Json& player, const Json& attributes);

/// Whoever knows a name may be anybody. Without a device an account belongs to the first that logs in.
bool IsTheirs(const Json& player, const std::string& device);
/// From now on that device may do what the player may.
void Trust(Json& player, const std::string& device);
/// Another key has taken its place. A copy of that device may still show it, or an older game there: for some months.
void LetGo(Json& player, const std::string& device);
void DropGone(Json& player);
/// When one of his games has begun; absent where nobody has noted that yet.
std::optional<int64_t> LastStart(const Json& player);
/// The same, or else when he has saved; now, where he never did.
int64_t LastVisit(Documents& documents, const Json& player);
void NoteVisit(Json& player);
/// Those of the cage have an account each, in which all games count their wins.
inline bool IsSuperstar(const std::string& userName) { return userName.starts_with("VH_<1>_"); }
inline bool IsMadeUp(const Json& player) { return player["isMadeUp"].Bool(); }

/// Others aren't told such an attribute, and find nobody by a part of it.
bool IsPrivate(const std::string& attribute);
/// As others see him: without what reaches him elsewhere, or tells his devices and accounts.
Json Shown(const Json& player);
/// Attributes stand beside the rest, as the game reads them among opponents.
Json Flat(const Json& player);
/// The player's mode and id, as other records name him, and how others read him.
Json NameOf(const Json& player);
/// With what else is known of him.
Json SenderOf(const Json& player);

/// He hears of it when his game asks next. Where too much waits for him, whoever has told him the most loses his
/// oldest, but no gift is ever lost: false where there is no room for it, or it is too long.
bool Notify(Documents& documents, const Json& player, Json message, const Json& by = Call::nobody);
/// What waits for the player, the oldest first.
Json MessagesOf(Documents& documents, const Json& player);
/// The message waits in the player's inbox until a game asks for it, in place of the one of that name. Its words stand
/// there by language: "texts".
void PutInInbox(Documents& documents, const Json& player, const std::string& name, Json message);
void TakeFromInbox(Documents& documents, const Json& player, const std::string& name);
/// The newest message comes first.
Json InboxOf(Documents& documents, const Json& player);

}

namespace Servers {

/// By which the servers know a player, or a group.
inline const std::string& IdOf(const Json& owner) { return owner[owner.Has("kind") ? "id" : "vantorix_id"].Text(); }

/// The player or clan that was found, so that it can be changed. It is written when the request ends, and before each
/// search among its kind: whatever is only read costs none of that.
inline Json& ToChange(Documents& documents, const Json& owner)
{
    return *documents.Change(owner.Has("kind") ? "clan" : "player", IdOf(owner));
}

/// What is long lies apart from whom it belongs to: "states", "history", "messages", "letters", "trail",
/// "activities", "sponsors", "standings", "gift_requests".
Json& PartOf(Documents& documents, const Json& owner, const char* part);
const Json& ReadPartOf(Documents& documents, const Json& owner, const char* part);

}
