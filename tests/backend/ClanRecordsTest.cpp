// How the game reads the servers' replies about clans.
#include "backend/QV_Player.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/QV_Clan.h"
#include "backend/client/VXUser.h"
#include "backend/client/groups/VXClan.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

// Only COOP_7 sets isOfStrangers and only Rats sets membersStartEvents, so neither flag may bring
// the other with it.
TEST(ClanRecords, TellWhoLeads)
{
    struct Case
    {
        const char *name, *extras;
        bool isOfStrangers, membersStartEvents;
    };
    for (const Case& c : {Case{"Oak Hill", "", false, false},
                          {"COOP_7", "1798432000", true, false},
                          {"Rats", "nobody leads", false, true}}) {
        const Json reply =
            Json::Members{{"id", "1"}, {"name", c.name}, {"attributes", Json::Members{{"extras", c.extras}}}};
        const std::shared_ptr<QV_Clan> clan = QV_Clan::Create(*VXClan::Read(reply));
        EXPECT_EQ(clan->isOfStrangers, c.isOfStrangers) << c.name;
        EXPECT_EQ(clan->membersStartEvents, c.membersStartEvents) << c.name;
        // Clear must take back both flags, or a record used for another clan would keep those of
        // the last.
        clan->Clear();
        EXPECT_FALSE(clan->isOfStrangers || clan->membersStartEvents) << c.name;
    }
}

TEST(ClanRecords, KeepWhatMakesSense)
{
    // Good and bad values stand side by side, since a bad one may cost only itself: latitude
    // "nowhere" becomes 0.0, while longitude still gives 12.5.
    const Json reply = *Json::Parse(R"({"id": "01234567-89ab-cdef-0123-456789abcdef", "name": " \"Oak\" Hill ",
        "membership": "Invite", "max_member_count": 2, "member_count": 2, "resources": "{\"wood\":1}",
        "attributes": {"tag": "OAK", "latitude": "nowhere", "longitude": "12.5", "existingEventsData": "none",
            "_custom_colour": "green"},
        "profile_scores": {"wins": 1, "sum_wins": 7.9, "active_wins": 3, "e5": 2.5, "unknown": 1},
        "owner": {"attribs": {"username": "Ann"}}})");
    const std::shared_ptr<QV_Clan> clan = QV_Clan::Create(*VXClan::Read(reply));
    EXPECT_TRUE(clan->IsValid());
    EXPECT_TRUE(clan->IsFull());
    EXPECT_EQ(clan->id, "0123456789abcdef0123456789abcdef");
    EXPECT_EQ(clan->name, "Oak Hill");
    EXPECT_EQ(clan->privacy, ClanPrivacy::invite);
    EXPECT_EQ(clan->resources, R"({"wood":1})");
    EXPECT_EQ(clan->latitude, 0.0);
    EXPECT_EQ(clan->longitude, 12.5);
    EXPECT_EQ(clan->customAttributes["colour"].Text(), "green");
    // sum_wins 7.9 goes before wins 1 and loses its fraction, which gives 7, not 8.
    EXPECT_EQ(clan->profileScores.wins, 7) << "a sum counts for the number itself";
    EXPECT_EQ(clan->profileScores.aWins, 3);
    EXPECT_EQ(clan->profileScores.e[4], 2.5);

    clan->AddMember(QV_User::Create("Gil"), ClanRole::member);
    // The 2 came from the reply's member_count. Gil counts as one of those two, so the number
    // stays instead of rising to 3.
    EXPECT_EQ(clan->memberCount, 2) << "the other one isn't known yet";

    const auto somebody = [](const char* name, const char* misc = "") {
        auto user = VXUser::Make("username", name);
        user->SetAttribute("clanMiscData", misc);
        return user;
    };
    // A role in the list counts first, and an unknown one becomes member, as for Bo. An empty one
    // falls back on clan_role in the misc text, which makes Di co_leader. Cy and Flo have no
    // readable role and Ed claims to be owner, so these three are left out and the count becomes
    // 3.
    clan->CopyMembersFrom({{somebody("Ann"), "owner"},
                           {somebody("Bo"), "unheard of"},
                           {somebody("Cy"), ""},
                           {somebody("Di", R"({"clan_role": "co_leader"})"), ""},
                           {somebody("Ed", R"({"clan_role": "owner"})"), ""},
                           {somebody("Flo", "{broken"), ""}});
    std::vector<std::string> members;
    for (const auto& member : clan->members) members.push_back(member->userName + " " + EnumText(member->clanRole));
    EXPECT_THAT(members, ElementsAre("Ann owner", "Bo member", "Di co_leader"));
    EXPECT_EQ(clan->memberCount, 3);
    EXPECT_TRUE(clan->GetMember("ann")->bIsClanOwner);

    const std::shared_ptr<QV_Clan> same = QV_Clan::Create(*clan->ToBackend());
    EXPECT_EQ(same->customAttributes, clan->customAttributes);
    EXPECT_EQ(same->profileScores.wins, 7);
}
