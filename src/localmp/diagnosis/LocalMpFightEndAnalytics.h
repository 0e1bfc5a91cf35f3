// Reports to the analytics how a match between two devices has ended, once on each device. Matches whose fight never
// began aren't reported.
#pragma once

class LocalMpSessionService;

namespace LocalMpFightEndAnalytics {

void ArmForNewMatch();
void ReportCompleted(const LocalMpSessionService& session, bool hasWon);
/// Reports a match that ended because a player left, or because the link was lost.
void ReportNoWinner(const LocalMpSessionService& session);

}
