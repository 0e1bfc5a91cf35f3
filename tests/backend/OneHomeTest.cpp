// Eve has hundreds of accounts, all at one address. That must not give her more than a few players have together, nor
// take anything from a school whose pupils share an address.
#include "engine/data/Text.h"
#include "server/accounts/Players.h"
#include "support/servers/BackendServer.h"
#include "support/servers/ServerCalls.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

class OneHome : public testing::Test
{
protected:
    std::string Do(const std::string& who, const std::string& path, const Form& fields = {},
                   const std::string& from = "")
    {
        HttpRequest request{.method = "POST", .path = "/v1/app/kravix/" + path, .from = from};
        for (const WebField& field : fields) request.query += "&" + field.name + "=" + Encoding::ToUrl(field.value);
        request.headers.Add("Device-Key", who);
        return ErrorOf(Json::Parse(server.GameServers::Answer(request).body).ValueOr({}));
    }
    /// Makes accounts at one address, each with a device of its own.
    std::vector<std::string> SignUp(const std::string& name, int count, const std::string& from)
    {
        std::vector<std::string> names;
        for (int i = 0; i < count; ++i) {
            names.push_back(name + std::to_string(i));
            EXPECT_EQ(Do(names.back(), "profile/username/" + names.back() + "/new", {}, from), "");
        }
        return names;
    }

    BackendServer server;
};

}

/// A cage tournament goes on with the wrestlers for whom the most wins are told.
TEST_F(OneHome, DecidesNoTournament)
{
    server.SetLeagues(Json::Items{Json::Members{{"id", "Cage"}, {"first", Servers::Now() - 300}, {"lastsHours", 1}}});
    const auto see = [&](const std::string& who, int star) {
        EXPECT_EQ(Do(who, Text::Format("scores/profile/username/VH_%3C1%3E_EASY_{0}/set", star),
                     {{"league_id", "Cage"}, {"vh_superstar_ph1", "+1"}}),
                  "");
    };
    const auto wins = [&](int star) {
        return server.Player(Text::Format("VH_<1>_EASY_{0}", star))["league_scores"]["Cage"]["vh_superstar_ph1"].Int();
    };
    for (const std::string& pupil : SignUp("Kim", 20, "10.0.0.1"))
        for (int i = 0; i < 2; ++i) see(pupil, 1);
    for (const std::string& one : SignUp("Eve", 300, "10.0.0.2")) see(one, 2);
    EXPECT_EQ(wins(1), 40) << "a school's";
    EXPECT_LT(wins(2), 50) << "Eve's";
}
