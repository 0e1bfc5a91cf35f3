// The way from the calendar to an event's last node, with given results in place of fights.
#include "engine/data/Text.h"
#include "modes/NodeWon.h"
#include "modes/PlayerOfEvents.h"
#include "modes/events/CampaignEventProgressionData.h"
#include "modes/events/PvEProgressionData.h"
#include "modes/quests/QuestCallbackManager.h"
#include "modes/quests/TaskBase.h"
#include "modes/story/MapPayments.h"
#include "player/COwnedCharacter.h"
#include "player/inbox/PlayerInbox.h"
#include "player/passes/VipPassManager.h"
#include "player/rewards/RewardAnalyser.h"

#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/episodes/EpisodeData.h"
#include "items/tables/ItemTables.h"
#include "roster/StarterRoster.h"
#include "roster/teams/TeamSystem.h"
#include "services/remotedata/PluginsManager.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "services/utilities/ServiceSettings.h"

#include <algorithm>
#include <ctime>

namespace {

MapPayments::Rewards& Earned() { return MapPayments::UnshownOf(eGameMode::PVE_EVENT).earned; }

class EventWay : public PlayerOfEvents
{
protected:
    EventWay()
    {
        StarterRoster();
        GameVariables::Instance().Load();
        Player().m_XpLevels.Initialize();
        Player().m_wallet.Initialize();
        Player().m_teamSystem->InitializeTeamSystem();
        Player().m_wallet.AttemptCredit(eCurrency::Cash, 1000, "");
        Begin();
    }
    ~EventWay() override { Earned().clear(); }

    bool hasCalendar = true; // false: the calendar has no leagues, as may happen after an update
    void FillCalendar(LeagueSource& source) override
    {
        if (!hasCalendar) return;
        source.calendar.Set(*Json::Parse(R"([{"id": "Hall", "first": 1699999000, "everyHours": 48, "lastsHours": 24,
            "configs": {"platform": [{"game_id": "any"}], "leaderboards": [{"lb_id": "points", "lb_description": "all"}],
                "rewards": [{"progress": [{"cond": "score;>=;100", "rwd": {"rwItem": "CURRENCY", "subType1": "Gold", "qty": 7}},
                                          {"cond": "score;>=;200", "rwd": {"rwItem": "CURRENCY", "subType1": "Gold", "qty": 20}}]}],
                "custom": [
                {"mode": "PVE_EVENT", "event_tag": "Hall", "isEndlessEvent": "true", "missionData": "LocalHall_1", "progress_lb_tag": "all", "extra": {"sequentialDifficulty": "true"},
                 "modeData": {"cost": {"curr": "cash", "qty": "200"}}}]}},
            {"id": "Duel", "first": 1699999000, "everyHours": 48, "lastsHours": 24, "rivalScore": 500,
             "configs": {"platform": [{"game_id": "any"}],
                "leaderboards": [{"lb_id": "points", "lb_description": "all"}, {"lb_id": "fights", "lb_description": "fights"}],
                "rewards": [{"rankRewards": [{"cond": "top;<=;1", "rwd": {"rwItem": "CURRENCY", "subType1": "Gold", "qty": 30}},
                                             {"cond": "top;<=;99", "rwd": {"rwItem": "CURRENCY", "subType1": "Gold", "qty": 1}}]}],
                "custom": [{"mode": "PVP_EVENT", "missionData": "", "ranked_lb_tag": "all", "modeData": {"rewardEligibility":
                    [{"rewards": "rankRewards", "lb_tag": "fights", "cond": "score;>=;3"}]}}]}},
            {"id": "Groups", "first": 1699999000, "everyHours": 48, "lastsHours": 24,
             "configs": {"platform": [{"game_id": "any"}], "leaderboards": [{"lb_id": "points"}], "custom": [
                {"mode": "PVE_EVENT", "missionData": "LocalHall_1", "groups": [{"id": "new", "cond": "ps.level;<=;50"}, {"id": "old", "cond": "ps.level;>;50"}],
                 "missionDataCollection": [{"group": "old", "missionData": "LocalHall_3"},
                                           {"group": "new", "missionData": "LocalHall_2"}]}]}},
            {"id": "Broken", "first": 1699999000, "everyHours": 48, "lastsHours": 24,
             "configs": {"platform": [{"game_id": "any"}], "leaderboards": [{"lb_id": "points"}], "custom": [{"mode": 7}]}}])"));
    }
    std::shared_ptr<EventData> Event() { return manager->GetEventWRTLeagueID("Hall_0"); }
    std::shared_ptr<PvEProgressionData> Way() { return PvEProgressionData::Of(Event()); }
    bool Enter(int difficulty)
    {
        bool isIn = false;
        Way()->EnterDifficulty(difficulty, [&](bool isThere) { isIn = isThere; });
        return isIn;
    }
    /// Wins all fights before that node, or up to the map's end.
    void GoTo(int node)
    {
        for (int at = Way()->m_currentNodeIndex; at < node; ++at) {
            ASSERT_TRUE(WinNode(*Way(), at)) << at;
            if (Way()->m_currentNodeIndex <= at) return;
        }
    }
};

