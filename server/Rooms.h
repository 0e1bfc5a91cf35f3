// All that the servers answer, subject by subject. A new one gets its function here, and is called by GameServers.
#pragma once

#include "server/Operations.h"

namespace Servers {

void ServeTime(Operations& on);
void ServeProfiles(Operations& on);
void ServeSaves(Operations& on);
void ServeFriends(Operations& on);
void ServeMessages(Operations& on);
void ServeInvites(Operations& on);
/// Messages lie in a folder of their own below it; there are none where it's empty.
void ServeInbox(Operations& on, const std::string& folder);
/// News and their pictures lie in folders of their own below it.
void ServeNews(Operations& on, const std::string& folder);
/// The packs of assets that lie in the folder of packs.
void ServePacks(Operations& on, const std::string& folder);
void ServeTicker(Operations& on);
void ServeCodes(Operations& on, const std::string& folder);
void ServeSocialNetwork(Operations& on);
void ServeScores(Operations& on);
void ServeBoards(Operations& on);
void ServeLeagues(Operations& on);
void ServeSponsors(Operations& on);
void ServeClans(Operations& on);
void ServeRoles(Operations& on);
/// What clans own, and what happens there.
void ServeGroups(Operations& on);
void ServeItems(Operations& on);
void ServeGifts(Operations& on);
void ServeMatches(Operations& on);
void ServeChallenges(Operations& on);
void ServeWars(Operations& on);
/// What games report of their players, each event once, with the device that it comes from.
using ReportListener = std::function<void(const Json& event)>;
void ServeReports(Operations& on, bool wantsAny, const ReportListener& hears);

}
