// The player's home server: the first server that has known the player's account, even if its address has changed
// since. The data on this device belongs to it, and is also used without any server. At another server, the player
// starts with a copy, and changes there don't affect the original: a foreign server can't change the player's save,
// login or game content.
#pragma once

#include <string>
#include <vector>

namespace HomeServer {

/// Called when the game starts, before any data is read that belongs to a server.
void OnGameStart();
/// Returns the address of the server that the game uses, as the server knows it: "play.example.org"; empty if there is
/// none.
std::string CurrentAddress();
/// Returns the home server's latest address; empty while no server has known the player.
std::string Home();
/// Returns the home server's addresses: the latest one first, then all earlier ones, since it may return to one, or
/// have two at the same time.
std::vector<std::string> Addresses();
bool IsCurrent();
/// Returns the id of the player's account at the home server.
const std::string& Account();
/// Returns the path of a file or folder that exists once for each server, relative to the data folder.
std::string PathOf(const std::string& name);

/// Called when the current server has proven that it knows the device from an address of the home server. So it is the
/// home server at a new address, or a copy of it.
void AcceptAsHome();
/// Called when the current server has let the player in. `player` is the account to which the data in use belongs;
/// empty for a guest. If the result is true, the game must restart with the original data, because this is the home
/// server.
bool OnLogin(const std::string& account, const std::string& player);
/// Called when the current server doesn't know the player, but another one may: the player uses a copy of the data here
/// from now on.
void OnRefusal();
}
