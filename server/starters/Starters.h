// What is there before anybody has signed up, so that the first player finds opponents, an alliance and gifts, too. It
// is made with the game's own code and tables.
#pragma once

#include <string>
#include <vector>

class GameServers;

namespace Starters {

/// What isn't there yet.
void AddTo(GameServers& servers);

/// For versus, of levels 1 to 30.
void AddOpponents(GameServers& servers);
/// The file of those that the servers run, for people to change; before the servers start. What is there stays as it
/// is, and what newer servers bring comes in addition.
void WriteLeagues(const std::string& folder);
/// Two pieces of news with their pictures, for people to change.
void WriteNews(const std::string& folder);
/// Ann and Beth, at level 8 and with money: who gives such a name on the sign-in page plays on as her, in any window.
void AddAccounts(GameServers& servers);
/// Where her save lies, among the packaged files.
std::string FileOf(const std::string& name);
/// Alliances of made-up members.
void AddAlliances(GameServers& servers);
/// Whatever members of an alliance may give each other.
void AddItems(GameServers& servers);

/// Made up: he owns what players of his level do, and others can look it up.
void AddPlayer(GameServers& servers, const std::string& userName, const std::string& name, int number, int level);
/// The player's best wrestlers, on those nodes of a war's map, as games keep them.
std::string DefendersOf(const std::string& userName, int number, int level, const std::vector<int>& nodes);

}
