// A player who wants a revenge fight must get an answer, even if the connection to the server is broken.
#include "backend/QV_Session.h"
#include "support/ClanPlayers.h"

class Revenge : public ClanPlayers
{};

TEST_F(Revenge, EndsForThePlayerWhoHasAskedForIt)
{
    server.AddPlayer({.attributes = Json::Members{{"username", "Elm"}}});
    Play("Oak");
    const auto match = std::make_shared<QV_Session>();
    match->userName = match->to.userName = "Oak";
    match->from.userName = "Elm";
    EXPECT_TRUE(Hears(Backend::OnOpponentSelectedSuccessEvent, [&] { Manager().TakeRevenge(match, false, "mine"); }));
    server.StandBetween([](const StandInRequest&, const auto&) { return StandInReply{.status = 500}; });
    Backend::ResetCache();
    const auto told =
        Told(Backend::OnOpponentSelectedFailureEvent, [&] { Manager().TakeRevenge(match, false, "mine"); });
    EXPECT_EQ(std::get<2>(told), "mine");
}
