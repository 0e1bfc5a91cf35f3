// The screens of a war, as the leader of an alliance sees them. The test moves the clock of servers and game from phase
// to phase.
#include "backend/QV_GameScores.h"
#include "backend/QV_Player.h"
#include "backend/clans/QV_Clan.h"
#include "engine/data/Texts.h"
#include "engine/net/WebRequest.h"
#include "engine/ui/Widgets.h"
#include "game/SavedPlayer.h"
#include "game/matches/StoryRoad.h"
#include "game/online/AccountRun.h"
#include "modes/events/EventData.h"
#include "player/inbox/PlayerInbox.h"
#include "player/rewards/RewardAnalyser.h"
#include "roster/teams/TeamSystem.h"
#include "screens/alliance/AlliancePictures.h"
#include "screens/alliance/PanelMenuAllianceHome.h"
#include "screens/alliance/PanelMenuAllianceProgress.h"
#include "screens/boards/PanelPopupEventRewards.h"
#include "screens/boards/PanelPopupEventRewardsObject.h"
#include "screens/frame/PanelPopupItemReward.h"
#include "screens/war/PanelMenuAllianceWarEventObject.h"
#include "screens/war/PanelMenuAllianceWarSeasonObject.h"
#include "screens/war/PanelMenuAllianceWars.h"
#include "screens/war/PanelMenuNodeSelectWarObject.h"
#include "screens/war/PanelPopupAllianceWarRewards.h"
#include "social/alliance/AllianceManager.h"
#include "social/war/AllianceWarManager.h"
#include "social/war/FightScore.h"
#include "support/servers/ServerCalls.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/PanelNotification.h"

using enum eAllianceWarStates;

namespace {

// Each game process creates its alliance with this crest, so Watches can compare the rival's
// picture with it although another process made the rival.
constexpr int crest = 5;    // picture that both alliances use
constexpr int friends = 29; // members of Beth's alliance beside her: as many as it can have
// JoinBeth uses these names for accounts on the servers, and UsualRefresh, in another process,
// builds data for the same names. Both must keep to one pattern, or the data would belong to
// nobody in the alliance.
std::string Friend(int number) { return "Member" + std::to_string(number); }
// name of the environment variable that tells a started game by how many seconds its clock is ahead
constexpr const char* turnedVariable = "CLOCK_TURNED_BY";
// Every process has its own copy. In the process with the servers the handler of /later adds to
// it, in a game Later does, and Run hands the value on to the next game it starts.
std::atomic<int64_t> turnedBy = 0; // seconds by which the clock is ahead

// The function given to the clock reads turnedBy at each call, so a later change of turnedBy takes
// effect without setting the clock again.
void TurnClock()
{
    DateTime::SetClock([] {
        // The cast cuts off fractions, so the clock moves in whole seconds.
        const auto now = std::chrono::system_clock::now().time_since_epoch();
        return DateTime::FromUnixSeconds(std::chrono::duration_cast<std::chrono::seconds>(now).count() + turnedBy);
    });
}

// These tests are steps, not tests in their own right. The prefix DISABLED_ keeps them out of a
// normal run, and WarScreens::Run starts one by name in a game process of its own. What one step
// leaves for the next lies on the servers and in the folder of the player's device, so a step like
// Attacks needs the enlisting of an earlier one.
class WarScreensRun : public AccountRun
{
protected:
    static AllianceWarManager& War() { return *AllianceWarManager::Instance(); }
    // The component must be in the scene already, since the pointer is followed without a check.
    // Where it may still be absent, as in ReadsThatTimeRunsOut, the code calls FindComponent
    // itself.
    template <class T> static T& Part() { return *Scenes::FindComponent<T>(); }
    // Keeps the game running while it waits, since answers and changes of the screen need frames.
    // A condition that doesn't come true within the limit gives false, which the caller's ASSERT
    // or EXPECT reports.
    template <class Holds> static bool Happens(Holds holds) { return RunFramesUntil(holds, 60.0); }

