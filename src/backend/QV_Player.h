// The player himself, as the backend knows him. There is one while he is logged in.
#pragma once

#include "backend/QV_Account.h"
#include "backend/QV_Friends.h"
#include "backend/QV_Gifts.h"
#include "backend/QV_Session.h"
#include "backend/QV_Wallet.h"
#include "backend/clans/QV_ClanInvites.h"
#include "backend/clans/QV_ClansLeft.h"
#include "backend/client/PastMoment.h"

#include <cstdint>

class VXClan;

// At rest: rewards to collect, which nobody gives.
class QV_Player : public QV_Account
{
public:
    std::string joined;          // in the backend's form of dates
    int64_t joinedTimestamp = 0; // in seconds since 1970, as all times here
    double joinedDays = 0.0;     // whole days since
    PastMoment loggedInOn;
    std::string prev_qv_version; // of the game, at his login before
    QV_Wallet wallet;
    QV_Sessions sessions; // his matches with others
    QV_Friends friends;
    std::vector<QV_FriendRequest> friendRequests; // of others, for him to answer
    QV_GiftRequests giftRequests;                 // likewise
    QV_Gifts gifts;
    Texts devicesData; // when each of his devices was last used, the last ten

    std::shared_ptr<QV_Clan> clan; // null while he is in none
    ClanRole clanRole = ClanRole::none;
    bool bIsClanOwner = false;
    PastMoment recentClanJoinedTimestamp; // when the game learnt of it
    PastMoment clanJoinedTimeStamp;
    QV_ClanInvites clanInvites;
    QV_ClansLeft clansLeftData;

    bool HasJoinedClan() const;
    /// He is in none, or among strangers whom an event has brought together.
    bool IsFreeToJoin() const;
    bool IsJoinedToClan(const std::string& clanId) const;
    /// The clan is his, or he helps to lead it.
    bool LeadsClan() const;
    /// The player is in that clan, or the clan has changed. While he is in another one, that stays.
    void InitializeClan(const VXClan& vxClan);
    void UpdateClanRole();
    void ClearClan();
    /// What the game keeps of an event for all members; empty data removes it. False where that changes nothing.
    bool UpdateClanExistingEventsData(const std::string& eventID, const std::string& dataStr, bool bSend = true);
    bool RemoveClanExistingEventsData(const std::vector<std::string>& eventsKeys);

    /// What runs out does so, seconds later.
    void Update(double delta);

    /// This device is used now.
    void NoteDevice(const std::string& device, int64_t now);
    std::shared_ptr<QV_User> CreateUser() const;
};
