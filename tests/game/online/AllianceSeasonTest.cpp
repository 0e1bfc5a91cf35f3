// An alliance's season adds up what its members win in an event, each on a separate map.
#include "social/season/AllianceSeason.h"
#include "backend/LeagueSource.h"
#include "backend/QV_User.h"
#include "backend/chat/QV_ChatChannel.h"
#include "backend/clans/QV_Clan.h"
#include "backend/clans/QV_ClanActivity.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Preferences.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "fight/episodes/EpisodeNode.h"
#include "game/online/AccountRun.h"
#include "modes/events/EventData.h"
#include "modes/events/EventManager.h"
#include "modes/events/PvEProgressionData.h"
#include "modes/quests/QuestSystemManager.h"
#include "player/inbox/PlayerInbox.h"
#include "player/rewards/RewardLedger.h"
#include "roster/Happening.h"
#include "screens/DeepLinks.h"
#include "screens/alliance/popups/PanelPopupAllianceLeaderboard.h"
#include "screens/allianceevents/PanelMenuAllianceSeasonObject.h"
#include "screens/quests/PanelMenuObjectives.h"
#include "social/alliance/AllianceManager.h"
#include "social/alliance/AllianceMessage.h"
#include "social/season/AllianceProgressDisplay.h"
#include "social/season/SeasonStanding.h"
#include "support/ClockAhead.h"
#include "support/servers/ServerCalls.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/PanelNotification.h"

