// Clans on the server, with requests of the members' devices.
#include "engine/data/KeptFiles.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Text.h"
#include "support/servers/ServerCalls.h"

#include <future>
#include <gmock/gmock.h>
#include <set>

namespace {

/// A server with clans. Each player signs up with a device that has the player's name.
class ClanServer : public testing::Test
{
protected:
    // The device given last to Tell bears the player's own name, so a later request with that name
    // as device comes from the same player. Sign-up has to precede whatever a test does in a
    // player's name.
    void SignUp(const std::vector<std::string>& names)
    {
        for (const std::string& name : names) Tell(server, "profile/username/" + name + "/new", {}, name);
    }
    // Founds a clan as owner and returns its id. The fields in more follow the name and the
    // attributes, so a test can add a member limit, a membership or a once key. The tag OAK is
    // fixed here, and expectations below count on it.
    std::string Found(const std::string& owner, const std::string& name, const Form& more = {})
    {
        Form fields{{"name", name}, {"attributes", R"({"tag":"OAK","customData":"{}"})"}};
        fields.insert(fields.end(), more.begin(), more.end());
        return Tell(server, "groups/clan/user/username/" + owner + "/new", fields, owner)["clan"]["id"].Text();
    }
    /// Sends a player's request about a clan, with the player's name in the path as in most requests.
    Json Do(const std::string& who, const std::string& clan, const std::string& what, const Form& fields = {})
    {
        return Tell(server, "groups/clan/" + clan + "/user/username/" + who + "/" + what, fields, who);
    }
    // Some paths don't name the player who asks, so the form does. That name alone proves nothing:
    // the device goes to Tell separately, and a test can let the two differ, as with As("Ann")
    // sent by Di's device, which is denied.
    static Form As(const std::string& who, Form fields)
    {
        fields.insert(fields.end(), {{"mode", "username"}, {"id", who}});
        return fields;
    }
    // Gives the members in the server's order as one text, such as "Ann owner; Bo member; ". The
    // blank after the last semicolon belongs to it, so exact comparisons need it.
    std::string RolesOf(const std::string& clan)
    {
        std::string roles;
        // The reply gets a name so that it outlives the loop below. As a temporary within the
        // loop's range, it could be gone before the first member is read.
        const Json members = Ask(server, "groups/clan/" + clan + "/members")["members"];
        for (const Json& member : members.AllItems())
            roles += member["attribs"]["username"].Text() + " " + member["role"].Text() + "; ";
        return roles;
    }
    // Asking for the messages also takes them away: a second call gives just what has arrived
    // since. So call it once for one expectation, or once without looking to clear what came
    // before.
    std::vector<std::string> MessagesTo(const std::string& who)
    {
        std::vector<std::string> told;
        const Json waiting = Ask(server, "notifications/username/" + who, who)["notifications"]["msgs"];
        for (const Json& message : waiting.AllItems()) told.push_back(message["msg"].Text());
        return told;
    }

    // The folder must stay declared before the server. Members are made in this order and
    // destroyed in reverse, so the folder exists when the server gets its path and is still there
    // when the server goes.
    TemporaryFolder folder;
    BackendServer server{{.folder = folder.Path(), .isForDevelopment = true}};
};

}

TEST_F(ClanServer, KeepsAClanThatOthersFindJoinAndLeave)
{
    SignUp({"Ann", "Bo", "Cy"});
    const std::string clan = Found("Ann", "Oak Hill", {{"max_member_count", "2"}});
    // Both query fields of one search apply together. The searches below show that a tag is
    // compared without regard to case (oak finds OAK), that ~= finds a part of a name, and that a
    // clan with one member fails member_count<1.
    const auto search = [&](const std::string& query) {
        return Tell(server, "groups/clan/search", {{"query", query}, {"query", "npc=False"}})["clans"].Count();
    };
    EXPECT_EQ(search("attributes.tag=oak"), 1u);
    EXPECT_EQ(search("name~=hill"), 1u);
    EXPECT_EQ(search("member_count<1"), 0u);
    EXPECT_EQ(Do("Bo", clan, "join")["existing_member"], Json(false));
    // Joining again is no error; existing_member tells the two answers apart, and Bo takes no
    // second place. Ann and Bo now fill the two places, so Cy is refused.
    EXPECT_EQ(Do("Bo", clan, "join")["existing_member"], Json(true));
    EXPECT_EQ(ErrorOf(Do("Cy", clan, "join")), "E_GROUP_MEMBERSHIP_FULL");

    EXPECT_EQ(Ask(server, "profile/username/Bo", "Bo")["groups"]["clan"]["role"]["name"].Text(), "member");
    EXPECT_EQ(Ask(server, "groups/clan/" + clan)["clan"]["owner"]["attribs"]["username"].Text(), "Ann");
    // The second server knows nothing but what is in the folder, so the changes have to be written
    // out before it reads. Its count of 2 shows that Bo's join was kept.
    EXPECT_TRUE(KeptFiles::Finish());
    EXPECT_EQ(Ask(BackendServer({.folder = folder.Path()}), "groups/clan/" + clan)["clan"]["member_count"].Int(), 2);

    Do("Ann", clan, "leave");
    EXPECT_EQ(RolesOf(clan), "Bo owner; ") << "it is never without one";
    const Json news = Ask(server, "groups/clan/" + clan + "/activities?limit=1", "Bo")["activities"][0];
    EXPECT_EQ(news["extra_data"]["cur_owner"]["id"].Text(), "Ann")
        << "the news should tell Bo whose place as owner Bo has taken";
    Do("Bo", clan, "leave");
    // When Bo left, the clan went with its last member. A repeated request to leave must still
    // succeed though there is no clan left to leave, since the game can't tell a lost answer from
    // a lost request.
    EXPECT_EQ(ErrorOf(Do("Bo", clan, "leave")), "") << "the answer may have been lost";
    EXPECT_EQ(ErrorOf(Ask(server, "groups/clan/" + clan)), "E_GROUP_NOT_FOUND");
    EXPECT_EQ(Ask(server, "profile/username/Bo", "Bo")["groups"].Count(), 0u);
}

TEST_F(ClanServer, GoesWithItsLastMemberHoweverMuchItsEventsHaveLeft)
{
    SignUp({"Ann"});
    const std::string clan = Found("Ann", "Oak Hill");
    // These 600'000 characters of event data are still stored when the last member leaves. Leaving
    // must work all the same, and the player's profile must no longer name the clan.
    const std::string map = R"([{"key":"Nightx0:0:0:1","value":")" + std::string(600'000, 'm') + "\"}]";
    EXPECT_EQ(ErrorOf(Tell(server, "storage/groups/clan/" + clan + "/latestVersion", As("Ann", SaveOf(map)), "Ann")),
              "");
    EXPECT_EQ(ErrorOf(Do("Ann", clan, "leave")), "");
    EXPECT_FALSE(Ask(server, "profile/username/Ann")["groups"].Has("clan"));
}

/// The operator deletes the owner's account while the servers are stopped. The clan must get another owner.
TEST_F(ClanServer, GetsAnotherOwnerWhereTheAccountOfTheFirstWasDeleted)
{
    SignUp({"Ann", "Bo", "Cy"});
    const std::string clan = Found("Ann", "Oak Hill"), left = Found("Cy", "Night Shift");
    Do("Bo", clan, "join");
    Result<Sqlite> database = Sqlite::Open(folder / "servers.db");
    // This removes Ann and Cy, as Bo's record is the one that contains "Bo" in quotes. Because of
    // the quotes, a longer name that merely starts with these letters wouldn't count as Bo's.
    ASSERT_TRUE(database->Run("delete from documents where kind = 'player' and text not like '%\"Bo\"%'"));
    // A new server on the same folder has to mend the clans from what it finds. Oak Hill loses
    // Ann, so Bo becomes owner of a clan of one. Night Shift had nobody but Cy, so it disappears
    // instead of staying without an owner.
    const BackendServer later{{.folder = folder.Path()}};
    const Json members = Ask(later, "groups/clan/" + clan + "/members")["members"];
    ASSERT_EQ(members.Count(), 1u);
    EXPECT_EQ(members[0]["role"].Text(), "owner");
    EXPECT_EQ(Ask(later, "groups/clan/" + clan)["clan"]["member_count"].Int(), 1);
    EXPECT_EQ(ErrorOf(Ask(later, "groups/clan/" + left)), "E_GROUP_NOT_FOUND");
}

