// The logged-in player's record at the backend. It exists while the player is logged in.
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

// The logged-in player. At rest: rewards that the player could collect, since no server gives any.
class QV_Player : public QV_Account
{
public:
    std::string joined;          // when the player joined the game, in the backend's format for dates
    int64_t joinedTimestamp = 0; // when the player joined the game, in seconds since 1970; so are all following times
    double joinedDays = 0.0;     // whole days since the player joined the game
    PastMoment loggedInOn;
    std::string prev_qv_version; // the game's version at the previous login. At rest: code that reads it
    QV_Wallet wallet;
    QV_Sessions sessions; // the player's matches against others
    QV_Friends friends;
    std::vector<QV_FriendRequest> friendRequests; // requests that the player hasn't answered
    QV_GiftRequests giftRequests;                 // requests for items that the player hasn't answered
    QV_Gifts gifts;
    Texts devicesData; // when each of the player's last ten devices was used

    std::shared_ptr<QV_Clan> clan; // null if the player is in no clan
    ClanRole clanRole = ClanRole::none;
    bool bIsClanOwner = false;
    PastMoment recentClanJoinedTimestamp; // when the game learned that the player has joined the clan
    PastMoment clanJoinedTimeStamp;
    QV_ClanInvites clanInvites;
    QV_ClansLeft clansLeftData;

    bool HasJoinedClan() const;
    /// Whether the player is in no clan, or only in one that was made for an event.
    bool IsFreeToJoin() const;
    bool IsJoinedToClan(const std::string& clanId) const;
    /// Whether the player is the clan's owner or one of its leaders.
    bool LeadsClan() const;
    /// Updates the player's clan after the player has joined it or it has changed. Does nothing if the player is in
    /// another one.
    void InitializeClan(const VXClan& vxClan);
    void UpdateClanRole();
    void ClearClan();
    // At rest: events of alliances that keep their data in the alliance's record. Today's events use SharedEventData.
    /// Stores an event's data for all members; empty data removes it. Returns false if nothing has changed.
    bool UpdateClanExistingEventsData(const std::string& eventID, const std::string& dataStr, bool bSend = true);
    bool RemoveClanExistingEventsData(const std::vector<std::string>& eventsKeys);

    /// Removes locks, invitations and requests whose time is over. `delta`: seconds since the last call.
    void Update(double delta);

    /// Notes that the player uses this device now.
    void RememberDevice(const std::string& device, int64_t now);
    std::shared_ptr<QV_User> CreateUser() const;
};
