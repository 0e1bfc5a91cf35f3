// Reports how a match between two devices has ended, once on each of them. A match whose fight never began isn't told.
#pragma once

class LocalMpSessionService;

namespace LocalMpFightEndAnalytics {

void ArmForNewMatch();
void ReportCompleted(const LocalMpSessionService& session, bool hasWon);
/// One of the players has left, or the link is lost.
void ReportNoWinner(const LocalMpSessionService& session);

}
