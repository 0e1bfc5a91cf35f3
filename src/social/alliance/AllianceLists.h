// What only the player's own game keeps of alliances: whom he has asked to join, whom he has invited, which invitations
// are worth nothing, and whose chat he doesn't want to read. The save holds it.
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/data/DateTime.h"

#include <string>
#include <vector>

class AllianceLists
{
public:
    // Alliances that he has asked, by their ids, until the request runs out.
    bool GetJoinRequestValid(const std::string& id) const { return m_requests.contains(id); }
    bool GetJoinRequestExpired(const std::string& id) const;
    void AttemptAddJoinRequest(const std::string& id);
    /// False where there was none.
    bool AttemptRemoveJoinRequest(const std::string& id, bool save);

    // Players whom he has invited, by their user names.
    /// Whether he may be invited now.
    bool GetAddInviteValid(const std::string& userName) const { return SecondsToNextInvite(userName) == 0; }
    int64_t SecondsToNextInvite(const std::string& userName) const;
    void AttemptAddInvite(const std::string& userName);
    bool AttemptRemoveInvite(const std::string& userName);
    /// The player is in an alliance now: requests and invitations are settled.
    void ResetRequestsInvites();

    void AddInvalidInvite(const std::string& inviteID);
    bool IsInvalidInvite(const std::string& inviteID) const;
    const std::vector<std::string>& GetInvalidInvites() const { return m_invalidInvites; }
    void RemoveInvalidInvite(const std::string& inviteID);

    /// By the servers' ids of users.
    bool IsChatBlocked(const std::string& id) const;
    /// False where nothing has changed.
    bool SetChatBlockedUser(const std::string& id, bool block);

    std::string PackAllianceJoinRequests() const { return Pack(m_requests); }
    std::string PackAllianceInvites() const { return Pack(m_invites); }
    std::string PackInvalidInvites() const;
    std::string PackChatBlockedUsers() const;
    void LoadAllianceJoinRequests(const std::string& text) { m_requests = LoadTimes(text); }
    void LoadAllianceInvites(const std::string& text) { m_invites = LoadTimes(text); }
    void LoadInvalidInvites(const std::string& text);
    void LoadChatBlockedUsers(const std::string& text);

private:
    using Times = OrderedMap<std::string, DateTime>;
    static std::string Pack(const Times& times);
    static Times LoadTimes(const std::string& text);

    Times m_requests, m_invites; // until when each is open
    std::vector<std::string> m_invalidInvites, m_blockedUsers;
};