    // Leaves a signed-up player as leader of a new alliance, with no popup open. The war must
    // still be in its enlisting phase, or the wait for ENLISTING fails.
    static void Lead(const std::string& name, const std::string& alliance)
    {
        ASSERT_TRUE(SignUp(name));
        // An ASSERT that fails in a called function leaves only that function. This macro makes
        // Lead stop as well, instead of going on without having passed the title.
        ASSERT_NO_FATAL_FAILURE(PassTitle());
        // The level and the money are set before the alliance is created. JoinsAndEnlists, which
        // founds nothing, sets only the level.
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 20;
        (void)PlayerData::Current().m_wallet.AttemptCredit(eCurrency::Cash, 1000, "test");
        // The tag is the first three letters of the name: "Forest" gives "For", which the rival
        // later reads as "[For] Forest". A changed name changes that text too.
        AllianceManager::Instance()->Create({{"name", alliance},
                                             {"tag", alliance.substr(0, 3)},
                                             {"membership", "open"},
                                             {"customData", AlliancePictures::CustomData(crest)}});
        ASSERT_TRUE(Happens([] { return AllianceManager::MyClan() && War().WarStatus() == ENLISTING; }));
        ASSERT_TRUE(Comes<PanelPopupOk>());
        Shown<PanelPopupOk>()->OnButton_Center();
    }
    static void Enlist(const std::string& name, const std::string& alliance)
    {
        Lead(name, alliance);
        bool isDone = false;
        // The callback stores the answer itself, not just its arrival. A refusal therefore leaves
        // isDone false, and the wait below fails.
        War().AttemptEnlist(true, [&](bool done) { isDone = done; });
        ASSERT_TRUE(Happens([&] { return isDone; }));
        // The process ends after this step, so requests that are still running get time to finish.
        // The next game starts from what the servers hold.
        ASSERT_TRUE(Happens([] { return !QV_AsyncMultiplayer::IsBusy(); }));
    }
    /// Puts the clocks of the servers and the game forward.
    static void Later(int64_t seconds)
    {
        // The argument of the process is the address of the servers. Their handler adds the
        // seconds to the counter in its own process, and the game's own counter follows only once
        // the answer is there.
        auto told = WebRequest::Get(GameProcess::Argument() + "/later?by=" + std::to_string(seconds)).Send();
        ASSERT_TRUE(Happens([&] { return told->IsDone(); }));
        turnedBy += seconds;
        // Asks the servers for the time so that the game learns of the jump. The effect comes some
        // frames later, which is why callers such as TurnTo and EndBattle wait for it.
        QV_AsyncMultiplayer::Instance()->GetCurrentTime("");
    }
    // Goes through the phases one at a time and relies on the order of the enum: from ENLISTING to
    // BATTLE it passes MATCHMAKING and DEFENSE. If the war is already in that phase or a later
    // one, nothing happens.
    static void TurnTo(eAllianceWarStates phase)
    {
        while (War().WarStatus() < phase) {
            const eAllianceWarStates before = War().WarStatus();
            // Two seconds more than what is left put the clock clearly behind the end of the
            // phase. With 300 seconds left it jumps by 302.
            Later(War().TimeRemaining(*War().CurrentEventData()) + 2);
            // Without this wait the loop would read the old phase again and jump a second time.
            ASSERT_TRUE(Happens([&] { return War().WarStatus() != before; }));
        }
    }
    /// Heals a wrestler before the fight. Going back must lead to the same fight, whose node stays reserved for the
    /// player.
    static void HealsFirst(int node)
    {
        // The choice of the squad must be open and the lock held. Healing leads to another menu
        // and must keep the lock, whereas Attacks checks that going to the home menu gives it up.
        EXPECT_TRUE(War().HasFightLock(node));
        UiPlayer::Click(*PanelMenuSquadSelect::Get(), "buttonHeal");
        StoryRoad::Rest(1.5f);
        EXPECT_EQ(UIManager::GetStateMenu(), UIManager::MenuState::ITEMS);
        UIManager::GetInstance()->OnInput_Back();
        WaitForServers();
        EXPECT_EQ(Part<PanelMenuAllianceWars>().State(), eMapStep::SELECT_SQUAD);
        EXPECT_TRUE(War().HasFightLock(node));
    }
    /// Processor time of a frame in which everything known about the war changes, with all members on the map.
    static double UsualRefresh()
    {
        constexpr int nodes = 12;
        QV_AsyncMultiplayer::TextMap shared;
        QV_GameScores scores;
        // The first character of the collection serves as every defender, since only the amount of
        // data matters here.
        const auto& [key, character] = *Warehouse::Current().m_CharMasterCollection.CharacterDictionary().begin();
        for (int i = 0; i < friends; ++i) {
            ActiveMemberInfo member(Friend(i));
            DefendingCharacterData defender;
            defender.m_eName = key.characterNames;
            defender.m_eRarityType = key.rarity;
            // one defender on each node, except on node 1, which the player defends
            defender.m_NodeID = i != 1 && i < nodes ? i : -1;
            // Member0 gets node 0, Member1 none, Member2 to Member11 the nodes 2 to 11, and the
            // rest have -1. So 11 of the 29 members hold a node.
            member.m_ListOfDefendingCharacters = {defender};
            shared[War().CurrentEventData()->league->id + ":_MemInfo-" + member.UserName] = member.Pack();
            // The 29 scores go round the 12 nodes: nodes 0 to 4 get three each, the others two. As
            // 12 is even, a node has the same parity as its members' numbers, so the fights are on
            // the even nodes.
            scores.global.push_back(
                {.userName = member.UserName, .score = FightScore{.node = i % nodes, .isInFight = i % 2 == 0}.Pack()});
        }
        QV_AsyncMultiplayer::Instance()->clanData.UpdateClanSavedData(shared, "test");
        Later(60);
        // More than 29 means that the player counts too, so measuring begins only when the whole
        // alliance of 30 is known.
        EXPECT_TRUE(Happens([] { return War().Members().size() > friends; }));
        War().DefenceMap()->ReceiveScores(scores);
        // An odd number of frames has a true middle: after sorting, index 11 / 2 = 5 has five
        // values on either side.
        std::array<double, 11> frames{};
        for (double& seconds : frames) {
            const double begun = SavedPlayer::WorkSeconds();
            // Both events are raised before the frame runs, so that the work they cause falls
            // between the two readings of the time.
            AllianceWarManager::OnRefreshMemsInfoEvent();
            AllianceWarManager::OnRefreshRivalMapInfoEvent();
            UiPlayer::RunFrames();
            seconds = SavedPlayer::WorkSeconds() - begun;
        }
        std::ranges::sort(frames);
        std::cout << "a refresh takes " << frames.front() * 1000 << " to " << frames.back() * 1000 << " ms\n";
        UiPlayer::Picture("war_thirty");
        return frames[frames.size() / 2]; // the median, since other programs may have slowed down single frames
    }
    // The alliance menu has to be open before the event for its sub navigation is raised, hence
    // the pause between the two.
    static void OpenWars()
    {
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::ALLIANCE);
        UiPlayer::RunSeconds(1.5f);
        PanelMenuSubNavigation::OnAttemptSubNavigationEvent(static_cast<int>(eAllianceHomeState::WAR));
        UiPlayer::RunSeconds(1.0f);
    }
    /// Waits until nothing covers the screen any more.
    static void WaitForServers()
    {
        // A press needs some frames before its request covers the screen. Without this rest the
        // wait could end before the cover has appeared.
        StoryRoad::Rest();
        ASSERT_TRUE(Happens([] { return !UIManager::GetInstance()->_pnlConnect->Object().IsActive(); }));
        StoryRoad::Rest();
    }
    /// The player looks at the map before choosing defenders. A press on a free node must do nothing yet.
    static void LookFirst()
    {
        UiPlayer::Click(Part<PanelMenuAllianceWarEventObject>(), "buttonEnter");
        ASSERT_TRUE(Happens([] { return Part<PanelMenuAllianceWars>().State() == eMapStep::SELECT_TEAM; }));
        StoryRoad::Rest(1.5f);
        UiPlayer::Click(*PanelMenuSquadSelectTeam::Get(), "buttonPreview");
        StoryRoad::Rest(1.5f);
        Tap(1);
        WaitForServers();
        EXPECT_EQ(Part<PanelMenuAllianceWars>().State(), eMapStep::SELECT_TEAM);
        // Looking must leave no trace: neither the lock for editing nor an entry for the player
        // among the members in the war.
        EXPECT_FALSE(War().HasEditLock() || War().OwnMemberInfo());
        // Defends calls Enter next, which presses the same button to enter again, so the preview
        // has to be left first.
        UIManager::GetInstance()->OnInput_Back();
        StoryRoad::Rest(1.5f);
    }
    /// Enters the war with the proposed team. `picture` is the beginning of the names of the pictures that are saved.
    static void Enter(const std::string& picture)
    {
        UiPlayer::Click(Part<PanelMenuAllianceWarEventObject>(), "buttonEnter");
        // Any state but the overview will do, since Enter is used in the defence as well as in the
        // battle.
        ASSERT_TRUE(Happens([] { return Part<PanelMenuAllianceWars>().State() != eMapStep::OVERVIEW; }));
        StoryRoad::Rest(1.5f);
        UiPlayer::Picture(picture + "_team");
        UiPlayer::Click(*PanelMenuSquadSelectTeam::Get(), "buttonSelectTeam");
        WaitForServers();
        UiPlayer::Picture(picture + "_map");
    }
    /// Lets the time of the battle run out while the player is in a fight, where the game doesn't look at the state of
    /// the war.
    static void EndBattle()
    {
        // Both values must be read before the clock jumps. If the game's time is 1000 and 300
        // seconds are left, the end is 1300, the clock goes to 1302, and the wait lasts until the
        // game itself knows a time after 1300.
        const int64_t left = War().TimeRemaining(*War().CurrentEventData());
        const int64_t end = GameManager::TimeInSeconds() + left;
        Later(left + 2);
        ASSERT_TRUE(Happens([&] { return GameManager::TimeInSeconds() > end; }));
    }
    // The battle ends between the start of the fight and its win, so the win comes too late. In
    // WinsAtTheLastMoment the fight ends first, and the map still tells what it has brought.
    static void WinTooLate(int node)
    {
        UiPlayer::Click(Part<PanelMenuAllianceWarEventObject>(), "buttonEnter");
        WaitForServers();
        Tap(node);
        WaitForServers();
        StoryRoad::GoIntoRing(*PanelMenuSquadSelect::Get());
        EndBattle();
        StoryRoad::EndFight(true);
        StoryRoad::LeaveRing(UIManager::MenuState::ALLIANCE);
        ASSERT_TRUE(Comes<PanelPopupOk>());
        EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupOk>(), "labelInfo"), Texts::Get("k_WAR_TOO_LATE"));
        Shown<PanelPopupOk>()->OnButton_Center();
        EXPECT_TRUE(Happens([] { return Part<PanelMenuAllianceWars>().State() == eMapStep::OVERVIEW; }))
            << "there is nothing left on the map";
    }
    static void Tap(int node) { UiPlayer::Click(PanelMenuNodeSelect::Get()->GetNodeObject(node)->objButton->Object()); }
    /// Makes the servers' scores say that other members of the alliance have captured these nodes, one each.
    static void FriendsTake(const std::vector<int>& nodes)
    {
        // The scores go straight to the map in this game. The standing at the end of Attacks, 150
        // : 0, holds none of these 100 points.
        QV_GameScores scores;
        for (const int node : nodes)
            scores.global.push_back(
                {.userName = "Friend" + std::to_string(node),
                 .score = FightScore{.points = 100, .node = node, .damage = 100, .isWon = true, .attempts = 1}.Pack()});
        War().MapData()->ReceiveScores(scores);
        AllianceWarManager::OnRefreshMapInfoEvent();
    }
    /// Checks what the player reads when nobody in the alliance has placed defenders.
    static void FindsNoDefenders()
    {
        const PanelMenuNodeSelect& map = *PanelMenuNodeSelect::Get();
        // The button switches to the map of the defence, and the second press below switches back.
        // The caller goes on with the map of the attack, so the presses must stay a pair.
        UiPlayer::Click(*map.warObject, "buttonWarToggleMap");
        StoryRoad::Rest();
        UiPlayer::Picture("war_undefended");
        EXPECT_EQ(UiPlayer::TextOf(map, "labelSubtitle"), Texts::Get("k_WAR_MAP_DEFENCE_NONE"));
        EXPECT_FALSE(UiPlayer::IsShown(map, "buttonTeam")) << "it is too late for that";
        UiPlayer::Click(*map.warObject, "buttonWarToggleMap");
        StoryRoad::Rest();
    }
    /// Places one of the player's wrestlers on each of these nodes.
    static void Defend(std::initializer_list<int> nodes)
    {
        // The first press on a node only gets the lock for editing, and the loop then presses
        // again to place a wrestler. Defend({1}) therefore presses node 1 twice. The list mustn't
        // be empty.
        Tap(*nodes.begin());
        ASSERT_TRUE(Happens([] { return War().HasEditLock(); }));
        WaitForServers();
        for (const int node : nodes) {
            Tap(node);
            UiPlayer::RunSeconds(0.3f);
            EXPECT_TRUE(War().GetMemberDefenderAtNode(node)) << node;
        }
        UiPlayer::Picture("war_defence_placed");
        // Saving gives the lock back, so the wait below also shows that the save has gone through.
        UiPlayer::Click(Part<PanelMenuNodeSelectWarObject>(), "buttonSave");
        ASSERT_TRUE(Happens([] { return !War().HasEditLock(); }));
    }
    /// Moves a defender to another node. The player takes so long for it that other members may choose their defenders
    /// by then.
    static void DefendTooLong(int from, int to)
    {
        WaitForServers();
        Tap(from);
        ASSERT_TRUE(Happens([] { return War().HasEditLock(); }));
        WaitForServers();
        // The lock is there by now, so these presses change the team: the first takes the defender
        // off its node, the second puts it on the new one.
        for (const int node : {from, to}) {
            Tap(node);
            UiPlayer::RunSeconds(0.3f);
        }
        EXPECT_GT(War().EditTimeRemaining(), 60);
        Later(30);
        ASSERT_TRUE(Happens([] { return !War().HasEditLock(); }));
        // Nobody has pressed the save button here, unlike in Defend. The entry must have been
        // stored when the lock ended, so it no longer counts as changed and has the defender on
        // the new node.
        const ActiveMemberInfo* own = War().OwnMemberInfo();
        EXPECT_TRUE(own && !own->IsDirty && own->GetDefenderAtNode(to)) << "it is saved all the same";
    }
    /// The player has placed no defenders yet, and looks at the list of events. A notification must say that the battle
    /// begins soon.
    static void ReadsThatTimeRunsOut()
    {
        PanelMenuSubNavigation::OnAttemptSubNavigationEvent(static_cast<int>(eAllianceHomeState::EVENTS));
        const auto isTold = [] {
            // notifications don't appear by themselves before the end of the lessons
            PanelNotification::ShowPendingNotifications();
            const auto* notice = Scenes::FindComponent<PanelNotification>();
            return notice && UiPlayer::TextOf(*notice, "labelMessage").starts_with("Battle in 2m");
        };
        // Leaves 150 seconds, which is 2 minutes and 30 seconds. The text can go on beginning with
        // "2m" for about half a minute, which gives the notification time to appear. More than 150
        // seconds must be left before.
        Later(War().TimeRemaining(*War().CurrentEventData()) - 150);
        EXPECT_TRUE(Happens(isTold));
        UiPlayer::RunSeconds(0.5f);
        UiPlayer::Picture("war_time");
        UiPlayer::Click(Part<PanelNotification>(), "buttonOpen");
        EXPECT_EQ(Part<PanelMenuAllianceHome>().State(), eAllianceHomeState::WAR) << "there she can do something";
        UiPlayer::RunSeconds(1.0f);
    }
    /// The screen shows how long the next war is away, until it begins.
    static void WaitsForTheNextWar()
    {
        // The result and the rival of the last war should stay on the screen while the alliance
        // waits, and also when the next war has begun but nobody has enlisted. Hence the check is
        // used twice.
        const auto showsLast = [] {
            return TextOn("labelScores") == "0 : 0" && TextOn("labelOppClanName") == "[For] Forest";
        };
        EXPECT_TRUE(Happens([] { return Status() == "The next war is coming."; }));
        EXPECT_TRUE(Happens(showsLast));
        UiPlayer::Picture("war_7_next");
        const std::shared_ptr<EventData> next = AllianceWarManager::GetWars().front();
        const int64_t left = War().TimeRemaining(*next) + 1;
        EXPECT_GT(left, 60);
        // A copy, so that trying out the update doesn't change the league that the game itself
        // uses.
        QV_League league = *next->league;
        EXPECT_TRUE(league.Update(GameManager::TimeInSeconds() + left)) << "it begins when no time is left";
        Later(left);
        EXPECT_TRUE(Happens([] { return Status() == "Your alliance hasn't enlisted yet."; }));
        EXPECT_EQ(TextOn("labelRating"), "Last war: A draw");
        EXPECT_TRUE(showsLast());
        ASSERT_TRUE(Happens([] { return War().CanParticipate(); }));
        UiPlayer::RunSeconds(1.0f); // waits until the button to enlist has slid into the screen
        UiPlayer::Picture("war_8_enlisting");
        UiPlayer::Click(Part<PanelMenuAllianceWarEventObject>(), "buttonEnlist");
        EXPECT_TRUE(Happens([] { return Status() == "Your alliance is in. A rival comes next."; }));
        // Once the alliance is in the new war, the score of the last one must be gone.
        EXPECT_FALSE(Part<PanelMenuAllianceWarEventObject>().labelScores->Object().IsActive());
    }
    static std::string TextOn(const char* label)
    {
        return UiPlayer::TextOf(Part<PanelMenuAllianceWarEventObject>(), label);
    }
    static std::string Status() { return TextOn("labelStatus"); }
    void Begin() override
    {
        // Run sets this variable before it starts the game. Without it the clock isn't ahead.
        turnedBy = Text::ToInt64(std::getenv(turnedVariable)).value_or(0);
        // Has to come before the base class begins, so that the game starts with the servers' time
        // and not with the real one.
        TurnClock();
        AccountRun::Begin();
    }
};

