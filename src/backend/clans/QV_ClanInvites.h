// The clans that would like to have the player.
#pragma once

#include "backend/async/QV_Enums.h"
#include "backend/client/PastMoment.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

class QV_Clan;
struct VXGroupInvite;

struct QV_ClanInvite
{
    static constexpr const char* ClanInviteTag = "<<|^|>>_"; // before the clan's id, in the tag of what accepts it

    std::string id; // the clan's
    std::string inviteID;
    ClanRole role = ClanRole::none; // that he would have
    std::shared_ptr<QV_Clan> clan;
    bool bAccepted = false, bExpired = false, bReplied = false;
    PastMoment sentTimestamp;
    int64_t expiresAt = 0;      // in seconds since 1970
    double timeRemaining = 0.0; // seconds
    bool IsRecent = false;      // he hasn't seen it yet

    bool IsValid() const { return !bExpired && !bReplied; }
    std::string TimeRemainingStr() const;
    void CopyFrom(const VXGroupInvite& invite);
    void Update(double delta);
    void AcceptInvite() const;
};

class QV_ClanInvites
{
public:
    std::vector<QV_ClanInvite> inviteList;
    PastMoment LatestInviteTimestamp; // of those that he has seen

    /// Its place in the list. Absent for one that was removed before.
    std::optional<size_t> AddInviteRequest(const VXGroupInvite& invite);
    /// Null where there is none.
    const QV_ClanInvite* GetInvite(const std::string& inviteID) const;
    std::vector<QV_ClanInvite> GetClanInvites(const std::string& clan_id) const;
    int PendingReplies() const;
    void RefreshLatestInviteTimestamp();
    /// The player is in that clan now: its invitations are settled.
    void RemoveClanInvites(const std::string& clan_id);
    void SetAccepted(const std::string& clan_id);
    void Update(double delta);

private:
    std::set<std::string> Ids; // of all that ever came
};
