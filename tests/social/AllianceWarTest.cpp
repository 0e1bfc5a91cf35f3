/*
 * Checks an alliance war in two ways: how its phase follows from the time, and how an alliance
 * enlists through the server. The first part calculates with a made-up league and needs no game.
 * The second runs a game in which a player founds an alliance, joins the war and leaves it again,
 * with one reply lost on the way. Requests go through Answer, which turns the callbacks into
 * results the test can compare.
 */
#include "backend/LeagueSource.h"
#include "social/war/AllianceWarAPI.h"
#include "social/war/AllianceWarProgressionData.h"
#include "support/ClanPlayers.h"

using enum eAllianceWarStates;

// Makes a league whose five phases end 100 seconds apart: with a start of 1000 they end at 1100,
// 1200, 1300, 1400 and 1500. The order of the names is the order of the phases.
static QV_League War(int64_t start)
{
    QV_League league;
    league.startTimeStamp = start;
    Json times = Json::Object();
    int64_t end = start;
    for (const char* phase : {"enlist_end_ts", "match_end_ts", "defense_end_ts", "war_end_ts", "reward_end_ts"})
        times.Set(phase, end += 100);
    league.extrasConfigs = {times};
    return league;
}

TEST(AllianceWar, GoesThroughItsPhases)
{
    const AllianceWarProgressionData war(War(1000));
    // The end of a phase still belongs to it, so 1100 is ENLISTING and 1101 is MATCHMAKING. The
    // former status matters too: at 1150 the times alone would give MATCHMAKING, but a war already
    // in DEFENSE doesn't go back, and BYE_CONDITION lasts through the time of the battle.
    struct
    {
        int64_t now;
        eAllianceWarStates before, status;
    } const cases[] = {{1000, NONE, ENLISTING},        {1100, ENLISTING, ENLISTING},
                       {1101, ENLISTING, MATCHMAKING}, {1150, DEFENSE, DEFENSE},
                       {1350, DEFENSE, BATTLE},        {1350, BYE_CONDITION, BYE_CONDITION},
                       {1401, BYE_CONDITION, RESULT},  {9999, NONE, END}};
    for (const auto& [now, before, status] : cases) EXPECT_EQ(war.StatusAt(now, before), status) << now;
    EXPECT_EQ(war.StartOfPhase(BATTLE), 1300);
    EXPECT_EQ(war.EndOfPhase(BATTLE), 1400);
    EXPECT_EQ(war.EndOfPhase(BYE_CONDITION), 1400);
    EXPECT_EQ(war.EndOfPhase(END), 1500);
}

class WarService : public ClanPlayers
{
protected:
    template <class Info, class Ask> static Result<Info> Answer(Ask ask)
    {
        std::optional<Result<Info>> answer;
        ask("Warx0", [&](const Result<Info>& told) { answer = told; });
        // The callback must not run within the request itself, since callers may still have things
        // to set up after asking.
        EXPECT_FALSE(answer) << "not before the caller goes on";
        EXPECT_TRUE(RunFramesUntil([&] { return answer.has_value(); }));
        return answer.value_or(Failure{"nothing has come"});
    }
};

TEST_F(WarService, EnlistsAnAlliance)
{
    // The war began half a minute ago, so the requests below fall into its enlistment, long before
    // an opponent is due.
    const int64_t start = DateTime::UtcNow().UnixSeconds() - 30;
    server.SetLeagues(Json::Items{Json::Members{{"id", "War"},
                                                {"first", start},
                                                {"everyMinutes", 30},
                                                {"lastsMinutes", 27},
                                                {"phases", Json::Members{{"enlist_end_ts", 4},
                                                                         {"match_end_ts", 7},
                                                                         {"defense_end_ts", 12},
                                                                         {"war_end_ts", 24},
                                                                         {"reward_end_ts", 27}}}}});
    Play("Oak");
    const auto ask = AllianceWarAPI::GetParticipation;
    EXPECT_EQ(Answer<QV_ParticipationInfo>(ask).Why().code, AllianceWarAPI::noNetwork)
        << "the player is in no alliance";
    Found("Forest");
    const auto isActive = [&] {
        const auto info = Answer<QV_ParticipationInfo>(ask);
        return info && info->isActive;
    };
    // Fixes the choice to join or leave, so that Participate takes the two arguments that Answer
    // passes on.
    const auto enlist = [](bool participates) {
        return [participates](const std::string& league, auto callback) {
            AllianceWarAPI::Participate(league, participates, callback);
        };
    };
    EXPECT_FALSE(isActive());
    std::atomic<int> lost = 1;
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        StandInReply reply = answer(request);
        // The server has already handled the request when its reply is cut off. Enlisting must
        // succeed all the same, and lost reaching 0 shows that a reply was really broken off.
        if (lost > 0 && lost-- > 0) reply.breaksOffAfter = 0;
        return reply;
    });
    EXPECT_TRUE(Answer<QV_ParticipationInfo>(enlist(true)));
    EXPECT_EQ(lost, 0);
    EXPECT_TRUE(isActive());
    EXPECT_EQ(Answer<QV_OpponentInfo>(AllianceWarAPI::GetMatchMakeInfo).Why().code, AllianceWarAPI::stillMatching);
    EXPECT_FALSE(Answer<QV_ResultInfo>(AllianceWarAPI::GetResultInfo));
    EXPECT_TRUE(Answer<QV_ParticipationInfo>(enlist(false)));
    EXPECT_FALSE(isActive());
}
