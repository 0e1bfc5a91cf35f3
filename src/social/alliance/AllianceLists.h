// What the save keeps of alliances for this player alone: the alliances that they have asked to join, the players whom
// they have invited, invitations that are no longer valid, and players whose chat is muted.
#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/data/DateTime.h"

#include <string>
#include <vector>

class AllianceLists
{
public:
    // These functions are about the player's requests to join alliances, given by the alliances' ids. Requests are kept
    // until they expire.
    bool GetJoinRequestValid(const std::string& id) const { return m_requests.contains(id); }
    bool GetJoinRequestExpired(const std::string& id) const;
    void AttemptAddJoinRequest(const std::string& id);
    /// Deletes the request. Returns false if there was none.
    bool AttemptRemoveJoinRequest(const std::string& id, bool save);

    // These functions are about players whom this player has invited, given by their user names.
    /// Whether the user may be invited now. At rest: nothing calls this yet.
    bool GetAddInviteValid(const std::string& userName) const { return SecondsToNextInvite(userName) == 0; }
    int64_t SecondsToNextInvite(const std::string& userName) const;
    void AttemptAddInvite(const std::string& userName);
    bool AttemptRemoveInvite(const std::string& userName);
    /// Called when the player has joined an alliance: deletes all requests and invitations, which aren't needed any
    /// more.
    void ResetRequestsInvites();

    void AddInvalidInvite(const std::string& inviteID);
    bool IsInvalidInvite(const std::string& inviteID) const;
    const std::vector<std::string>& GetInvalidInvites() const { return m_invalidInvites; }
    void RemoveInvalidInvite(const std::string& inviteID);

    /// Whether the player has muted the chat of this user, given by the id at the servers.
    bool IsChatBlocked(const std::string& id) const;
    /// Mutes the user's chat, or ends this. Returns false if nothing has changed.
    // At rest: nothing calls this yet, since QV_ChatHandler mutes users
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

    Times m_requests, m_invites; // when each request or invitation expires
    std::vector<std::string> m_invalidInvites, m_blockedUsers;
};