namespace {

constexpr int pointsOfAFight = 20;

class AllianceSeasonRun : public AccountRun
{
protected:
    template <class Holds> static bool Happens(Holds holds) { return RunFramesUntil(holds, 60.0); }
    static void Join(const std::string& name)
    {
        ASSERT_TRUE(SignUp(name));
        ASSERT_TRUE(Happens([] { return AllianceSeason::activeSeason() != nullptr; }));
        GoIntoTheForest();
    }
    static void GoIntoTheForest()
    {
        const Connection hears =
            QV_AsyncMultiplayer::OnSearchClansSuccessEvent.Connect([](const auto& found, const std::string&) {
                if (found.empty())
                    QV_AsyncMultiplayer::Instance()->clans.CreateClan(
                        Json::Members{{"name", "Forest"}, {"membership", "open"}, {"tag", "OAK"}}, {});
                else
                    QV_AsyncMultiplayer::Instance()->clans.SendClanJoinRequest(found.front(), ClanRole::none, {}, {});
            });
        QV_AsyncMultiplayer::Instance()->clans.SearchClans({{"name", "Forest"}}, 1, 0, {});
        ASSERT_TRUE(Happens([] { return AllianceManager::MyClan() != nullptr; }));
    }
    static void WinAFight()
    {
        const auto events = EventManager::Current().GetEvents(eGameMode::ALLIANCE_EVENT, QV_LeagueStatus::Started);
        ASSERT_FALSE(events.empty());
        ASSERT_TRUE(EventManager::Current().SelectEvent(events.front()));
        const std::shared_ptr<PvEProgressionData> way = PvEProgressionData::Of(events.front());
        ASSERT_TRUE(way);
        bool isThere = false;
        way->EnterDifficulty(0, [&](bool is) { isThere = is; });
        ASSERT_TRUE(Happens([&] { return isThere; }));
        const int node = way->m_currentNodeIndex;
        ASSERT_TRUE(way->EnterNode(node));
        ASSERT_TRUE(way->PrepareNode(node));
        way->HandleStart();
        double counted = 0.0; // the player's points that were counted for quests' tasks
        const Connection counts = Happening::OnDone.Connect([&](const Happening& it) {
            if (it.type == eQuestTaskTypes::EVENT_POINTS) counted += it.amount;
        });
        way->HandleWin();
        EXPECT_EQ(counted, pointsOfAFight);
        ASSERT_TRUE(*AllianceProgressDisplay::earned);
        EXPECT_EQ((*AllianceProgressDisplay::earned)->Total(), pointsOfAFight);
    }
    /// Ends the game before the servers can confirm the player's points.
    static void CutOff()
    {
        GameManager::Manager<PlayerSaveData>()->Save(true, false, true);
        Preferences::Save();
        KeptFiles::Finish();
        std::_Exit(0);
    }
    static long Letters(const std::string& about, const std::string& title = "")
    {
        return std::ranges::count_if(PlayerInbox::Current().GetMessages(), [&](const auto& message) {
            const auto& letter = message->m_RefRewardMsg;
            return letter.uniqueIdForDev.starts_with(about) && letter.rewardName.ends_with(title);
        });
    }
    /// The points that the alliance's page shows.
    static std::string PointsOnScreen()
    {
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 20;
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
        UiPlayer::RunSeconds(1.0f);
        DeepLinks::OpenerOfMode(eGameMode::ALLIANCE_SEASONS)();
        UiPlayer::RunSeconds(1.5f);
        EXPECT_TRUE(Happens([] { return !QV_AsyncMultiplayer::IsBusy(); }));
        const auto* strip = Scenes::FindComponent<PanelMenuAllianceSeasonObject>();
        return strip ? UiPlayer::TextOf(*strip, "labelRespect") : "not there";
    }
    /// Checks the points of all players on the leaderboard with this number, the best player first.
    static void ExpectRankings(int list, const std::string& points)
    {
        const auto rankings = Popups::Open<PanelPopupAllianceLeaderboard>();
        rankings->OnButton_Toggle(list);
        std::string said;
        (void)Happens([&] {
            said.clear();
            for (const auto* row : rankings->gridRows->Object().GetAllInChildren<PanelPopupAllianceLeaderboardObject>())
                said += UiPlayer::TextOf(*row, "labelLoyalty") + " ";
            return said == points;
        });
        EXPECT_EQ(said, points);
        rankings->ClosePopup(true);
    }
    /// Lets the alliance's messages about an event arrive before the servers have sent the event.
    static void HearThatAnEventRunsOfWhichNothingIsKnown()
    {
        const int64_t seen = GameManager::TimeInSeconds();
        ASSERT_TRUE(Happens([&] { return GameManager::TimeInSeconds() > seen; }));
        const auto news = std::make_shared<QV_ClanActivity>();
        const auto told = std::make_shared<QV_ClanActivityCustomMessage>();
        news->user = QV_User::Create("Beth");
        news->activityType = ActivityType::CLAN_CUSTOM_MSG;
        news->creationTimeStamp = GameManager::TimeInSeconds();
        news->data = told;
        told->message = "Siege";
        told->tag = AllianceMessage::TagOf(eAllianceActivityCustomMessageState::NORMAL_EVENT_START, "Siege_0");
        QV_AsyncMultiplayer::OnClanActivitiesReceived(AllianceManager::MyClan()->activities, {news}, "");
        UiPlayer::RunSeconds(1.0f);
        Json siege = *Json::Parse(R"({"id": "Siege", "everyHours": 48, "lastsHours": 24, "name": "The Siege",
            "configs": {"platform": [{"game_id": "any"}], "leaderboards": [{"lb_id": "points"}],
                        "custom": [{"mode": "ALLIANCE_EVENT", "subMode": "COOP", "missionData": ""}]}})");
        siege.Set("first", GameManager::TimeInSeconds() - 3600);
        LeagueSource::Current().calendar.Set(Json::Items{siege});
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
        EXPECT_TRUE(Happens([] {
            const auto* notice = Scenes::FindComponent<PanelNotification>();
            return notice && Text::Contains(notice->labelMessage->Text(),
                                            Texts::Format("k_ALLIANCE_ACTIVITY_EVENT_START", "The Siege"));
        }));
    }
    static bool Stands(double points)
    {
        double score = -1.0;
        return Happens([&] {
            if (!QV_AsyncMultiplayer::IsBusy())
                SeasonStanding::RequestStanding(AllianceSeason::activeSeason(),
                                                [&](const QV_GameScore& own) { score = own.score; });
            return score == points;
        });
    }
};

}