/// If a clan's owner no longer plays, it must get another one. Otherwise, nobody could enlist it for a war, or let
/// others in.
TEST_F(ClanServer, GetsAnotherOwnerWhereTheFirstHasStoppedPlaying)
{
    SignUp({"Ann", "Bo", "Cy", "Di"});
    const std::string clan = Found("Ann", "Oak Hill");
    for (const char* member : {"Bo", "Cy", "Di"}) Do(member, clan, "join");
    Tell(server, "groups/clan/" + clan + "/username/Ann/promote",
         {{"user:mode", "username"}, {"user:id", "Bo"}, {"target_role", "co_leader"}}, "Ann");
    const DateTime now = DateTime::UtcNow();
    // Puts the servers' clock at the given day after now and lets these players log in. Days count
    // from the same fixed moment, so visit(29) after visit(20) means day 29, not day 49. An empty
    // list just lets time pass.
    const auto visit = [&](int day, const std::vector<const char*>& who) {
        DateTime::SetClock([=] { return now + TimeSpan::FromSeconds(day * 86400.0); });
        for (const std::string name : who) Tell(server, "profile/username/" + name + "/login", {}, name);
    };
    visit(20, {"Bo", "Cy", "Di"});
    visit(29, {"Cy", "Di"});
    // Ann was last there on day 0 and still leads after 29 days. On day 31 she has been away too
    // long and falls back to member. Cy, a plain member seen on day 29, goes before the co-leader
    // Bo, who was last seen on day 20.
    EXPECT_THAT(RolesOf(clan), testing::HasSubstr("Ann owner"));
    visit(31, {});
    EXPECT_THAT(RolesOf(clan), testing::AllOf(testing::HasSubstr("Ann member"), testing::HasSubstr("Bo co_leader"),
                                              testing::HasSubstr("Cy owner")));
    visit(90, {});
    EXPECT_THAT(RolesOf(clan), testing::HasSubstr("Cy owner")) << "nobody plays";
    SignUp({"Eve"});
    Do("Eve", clan, "join");
    // Eve joined while the clock stood at day 90. On day 91 she is the one who plays, but a day's
    // membership doesn't make her owner. On day 121 she has been in the clan for 31 days and was
    // seen 3 days ago, so she takes over from Cy.
    visit(91, {"Eve"});
    EXPECT_THAT(RolesOf(clan), testing::HasSubstr("Cy owner")) << "a newcomer could dissolve it";
    visit(118, {"Eve"});
    visit(121, {});
    EXPECT_THAT(RolesOf(clan), testing::HasSubstr("Eve owner"));
    // The clock is shared by the whole process. Without this, later tests would run with the
    // servers' time still at day 121.
    DateTime::SetClock({});
}

TEST_F(ClanServer, LosesDeletedMembersOnceTheDiskTakesChangesAgain)
{
    SignUp({"Ann", "Bo"});
    const std::string clan = Found("Ann", "Oak Hill");
    Do("Bo", clan, "join");
    Result<Sqlite> database = Sqlite::Open(folder / "servers.db");
    ASSERT_TRUE(database->Run("delete from documents where kind = 'player' and text like '%\"Bo\"%'"));
    // The trigger stands for a full disk, but for clans' records alone: updating one is aborted,
    // while reading still works. The new server therefore can't store the clan without Bo. It must
    // start nevertheless and go on telling the count that the disk has, 2.
    ASSERT_TRUE(database->Run("create trigger full before update on documents when old.kind = 'clan' "
                              "begin select raise(abort, 'no room'); end"));
    const BackendServer later{{.folder = folder.Path()}};
    const auto count = [&] { return Ask(later, "groups/clan/" + clan)["clan"]["member_count"].Int(); };
    EXPECT_EQ(count(), 2);
    ASSERT_TRUE(database->Run("drop trigger full"));
    // The clock goes 61 seconds ahead so that the server's next try is due. The time is taken
    // once, in the capture, so this clock then stands still.
    DateTime::SetClock([then = DateTime::UtcNow()] { return then + TimeSpan::FromSeconds(61.0); });
    EXPECT_EQ(count(), 1);
    DateTime::SetClock({});
}

/// Damaged records of a clan and a player, for example after the disk lost a sector, must not keep the servers from
/// starting.
TEST_F(ClanServer, StartsThoughAClanAndAPlayerAreDamaged)
{
    SignUp({"Ann", "Bo", "Cy"});
    const std::string lost = Found("Ann", "Oak Hill"), clan = Found("Bo", "Elm Hill");
    Do("Cy", clan, "join");
    Result<Sqlite> database = Sqlite::Open(folder / "servers.db");
    // Cutting a record to its first 20 characters leaves it broken JSON. This hits the clan Oak
    // Hill and the player Cy. The player is matched by the username field, not by the bare name,
    // so that a player's record which mentions Cy elsewhere isn't damaged too.
    ASSERT_TRUE(database->Run("update documents set text = substr(text, 1, 20) where (kind = 'clan' and text like "
                              "'%Oak Hill%') or (kind = 'player' and text like '%\"username\":\"Cy\"%')"));
    // The second start has to cope with whatever the first one left on the disk. Both must show
    // Elm Hill alone, with a count of 1: Cy can't be read any more, so Bo is the one member left.
    for (int start = 1; start <= 2; ++start) {
        const BackendServer later{{.folder = folder.Path()}};
        const Json clans = Tell(later, "groups/clan/search")["clans"];
        ASSERT_EQ(clans.Count(), 1u);
        EXPECT_EQ(clans[0]["member_count"].Int(), 1);
        EXPECT_EQ(ErrorOf(Ask(later, "groups/clan/" + lost)), "E_GROUP_NOT_FOUND");
    }
}

TEST_F(ClanServer, FindsClansHoweverManyThereAre)
{
    BackendServer many;
    for (int i = 0; i <= 5000; ++i) many.AddClan({.name = "Oak" + std::to_string(i), .membership = "open"});
    many.AddClan({.name = "5000", .membership = "open"});
    const auto search = [&](const char* name) {
        const Json found =
            Tell(many, "groups/clan/search",
                 {{"query", name}, {"query", "membership=open"}, {"query", "npc=False"}, {"limit", "1"}});
        return found["clans"][0]["name"].Text();
    };
    // Among Oak0 to Oak5000 just the last contains ak5000, so a search that stopped after some
    // number of clans would miss it. The limit of 1 leaves the best match alone in the reply.
    EXPECT_EQ(search("name~=ak5000"), "Oak5000");
    EXPECT_EQ(search("name~=5000"), "5000") << "rather than one that ends so";
    std::set<std::string> shown;
    // All 5002 clans fit this search, yet a reply holds one. Ten identical searches must therefore
    // not bring the same clan ten times.
    for (int i = 0; i < 10; ++i) shown.insert(search("member_count<30"));
    EXPECT_GT(shown.size(), 1u) << "else nobody would ever come into a new one";
}