/// The packaged wars, changed to begin with the test.
Json Wars()
{
    Json leagues = Json::Parse(Resources::ReadFile("services/leagues.json").value_or("")).ValueOr(Json::List());
    Json wars = Json::List();
    for (Json league : leagues.AllItems()) {
        // A start five seconds ago means that the first war is already open for enlisting when the
        // first game asks for it.
        league.Set("first", DateTime::UtcNow().UnixSeconds() - 5);
        wars.Add(league);
    }
    return wars;
}

}

TEST_F(WarScreensRun, DISABLED_BethEnlists) { Enlist("Beth", "Forest"); }
TEST_F(WarScreensRun, DISABLED_AnnEnlists) { Enlist("Ann", "Harbour"); }

/// In an alliance without a leader, any member may enlist it.
TEST_F(WarScreensRun, DISABLED_JoinsAndEnlists)
{
    ASSERT_TRUE(SignUp("Carl"));
    ASSERT_NO_FATAL_FAILURE(PassTitle());
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 20;
    // This alliance comes from LetMembersOfAMadeUpAllianceEnlistIt, which puts it on the servers
    // before it starts this step.
    AskToJoin("Made up");
    ASSERT_TRUE(Happens([] { return AllianceManager::MyClan() && War().WarStatus() == ENLISTING; }));
    StoryRoad::Rest();
    OpenWars();
    UiPlayer::Click(Part<PanelMenuAllianceWarEventObject>(), "buttonEnlist");
    EXPECT_TRUE(Happens([] { return War().IsEnlisted(); }));
}