TEST_F(EventWay, IsPaidForOnceAndGoesOnWhereItWasLeft)
{
    // for each league, its running event and its next one; the broken league has none
    EXPECT_EQ(manager->All().size(), 6u);
    ASSERT_TRUE(Way());
    EXPECT_FALSE(Enter(0)); // the player doesn't take part yet
    ASSERT_TRUE(manager->SelectEvent(Event()));
    EXPECT_EQ(manager->CurrentEvent(), Event());
    EXPECT_EQ(Player().m_teamSystem->m_pveEventTeam.m_id, "Hall_0");
    EXPECT_FALSE(Enter(1)); // the first difficulty isn't won yet
    Event()->SequentialDifficulty = false;
    EXPECT_TRUE(Way()->IsOpen(1));
    const ePvEEventMode usual = std::exchange(Event()->pveModeObjective, ePvEEventMode::SEASONAL);
    EXPECT_FALSE(Way()->IsOpen(1)) << "the difficulties of a season always follow one another";
    Event()->pveModeObjective = usual;
    Event()->SequentialDifficulty = true;
    const int64_t before = Player().m_wallet.Cash();
    ASSERT_TRUE(Enter(0));
    EXPECT_EQ(Player().m_wallet.Cash(), before - 200);
    GoTo(2);
    const int64_t cash = Player().m_wallet.Cash();
    EXPECT_GT(cash, before - 200);
    EXPECT_FALSE(Way()->HasLostHere());
    Way()->HandleLoss();

    Restart();
    EXPECT_TRUE(Way()->HasLostHere());
    EXPECT_TRUE(Event()->bIsSelected && Event()->bIsPlayed);
    EXPECT_EQ(game.m_PvEEvent, Event());
    EXPECT_EQ(Way()->m_currentNodeIndex, 2);
    ASSERT_TRUE(Enter(0));
    EXPECT_EQ(Player().m_wallet.Cash(), cash);
}

TEST_F(EventWay, PaysADifficultyOnceAndOpensTheNext)
{
    ASSERT_TRUE(manager->SelectEvent(Event()));
    // Wins an event's difficulty, and returns the shards that it brought. Only the reward for the whole difficulty
    // contains any, so they show whether it was paid.
    const auto win = [&] {
        Earned().clear();
        EXPECT_TRUE(Enter(0));
        GoTo(1000);
        return std::ranges::count(Earned(), eItemCategory::GACHA_SHARDS, &RewardItem::m_ItemCategory);
    };
    EXPECT_FALSE(Way()->IsOnlyRepeated(0));
    EXPECT_EQ(win(), 1);
    EXPECT_TRUE(Way()->IsOnlyRepeated(0));
    EXPECT_TRUE(MapPayments::UnshownOf(eGameMode::STORY_MODE).earned.empty()) << "another screen shows it";
    EXPECT_TRUE(Way()->IsOpen(1));
    EXPECT_FALSE(Way()->IsOpen(2));
    EXPECT_EQ(Way()->GetCompletions(0), 1);
    Restart();
    EXPECT_EQ(Way()->GetCompletions(0), 1);
    EXPECT_EQ(win(), 0); // an endless event can be played again, but its reward is paid once
    EXPECT_EQ(Way()->GetCompletions(0), 2);
}

