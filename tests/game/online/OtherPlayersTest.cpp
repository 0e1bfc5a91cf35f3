// Two players at the game's servers, each on a separate device: one meets the other's team, and the other is notified.
#include "backend/LeagueSource.h"
#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "engine/data/DateTime.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Text.h"
#include "game/matches/StoryRoad.h"
#include "game/online/AccountRun.h"
#include "modes/events/EventManager.h"
#include "modes/versus/PvPRivalProgressionData.h"
#include "online/AsyncGameManager.h"
#include "online/KeptRequests.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/teams/TeamSystem.h"
#include "screens/versus/PanelMenuVersusMatch.h"
#include "screens/versus/PanelMenuVersusRevengeObject.h"
#include "screens/versus/PanelMenuVersusRivals.h"
#include "support/Frames.h"
#include "support/GameProcess.h"
#include "support/servers/BackendServer.h"
#include "ui/framework/PanelMenuSubNavigation.h"

using namespace StoryRoad;

namespace {

constexpr UIManager::MenuState RIVALS = UIManager::MenuState::RIVALS;

// Each test of this fixture is one step of a longer story and runs in a process of its own. What
// one step leaves for the next is kept in the device's folder or at the server, so a step that
// doesn't sign up needs an earlier one on the same device. GoogleTest skips names that begin with
// DISABLED_, which keeps the steps out of an ordinary run.
class OtherPlayersRun : public AccountRun
{
protected:
    /// Creates an account with two defenders, which are saved at the server.
    static void BecomeSomebody(const std::string& name)
    {
        ASSERT_TRUE(SignUp(name));
        // A fatal failure inside PassTitle leaves only PassTitle, so the macro is needed to stop
        // here as well.
        ASSERT_NO_FATAL_FAILURE(PassTitle());

        PlayerData& player = PlayerData::Current();
        player.m_XpLevels.m_CurrentXpLevel = 8;
        Team& defense = player.m_teamSystem->m_pvpRivalDefenseTeam;
        int slot = 0;
        // Falcon takes slot 0 and Baker slot 1. Beat fights exactly two times, so a change to this
        // list needs the same change there.
        for (const eCharacterNames who : {eCharacterNames::Falcon, eCharacterNames::Baker}) {
            // The character must be owned before the next line looks it up and reads through the
            // result.
            player.AddedCharactersToOwnedList(who, eRarity::STAR_1, 1, "");
            defense.SetCharacterForSlot(player.GetOwnedCharacter(who, eRarity::STAR_1)->m_character, slot++);
        }
        ASSERT_TRUE(Saves(Gold())) << "others meet these two";
    }

    static const PanelMenuVersusRivals& OpenRivals()
    {
        UIManager::OnMenuUITransitionEvent(RIVALS);
        Rest(1.5f);
        return *Scenes::FindComponent<PanelMenuVersusRivals>();
    }
    /// Beats all defenders of the opponent who has just been found.
    static void Beat(const PanelMenuVersusRivals& screen, const std::string& name)
    {
        // Both ways to an opponent, the search and the revenge, arrive at this state, so Beat can
        // serve both.
        ASSERT_TRUE(RunFramesUntil([&] { return screen.State() == eMapStep::SELECT_EPISODE; }));
        Rest(1.5f);
        UiPlayer::Picture("others_" + name);
        // The shared pointer keeps this session's data alive through both fights, so that it can
        // still be asked at the end.
        const std::shared_ptr<PvPRivalProgressionData> rivals = PvPRivalProgressionData::Current();
        EXPECT_EQ(rivals->UserName(), name);
        UiPlayer::Click(*screen.panelMatch, "buttonAccept");
        Rest(1.5f);
        CommitTeam();
        ASSERT_EQ(screen.State(), eMapStep::SELECT_NODE);
        for (int fights = 0; fights < 2; ++fights) {
            // The node index is read anew for each fight, because the session may have moved on
            // after the first one.
            Fight(rivals->m_currentNodeIndex, true, RIVALS);
            Rest(3.0f);
            CloseAll();
        }
        EXPECT_FALSE(rivals->IsPvPRivalSessionOn()) << "the rival had two defenders, and both are beaten";
    }
};

// These tests are the ones that run by themselves. Each owns a server and a folder per device, and
// plays the steps above in order, one process after the other. Passing the same folder again means
// that the same player comes back.
class OtherPlayers : public testing::Test
{
protected:
    static int Run(const char* what, const TemporaryFolder& device, const BackendServer& server)
    {
        return GameProcess(std::string("OtherPlayersRun.DISABLED_") + what, device.Path(), server.Url("")).Wait();
    }
};

}