// One game follows a whole war here, from enlisting to the war after it. Beth's alliance, enlisted
// in another process, is the rival. Neither side fights, which is why the result is a draw.
TEST_F(WarScreensRun, DISABLED_Watches)
{
    Lead("Ann", "Harbour");
    OpenWars();
    UiPlayer::Picture("war_1_enlisting");
    // the player's role may change while the screen is open
    for (const ClanRole role : {ClanRole::member, ClanRole::owner}) {
        // The role is set by hand and the event raised as if the clan had been loaded anew. Owner
        // must come last, because the button to enlist is pressed right after the loop.
        QV_AsyncMultiplayer::Instance()->player->clanRole = role;
        AllianceManager::OnClanRefreshed(AllianceManager::MyClan());
        EXPECT_EQ(UiPlayer::IsShown(Part<PanelMenuAllianceWarEventObject>(), "buttonEnlist"), role == ClanRole::owner);
    }
    StoryRoad::Rest();
    UiPlayer::Click(Part<PanelMenuAllianceWarEventObject>(), "buttonEnlist");
    ASSERT_TRUE(Happens([] { return War().IsEnlisted(); }));
    // The press below would hit the cover if the game were still waiting for the servers.
    ASSERT_TRUE(Happens([] { return !UIManager::GetInstance()->_pnlConnect->Object().IsActive(); }));
    UiPlayer::Click(Part<PanelMenuAllianceWarEventObject>(), "buttonDelist");
    WaitForServers();
    EXPECT_TRUE(War().IsEnlisted()) << "that was the second of two quick presses";
    UiPlayer::Picture("war_2_enlisted");
    TurnTo(MATCHMAKING);
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("war_3_matchmaking");
    TurnTo(DEFENSE);
    ASSERT_TRUE(Happens([] { return War().Rival() != nullptr; }));
    UiPlayer::RunSeconds(0.5f);
    EXPECT_EQ(UiPlayer::TextOf(Part<PanelMenuAllianceWarEventObject>(), "labelOppClanName"), "[For] Forest");
    EXPECT_EQ(Part<PanelMenuAllianceWarEventObject>().textureOppClan->GetTexture(),
              AlliancePictures::Crest(AlliancePictures::CrestName(crest)));
    // The rival is known before its members are, so this needs a wait of its own.
    EXPECT_TRUE(Happens([] { return War().Rival()->ClanRef->GetMember("Beth") != nullptr; }));
    UiPlayer::Picture("war_4_defence");
    ReadsThatTimeRunsOut();
    TurnTo(BATTLE);
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("war_5_battle");
    TurnTo(RESULT);
    ASSERT_TRUE(Happens([] { return War().ResultInfo() != nullptr; }));
    UiPlayer::RunSeconds(0.5f);
    EXPECT_EQ(Status(), "A draw");
    UiPlayer::Picture("war_6_result");
    TurnTo(END);
    WaitsForTheNextWar();
}