TEST_F(AllianceSeasonRun, DISABLED_WinsAndIsCutOff)
{
    Join("Ann");
    WinAFight();
    CutOff();
}
TEST_F(AllianceSeasonRun, DISABLED_WinsAtTheEnd)
{
    Join("Eve");
    WinAFight();
    CutOff();
}
TEST_F(AllianceSeasonRun, DISABLED_ComesBack)
{
    EXPECT_TRUE(Happens([] { return AllianceSeason::Current().Score() == pointsOfAFight; }));
    EXPECT_TRUE(Stands(pointsOfAFight));
    EXPECT_TRUE(Happens([] { return Letters("MSAllianceSeason", " 1") == 1; }));
    EXPECT_TRUE(EventManager::EventBeingPlayed(eGameMode::ALLIANCE_EVENT)) << "the map on which she was";
}
TEST_F(AllianceSeasonRun, DISABLED_Leaves)
{
    ASSERT_TRUE(Happens([] { return AllianceManager::MyClan() != nullptr; }));
    AllianceManager::Instance()->Leave();
    EXPECT_TRUE(Happens([] { return !AllianceManager::MyClan() && !QV_AsyncMultiplayer::IsBusy(); }));
}
TEST_F(AllianceSeasonRun, DISABLED_HearsThatThereIsNoPrize)
{
    ASSERT_TRUE(Happens([] { return Letters("RWD_MISSED_AllianceSeason") > 0; }));
    EventManager::OnEventsAdded();
    EXPECT_EQ(Letters("RWD_MISSED_AllianceSeason"), 1);
    EXPECT_EQ(Letters("AllianceSeason"), 0) << "a prize";
}
TEST_F(AllianceSeasonRun, DISABLED_FindsThePrize)
{
    EXPECT_TRUE(Happens([] { return Letters("AllianceSeason") == 1; }));
    EXPECT_EQ(Letters("RWD_MISSED_AllianceSeason"), 0);
}
/// The results of the last season arrive late, when the player has already won points in the next one. The last
/// season's reward must still come to the inbox. (Another test runs this one in a process of its own.)
TEST_F(AllianceSeasonRun, DISABLED_HearsLateWhatTheyHaveReached)
{
    ASSERT_TRUE(Happens([] { return AllianceManager::MyClan() && AllianceSeason::activeSeason(); }));
    WinAFight();
    EXPECT_TRUE(Stands(pointsOfAFight));
    const std::shared_ptr<EventData> last = AllianceSeason::previousSeason();
    ASSERT_TRUE(last);
    const std::string first = last->league->id + "_0";
    const auto letters = PlayerInbox::Current().GetMessages();
    for (const auto& letter : letters)
        if (letter->m_RefRewardMsg.uniqueIdForDev == "MS" + first) PlayerInbox::Current().Delete(*letter);
    RewardLedger::Current().Forget(last->KeyOf("points/")); // as if the player had never heard of the reward
    AllianceManager::MyClan()->rewards.AddRewards(
        {QV_ClanReward::Create(first, {}, "ALLIANCE_SEASONS_milestone", last->league->endTimeStamp + 86400)}, true,
        false, {});
    EXPECT_TRUE(Happens([&] { return Letters("MS" + first) == 1; }));
}
TEST_F(AllianceSeasonRun, DISABLED_OnlyWatches)
{
    Join("Cleo");
    EXPECT_TRUE(Stands(4 * pointsOfAFight));
    EXPECT_TRUE(Happens([] { return !AllianceManager::MyClan()->rewards.rewards.empty(); }));
    std::optional<bool> hasHelped;
    SeasonStanding::AskWhetherHelped(*AllianceSeason::activeSeason(),
                                     [&](std::optional<bool> has) { hasHelped = has; });
    EXPECT_TRUE(Happens([&] { return hasHelped == false; }));
    EXPECT_EQ(Letters("MSAllianceSeason"), 0) << "which the others have earned";
    ExpectRankings(0, "60 20 20 "); // Beth's 60 points include 20 that she has won for another alliance
    ExpectRankings(1, "80 ");
    HearThatAnEventRunsOfWhichNothingIsKnown();
}
TEST_F(AllianceSeasonRun, DISABLED_StaysToTheEnd)
{
    Join("Dora");
    WinAFight();
    EXPECT_TRUE(Stands(3 * pointsOfAFight));
    EXPECT_TRUE(Happens([] { return Letters("MSAllianceSeason", " 1") == 1; }));
}
TEST_F(AllianceSeasonRun, DISABLED_StaysUntilRemoved)
{
    Join("Finn");
    WinAFight();
    EXPECT_TRUE(Stands(5 * pointsOfAFight));
}
/// The season's help promises points for each finished map. The player finishes one and must get them.
TEST_F(AllianceSeasonRun, DISABLED_FinishesAMap)
{
    Join("Gina");
    WinAFight();
    const std::shared_ptr<PvEProgressionData> way =
        PvEProgressionData::Of(EventManager::EventBeingPlayed(eGameMode::ALLIANCE_EVENT));
    const float before = way->GetOpponentMultiplier(0);
    const auto goOn = [&] {
        const std::shared_ptr<EpisodeNode> node =
            way->EnterNode(way->m_currentNodeIndex) ? way->PrepareNode(way->m_currentNodeIndex) : nullptr;
        ASSERT_TRUE(node);
        node->HasFight() ? void(way->HandleWin()) : void(way->PassNode());
    };
    while (way->GetCompletions(0) == 0 && !HasFatalFailure()) goOn();
    EXPECT_GT(way->GetOpponentMultiplier(0), before);
    for (const int map : {0, 1}) {
        bool isThere = false;
        way->EnterDifficulty(map, [&](bool is) { isThere = is; });
        ASSERT_TRUE(isThere) << map;
        goOn();
        EXPECT_GT((*AllianceProgressDisplay::earned)->Total(), pointsOfAFight * (map + 1)) << "each brings more now";
    }
}
TEST_F(AllianceSeasonRun, DISABLED_RemovesFinn)
{
    ASSERT_TRUE(Happens([] { return AllianceManager::MyClan() && AllianceManager::MyClan()->HasMember("Finn"); }));
    AllianceManager::Instance()->Kick(AllianceManager::MyClan()->GetMember("Finn"));
    EXPECT_TRUE(Happens([] { return !AllianceManager::MyClan()->HasMember("Finn"); }));
}
TEST_F(AllianceSeasonRun, DISABLED_WinsToo)
{
    Join("Beth");
    WinAFight();
    EXPECT_TRUE(Stands(2 * pointsOfAFight));
}
TEST_F(AllianceSeasonRun, DISABLED_GoesElsewhere)
{
    ASSERT_TRUE(Happens([] { return AllianceManager::MyClan() && AllianceSeason::activeSeason(); }));
    EXPECT_EQ(PointsOnScreen(), std::to_string(2 * pointsOfAFight));
    AllianceManager::Instance()->Leave();
    ASSERT_TRUE(Happens([] { return !AllianceManager::MyClan(); }));
    QV_AsyncMultiplayer::Instance()->clans.CreateClan(
        Json::Members{{"name", "Hill"}, {"membership", "open"}, {"tag", "HIL"}}, {});
    ASSERT_TRUE(Happens([] { return AllianceManager::MyClan() != nullptr; }));
    EXPECT_EQ(PointsOnScreen(), "0") << "what the others have stays with them";
    static double score = -1.0;
    const auto isAtNothing = [] {
        if (!QV_AsyncMultiplayer::IsBusy())
            SeasonStanding::RequestBoard(*AllianceSeason::activeSeason(), "fight", [](const QV_GameScores* members) {
                if (members && members->you) score = members->you->score;
            });
        return score == 0.0;
    };
    EXPECT_TRUE(Happens(isAtNothing)) << "what she has won before stays there";
    WinAFight();
    EXPECT_TRUE(Stands(pointsOfAFight));
}
TEST_F(AllianceSeasonRun, DISABLED_ComesBackToThem)
{
    ASSERT_TRUE(Happens([] { return AllianceManager::MyClan() && AllianceSeason::activeSeason(); }));
    AllianceManager::Instance()->Leave();
    ASSERT_TRUE(Happens([] { return !AllianceManager::MyClan(); }));
    GoIntoTheForest();
    WinAFight();
    constexpr double untilTheNextFight = 10.0;
    EXPECT_TRUE(
        RunFramesUntil([] { return AllianceSeason::activeSeason()->Score() == 4 * pointsOfAFight; }, untilTheNextFight))
        << "it counts on from there";
    EXPECT_TRUE(Stands(4 * pointsOfAFight)) << "with what they had, and what she has won there before";
    EXPECT_EQ(AllianceSeason::Current().Score(), 2 * pointsOfAFight);
}
/// The player does something for a task of the whole alliance, and reads how far the alliance has come with it.
TEST_F(AllianceSeasonRun, DISABLED_DoesATaskForAll)
{
    ASSERT_TRUE(SignUp("Ann"));
    GoIntoTheForest();
    ASSERT_TRUE(
        Happens([] { return !QuestSystemManager::Current().GetAllValidQuests(eQuestType::ALLIANCE_QUEST).empty(); }));
    for (int i = 0; i < 2; ++i) Happening::OnDone({.type = eQuestTaskTypes::FIGHT_WIN_FIGHT_TYPE});
    ASSERT_TRUE(Happens([] { return !QV_AsyncMultiplayer::IsBusy(); }));
    UIManager::SetIntroComplete(true);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::OBJECTIVES);
    UiPlayer::RunSeconds(1.0f);
    PanelMenuSubNavigation::OnAttemptSubNavigationEvent(static_cast<int>(eObjectivesState::ALLIANCE_QUEST));
    EXPECT_TRUE(Happens([] {
        const auto labels = Scenes::FindComponent<PanelMenuObjectives>()->Object().GetAllInChildren<Label>();
        return std::ranges::any_of(labels, [](const Label* label) { return label->Text() == "40/100"; });
    }));
}
TEST_F(AllianceSeasonRun, DISABLED_FindsTheOwnAndTheAlliancesPrize)
{
    constexpr int own = 7, theirs = 50;
    std::set<int> paid;
    EXPECT_TRUE(Happens([&] {
        for (const auto& letter : PlayerInbox::Claimable(PlayerInbox::Current().GetMessages()))
            paid.insert(letter->m_RewardItem[0].m_quantity);
        return paid.contains(own) && paid.contains(theirs);
    })) << testing::PrintToString(paid);
}

