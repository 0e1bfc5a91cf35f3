// Two alliances at war, each led by a player on a separate device, with a new start of the game in every phase.
#include "backend/async/QV_ServerLayer.h"
#include "backend/chat/QV_ChatHandler.h"
#include "backend/clans/ClanWrite.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Texts.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/MatchSetUp.h"
#include "game/online/AccountRun.h"
#include "modes/events/EventData.h"
#include "player/COwnedCharacter.h"
#include "player/inbox/InboxMessage.h"
#include "player/inbox/PlayerInbox.h"
#include "roster/Warehouse.h"
#include "roster/teams/TeamSystem.h"
#include "screens/alliance/PanelMenuAllianceHome.h"
#include "social/alliance/AllianceManager.h"
#include "social/alliance/AllianceMessage.h"
#include "social/war/AllianceWarManager.h"
#include "support/ClockAhead.h"
#include "support/servers/ServerCalls.h"
#include "ui/framework/PanelConnecting.h"

using enum eAllianceWarStates;

namespace {

// Holds the single steps of a war, each a disabled test that runs in a game process of its own.
// The fixture AllianceWars below owns the servers, the clock and a folder for each device, and
// starts the steps by name in the order that a war needs. Nothing passes from one step to the next
// but what the servers and the device's folder keep. The helpers here turn the game's late answers
// into plain results, by running frames until something holds.
class AllianceWarsRun : public AccountRun
{
protected:
    /// Waits until the servers have the player's last changes, and all locks are released.
    void TearDown() override
    {
        EXPECT_TRUE(Happens([] { return !QV_AsyncMultiplayer::IsBusy(); }));
        AccountRun::TearDown();
    }
    static AllianceWarManager& War() { return *AllianceWarManager::Instance(); }
    template <class Holds> static bool Happens(Holds holds) { return RunFramesUntil(holds, 60.0); }
    static bool Comes(eAllianceWarStates status)
    {
        return Happens([status] { return War().WarStatus() == status; });
    }
    // Turns a call that answers through a callback into a plain yes or no. The optional keeps "no
    // answer yet" apart from "no". Without an answer within the 60 seconds the test fails, and the
    // result is false.
    template <class Ask> static bool Does(Ask ask)
    {
        std::optional<bool> answer;
        ask([&](bool isDone) { answer = isDone; });
        EXPECT_TRUE(Happens([&] { return answer.has_value(); }));
        return answer == true;
    }
    // Founds an alliance named after the player, such as "Ann's", and enlists it. The steps wait
    // for each other, since the alliance and the phase of the war both arrive some frames later.
    static void Enlists(const std::string& name)
    {
        ASSERT_TRUE(SignUp(name));
        QV_AsyncMultiplayer::Instance()->clans.CreateClan(
            Json::Members{{"name", name + "'s"}, {"membership", "open"}, {"tag", name}}, {});
        ASSERT_TRUE(Happens([] { return AllianceManager::MyClan() != nullptr; }));
        ASSERT_TRUE(Comes(ENLISTING));
        EXPECT_TRUE(Does([](auto answer) { War().AttemptEnlist(true, answer); }));
        EXPECT_TRUE(War().IsEnlisted());
    }
    static void AsksToJoinAnns()
    {
        AskToJoin("Ann's");
        // The enlistment belongs to the alliance, so a new member must see it without having
        // enlisted.
        EXPECT_TRUE(Happens([] { return War().IsEnlisted(); })) << "as the others in there";
    }
    /// Goes into the ring, wins, and comes back to the map.
    static void WinsInTheRing(const std::shared_ptr<WarMapData>& map, int node,
                              const std::function<void()>& before = {})
    {
        bool hasBegun = false;
        // Connected before the fight begins, so that the start can't be missed. The connection
        // lasts until the end of this method.
        const Connection hears = LevelManager::OnFightStart.Connect([&] { hasBegun = true; });
        MatchSetUp{.mode = eGameMode::ALLIANCE_WAR,
                   .progression = map,
                   .episode = map->Episode(),
                   .node = map->PrepareNode(node),
                   .players = MatchSetUp::ForFight({PlayerData::Current().GetTopCharacters(1)[0]->m_character.get()})}
            .Begin();
        ASSERT_TRUE(Happens([&] { return hasBegun; }));
        // Runs while the fight is on, which lets a test change something in the middle of it, such
        // as leaving the alliance. The shared pointer keeps the map alive meanwhile.
        if (before) before();
        // Ends the fight at once, as nobody plays it here.
        KRN::FireGameEnds(KRN::GetPlayer1(), KRN::GetPlayer2());
        UiPlayer::RunSeconds(1.0f);
        GameManager::m_instance->AttemptChangeState(eGameState::MENU, true);
        ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::ALLIANCE));
    }
    static void LeavesAnn()
    {
        QV_AsyncMultiplayer::Instance()->clans.LeaveClan({});
        ASSERT_TRUE(Happens([] { return !AllianceManager::MyClan(); }));
    }
    /// Enters the fight at this node. The node is then reserved for the player, so that no other member can fight
    /// there.
    static void EntersFight(int node)
    {
        WarMapData& map = *War().MapData();
        // The reservation comes first and must be granted before the map is touched. EnterNode
        // then changes the local map, and EnterFight asks the servers, which may still refuse.
        ASSERT_TRUE(Does([node](auto answer) { War().TryGetFightAccessLock(node, answer); })) << node;
        EXPECT_EQ(map.GetInFightUserAtNode(node)->UserName, QV_AsyncMultiplayer::userName);
        ASSERT_TRUE(map.EnterNode(node));
        ASSERT_TRUE(Does([](auto answer) { War().EnterFight(answer); }));
    }
    /// The player wins that node, or comes back beaten.
    static void Fights(int node, bool wins, bool isReal = false)
    {
        ASSERT_NO_FATAL_FAILURE(EntersFight(node));
        WarMapData& map = *War().MapData();
        // Only a win can be played in the ring. This way returns without the checks at the end, so
        // a caller who needs the report to have arrived waits for it.
        if (isReal) return WinsInTheRing(War().MapData(), node);
        map.HandleStart();
        // A defeat leaves the first opponent with half of its full health. It is set before
        // HandleLoss, so that the report of the defeat can contain it.
        if (!wins) map.SetOpponentHealthAfterFight(0, static_cast<float>(map.MaxOppnHealth(node)) / 2);
        wins ? map.HandleWin() : map.HandleLoss();
        // doesn't wait, since a beaten player may come back to the node before the servers know of the defeat
        if (!wins) return;
        // A win stays in untold until the servers have it. After that, the node must no longer be
        // reserved.
        EXPECT_TRUE(Happens([&] { return map.untold.empty(); }));
        EXPECT_FALSE(War().HasFightLock(node));
    }
};

