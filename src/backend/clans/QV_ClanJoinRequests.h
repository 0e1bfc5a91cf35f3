// Requests of users who want to join the player's clan. Answered ones stay in the list until it is cleared.
#pragma once

#include "backend/async/QV_Enums.h"

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

struct QV_User;
struct VXClanMembershipRequest;

struct QV_ClanJoinRequest
{
    static constexpr int64_t never = 253402300799; // the last second of the year 9999

    std::string id;
    std::shared_ptr<QV_User> user; // the user who asks
    bool bAccepted = false, bExpired = false, bReplied = false;
    bool bFailed = false;  // the servers have refused the player's answer
    int64_t expiresAt = 0; // in seconds since 1970

    void CopyFrom(const VXClanMembershipRequest& request);
    VXClanMembershipRequest ToBackend() const;
};

class QV_ClanJoinRequests
{
public:
    std::vector<QV_ClanJoinRequest> requestList;
    int64_t lastTimeStamp = 0; // when the list was last received, in seconds since 1970

    /// Adds a request or updates a known one. Returns its index, and whether it is new.
    std::pair<size_t, bool> AddRequest(const VXClanMembershipRequest& request);
    bool IsJoiningRequestPresent(const std::string& uName) const; // At rest: a caller
    /// Removes the user's requests, because they have become a member.
    void RemoveRequests(const std::string& uName);
    int PendingReplies() const;
    void Empty() { *this = {}; }
};