static void GoTo(std::chrono::hours later)
{
    SetClockAhead([later] { return std::chrono::duration<double>(later).count(); });
}

/// An operator may add an alliance's quest that counts the points of events. The game must count them, and pay the
/// prizes both for the player's place and for the alliance's.
TEST(AllianceQuestOfEvents, CountsWhatItsMembersDoAndPaysForBothPlaces)
{
    BackendServer server;
    const Json leagues = Json::Parse(Resources::ReadFile("services/leagues.json").value_or("")).ValueOr(Json());
    Json quest =
        *std::ranges::find(leagues.AllItems(), "AllianceSeason", [](const Json& it) { return it["id"].Text(); });
    quest.Set("first", DateTime::UtcNow().UnixSeconds() - 5);
    Json custom = quest["configs"]["custom"][0];
    custom.Set("mode", "QUEST");
    custom.Set("subMode", "ALLIANCE_QUEST");
    custom.Set("missionData", "Brawl<Q>1|-1~0~-1~0~-1~-1~-1~0~13~1~0|0|1~0~0~|20|False||<Q>0<Q>86400<Q>");
    Json configs = quest["configs"];
    configs.Set("custom", Json::Items{custom});
    const Json gold = Json::Members{{"rwItem", "CURRENCY"}, {"subType1", "Gold"}, {"subType2", ""}, {"qty", "7"}};
    const Json first = Json::Members{{"cond", "top;<=;1"}, {"rwds", Json::Items{gold}}};
    Json::Items rewards = configs["rewards"].AllItems();
    rewards.push_back(Json::Members{{"rankRewards", Json::Items{first}}});
    configs.Set("rewards", rewards);
    quest.Set("configs", configs);
    server.SetLeagues(Json::Items{quest});
    const TemporaryFolder ann;
    const auto run = [&](const std::string& what) {
        return GameProcess("AllianceSeasonRun.DISABLED_" + what, ann.Path(), server.Url("")).Wait();
    };
    EXPECT_EQ(run("DoesATaskForAll"), 0);
    GoTo(std::chrono::hours(7 * 24 + 1));
    EXPECT_EQ(run("FindsTheOwnAndTheAlliancesPrize"), 0);
    DateTime::SetClock({});
}