/// When a player gives up an event, each difficulty begins anew, not only the one that was entered last.
TEST_F(EventWay, BeginsAnewAtEachDifficulty)
{
    ASSERT_TRUE(manager->SelectEvent(Event()) && Enter(0));
    GoTo(1000);
    ASSERT_TRUE(Enter(0));
    GoTo(2);
    ASSERT_TRUE(Enter(1));
    GoTo(1);
    ASSERT_TRUE(Enter(0));
    EXPECT_EQ(Way()->m_currentNodeIndex, 2);
    ASSERT_TRUE(Enter(1));
    Way()->ResetProgression();
    for (const int difficulty : {0, 1}) {
        ASSERT_TRUE(Enter(difficulty));
        EXPECT_EQ(Way()->m_currentNodeIndex, 0) << difficulty;
    }
    EXPECT_EQ(Way()->GetCompletions(0), 1);
}

TEST_F(EventWay, BeginsWithAnOpenTeamAfterOneThatWasForSome)
{
    Team& team = Player().m_teamSystem->m_pveEventTeam;
    const auto titan =
        std::make_shared<CharacterDetails>(*StarterRoster().GetCharacter(eCharacterNames::Titan, eRarity::STAR_1));
    const auto groups = manager->GetEventWRTLeagueID("Groups_0");
    for (const bool isForSome : {false, true}) {
        Event()->modeData.entry.colorList = {eCharacterColors::POWERHOUSE};
        if (!isForSome) Event()->modeData.entry.colorList.clear();
        ASSERT_TRUE(manager->SelectEvent(Event()));
        team.SetCharacterForSlot(titan, 0);
        ASSERT_TRUE(manager->SelectEvent(groups));
        EXPECT_EQ(team.GetNonEmptySlotCount(), isForSome ? 0 : 1);
    }
}

/// An alliance may remove the player from its event at any moment, even before a fight of the story. Leaving the event
/// must not heal the wrestlers in the story's team.
TEST_F(EventWay, HealsNobodyWhoFightsElsewhereAsItIsLeft)
{
    Player().AddedCharactersToOwnedList(eCharacterNames::Titan, eRarity::STAR_1, 1, "");
    const auto titan = Player().GetOwnedCharacter(eCharacterNames::Titan, eRarity::STAR_1)->m_character;
    Team &story = Player().m_teamSystem->m_pveStoryTeam, &team = Player().m_teamSystem->m_pveEventTeam;
    ASSERT_TRUE(manager->SelectEvent(Event()));
    for (Team* each : {&story, &team}) {
        each->SetCharacterForSlot(titan, 0);
        each->SetHealthForSlot(0.25f * titan->m_Health, 0);
    }
    ASSERT_FLOAT_EQ(story.GetCharacterForSlot(0)->m_CurrentHealthFactor, 0.25f);
    PvEProgressionData::LeaveEvent(eGameMode::PVE_EVENT);
    EXPECT_FLOAT_EQ(titan->m_CurrentHealthFactor, 0.25f);
    EXPECT_FLOAT_EQ(team.GetHealthForSlot(0), titan->m_Health) << "Titan should be healthy for the next event";
}

/// An event may have a different episode for each group of players. Once a player has joined, the event must have the
/// episode for the player's group.
TEST_F(EventWay, LeadsEachGroupThroughItsOwnEpisode)
{
    const auto first = [](EpisodeData& episode) {
        return episode.GetDifficulty(0)->GetFight(0, 0)->m_opponentList.front().m_eName;
    };
    const auto inFile = [&](const char* file) { return first(*EpisodeData::LoadFromFile(file)); };
    const auto on = [&](const PvEProgressionData& way) { return first(*way.Episode()); };
    ASSERT_NE(inFile("LocalHall_1"), inFile("LocalHall_2"));
    const auto event = manager->GetEventWRTLeagueID("Groups_0");
    const auto general = PvEProgressionData::Of(event);
    ASSERT_TRUE(manager->SelectEvent(event));
    EXPECT_EQ(on(*PvEProgressionData::Of(event)), inFile("LocalHall_2"));
    EXPECT_EQ(on(*general), inFile("LocalHall_1")) << "a screen may still show it";
    ASSERT_TRUE(event->CopyFrom(event->league)); // the same league arrives again
    EXPECT_EQ(event->missionData, "LocalHall_2");
    Restart();
    EXPECT_EQ(on(*PvEProgressionData::Of(manager->GetEventWRTLeagueID("Groups_0"))), inFile("LocalHall_2"));
}

