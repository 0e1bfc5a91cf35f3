/*
 * Builds the alliance rules in layers. Load starts from the defaults in the header, lets the
 * game's data file overwrite them, and then raises values that are too low. The result of
 * GetObject is ignored, so the defaults stand for whatever it doesn't fill in.
 */
#include "social/alliance/ClanRulesData.h"

#include "core/data/iCDNEngineJSON.h"
#include "core/helpers/StringIdentifier.h"
#include "engine/base/Fields.h"

#include <algorithm>

ClanRulesData ClanRulesData::Load()
{
    ClanRulesData rules;
    (void)iCDNEngineJSON().GetObject(StringIdentifier::CDN_PATH_GAME_ALLIANCE, rules);
    // The pointers lead into the local `rules`, so the loop below changes the object that is
    // returned. activity_poll_size is a number of entries, not a time.
    const std::pair<int*, int> shortest[] = {
        {&rules.activity_refresh_time_sec, 30},   {&rules.activity_poll_size, 10},
        {&rules.members_refresh_time_sec, 50},    {&rules.notifications_poll_time_sec, 50},
        {&rules.InventoryRefreshUpdateTime, 120}, {&rules.InviteRefreshTime, 120},
        {&rules.InviteReceiveRefreshTime, 300},   {&rules.leaderboards_refresh_time_sec, 40},
        {&rules.join_req_refresh_time_sec, 60},   {&rules.join_restriction_old_clan_sec, 28800},
        {&rules.refresh_boost_time_sec, 60}};
    // A notifications_poll_time_sec of 20 becomes 50, while 200 stays 200.
    for (const auto& [value, least] : shortest) *value = std::max(*value, least);
    return rules;
}

void ClanCreatRules::Describe(Fields& f) { MEMBERS(f, clanMaxMembers, clanMinMembers); }

// At rest: nothing reads `donatedCardExpiry` yet.
void ClanRulesData::Describe(Fields& f)
{
    MEMBERS(f, costType, cost, createRules, donatedCardExpiry, oneClickdonatecount, requestExpiryTimeInSeconds);
    MEMBERS(f, inviteExpiryTimeInSeconds, displayAmt, activity_poll_size, activity_refresh_time_sec);
    MEMBERS(f, members_refresh_time_sec, notifications_poll_time_sec, InventoryRefreshUpdateTime, InviteRefreshTime);
    MEMBERS(f, join_req_refresh_time_sec, leaderboards_refresh_time_sec, refresh_boost_time_sec);
    MEMBERS(f, InviteReceiveRefreshTime, join_restriction_old_clan_sec);
}
