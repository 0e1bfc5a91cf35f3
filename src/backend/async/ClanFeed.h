// The feed of the player's clan, in which its members read what has happened: fetched regularly, and written to. The
// answers come by the events of QV_AsyncEvents.
#pragma once

#include "backend/async/QV_AsyncEvents.h"

#include <optional>

class Connections;
class QV_AsyncMultiplayer;
class VXClan;
struct VXActivityRecord;

class ClanFeed : QV_AsyncEvents
{
public:
    static inline bool bActivityPollInProgress = false;
    static inline bool IsActivitiesPolledOnce = false;

    explicit ClanFeed(QV_AsyncMultiplayer& backend) : m_backend(backend) {}

    /// Connects this object to the backend's answers about the clan's news.
    void Listen(Connections& listening);

    /// Fetches the clan's activities regularly from now on.
    void StartClanActivityPolling(Tag tag);
    void ResumeClanActivityPolling(Tag tag);
    void PauseClanActivityPolling();
    void StopClanActivityPolling();
    void FetchNextClanActivities(Tag tag);
    void PostClanActivity(ActivityType activityType, Json extraData, Tag tag);
    void PostClanActivity(ActivityType activityType, Text customData, Tag tag);
    /// Tells the members that one of them has got an item.
    /// At rest: a screen on which members ask their clan for items.
    void PostClanReplyItemRequestActivity(const QV_ClanActivity& activity, const QV_Item& item, Text customData,
                                          Tag tag);

private:
    bool CanPollClan() const;
    void PollClan(std::optional<int64_t> since, Tag tag);
    void RefreshAfter(const QV_Clan& clan);
    void OnClanActivityFeedRetrieved(const std::shared_ptr<VXClan>& clan, const std::vector<VXActivityRecord>& records,
                                     Tag tag);

    QV_AsyncMultiplayer& m_backend;
    OpenQuestion m_newsAsked;
};