TEST_F(WarScreensRun, DISABLED_Misses)
{
    Lead("Ann", "Harbour");
    // The alliance is founded in time but never enlists, so it enters the next phase without a
    // war.
    TurnTo(MATCHMAKING);
    OpenWars();
    EXPECT_EQ(Status(), "Too late for this war. The next one is coming.");
    const std::string next = UiPlayer::TextOf(Part<PanelMenuAllianceWarEventObject>(), "labelTimer");
    EXPECT_TRUE(next.starts_with("Enlisting opens in 2")) << next << ": minutes";
    UiPlayer::Picture("war_missed");
}

// Runs as Beth, whose account is still on her device from BethEnlists, so there is no sign-up.
TEST_F(WarScreensRun, DISABLED_Defends)
{
    OpenWars();
    ASSERT_TRUE(Happens([] { return War().Rival() != nullptr; }));
    UiPlayer::RunSeconds(0.5f);
    LookFirst();
    Enter("war_defence");
    EXPECT_EQ(PlayerData::Current().m_teamSystem->m_allianceWarDefenseTeam.GetNonEmptySlotCount(),
              std::ssize(PlayerData::Current().m_ownedCharacters))
        << "men and women should defend, whichever wrestlers stood there before";
    // Must come before UsualRefresh, which gives the friends every node but this one. Together
    // they fill the map, as the subtitle below confirms.
    Defend({1});
    // 0.016 seconds is about the length of one frame at 60 frames per second.
    EXPECT_LT(UsualRefresh(), 0.016);
    EXPECT_EQ(UiPlayer::TextOf(*PanelMenuNodeSelect::Get(), "labelSubtitle"), Texts::Get("k_WAR_EDIT_FULL"));
    DefendTooLong(1, 0);
}

