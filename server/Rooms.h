// All operations of the servers, by topic. GameServers calls these functions. A new topic gets a function here.
#pragma once

#include "server/Operations.h"

namespace Servers {

void ServeTime(Operations& on);
void ServeProfiles(Operations& on);
void ServeSaves(Operations& on);
void ServeFriends(Operations& on);
void ServeMessages(Operations& on);
void ServeInvites(Operations& on);
/// Adds the operations of players' inboxes. The messages are files in a folder below `folder`; if that is empty, there
/// are none.
void ServeInbox(Operations& on, const std::string& folder);
/// Adds the operations for news. These and their pictures are files in folders below `folder`.
void ServeNews(Operations& on, const std::string& folder);
/// Adds the operations by which games find the packs of content in this folder.
void ServePacks(Operations& on, const std::string& folder);
void ServeTicker(Operations& on);
void ServeCodes(Operations& on, const std::string& folder);
void ServeSocialNetwork(Operations& on);
void ServeWallets(Operations& on);
void ServeScores(Operations& on);
void ServeBoards(Operations& on);
void ServeLeagues(Operations& on);
void ServeSponsors(Operations& on);
/// Returns the keys of a document with what a player has entered for sponsors' events.
Documents::Keys KeysOfSponsors(const Json& entries);
void ServeClans(Operations& on);
void ServeRoles(Operations& on);
/// Adds the operations on the shared data of clans, and on their activities.
void ServeGroups(Operations& on);
void ServeLocks(Operations& on);
void ServeItems(Operations& on);
void ServeGifts(Operations& on);
void ServeMatches(Operations& on);
void ServeChallenges(Operations& on);
void ServeWars(Operations& on);
/// Called once for each event that games report, with the device that has sent it.
using ReportListener = std::function<void(const Json& event)>;
void ServeReports(Operations& on, bool wantsAny, const ReportListener& hears);

}
