/*
 * Checks the alliance's rules, its lists of requests and invitations, and the donations of its
 * members, mostly without a server. Time is what most of these depend on, so the tests set the
 * clocks themselves and put them back at the end, since the clocks are shared by the whole
 * program. The texts that are loaded are partly damaged or incomplete on purpose: what is readable
 * has to survive, and the rest falls back to defaults or is dropped.
 */
#include "backend/QV_User.h"
#include "backend/async/ServerClock.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/DateTime.h"
#include "engine/data/Text.h"
#include "social/alliance/AllianceLists.h"
#include "social/alliance/ClanRulesData.h"
#include "social/alliance/WalletDonation.h"
#include "support/DataFiles.h"

#include <gtest/gtest.h>

TEST(AllianceRules, KeepTheirShortestTimes)
{
    DataFiles files;
    files.Deliver("Alliance/_ClanRulesDataList.txt",
                  R"({"cost": 7, "activity_refresh_time_sec": 5, "join_restriction_old_clan_sec": 600})");
    const ClanRulesData rules = ClanRulesData::Load();
    EXPECT_EQ(rules.cost, 7);
    // Times below the minimum are raised to it: 5 becomes 30 seconds, and 600 becomes 28800, which
    // is eight hours. The cost has no such limit at 7 and is taken as it is.
    EXPECT_EQ(rules.activity_refresh_time_sec, 30);
    EXPECT_EQ(rules.join_restriction_old_clan_sec, 28800);
    EXPECT_EQ(rules.createRules.clanMaxMembers, 30) << "what the file leaves out stays";
}

class ListsOfAlliances : public testing::Test
{
protected:
    ListsOfAlliances() { SetTime(0); }
    ~ListsOfAlliances() override { DateTime::SetClock({}); }
    static void SetTime(int seconds)
    {
        // The time is captured by value and stands still until the next SetTime, so the limits can
        // be tested to the second.
        DateTime::SetClock([seconds] { return DateTime::FromUnixSeconds(1'790'000'000.0 + seconds); });
    }
    AllianceLists lists;
};

TEST_F(ListsOfAlliances, EndRequestsAndInvitationsInTime)
{
    lists.AttemptAddJoinRequest("oak");
    lists.AttemptAddInvite("Beth");
    EXPECT_FALSE(lists.GetAddInviteValid("Beth"));
    SetTime(599);
    // An invitation blocks another one to the same player for 900 seconds, and 900 - 599 leaves
    // 301. A join request ends after 600, so it still holds at 599 and is over at exactly 600.
    EXPECT_EQ(lists.SecondsToNextInvite("Beth"), 301);
    EXPECT_FALSE(lists.GetJoinRequestExpired("oak"));
    SetTime(600);
    EXPECT_TRUE(lists.GetJoinRequestExpired("oak"));
    SetTime(900);
    EXPECT_TRUE(lists.GetAddInviteValid("Beth")) << "the first one is over";
    // Asking must not count as inviting: only AttemptAddInvite starts the next 900 seconds.
    EXPECT_TRUE(lists.GetAddInviteValid("Beth")) << "no other one has gone out yet";
    lists.AttemptAddInvite("Beth");
    EXPECT_FALSE(lists.GetAddInviteValid("Beth"));
    lists.AttemptAddJoinRequest("oak");
    // Both entries were made at 900, so they now lie 87300 seconds in the future. They count as
    // over, or else they would block the player for more than a day.
    SetTime(-86'400);
    EXPECT_TRUE(lists.GetJoinRequestExpired("oak")) << "the clock was ahead";
    EXPECT_TRUE(lists.GetAddInviteValid("Beth"));
}

TEST_F(ListsOfAlliances, AreReadAgainAndSurviveDamage)
{
    lists.AttemptAddJoinRequest("oak");
    // refused: with this sign in its id, the invitation couldn't be read from the save again
    lists.AttemptAddInvite("a^b");
    lists.AddInvalidInvite("7");
    // The result tells whether the list has changed, so blocking the same user twice or an empty
    // name gives false.
    EXPECT_TRUE(lists.SetChatBlockedUser("troll", true));
    EXPECT_FALSE(lists.SetChatBlockedUser("troll", true));
    EXPECT_FALSE(lists.SetChatBlockedUser("", true));
    EXPECT_EQ(lists.PackAllianceInvites(), "");

    AllianceLists read;
    // Three broken entries precede the good one. They must be dropped without taking the entry for
    // "oak" with them.
    read.LoadAllianceJoinRequests("x!^^^!elm^soon!" + lists.PackAllianceJoinRequests());
    read.LoadInvalidInvites(lists.PackInvalidInvites());
    read.LoadChatBlockedUsers(lists.PackChatBlockedUsers());
    EXPECT_EQ(read.PackAllianceJoinRequests(), lists.PackAllianceJoinRequests());
    EXPECT_TRUE(read.IsInvalidInvite("7"));
    EXPECT_TRUE(read.IsChatBlocked("troll"));
}

TEST(Donations, AreWorthWhatTheyCostInGold)
{
    const WalletDonation donation = WalletDonation::Load("Ann", "12|5|1000|x|300#");
    EXPECT_EQ(donation.userName, "ann");
    EXPECT_EQ(donation.m_Credit.GoldValue(), 13) << "gold itself doesn't count";
    // The unreadable "x" and the missing sixth field become 0, and the second half, which is
    // absent from the text, is written as six zeros.
    EXPECT_EQ(donation.Pack(), "12|5|1000|0|300|0#0|0|0|0|0|0");
}

TEST(Donations, ListTheLargestGiversFirst)
{
    const int64_t now = DateTime::UtcNow().UnixSeconds();
    ServerClock::now = static_cast<double>(now);
    QV_Clan clan;
    std::string given;
    // The gifts are added from small to large, so the list has to reorder them. Sorted as text, 30
    // and 20 would come before 190.
    for (const auto& [name, cash] : {std::pair("ann", 20), {"beth", 30}, {"cy", 110}, {"di", 190}}) {
        clan.members.push_back(QV_User::Create(name));
        clan.customAttributes.Set(std::string("stats_") + name, Text::Format("{0}|0|{1}|0|0|0#", now, cash));
    }
    MemberDonationStats stats;
    stats.RefreshStatsForAllClanMembers(clan);
    for (const WalletDonation& donation : stats.List()) given += std::to_string(donation.m_Credit.m_cash) + " ";
    EXPECT_EQ(given, "190 110 30 20 ");
    ServerClock::now = 0.0;
}

TEST(Donations, CountForTheirWeekThoughTheServersClockWasAhead)
{
    const int64_t now = DateTime::UtcNow().UnixSeconds();
    ServerClock::now = static_cast<double>(now);
    QV_Clan clan;
    const auto give = [&](const std::string& name, int64_t time) {
        clan.members.push_back(QV_User::Create(name));
        clan.customAttributes.Set("stats_" + name, std::to_string(time) + "|5|1000|0|0|0#");
    };
    give("ann", now);
    // Beth's time stamp is 30 days, or 2592000 seconds, ahead of the server's clock. She stays in
    // the list, but her gift is worth 0, while the same gift from Ann counts.
    give("beth", now + 30 * 86'400);
    MemberDonationStats stats;
    stats.RefreshStatsForAllClanMembers(clan);
    ASSERT_EQ(stats.List().size(), 2u);
    EXPECT_GT(stats.List()[0].m_Credit.GoldValue(), 0);
    EXPECT_EQ(stats.List()[1].m_Credit.GoldValue(), 0) << "it would count in each week until then";
    ServerClock::now = 0.0;
}
