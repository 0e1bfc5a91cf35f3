// What alliances cost, how large they get, and how often their members' games ask for news.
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
    eCurrency costType = eCurrency::Cash; // of founding one
    int cost = 1000;
    ClanCreatRules createRules;
    int64_t donatedCardExpiry = 8640;     // until members no longer answer who has asked for something
    int oneClickdonatecount = 1;          // given at a time
    int requestExpiryTimeInSeconds = 600; // of his request to join
    int inviteExpiryTimeInSeconds = 900;  // of his invitation to another player
    int displayAmt = 50;                  // lines of chat that are kept
    int activity_poll_size = 10;
    int activity_refresh_time_sec = 30, members_refresh_time_sec = 50, notifications_poll_time_sec = 120;
    int InventoryRefreshUpdateTime = 120, InviteRefreshTime = 240, join_req_refresh_time_sec = 120;
    int leaderboards_refresh_time_sec = 40, refresh_boost_time_sec = 120;
    int InviteReceiveRefreshTime = 3600;       // until he may turn invitations on or off again
    int join_restriction_old_clan_sec = 86400; // until he may return to one that he has left

    /// The data file's, over what is packaged. No time is shorter than its shortest.
    static ClanRulesData Load();
    void Describe(Fields& f);
};
