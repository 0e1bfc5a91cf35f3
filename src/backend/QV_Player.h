// The player himself, as the backend knows him. There is one while he is logged in.
#pragma once

#include "backend/QV_Account.h"
#include "backend/QV_Friends.h"
#include "backend/QV_Session.h"

#include <cstdint>

class QV_Player : public QV_Account
{
public:
    std::string joined;          // in the backend's form of dates
    int64_t joinedTimestamp = 0; // in seconds since 1970, as all times here
    double joinedDays = 0.0;     // whole days since
    int64_t loggedInOn = 0;
    std::string prev_qv_version; // of the game, at his login before
    QV_Sessions sessions;        // his matches with others
    QV_Friends friends;
    std::vector<QV_FriendRequest> friendRequests; // of others, for him to answer
    std::vector<QV_GiftRequest> giftRequests, gifts;
    Texts devicesData; // when each of his devices was last used, the last ten

    /// This device is used now.
    void NoteDevice(const std::string& device, int64_t now);
    std::shared_ptr<const QV_User> CreateUser() const;
};