TEST_F(ClanServer, HidesGroupsOfStrangersInTheSearchForClans)
{
    BackendServer old;
    for (int i = 0; i < 100; ++i) old.AddClan({.name = "COOP_" + std::to_string(i), .membership = "open"});
    old.AddClan({.name = "Oak Hill", .membership = "open"});
    // Gives the name if exactly one clan was found and otherwise the number, so a failure shows
    // how many came back. The limit of 20 is less than the 100 groups of strangers, which could
    // otherwise fill the reply and crowd out Oak Hill.
    const auto search = [&](const char* query) {
        const Json found = Tell(old, "groups/clan/search", {{"query", query}, {"limit", "20"}})["clans"];
        return found.Count() == 1 ? found[0]["name"].Text() : std::to_string(found.Count());
    };
    EXPECT_EQ(search("member_count<30"), "Oak Hill") << "members who never came back have left the others there";
    EXPECT_EQ(search("name=COOP_7"), "COOP_7")
        << "an event sends the player to this group, so a search for its name should find it";
}

TEST_F(ClanServer, LetsTheOwnerChooseWhoComesInAndTellsThem)
{
    SignUp({"Ann", "Bo", "Cy", "Di"});
    const std::string clan = Found("Ann", "Oak Hill", {{"membership", "closed"}, {"max_member_count", "3"}});
    // Answers join requests as the given player, on that player's device. One answer can cover
    // several request ids, and the whole list travels as JSON text in a single form field. The
    // role beside it is what those accepted get, here rookie.
    const auto answer = [&](const char* who, bool accept, const std::vector<std::string>& requests) {
        const Json ids = Json::Items(requests.begin(), requests.end());
        const Json answers = Json::Items{Json::Members{{"accept", accept}, {"request_ids", ids}}};
        return Tell(server, "groups/clan/" + clan + "/membership/requests",
                    As(who, {{"requests", answers.Write()}, {"role", "rookie"}}), who);
    };
    // As the clan is closed, join lets nobody in but leaves a request, whose id the owner needs
    // for the answer. While it waits, a second one by the same player is refused.
    const std::string ofBo = Do("Bo", clan, "join")["membership_request_id"].Text();
    const std::string ofCy = Do("Cy", clan, "join")["membership_request_id"].Text();
    const std::string ofDi = Do("Di", clan, "join")["membership_request_id"].Text();
    EXPECT_EQ(ErrorOf(Do("Bo", clan, "join")), "E_GROUP_CLAN_MEMBERSHIP_REQUEST_PENDING");
    EXPECT_EQ(ErrorOf(answer("Bo", true, {ofBo})), "E_GROUP_CLAN_PERMISSION_DENIED");
    // Ann has one of the 3 places, so two are free and three requests don't fit. The server must
    // find this out before it lets in the first.
    EXPECT_EQ(ErrorOf(answer("Ann", true, {ofBo, ofCy, ofDi})), "E_GROUP_MEMBERSHIP_FULL");
    EXPECT_EQ(RolesOf(clan), "Ann owner; ") << "all of them or none";
    EXPECT_EQ(answer("Ann", true, {ofBo})["failed_requests"].Count(), 0u);
    EXPECT_EQ(answer("Ann", true, {ofBo})["failed_requests"].Count(), 1u);
    answer("Ann", false, {ofCy});
    EXPECT_EQ(RolesOf(clan), "Ann owner; Bo rookie; ");
    EXPECT_THAT(MessagesTo("Bo"), testing::ElementsAre("clan_membership_accepted"));
    EXPECT_THAT(MessagesTo("Cy"), testing::ElementsAre("clan_membership_rejected"));

    const std::string invites = "groups/clan/user/username/Cy/invites";
    // An invite lets Cy into the closed clan without a further request. It is bound to the player
    // it names, so Di can't use its id, and it is gone after use. No role was chosen for Cy, who
    // thus comes in as member, not rookie.
    Tell(server, "groups/clan/" + clan + "/invites", As("Ann", {{"users", R"([{"mode":"username","id":"Cy"}])"}}),
         "Ann");
    const std::string invite = Ask(server, invites, "Cy")["clan_invites"][0]["id"].Text();
    EXPECT_EQ(ErrorOf(Do("Di", clan, "join", {{"invite_id", invite}})), "E_GROUP_CLAN_INVITE_EXPIRED") << "it's Cy's";
    Do("Cy", clan, "join", {{"invite_id", invite}});
    EXPECT_EQ(RolesOf(clan), "Ann owner; Bo rookie; Cy member; ");
    EXPECT_EQ(Ask(server, invites, "Cy")["clan_invites"].Count(), 0u);
}

TEST_F(ClanServer, LetsInAPlayerWhomAnEventPutAmongStrangers)
{
    SignUp({"Ann", "Bo", "Cy"});
    const std::string clan = Found("Ann", "Oak Hill", {{"membership", "closed"}});
    const std::string ofBo = Do("Bo", clan, "join")["membership_request_id"].Text();
    const std::string strangers = Found("Cy", "COOP_7");
    // Joining the strangers must not cancel Bo's waiting request to Oak Hill, nor block its
    // acceptance later. When Ann accepts, Bo moves over and the strangers are left with Cy.
    Do("Bo", strangers, "join");
    EXPECT_EQ(RolesOf(strangers), "Cy owner; Bo member; ");
    const Json answer = Json::Items{Json::Members{{"accept", true}, {"request_ids", Json::Items{ofBo}}}};
    const Json done =
        Tell(server, "groups/clan/" + clan + "/membership/requests", As("Ann", {{"requests", answer.Write()}}), "Ann");
    EXPECT_EQ(done["failed_requests"].Count(), 0u) << "Bo has asked to join, so Ann should be able to accept Bo";
    EXPECT_EQ(RolesOf(clan), "Ann owner; Bo member; ");
    EXPECT_EQ(RolesOf(strangers), "Cy owner; ");
    EXPECT_THAT(MessagesTo("Bo"), testing::ElementsAre("clan_membership_accepted"));
    Tell(server, "groups/clan/" + clan, As("Ann", {{"membership", "open"}}), "Ann");
    Do("Cy", clan, "join");
    EXPECT_EQ(RolesOf(clan), "Ann owner; Bo member; Cy member; ") << "nobody has to leave them first";
}

