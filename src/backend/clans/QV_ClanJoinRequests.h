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
    std::shared_ptr<QV_User> user; // the user who wants to join the clan
    bool bAccepted = false, bExpired = false, bReplied = false;
    bool bFailed = false;  // true if the servers have refused the player's answer to the request
    int64_t expiresAt = 0; // when the request expires, in seconds since 1970

    void CopyFrom(const VXClanMembershipRequest& request);
    VXClanMembershipRequest ToBackend() const;
};

class QV_ClanJoinRequests
{
public:
    std::vector<QV_ClanJoinRequest> requestList;
    int64_t lastTimeStamp = 0; // when the list arrived, in seconds since 1970. At rest: code that reads it

    /// Adds a request or updates a known one. Returns its index, and whether it is new.
    std::pair<size_t, bool> AddRequest(const VXClanMembershipRequest& request);
    // At rest: a user's profile that shows whether the user wants to join
    bool IsJoiningRequestPresent(const std::string& uName) const;
    /// Marks the user's requests as answered and expired, because the user has become a member.
    void RemoveRequests(const std::string& uName);
    int PendingReplies() const;
    void Empty() { *this = {}; }
};