/// The player lacks money to enter an event, and buys some. Meanwhile, the event changes, so nothing must be paid for
/// it.
TEST_F(EventWay, NobodyPaysForAWayThatThereIsNoMore)
{
    ASSERT_TRUE(manager->SelectEvent(Event()));
    Player().m_wallet.AttemptDebit(eCurrency::Cash, static_cast<int>(Player().m_wallet.Cash()), "");
    PlayerWallet::Condition isOpen;
    const Connection listening = PlayerWallet::OnLowCurrencyEvent.Connect(
        [&](eCurrency, int, int64_t, const auto&, const PlayerWallet::Condition& condition) { isOpen = condition; });
    EXPECT_FALSE(Enter(0));
    ASSERT_TRUE(isOpen && isOpen());
    const auto other = std::make_shared<QV_League>(*Event()->league);
    other->customConfigs.front().Set("missionData", "LocalHall_2");
    ASSERT_TRUE(Event()->CopyFrom(other));
    EXPECT_FALSE(isOpen());
}

/// Some events follow the player's strength: whenever the player begins the map anew, its opponents are as strong as
/// the player is then. All progress must stay.
TEST_F(EventWay, FollowsThePlayersStrength)
{
    const auto groups = manager->GetEventWRTLeagueID("Groups_0");
    Event()->groupConfigs = groups->groupConfigs;
    Event()->missionDataCollection = groups->missionDataCollection;
    const auto metAt = [&](int level) {
        Player().m_XpLevels.m_CurrentXpLevel = level;
        EXPECT_TRUE(manager->SelectEvent(Event()));
        return Event()->missionData;
    };
    EXPECT_EQ(metAt(1), "LocalHall_2");
    EXPECT_EQ(metAt(60), "LocalHall_2") << "most groups are chosen once";
    Event()->GroupFollowsPlayer = true;
    ASSERT_TRUE(Enter(0));
    GoTo(2);
    EXPECT_EQ(metAt(60), "LocalHall_2");
    GoTo(1000);
    EXPECT_EQ(metAt(60), "LocalHall_3");
    EXPECT_EQ(Way()->GetCompletions(0), 1);
    Restart();
    EXPECT_EQ(Event()->group, "old");
}

/// A newer server may name a map that this version doesn't know for a group of players. They must then get the event's
/// general map.
TEST_F(EventWay, IsEverybodysForAGroupWhoseMapIsUnknown)
{
    const auto event = manager->GetEventWRTLeagueID("Groups_0");
    event->missionDataCollection = {{.missionData = "HallOfTomorrow", .group = "new"}};
    ASSERT_TRUE(manager->SelectEvent(event));
    EXPECT_EQ(event->group, "new");
    ASSERT_TRUE(PvEProgressionData::Of(event));
    EXPECT_EQ(PvEProgressionData::Of(event)->Episode()->m_episodeName, "LocalHall_1");
}

/// An event's opponents are as strong as the wrestlers who can enter it. A strong wrestler of another class must not
/// make them stronger.
TEST_F(EventWay, MeasuresThoseWhoAreLetIn)
{
    Player().AddedCharactersToOwnedList(eCharacterNames::Titan, eRarity::STAR_1, 1, "");
    Event()->groupConfigs = {*GroupConfig::Read(*Json::Parse(R"({"id": "strong", "cond": "ps.man;>=;1"})"))};
    Event()->modeData.entry.colorList = {eCharacterColors::POWERHOUSE};
    EXPECT_EQ(Event()->GetGroupForEvent(), "strong");
    Event()->modeData.entry.colorList = {eCharacterColors::TECHNICAL};
    EXPECT_EQ(Event()->GetGroupForEvent(), "");
}

TEST_F(EventWay, PaysForPointsOnce)
{
    const int64_t before = Player().m_wallet.Gold();
    const auto won = [&] { return Player().m_wallet.Gold() - before; };
    EXPECT_FALSE(manager->SubmitScore(*Event(), 150)); // the player doesn't take part yet
    ASSERT_TRUE(manager->SelectEvent(Event()));
    EXPECT_TRUE(manager->SubmitScore(*Event(), 250)); // enough points for both prizes at once
    EXPECT_EQ(won(), 27);
    EXPECT_TRUE(manager->SubmitScore(*Event(), -200)); // takes points back
    Restart();
    EXPECT_TRUE(manager->SubmitScore(*Event(), 200));
    EXPECT_EQ(Event()->Score(), 250.0);
    EXPECT_EQ(won(), 27);
}

