// The activities of the player's clan. New activities also update the clan's record: its members, their roles, and its
// owner.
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

    Activities activities;            // the clan's activities; new ones stand at the end until Sort is called
    PastMoment lastActivityTimeStamp; // time of the newest activity from the backend; 0: none has come
    // time of the latest activity that has changed the clan's members; 0 if the game has fetched the members since
    PastMoment latestActivityTimeStamp;
    std::string latestActivityTag; // kind of the latest activity that has changed the clan's members
    bool isInfoOld = false;        // true if the clan's name or rules have changed since the game has fetched them

    /// Adds an activity, or updates a known one. Returns null if the activity is outdated.
    Activity AddActivity(const VXActivityRecord& record);
    Activity AddActivity(const QV_ChatMessage& message);
    void Sort();
    /// Updates how much time is left for members' requests for items.
    void Update();
    void Clear();

    size_t Count() const { return activities.size(); }
    /// Returns the activity with this id; null if there is none.
    Activity GetActivity(const std::string& id) const;
    Activity GetItemRequestActivity(const std::string& requestId) const;
    /// Returns the activities of a kind about a user; without a user name, about any user.
    Activities GetActivities(ActivityType type, const std::string& userName = {}) const;
    /// Returns the activities of a kind since this time. NONE stands for all kinds.
    // At rest: a screen that shows what has happened since a certain time
    Activities FindActivities(ActivityType type, int64_t afterTimeStamp) const;
    /// Returns the player's requests for items that were answered since this time.
    Activities GetUserMissedGiftingActivities(int64_t afterTimeStamp) const;

    bool RemoveActivity(const std::string& id);
    void RemoveActivities(ActivityType type, const std::string& userName = {});
    void RemoveGiftingActivities(const std::string& userName, int64_t beforeTimeStamp);
    void ClearUserLeftGiftingActivities();
    void ClearDisabledActivities();

private:
    void CopyFrom(QV_Clan& clan, QV_ClanActivity& activity, const VXActivityRecord& record, ActivityType kind);
    void RememberLeaving(const std::string& userName, int64_t time);
    void ApplyGift(const QV_Clan& clan, QV_ClanActivity& activity, const Json& extraData, ActivityType kind);
    void ApplyNews(QV_Clan& clan, QV_ClanActivity& activity);
    void UpdateLatest(const QV_Clan& clan, const QV_ClanActivity& activity);
    bool HasLeftSince(const std::string& userName, int64_t time) const;
    template <class Condition> Activities ActivitiesWhere(Condition condition) const;

    std::map<std::string, PastMoment> m_leftOn; // when each former member has last left, by user name
};
