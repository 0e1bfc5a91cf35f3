// Clans as the server keeps them, asked by the members' devices.
#include "engine/data/Digest.h"
#include "engine/data/Encoding.h"
#include "engine/data/KeptFiles.h"
#include "support/ServerCalls.h"
#include "support/TemporaryFolder.h"

#include <gmock/gmock.h>

namespace {

/// Players sign up with a device each, named like them.
class ClanServer : public testing::Test
{
protected:
    void SignUp(const std::vector<std::string>& names)
    {
        for (const std::string& name : names) Tell(server, "profile/username/" + name + "/new", {}, name);
    }
    std::string Found(const std::string& owner, const std::string& name, const Form& more = {})
    {
        Form fields{{"name", name}, {"attributes", R"({"tag":"OAK","customData":"{}"})"}};
        fields.insert(fields.end(), more.begin(), more.end());
        return Tell(server, "groups/clan/user/username/" + owner + "/new", fields, owner)["clan"]["id"].Text();
    }
    /// Does it for a clan, in the form in which most of its requests name who asks.
    Json Do(const std::string& who, const std::string& clan, const std::string& what, const Form& fields = {})
    {
        return Tell(server, "groups/clan/" + clan + "/user/username/" + who + "/" + what, fields, who);
    }
    static std::string ErrorOf(const Json& reply) { return reply["error"]["code_str"].Text(); }
    std::string RolesOf(const std::string& clan)
    {
        std::string roles;
        const Json members = Ask(server, "groups/clan/" + clan + "/members")["members"];
        for (const Json& member : members.AllItems())
            roles += member["attribs"]["username"].Text() + " " + member["role"].Text() + "; ";
        return roles;
    }
    std::vector<std::string> MessagesTo(const std::string& who)
    {
        std::vector<std::string> told;
        const Json waiting = Ask(server, "notifications/username/" + who, who)["notifications"]["msgs"];
        for (const Json& message : waiting.AllItems()) told.push_back(message["msg"].Text());
        return told;
    }

    TemporaryFolder folder;
    BackendServer server{{.folder = folder.Path()}};
};

}

TEST_F(ClanServer, KeepsAClanThatOthersFindJoinAndLeave)
{
    SignUp({"Ann", "Bo", "Cy"});
    const std::string clan = Found("Ann", "Oak Hill", {{"max_member_count", "2"}});
    const auto search = [&](const std::string& query) {
        return Tell(server, "groups/clan/search", {{"query", query}, {"query", "npc=False"}})["total_count"].Int(-1);
    };
    EXPECT_EQ(search("attributes.tag=oak"), 1);
    EXPECT_EQ(search("name~=hill"), 1);
    EXPECT_EQ(search("member_count<1"), 0);
    EXPECT_EQ(Do("Bo", clan, "join")["existing_member"], Json(false));
    EXPECT_EQ(Do("Bo", clan, "join")["existing_member"], Json(true));
    EXPECT_EQ(ErrorOf(Do("Cy", clan, "join")), "E_GROUP_MEMBERSHIP_FULL");

    EXPECT_EQ(Ask(server, "profile/username/Bo", "Bo")["groups"]["clan"]["role"]["name"].Text(), "member");
    EXPECT_EQ(Ask(server, "groups/clan/" + clan)["clan"]["owner"]["attribs"]["username"].Text(), "Ann");
    EXPECT_TRUE(KeptFiles::Finish());
    EXPECT_EQ(Ask(BackendServer({.folder = folder.Path()}), "groups/clan/" + clan)["clan"]["member_count"].Int(), 2);

    Do("Ann", clan, "leave");
    EXPECT_EQ(RolesOf(clan), "Bo owner; ") << "it is never without one";
    Do("Bo", clan, "leave");
    EXPECT_EQ(ErrorOf(Ask(server, "groups/clan/" + clan)), "E_GROUP_NOT_FOUND");
    EXPECT_EQ(Ask(server, "profile/username/Bo", "Bo")["groups"].Count(), 0u);
}

TEST_F(ClanServer, LetsTheOwnerChooseWhoComesInAndTellsThem)
{
    SignUp({"Ann", "Bo", "Cy", "Di"});
    const std::string clan = Found("Ann", "Oak Hill", {{"membership", "closed"}, {"max_member_count", "3"}});
    const auto answer = [&](const char* who, bool accept, const std::vector<std::string>& requests) {
        const Json ids = Json::Items(requests.begin(), requests.end());
        const Json answers = Json::Items{Json::Members{{"accept", accept}, {"request_ids", ids}}};
        return Tell(server, "groups/clan/" + clan + "/membership/requests",
                    {{"mode", "username"}, {"id", who}, {"requests", answers.Write()}, {"role", "rookie"}}, who);
    };
    const std::string ofBo = Do("Bo", clan, "join")["membership_request_id"].Text();
    const std::string ofCy = Do("Cy", clan, "join")["membership_request_id"].Text();
    const std::string ofDi = Do("Di", clan, "join")["membership_request_id"].Text();
    EXPECT_EQ(ErrorOf(Do("Bo", clan, "join")), "E_GROUP_CLAN_MEMBERSHIP_REQUEST_PENDING");
    EXPECT_EQ(ErrorOf(answer("Bo", true, {ofBo})), "E_GROUP_CLAN_PERMISSION_DENIED");
    EXPECT_EQ(ErrorOf(answer("Ann", true, {ofBo, ofCy, ofDi})), "E_GROUP_MEMBERSHIP_FULL");
    EXPECT_EQ(RolesOf(clan), "Ann owner; ") << "all of them or none";
    EXPECT_EQ(answer("Ann", true, {ofBo})["failed_requests"].Count(), 0u);
    EXPECT_EQ(answer("Ann", true, {ofBo})["failed_requests"].Count(), 1u);
    answer("Ann", false, {ofCy});
    EXPECT_EQ(RolesOf(clan), "Ann owner; Bo rookie; ");
    EXPECT_THAT(MessagesTo("Bo"), testing::ElementsAre("clan_membership_accepted"));
    EXPECT_THAT(MessagesTo("Cy"), testing::ElementsAre("clan_membership_rejected"));

    const std::string invites = "groups/clan/user/username/Cy/invites";
    Tell(server, "groups/clan/" + clan + "/invites",
         {{"mode", "username"}, {"id", "Ann"}, {"users", R"([{"mode":"username","id":"Cy"}])"}}, "Ann");
    const std::string invite = Ask(server, invites, "Cy")["clan_invites"][0]["id"].Text();
    EXPECT_EQ(ErrorOf(Do("Di", clan, "join", {{"invite_id", invite}})), "E_GROUP_CLAN_INVITE_EXPIRED") << "it's Cy's";
    Do("Cy", clan, "join", {{"invite_id", invite}});
    EXPECT_EQ(RolesOf(clan), "Ann owner; Bo rookie; Cy member; ");
    EXPECT_EQ(Ask(server, invites, "Cy")["clan_invites"].Count(), 0u);
}

