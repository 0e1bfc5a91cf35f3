// Prices and sizes of alliances, and how often their members' games ask for news.
#pragma once

#include "items/kinds/eCurrency.h"

#include <cstdint>

class Fields;

struct ClanCreatRules
{
    int clanMaxMembers = 30, clanMinMembers = 5;

    void Describe(Fields& f);
};

/// All times are in seconds.
struct ClanRulesData
{
    eCurrency costType = eCurrency::Cash; // currency of the price for founding an alliance
    int cost = 1000;
    ClanCreatRules createRules;
    int64_t donatedCardExpiry = 8640;     // seconds until a member's request for an item expires
    int oneClickdonatecount = 1;          // number of items that a member gives at a time
    int requestExpiryTimeInSeconds = 600; // seconds until a request to join expires
    int inviteExpiryTimeInSeconds = 900;  // seconds until an invitation to another player expires
    int displayAmt = 50;                  // number of chat lines that are kept
    int activity_poll_size = 10;
    int activity_refresh_time_sec = 30, members_refresh_time_sec = 50, notifications_poll_time_sec = 120;
    int InventoryRefreshUpdateTime = 120, InviteRefreshTime = 240, join_req_refresh_time_sec = 120;
    int leaderboards_refresh_time_sec = 40, refresh_boost_time_sec = 120;
    int InviteReceiveRefreshTime = 3600;       // seconds until the player may turn invitations on or off again
    int join_restriction_old_clan_sec = 86400; // seconds until a player may return to an alliance that they have left

    /// Returns the packaged rules, with the values that the servers' data file replaces. Times that are too short are
    /// raised to a minimum.
    static ClanRulesData Load();
    void Describe(Fields& f);
};
