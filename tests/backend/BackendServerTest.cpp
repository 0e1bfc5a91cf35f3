#include "support/BackendServer.h"

#include "engine/data/Digest.h"
#include "engine/data/Encoding.h"
#include "engine/net/WebRequest.h"
#include "support/TemporaryFolder.h"

#include <gmock/gmock.h>

using Form = std::vector<WebField>;

static Json Answer(const WebResponse& response) { return Json::Parse(response.body).ValueOr(Json()); }

static Json Ask(const BackendServer& server, const std::string& path)
{
    return Answer(WebRequest::Get(server.Url("/v1/app/kravix/" + path)).SendAndWait());
}

static Json Tell(const BackendServer& server, const std::string& path, const Form& fields = {})
{
    return Answer(WebRequest::PostForm(server.Url("/v1/app/kravix/" + path), fields).SendAndWait());
}

static Form SaveOf(const std::string& states)
{
    return {{"version", "latest"}, {"states", states}, {"checksum", Encoding::ToHex(Digest::Sha1(states))}};
}

TEST(BackendServer, KeepsAccountsAndTheirSavesOverARestart)
{
    TemporaryFolder folder;
    {
        BackendServer server({.folder = folder.Path()});
        EXPECT_EQ(
            Tell(server, "profile/username/J%C3%BCrgen+1/new", {{"attrib:name", "Jürgen & Co."}})["status"].Text(),
            "ok");
        EXPECT_EQ(Ask(server, "storage/username/J%C3%BCrgen+1/latest")["error"]["code_str"].Text(),
                  "E_STORAGE_NO_STATE");
        const Form save = SaveOf(R"([{"key":"a","value":"1"},{"key":"b","value":"{\"x\": 5%}"}])");
        EXPECT_EQ(Tell(server, "storage/username/J%C3%BCrgen+1/latest", save)["updated_states"].Count(), 2u);
        Tell(server, "storage/username/J%C3%BCrgen+1/latest", SaveOf(R"([{"key":"a","value":"2"}])"));
    }
    BackendServer server({.folder = folder.Path()});
    EXPECT_EQ(Tell(server, "profile/username/j%C3%BCrgen+1/login")["status"].Text(), "ok");
    EXPECT_EQ(Ask(server, "profile/username/J%C3%BCrgen+1")["attribs"]["name"].Text(), "Jürgen & Co.");
    const Json states = Ask(server, "storage/username/J%C3%BCrgen+1/latest")["states"];
    EXPECT_EQ(states[0]["value"].Text(), "2");
    EXPECT_EQ(states[1]["value"].Text(), R"({"x": 5%})");
    EXPECT_EQ(Ask(server, "storage/username/J%C3%BCrgen+1/latest?keys=%5B%22b%22%5D")["states"].Count(), 1u);
}

TEST(BackendServer, RefusesWhatCantBe)
{
    BackendServer server;
    Tell(server, "profile/username/Kim/new");
    Tell(server, "profile/username/Lee/new");
    Form damaged = SaveOf("[]");
    damaged[1].value = R"([{"key":"a","value":"1"}])";
    struct Case
    {
        Json reply;
        const char* error;
    };
    const Case cases[] = {{Tell(server, "profile/username/KIM/new"), "E_PROFILE_EXISTS"},
                          {Tell(server, "profile/username/Lee", {{"attrib:username", "Kim"}}), "E_PROFILE_EXISTS"},
                          {Tell(server, "profile/username/Nobody/login"), "E_NO_PROFILE"},
                          {Tell(server, "wallet/username/Kim/debit", {{"gold", "1"}}), "E_WALLET_LOW_BALANCE"},
                          {Tell(server, "storage/username/Kim/latest", damaged), "E_STORAGE_CHECKSUM"}};
    for (const Case& refused : cases) EXPECT_EQ(refused.reply["error"]["code_str"].Text(), refused.error);
    EXPECT_EQ(server.PlayerCount(), 2u);
}

TEST(BackendServer, FindsPlayersByWhatTheyAreAndHowFarTheyHaveCome)
{
    BackendServer server;
    for (int level : {3, 7, 12})
        server.AddPlayer(Json::Members{{"username", "Level" + std::to_string(level)}, {"device_id", "one"}},
                         Json::Members{{"level", level}});
    EXPECT_EQ(Tell(server, "profile/search", {{"query", "device_id=one"}, {"query", "level>=7"}})["count"].Int(), 2);
    EXPECT_EQ(
        Tell(server, "profile/search", {{"query", "username=level12"}})["profiles"][0]["attribs"]["device_id"].Text(),
        "one");
    const Json scores = Tell(server, "scores/profile/username/Level3/set", {{"level", "+1"}, {"xp", "0.5"}});
    EXPECT_EQ(scores["profile_scores"]["level"].Double(), 4.0);
    EXPECT_EQ(scores["profile_scores"]["xp"].Double(), 0.5);
}