// Conducts the wars from outside the games. It sets the servers' clock to a minute of the war and
// runs one step after another, each on the device of the player concerned. The tests enlist at
// minute 1, put up defenders from minute 7, fight from 14, read the result at 25 and find the next
// war at 31.
class AllianceWars : public testing::Test
{
protected:
    void SetUp() override
    {
        Json war = Packaged("War");
        // Exactly one prize, for the winner. HasWon counts the rewards in the message and expects
        // one.
        war.Set("pays", Json::Items{Json::Members{{"from", 0}, {"win", "CURRENCY;Gold;;20"}}});
        server.SetLeagues(Json::Items{war});
        ASSERT_TRUE(server.OpenChat());
    }
    // The clock is shared by the whole process, so later tests would otherwise run in the time of
    // the war.
    void TearDown() override { DateTime::SetClock({}); }
    /// The packaged league with that id, changed to begin now.
    Json Packaged(const std::string& id) const
    {
        const Json all = Json::Parse(Resources::ReadFile("services/leagues.json").value_or("")).ValueOr(Json());
        // The id must be one from the packaged file, since the found element is used without a
        // check.
        Json league =
            *std::ranges::find(all.AllItems(), id, [](const Json& each) { return std::string(each["id"].Text()); });
        // The league begins at the same moment from which GoTo counts its minutes.
        league.Set("first", start.UnixSeconds());
        return league;
    }
    /// Sets the servers' clock to that minute, which the games follow.
    void GoTo(int minute) { SetClockTo(start + TimeSpan::FromMinutes(minute)); }
    // Blocks until the game has ended and returns its exit code, which is 0 if the step passed.
    // The same folder again means the same device, with all that it has saved.
    int Run(const char* what, const TemporaryFolder& device) const
    {
        return GameProcess(std::string("AllianceWarsRun.DISABLED_") + what, device.Path(), server.Url("")).Wait();
    }

    /// Brings the war to its battle: Ann and these friends attack, and Beth alone defends her alliance.
    void BringToBattle(const std::vector<const TemporaryFolder*>& friendsOfAnn = {})
    {
        // An ASSERT leaves only the method it stands in, so the callers ask HasFatalFailure()
        // before they go on.
        GoTo(1);
        ASSERT_EQ(Run("AnnEnlists", ann), 0);
        ASSERT_EQ(Run("BethEnlists", beth), 0);
        for (const TemporaryFolder* device : friendsOfAnn) ASSERT_EQ(Run("JoinsAnn", *device), 0);
        GoTo(7);
        ASSERT_EQ(Run("Defends", beth), 0);
        GoTo(14);
    }

    const DateTime start = DateTime::UtcNow();
    BackendServer server;
    TemporaryFolder ann, beth, carl;
};

}

TEST_F(AllianceWarsRun, DISABLED_AnnEnlists) { Enlists("Ann"); }
TEST_F(AllianceWarsRun, DISABLED_BethEnlists) { Enlists("Beth"); }
TEST_F(AllianceWarsRun, DISABLED_StaysEnlisted)
{
    Enlists("Ann");
    // Watches for three seconds, longer than the two by which the outer test delays the old
    // answer. The enlistment must hold for all that time.
    EXPECT_FALSE(RunFramesUntil([] { return !War().IsEnlisted(); }, 3.0));
}

TEST_F(AllianceWarsRun, DISABLED_ComesBackFromTheFuture)
{
    constexpr double tenMinutes = 600.0;
    Enlists("Ann");
    // Only this game's idea of the servers' time jumps, from minute 1 to 11, where matchmaking is
    // over.
    ServerClock::now += tenMinutes;
    ASSERT_TRUE(Happens([] { return War().WarStatus() > MATCHMAKING; }));
    // The servers answer with their own time, which is still minute 1. The game must go back to
    // that phase and know again that it has enlisted.
    QV_AsyncMultiplayer::Instance()->GetCurrentTime({});
    EXPECT_TRUE(Comes(ENLISTING));
    EXPECT_TRUE(Happens([] { return War().IsEnlisted(); }));
}
TEST_F(AllianceWarsRun, DISABLED_JoinsAnn)
{
    // Several devices run this step in one test, so the process id makes each name different.
    ASSERT_TRUE(SignUp("Carl" + std::to_string(getpid())));
    AsksToJoinAnns();
}