static void HoldSeason(BackendServer& server)
{
    const std::string written = Resources::ReadFile("services/leagues.json").value_or("");
    const Json leagues =
        Json::Parse(Text::Replace(written, "score;>=;100\"", Text::Format("score;>=;{0}\"", pointsOfAFight)))
            .ValueOr(Json());
    Json::Items running;
    for (Json league : leagues.AllItems()) {
        if (league["id"].Text() != "HomeGround" && league["id"].Text() != "AllianceSeason") continue;
        league.Set("first", DateTime::UtcNow().UnixSeconds() - 5);
        // makes the event run again each day, and so a week later, too
        if (league["id"].Text() == "HomeGround") league.Set("everyHours", 24);
        running.push_back(league);
    }
    server.SetLeagues(running);
}

TEST_F(AllianceSeasonRun, DISABLED_WinsInAShortOne)
{
    ASSERT_TRUE(Happens([] {
        return AllianceManager::MyClan() && AllianceSeason::activeSeason() &&
               AllianceSeason::activeSeason()->league->id == "Winter";
    }));
    WinAFight();
    EXPECT_TRUE(Stands(pointsOfAFight));
}
TEST_F(AllianceSeasonRun, DISABLED_GoesOnInTheLongOne)
{
    ASSERT_TRUE(Happens([] { return AllianceManager::MyClan() && AllianceSeason::activeSeason(); }));
    WinAFight();
    EXPECT_TRUE(Stands(2 * pointsOfAFight));
}