/// A server may lower the points that a prize needs, so that a player has enough already. The player must hear of the
/// prize when it is paid.
TEST_F(EventWay, TellsOfAPrizeAsItIsPaidForPointsFromBefore)
{
    ASSERT_TRUE(manager->SelectEvent(Event()));
    ASSERT_TRUE(manager->SubmitScore(*Event(), 150));
    const int64_t before = Player().m_wallet.Gold();
    Event()->progressRewards[1].conditions.front().limit = 120;
    for (int second = 0; second < 2; ++second) manager->Update(++now);
    EXPECT_EQ(Player().m_wallet.Gold(), before + 20);
    const auto told = RewardAnalyser::TakeCachedReward(eGameMode::QUEST);
    ASSERT_TRUE(told);
    EXPECT_EQ(told->Rewards.front().m_quantity, 20);
    EXPECT_FALSE(RewardAnalyser::TakeCachedReward(eGameMode::QUEST));
    EXPECT_EQ(Event()->progressRewardIndex, 1) << "the player shouldn't be told again after the next fight";
}

/// The prize for the player's place waits, however late the player comes back, and is paid once.
TEST_F(EventWay, PaysForThePlayersPlaceOnce)
{
    const auto claim = [] {
        int gold = 0;
        for (const RewardItem& item : PlayerInbox::Current().Claim(PlayerInbox::Current().GetMessages()))
            gold += item.m_quantity;
        return gold;
    };
    game.Make<PlayerInbox>();
    const auto duel = manager->GetEventWRTLeagueID("Duel_0");
    ASSERT_TRUE(manager->SelectEvent(duel));
    ASSERT_TRUE(manager->SubmitScore(*duel, 900)); // more than any rival reaches
    // adds three fights, since a player without any gets no prize
    ASSERT_TRUE(LeagueSource::Current().AddScore("Duel_0", "Duel_0:fights", 3));
    EXPECT_EQ(claim(), 0);
    game.Make<QuestCallbackManager>();
    TaskBase task({.m_eTaskType = eQuestTaskTypes::REACH_LB_RANK, .m_intParams = {1, 1, 0}});
    const Connection listening = Happening::OnDone.Connect([&](const Happening& it) { task.Count(it); });
    constexpr int away = 60; // days after which the player comes back, and still finds the prize
    for (const int days : {away, 0, 1, 40, 0}) {
        now += days * 86400;
        Restart();
        EXPECT_EQ(claim(), days == away ? 30 : 0) << days;
        manager->ClearCachedExpiredEventSaveData(now);
        // Begin deletes the claimed message. Without the message, the prize must not be paid again either.
        PlayerInbox::Current().Begin();
    }
    EXPECT_EQ(task.m_iTaskCompletionCount, 1);
}

/// Each second, the game goes through all known events, so ended ones must be forgotten while it runs.
TEST_F(EventWay, ThatHaveEndedAreForgottenWhileTheGameStaysOpen)
{
    ASSERT_TRUE(manager->SelectEvent(Event()));
    const size_t atStart = manager->All().size();
    for (int day = 0; day < 60; ++day) {
        now += 86400;
        manager->Update(now);
    }
    EXPECT_LE(manager->All().size(), 2 * atStart);
    EXPECT_LE(LeagueSource::Current().leagues.All().size(), 2 * atStart + 1) << "nothing comes of one of them";
    EXPECT_TRUE(manager->GetEventWRTLeagueID("Hall_0")) << "the player took part";
}