TEST_F(AllianceWarsRun, DISABLED_ClosesTheGameWhileEditing)
{
    ASSERT_TRUE(Happens([] { return War().Rival() != nullptr; }));
    ASSERT_TRUE(Comes(DEFENSE));
    ASSERT_TRUE(Does([](auto answer) { War().TryGetEditAccessLock(answer); }));
    // Ends the process without TearDown, so the reservation for editing isn't given back. In the
    // long test, Ann must be able to edit two minutes later all the same. The code 0 lets the
    // outer test go on.
    _exit(0);
}

TEST_F(AllianceWarsRun, DISABLED_Defends)
{
    ASSERT_TRUE(Happens([] { return War().Rival() != nullptr; }));
    ASSERT_TRUE(Comes(DEFENSE));
    Team& team = PlayerData::Current().m_teamSystem->m_allianceWarDefenseTeam;
    const auto best = PlayerData::Current().GetTopCharacters(2);
    for (size_t i = 0; i < best.size(); ++i) team.SetCharacterForSlot(best[i]->m_character, static_cast<int>(i));
    EXPECT_TRUE(Does([](auto answer) { War().UpdateMyActiveMemberData(answer); }));
    // Only the member who holds this reservation may edit the map, and only for a limited time.
    ASSERT_TRUE(Does([](auto answer) { War().TryGetEditAccessLock(answer); }));
    EXPECT_GT(War().EditTimeRemaining(), 60);
    // The first of the chosen characters goes to node 0 and the second to node 3. The swap moves
    // the second to node 1, so below there is health at node 1 and none at node 3.
    War().PlaceDefender(0, 0);
    War().PlaceDefender(1, 3);
    War().SwapNodeIndex(3, 1);
    // Saves the defenders and gives the reservation back.
    EXPECT_TRUE(Does([](auto answer) { War().UpdateMemsInfo(answer); }));
    EXPECT_FALSE(War().HasEditLock());
    EXPECT_EQ(War().DefendersPlaced(), 2);
    EXPECT_GT(War().DefenceMap()->MaxOppnHealth(1), 0);
    EXPECT_EQ(War().DefenceMap()->MaxOppnHealth(3), 0);
}

/// Another member has just saved their defenders, and this game hasn't heard of it yet. The player must see them at
/// once.
TEST_F(AllianceWarsRun, DISABLED_SeesWhoHasJustBeenPutUp)
{
    ASSERT_TRUE(Happens([] { return War().Rival() != nullptr; }));
    ASSERT_TRUE(Comes(DEFENSE));
    // Loads first, so that the game has a complete but older picture before Carl's defenders
    // appear.
    ASSERT_TRUE(Does([](auto answer) { War().LoadMissingData(answer); }));
    const std::string key = "Warx0:_MemInfo-Carl";
    ActiveMemberInfo carl("Carl");
    carl.m_ListOfDefendingCharacters.emplace_back().m_NodeID = 0;
    // Writes what Carl's own game would write: one defender, at node 0.
    ASSERT_TRUE(Does([&](auto answer) {
        ClanWrite::Run(key, {key}, [=](const auto&) { return ClanWrite::Texts{{key, carl.Pack()}}; }, answer);
    }));
    // This game did the writing itself, so the entry is taken out of its own copy. It can then
    // only come from the servers, when the player begins to edit.
    AllianceManager::MyClan()->savedData.erase(key);
    ASSERT_TRUE(Does([](auto answer) { War().TryGetEditAccessLock(answer); }));
    const ActiveMemberInfo* defender = War().GetMemberDefenderAtNode(0);
    ASSERT_TRUE(defender);
    EXPECT_EQ(defender->UserName, "Carl");
}

/// The servers didn't receive the player's choice of defenders, so the game must repeat it.
TEST_F(AllianceWarsRun, DISABLED_DefendsAllTheSame)
{
    ASSERT_TRUE(Comes(DEFENSE));
    ASSERT_TRUE(Does([](auto answer) { War().LoadMissingData(answer); }));
    Team& team = PlayerData::Current().m_teamSystem->m_allianceWarDefenseTeam;
    team.SetCharacterForSlot(PlayerData::Current().GetTopCharacters(1)[0]->m_character, 0);
    // Expected to fail, since the outer test loses the first three requests that carry this entry.
    // The save below must bring the choice of the character along with its place.
    EXPECT_FALSE(Does([](auto answer) { War().UpdateMyActiveMemberData(answer); }));
    ASSERT_TRUE(Does([](auto answer) { War().TryGetEditAccessLock(answer); }));
    War().PlaceDefender(0, 2);
    EXPECT_TRUE(Does([](auto answer) { War().UpdateMemsInfo(answer); }));
    EXPECT_EQ(War().DefendersPlaced(), 1);
}

TEST_F(AllianceWarsRun, DISABLED_KnowsTheRivalsMembers)
{
    ASSERT_TRUE(Happens([] { return War().Rival() != nullptr; }));
    // The outer test answers the first question about the rival with an error, so the members
    // appear only if the game asks again.
    EXPECT_TRUE(Happens([] { return War().Rival()->ClanRef->GetMember("Beth") != nullptr; }));
}

TEST_F(AllianceWarsRun, DISABLED_IsCutOff)
{
    ASSERT_TRUE(Comes(BATTLE));
    ASSERT_TRUE(Does([](auto answer) { War().LoadMissingData(answer); }));
    ASSERT_NO_FATAL_FAILURE(EntersFight(0));
    // Nothing is cleaned up, so the servers still see Ann in her fight. FindsAnnThere relies on
    // that, and Wins counts it as her first attempt.
    std::_Exit(0); // the game ends in the middle of the fight
}