TEST(AllianceSeasonOfEvents, GoesOnAfterAShortOneBesideIt)
{
    BackendServer server;
    const Json leagues = Json::Parse(Resources::ReadFile("services/leagues.json").value_or("")).ValueOr(Json());
    Json::Items running;
    for (Json league : leagues.AllItems()) {
        if (league["id"].Text() != "HomeGround" && league["id"].Text() != "AllianceSeason") continue;
        league.Set("first", DateTime::UtcNow().UnixSeconds() - 5);
        running.push_back(league);
        if (league["id"].Text() == "HomeGround") continue;
        league.Set("id", "Winter");
        league.Set("first", DateTime::UtcNow().UnixSeconds() + 3600);
        league.Set("everyHours", 0);
        league.Set("lastsHours", 2);
        running.push_back(league);
    }
    server.SetLeagues(running);
    const TemporaryFolder ann;
    const auto run = [&](const std::string& what) {
        return GameProcess("AllianceSeasonRun.DISABLED_" + what, ann.Path(), server.Url("")).Wait();
    };
    ASSERT_EQ(run("WinsAndIsCutOff"), 0);
    GoTo(std::chrono::hours(2));
    EXPECT_EQ(run("WinsInAShortOne"), 0);
    GoTo(std::chrono::hours(4));
    EXPECT_EQ(run("GoesOnInTheLongOne"), 0);
    DateTime::SetClock({});
}

