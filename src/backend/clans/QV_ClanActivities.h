// What happens in the player's clan. While it takes in an activity, the clan's record follows the news: who has joined
// or left, who has which role, and who owns it.
#pragma once

#include "backend/clans/QV_ClanActivity.h"

#include <map>
#include <vector>

struct QV_ChatMessage;
struct VXActivityRecord;

class QV_ClanActivities
{
public:
    using Activity = std::shared_ptr<QV_ClanActivity>;
    using Activities = std::vector<Activity>;

    Activities activities;              // as they came, until they are sorted
    PastMoment lastActivityTimeStamp;   // the newest from the backend; 0: none has come
    PastMoment latestActivityTimeStamp; // the newest that concerns members whom the game hasn't fetched since
    std::string latestActivityTag;      // its kind
    bool isInfoOld = false;             // its name or rules have changed since the game asked for them

    /// Null for one that is of no use any more. One that is known is brought up to date.
    Activity AddActivity(const VXActivityRecord& record);
    Activity AddActivity(const QV_ChatMessage& message);
    void Sort();
    /// What is asked for runs out.
    void Update();
    void Clear();

    size_t Count() const { return activities.size(); }
    /// Null where there is none, as with the next.
    Activity GetActivity(const std::string& id) const;
    Activity GetItemRequestActivity(const std::string& requestId) const;
    /// Without a name, whoever they are about.
    Activities GetActivities(ActivityType type, const std::string& userName = {}) const;
    /// NONE: of all kinds.
    Activities FindActivities(ActivityType type, int64_t afterTimeStamp) const;
    /// The player's requests that were answered since.
    Activities GetUserMissedGiftingActivities(int64_t afterTimeStamp) const;

    bool RemoveActivity(const std::string& id);
    void RemoveActivities(ActivityType type, const std::string& userName = {});
    void RemoveGiftingActivities(const std::string& userName, int64_t beforeTimeStamp);
    void ClearUserLeftGiftingActivities();
    void ClearDisabledActivities();

private:
    void CopyFrom(QV_Clan& clan, QV_ClanActivity& activity, const VXActivityRecord& record, ActivityType kind);
    void TakeLeave(const std::string& userName, int64_t time);
    void TakeGift(const QV_Clan& clan, QV_ClanActivity& activity, const Json& extraData, ActivityType kind);
    void TakeNews(QV_Clan& clan, QV_ClanActivity& activity);
    void NoteAsLatest(const QV_Clan& clan, const QV_ClanActivity& activity);
    bool HasLeftSince(const std::string& userName, int64_t time) const;
    template <class Condition> Activities Those(Condition condition) const;

    std::map<std::string, PastMoment> m_leftOn; // when each who has left did so last, by his user name
};