TEST_F(AllianceWarsRun, DISABLED_FindsAnnThere)
{
    ASSERT_TRUE(Comes(BATTLE));
    ASSERT_TRUE(Does([](auto answer) { War().LoadMissingData(answer); }));
    // Ann's node must be refused although her game is gone, and the map must name her as the one
    // who fights there.
    EXPECT_FALSE(Does([](auto answer) { War().TryGetFightAccessLock(0, answer); }));
    const WarMapData::InFightUser* fighter = War().MapData()->GetInFightUserAtNode(0);
    ASSERT_TRUE(fighter);
    EXPECT_EQ(fighter->UserName, "Ann");
}

/// The player leaves the alliance before the servers have reserved the node. The game must then stop waiting for them.
/// (Another test runs this one in a process of its own.)
TEST_F(AllianceWarsRun, DISABLED_LeavesTheAlliance)
{
    ASSERT_TRUE(Comes(BATTLE));
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 20;
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    UiPlayer::RunSeconds(1.0f);
    PanelMenuAllianceHome::Show(eAllianceHomeState::WAR);
    UiPlayer::RunSeconds(1.5f);
    ASSERT_TRUE(Does([](auto answer) { War().LoadMissingData(answer); }));
    // Doesn't use Does, because the answer must still be on its way when the player leaves. The
    // outer test holds it back for two seconds.
    War().TryGetFightAccessLock(0, [](bool) {});
    ASSERT_TRUE(PanelConnecting::IsNeeded());
    LeavesAnn();
    EXPECT_FALSE(PanelConnecting::IsNeeded()) << "it covers all buttons";
}

TEST_F(AllianceWarsRun, DISABLED_WinsWhileOut)
{
    ASSERT_TRUE(Comes(BATTLE));
    ASSERT_TRUE(Does([](auto answer) { War().LoadMissingData(answer); }));
    ASSERT_NO_FATAL_FAILURE(EntersFight(0));
    // LeavesAnn is called once the fight has begun, so the win happens while the player is in no
    // alliance.
    WinsInTheRing(War().MapData(), 0, LeavesAnn);
    // Without an alliance there is no map. It must be gone before the player asks to come back, so
    // that what is checked afterwards has been loaded anew.
    ASSERT_TRUE(Happens([] { return !War().MapData(); }));
    AsksToJoinAnns();
    ASSERT_TRUE(Does([](auto answer) { War().LoadMissingData(answer); }));
    EXPECT_EQ(War().MapData()->NodesCompleted(), 1);
    const auto hasPoints = [] {
        const QV_StandingInfo* standing = War().StandingOn(*War().CurrentEventData());
        return standing && standing->score > 0.0;
    };
    EXPECT_TRUE(Happens(hasPoints)) << "the place is theirs";
}

/// A friend has captured a node, but the player's game doesn't know it yet. The player must not fight there.
TEST_F(AllianceWarsRun, DISABLED_ComesTooLateForANode)
{
    ASSERT_TRUE(Comes(BATTLE));
    ASSERT_TRUE(Does([](auto answer) { War().LoadMissingData(answer); }));
    WarMapData& map = *War().MapData();
    // The reservation is still granted, and the local map lets the player in. Only EnterFight
    // finds out that the node is taken, and it must mark the node as captured, too.
    ASSERT_TRUE(Does([](auto answer) { War().TryGetFightAccessLock(0, answer); }));
    ASSERT_TRUE(map.EnterNode(0));
    EXPECT_FALSE(Does([](auto answer) { War().EnterFight(answer); })) << "the node would be paid twice";
    EXPECT_TRUE(map.IsCaptured(0));
}

TEST_F(AllianceWarsRun, DISABLED_Wins)
{
    ASSERT_TRUE(Comes(BATTLE));
    ASSERT_TRUE(Does([](auto answer) { War().LoadMissingData(answer); }));
    ASSERT_TRUE(War().MapData() && War().MapData()->IsOpponentLoaded());
    // Node 3 can't be reached before other nodes are captured, so the reservation must be refused.
    EXPECT_FALSE(Does([](auto answer) { War().TryGetFightAccessLock(3, answer); })) << "no way leads there yet";
    Fights(0, false);
    EXPECT_LT(War().MapData()->CurrentOppnHealth(0), War().MapData()->MaxOppnHealth(0));
    Fights(0, true);
    EXPECT_EQ(War().MapData()->NodesCompleted(), 1);
    // The fight that was cut off and the defeat count as two attempts. A win at the first attempt
    // brings 150 points, and each earlier attempt takes off 10: 150 - 2 * 10 = 130.
    EXPECT_EQ(War().MapData()->earned->Total(), 130) << "at the third attempt";
    // Fought in the ring, at the first attempt, for the full 150 points.
    Fights(1, true, true);
    EXPECT_TRUE(Happens([] { return War().MapData()->untold.empty(); }));
    EXPECT_EQ(War().MapData()->GetNodeStatus({.node = 2}), eStatus::UNLOCKED) << "for a friend";
}

TEST_F(AllianceWarsRun, DISABLED_CantTellIt)
{
    ASSERT_TRUE(Comes(BATTLE));
    ASSERT_TRUE(Does([](auto answer) { War().LoadMissingData(answer); }));
    ASSERT_NO_FATAL_FAILURE(EntersFight(0));
    WarMapData& map = *War().MapData();
    map.HandleStart();
    map.HandleWin();
    // The win must still be waiting after six seconds, as the outer test lets no report of it
    // through. TellsItTooLate later starts the game on the same device and finds it there.
    EXPECT_FALSE(RunFramesUntil([&] { return map.untold.empty(); }, 6.0));
}

