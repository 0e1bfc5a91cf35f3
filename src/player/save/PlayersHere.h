// The players on this device. While one of them plays, everything that the device knows of the others is stored,
// including their saves. The device's settings are shared by all.
#pragma once

#include <optional>
#include <string>
#include <vector>

namespace PlayersHere {

/// Whether the preference with this key belongs to the device, not to a player.
bool IsOfDevice(const std::string& key);

struct Player
{
    std::string id;            // id of the player's account; for a guest, an id that this device has created
    bool isGuest = true;       // whether no server has confirmed an account of the player yet
    std::string userName;      // name of the account; empty for a guest
    std::string name;          // the name that the player has chosen or, without one, had at the servers; may be empty
    std::string networkId;     // id of the linked account in the social network; kept after signing out
    std::string networkBefore; // id of the account that was linked before that one; empty if there was no other one
    std::string xpLevels;      // the section of the player's save that contains the level
};
/// Returns the current player.
Player Current();

/// Whether the values from before the last write, which Preferences::GetTextBefore returns, belong to the current
/// player, too.
bool WasCurrentBefore();

/// Notes the social network's account with which the current player has signed in, and the player's name there.
void StoreNetworkId(const std::string& id, const std::string& name);
/// Called if that account isn't the current player's after all: somebody has linked it by mistake.
void ForgetNetworkId();
/// Returns other players on this device who may belong to that account of the network, the most recent one first.
std::vector<Player> PlayersOfNetwork(const std::string& network);

/// Returns who has played on this device before the current player; absent if nobody has.
std::optional<Player> PlayerBefore();

/// Stores everything that belongs to the current player. Returns false if the disk refuses it.
[[nodiscard]] bool StoreCurrent();
/// Changes to another player, with the data that this device has stored of them, if any. An empty id means a new guest.
void ChangeTo(const std::string& player);
/// Called at each start of the game: deletes the current player's stored file, which is left if the game ended during a
/// change of players.
void OnGameStart();

}
