// Texts by key that games store at the servers for a player or a group, in several versions.
#pragma once

#include "server/accounts/Players.h"

#include <map>

namespace Servers::Saves {

/// The fields of a request that stores texts.
std::vector<Field> Texts();
/// The field by which games ask only for some of the texts.
Field Keys();

/// Returns the entries that the call asks for; refuses if there are none.
Json Reply(const Call& call, const Json& states, const std::string& version);
/// An entry without a value whose key begins with a minus deletes the key that follows the minus. Returns that key;
/// empty for other entries.
std::string TakenOut(const Json& entry);
/// Returns who has left the chat line with this key, "#OLH#|channel|type|name|number"; empty if it is none.
std::string SenderOfLine(const std::string& key);
/// By key, what the texts in a request become, where that differs from what was sent. An empty text deletes its key.
using Believed = std::map<std::string, std::string>;
/// Stores all entries of the call in the owner's data for `version`, or for some keys what is `believed` instead.
/// Stores none if the owner would then keep more than the server allows.
Json Take(const Call& call, const Json& owner, const std::string& version, const Believed& believed = {});

}