/// Players with an account are paid by the server's result, even if it takes days to arrive.
TEST_F(EventWay, WaitsForThePlayersPlaceWithoutANetwork)
{
    game.Make<PlayerInbox>();
    ServiceSettings::backendInstead = "http://127.0.0.1:1";
    PlayerPrefsManager::SetString("QV_AM_userName", "Oak");
    const int64_t begun = now;
    const auto duel = [&] { return manager->GetEventWRTLeagueID("Duel_0"); };
    ASSERT_TRUE(manager->SelectEvent(duel()));
    ASSERT_TRUE(manager->SubmitScore(*duel(), 900));
    ASSERT_TRUE(LeagueSource::Current().AddScore("Duel_0", "Duel_0:fights", 3));
    for (int day = 1; day <= 6; ++day) {
        now += 86400;
        Restart();
        manager->ClearCachedExpiredEventSaveData(now - 86400);
        ASSERT_TRUE(duel() && duel()->bIsSelected) << "day " << day;
        EXPECT_FALSE(duel()->Rewarded());
    }
    now += 60 * 86400;
    Restart();
    manager->ClearCachedExpiredEventSaveData(now);
    EXPECT_TRUE(duel()->bIsSelected && !duel()->Rewarded())
        << "the event should wait, since a server may answer as soon as the player has logged in";
    now += 90;
    // the game has waited long enough for the server's result, and now pays by the last known place
    manager->Update(now);
    EXPECT_TRUE(duel()->Rewarded());
    EXPECT_EQ(PlayerInbox::Current().GetClaimableCount(), 1)
        << "the player was there in time, and should get the prize";
    manager->ClearCachedExpiredEventSaveData(now);
    EXPECT_FALSE(duel()->bIsSelected);

    now = begun;
    Begin();
    ASSERT_TRUE(manager->SelectEvent(duel()));
    now += 9 * 86400;
    manager->Update(now);
    EXPECT_FALSE(duel()->Rewarded()) << "a machine that has slept for so long asks first, too";
    now += 31 * 86400;
    Restart();
    now += 90;
    manager->Update(now);
    EXPECT_TRUE(duel()->Rewarded()) << "nobody answers";
    PlayerPrefsManager::DeleteKey("QV_AM_userName");
    ServiceSettings::backendInstead.clear();
}

TEST_F(EventWay, IsForgottenWhereNobodyCanTellThePlaceAnyMore)
{
    ServiceSettings::backendInstead = "http://127.0.0.1:1";
    PlayerPrefsManager::SetString("QV_AM_userName", "Oak");
    ASSERT_TRUE(manager->SelectEvent(manager->GetEventWRTLeagueID("Duel_0")));
    now += 86400;
    manager->Update(now);
    hasCalendar = false;
    for (const int days : {60, 365}) {
        now += days * 86400;
        Restart();
        manager->ClearCachedExpiredEventSaveData(now);
        EXPECT_EQ(LeagueSource::Current().IsLeaguePlayed("Duel_0"), days == 60) << "the server is asked for it";
    }
    PlayerPrefsManager::DeleteKey("QV_AM_userName");
    ServiceSettings::backendInstead.clear();
}

/// Only players with enough points get a place on the event's leaderboard, and impossible scores don't count.
TEST_F(EventWay, HoldsPointsBackUntilTheyAreEnough)
{
    Event()->minScoreForLB = 100;
    const auto isOnBoard = [&] {
        return LeagueSource::Current().FetchScores("Hall_0", "Hall_0:points", now)->you.has_value();
    };
    ASSERT_TRUE(manager->SelectEvent(Event()));
    Event()->maxDeltaScore = 80;
    Event()->mode = eGameMode::VEXHOLD; // this mode checks in any case that no score is higher than possible
    EXPECT_FALSE(manager->SubmitScore(*Event(), 90));
    EXPECT_TRUE(manager->SubmitScore(*Event(), 90, 60)) << "a boost had raised them";
    EXPECT_EQ(Event()->Score(), 90.0);
    EXPECT_FALSE(isOnBoard());
    EXPECT_TRUE(manager->SubmitScore(*Event(), 10));
    EXPECT_TRUE(isOnBoard());
}

