// The initial data of new servers, so that the first player finds opponents, an alliance and gifts. It is made with the
// game's own code and tables.
#pragma once

#include "engine/data/Json.h"

#include <string>
#include <vector>

class GameServers;

namespace Starters {

/// Adds all initial data that the servers lack.
void AddTo(GameServers& servers);

/// Adds made-up opponents for versus, of levels 1 to 30.
void AddOpponents(GameServers& servers);
/// Writes the file of the server's leagues, which the operator may change. Must be called before the servers start.
/// Existing leagues stay; those that newer servers bring are added.
void WriteLeagues(const std::string& folder);
/// Writes two pieces of news with their pictures, as examples for the operator.
void WriteNews(const std::string& folder);
/// Adds the accounts Ann and Beth, at level 8 and with money. Anybody who enters one of these names on the sign-in page
/// continues with that account, on any device.
void AddAccounts(GameServers& servers);
/// Returns the path of the packaged file with the account of this name.
std::string FileOf(const std::string& name);
/// Returns the highest scores that players can reach, by the game's tables.
Json HighestScores();
/// Adds alliances of made-up members.
void AddAlliances(GameServers& servers);
/// Adds the items that members of an alliance may give each other.
void AddItems(GameServers& servers);

/// Adds a made-up player with typical possessions for the level, and a public profile.
void AddPlayer(GameServers& servers, const std::string& userName, const std::string& name, int number, int level);
/// Returns a made-up player's best wrestlers as defenders on these nodes of a war's map, in the form that games read.
std::string DefendersOf(const std::string& userName, int number, int level, const std::vector<int>& nodes);

}
