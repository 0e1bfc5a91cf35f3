// Requests about leagues. LeagueSource adds what they return to the leagues that the game knows; the answers come by
// the events of QV_AsyncEvents.
#pragma once

#include "backend/async/QV_AsyncEvents.h"

class Connections;
class QV_AsyncMultiplayer;
struct VXNotificationMessage;

class LeagueRequests : QV_AsyncEvents
{
public:
    explicit LeagueRequests(QV_AsyncMultiplayer& backend) : m_backend(backend) {}

    /// Connects this object to the backend's answers about leagues.
    void Listen(Connections& listening);
    void ReceiveMessages(const std::vector<VXNotificationMessage>& messages, Tag tag);

    void GetRunningLeagues(Tag tag);
    void GetFutureLeagues(int startIndex, int limit, Tag tag);
    void GetLeagueInfo(Text league_id, Tag tag);
    /// Puts the player, or the player's clan, into a group of the league unless they are in one already, and stores the
    /// group in the league.
    void GetLeagueGroup(const QV_League& league, Tag tag);

    // Whether the game has a league service, which chooses leagues by the player's progress.
    static bool HasLeagueService();
    void GetRunningLeagues_QV(Tag tag);
    void GetUpcomingLeagues_QV(int count, Tag tag);
    void GetCompletedLeagues_QV(int count, int64_t expired_duration_sec, Tag tag);
    void GetLeagueInfo_QV(Text league_id, Tag tag);

private:
    QV_AsyncMultiplayer& m_backend;
};
