// Clans' invitations to the player.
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
    // the tag of a request that accepts an invitation is this text and the clan's id
    static constexpr const char* ClanInviteTag = "<<|^|>>_";

    std::string id; // id of the inviting clan
    std::string inviteID;
    ClanRole role = ClanRole::none; // the role that the player would get
    std::shared_ptr<QV_Clan> clan;
    bool bAccepted = false, bExpired = false, bReplied = false;
    PastMoment sentTimestamp;
    int64_t expiresAt = 0;      // when the invitation expires, in seconds since 1970
    double timeRemaining = 0.0; // seconds until the invitation expires
    bool IsRecent = false;      // true until the player has seen the invitation

    bool IsValid() const { return !bExpired && !bReplied; }
    std::string TimeRemainingStr() const;
    void CopyFrom(const VXGroupInvite& invite);
    void Update(double delta);
    void AcceptInvite() const; // At rest: a screen that calls this to accept the invitation
};

class QV_ClanInvites
{
public:
    std::vector<QV_ClanInvite> inviteList;
    PastMoment LatestInviteTimestamp; // time of the latest invitation that the player has seen

    /// Adds an invitation, and returns its index; absent if the player has removed it before.
    std::optional<size_t> AddInviteRequest(const VXGroupInvite& invite);
    /// Returns the invitation with this id; null if there is none.
    const QV_ClanInvite* GetInvite(const std::string& inviteID) const;
    std::vector<QV_ClanInvite> GetClanInvites(const std::string& clan_id) const;
    int PendingReplies() const;
    void RefreshLatestInviteTimestamp();
    /// Removes the clan's invitations, because the player has become a member.
    void RemoveClanInvites(const std::string& clan_id);
    void SetAccepted(const std::string& clan_id);
    void Update(double delta);

private:
    std::set<std::string> Ids; // ids of all invitations ever received
};