TEST_F(AllianceWarsRun, DISABLED_TellsItTooLate)
{
    bool isOver = false;
    // Listens before anything is waited for, since the result may arrive while the map is still
    // loading.
    const Connection hears = AllianceWarManager::OnGetResultInfoEvent.Connect([&](auto&&...) { isOver = true; });
    ASSERT_TRUE(Happens([] { return War().MapData() && War().MapData()->untold.empty(); }));
    EXPECT_EQ(War().MapData()->NodesCompleted(), 1);
    EXPECT_TRUE(Happens([&] { return isOver; }));
    // Gives the game time to write its map too often, if it did. The outer test counts the writes.
    UiPlayer::RunSeconds(10.0f);
}

TEST_F(AllianceWarsRun, DISABLED_FindsItAsItWas)
{
    ASSERT_TRUE(Comes(BATTLE));
    ASSERT_TRUE(Does([](auto answer) { War().LoadMissingData(answer); }));
    // The numbers come from the step before, in which Ann won nodes 0 and 1.
    EXPECT_EQ(War().MapData()->NodesCompleted(), 2);
    const auto isShared = [] {
        // Looks into the text that the alliance shares, not into this game's own map, since the
        // other members read that text.
        return WarMapData::CapturedIn(AllianceManager::MyClan()->savedData["Warx0:_WarMap"]) == 2;
    };
    EXPECT_TRUE(Happens(isShared)) << "the others know it now";
}

TEST_F(AllianceWarsRun, DISABLED_Loses)
{
    ASSERT_TRUE(Comes(BATTLE));
    ASSERT_TRUE(Does([](auto answer) { War().LoadMissingData(answer); }));
    EXPECT_EQ(War().DefenceMap()->NodesCompleted(), 2) << "what the rival has taken";
    Fights(0, false);
    // Fights doesn't wait after a defeat. The report must arrive before the process ends, so that
    // Beth's win in TakesOne is her second attempt.
    EXPECT_TRUE(Happens([] { return War().MapData()->untold.empty(); }));
}

TEST_F(AllianceWarsRun, DISABLED_TakesOne)
{
    ASSERT_TRUE(Comes(BATTLE));
    ASSERT_TRUE(Does([](auto answer) { War().LoadMissingData(answer); }));
    const std::string channel = "#ALLWAR" + QV_ServerLayer::QV_GameName + "Warx0";
    const auto isThere = [&] {
        const auto& chat = QV_AsyncMultiplayer::Instance()->chatHandler;
        return chat && chat->IsChannelConnected(channel);
    };
    // The game must be connected to the war's chat channel before it wins, since Ann's game is to
    // hear of the win without asking.
    ASSERT_TRUE(Happens(isThere));
    Fights(0, true);
    (void)RunFramesUntil([] { return false; }, 1.0); // gives the others the time to hear of the win
}

TEST_F(AllianceWarsRun, DISABLED_WatchesThem)
{
    ASSERT_TRUE(Comes(BATTLE));
    ASSERT_TRUE(Does([](auto answer) { War().LoadMissingData(answer); }));
    // Must be checked before Beth wins, so the outer test starts her game six seconds after this
    // one.
    EXPECT_EQ(War().DefenceMap()->NodesCompleted(), 0);
    constexpr double withoutAskingAgain = 30.0; // seconds within which the game doesn't ask the servers again
    EXPECT_TRUE(RunFramesUntil([] { return War().DefenceMap()->NodesCompleted() == 1; }, withoutAskingAgain));
}

/// Attacks whatever is open to the player, until the alliance has the whole map.
TEST_F(AllianceWarsRun, DISABLED_TakesAllNodesInReach)
{
    ASSERT_TRUE(Comes(BATTLE));
    const auto loads = [] { return Does([](auto answer) { War().LoadMissingData(answer); }); };
    EXPECT_TRUE(RunFramesUntil(loads, 60.0)); // tries again, since answers get lost
    ASSERT_TRUE(Happens([] { return War().MapData() && War().MapData()->IsOpponentLoaded(); }));
    WarMapData& map = *War().MapData();
    // whether the alliance has captured all nodes, and the game has reported all wins to the servers: `untold` is
    // empty, even if the game was killed just after a win
    const auto isTaken = [&] { return map.NodesCompleted() == map.TotalNodes() && map.untold.empty(); };
    // Looks at the live map each time, since wins of the others open further nodes while this loop
    // runs.
    const auto isOpen = [&](int node) { return map.GetNodePlayable(node) && !map.IsCaptured(node); };
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(150);
    while (!isTaken() && std::chrono::steady_clock::now() < end) {
        (void)RunFramesUntil(isTaken, 0.5);
        for (int node = 0; node < map.TotalNodes(); ++node) {
            // Another member may hold the node or have taken it a moment ago. A refusal is
            // therefore normal here, and the player tries the next node.
            if (!isOpen(node) || !Does([node](auto answer) { War().TryGetFightAccessLock(node, answer); })) continue;
            if (!map.EnterNode(node) || !Does([](auto answer) { War().EnterFight(answer); })) continue;
            map.HandleStart();
            (void)RunFramesUntil([] { return false; }, 0.5); // the fight takes a while
            map.HandleWin();
            // Goes on only when the win has been reported and the node released, so a killed game
            // has at most one win left to tell.
            EXPECT_TRUE(Happens([&] { return map.untold.empty() && !War().HasFightLock(node); }));
        }
    }
    EXPECT_TRUE(isTaken()) << map.NodesCompleted() << " of " << map.TotalNodes();
}