TEST_F(OtherPlayersRun, DISABLED_LeavesATeam) { BecomeSomebody("Oak"); }

TEST_F(OtherPlayersRun, DISABLED_BeatsTheOthersTeam)
{
    BecomeSomebody("Elm");
    const PanelMenuVersusRivals& screen = OpenRivals();
    UiPlayer::Click(screen, "buttonFind");
    Beat(screen, "Oak");
    // The server refuses the report during this step, so it must still be waiting when the process
    // ends. The next step on this device starts from that.
    EXPECT_TRUE(KeptRequests::IsWaiting(KeptRequest::Kind::Match)) << "nobody has heard of it";
}

TEST_F(OtherPlayersRun, DISABLED_TellsOfItLater)
{
    // Nothing is sent by hand here: the game itself has to deliver the report that the previous
    // process left on the device.
    EXPECT_TRUE(RunFramesUntil([] { return !KeptRequests::IsWaiting(KeptRequest::Kind::Match); }));
}

/// The player takes another name. The opponent's revenge must still find them.
TEST_F(OtherPlayersRun, DISABLED_TakesAnotherName)
{
    ASSERT_TRUE(AsyncGameManager::UpdateUserName("Fir"));
    ASSERT_TRUE(RunFramesUntil([] { return AsyncGameManager::GetUserName() == "Fir"; }));
}

TEST_F(OtherPlayersRun, DISABLED_FindsThePlayerByName)
{
    BecomeSomebody("Ash");
    // An empty optional means that no answer has come yet, while an empty list is a valid answer,
    // expected for two of the three names.
    std::optional<std::vector<QV_AsyncMultiplayer::User>> found;
    const Connection hears =
        QV_AsyncMultiplayer::OnSearchUsersSuccessEvent.Connect([&](const auto& users, const auto&) { found = users; });
    for (const auto& [name, count] : {std::pair("Oak", 1u), {">", 0u}, {"Nobody", 0u}}) {
        QV_AsyncMultiplayer::Instance()->SearchUsers(name, false, name);
        ASSERT_TRUE(RunFramesUntil([&] { return found.has_value(); })) << name;
        // Taking the value out also resets it. Otherwise the wait for ">" would end at once with
        // the one user found for "Oak".
        EXPECT_EQ(std::exchange(found, std::nullopt)->size(), count) << name;
    }
}

TEST_F(OtherPlayersRun, DISABLED_TakesRevenge)
{
    const QV_Player& player = *QV_AsyncMultiplayer::Instance()->player;
    ASSERT_TRUE(RunFramesUntil([&] { return !player.sessions.sessionList.empty(); }));
    // The reference is held to the end, since the later waits watch this same session for the new
    // name and for the revenge taken.
    const QV_Session& match = *player.sessions.sessionList.front();
    // The opponent is called Fir by now, but the session still has the name from the match until
    // the page of opponents is opened below.
    EXPECT_EQ(match.OppnInfo().userName, "Elm");
    EXPECT_EQ(match.gameType, "RIVALS");
    EXPECT_EQ(match.result, QV_Result_Type::Loss);
    EXPECT_GT(match.from.score, 0.0);
    EXPECT_TRUE(match.CanTakeRevenge());

    const PanelMenuVersusRivals& screen = OpenRivals();
    PanelMenuSubNavigation::OnAttemptSubNavigationEvent(static_cast<int>(eVersusRivalsState::OPPONENT));
    EXPECT_TRUE(RunFramesUntil([&] { return match.OppnInfo().userName == "Fir"; })) << "as she is called by now";
    Rest(0.5f);
    UiPlayer::Picture("others_revenge");
    Scenes::FindComponent<PanelMenuVersusRevengeObject>()->OnButton_Select();
    Beat(screen, "Fir");
    EXPECT_TRUE(RunFramesUntil([&] { return !match.CanTakeRevenge(); }))
        << "the player has taken revenge, and can't do so twice";
}

TEST_F(OtherPlayersRun, DISABLED_CompetesInTheServersLeague)
{
    // One body plays both parts. Device one already has Oak's account, while the fresh device two
    // is still a guest and becomes Elm.
    const std::string name = AsyncGameManager::IsGuest() ? "Elm" : "Oak";
    if (name == "Elm") BecomeSomebody(name);
    LeagueSource& source = LeagueSource::Current();
    ASSERT_TRUE(RunFramesUntil([&] { return EventManager::Current().GetEventWRTLeagueID("Summer"); }));
    ASSERT_TRUE(source.Join("Summer"));
    (void)source.AddScore("Summer", "Summer:points", name == "Oak" ? 120.0 : 50.0);
    // Oak only leaves a score and stays a second longer before the process ends. Elm does the
    // checks.
    if (name == "Oak") return Rest(1.0f);
    const QV_GameScores* scores = nullptr;
    EXPECT_TRUE(RunFramesUntil([&] {
        scores = source.FetchScores("Summer", "Summer:points", GameManager::TimeInSeconds());
        // The second score is Oak's, so Oak's step must have run before Elm's.
        return scores && scores->global.size() == 2;
    }));
    EXPECT_EQ(scores->global.front().name, "Oak");
    // Elm's 50 points come after Oak's 120.
    EXPECT_EQ(scores->you->rank, 2);
}