TEST_F(ClanServer, ChecksTheRightsOfEachMember)
{
    // The steps build on each other, as what a player may do depends on the role that an earlier
    // step gave. Bo is member, then co_leader, then owner, while Ann goes from owner to member. A
    // step put elsewhere may get another answer.
    SignUp({"Ann", "Bo", "Cy", "Di", "Eve"});
    const std::string clan = Found("Ann", "Oak Hill"), here = "groups/clan/" + clan;
    for (const char* name : {"Bo", "Cy", "Di"}) Do(name, clan, "join");
    const auto on = [](const char* whom, const char* role = "") {
        Form form{{"user:mode", "username"}, {"user:id", whom}};
        if (*role) form.push_back({"target_role", role});
        return form;
    };
    // The path says in whose name the change is made, the device who really asks. They are the
    // same player unless a test passes a device, as where Bo's device claims to be Ann.
    const auto change = [&](const char* who, const char* what, const Form& fields, const char* device = nullptr) {
        return ErrorOf(Tell(server, here + "/username/" + who + "/" + what, fields, device ? device : who));
    };
    const auto rename = [&](const char* who, const Form& more) {
        return ErrorOf(Tell(server, here, As(who, more), who));
    };
    const std::string denied = "E_GROUP_CLAN_PERMISSION_DENIED";
    EXPECT_EQ(change("Ann", "promote", on("Bo", "co_leader"), "Bo"), denied) << "Bo can't act in Ann's name";
    EXPECT_EQ(change("Bo", "promote", on("Bo", "co_leader")), denied);
    EXPECT_EQ(change("Ann", "promote", on("Bo", "co_leader")), "");
    // Promoting stops at co_leader even for the owner. The clan changes hands through
    // ownership/transfer, which is open to Ann further down and refused to the co-leader Bo.
    EXPECT_EQ(change("Ann", "promote", on("Cy", "owner")), denied);
    EXPECT_EQ(change("Bo", "demote", on("Ann", "member")), denied);
    EXPECT_EQ(change("Bo", "demote", on("Cy", "rookie")), "");
    EXPECT_EQ(change("Bo", "ownership/transfer", on("Bo")), denied);
    EXPECT_EQ(ErrorOf(Do("Cy", clan, "remove", on("Di"))), denied);
    EXPECT_EQ(ErrorOf(Do("Eve", clan, "remove", on("Di"))), denied);
    EXPECT_EQ(ErrorOf(Do("Bo", clan, "remove", on("Di"))), "");
    EXPECT_THAT(MessagesTo("Di"), testing::ElementsAre("clan_member_removed"));
    EXPECT_EQ(rename("Cy", {{"name", "Cy's"}}), denied);
    // The request succeeds for the sake of existingEventsData, though Cy as rookie may not change
    // the rest. The name and the tag in it are dropped without an error, so the checks below have
    // to read the clan to see that these stayed Oak Hill and OAK.
    EXPECT_EQ(rename("Cy", {{"name", "Cy's"}, {"attributes", R"({"existingEventsData":"3","tag":"CY"})"}}), "");
    EXPECT_EQ(rename("Bo", {{"name", ""}}), "E_GROUP_ATTR_VALIDATION_FAILED");
    const Json told = Ask(server, here)["clan"];
    EXPECT_EQ(told["name"].Text(), "Oak Hill");
    EXPECT_EQ(told["attributes"]["tag"].Text(), "OAK");
    EXPECT_FALSE(told["attributes"].Has("existingEventsData")) << "how far the clan has come is its members' affair";
    EXPECT_EQ(Ask(server, here, "Cy")["clan"]["attributes"]["existingEventsData"].Text(), "3")
        << "any member who plays for the clan may tell how far its event is";
    EXPECT_TRUE(told["wallet"].IsNull()) << "a stranger asks";
    EXPECT_FALSE(Ask(server, here, "Cy")["clan"]["wallet"].IsNull()) << "a member does";
    // Both questions come without a device. Naming Cy in the query or in the path gives the
    // stranger's view, without the wallet, since the right to more comes from the device.
    for (const Json& clanOfCy :
         {Ask(server, here + "?mode=username&id=Cy")["clan"], Ask(server, "profile/username/Cy")["groups"]["clan"]}) {
        EXPECT_EQ(clanOfCy["name"].Text(), "Oak Hill");
        EXPECT_TRUE(clanOfCy["wallet"].IsNull()) << "who only names one doesn't";
    }
    EXPECT_EQ(
        change("Ann", "ownership/transfer", {{"user:mode", "username"}, {"user:id", "Bo"}, {"new_role", "member"}}),
        "");
    EXPECT_EQ(RolesOf(clan), "Ann member; Bo owner; Cy rookie; ");

    const std::string trail = "groups/clan/user/username/Di/history";
    EXPECT_EQ(Tell(server, trail, {{"evt", "CLAN_MEMBER_REMOVED"}}, "Di")["events"].Count(), 1u);
    EXPECT_EQ(ErrorOf(Tell(server, trail, {}, "Ann")), "E_ILLEGAL_LOGIN");
    const Json feed = Ask(server, here + "/activities?start=0&limit=1", "Bo")["activities"];
    EXPECT_EQ(feed[0]["activity_type"].Text(), "CLAN_OWNERSHIP_TRANSFER");
    EXPECT_EQ(feed[0]["extra_data"]["new_owner"]["id"].Text(), "Bo");
    EXPECT_EQ(feed[0]["creator"]["attribs"]["username"].Text(), "Ann")
        << "the feed should tell Bo what Ann did, not what Bo did";
    EXPECT_EQ(ErrorOf(Tell(server, here + "/delete", As("Ann", {{"force", "1"}}), "Ann")), denied);
    // This clears what Cy has been told so far. Otherwise, earlier messages could stand beside
    // clan_dissolved, and the exact comparison below would fail.
    MessagesTo("Cy");
    Tell(server, here + "/delete", As("Bo", {{"force", "1"}}), "Bo");
    EXPECT_THAT(MessagesTo("Cy"), testing::ElementsAre("clan_dissolved"));
}

TEST_F(ClanServer, DoesOnceWhatTwoWantAtTheSameMoment)
{
    SignUp({"Ann", "Bo", "Cy", "Di", "Ed"});
    const std::string clan = Found("Ann", "Oak Hill", {{"max_member_count", "4"}});
    for (const char* name : {"Bo", "Cy"}) Do(name, clan, "join");
    const auto change = [&](const std::string& who, const std::string& whom, const char* role) {
        const Form form{{"user:mode", "username"}, {"user:id", whom}, {"target_role", role}};
        return Tell(server, "groups/clan/" + clan + "/username/" + who + "/promote", form, who);
    };
    EXPECT_EQ(ErrorOf(change("Ann", "Bo", "co_leader")), "");

    // Two players want the clan's last free place. Only one may get it.
    std::vector<std::future<Json>> replies;
    // The name is captured by value, since the loop variable changes while the threads run. Ann,
    // Bo and Cy hold three of the 4 places, so one of the two joins must fail.
    for (const char* who : {"Di", "Ed"})
        replies.push_back(std::async(std::launch::async, [&, who] { return Do(who, clan, "join"); }));
    int full = 0;
    for (std::future<Json>& reply : replies) full += ErrorOf(reply.get()) == "E_GROUP_MEMBERSHIP_FULL";
    EXPECT_EQ(full, 1);
    EXPECT_EQ(Ask(server, "groups/clan/" + clan + "/members")["members"].Count(), 4u);

    // The next case: two leaders promote Cy to co-leader at once. Cy must then be co-leader, not leader.
    replies.clear();
    for (const char* who : {"Ann", "Bo"})
        replies.push_back(std::async(std::launch::async, [&, who] { return change(who, "Cy", "co_leader"); }));
    for (std::future<Json>& reply : replies) (void)reply.get();
    EXPECT_THAT(RolesOf(clan), testing::HasSubstr("Cy co_leader"));
}