TEST_F(WarScreensRun, DISABLED_WinsAtTheLastMoment)
{
    OpenWars();
    ASSERT_TRUE(Happens([] { return War().Rival() != nullptr; }));
    UiPlayer::RunSeconds(0.5f);
    Enter("war_end");
    // Defends has left Beth's wrestler on node 0, so there is a fight to win here.
    Tap(0);
    WaitForServers();
    StoryRoad::GoIntoRing(*PanelMenuSquadSelect::Get());
    StoryRoad::EndFight(true);
    // The order matters: the fight is already won when the battle ends, but the player hasn't left
    // the ring yet.
    EndBattle();
    StoryRoad::LeaveRing(UIManager::MenuState::ALLIANCE);
    StoryRoad::Rest(3.0f);
    UIManager::BackEvent(UIManager::MenuState::ALLIANCE)();
    EXPECT_TRUE(Happens([] { return PanelMenuNodeSelect::Get()->GetNodeTransitionActive(); })) << "what it has brought";
    EXPECT_TRUE(Happens([] { return Part<PanelMenuAllianceWars>().State() == eMapStep::OVERVIEW; }));
}

/// The rival has no defenders, so nodes are won without a fight.
TEST_F(WarScreensRun, DISABLED_WalksThrough)
{
    OpenWars();
    ASSERT_TRUE(Happens([] { return War().Rival() != nullptr; }));
    UiPlayer::RunSeconds(0.5f);
    Enter("war_nobody");
    for (const int node : {0, 3}) {
        Tap(node);
        WaitForServers();
        EXPECT_TRUE(Happens([&] { return War().MapData()->IsCaptured(node); })) << node;
        // A captured node is first told to the player. Until that list is empty, a press on the
        // next node would lead nowhere.
        ASSERT_TRUE(Happens([] { return War().MapData()->untold.empty(); })) << "she can't go on before";
        StoryRoad::Rest(2.0f);
    }
    UiPlayer::Picture("war_nobody_there");
    PanelMenuAllianceWars::OnWarsBackEvent();
    // Two nodes without defenders bring 100 points each.
    EXPECT_TRUE(Happens([] { return TextOn("labelScores") == "200 : 0"; })) << TextOn("labelScores");
}