TEST_F(OtherPlayersRun, DISABLED_FoundsAnAlliance)
{
    BecomeSomebody("Oak");
    const Json alliance = Json::Members{
        {"name", "Forest"}, {"tag", "OAK"}, {"customData", R"({"IconName": "7"})"}, {"membership", "open"}};
    bool isMade = false;
    const Connection hears = QV_AsyncMultiplayer::OnCreateClanSuccessEvent.Connect([&](auto&&...) { isMade = true; });
    QV_AsyncMultiplayer::Instance()->clans.CreateClan(alliance, {});
    // The test above reads the profile from the server once this process has ended, so the step
    // also waits until no request is under way.
    EXPECT_TRUE(RunFramesUntil([&] { return isMade && !QV_AsyncMultiplayer::IsBusy(); }));
}

TEST_F(OtherPlayers, SeeTheAllianceInAPlayersProfile)
{
    BackendServer server;
    TemporaryFolder one;
    ASSERT_EQ(Run("FoundsAnAlliance", one, server), 0);
    const std::string profile = server.Player("Oak")["attribs"]["extras"].Text();
    EXPECT_TRUE(Text::Contains(profile, "`Leader`")) << profile;
    // The icon "7" from the alliance's custom data is written with two digits, as 07.
    EXPECT_TRUE(Text::Contains(profile, "`Forest`OAK`07`")) << profile;
}

TEST_F(OtherPlayers, MeetEachOthersTeamsAndTakeRevenge)
{
    BackendServer server;
    TemporaryFolder one, two, three;
    // The flag is atomic because the handler may read it on another thread while the test changes
    // it.
    std::atomic<bool> losesReports = true;
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        // Only reports of completed matches are lost. All other requests reach the server, so
        // signing up and finding an opponent still work.
        const bool isLost = losesReports && request.path.ends_with("/new_completed");
        return isLost ? StandInReply{.status = 503} : answer(request);
    });
    ASSERT_EQ(Run("LeavesATeam", one, server), 0);
    ASSERT_EQ(Run("BeatsTheOthersTeam", two, server), 0);
    // This must come before the next step, which waits for the report to get through.
    losesReports = false;
    ASSERT_EQ(Run("TellsOfItLater", two, server), 0);
    const std::vector<StandInRequest> searches = server.Requests("/v1/app/kravix/lobby/username/Elm/random");
    ASSERT_FALSE(searches.empty());
    EXPECT_TRUE(Text::Contains(searches.front().query, "rule_set=rivals")) << searches.front().query;
    // The new name is taken after the match and before the revenge, so Oak's session knows the
    // opponent by the old one.
    ASSERT_EQ(Run("TakesAnotherName", two, server), 0);
    ASSERT_EQ(Run("TakesRevenge", one, server), 0);
    ASSERT_EQ(Run("FindsThePlayerByName", three, server), 0);
}

TEST_F(OtherPlayers, CompeteInTheServersLeagues)
{
    BackendServer server;
    Json league = *Json::Parse(R"({"id": "Summer", "lastsHours": 24, "name": "Summer Cup", "configs": {
        "platform": [{"game_id": "any"}], "leaderboards": [{"lb_id": "points", "lb_description": "points"}],
        "custom": [{"mode": "PVE_EVENT", "missionData": "30_EndlessEvents/OpenRing", "subMode": "SPECIAL",
                    "category": "SPECIAL", "progress_lb_tag": "points", "ranked_lb_tag": "points"}]}})");
    // The league began a minute ago and lasts 24 hours, so it is open during all steps.
    league.Set("first", DateTime::UtcNow().UnixSeconds() - 60);
    server.SetLeagues(Json::Items{league});
    TemporaryFolder one, two;
    // This gives device one its account. Without it, the next step would take that player for a
    // guest and play Elm.
    ASSERT_EQ(Run("LeavesATeam", one, server), 0);
    ASSERT_EQ(Run("CompetesInTheServersLeague", one, server), 0);
    ASSERT_EQ(Run("CompetesInTheServersLeague", two, server), 0);
}