TEST_F(ClanServer, AsksWhoeverActsForHisRights)
{
    SignUp({"Ann", "Bo", "Cy", "Di", "Eve"});
    const std::string clan = Found("Ann", "Oak Hill"), here = "groups/clan/" + clan;
    for (const char* name : {"Bo", "Cy", "Di"}) Do(name, clan, "join");
    const auto on = [](const char* whom, const char* role = "") {
        return Form{{"user:mode", "username"}, {"user:id", whom}, {"target_role", role}, {"new_role", role}};
    };
    const auto change = [&](const char* who, const char* what, const Form& fields, const char* device = nullptr) {
        return ErrorOf(Tell(server, here + "/username/" + who + "/" + what, fields, device ? device : who));
    };
    const auto rename = [&](const char* who, const Form& more) {
        Form fields{{"mode", "username"}, {"id", who}};
        fields.insert(fields.end(), more.begin(), more.end());
        return ErrorOf(Tell(server, here, fields, who));
    };
    const std::string denied = "E_GROUP_CLAN_PERMISSION_DENIED";
    EXPECT_EQ(change("Ann", "promote", on("Bo", "co_leader"), "Bo"), denied) << "Bo says he is Ann";
    EXPECT_EQ(change("Bo", "promote", on("Bo", "co_leader")), denied);
    EXPECT_EQ(change("Ann", "promote", on("Bo", "co_leader")), "");
    EXPECT_EQ(change("Ann", "promote", on("Cy", "owner")), denied);
    EXPECT_EQ(change("Bo", "demote", on("Ann", "member")), denied);
    EXPECT_EQ(change("Bo", "demote", on("Cy", "rookie")), "");
    EXPECT_EQ(change("Bo", "ownership/transfer", on("Bo")), denied);
    EXPECT_EQ(ErrorOf(Do("Cy", clan, "remove", on("Di"))), denied);
    EXPECT_EQ(ErrorOf(Do("Eve", clan, "remove", on("Di"))), denied);
    EXPECT_EQ(ErrorOf(Do("Bo", clan, "remove", on("Di"))), "");
    EXPECT_THAT(MessagesTo("Di"), testing::ElementsAre("clan_member_removed"));
    EXPECT_EQ(rename("Cy", {{"name", "Cy's"}}), denied);
    EXPECT_EQ(rename("Cy", {{"name", "Cy's"}, {"attributes", R"({"existingEventsData":"3","tag":"CY"})"}}), "");
    EXPECT_EQ(rename("Bo", {{"name", ""}}), "E_GROUP_ATTR_VALIDATION_FAILED");
    const Json told = Ask(server, here)["clan"];
    EXPECT_EQ(told["name"].Text(), "Oak Hill");
    EXPECT_EQ(told["attributes"]["tag"].Text(), "OAK");
    EXPECT_EQ(told["attributes"]["existingEventsData"].Text(), "3") << "whoever plays for it tells how far it is";
    EXPECT_TRUE(told["wallet"].IsNull()) << "a stranger asks";
    EXPECT_EQ(change("Ann", "ownership/transfer", on("Bo", "member")), "");
    EXPECT_EQ(RolesOf(clan), "Ann member; Bo owner; Cy rookie; ");

    const std::string trail = "groups/clan/user/username/Di/history";
    EXPECT_EQ(Tell(server, trail, {{"evt", "CLAN_MEMBER_REMOVED"}}, "Di")["events"].Count(), 1u);
    EXPECT_EQ(ErrorOf(Tell(server, trail, {}, "Ann")), "E_ILLEGAL_LOGIN");
    const Json feed = Ask(server, here + "/activities?start=0&limit=1")["activities"];
    EXPECT_EQ(feed[0]["activity_type"].Text(), "CLAN_OWNERSHIP_TRANSFER");
    EXPECT_EQ(feed[0]["extra_data"]["new_owner"]["id"].Text(), "Bo");
    EXPECT_EQ(ErrorOf(Tell(server, here + "/delete", {{"mode", "username"}, {"id", "Ann"}, {"force", "1"}}, "Ann")),
              denied);
    MessagesTo("Cy");
    Tell(server, here + "/delete", {{"mode", "username"}, {"id", "Bo"}, {"force", "1"}}, "Bo");
    EXPECT_THAT(MessagesTo("Cy"), testing::ElementsAre("clan_dissolved"));
}