// Stands outside the fixture, so it can't use its protected helpers and waits by itself. The
// phase, the missing data and the result arrive one after the other, and each is waited for.
static void ReadsResult(QV_ResultInfo::Result result)
{
    std::optional<bool> answer;
    AllianceWarManager& war = *AllianceWarManager::Instance();
    ASSERT_TRUE(RunFramesUntil([&] { return war.WarStatus() == RESULT; }, 60.0));
    war.LoadMissingData([&](bool isDone) { answer = isDone; });
    ASSERT_TRUE(RunFramesUntil([&] { return answer.has_value(); }, 60.0));
    ASSERT_TRUE(RunFramesUntil([&] { return war.ResultInfo() != nullptr; }, 60.0));
    EXPECT_EQ(war.ResultInfo()->result, result);
}
TEST_F(AllianceWarsRun, DISABLED_HasWon)
{
    ReadsResult(QV_ResultInfo::Result::Win);
    ASSERT_TRUE(Happens([] { return !PlayerInbox::Current().GetMessages().empty(); }));
    // Reads the title anew with each call, because it must follow the language that is chosen
    // afterwards.
    const auto title = [] { return PlayerInbox::Current().GetMessages().front()->DisplayTitle(); };
    EXPECT_EQ(title(), "Victory in the war");
    EXPECT_EQ(PlayerInbox::Current().GetMessages().front()->m_RewardItem.size(), 1u);
    ASSERT_TRUE(Texts::SetLanguage("German"));
    EXPECT_TRUE(Happens([&] { return title() == "Sieg im Krieg"; }));
}
TEST_F(AllianceWarsRun, DISABLED_HasLost) { ReadsResult(QV_ResultInfo::Result::Lose); }

TEST_F(AllianceWarsRun, DISABLED_GoesOnToTheNextOne)
{
    ASSERT_TRUE(Comes(ENLISTING));
    EXPECT_EQ(War().CurrentEventData()->league->id, "Warx1");
    ASSERT_TRUE(Does([](auto answer) { War().LoadMissingData(answer); }));
    EXPECT_FALSE(War().IsEnlisted());
    // Nothing of the war before may be left over, and the team of defenders must be empty again as
    // well.
    EXPECT_FALSE(War().Rival() || War().MapData() || War().ResultInfo());
    EXPECT_EQ(PlayerData::Current().m_teamSystem->m_allianceWarDefenseTeam.GetNonEmptySlotCount(), 0);
    // Asked for the new war, but it must show how the last one ended.
    const auto last = [] { return War().StandingOn(*War().CurrentEventData()); };
    ASSERT_TRUE(Happens([&] { return last() != nullptr; }));
    EXPECT_EQ(last()->result, QV_ResultInfo::Result::Win);
    EXPECT_EQ(last()->rival->name, "Beth's");
    std::vector<std::string> news;
    // HasWon chose German on the same device, and the texts below are in English.
    ASSERT_TRUE(Texts::SetLanguage("English"));
    for (const auto& activity : AllianceManager::MyClan()->activities.GetActivities(ActivityType::CLAN_CUSTOM_MSG))
        news.push_back(AllianceMessage::TextOf(*activity));
    // Ann's 280 points are 130 for node 0 at the third attempt and 150 for node 1 at the first.
    // Beth lost once and then won node 0, which makes 150 - 10 = 140.
    EXPECT_THAT(news, testing::ElementsAre("Ann has enlisted your alliance for a war.",
                                           "Your rival in the war: “Beth's”.", "Victory over “Beth's”, 280 to 140!"));
}

TEST_F(AllianceWarsRun, DISABLED_FindsWhatTheSeasonPays)
{
    for (const char* prize : {"WarSeasonx0AR1", "MSWarSeasonx0_0"})
        EXPECT_TRUE(Happens([prize] { return PlayerInbox::Current().IsInboxMessagePresent(prize); })) << prize;
}

/// The player enlists for the war. After that, the answer to an earlier question about who has enlisted arrives, two
/// seconds late. It must not undo what the game knows by then.
TEST_F(AllianceWars, KnowWhoHasEnlistedWhateverComesLate)
{
    server.StandBetween([](const StandInRequest& request, const StandInServer::Handler& answer) {
        constexpr double late = 2.0; // seconds by which an answer is late
        // The servers answer at once and only the delivery waits, so the reply shows who had
        // enlisted before the player did.
        StandInReply reply = answer(request);
        if (request.path.ends_with("userParticipate/get")) reply.delaySeconds = late;
        return reply;
    });
    GoTo(1);
    EXPECT_EQ(Run("StaysEnlisted", ann), 0);
}

TEST_F(AllianceWars, GoBackWithTheServersClock)
{
    GoTo(1);
    EXPECT_EQ(Run("ComesBackFromTheFuture", ann), 0);
}

