// Whose a player is: the accounts of the social network that lead to a player, and the devices that may play.
//
// A player belongs to the account that was linked first and has had the player for at least a day. Others are guests: a
// friend has signed in on the player's device, for example, and pressed the wrong button. If the first account has
// another player by now, it was perhaps the friend's, and the next one is the owner's. But an account that was linked
// on a device which another account had let in never becomes the owner's, since whoever knows the owner's password
// could do that. If the first account had the player for less than a day, nobody but the operator can find out whose
// the player is: then no account can take the player from another one.
//
// The owner's new password ends everything that others could do with the player, also on the device where the player
// began, since it may have been sold. A guest's only ends what the guest's account has opened. Accounts that the player
// has left get in again only where they have been. If nobody has signed in since such an account left, it still counts
// as the owner's until the player has gone on without it for longer than it had the player.
#pragma once

#include "server/Call.h"

namespace Servers::Owners {

/// Attribute with the accounts that the player has left, by which games find the player, too.
inline constexpr const char* formerAccounts = "former_fbid";
std::vector<std::string> FormerAccountsOf(const Json& player);

/// Returns the owner's account; empty if none leads to the player.
std::string AccountOf(Documents& documents, const Json& player);
/// Returns the accounts that may be the owner's, as far as the servers can know, the most likely one first: those that
/// no other player has now, and that were linked on a device of the player's own.
std::vector<std::string> ClaimsTo(Documents& documents, const Json& player);
/// Returns the ids of the players who use this account, and of those who have left it.
std::vector<std::string> PlayersWith(Documents& documents, const std::string& account);
/// Whether an account that leads to the player is nobody else's: no other player has it, or had it before.
bool BelongsTo(Documents& documents, const std::string& account, const Json& player);
/// Makes this account the owner's, which leads to the player already.
void GiveTo(Json& player, const std::string& account);

/// Notes that the player's account is `next` from now on; empty: the player signs out. The present one stays a way to
/// the player, unless a guest had it for less than a day. `device` is the one that asks for it.
void NoteLink(Json& player, const std::string& next, const std::string& device);
/// Ends what the account's password has opened, since there is a new one. The devices have to sign in again.
void EndOpened(Documents& documents, const std::string& account);
/// Lets the device, where somebody has signed in, act for the account's player. Those who have left the account are
/// only let in where they have played, or if it is their owner's and nobody has it now.
void LetIn(Documents& documents, const std::string& account, const std::string& device);

/// Allows the device to act for the player. `account`: the account with which somebody has signed in there, if that is
/// why.
void Trust(Json& player, const std::string& device, const std::string& account = {});
/// Allows the new key of a device to act for the player, which has had the key `before` until now. Does nothing if the
/// old key isn't the player's, or the new one is already.
void TrustInPlaceOf(Json& player, const std::string& device, const std::string& before);
/// Called when a device has got a new key. The old one is accepted for some more months, since a copy of the device or
/// an older game may still use it.
void LetGo(Json& player, const std::string& device);
void DropGone(Json& player);
/// Called when the player has signed out on somebody else's device. It can no longer act for the player, unless the
/// player began there.
void SignOutGuest(Json& player, const std::string& device);
/// Returns the player's devices, without those that have signed in with other accounts than the owner's.
std::vector<std::string> OwnDevicesOf(Documents& documents, const Json& player);
/// Whether the device was the player's until a new password ended that.
bool IsSignedOut(const Json& player, const std::string& device);

}