TEST_F(WarScreensRun, DISABLED_Attacks)
{
    OpenWars();
    ASSERT_TRUE(Happens([] { return War().Rival() != nullptr; }));
    UiPlayer::RunSeconds(0.5f);
    Enter("war_attack");
    FindsNoDefenders();
    constexpr int first = 0, nextToLast = 9, last = 11;
    // Eight of the twelve nodes are taken now, which leaves 0, 1, 9 and 11.
    FriendsTake({2, 3, 4, 5, 6, 7, 8, 10});
    Tap(last);
    WaitForServers();
    EXPECT_TRUE(War().HasFightLock(last));
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    StoryRoad::Rest(1.5f);
    EXPECT_FALSE(War().HasFightLock(last))
        << "a player who looks elsewhere should leave the place to the other members";
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::ALLIANCE);
    WaitForServers();
    HealsFirst(last);
    // Puts a reward from another mode in the queue. It must not disturb the player on the map, and
    // its popup is expected only after she has left the map.
    RewardAnalyser::CacheRewards(eGameMode::QUEST, "Three wins", "", {{eItemCategory::CHAR_LEVELUP_MATERIAL, 0, 1, 5}});
    StoryRoad::FightFrom(*PanelMenuSquadSelect::Get(), true, UIManager::MenuState::ALLIANCE);
    StoryRoad::Rest(3.0f);
    UiPlayer::Picture("war_won");
    UIManager::BackEvent(UIManager::MenuState::ALLIANCE)();
    ASSERT_TRUE(Happens([] { return PanelMenuNodeSelect::Get()->GetNodeTransitionActive(); }));
    // The friends take node 9 while the map still shows the player's own win, so this news arrives
    // in the middle of the transition.
    FriendsTake({nextToLast});
    ASSERT_TRUE(Comes<PanelPopupItemReward>());
    EXPECT_EQ(UiPlayer::TextOf(*Shown<PanelPopupItemReward>(), "labelTitle"), Texts::Get("k_WAR_CROSSED"));
    StoryRoad::Rest(3.0f);
    UiPlayer::Picture("war_crossed");
    Shown<PanelPopupItemReward>()->ClosePopup(true);
    StoryRoad::Rest(5.0f);
    // The eight nodes from before, the player's node 11 and node 9 make ten, although the last
    // scores named only node 9.
    EXPECT_EQ(War().MapData()->NodesCompleted(), 10) << "what friends took before stays theirs";
    UiPlayer::Picture("war_won_map");
    EXPECT_FALSE(PopupManager::GetInstance()->GetPopupActive()) << "time is short, and that can wait";
    const auto shown = [](int node) { return PanelMenuNodeSelect::Get()->GetNodeObject(node)->Status(); };
    EXPECT_EQ(shown(first), eStatus::UNLOCKED)
        << "the player's way has ended, but not the war, so the place should be open";
    EXPECT_TRUE(shown(nextToLast) == eStatus::COMPLETED || shown(nextToLast) == eStatus::INACTIVE)
        << "the place was taken while the player looked at the winnings";
    // With node 0 taken too, only node 1 is left, and the subtitle must say so.
    FriendsTake({first});
    EXPECT_EQ(UiPlayer::TextOf(*PanelMenuNodeSelect::Get(), "labelSubtitle"), Texts::Get("k_WAR_MAP_LAST"));
    StoryRoad::Rest();
    UiPlayer::Picture("war_last_place");
    Popups::Open<PanelPopupAllianceWarRewards>(War().CurrentEventData(), eAllianceWarTier::TIER_1);
    ASSERT_TRUE(Comes<PanelPopupAllianceWarRewards>());
    StoryRoad::Rest();
    UiPlayer::Picture("war_prizes");
    const SceneObject& popup = Shown<PanelPopupAllianceWarRewards>()->Object();
    const auto prizes = popup.GetAllInChildren<PanelPopupEventRewardsObject>();
    ASSERT_EQ(prizes.size(), 5u);
    EXPECT_EQ(UiPlayer::TextOf(*prizes.back(), "labelRank"), Texts::Get("k_WAR_WHOLE_MAP"));
    Shown<PanelPopupAllianceWarRewards>()->ClosePopup(true);
    StoryRoad::Rest();
    PanelMenuAllianceWars::OnWarsBackEvent();
    // This is the reward that was put in the queue before the fight.
    ASSERT_TRUE(Comes<PanelPopupItemReward>());
    Shown<PanelPopupItemReward>()->ClosePopup(true);
    EXPECT_TRUE(Happens([] { return TextOn("labelScores") == "150 : 0"; }));
    EXPECT_EQ(Status(), "You're ahead. Don't let up!");
    StoryRoad::Rest();
    UiPlayer::Picture("war_ahead");
    // Arabic is written from right to left, so the two numbers change places. English comes last
    // because the steps that follow compare English texts.
    for (const auto& [language, points] : {std::pair("Arabic", "0 : 150"), {"English", "150 : 0"}}) {
        ASSERT_TRUE(Texts::SetLanguage(language));
        AllianceWarManager::OnStandingEvent();
        EXPECT_EQ(TextOn("labelScores"), points) << "each beside its alliance";
    }
    WinTooLate(1);
    ASSERT_TRUE(Happens([] { return War().ResultInfo() != nullptr; }));
    EXPECT_EQ(War().ResultInfo()->result, QV_ResultInfo::Result::Win);
    // Gives the servers and the game another minute after the result before the season is read.
    Later(60);
    OpenWars();
    const auto& season = Part<PanelMenuAllianceWarSeasonObject>();
    EXPECT_TRUE(Happens([&] { return UiPlayer::TextOf(season, "labelRespect") == "150"; }));
    UiPlayer::Picture("war_season");
    EXPECT_TRUE(Happens([] { return PlayerInbox::Current().IsInboxMessagePresent("MSWarSeasonx0_0"); })) << "its prize";
    UiPlayer::Click(season, "buttonRewards");
    EXPECT_TRUE(Comes<PanelPopupEventRewards>());
    UiPlayer::RunSeconds(0.5f);
    UiPlayer::Picture("war_season_prizes");
    // 28 days are 2,419,200 seconds. The prize for the place in the season is expected only after
    // this jump, whereas the one for the points has already arrived.
    constexpr int64_t fourWeeks = 28 * 24 * 3600;
    Later(fourWeeks);
    EXPECT_TRUE(Happens([] { return PlayerInbox::Current().IsInboxMessagePresent("WarSeasonx0AR1"); })) << "its place";
}