TEST_F(AllianceWars, GoFromEnlistingToAResult)
{
    GoTo(1);
    ASSERT_EQ(Run("AnnEnlists", ann), 0);
    ASSERT_EQ(Run("JoinsAnn", carl), 0);
    ASSERT_EQ(Run("BethEnlists", beth), 0);
    GoTo(7);
    // Carl's game ends while he holds the reservation for editing. The clock then moves from 7 to
    // 9 before Ann needs it.
    ASSERT_EQ(Run("ClosesTheGameWhileEditing", carl), 0);
    GoTo(9);
    ASSERT_EQ(Run("Defends", ann), 0);
    ASSERT_EQ(Run("Defends", beth), 0);
    GoTo(14);
    ASSERT_EQ(Run("IsCutOff", ann), 0);
    ASSERT_EQ(Run("FindsAnnThere", carl), 0);
    server.StandBetween([](const StandInRequest& request, const StandInServer::Handler& answer) {
        StandInReply reply = answer(request);
        // the answer comes so late that the player has left
        if (request.path.ends_with("/lock")) reply.delaySeconds = 2.0;
        return reply;
    });
    EXPECT_EQ(Run("LeavesTheAlliance", carl), 0);
    // Takes the delay away again, as Ann's fights below need their reservations without it.
    server.StandBetween({});
    ASSERT_EQ(Run("Wins", ann), 0);
    ASSERT_EQ(Run("FindsItAsItWas", ann), 0);
    ASSERT_EQ(Run("Loses", beth), 0);
    {
        GameProcess watching("AllianceWarsRun.DISABLED_WatchesThem", ann.Path(), server.Url(""));
        // Gives Ann's game time to load the map and see that nothing is captured yet, before
        // Beth's game starts.
        std::this_thread::sleep_for(std::chrono::seconds(6));
        EXPECT_EQ(Run("TakesOne", beth), 0);
        EXPECT_EQ(watching.Wait(), 0);
    }
    GoTo(25); // the war's end, some time after the battle, since results of the last fights may arrive late
    EXPECT_EQ(Run("HasWon", ann), 0);
    EXPECT_EQ(Run("HasLost", beth), 0);
    GoTo(31);
    EXPECT_EQ(Run("GoesOnToTheNextOne", ann), 0);
}

TEST_F(AllianceWars, PutUpAllChosenDefenders)
{
    GoTo(1);
    ASSERT_EQ(Run("AnnEnlists", ann), 0);
    ASSERT_EQ(Run("BethEnlists", beth), 0);
    GoTo(7);
    std::atomic<int> told = 0;
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        constexpr int tries = 3; // number of requests after which the game gives up
        // The counter rises only for requests about defenders. The values 0, 1 and 2 are lost, and
        // the fourth request reaches the servers.
        const bool isLost = Text::Contains(request.body, "MemInfo-") && told++ < tries;
        return isLost ? StandInReply{.status = 503} : answer(request);
    });
    EXPECT_EQ(Run("DefendsAllTheSame", ann), 0);
}

TEST_F(AllianceWars, ShowEachMemberWhoDefendsByThen)
{
    GoTo(1);
    ASSERT_EQ(Run("AnnEnlists", ann), 0);
    ASSERT_EQ(Run("BethEnlists", beth), 0);
    const std::string clan = Tell(server, "groups/clan/search", {{"query", "name=ann's"}})["clans"][0]["id"].Text();
    // Carl exists only at the servers here. No game runs for him, as Ann's game writes his
    // defenders itself.
    Tell(server, "profile/username/Carl/new", {}, "Carl");
    Tell(server, "groups/clan/" + clan + "/user/username/Carl/join", {}, "Carl");
    GoTo(7);
    EXPECT_EQ(Run("SeesWhoHasJustBeenPutUp", ann), 0);
}

TEST_F(AllianceWars, AskAgainWhoTheRivalsAre)
{
    GoTo(1);
    ASSERT_EQ(Run("AnnEnlists", ann), 0);
    ASSERT_EQ(Run("BethEnlists", beth), 0);
    GoTo(7);
    const std::string rivals = Ask(server, "profile/username/Beth")["groups"]["clan"]["id"].Text();
    ASSERT_FALSE(rivals.empty());
    std::atomic<bool> isLost = false;
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        // The exchange lets exactly one matching question fail. The flag also proves at the end
        // that the game asked at all.
        const bool isFirst = request.path.ends_with("groups/clan/" + rivals) && !isLost.exchange(true);
        return isFirst ? StandInReply::Json(R"({"status": "error", "error": {"code": -1}})") : answer(request);
    });
    EXPECT_EQ(Run("KnowsTheRivalsMembers", ann), 0);
    EXPECT_TRUE(isLost);
}

TEST_F(AllianceWars, CountAWinDuringAnAbsenceOnceTheMemberIsBack)
{
    BringToBattle({&carl});
    if (HasFatalFailure()) return;
    const std::string anns = LastDeviceAt(server, "scores/profile/username/Ann/");
    const std::string clan = Ask(server, "profile/username/Ann", anns)["groups"]["clan"]["id"].Text();
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        // The leaving is carried out first, as the invitation is for somebody who is outside. It
        // is sent before the reply goes out, so it is there when Carl's game learns that he has
        // left.
        StandInReply reply = answer(request);
        const std::vector<std::string> path = Text::Split(request.path, "/");
        if (path.back() != "leave") return reply;
        // Carl's name contains a process id, so it is taken from the path, where it is the part
        // before "leave".
        const Json carl = Json::Items{Json::Members{{"mode", "username"}, {"id", path[path.size() - 2]}}};
        EXPECT_EQ(ErrorOf(Tell(server, "groups/clan/" + clan + "/invites", {{"users", carl.Write()}}, anns)), "")
            << "Carl couldn't come back for eight hours without that";
        return reply;
    });
    EXPECT_EQ(Run("WinsWhileOut", carl), 0);
}

TEST_F(AllianceWars, LetOnlyOneMemberWinANodeHoweverQuicklyTheyGoOn)
{
    BringToBattle({&carl});
    if (HasFatalFailure()) return;
    const std::string device = LastDeviceAt(server, "scores/profile/username/Ann/");
    // Ann has won node 0 and is already fighting at node 1. Her latest report no longer tells of
    // the win, yet Carl's game must find out about it.
    for (const FightScore& score : {FightScore{.points = 150, .node = 0, .isWon = true, .attempts = 1},
                                    FightScore{.node = 1, .attempts = 1, .isInFight = true}}) {
        const Form told{{"league_id", "Warx0"}, {"x10", Text::Exact(score.Pack())}};
        ASSERT_EQ(ErrorOf(Tell(server, "scores/profile/username/Ann/set", told, device)), "");
    }
    EXPECT_EQ(Run("ComesTooLateForANode", carl), 0);
}