TEST(AllianceSeasonOfEvents, AddsUpWhatItsMembersWin)
{
    BackendServer server;
    HoldSeason(server);
    const TemporaryFolder ann, beth, cleo, dora, eve, finn, gina;
    const auto run = [&](const std::string& what, const TemporaryFolder& device) {
        return GameProcess("AllianceSeasonRun.DISABLED_" + what, device.Path(), server.Url("")).Wait();
    };
    ASSERT_EQ(run("WinsAndIsCutOff", ann), 0);
    ASSERT_EQ(run("ComesBack", ann), 0);
    const std::string anns = LastDeviceAt(server);
    ASSERT_EQ(run("WinsToo", beth), 0);
    EXPECT_EQ(run("GoesElsewhere", beth), 0);

    ASSERT_EQ(run("StaysToTheEnd", dora), 0);
    const auto find = [&](const char* name) {
        return Tell(server, "groups/clan/search", {{"query", std::string("name=") + name}})["clans"][0];
    };
    const Json beths = Json::Members{{"mode", "username"}, {"id", find("hill")["owner"]["attribs"]["username"]}};
    EXPECT_EQ(ErrorOf(Tell(server, "groups/clan/" + find("forest")["id"].Text() + "/invites",
                           {{"users", Json(Json::Items{beths}).Write()}}, anns)),
              "")
        << "she has just left them";
    EXPECT_EQ(run("ComesBackToThem", beth), 0);
    ASSERT_EQ(run("OnlyWatches", cleo), 0);
    ASSERT_EQ(run("StaysUntilRemoved", finn), 0);
    ASSERT_EQ(run("FinishesAMap", gina), 0);
    ASSERT_EQ(run("Leaves", ann), 0);
    server.StandBetween([](const StandInRequest& request, const auto& answer) {
        const bool isScore = Text::Contains(request.body, Text::Format("x11={0}", pointsOfAFight));
        // The list of members never arrives, as for a player who has just joined.
        if (request.path.ends_with("/members")) return StandInReply{.delaySeconds = 1000.0};
        return isScore ? StandInReply{.status = 503} : answer(request);
    });
    ASSERT_EQ(run("WinsAtTheEnd", eve), 0);
    server.StandBetween([](const StandInRequest& request, const auto& answer) { return answer(request); });
    const auto goTo = [](int day) { GoTo(std::chrono::hours(24 * day + 1)); };
    goTo(7);
    EXPECT_EQ(run("HearsThatThereIsNoPrize", ann), 0);
    EXPECT_EQ(run("HearsThatThereIsNoPrize", cleo), 0) << "others have won all of it";
    EXPECT_EQ(run("RemovesFinn", dora), 0);
    EXPECT_EQ(run("FindsThePrize", dora), 0);
    EXPECT_EQ(run("FindsThePrize", eve), 0) << "what she won in time is told only now";
    EXPECT_EQ(run("HearsLateWhatTheyHaveReached", dora), 0);
    goTo(70);
    EXPECT_EQ(run("FindsThePrize", finn), 0)
        << "Finn was a member to the end, and should get the prize however late Finn comes back";
    DateTime::SetClock({});
}

TEST_F(AllianceSeasonRun, DISABLED_GoesThere) { Join("Ann"); }
TEST_F(AllianceSeasonRun, DISABLED_LooksAtIt)
{
    ASSERT_TRUE(Happens([] { return AllianceManager::MyClan() && AllianceSeason::activeSeason(); }));
    ASSERT_EQ(PointsOnScreen(), "0");
    ASSERT_TRUE(Happens([] { return AllianceManager::MyClan()->SendChatMessage("Go, Beth!"); }));
    const auto& strip = *Scenes::FindComponent<PanelMenuAllianceSeasonObject>();
    constexpr double untilItAsksByItself = 35.0;
    EXPECT_TRUE(
        RunFramesUntil([&] { return UiPlayer::TextOf(strip, "labelRespect") == std::to_string(pointsOfAFight); },
                       untilItAsksByItself));
}
TEST_F(AllianceSeasonRun, DISABLED_WinsMeanwhile)
{
    Join("Beth");
    ASSERT_TRUE(Happens([] {
        const auto chat = AllianceManager::MyClan()->chatChannel;
        return chat && chat->MessageCount() > 0;
    }));
    WinAFight();
    EXPECT_TRUE(Stands(pointsOfAFight));
}
TEST(AllianceSeasonOfEvents, ShowsAtOnceWhatOthersWin)
{
    BackendServer server;
    HoldSeason(server);
    ASSERT_TRUE(server.OpenChat());
    const TemporaryFolder ann, beth;
    const auto start = [&](const std::string& what, const TemporaryFolder& device) {
        return std::make_unique<GameProcess>("AllianceSeasonRun.DISABLED_" + what, device.Path(), server.Url(""));
    };
    ASSERT_EQ(start("GoesThere", ann)->Wait(), 0);
    const auto looks = start("LooksAtIt", ann), wins = start("WinsMeanwhile", beth);
    EXPECT_EQ(looks->Wait(), 0);
    EXPECT_EQ(wins->Wait(), 0);
}