namespace {

// Holds the servers and plays a war by starting one game after another. Between two games it moves
// turnedBy, and each new game takes over that value. Beth's alliance enlists before every test, so
// there is a possible rival from the start.
class WarScreens : public testing::Test
{
protected:
    WarScreens()
    {
        // The clock comes first, and the wars must be on the servers before Beth's game starts and
        // looks for one to enlist in.
        TurnClock();
        server.On("/later", [](const StandInRequest& request) {
            // For the query "by=302" the text after the equals sign is "302". A number that can't
            // be read adds nothing.
            turnedBy += Text::ToInt64(request.query.substr(request.query.find('=') + 1)).value_or(0);
            return StandInReply::Json("{}");
        });
        server.SetLeagues(Wars());
        // The result of Run is 0 when the step has passed. EXPECT is used because a constructor
        // can't be left through ASSERT.
        EXPECT_EQ(Run("BethEnlists", beth), 0);
    }
    ~WarScreens() override
    {
        // The clock and the counter belong to the whole process. Left as they are, they would put
        // the next test ahead in time.
        DateTime::SetClock({});
        turnedBy = 0;
    }
    int Run(const char* what, const TemporaryFolder& device)
    {
        // A started process inherits the environment, so the variable must be set before. The
        // value also contains what earlier games have added through /later.
        setenv(turnedVariable, std::to_string(turnedBy).c_str(), 1);
        return GameProcess(std::string("WarScreensRun.DISABLED_") + what, device.Path(), server.Url("")).Wait();
    }
    /// Lets others join Beth's alliance until it is full.
    void JoinBeth()
    {
        // The servers give the alliance its id, so it is read from Beth's profile.
        const std::string clan = Ask(server, "profile/username/Beth")["groups"]["clan"]["id"].Text();
        for (int i = 0; i < friends; ++i) {
            const std::string name = Friend(i);
            // Each account is created and then joins in its own name, which is the last argument
            // of both calls. With Beth the alliance then has 30 members.
            Tell(server, "profile/username/" + name + "/new", {}, name);
            EXPECT_EQ(ErrorOf(Tell(server, "groups/clan/" + clan + "/user/username/" + name + "/join", {}, name)), "");
        }
    }
    /// Brings a war to its battle, in which Beth defends. Ann's game then runs the test called `battle`.
    void GoThroughWar(const char* battle)
    {
        constexpr int64_t minute = 60;
        ASSERT_EQ(Run("AnnEnlists", ann), 0);
        // Eight minutes lead past enlisting and the search for a rival into the defence, where
        // Beth's step expects a rival.
        turnedBy += 8 * minute;
        JoinBeth();
        ASSERT_EQ(Run("Defends", beth), 0);
        // Together with the first eight minutes and the 90 seconds by which Defends turns the
        // clock itself, this reaches the battle.
        turnedBy += 6 * minute;
        EXPECT_EQ(Run(battle, ann), 0);
    }

    // The folders live as long as the test, not just one game. So the account from AnnEnlists is
    // there again when Ann's game starts for the battle.
    const TemporaryFolder ann, beth;
    BackendServer server;
};

}

TEST_F(WarScreens, LetMembersOfAMadeUpAllianceEnlistIt)
{
    // The leader has to exist before the clan that names him as a member.
    server.AddPlayer({.attributes = Json::Members{{"username", "Leader"}}, .isMadeUp = true});
    server.AddClan({.name = "Made up",
                    .membership = "open",
                    .attributes = Json::Members{{"tag", "MAD"}},
                    .scores = Json::Object(),
                    .members = {"Leader"},
                    .isMadeUp = true});
    EXPECT_EQ(Run("JoinsAndEnlists", ann), 0);
}

TEST_F(WarScreens, TellAMemberWhoMissesOneWhenTheNextBegins) { EXPECT_EQ(Run("Misses", ann), 0); }

TEST_F(WarScreens, FollowAWarToItsResult) { EXPECT_EQ(Run("Watches", ann), 0); }

TEST_F(WarScreens, LeadThroughAWarThatIsWon) { GoThroughWar("Attacks"); }

TEST_F(WarScreens, TellWhatAFightHasBroughtThoughTheBattleHasEnded) { GoThroughWar("WinsAtTheLastMoment"); }

TEST_F(WarScreens, PayForWhatNobodyDefends)
{
    constexpr int64_t minute = 60;
    ASSERT_EQ(Run("AnnEnlists", ann), 0);
    // The same 14 minutes as in GoThroughWar, but in one jump. Beth's game doesn't run during the
    // defence, so her alliance has no defenders in the battle.
    turnedBy += 14 * minute;
    EXPECT_EQ(Run("WalksThrough", ann), 0);
}