/// A clock that was ahead has ended the event too early. The player must be able to go on, and get the prize for the
/// place at the real end.
TEST_F(EventWay, AWrongClockEndsNothing)
{
    const auto claim = [] {
        int gold = 0;
        for (const RewardItem& item : PlayerInbox::Current().Claim(PlayerInbox::Current().GetMessages()))
            gold += item.m_quantity;
        return gold;
    };
    const int64_t begun = now;
    for (const bool claimsEarly : {false, true}) {
        now = begun;
        Begin();
        game.Make<PlayerInbox>();
        const auto duel = [&] { return manager->GetEventWRTLeagueID("Duel_0"); };
        ASSERT_TRUE(manager->SelectEvent(duel()));
        ASSERT_TRUE(manager->SubmitScore(*duel(), 1)); // so few points that the player is last
        ASSERT_TRUE(LeagueSource::Current().AddScore("Duel_0", "Duel_0:fights", 3));
        // the player comes back early or late: after some days, the prize for a place expires
        now = begun + (claimsEarly ? 2 : 40) * 86400;
        Restart();
        const int early = claimsEarly ? claim() : 0;
        EXPECT_EQ(early, claimsEarly ? 1 : 0);
        for (const int64_t day : {-365, 0}) {
            now = begun + day * 86400;
            Restart();
        }
        EXPECT_EQ(claim(), 0);
        ASSERT_TRUE(manager->SubmitScore(*duel(), 900));
        now = begun + 2 * 86400;
        Restart();
        EXPECT_EQ(early + claim(), 30);
        Restart();
        EXPECT_EQ(claim(), 0);
    }
}

/// Two hundred leagues must not slow the game down. They are copies of the packaged ones under other names.
TEST_F(EventWay, HundredsOfLeaguesDisturbNobody)
{
    const Json packaged = *Json::Parse(PluginsManager::GetFileData("Event System/LeagueCalendar.txt"));
    Json calendar = Json::List();
    for (size_t i = 0; i < 200; ++i) {
        Json entry = packaged[i % packaged.Count()];
        entry.Set("id", "League" + std::to_string(i));
        calendar.Add(std::move(entry));
    }
    LeagueSource::Current().calendar.Set(calendar);
    double longest = 0.0;
    for (int refresh = 0; refresh < 20; ++refresh, now += 3 * 3600) {
        const std::clock_t before = std::clock(); // processor time, so that other programs don't change the result
        manager->Update(now);
        longest = std::max(longest, static_cast<double>(std::clock() - before) / CLOCKS_PER_SEC);
    }
    std::printf("%zu events, at most %.2f ms\n", manager->All().size(), longest * 1000.0);
    EXPECT_GE(manager->All().size(), 200u);
    EXPECT_LT(longest, 0.1) << "it takes a few ms on a machine that does nothing else";
}

/// Tasks may ask for something that must be done in a certain event, or at a certain difficulty.
TEST_F(EventWay, CountsTheBlowsThatLandThere)
{
    game.Make<QuestCallbackManager>();
    ASSERT_TRUE(manager->SelectEvent(Event()) && Enter(0));
    Restart(); // after a restart, the player goes on in the event without choosing it again
    ModeProgression::current = Way();
    GameManager::SetMode(eGameMode::PVE_EVENT);
    std::vector<Happening> told;
    const Connection listening = Happening::OnDone.Connect([&](const Happening& it) {
        if (it.type == eQuestTaskTypes::INFLICT_DAMAGE) told.push_back(it);
    });
    HealthManager::OnDamageDone(12.0f, CharacterDetails());
    GameManager::SetMode(eGameMode::STORY_MODE);
    HealthManager::OnDamageDone(12.0f, CharacterDetails());
    ModeProgression::current = nullptr;
    ASSERT_EQ(told.size(), 2u);
    EXPECT_EQ(told[0].event, Event().get());
    EXPECT_EQ(told[0].difficulty, Way()->TargetOf(0));
    EXPECT_FALSE(told[1].event);
    EXPECT_EQ(told[1].difficulty, eDifficulty::MAX);
}

TEST_F(EventWay, MayBeForOwnersOfAVipPass)
{
    ModeData& rules = Event()->modeData;
    rules.vip_pass = true;
    EXPECT_TRUE(rules.IsShown()) << "closed";
    EXPECT_FALSE(Event()->IsOpenToPlayer());
    Player().m_vipPassManager->UpdateVipPass(
        {.productId = "com.quovanegames.kravix.vip_pass_basic", .storeSubscriptionExpTime = now + 864000});
    EXPECT_TRUE(Event()->IsOpenToPlayer());
    rules.stageUnlockLevel = 2;
    EXPECT_FALSE(Event()->IsOpenToPlayer());
}