TEST_F(ClanServer, GivesALockToOneOfAllWhoWantIt)
{
    SignUp({"Ann", "Bo", "Cy", "Di"});
    const std::string clan = Found("Ann", "Oak Hill"), lock = "storage/groups/clan/" + clan + "/";
    for (const char* name : {"Bo", "Cy"}) Do(name, clan, "join");
    const auto ask = [&](const std::string& who, const char* what) {
        Form form{{"key", "war"}};
        if (std::string(what) == "lock") form.push_back({"timeout", "120"});
        return Tell(server, lock + what, As(who, form), who);
    };
    std::vector<std::future<Json>> wanted;
    // Each thread gets its own copy of ask, which refers to variables of the test. These are
    // declared before wanted, so they outlive the futures, whose destructors wait for the threads.
    for (const char* who : {"Ann", "Bo", "Cy"})
        wanted.push_back(std::async(std::launch::async, [=] { return ask(who, "lock"); }));
    std::vector<std::string> holders, told;
    for (size_t i = 0; i < wanted.size(); ++i) {
        const Json reply = wanted[i].get(), &extra = reply["error"]["extra_data"];
        if (reply["new_lock"].Bool()) holders.emplace_back(i == 0 ? "Ann" : i == 1 ? "Bo" : "Cy");
        if (ErrorOf(reply) == "E_GROUP_STATE_LOCK_FAILED") told.push_back(extra["cur_owner"]["username"].Text());
    }
    ASSERT_EQ(holders.size(), 1u);
    EXPECT_THAT(told, testing::ElementsAre(holders[0], holders[0]));
    const auto asksAgain = [&](const char* timeout) {
        return Tell(server, lock + "lock", As(holders[0], {{"key", "war"}, {"timeout", timeout}}), holders[0]);
    };
    EXPECT_EQ(asksAgain("900")["new_lock"], Json(false)) << "this member has the lock already, so it isn't a new one";
    EXPECT_EQ(asksAgain("900")["lock_time"]["timeout"].Int(), 120) << "nobody prolongs it by asking";
    // Picks a member who doesn't hold the lock, whoever won the race: Cy if Bo has it, otherwise
    // Bo.
    EXPECT_EQ(ErrorOf(ask(holders[0] == "Bo" ? "Cy" : "Bo", "unlock")), "E_GROUP_STATE_UNLOCK_FAILED");
    EXPECT_EQ(ErrorOf(ask(holders[0], "unlock")), "");
    EXPECT_EQ(ErrorOf(ask("Di", "lock")), "E_GROUP_CLAN_PERMISSION_DENIED");
    EXPECT_EQ(ask("Cy", "lock")["new_lock"], Json(true));

    const auto lockAll = [&](const std::string& who) {
        return Ask(server, "groups/clan/" + clan + "/user/username/" + who + "/lock", who);
    };
    EXPECT_EQ(lockAll("Ann")["new_lock"], Json(true)) << "the clan as a whole is another thing";
    EXPECT_EQ(lockAll("Bo")["error"]["code"].Int(), -130011);

    const DateTime then = DateTime::UtcNow();
    // The clock goes back a day, so Cy's lock now begins in the future. It must not shut the
    // others out until that time has come round again.
    DateTime::SetClock([then] { return then - TimeSpan::FromSeconds(86'400.0); });
    EXPECT_EQ(ask("Bo", "lock")["new_lock"], Json(true)) << "the servers' clock was ahead when she took it";
    DateTime::SetClock({});
}

/// Bo was refused a node while Ann fought there. Minutes later, Cy fights there, whom Bo must not push out.
TEST_F(ClanServer, LetsTheNextMemberFinishAFight)
{
    SignUp({"Ann", "Bo", "Cy"});
    const std::string clan = Found("Ann", "Oak Hill");
    for (const char* name : {"Bo", "Cy"}) Do(name, clan, "join");
    const DateTime begin = DateTime::UtcNow();
    // Seconds count from the same beginning. Ann's lock of 270 seconds would have run until 270
    // but ends at 200. Cy's, taken at 210, runs until 480, so Bo must be refused at 280 and 400
    // and gets the node at 481. Bo's refused request at second 1 must give no claim to it.
    const auto ask = [&](double second, const char* who, const std::string& what) {
        DateTime::SetClock([=] { return begin + TimeSpan::FromSeconds(second); });
        Form form = {{"key", "Nightx1:0:3"}};
        if (what == "lock") form.push_back({"timeout", "270"});
        return ErrorOf(Tell(server, "storage/groups/clan/" + clan + "/" + what, As(who, form), who));
    };
    EXPECT_EQ(ask(0, "Ann", "lock"), "");
    EXPECT_EQ(ask(1, "Bo", "lock"), "E_GROUP_STATE_LOCK_FAILED");
    EXPECT_EQ(ask(200, "Ann", "unlock"), "");
    EXPECT_EQ(ask(210, "Cy", "lock"), "");
    EXPECT_EQ(ask(280, "Bo", "lock"), "E_GROUP_STATE_LOCK_FAILED");
    EXPECT_EQ(ask(400, "Bo", "lock"), "E_GROUP_STATE_LOCK_FAILED");
    EXPECT_EQ(ask(481, "Bo", "lock"), "");
    DateTime::SetClock({});
}

TEST_F(ClanServer, KeepsWhatAClanOwnsForItsMembers)
{
    SignUp({"Ann", "Bo", "Di"});
    const std::string clan = Found("Ann", "Oak Hill"), kept = "storage/groups/clan/" + clan + "/latest";
    Do("Bo", clan, "join");
    const auto save = [&](const char* named, const char* device, const std::string& states) {
        return ErrorOf(Tell(server, kept, As(named, SaveOf(states)), device));
    };
    const std::string denied = "E_GROUP_CLAN_PERMISSION_DENIED";
    EXPECT_EQ(save("Bo", "Bo", R"([{"key":"PERFRWD::map","value":"1"},{"key":"PERFRWD::old","value":"2"}])"), "");
    EXPECT_EQ(save("Bo", "Bo", R"([{"key":"map","value":"1"}])"), denied) << "games know no such texts";
    // A minus before the key deletes the text kept under it. That is why one state remains
    // afterwards and why a question for old finds none.
    EXPECT_EQ(save("Ann", "Ann", R"([{"key":"-PERFRWD::old","value":""}])"), "");
    EXPECT_EQ(save("Ann", "Di", R"([{"key":"PERFRWD::map","value":"x"}])"), denied);
    EXPECT_EQ(ErrorOf(Ask(server, kept)), "E_STORAGE_NO_STATE") << "a stranger asks";
    const Json states = Ask(server, kept, "Bo")["states"];
    ASSERT_EQ(states.Count(), 1u);
    EXPECT_EQ(states[0]["value"].Text(), "1");
    EXPECT_EQ(ErrorOf(Ask(server, kept + "?keys=%5B%22PERFRWD::old%22%5D", "Bo")), "E_STORAGE_NO_STATE");

    const auto pay = [&](const char* device, const char* what, const char* amount) {
        return Tell(server, "wallet/groups/clan/" + clan + "/" + what, {{"currency_1", amount}}, device);
    };
    EXPECT_EQ(pay("Bo", "credit", "12.5")["updated_wallet"]["currencies"]["currency_1"].Double(), 12.5);
    EXPECT_EQ(ErrorOf(pay("Ann", "debit", "13")), "E_WALLET_LOW_BALANCE");
    EXPECT_EQ(ErrorOf(pay("Bo", "debit", "1")), denied) << "Bo can't begin an event and may not spend the clan's money";
    // Sends the price and the event's first state in one request, and returns the error and the
    // number of states kept. For 13 the wallet's 12.5 is too little, so the state isn't saved
    // either and the count stays 1. For 2.5 both happen, and the empty error leaves " 2".
    const auto buy = [&](const char* amount) {
        Form form = SaveOf(R"([{"key":"Night:","value":"begun"}])");
        form.push_back({"currency_1", amount});
        const std::string error = ErrorOf(Tell(server, "wallet/groups/clan/" + clan + "/debit", form, "Ann"));
        return error + " " + std::to_string(Ask(server, kept, "Bo")["states"].Count());
    };
    EXPECT_EQ(buy("13"), "E_WALLET_LOW_BALANCE 1") << "nothing begins that isn't paid";
    EXPECT_EQ(buy("2.5"), " 2");
    EXPECT_EQ(ErrorOf(pay("Di", "debit", "1")), denied);
    const auto score = [&](const char* who, const char* change) {
        const std::string path = "scores/groups/clan/" + clan + "/user/username/" + who + "/set";
        return Tell(server, path, {{"e5", change}}, who);
    };
    EXPECT_EQ(score("Bo", "+5")["profile_scores"]["e5"].Double(), 5.0);
    // The plus makes the number a change, so +0 gives the present score. Di, outside the clan, may
    // read it this way but not alter it.
    EXPECT_EQ(score("Di", "+0")["profile_scores"]["e5"].Double(), 5.0) << "that is how others ask";
    EXPECT_EQ(ErrorOf(score("Di", "+1")), denied);
}

/// A player repeats a request because its answer was lost. It must count only once, whatever has happened in between.
TEST_F(ClanServer, DoesOnceWhatIsAskedTwiceWithOneKey)
{
    SignUp({"Ann", "Bo"});
    const std::string clan = Found("Ann", "Oak Hill", {{"once", "founding"}});
    EXPECT_EQ(Found("Ann", "Oak Hill", {{"once", "founding"}}), clan);
    Do("Bo", clan, "join");
    const auto pay = [&](const char* key) {
        const Form form{{"currency_1", "5"}, {"once", key}};
        return Tell(server, "wallet/groups/clan/" + clan + "/credit", form, "Bo")["updated_wallet"]["currencies"];
    };
    // The second payment returns the first one's result, so the wallet shows 5.0 both times, not
    // 10.0. The repeated key still gets its answer after Bo has left, while a new key is a new
    // request, which a player outside the clan can't make.
    for (int time = 0; time < 2; ++time) EXPECT_EQ(pay("donation").Write(), R"({"currency_1":5.0})");
    Do("Bo", clan, "leave");
    EXPECT_EQ(pay("donation")["currency_1"].Double(), 5.0) << "Bo gave this donation before leaving the clan";
    EXPECT_TRUE(pay("another").IsNull());
    SignUp({"Cy"});
    EXPECT_NE(Found("Cy", "Elm Hill", {{"once", "founding"}}), clan) << "who has guessed a key";
}

TEST_F(ClanServer, RanksClansBesideEachOther)
{
    SignUp({"Ann", "Bo", "Cy"});
    // Oak is added first but has fewer points, so the order on the board has to come from x11: Elm
    // with 90, then Oak with 70. Cy is in no clan and thus gets no rank.
    for (const auto& [who, name, points] : {std::tuple("Ann", "Oak", 70), {"Bo", "Elm", 90}})
        server.AddClan({.name = name,
                        .attributes = Json::Members{{"tag", Text::ToUpper(name)}},
                        .scores = Json::Members{{"x11", points}},
                        .members = {who}});
    const Json board = Ask(server, "leaderboards/user/username/Ann?lb_id=clans%2Fx11")["leaderboards"]["score"];
    ASSERT_EQ(board["global"].Count(), 2u);
    EXPECT_EQ(board["global"][0]["user"]["attribs"]["name"].Text(), "Elm");
    EXPECT_EQ(board["global"][1]["user"]["attribs"]["tag"].Text(), "OAK");
    EXPECT_EQ(board["you"]["rank_global"].Int(), 2) << "her clan's";
    EXPECT_EQ(Ask(server, "leaderboards/user/username/Cy?lb_id=clans%2Fx11")["leaderboards"]["score"]["you"].Count(),
              0u);
}

TEST_F(ClanServer, IsNoStrongerThanItsMembersCanBe)
{
    server.SetHighestScores("1", [] { return Json::Members{{"rp", 900.0}}; });
    SignUp({"Ann"});
    const std::string clan = Found("Ann", "Oak Hill");
    // The 0 sent for x13 isn't what comes back; the server works the strength out from the
    // customData that Ann has sent. The second summary claims a huge number, and the result stops
    // at the 900 set above.
    const auto strengthWith = [&](const char* summary) {
        Tell(server, "profile/username/Ann", {{"attrib:customData", summary}}, "Ann");
        return Tell(server, "scores/groups/clan/" + clan + "/user/username/Ann/set", {{"x13", "0"}},
                    "Ann")["profile_scores"]["x13"]
            .Int();
    };
    EXPECT_EQ(strengthWith("7|0|9|x|x|400|5|2000|"), 400);
    EXPECT_EQ(strengthWith("7|0|9|x|x|400|1|2000000000|"), 900);
}

TEST_F(ClanServer, LetsMadeUpLeadersAnswerAfterAMinute)
{
    SignUp({"Ann"});
    server.AddPlayer({.attributes = Json::Members{{"username", "Leader"}}, .isMadeUp = true});
    const Json attributes = Json::Members{{"tag", "OAK"}};
    server.AddClan({"Oak Hill", "", "closed", attributes, Json::Object(), {"Leader"}});
    const std::string clan = Tell(server, "groups/clan/search", {{"query", "name=oak hill"}})["clans"][0]["id"].Text();
    EXPECT_FALSE(Do("Ann", clan, "join")["membership_request_id"].Text().empty());
    EXPECT_THAT(MessagesTo("Ann"), testing::IsEmpty());
    const DateTime then = DateTime::UtcNow();
    // Nobody answers for the made-up leader. The request counts as accepted once more than a
    // minute has passed, and Ann's next question for messages brings that to light.
    DateTime::SetClock([then] { return then + TimeSpan::FromSeconds(61.0); });
    EXPECT_THAT(MessagesTo("Ann"), testing::ElementsAre("clan_membership_accepted"));
    DateTime::SetClock({});
    EXPECT_EQ(RolesOf(clan), "Leader owner; Ann member; ");
}

TEST_F(ClanServer, LetsMembersGiveWhatOneOfThemAsksFor)
{
    SignUp({"Ann", "Bo", "Di"});
    const std::string clan = Found("Ann", "Oak Hill");
    Do("Bo", clan, "join");
    const std::string item = server.AddItem(Json::Members{{"name", "MEDICINE"}});
    const auto goods = [&](int count) {
        return Text::Format(R"([{{"processed":false,"auto_process":true,"item":{{"item":"{0}","quantity":{1}}}}}])",
                            item, count);
    };
    const auto give = [&](const char* who, const std::string& request, int count) {
        return ErrorOf(Tell(server, std::string("gifts/username/") + who + "/request/reply",
                            {{"request_id", request}, {"resp", "accept"}, {"items", goods(count)}}, who));
    };
    const auto has = [&](const char* who) {
        return Ask(server, std::string("inventory/user/username/") + who + "/list", who)["items"][0]["units"].Int();
    };
    const auto send = [&](const char* device) {
        return ErrorOf(Tell(server, "inventory/user/username/Bo/" + item + "/acquire", {{"units", "3"}}, device));
    };
    EXPECT_EQ(send("Di"), "E_GROUP_CLAN_PERMISSION_DENIED");
    EXPECT_EQ(send("Ann"), "") << "Ann has bought the item for Bo";
    Tell(server, "gifts/username/Ann/request/new", {{"expiry", "600"}, {"items", goods(2)}, {"request_from", "clan"}},
         "Ann");
    const Json feed = Ask(server, "groups/clan/" + clan + "/activities", "Bo")["activities"][0];
    EXPECT_EQ(feed["activity_type"].Text(), "GIFT_REQUESTED");
    const std::string request = feed["extra_data"]["request"]["id"].Text();
    EXPECT_EQ(give("Di", request, 1), "E_GIFT_REQUEST_EXPIRED") << "she is in no clan";
    Tell(server, "profile/username/Bo", {{"attrib:name", "Bo of Oak Hill"}}, "Bo");
    EXPECT_EQ(give("Bo", request, 1), "");
    EXPECT_EQ(server.Player("Ann")["items"][item]["attribs"]["User"].Text(), "Bo of Oak Hill")
        << "the gift should name Bo as other players read the name";
    EXPECT_EQ(give("Bo", request, 2), "E_GIFT_REQUEST_EXPIRED") << "that would be too much";
    // With auto_process false, the reply is taken but gives nothing, so the next gift of 1 still
    // fits the wish for 2. In the end Bo has 3 - 2 = 1 and Ann has 2. Her three messages match the
    // three replies that got no error.
    const std::string nothing = Text::Replace(goods(1), "true", "false");
    EXPECT_EQ(ErrorOf(Tell(server, "gifts/username/Bo/request/reply",
                           {{"request_id", request}, {"resp", "accept"}, {"items", nothing}}, "Bo")),
              "")
        << "it answers no wish";
    EXPECT_EQ(give("Bo", request, 1), "");
    EXPECT_EQ(has("Ann"), 2);
    EXPECT_EQ(has("Bo"), 1);
    EXPECT_THAT(MessagesTo("Ann"), testing::Contains("gift_received").Times(3));
}

TEST_F(ClanServer, TellsAllMembersThatTheirClanHasJoinedALeague)
{
    SignUp({"Ann", "Bo"});
    const std::string clan = Found("Ann", "Oak Hill");
    Do("Bo", clan, "join");
    server.SetLeagues(Json::Items{Json::Members{{"id", "7"}}});
    const auto join = [&](const char* who) {
        const Json caller = Json::Members{{"mode", "username"}, {"id", who}};
        const Form form{{"mode", "groups:clan"}, {"id", clan}, {"caller", caller.Write()}};
        return ErrorOf(Tell(server, "leagues/7/join", form, who));
    };
    EXPECT_EQ(join("Bo"), "E_GROUP_CLAN_PERMISSION_DENIED");
    EXPECT_EQ(join("Ann"), "");
    // Joining twice is no error, but Bo hears of it once. Bo's own refused attempt sends nothing
    // either.
    EXPECT_EQ(join("Ann"), "");
    EXPECT_THAT(MessagesTo("Bo"), testing::ElementsAre("event_joined"));
}

TEST_F(ClanServer, MovesItemsBetweenAClanAndItsMembers)
{
    SignUp({"Ann", "Bo", "Di"});
    const std::string clan = Found("Ann", "Oak Hill"), item = server.AddItem(Json::Members{{"name", "MEDICINE"}});
    Do("Bo", clan, "join");
    const auto ofClan = [&](const std::string& who, const std::string& what, Form fields) {
        fields.push_back({"item_id", item});
        return Tell(server, "inventory/groups/clan/" + clan + "/user/username/" + who + "/" + what, fields, who);
    };
    const auto to = [](const std::string& whom, const char* units) {
        const Json receiver = Json::Members{{"mode", "username"}, {"id", whom}};
        return Form{{"units", units}, {"target_type", "user"}, {"target_id", receiver.Write()}};
    };
    EXPECT_EQ(ofClan("Bo", "credit", {{"units", "5"}})["item"]["units"].Int(), 5);
    EXPECT_EQ(ErrorOf(ofClan("Bo", "debit", {{"units", "1"}})), "E_GROUP_CLAN_PERMISSION_DENIED");
    EXPECT_EQ(ErrorOf(ofClan("Ann", "transfer", to("Bo", "6"))), "E_ITEM_TOO_FEW");
    EXPECT_EQ(ofClan("Ann", "transfer", to("Bo", "2"))["item"]["units"].Int(), 3);
    EXPECT_EQ(server.Player("Bo")["items"][item]["units"].Int(), 2);
    const std::string bos = "inventory/user/username/Bo/" + item + "/transfer";
    EXPECT_EQ(ErrorOf(Tell(server, bos, to("Di", "1"), "Bo")), "E_NO_RECEIVER") << "Di isn't in Bo's clan";
    EXPECT_EQ(ErrorOf(Tell(server, bos, to("Ann", "1"), "Bo")), "");
    Tell(server, "inventory/user/username/Bo/" + item + "/credit", {{"units", "1000000000"}}, "Bo");
    // Ann already has 1, so this would give her 1'000'000'001. The refusal must leave her with
    // that 1.
    EXPECT_EQ(ErrorOf(Tell(server, bos, to("Ann", "1000000000"), "Bo")), "E_GIFT_QUOTA_EXCEEDED")
        << "her game couldn't count them";
    EXPECT_EQ(server.Player("Ann")["items"][item]["units"].Int(), 1);
}

/// Members write how an event goes. But none can end a set early, or write what it pays.
TEST_F(ClanServer, KnowsWhenASetIsOver)
{
    constexpr int hour = 3600;
    SignUp({"Ann", "Eve"});
    const std::string clan = Found("Ann", "Oak Hill"), path = "storage/groups/clan/" + clan + "/latestVersion";
    Do("Eve", clan, "join");
    const DateTime start = DateTime::UtcNow();
    const auto goTo = [&](int seconds) {
        DateTime::SetClock([=] { return start + TimeSpan::FromSeconds(static_cast<double>(seconds)); });
    };
    const Json custom = Json::Members{{"mode", "ALLIANCE_EVENT"}, {"subMode", "EVENT_SET"}};
    server.SetLeagues(Json::Items{Json::Members{{"id", "Night"},
                                                {"first", start.UnixSeconds()},
                                                {"lastsHours", 24},
                                                {"configs", Json::Members{{"custom", Json::Items{custom}}}}}});
    const auto write = [&](const char* who, const Json::Members& texts) {
        Json states = Json::List();
        for (const auto& [key, text] : texts) states.Add(Json::Members{{"key", key}, {"value", text}});
        return ErrorOf(Tell(server, path, SaveOf(states.Write()), who));
    };
    const auto read = [&](const std::string& key) {
        const Json kept = Ask(server, path, "Ann")["states"];
        for (const Json& text : kept.AllItems())
            if (text["key"].Text() == key) return text["value"].Text();
        return std::string();
    };
    // Writes the text of a set with the given status, its begin in seconds after start, its
    // length, its map and Ann's points. The defaults describe the set that runs here, so a call
    // names just what differs from it.
    const auto sets = [&](int status, int begin = 0, int lasts = hour, int map = 1, int points = 7) {
        const int64_t first = start.UnixSeconds() + begin;
        return "8~9~" + Text::Format("{0}^{1}^{2}^0^0,9,0,{4},0,Ann:{4}#,^-1;^0!0!{3}!0!0!^|", status, first,
                                     first + lasts, map, points);
    };
    constexpr int runs = 1, isOver = 5;
    const char *state = "Night:", *reward = "PERFRWD::Night^0", *denied = "E_GROUP_CLAN_PERMISSION_DENIED";
    EXPECT_EQ(write("Eve", {{state, sets(runs)}}), denied) << "only leaders begin one";
    EXPECT_EQ(write("Ann", {{state, sets(runs, 0, 24 * hour)}}), denied) << "no other could follow";
    EXPECT_EQ(write("Ann", {{state, sets(runs)}}), "");
    goTo(60);
    // A minute after the begin, none of these changes may go through. Both players try them, since
    // being the owner gives no right to them either.
    for (const auto& [texts, what] :
         std::vector<std::pair<Json::Members, const char*>>{{{{state, sets(isOver)}}, "it has just begun"},
                                                            {{{state, sets(isOver, 0, 30)}}, "it lasts longer"},
                                                            {{{state, sets(runs, 0, hour, 2)}}, "it has another map"},
                                                            {{{state, "8~9~"}}, "it can't vanish"}})
        for (const char* who : {"Ann", "Eve"}) EXPECT_EQ(write(who, texts), denied) << who << ": " << what;
    // The server answers without an error but keeps nothing, so the text has to be read back to
    // see it. After the set's end the first reward stays, and Eve's later one is passed over in
    // the same way.
    EXPECT_EQ(write("Eve", {{reward, "Night^0|<|0|<|all|<|"}}), "");
    EXPECT_EQ(read(reward), "") << "nothing is won yet";
    goTo(hour + 1);
    const std::string pays = "Night^0|<|0|<|what it pays|<|";
    EXPECT_EQ(write("Ann", {{state, sets(isOver)}, {reward, pays}}), "");
    EXPECT_EQ(write("Eve", {{reward, "Night^0|<|0|<|more|<|"}}), "");
    EXPECT_EQ(read(reward), pays);
    // Ann's points go from 7 to 0 in this text. It gets no error, yet the 7 stays in what the clan
    // keeps.
    EXPECT_EQ(write("Ann", {{state, sets(isOver, 0, hour, 1, 0)}}), "");
    EXPECT_EQ(read(state), sets(isOver)) << "Ann has won something there";
    goTo(25 * hour);
    EXPECT_EQ(write("Eve", {{"-Night:", ""}}), denied) << "others haven't been back since";
    DateTime::SetClock({});
}

/// All members' games believe what the members write about an event. Nobody must be able to win, fight or take up room
/// there in the name of others, nor make them lose anything.
TEST_F(ClanServer, LetsMembersTellOnlyOfThemselvesInAnEvent)
{
    SignUp({"Ann", "Bo", "Eve"});
    const std::string clan = Found("Ann", "Oak Hill"), path = "storage/groups/clan/" + clan;
    Do("Bo", clan, "join");
    const DateTime start = DateTime::UtcNow();
    const auto goTo = [&](int seconds) {
        DateTime::SetClock([=] { return start + TimeSpan::FromSeconds(static_cast<double>(seconds)); });
    };
    const Json custom = Json::Members{
        {"mode", "ALLIANCE_EVENT"}, {"subMode", "EVENT_SET"}, {"missionData", "35_AllianceEvents/LongNight"}};
    server.SetLeagues(Json::Items{Json::Members{{"id", "Night"},
                                                {"first", start.UnixSeconds()},
                                                {"lastsHours", 24},
                                                {"configs", Json::Members{{"custom", Json::Items{custom}}}}}});
    const auto write = [&](const std::string& who, const std::string& key, const std::string& text) {
        const Json state = Json::Members{{"key", key}, {"value", text}};
        return ErrorOf(Tell(server, path + "/latestVersion", SaveOf(Json(Json::Items{state}).Write()), who));
    };
    const auto read = [&](const std::string& key) {
        const Json kept = Ask(server, path + "/latestVersion", "Ann")["states"];
        for (const Json& state : kept.AllItems())
            if (state["key"].Text() == key) return state["value"].Text();
        return std::string();
    };
    goTo(60);
    const int64_t begin = start.UnixSeconds() + 60, end = begin + 3600;
    const auto setOn = [&](int map) {
        return Text::Format("8~9~1^{0}^{1}^0^0,9,0,0,0,,^^0!0!{2}!1!0!^1!0!0!1!0!^|", begin, end, map);
    };
    EXPECT_NE(write("Ann", "Night:", setOn(99)), "") << "games couldn't read the event any more";
    EXPECT_EQ(write("Ann", "Night:", setOn(0)), "");
    const auto enter = [&](const char* node) {
        return Tell(server, path + "/lock", {{"key", node}, {"timeout", "300"}}, "Bo")["lock_time"];
    };
    (void)enter("Night:0:0:1");
    goTo(120);
    Do("Eve", clan, "join");
    const Json lock = enter("Night:0:0:2");
    // Bo's second lock is taken 60 seconds after the set's begin and lasts 300. With a minute
    // added, the fight may run until begin + 60 + 300 + 60 = begin + 420, whatever later time the
    // game writes.
    const std::string here = Text::Format("2:Bo:{0}:", begin + 60), until = std::to_string(begin + 420) + ":";
    // A deed is judged by what is kept afterwards, not by the reply, as the server may cut a text
    // instead of refusing it. The order matters: Ann's attempt to delete node 1 must leave what Bo
    // wrote just before. Bo has locked nodes 1 and 2; for 0 and 3, what he claims shrinks to
    // 2::-1:-1:.
    struct
    {
        std::string who, key, sent, becomes;
        int second = 0; // 0: as before
    } const deeds[] = {
        {"Eve", "Night:0:0:_nobody", "0@0@", ""},
        {"Eve", "Night:0:0:_no:body", "0@0@", ""},
        {"Eve", "Night:0:0:_Eve", "0@0@", ""}, // she has joined the alliance after the set's begin
        {"Eve", "Night:1:0:_Eve", "0@0@", ""}, // that set hasn't begun
        {"Eve", "Night:0:0:1", "3::-1:-1:Eve#5#Eve#:", ""},
        {"Bo", "Night:0:0:_Bo", "0@0@", "0@0@"},
        {"Bo", "Night:0:1:_Bo", "0@0@", ""}, // he plays with the first group
        {"Bo", "Night:0:0:0", "3::-1:-1:", "2::-1:-1:"},
        {"Bo", "Night:0:0:1", "3::-1:-1:Bo#500#Bo#:Ann#9#Ann#:", "3::-1:-1:Bo#500#Bo#:"},
        {"Ann", "-Night:0:0:1", "", "3::-1:-1:Bo#500#Bo#:"},
        {"Bo", "Night:0:0:2", here + "9999999999:", here + until}, // as long as he has the lock, and a minute
        {"Bo", "Night:0:0:3", here + "9999999999:", "2::-1:-1:"},
        {"Bo", "Night:0:0:2", "2:Ann:1:9999999999:", here + until},
        {"Bo", "Night:0:0:2", "2::-1:-1:Bo#7#Bo#:", "2::-1:-1:Bo#7#Bo#:", 160}};
    EXPECT_EQ(lock["end_time"].Int64() + 60, begin + 420);
    for (const auto& [who, key, sent, becomes, second] : deeds) {
        if (second > 0) goTo(second);
        (void)write(who, key, sent);
        // For a key with a minus, this skips one character, so the text that should have survived
        // is read by its real name.
        EXPECT_EQ(read(key.substr(key.starts_with('-'))), becomes) << who << " " << key << " " << sent;
    }
    DateTime::SetClock({});
}

/// Other data that the members' games save must not take the room that the event needs.
TEST_F(ClanServer, MakesRoomForTheEventThatMembersPayFor)
{
    constexpr double day = 86'400.0;
    SignUp({"Ann"});
    const std::string clan = Found("Ann", "Oak Hill");
    const DateTime start = DateTime::UtcNow();
    Json night = Json::Members{{"id", "Night"}, {"first", start.UnixSeconds()}, {"everyHours", 24}, {"lastsHours", 24}};
    night.Set("configs", Json::Members{{"custom", Json::Items{Json::Members{{"mode", "ALLIANCE_EVENT"}}}}});
    server.SetLeagues(Json::Items{night});
    const auto stateOf = [](const char* key, size_t length) {
        return SaveOf(Json(Json::Items{Json::Members{{"key", key}, {"value", std::string(length, 'x')}}}).Write());
    };
    const std::string kept = "storage/groups/clan/" + clan + "/latest", wallet = "wallet/groups/clan/" + clan;
    EXPECT_EQ(ErrorOf(Tell(server, kept, stateOf("Nightx0:", 2'000'000), "Ann")), "");
    Tell(server, wallet + "/credit", {{"currency_1", "1"}}, "Ann");
    // At one set a day, counted from 0, day 40 belongs to Nightx40. The 2'000'000 characters saved
    // for Nightx0 must not stand in the way when Ann pays for this set, as its price and its state
    // come in one request.
    DateTime::SetClock([=] { return start + TimeSpan::FromSeconds(40 * day + 1.0); });
    Tell(server, "profile/username/Ann/login", {}, "Ann");
    Form next = stateOf("Nightx40:", 200'000);
    next.push_back({"currency_1", "1"});
    EXPECT_EQ(ErrorOf(Tell(server, wallet + "/debit", next, "Ann")), "");
    DateTime::SetClock({});
}