/// When the servers are down, all games have requests to repeat, so each must do it rarely.
TEST_F(AllianceWars, TellWhatTheServersDontTakeNowAndThenOnly)
{
    BringToBattle();
    if (HasFatalFailure()) return;
    std::atomic<int> told = 0;
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        const bool isOfFight = Text::Contains(request.body, "&x10=") && !Text::Contains(request.body, "&x10=%2B0");
        // true: the server accepts the request; of a fight, it accepts the beginning but not the result
        const bool isTaken = !isOfFight || told++ == 0;
        return isTaken ? answer(request) : StandInReply{.status = 503};
    });
    EXPECT_EQ(Run("CantTellIt", ann), 0);
    // The count includes the beginning of the fight, which was accepted. The result was thus sent
    // two or three times during the run of that step.
    EXPECT_GE(told, 3) << "again";
    EXPECT_LE(told, 4);
}

/// The servers hear of a win after the war. It doesn't count any more, but the game must learn the war's result, and
/// not write its own map again and again.
TEST_F(AllianceWars, TellTheResultThoughAWinCameTooLate)
{
    BringToBattle();
    if (HasFatalFailure()) return;
    std::atomic<int> maps = 0;
    std::atomic isOver = false;
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        const bool isOfFight = Text::Contains(request.body, "&x10=") && !Text::Contains(request.body, "&x10=%2B0");
        const bool isWin = isOfFight && Text::Contains(request.body, "9999310");
        // Counts only writes of the map that the game makes after the war, since isOver is still
        // false during the first run.
        maps += isOver && request.method == "POST" && Text::Contains(request.body, "_WarMap%22%2C%22value");
        return isOver || !isWin ? answer(request) : StandInReply{.status = 503};
    });
    EXPECT_EQ(Run("CantTellIt", ann), 0);
    const std::string anns = LastDeviceAt(server, "scores/profile/username/Ann/");
    const std::string clan = Ask(server, "profile/username/Ann", anns)["groups"]["clan"]["id"].Text();
    // Puts a different map in the place of the game's own, so the game finds that the servers
    // don't have what it knows. It may write its map then, but must not keep doing so.
    EXPECT_EQ(ErrorOf(Tell(server, "storage/groups/clan/" + clan + "/latestVersion",
                           SaveOf(R"([{"key":"Warx0:_WarMap","value":"as another member sees it"}])"), anns)),
              "");
    GoTo(26);
    // From here on the late win gets through. The flag is set before the game starts, so that its
    // first request counts already.
    isOver = true;
    EXPECT_EQ(Run("TellsItTooLate", ann), 0);
    EXPECT_GE(maps, 1);
    EXPECT_LE(maps, 3);
}

/// A player who has defended was away since. They must still get the season's points, which were paid after the battle.
TEST_F(AllianceWars, PayForTheSeasonThoughAMemberComesBackLater)
{
    Json season = Packaged("WarSeason");
    // The season then ends after 60 minutes, and minute 70 lies behind it.
    season.Set("lastsHours", 1);
    // Replaces the leagues from SetUp, as only this test needs a season next to the war.
    server.SetLeagues(Json::Items{Packaged("War"), season});
    BringToBattle({&carl});
    if (HasFatalFailure()) return;
    EXPECT_EQ(Run("TakesOne", ann), 0);
    GoTo(70);
    EXPECT_EQ(Run("FindsWhatTheSeasonPays", carl), 0);
}

using AllianceWarsAtOnce = AllianceWars;

/// Six players attack. Some answers are lost after the servers have done what was asked, and two games are killed.
/// Together, the players must still capture the whole map.
TEST_F(AllianceWarsAtOnce, TakeAMapTogetherThroughWhateverHappens)
{
    TemporaryFolder others[4];
    std::vector<const TemporaryFolder*> attackers{&carl};
    for (const TemporaryFolder& device : others) attackers.push_back(&device);
    BringToBattle(attackers);
    if (HasFatalFailure()) return;
    // Ann comes in only now, because BringToBattle lets her enlist herself and takes the others as
    // her friends. She is number 0 from here on, and Carl is number 1.
    attackers.insert(attackers.begin(), &ann);
    std::atomic<int> asked = 0;
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        constexpr int oneOf = 15;
        // The servers do what was asked before the answer is thrown away. A game that repeats a
        // request must therefore cope with its having been done already.
        StandInReply reply = answer(request);
        return ++asked % oneOf == 0 ? StandInReply{.status = 503} : reply;
    });
    const auto start = [&](size_t i) {
        return std::make_unique<GameProcess>("AllianceWarsRun.DISABLED_TakesAllNodesInReach", attackers[i]->Path(),
                                             server.Url(""));
    };
    std::vector<std::unique_ptr<GameProcess>> games;
    for (size_t i = 0; i < attackers.size(); ++i) games.push_back(start(i));
    for (const size_t killed : {1u, 3u}) {
        std::this_thread::sleep_for(std::chrono::seconds(3));
        games[killed]->Kill();
        // Starts again with the same folder, so the game must go on from whatever it had saved
        // when it was killed.
        games[killed] = start(killed);
    }
    // Each game ends with 0 only if it has seen the whole map captured and all its own wins
    // reported.
    for (const auto& game : games) EXPECT_EQ(game->Wait(), 0);
}