TEST_F(EventWay, EndsWithItsLeague)
{
    ASSERT_TRUE(manager->SelectEvent(Event()));
    std::string told;
    const Connection changes =
        EventManager::OnEventStatusChanged.Connect([&](const auto& event, QV_LeagueStatus before) {
            told += event->league->id + " was " + EnumText(before) + ";";
        });
    now += 86400;
    manager->Update(now);
    EXPECT_EQ(told, "Hall_0 was Started;Duel_0 was Started;Groups_0 was Started;");
    EXPECT_FALSE(Enter(0));
    EXPECT_FALSE(manager->SelectEvent(Event()));
    EXPECT_TRUE(manager->GetEvents(eGameMode::PVE_EVENT, QV_LeagueStatus::Started).empty());
    manager->ClearCachedExpiredEventSaveData(now + 86400);
    EXPECT_TRUE(manager->PackExpiry().Count() == 0);
}

/// A challenge names an event without its week. It must lead to the event of this week.
TEST_F(EventWay, IsTheOneThatRunsOfAllThatAreCalledSo)
{
    for (const char* league : {"Hall_0", "Hall_1"}) {
        LeagueSource::Current().CheckForNewLeagues();
        manager->Update(now);
        EXPECT_EQ(manager->GetEventWRTEventTag("Hall")->league->id, league);
        now += 2 * 86400;
    }
}

/// An event of an alliance's quest is kept until the rewards that the alliance gives its members have expired, whatever
/// the event's mode.
TEST_F(EventWay, IsKeptUntilAnAllianceHasPaidAll)
{
    ASSERT_TRUE(manager->SelectEvent(Event()));
    Event()->objQuestMode = eQuestType::ALLIANCE_QUEST;
    const int minutes = GameVariables::Instance().m_allianceData.m_ClanRewardExpiryTimeInMin;
    for (const eGameMode mode : {eGameMode::ALLIANCE_SEASONS, eGameMode::QUEST}) {
        Event()->mode = mode;
        (void)manager->Pack();
        EXPECT_GT(manager->PackExpiry()["Hall_0"].Int64(), Event()->league->endTimeStamp + 60 * minutes);
    }
}

TEST_F(EventWay, ACampaignKnowsTheTwelfthEveningOfAChapterAgain)
{
    auto campaign = std::make_shared<CampaignData>();
    campaign->m_CampaignDiffData.emplace_back().m_CampaignDiffEpisodeData = EpisodeData::LoadFromFile("LocalHall_1");
    CampaignEventProgressionData way(*Event(), campaign);
    // A save of this version. Older games know only nine nodes, so the number of won nodes is split: 9, and 2 more
    // after the "+".
    const std::string saved = Text::Replace(way.Pack(), "000000", "900000+200000");
    ASSERT_TRUE(way.Load(saved));
    EXPECT_TRUE(way.IsEarned(11));
    EXPECT_FALSE(way.IsEarned(12));
    EXPECT_EQ(way.Pack(), saved);
}

}

namespace {

/// A league in which the player's points are only ranked from `least` on.
class LowestRankedScore : public PlayerOfEvents
{
protected:
    std::string least = "500";
    void FillCalendar(LeagueSource& source) override
    {
        source.calendar.Set(*Json::Parse(R"([{"id": "Duel", "first": 1699999000, "everyHours": 48, "lastsHours": 24,
            "configs": {"platform": [{"game_id": "any"}], "leaderboards": [{"lb_id": "points", "lb_description": "all"}],
                        "rewards": [{"rankRewards": [{"cond": "top;<=;1",
                                                      "rwd": {"rwItem": "CURRENCY", "subType1": "Gold", "qty": 30}}]}],
                        "custom": [{"mode": "PVP_EVENT", "missionData": "", "ranked_lb_tag": "all",
                                    "minScoreForLB": ")" +
                                         least + R"("}]}}])"));
    }
};

}

TEST_F(LowestRankedScore, FallsForThoseWhoHaveJoinedToo)
{
    Begin();
    const auto event = [&] { return manager->GetEventWRTLeagueID("Duel_0"); };
    const auto isRanked = [&] {
        return LeagueSource::Current().FetchScores("Duel_0", "Duel_0:points", now)->you.has_value();
    };
    ASSERT_TRUE(manager->SelectEvent(event()));
    ASSERT_TRUE(manager->SubmitScore(*event(), 200));
    EXPECT_FALSE(isRanked());
    Restart();
    EXPECT_FALSE(isRanked());
    least = "100";
    Restart();
    EXPECT_TRUE(isRanked());
}
