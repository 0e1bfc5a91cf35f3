// An event that members of an alliance play in rounds, called sets. Each member has a separate device, and each part of
// a test starts the game anew on one of them.
#include "backend/QV_LeagueGroup.h"
#include "backend/QV_Player.h"
#include "backend/async/ServerClock.h"
#include "backend/clans/ClanWrite.h"
#include "backend/clans/QV_Clan.h"
#include "core/balancing/GameVariables.h"
#include "engine/data/Texts.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/widgets/Label.h"
#include "fight/episodes/BattleGroupEpisodeData.h"
#include "game/RemoteSwitches.h"
#include "game/online/AccountRun.h"
#include "items/kinds/eCurrency.h"
#include "modes/events/EventManager.h"
#include "player/COwnedCharacter.h"
#include "player/inbox/PlayerInbox.h"
#include "player/inventory/PlayerInventory.h"
#include "player/profile/PlayerProfileData.h"
#include "player/rewards/RewardLedger.h"
#include "roster/teams/TeamSystem.h"
#include "screens/alliance/PanelMenuAllianceHome.h"
#include "screens/alliance/PanelMenuAllianceInfo.h"
#include "screens/alliance/players/MemberActions.h"
#include "screens/profile/PanelPopupPlayerProfile.h"
#include "social/alliance/AllianceManager.h"
#include "social/alliance/AllianceMessage.h"
#include "social/events/AllianceEventProgressionData.h"
#include "social/events/CoopEventProgressionData.h"
#include "social/events/NodeHealth.h"
#include "support/ClockAhead.h"
#include "support/UiPlayer.h"
#include "support/servers/ServerCalls.h"
#include "ui/framework/PanelConnecting.h"
#include "ui/framework/PanelNotificationText.h"
#include "ui/framework/popups/PanelPopupYesNo.h"

namespace {

using Joined = eJoinBattleGroup;

// The parts that the tests further down run, one game process at a time on some device. GoogleTest
// skips names that begin with DISABLED_ in a normal run, which is needed here: nearly all parts
// rely on what an earlier part has left on the device and the servers. AllianceEvents::Start()
// puts their names together from strings, so a part that is renamed here must be renamed in the
// Run() and Start() calls too.
class AllianceEventsRun : public AccountRun
{
protected:
    // Waits up to 60 seconds for the alliance to be known. A timeout fails the test but doesn't
    // stop it, so callers that need more than the alliance check that themselves, mostly with
    // Knows().
    static void GoIntoTheForest()
    {
        AskToJoin("Forest");
        EXPECT_TRUE(RunFramesUntil([] { return AllianceManager::MyClan() != nullptr; }, 60.0));
    }
    void Begin() override
    {
        // Both events are connected before AccountRun::Begin(), so that one which is raised while
        // the game starts still sets its flag. LeavesThemAgain and FindsNothing depend on that.
        leaves = QV_AsyncMultiplayer::OnPlayerLeftClanEvent.Connect([this](auto&&...) { hasLeft = true; });
        hears = QV_AsyncMultiplayer::OnGetClanSavedDataSuccessEvent.Connect([this](auto&&...) { isTold = true; });
        AccountRun::Begin();
    }
    void TearDown() override
    {
        UiPlayer::RunSeconds(0.5f); // an answer may cause further requests, such as giving back a lock
        // The next part, often on another device, reads what this one has written to the servers,
        // so the process must not end while a request is still under way. Parts that call
        // std::_Exit() skip this function, and so leave things half done as a crash would.
        EXPECT_TRUE(Happens([] { return !QV_AsyncMultiplayer::IsBusy(); }));
        AccountRun::TearDown();
    }
    // Runs the game's frames until the condition holds, and returns false if that takes more than
    // 60 seconds. It reports nothing itself: the caller decides with EXPECT or ASSERT whether the
    // test can go on.
    template <class Holds> static bool Happens(Holds holds) { return RunFramesUntil(holds, 60.0); }
    /// Returns the player's progress in the alliance's event; null if the player hasn't entered it yet.
    template <class Way> static std::shared_ptr<Way> WayThrough()
    {
        // Without an alliance, the condition is false for every event, and the result is null. An
        // event of the alliance that Way::Of() has no progress for is passed over, so Night() and
        // Wall() can each pick their own kind of event. Ended events must be found here too, since
        // IsPaidAtTheEnd still calls Night() weeks later.
        const auto clan = AllianceManager::MyClan();
        for (const auto& event : EventManager::Current().GetEvents(eGameMode::ALLIANCE_EVENT, QV_LeagueStatus::None))
            if (const auto way = clan && event->clanId == clan->id ? Way::Of(event) : nullptr) return way;
        return nullptr;
    }
    // Searches the events anew with each call, and gives null until the alliance and its event are
    // known. Call Knows() first in a part that uses it. Wall() works alike, but needs its own
    // wait, as in ComesToTheGiant().
    static std::shared_ptr<AllianceEventProgressionData> Night() { return WayThrough<AllianceEventProgressionData>(); }
    static std::shared_ptr<CoopEventProgressionData> Wall() { return WayThrough<CoopEventProgressionData>(); }
    // Turns a call that answers through a callback into one that returns the answer. `ask` gets
    // the callback, and frames run until it has been called. If no answer comes, the test fails
    // and the result is Told{}, which is false for bool. So EXPECT_FALSE(Does(...)) passes only if
    // the game has really answered with false.
    template <class Told = bool, class Ask> static Told Does(Ask ask)
    {
        std::optional<Told> answer;
        ask([&](Told told) { answer = told; });
        EXPECT_TRUE(Happens([&] { return answer.has_value(); }));
        return answer.value_or(Told{});
    }
    static bool Knows()
    {
        // The order matters: Refresh() is called through Night(), which must not be null by then.
        // The result is false both if the event doesn't turn up and if refreshing it fails.
        return Happens([] { return Night() != nullptr; }) && Does([](auto answer) { Night()->Refresh(answer); });
    }
    static void Donates(int cash)
    {
        // The player's own wallet is filled first with the same amount, so that the donation
        // doesn't depend on what a new player owns. The function returns when the alliance's
        // treasury holds at least that amount.
        PlayerWallet& wallet = PlayerData::Current().m_wallet;
        (void)wallet.AttemptCredit(eCurrency::Cash, cash, "test");
        AllianceManager::Instance()->Donate(eCurrency::Cash, cash, {{eCurrency::Cash, cash}});
        EXPECT_TRUE(Happens([cash] { return AllianceWallet::Balance(eCurrency::Cash) >= cash; }));
    }
    static bool Begins(const std::vector<int>& maps)
    {
        // Each entry is the index of a map and adds one group to the set, so {0, 1} gives the
        // groups 0 and 1 that Joins() can name, and {2, 2, 2} gives three groups on the same map.
        // The groups are added on this device first; ActivateNewEventSet() then decides whether
        // the set begins.
        for (const int map : maps) Night()->ActiveEventSet().AddBattleGroup(map, *Night()->GroupEpisode());
        return Does([](auto answer) { Night()->ActivateNewEventSet(answer); });
    }
    static Joined Joins(int group)
    {
        return Does<Joined>([group](auto answer) { Night()->JoinBattleGroup(group, answer); });
    }
    /// Taps a node twice, the second time when the servers have already reserved it for the player. Returns whether the
    /// game has handed over the node only once.
    static bool IsHandedOverOnce(int node)
    {
        // The counter is shared with the callbacks, as an answer may still arrive after this
        // function has returned. Only positive answers are counted: a refused second tap leaves it
        // at 1, while a second handover makes it 2.
        const auto answers = std::make_shared<int>(0);
        const auto tap = [&] { Night()->AcquireLockForFight(node, [answers](bool isThere) { *answers += isThere; }); };
        tap();
        EXPECT_TRUE(Happens([&] { return Night()->HasFightLock(node); }));
        tap();
        // Waits until the group's data show the node as taken, and not just for the first answer,
        // so that a second handover has time to be counted.
        const auto isTold = [&] {
            const BattleGroupNodeData* told = Night()->CurrentBattleGroup()->GetNode(node);
            return *answers > 0 && told && told->IsTaken();
        };
        EXPECT_TRUE(Happens(isTold));
        // Gives the node back, so that the caller can reserve it again from the beginning, as
        // TakesPart does.
        Night()->ReleaseLockAndMoveToNodeSelect();
        return *answers == 1;
    }
    // The key under which the members' shared data keep this node. The player must be in a group,
    // and the event must be the one being played, since both are used without a check.
    static std::string KeyOf(int node)
    {
        const std::string& league = EventManager::EventBeingPlayed(eGameMode::ALLIANCE_EVENT)->league->id;
        return Night()->CurrentBattleGroup()->GetKeyForNode(league, node);
    }
    static bool IsWrittenDown(int node) { return AllianceManager::MyClan()->savedData.contains(KeyOf(node)); }
    /// Whether the data that the members share show the player at this node.
    static bool IsSeenAt(int node)
    {
        return BattleGroupNodeData::LoadNodeData(AllianceManager::MyClan()->savedData[KeyOf(node)]).activeUserName ==
               QV_AsyncMultiplayer::userName;
    }
    // Moves the game's idea of the servers' time on by the length of a fight without waiting for
    // it. Points and reservations depend on that time.
    static void LetFightLast()
    {
        SpendTimeOnFight();
        ServerClock::now += fightLasts;
    }
    /// The player wins at this node, or takes half of the opponent's health.
    static void Fights(int node, bool wins)
    {
        AllianceEventProgressionData& map = *Night();
        // The node must be reserved before it is entered. A failed ASSERT leaves only this
        // function, not the test that has called it.
        ASSERT_TRUE(Does([node](auto answer) { Night()->AcquireLockForFight(node, answer); })) << node;
        ASSERT_TRUE(map.EnterNode(node));
        ASSERT_TRUE(map.PrepareNode(node));
        map.HandleStart();
        const NodeFight& fight = *map.Episode()->GetDifficulty(map.m_currentDifficultyIndex)->GetFight(node, 0);
        // The health that is left must be set before HandleLoss() reports the fight. An opponent
        // with 1000 health, for example, is left with 500.
        if (!wins) map.SetOpponentHealthAfterFight(0, static_cast<float>(fight.Opponents()[0].m_health) / 2);
        // The player's points from all fights until now, counted in two ways: `told` is what the game has told the
        // servers, `won` what the sets have counted.
        double told = 0.0, won = 0.0;
        // Connected before the fight is reported, so that no answer is missed. Both sums cover all
        // sets and not just this fight: `won` adds up the player's points from the whole list of
        // sets, and Loyalty() is compared with that total.
        const Connection telling = QV_AsyncMultiplayer::OnUpdateProfileScoresSuccessEvent.Connect(
            [&](const QV_ProfileScores& scores, auto&&...) { told = scores.Loyalty(); });
        LetFightLast();
        wins ? map.HandleWin() : map.HandleLoss();
        for (const EventSetData& set : map.m_EventSetList) won += set.Scoring.PointsOf(QV_AsyncMultiplayer::userName);
        // The points are optional, and stay empty for a fight that came too late. An empty value
        // is less than 0.0, so this check fails for such a fight as well.
        EXPECT_GT(map.earned, 0.0);
        EXPECT_TRUE(Happens([node] { return !IsSeenAt(node); })) << "the others know it";
        EXPECT_TRUE(Happens([&] { return told >= won; })) << "points told after the event's end earn no place";
    }
    /// Wins fights until the giant blocks the way.
    static void ComesToTheGiant()
    {
        ASSERT_TRUE(Happens([] { return Wall() != nullptr; }));
        ASSERT_TRUE(Does([](auto answer) { Wall()->Refresh(answer); }));
        // The player has already entered the event in an earlier part on the same device, so the
        // first node isn't fought again. PassesTheGiant depends on this, as it runs where
        // WearsTheGiantDown has run.
        if (Wall()->m_currentDifficultyIndex == 0) return;
        ASSERT_TRUE(EventManager::Current().SelectEvent(
            EventManager::Current().GetEvents(eGameMode::ALLIANCE_EVENT, QV_LeagueStatus::Started).front()));
        ASSERT_TRUE(Does([](auto answer) { Wall()->EnterDifficulty(0, answer); }));
        // Node 0 is an ordinary fight. Winning it moves the player on to node 1, where the giant
        // stands.
        Meets(0, true);
        ASSERT_EQ(Wall()->m_currentNodeIndex, giant);
    }
    // Fights at a node of an event with a giant, where no node has to be reserved first. The
    // default map is looked up at each call and must exist. Events with strangers have to pass
    // their own map, since Wall() looks only among the events of alliances.
    static void Meets(int node, bool wins, CoopEventProgressionData& map = *Wall())
    {
        ASSERT_TRUE(map.EnterNode(node));
        ASSERT_TRUE(map.PrepareNode(node));
        map.HandleStart();
        LetFightLast();
        // Halves what is left, and not the full health, so that fights add up: 1000 becomes 500
        // after the first loss and 250 after the second.
        if (!wins) map.SetOpponentHealthAfterFight(0, NodeHealth::RemainingHealth(map, node) / 2);
        wins ? map.HandleWin() : map.HandleLoss();
    }
    static int64_t Gold() { return PlayerData::Current().m_wallet.Balance(eCurrency::Gold); }
    // Whether the inbox holds the message about a share in a beaten giant with something in it. A
    // message with that text but without a reward doesn't count.
    static bool HasShare()
    {
        return std::ranges::any_of(PlayerInbox::Current().GetMessages(), [](const auto& message) {
            return message->m_RefRewardMsg.description == Texts::Get("k_GIANT_SHARE") && !message->m_RewardItem.empty();
        });
    }
    // The first two nodes of the way are 0, an ordinary fight, and 1, the giant; node 2 follows.
    // The prize is in gold, and the tests take it as a lower limit, since a fight may bring gold
    // of its own.
    static constexpr int giant = 1, giantsPrize = 5, nextNode = 2;

    Connection leaves, hears;
    // Whether the player has left an alliance, and whether the members' shared data have arrived.
    bool hasLeft = false, isTold = false;

    // Counts the messages that carry a reward, and ignores all others. The tests use the number to
    // see that a set or a place was paid once: one message too many is as wrong as one too few.
    static size_t Letters()
    {
        size_t letters = 0;
        for (const auto& message : PlayerInbox::Current().GetMessages()) letters += message->m_RewardItem.size() > 0;
        return letters;
    }
};

// The side that directs the games. It owns the servers, their clock and a folder for each player's
// device, and lets one part after another run in a process of its own. What a part saves in its
// folder is there when a later part gets the same folder, which is how a player comes back to the
// game.
class AllianceEvents : public testing::Test
{
protected:
    void SetUp() override
    {
        LetFightsLast(server);
        Hold("LongNight");
        ASSERT_TRUE(server.OpenChat());
    }
    // Makes this event the one that runs, beginning at the test's start. SetUp() holds
    // "LongNight"; a test that needs another event calls this again. A name that isn't in the list
    // of leagues changes nothing.
    void Hold(const char* event)
    {
        const Json leagues = Json::Parse(Resources::ReadFile("services/leagues.json").value_or("")).ValueOr(Json());
        for (Json league : leagues.AllItems()) {
            if (league["id"].Text() != event) continue;
            league.Set("first", start.UnixSeconds());
            Json::Items held{league};
            // The event held before is sent along as cancelled. After Hold("TheWall"), for
            // example, the servers list "TheWall" first and then "LongNight" as cancelled.
            if (!m_held.empty()) held.push_back(Json::Members{{"id", m_held}, {"cancelled", true}});
            server.SetLeagues(held);
            m_held = event;
        }
    }
    // GoTo() sets the clock of this process too, so it must be given back before other tests run.
    void TearDown() override { DateTime::SetClock({}); }
    /// Adds an alliance whose leader isn't one of the test's players.
    void AddForest(const char* membership = "open")
    {
        server.AddPlayer({.attributes = Json::Members{{"username", "Leader"}}, .isMadeUp = true});
        server.AddClan({.name = "Forest",
                        .membership = membership,
                        .attributes = Json::Members{{"tag", "OAK"}},
                        .members = {"Leader"},
                        .isMadeUp = true});
    }
    /// Sets the servers' clock to that minute, which the games follow.
    void GoTo(int minute) { SetClockTo(start + TimeSpan::FromMinutes(minute)); }
    // Starts a part and returns at once, so that several games can run at the same time; the
    // caller must wait for each of them. Run() is the same for a single game, and returns its exit
    // code, which is 0 if the part has passed.
    std::unique_ptr<GameProcess> Start(const char* what, const TemporaryFolder& device) const
    {
        return std::make_unique<GameProcess>(std::string("AllianceEventsRun.DISABLED_") + what, device.Path(),
                                             server.Url(""));
    }
    int Run(const char* what, const TemporaryFolder& device) const { return Start(what, device)->Wait(); }
    /// Ann founds an alliance, and Carl joins. A giant, a very strong opponent, blocks their way: one of them wounds
    /// it, the other beats it.
    void BringDownAGiant(const TemporaryFolder& wounder, const TemporaryFolder& winner)
    {
        // Both devices must belong to Ann and Carl, the two members who join here. A failed ASSERT
        // leaves only this function, so callers wrap it in ASSERT_NO_FATAL_FAILURE.
        Hold("TheWall");
        GoTo(1);
        ASSERT_EQ(Run("FoundsOnly", ann), 0);
        ASSERT_EQ(Run("CarlJoins", carl), 0);
        ASSERT_EQ(Run("WearsTheGiantDown", wounder), 0);
        ASSERT_EQ(Run("BeatsTheGiant", winner), 0);
    }

    // All minutes given to GoTo() count from here. It is read once for each test, before the clock
    // is moved.
    const DateTime start = DateTime::UtcNow();
    BackendServer server;
    TemporaryFolder ann, beth, carl;

private:
    std::string m_held; // id of the running event
};

class AllianceEventSets : public AllianceEvents
{
protected:
    /// Ann founds the alliance, Beth joins it, and the first set begins in the second minute.
    bool BeginTogether()
    {
        GoTo(1);
        if (Run("Founds", ann) != 0 || Run("BethJoins", beth) != 0) return false;
        GoTo(2);
        return Run("BeginsAnother", ann) == 0;
    }
};

}

TEST_F(AllianceEventsRun, DISABLED_Founds)
{
    ASSERT_TRUE(SignUp("Ann"));
    QV_AsyncMultiplayer::Instance()->clans.CreateClan(
        Json::Members{{"name", "Forest"}, {"membership", "open"}, {"tag", "OAK"}}, {});
    ASSERT_TRUE(Knows());
    // Asks for the shared data of an event that nobody has. The answer must be false, and must
    // really come, since Does() also fails if there is none.
    EXPECT_FALSE(Does([](auto answer) { SharedEventData("Ended", [](const auto&) {}).Refresh(answer); }))
        << "an event may end while its members ask for it";
    EXPECT_FALSE(PanelConnecting::IsNeeded());
    // These 1000 are what the prices in CantPay, Begins and the later parts are reckoned with.
    Donates(1000);
}

TEST_F(AllianceEventsRun, DISABLED_BethJoins)
{
    ASSERT_TRUE(SignUp("Beth"));
    GoIntoTheForest();
    ASSERT_TRUE(Knows());
    // Map 0 costs nothing, so a lack of money can't be the reason for the refusal.
    EXPECT_FALSE(Begins({0})) << "she doesn't lead it";
}
TEST_F(AllianceEventsRun, DISABLED_BethBegins)
{
    ASSERT_TRUE(SignUp("Beth"));
    GoIntoTheForest();
    ASSERT_TRUE(Knows());
    const int64_t joined = QV_AsyncMultiplayer::Instance()->player->clanJoinedTimeStamp;
    // The time of joining is kept in whole seconds. The set must begin in a later second than the
    // one in which she joined, so that she counts as a member who was there before it.
    ASSERT_TRUE(Happens([&] { return GameManager::TimeInSeconds() > joined; })) << "or she comes too late herself";
    ASSERT_TRUE(Begins({0}));
    EXPECT_EQ(Joins(0), Joined::Joined);
}
TEST_F(AllianceEventsRun, DISABLED_CarlJoins)
{
    ASSERT_TRUE(SignUp("Carl"));
    GoIntoTheForest();
}
TEST_F(AllianceEventsRun, DISABLED_CarlJoinsLate)
{
    ASSERT_TRUE(SignUp("Carl"));
    GoIntoTheForest();
    ASSERT_TRUE(Knows());
    // Carl's part runs in minute 3, and the set began in minute 2.
    EXPECT_EQ(Joins(0), Joined::TooLate);
}

TEST_F(AllianceEventsRun, DISABLED_CantPay)
{
    ASSERT_TRUE(Knows());
    // Three groups on map 2 cost more than the 1000 in the treasury. Nothing may be left of the
    // attempt: the set hasn't begun, and the treasury is untouched.
    EXPECT_FALSE(Begins({2, 2, 2}));
    EXPECT_FALSE(Night()->ActiveEventSet().HasBegun());
    EXPECT_EQ(AllianceWallet::Balance(eCurrency::Cash), 1000);
}
TEST_F(AllianceEventsRun, DISABLED_Begins)
{
    ASSERT_TRUE(Knows());
    ASSERT_TRUE(Begins({0, 1})); // chooses maps that cost 0 and 500
    EXPECT_TRUE(Night()->ActiveEventSet().IsRunning());
    EXPECT_TRUE(Happens([] { return AllianceWallet::Balance(eCurrency::Cash) == 500; }));
    // Map 0 is free, so the only thing in the way is the set that already runs.
    EXPECT_FALSE(Begins({0})) << "one at a time";
}

TEST_F(AllianceEventsRun, DISABLED_TakesPart)
{
    ASSERT_TRUE(Knows());
    EXPECT_EQ(Joins(0), Joined::Joined);
    // A player belongs to one group in a set, and Ann has just joined group 0.
    EXPECT_EQ(Joins(1), Joined::OtherGroup);
    EXPECT_EQ(Night()->m_currentDifficultyIndex, 0);
    EXPECT_FALSE(Does([](auto answer) { Night()->AcquireLockForFight(2, answer); })) << "no way leads there yet";
    ASSERT_TRUE(IsHandedOverOnce(0));
    // Shortens the time for choosing fighters to one second, so that the reservation runs out
    // while the test waits. The usual value must be back before Fights(), or its own reservation
    // could run out as well.
    int& toChoose = GameVariables::Instance().m_AllianceBGConstants.PrefightLockDurationInSeconds;
    const int usual = std::exchange(toChoose, 1);
    ASSERT_TRUE(Does([](auto answer) { Night()->AcquireLockForFight(0, answer); }));
    EXPECT_TRUE(Happens([] { return !Night()->HasFightLock(0); })) << "she has chosen her fighters for too long";
    toChoose = usual;
    Fights(0, false);
    // If no health is known for the opponent, 1e9 stands in for it and fails the check, so a
    // missing value isn't taken for a wound.
    EXPECT_LT(Night()->GetOpponentHealth(0, 0, 0).value_or(1e9f), 1e6f)
        << "the opponent should be wounded after the fight";
    EXPECT_EQ(Night()->GetNodeStatus({.node = 2}), eStatus::LOCKED);
}
TEST_F(AllianceEventsRun, DISABLED_IsCutOff)
{
    ASSERT_TRUE(Knows());
    EXPECT_TRUE(Night()->CurrentBattleGroup()) << "still";
    // Takes the first node that the player can fight at. The limit of 100 ends the search if none
    // is open, and the next line then fails the test.
    int node = 0;
    while (node < 100 && !Night()->GetNodePlayable(node)) ++node;
    ASSERT_TRUE(Night()->GetNodePlayable(node));
    ASSERT_TRUE(Does([node](auto answer) { Night()->AcquireLockForFight(node, answer); }));
    // Ends the process without destructors or TearDown(), so nothing gives the node back, and it
    // stays reserved on the servers. Exit code 0 lets the calling test go on.
    std::_Exit(0);
}
/// Ann's game has sent a message in English. The reader must see it in their own language.
static void ReadOfItInGerman()
{
    ASSERT_TRUE(Texts::SetLanguage("German"));
    // Gives an empty text until the news of the set's beginning has arrived, so that the wait
    // below can go on asking.
    const auto told = [] {
        const auto news = AllianceManager::MyClan()->activities.GetActivities(ActivityType::CLAN_EVENT_START);
        return news.empty() ? "" : AllianceMessage::TextOf(*news.front());
    };
    EXPECT_TRUE(RunFramesUntil([&] { return !told().empty(); }, 60.0));
    // The first set has the number 0, but readers see it as round 1. The 500 are the price of maps
    // 0 and 1 together, and the 60 minutes are how long a set lasts.
    EXPECT_TRUE(told().starts_with("Runde 1 von „Die lange Nacht“")) << told();
    EXPECT_TRUE(told().ends_with(" 500 Cash.")) << "what it has cost: " << told();
    EXPECT_TRUE(Text::Contains(told(), " 60 Minuten ")) << told();
    ASSERT_TRUE(Texts::SetLanguage("English"));
}
// Runs right after Ann's game was cut off at node 0. Beth must see Ann there, along with the
// points from Ann's lost fight, and must not get the node as long as it is reserved.
TEST_F(AllianceEventsRun, DISABLED_HelpsAnn)
{
    ASSERT_TRUE(Knows());
    ReadOfItInGerman();
    ASSERT_EQ(Joins(0), Joined::Joined);
    const BattleGroupNodeData* node = Night()->CurrentBattleGroup()->GetNode(0);
    ASSERT_TRUE(node);
    EXPECT_EQ(node->activeUserName, "Ann");
    EXPECT_TRUE(node->IsTaken());
    EXPECT_GT(node->TotalScore(), 0);
    EXPECT_FALSE(Does([](auto answer) { Night()->AcquireLockForFight(0, answer); })) << "she fights there";
}
TEST_F(AllianceEventsRun, DISABLED_Wins)
{
    ASSERT_TRUE(Knows());
    Fights(0, true);
    EXPECT_EQ(Night()->GetNodeStatus({.node = 0}), eStatus::COMPLETED);
    // Winning node 0 opens the ways to 1 and 2. GoesOn relies on that when Ann fights at node 2.
    EXPECT_EQ(Night()->GetNodeStatus({.node = 1}), eStatus::UNLOCKED);
    EXPECT_EQ(Night()->GetNodeStatus({.node = 2}), eStatus::UNLOCKED) << "for the others";
}
TEST_F(AllianceEventsRun, DISABLED_GoesOn)
{
    ASSERT_TRUE(Knows());
    EXPECT_EQ(Night()->GetNodeStatus({.node = 0}), eStatus::COMPLETED)
        << "the node should be completed, whichever member has won it";
    Fights(2, true);
    // One entry for Ann and one for Beth, who have both fought in this group.
    EXPECT_EQ(Night()->CurrentBattleGroup()->userStatsData.size(), 2u);
}

/// Ann's and Beth's games close the set at the same moment. Each player must be paid once.
TEST_F(AllianceEventsRun, DISABLED_IsPaid)
{
    ASSERT_TRUE(Knows());
    const auto isDone = [] {
        const EventSetData& next = Night()->ActiveEventSet();
        // Whether the next set is known, and the player has one message for each earlier set.
        return next.id > 0 && !next.HasBegun() && Letters() == static_cast<size_t>(next.id);
    };
    EXPECT_TRUE(Happens(isDone)) << Letters();
    EXPECT_FALSE(Night()->CurrentBattleGroup());
}

/// Begins the next set, which costs 500.
TEST_F(AllianceEventsRun, DISABLED_BeginsAnother)
{
    ASSERT_TRUE(Knows());
    const int64_t before = AllianceWallet::Balance(eCurrency::Cash);
    Donates(500);
    ASSERT_TRUE(Begins({0, 1}));
    // The donation and the price cancel each other out: 1000 + 500 - 500 = 1000. So the treasury
    // can pay for any number of further sets.
    EXPECT_TRUE(Happens([before] { return AllianceWallet::Balance(eCurrency::Cash) == before; }));
}
TEST_F(AllianceEventsRun, DISABLED_WinsOne)
{
    ASSERT_TRUE(Knows());
    ASSERT_EQ(Joins(0), Joined::Joined);
    // Counts instead of just searching, so that a player who is listed twice at the first node is
    // noticed too.
    const auto isAtTheBeginning = [] {
        return std::ranges::count(Night()->GetUsersAtNode(0), QV_AsyncMultiplayer::userName) == 1;
    };
    EXPECT_TRUE(isAtTheBeginning()) << "the player should begin at the first node, wherever the last set ended";
    // The game's own requests must be finished before it refreshes, so that the shared data
    // already contain her joining. They must be finished again afterwards, before the position is
    // checked a second time.
    EXPECT_TRUE(Happens([] { return !QV_AsyncMultiplayer::IsBusy(); }));
    ASSERT_TRUE(Does([](auto answer) { Night()->Refresh(answer); }));
    EXPECT_TRUE(Happens([] { return !QV_AsyncMultiplayer::IsBusy(); }));
    EXPECT_TRUE(isAtTheBeginning()) << "whatever the others' games have told";
    // Fights once, at the first open node of the first three. When three members do this in turn,
    // the first wins node 0, which opens 1 and 2 for the others.
    for (int node = 0; node < 3; ++node)
        if (Night()->GetNodePlayable(node)) return Fights(node, true);
}

static void TakeName(const std::string& name)
{
    ASSERT_TRUE(AsyncGameManager::UpdateUserName(name));
    // The new name counts only when the game shows it itself, which may take until the servers
    // have answered.
    ASSERT_TRUE(RunFramesUntil([&] { return AsyncGameManager::GetUserName() == name; }, 60.0));
}
TEST_F(AllianceEventsRun, DISABLED_TakesAnotherName)
{
    ASSERT_TRUE(Knows());
    TakeName("Willow");
    ASSERT_TRUE(Does([](auto answer) { Night()->Refresh(answer); }));
    ASSERT_TRUE(Night()->CurrentBattleGroup()) << "she still plays in her group";
    // Ann has already won a fight in this group under her old name. The loss under the new one
    // must go to the same entry, so there is still one player in the statistics, and one at the
    // node.
    Fights(nextNode, false);
    EXPECT_EQ(Night()->CurrentBattleGroup()->userStatsData.size(), 1u) << "and is nobody else there";
    EXPECT_EQ(Night()->GetUsersAtNode(nextNode).size(), 1u);
}
TEST_F(AllianceEventsRun, DISABLED_SeesWhoIsWhere)
{
    ASSERT_TRUE(Knows());
    ASSERT_EQ(Joins(0), Joined::Joined);
    ASSERT_TRUE(Does([](auto answer) { Night()->Refresh(answer); }));
    EXPECT_TRUE(Happens([] { return Night()->GetUsersAtNode(nextNode).size() == 1; }));
    // Beth has just joined, so she stands at the first node. Ann, who now has another name, must
    // be at `nextNode` and nowhere else.
    EXPECT_EQ(Night()->GetUsersAtNode(0), std::vector<std::string>{"Beth"});
}

/// Beth joins a set, but her game never gets the answer. Her team still consists of the last set's fighters, who are
/// all beaten. She must be able to fight all the same.
TEST_F(AllianceEventsRun, DISABLED_NeverHearsOfJoining)
{
    ASSERT_TRUE(Knows());
    Team& team = *PlayerData::Current().m_teamSystem->GetTeam(eGameMode::ALLIANCE_EVENT);
    // Makes the team look as it does after a set: its fighter has no health left, and the player
    // can't change the team. Only a game that learns of its new group from the shared data can
    // undo this, as the answer to joining gets lost.
    team.SetCharacterForSlot(PlayerData::Current().GetTopCharacters(1)[0]->m_character, 0);
    team.SetHealthForSlot(0.0f, 0);
    team.m_bTeamEditOptionEnabled = false;
    EXPECT_EQ(Joins(0), Joined::Failed);
    ASSERT_TRUE(Knows());
    ASSERT_TRUE(Night()->CurrentBattleGroup()) << "the others know it";
    EXPECT_TRUE(team.m_bTeamEditOptionEnabled) << "she chooses them anew";
    EXPECT_FALSE(team.AllCharactersInjured());
    // Asking again to join the same group must succeed, though the servers already have her in it.
    EXPECT_EQ(Joins(0), Joined::Joined);
    const auto event = EventManager::Current().GetEvents(eGameMode::ALLIANCE_EVENT, QV_LeagueStatus::Started).front();
    EXPECT_TRUE(event->bIsSelected) << "else her alliance's place pays her nothing";
}
TEST_F(AllianceEventSets, BeginWithNewFightersWhateverGetsLost)
{
    ASSERT_TRUE(BeginTogether());
    std::atomic<int> told = 0;
    // Each request reaches the servers before its answer is replaced, so Beth's joining is saved
    // although her game sees it fail. Only requests with "_Beth" in them are counted: the first
    // three get status 503, which uses up the game's tries, and later ones get the true answer.
    const StandInBetween between(server, [&](const StandInRequest& request, const StandInServer::Handler& answer) {
        constexpr int tries = 3; // number of requests after which the game gives up
        const StandInReply reply = answer(request);
        return Text::Contains(request.body, "_Beth") && told++ < tries ? StandInReply{.status = 503} : reply;
    });
    EXPECT_EQ(Run("NeverHearsOfJoining", beth), 0);
}

/// The event has ended, and no other follows. The player must still be paid.
TEST_F(AllianceEventsRun, DISABLED_IsPaidAtTheEnd)
{
    ASSERT_TRUE(Knows());
    // One message is for the set and one for the alliance's place in the event.
    EXPECT_TRUE(Happens([] { return Letters() == 2; }));
    const auto reads = [](const char* text) {
        return std::ranges::any_of(PlayerInbox::Current().GetMessages(), [text](const auto& message) {
            return Text::Contains(message->m_RefRewardMsg.description, text);
        });
    };
    EXPECT_TRUE(reads("took 6%"));
    EXPECT_TRUE(reads("took place 1")) << "her alliance is as good as any, though it is new";
    // No further set may be added once the event is over. The one that was played stays in the
    // list and counts as expired.
    EXPECT_EQ(Night()->m_EventSetList.size(), 1u);
    EXPECT_EQ(Night()->ActiveEventSet().m_Status, eEventSetStatus::EXPIRED);
}
TEST_F(AllianceEventSets, PayTheLastMemberUnderANewName)
{
    // The event lasts 24 hours, so this is half an hour before its end, and the set is the last
    // one that anybody plays in it.
    GoTo(23 * 60 + 30);
    ASSERT_EQ(Run("Founds", ann), 0);
    ASSERT_EQ(Run("BethJoins", beth), 0);
    ASSERT_EQ(Run("BeginsAnother", ann), 0);
    GoTo(23 * 60 + 31);
    ASSERT_EQ(Run("WinsOne", ann), 0);
    ASSERT_EQ(Run("TakesAnotherName", ann), 0);
    EXPECT_EQ(Run("SeesWhoIsWhere", beth), 0);
    GoTo(20 * 24 * 60); // Ann's reward waits for weeks
    EXPECT_EQ(Run("IsPaidAtTheEnd", ann), 0);
}

TEST_F(AllianceEventsRun, DISABLED_WinsAWholeMap)
{
    ASSERT_TRUE(Knows());
    ASSERT_EQ(Joins(0), Joined::Joined);
    // The order of the nodes in the map matters: each must be open when its turn comes, and is
    // opened by the fights won before it.
    for (const NodeProgressionData& node : Night()->CurrentMap()->m_nodes) Fights(node.m_id, true);
    EXPECT_EQ(Night()->CurrentBattleGroup()->Status, eBattleGroupStatus::COMPLETED);
}
static int64_t RoundsInProfile() { return PlayerProfileData::Mine().AllianceBGEventsComplete; }
TEST_F(AllianceEventsRun, DISABLED_IsPaidForAWholeMap)
{
    ASSERT_TRUE(Knows());
    EXPECT_TRUE(Happens([] { return Letters() == 3; })) << Letters();
    std::set<std::string> names;
    // Collects the names of the rewards in a set, where equal names fall together. Three entries
    // therefore mean that no two of the three messages look alike.
    for (const auto& message : PlayerInbox::Current().GetMessages())
        if (!message->m_RewardItem.empty()) names.insert(message->m_RefRewardMsg.rewardName);
    EXPECT_EQ(names.size(), 3u) << "nobody needs to open them to tell them apart";
    EXPECT_EQ(RoundsInProfile(), 1);
    // Reads what the servers hold about the player into a fresh profile. The player's own profile
    // would show the right number even if it had never been sent.
    const auto isPublic = [] {
        PlayerProfileData told;
        told.Load(QV_AsyncMultiplayer::Instance()->player->extras);
        return told.AllianceBGEventsComplete == 1;
    };
    EXPECT_TRUE(Happens(isPublic));
}
// Runs in a new process, so it shows that the number was saved on the device, and that the set
// isn't counted again at the next start.
TEST_F(AllianceEventsRun, DISABLED_StillHasItInTheProfile) { EXPECT_EQ(RoundsInProfile(), 1); }
TEST_F(AllianceEventSets, TellWhatAWholeMapHasBrought)
{
    GoTo(1);
    ASSERT_EQ(Run("Founds", ann), 0);
    GoTo(2);
    ASSERT_EQ(Run("BeginsAnother", ann), 0);
    ASSERT_EQ(Run("WinsAWholeMap", ann), 0);
    // The set began in minute 2 and lasts 60 minutes, so it was over in minute 62.
    GoTo(64);
    EXPECT_EQ(Run("IsPaidForAWholeMap", ann), 0);
    EXPECT_EQ(Run("StillHasItInTheProfile", ann), 0);
}

/// The games of all members run when a set's time is up. Each set must pay once.
TEST_F(AllianceEventSets, PayEachSetOnce)
{
    constexpr int lasts = 60;
    GoTo(1);
    ASSERT_EQ(Run("Founds", ann), 0);
    ASSERT_EQ(Run("BethJoins", beth), 0);
    ASSERT_EQ(Run("CarlJoins", carl), 0);
    for (int set = 0; set < 3; ++set) {
        // Each round takes 65 minutes. The sets begin in minutes 2, 67 and 132, the members fight
        // a minute later, and the games that collect the rewards start in minutes 64, 129 and 194,
        // each two minutes after the set's end.
        GoTo(2 + set * (lasts + 5));
        ASSERT_EQ(Run("BeginsAnother", ann), 0);
        GoTo(3 + set * (lasts + 5));
        for (const TemporaryFolder* device : {&ann, &beth, &carl}) ASSERT_EQ(Run("WinsOne", *device), 0);
        GoTo(4 + lasts + set * (lasts + 5));
        std::vector<std::unique_ptr<GameProcess>> games;
        // All three games are started before the first is waited for, so that they try to close
        // the same set at the same time. Waiting within this loop would let them run one after
        // another.
        for (const TemporaryFolder* device : {&ann, &beth, &carl}) games.push_back(Start("IsPaid", *device));
        for (const auto& game : games) EXPECT_EQ(game->Wait(), 0) << set;
    }
    EXPECT_EQ(Run("IsPaid", ann), 0) << "and not again";
    EXPECT_EQ(Run("IsPaidForNoneThatAnOlderGameHasPaid", ann), 0);
}

/// An older game has stored which sets were paid, by their numbers in its list. They must not be paid again.
TEST_F(AllianceEventsRun, DISABLED_IsPaidForNoneThatAnOlderGameHasPaid)
{
    ASSERT_TRUE(Knows());
    // The inbox is emptied first, so that any message found at the end must come from a second
    // payment.
    for (const auto& letter : PlayerInbox::Current().GetMessages()) PlayerInbox::Current().Delete(*letter);
    const auto event = EventManager::Current().GetEvents(eGameMode::ALLIANCE_EVENT, QV_LeagueStatus::Started).front();
    std::string paid; // the older game's list of paid sets, at the beginning of the saved text
    for (const EventSetData& set : Night()->m_EventSetList)
        if (set.HasBegun()) paid += Text::Format("{0}:{1},", AllianceManager::MyClan()->id, set.id);
    // Three steps bring back the state that an older game has left. The list of paid sets goes in
    // front of the saved progress, the loaded progress is dropped so that the next refresh reads
    // that text again, and the ledger forgets what it has paid. After that, only the old list can
    // prevent a payment.
    event->savedProgression = paid + Night()->Pack();
    event->m_PvEMode = nullptr;
    RewardLedger::Current().Forget(event->KeyOf(""));
    ASSERT_TRUE(Knows());
    EXPECT_EQ(Letters(), 0u);
}
/// While the player is in a set, the servers are restored from an earlier copy, and somebody begins another set in its
/// place. The player must see the new one.
TEST_F(AllianceEventsRun, DISABLED_SeesTheOneThatRuns)
{
    ASSERT_TRUE(Knows());
    const std::string key = "LongNightx0:";
    const int64_t start = Night()->ActiveEventSet().m_StartTimeStamp;
    std::string text;
    const auto forget = [&](const ClanWrite::Texts& saved) {
        // Keeps a copy of the set that begins one second later, for example at 1001 instead of
        // 1000, and then empties the saved text. The later time is the only thing that tells the
        // two sets apart.
        text = Text::Replace(saved.at(key), std::to_string(start), std::to_string(start + 1));
        return ClanWrite::Texts{{key, ""}};
    };
    ASSERT_TRUE(Does([&](auto answer) { ClanWrite::Run(key, {key}, forget, answer); }));
    // Runs only after the emptied text has been saved, so the game may see the set vanish before
    // another one stands in its place.
    ClanWrite::Run(key, {key}, [&](const auto&) { return ClanWrite::Texts{{key, text}}; }, {});
    EXPECT_TRUE(Happens([&] { return Night()->ActiveEventSet().m_StartTimeStamp == start + 1; }));
}
TEST_F(AllianceEventsRun, DISABLED_IsPaidForBoth)
{
    EXPECT_TRUE(Happens([] { return Letters() == 2; })) << Letters();
}
/// The servers are restored from a copy that was made before a set, and the set is played again. It must be paid then.
TEST_F(AllianceEventSets, PayASetThatTheServersHaveForgottenAndPlayedAnew)
{
    GoTo(1);
    ASSERT_EQ(Run("Founds", ann), 0);
    const std::string annsDevice = LastDeviceAt(server);
    const std::string clan = Ask(server, "profile/username/Ann", annsDevice)["groups"]["clan"]["id"].Text();
    const std::string kept = "storage/groups/clan/" + clan + "/latestVersion";
    for (const int begin : {2, 70}) {
        GoTo(begin);
        ASSERT_EQ(Run("BeginsAnother", ann), 0);
        EXPECT_EQ(Run("SeesTheOneThatRuns", ann), 0);
        ASSERT_EQ(Run("WinsOne", ann), 0);
        GoTo(begin + 62);
        // After the servers have forgotten everything, the second set is numbered 0 again. IsPaid
        // would expect one message then, but there must be two, one for each time the set was
        // played. So the second round uses another check.
        EXPECT_EQ(Run(begin == 2 ? "IsPaid" : "IsPaidForBoth", ann), 0);
        Json forgotten = Json::List();
        const Json texts = Ask(server, kept, annsDevice)["states"];
        // Each text that the servers keep for the alliance is sent back with a minus before its
        // key and with no value, which removes it. The player's device keeps its own memory of the
        // paid set.
        for (const Json& text : texts.AllItems())
            forgotten.Add(Json::Members{{"key", "-" + text["key"].Text()}, {"value", ""}});
        EXPECT_EQ(ErrorOf(Tell(server, kept, SaveOf(forgotten.Write()), annsDevice)), "");
    }
}

/// A member's game has ended the set, but hasn't written the reward. The others must get it all the same.
TEST_F(AllianceEventSets, PayWhoeverHasEndedThem)
{
    ASSERT_TRUE(BeginTogether());
    GoTo(3);
    ASSERT_EQ(Run("WinsOne", beth), 0);
    const std::string bethsDevice = LastDeviceAt(server);
    const std::string clan = Ask(server, "profile/username/Beth", bethsDevice)["groups"]["clan"]["id"].Text();
    const std::string kept = "storage/groups/clan/" + clan + "/latestVersion";
    const Json texts = Ask(server, kept, bethsDevice)["states"];
    std::string sets;
    for (const Json& text : texts.AllItems())
        if (text["key"].Text() == "LongNightx0:") sets = text["value"].Text();
    const std::string runs = "~1^";
    // If the mark of a running set weren't in the text, the replacement below would change
    // nothing, and the test would pass without having ended the set by hand.
    ASSERT_TRUE(Text::Contains(sets, runs)) << sets;
    const Json ended = Json::Members{{"key", "LongNightx0:"}, {"value", Text::Replace(sets, runs, "~5^")}};
    // The set's time must be up before it is marked as ended. WinsUnheard shows that games don't
    // accept an earlier end.
    GoTo(64);
    EXPECT_EQ(ErrorOf(Tell(server, kept, SaveOf(Json(Json::Items{ended}).Write()), bethsDevice)), "");
    EXPECT_EQ(Run("IsPaid", beth), 0);
}

TEST_F(AllianceEventsRun, DISABLED_FindsWhatTheyHaveWon)
{
    EXPECT_TRUE(Happens([] { return Letters() == 1; }));
    EXPECT_FALSE(AllianceManager::MyClan());
}
TEST_F(AllianceEventsRun, DISABLED_FindsNothing)
{
    // An inbox without rewards proves nothing until the game has had the chance to pay. So this
    // waits for the members' shared data, and then another second in which a wrong payment could
    // arrive.
    EXPECT_TRUE(Happens([this] { return isTold; }));
    UiPlayer::RunSeconds(1.0f);
    EXPECT_EQ(Letters(), 0u);
}
TEST_F(AllianceEventSets, PayMembersWhoWereThereAtTheEndOfOne)
{
    GoTo(1);
    ASSERT_EQ(Run("Founds", ann), 0);
    const std::string annsDevice = LastDeviceAt(server);
    const std::string clan = Ask(server, "profile/username/Ann", annsDevice)["groups"]["clan"]["id"].Text();
    // Ann leads the alliance, so the servers let her remove others. The request is sent directly,
    // without her game, and so the removed member's device knows nothing of it until its next
    // start.
    const auto removes = [&](const std::string& whom) {
        const Form form{{"user:mode", "username"}, {"user:id", whom}};
        EXPECT_EQ(ErrorOf(Tell(server, "groups/clan/" + clan + "/user/username/Ann/remove", form, annsDevice)), "");
    };
    ASSERT_EQ(Run("BethJoins", beth), 0);
    ASSERT_EQ(Run("CarlJoins", carl), 0);
    GoTo(2);
    ASSERT_EQ(Run("BeginsAnother", ann), 0);
    GoTo(3);
    for (const TemporaryFolder* device : {&ann, &beth, &carl}) ASSERT_EQ(Run("WinsOne", *device), 0);
    // One minute before the set's end. Carl has earned points in it, but is removed before it is
    // over.
    GoTo(61);
    ASSERT_EQ(Run("IsCutOff", carl), 0);
    removes("Carl");
    // The set ends. A node is still reserved for Carl's fight, but Carl has left the alliance, so nobody waits for that
    // fight.
    GoTo(64);
    ASSERT_EQ(Run("IsPaid", ann), 0);
    // Beth is removed only after Ann's game has closed the set, so unlike Carl she was a member
    // when it ended.
    removes("Beth");
    EXPECT_EQ(Run("FindsWhatTheyHaveWon", beth), 0);
    EXPECT_EQ(Run("FindsNothing", carl), 0)
        << "Carl had left the alliance before the set's end, and should get nothing";
}

/// Beth stays away for months. Her reward for a set must wait, even if the leader who begins the next sets has never
/// heard of that set.
TEST_F(AllianceEventSets, WaitForAMemberAwayForMonths)
{
    constexpr int day = 24 * 60;
    GoTo(day - 30);
    ASSERT_EQ(Run("Founds", ann), 0);
    const std::string annsDevice = LastDeviceAt(server);
    const std::string clan = Ask(server, "profile/username/Ann", annsDevice)["groups"]["clan"]["id"].Text();
    ASSERT_EQ(Run("BethJoins", beth), 0);
    ASSERT_EQ(Run("BeginsAnother", ann), 0);
    GoTo(day - 29);
    for (const TemporaryFolder* device : {&ann, &beth}) ASSERT_EQ(Run("WinsOne", *device), 0);
    GoTo(day + 60);
    EXPECT_EQ(Run("IsPaidForBoth", ann), 0) << "the set, and their place";
    ASSERT_EQ(Run("CarlJoins", carl), 0);
    // Carl joined after the first set was over, so his game has no memory of it. As a co-leader he
    // can begin the next ones, and his game must still keep the data that Beth needs.
    const Form form{{"user:mode", "username"}, {"user:id", "Carl"}, {"target_role", "co_leader"}};
    EXPECT_EQ(ErrorOf(Tell(server, "groups/clan/" + clan + "/username/Ann/promote", form, annsDevice)), "");
    for (const int later : {3, 50, 100}) {
        GoTo(later * day + 60);
        // Nobody joins or fights in these sets, so nobody has a reward to wait for, and their data
        // may be cleared away.
        ASSERT_EQ(Run("BeginsAnother", carl), 0) << later;
    }
    const std::string kept = Ask(server, "storage/groups/clan/" + clan + "/latestVersion", annsDevice).Write();
    EXPECT_THAT(kept, testing::HasSubstr("LongNightx0:"));
    EXPECT_THAT(kept, testing::Not(testing::HasSubstr("LongNightx50:"))) << "nobody waits for that";
    EXPECT_EQ(Run("IsPaidForBoth", beth), 0);
}

/// The player's earlier alliance had no progress when it was dissolved, so the servers know nothing of it.
TEST_F(AllianceEventsRun, DISABLED_WasInAnotherBefore)
{
    ASSERT_TRUE(Knows());
    EXPECT_TRUE(Night()->Load("&&&&0&"));
    // Marks the replaced progress as changed, so that it is saved, and Beth's next part starts
    // with it.
    PlayerSaveData::MarkDirty(eSave::EXISTING_EVENT_DATA);
}
TEST_F(AllianceEventSets, PayHelpersOfADissolvedAlliance)
{
    GoTo(1);
    ASSERT_EQ(Run("Founds", ann), 0);
    const std::string annsDevice = LastDeviceAt(server);
    const std::string clan = Ask(server, "profile/username/Ann", annsDevice)["groups"]["clan"]["id"].Text();
    ASSERT_EQ(Run("BethJoins", beth), 0);
    GoTo(2);
    ASSERT_EQ(Run("BeginsAnother", ann), 0);
    GoTo(3);
    for (const TemporaryFolder* device : {&ann, &beth}) ASSERT_EQ(Run("WinsOne", *device), 0);
    ASSERT_EQ(Run("WasInAnotherBefore", beth), 0);
    GoTo(64); // the set is over, and no member's game has closed it
    // Ann's request dissolves the alliance directly on the servers. From here on, neither player
    // can learn about the set as a member.
    EXPECT_EQ(ErrorOf(Tell(server, "groups/clan/" + clan + "/delete", {{"force", "1"}}, annsDevice)), "");
    for (const TemporaryFolder* device : {&ann, &beth}) EXPECT_EQ(Run("FindsWhatTheyHaveWon", *device), 0);
}

// Wins at node 0 in a fight of the given length, in seconds. The result is empty if the fight
// brought nothing because it came too late. The player must have joined a group and reserved the
// node.
static std::optional<double> PointsAfterFight(AllianceEventProgressionData& map, double lasts)
{
    EXPECT_TRUE(map.EnterNode(0) && map.PrepareNode(0));
    map.HandleStart();
    ServerClock::now += lasts;
    map.HandleWin();
    return map.earned;
}
TEST_F(AllianceEventsRun, DISABLED_FightsBeyondTheEnd)
{
    ASSERT_TRUE(Knows());
    ASSERT_EQ(Joins(0), Joined::Joined);
    ASSERT_TRUE(Does([](auto answer) { Night()->AcquireLockForFight(0, answer); }));
    // The fight starts in minute 61 and ends in minute 71, long after the set's end in minute 62.
    constexpr double longerThanReserved = 600.0;
    EXPECT_FALSE(PointsAfterFight(*Night(), longerThanReserved));
    EXPECT_TRUE(Night()->cameTooLate);
    // The game now tries to close the set. If it was ended meanwhile, the set would stay locked for a minute.
    UiPlayer::RunSeconds(1.0f);
    EXPECT_TRUE(Happens([] { return !QV_AsyncMultiplayer::IsBusy(); }));
}
/// Ann has won a fight, but the other members' games don't know it yet, and one of them ends the set. Her win must
/// still count.
TEST_F(AllianceEventsRun, DISABLED_WinsUnheard)
{
    ASSERT_TRUE(Knows());
    ASSERT_EQ(Joins(0), Joined::Joined);
    ASSERT_TRUE(Does([](auto answer) { Night()->AcquireLockForFight(0, answer); }));
    EXPECT_TRUE(PointsAfterFight(*Night(), 0.0));
    EXPECT_FALSE(Night()->cameTooLate);
    const std::string key = "LongNightx0:";
    // Marks the set as ended in the shared data, in the way another member's game would.
    const auto close = [key](const ClanWrite::Texts& saved) {
        return ClanWrite::Texts{{key, Text::Replace(saved.at(key), "~1^", "~5^")}};
    };
    ClanWrite::Run(key, {key}, close, {});
    UiPlayer::RunSeconds(1.0f);
    EXPECT_TRUE(Night()->ActiveEventSet().IsRunning()) << "nobody can end it early";
    // The first attempt to end the set came in minute 61, and had to be ignored. Two more minutes
    // bring the time past minute 62, and the same change must now be accepted.
    ServerClock::now += 120.0;
    ClanWrite::Run(key, {key}, close, {});
    EXPECT_TRUE(Happens([] { return Night()->cameTooLate; }));
}
TEST_F(AllianceEventSets, TellAMemberWhoFightsBeyondTheirEnd)
{
    ASSERT_TRUE(BeginTogether());
    GoTo(61);
    EXPECT_EQ(Run("FightsBeyondTheEnd", ann), 0);
    EXPECT_EQ(Run("WinsUnheard", beth), 0);
}

/// The player's game ends right after the treasury has paid for a set.
TEST_F(AllianceEventsRun, DISABLED_PaysAndIsCutOff)
{
    ASSERT_TRUE(Knows());
    // Ends the process as soon as the treasury's payment is confirmed, so Begins() doesn't return,
    // and the game can't do what should follow. FAIL() below is reached only if that confirmation
    // hasn't come.
    const Connection pays =
        QV_AsyncMultiplayer::OnClanWalletDebitSuccessEvent.Connect([](auto&&...) { std::_Exit(0); });
    (void)Begins({1});
    FAIL() << "it hasn't paid";
}
TEST_F(AllianceEventsRun, DISABLED_HasWhatWasPaidFor)
{
    ASSERT_TRUE(Knows());
    // One payment of 500 was taken from the 1000. The next start must carry on with the set
    // without paying a second time.
    EXPECT_TRUE(Happens([] { return AllianceWallet::Balance(eCurrency::Cash) == 500; }));
    EXPECT_TRUE(Night()->ActiveEventSet().IsRunning());
}
TEST_F(AllianceEventSets, BeginWithTheirPayment)
{
    GoTo(1);
    ASSERT_EQ(Run("Founds", ann), 0);
    ASSERT_EQ(Run("PaysAndIsCutOff", ann), 0);
    EXPECT_EQ(Run("HasWhatWasPaidFor", ann), 0);
}

// Finds the first node where the player can fight. There is no upper limit, so one must be open
// when this is called.
static int OpenNode(const AllianceEventProgressionData& map)
{
    int node = 0;
    while (!map.GetNodePlayable(node)) ++node;
    return node;
}
/// Ann has won, but the others don't know it yet. She enters the next node and leaves it twice: before the servers have
/// reserved the node for her, and afterwards.
TEST_F(AllianceEventsRun, DISABLED_WinsAndLooksElsewhere)
{
    ASSERT_TRUE(Knows());
    ASSERT_EQ(Joins(0), Joined::Joined);
    AllianceEventProgressionData& map = *Night();
    ASSERT_TRUE(Does([](auto answer) { Night()->AcquireLockForFight(0, answer); }));
    ASSERT_TRUE(map.EnterNode(0) && map.PrepareNode(0));
    map.HandleStart();
    LetFightLast();
    ServerClock::now += 90; // this device's clock is ahead until the servers tell the time again
    map.HandleWin();
    // The callback ignores the answer, and StopChoosing() follows without a frame between them, so
    // the player leaves before the servers can have reserved the node. The second attempt waits
    // for the reservation first.
    map.AcquireLockForFight(OpenNode(map), [](bool) {});
    map.StopChoosing();
    EXPECT_TRUE(Does([&](auto answer) { map.AcquireLockForFight(OpenNode(map), answer); }));
    map.StopChoosing();
    EXPECT_TRUE(Happens([&] { return !IsSeenAt(0) && !IsSeenAt(OpenNode(map)); }));
}
TEST_F(AllianceEventsRun, DISABLED_FindsThePlaceFree)
{
    ASSERT_TRUE(Knows());
    ASSERT_EQ(Joins(0), Joined::Joined);
    EXPECT_EQ(Night()->GetNodeStatus({.node = 0}), eStatus::COMPLETED);
    EXPECT_TRUE(Does([](auto answer) { Night()->AcquireLockForFight(OpenNode(*Night()), answer); }));
}
TEST_F(AllianceEventSets, LeaveNoPlaceLockedWhereNobodyIs)
{
    ASSERT_TRUE(BeginTogether());
    GoTo(3);
    EXPECT_EQ(Run("WinsAndLooksElsewhere", ann), 0);
    EXPECT_EQ(Run("FindsThePlaceFree", beth), 0);
}

TEST_F(AllianceEventsRun, DISABLED_HearsNothingOfTheNode)
{
    ASSERT_TRUE(Knows());
    ASSERT_EQ(Joins(0), Joined::Joined);
    EXPECT_FALSE(Does([](auto answer) { Night()->AcquireLockForFight(0, answer); }));
    // Both conditions are needed. A node that was never written down would also show nobody, and
    // the test would then say nothing about giving it back.
    EXPECT_TRUE(Happens([] { return IsWrittenDown(0) && !IsSeenAt(0); })) << "she gives it back, wherever it is";
}
TEST_F(AllianceEventsRun, DISABLED_SeesNobodyThere)
{
    ASSERT_TRUE(Knows());
    // Beth hasn't joined a group, so the node is read from the set's own list and not through
    // CurrentBattleGroup().
    const BattleGroupNodeData* node = Night()->ActiveEventSet().m_BattleGroupList.front().GetNode(0);
    ASSERT_TRUE(node) << "they have written it down";
    EXPECT_EQ(node->activeUserName, "");
}
/// The servers save that Ann fights at a node, but their answer to her is lost. The others must not see her there.
TEST_F(AllianceEventSets, ShowNobodyWhoseGameHasntHeardOfTheNode)
{
    ASSERT_TRUE(BeginTogether());
    server.StandBetween([](const StandInRequest& request, const StandInServer::Handler& answer) {
        // "%3AAnn%3A" is ":Ann:" as it is written in a form. Such a request is passed on and
        // saved, and then its answer breaks off. This holds for repeated tries as well, so Ann's
        // game doesn't hear of it at all.
        const bool tellsWhoFights = request.path.ends_with("/latest") && Text::Contains(request.body, "%3AAnn%3A");
        StandInReply reply = answer(request);
        if (tellsWhoFights) reply.breaksOffAfter = 1;
        return reply;
    });
    EXPECT_EQ(Run("HearsNothingOfTheNode", ann), 0);
    EXPECT_EQ(Run("SeesNobodyThere", beth), 0);
}

TEST_F(AllianceEvents, GoFromThePriceToTheReward)
{
    GoTo(1);
    ASSERT_EQ(Run("Founds", ann), 0);
    ASSERT_EQ(Run("BethJoins", beth), 0);
    GoTo(2);
    // Must run before Begins, as it expects the full 1000 in the treasury.
    ASSERT_EQ(Run("CantPay", ann), 0);
    ASSERT_EQ(Run("Begins", ann), 0);
    GoTo(3);
    ASSERT_EQ(Run("CarlJoinsLate", carl), 0);
    ASSERT_EQ(Run("TakesPart", ann), 0);
    ASSERT_EQ(Run("IsCutOff", ann), 0);
    ASSERT_EQ(Run("HelpsAnn", beth), 0);
    GoTo(10); // by now, the node isn't reserved for Ann any more
    ASSERT_EQ(Run("Wins", beth), 0);
    ASSERT_EQ(Run("GoesOn", ann), 0);
    GoTo(70);
    // Both games run at once and try to close the same set, 8 minutes after its end in minute 62.
    const auto one = Start("IsPaid", ann), other = Start("IsPaid", beth);
    EXPECT_EQ(one->Wait(), 0);
    EXPECT_EQ(other->Wait(), 0);
}

TEST_F(AllianceEventsRun, DISABLED_IsTooLateForAnotherSet)
{
    ASSERT_TRUE(Knows());
    const int64_t before = AllianceWallet::Balance(eCurrency::Cash);
    // Map 1 costs 500 and the treasury holds 1000, so money isn't the reason for the refusal, and
    // none of it may be taken.
    EXPECT_FALSE(Begins({1}));
    EXPECT_EQ(AllianceWallet::Balance(eCurrency::Cash), before);
}
TEST_F(AllianceEvents, BeginNoSetThatNoFightFitsInto)
{
    constexpr int end = 24 * 60;
    GoTo(1);
    ASSERT_EQ(Run("Founds", ann), 0);
    GoTo(end - 2);
    EXPECT_EQ(Run("IsTooLateForAnotherSet", ann), 0);
}

TEST_F(AllianceEventsRun, DISABLED_FoundsOnly)
{
    ASSERT_TRUE(SignUp("Ann"));
    QV_AsyncMultiplayer::Instance()->clans.CreateClan(
        Json::Members{{"name", "Forest"}, {"membership", "open"}, {"tag", "OAK"}}, {});
    // Waits only for the alliance. Knows() would wait in vain here, since it looks for an event
    // with sets, and "TheWall" is one with a giant.
    EXPECT_TRUE(Happens([] { return AllianceManager::MyClan() != nullptr; }));
}
TEST_F(AllianceEventsRun, DISABLED_WearsTheGiantDown)
{
    ComesToTheGiant();
    const int full = NodeHealth::FullHealth(*Wall(), giant);
    for (int fight = 0; fight < 2; ++fight) Meets(giant, false);
    // Two lost fights take a half and then a quarter of the giant's health, for example 500 + 250
    // of 1000, so the score is three quarters. The margin of 3 allows for rounding.
    EXPECT_NEAR(Wall()->coopTargets.CurrentTarget()->Score(), full * 3 / 4, 3);
    const std::string all = ";" + std::to_string(Wall()->coopTargets.CurrentTarget()->Score()) + ";";
    // Waits until the exact score stands in the shared text, since the next player's game on
    // another device reads it from there.
    EXPECT_TRUE(Happens([&] { return Text::Contains(AllianceManager::MyClan()->savedData["TheWallx0:"], all); }));
}
TEST_F(AllianceEventsRun, DISABLED_BeatsTheGiant)
{
    ComesToTheGiant();
    EXPECT_NEAR(NodeHealth::RemainingHealth(*Wall(), giant), NodeHealth::FullHealth(*Wall(), giant) / 4, 3)
        << "the giant should have only the health that another member's fight has left";
    const int64_t before = Gold();
    Meets(giant, true);
    EXPECT_GE(Gold(), before + giantsPrize) << "beside what any fight may bring";
    // Beating the giant completes this target, and the next one on the way becomes the current
    // one.
    EXPECT_EQ(Wall()->coopTargets.CurrentTarget()->FightIndex, 4);
    EXPECT_EQ(Wall()->m_currentNodeIndex, 2);
    EXPECT_TRUE(Happens([] { return Text::Contains(AllianceManager::MyClan()->savedData["TheWallx0:"], "1;1;"); }));
}
TEST_F(AllianceEventsRun, DISABLED_PassesTheGiant)
{
    ComesToTheGiant();
    EXPECT_EQ(Wall()->m_currentNodeIndex, giant);
    EXPECT_EQ(Wall()->Episode()->GetDifficulty(0)->GetNode(giant)->m_nodeType, eNodeType::REWARD_ONLY);
    // Reports a lost fight although the giant has already fallen, which is what happens if another
    // member beats it during the player's fight.
    Wall()->HandleLoss();
    EXPECT_EQ(Scenes::FindComponent<PanelNotificationText>()->labelText->Text(), Texts::Get("k_UGE_DEFEATED_MEANWHILE"))
        << "the player was still fighting the giant, and should be told that it has been defeated meanwhile";
    const int64_t before = Gold();
    ASSERT_TRUE(Wall()->EnterNode(giant));
    // The giant's node now holds only a reward. Passing it pays the prize without a fight and
    // moves the player on.
    EXPECT_TRUE(Wall()->PassNode());
    EXPECT_GE(Gold(), before + giantsPrize) << "she has helped";
    EXPECT_EQ(Wall()->m_currentNodeIndex, 2);
}

TEST_F(AllianceEvents, BringDownAGiantTogether)
{
    ASSERT_NO_FATAL_FAILURE(BringDownAGiant(ann, carl));
    ASSERT_EQ(Run("PassesTheGiant", ann), 0);
}

TEST_F(AllianceEventsRun, DISABLED_IsCalledCharlie)
{
    ASSERT_TRUE(Happens([] { return Wall() != nullptr; }));
    TakeName("Charlie");
}
TEST_F(AllianceEventsRun, DISABLED_FindsAShare)
{
    EXPECT_TRUE(Happens(HasShare)) << "of a giant that has fallen";
    EXPECT_FALSE(AllianceManager::MyClan());
}

TEST_F(AllianceEvents, PayAHelperWhoLeftAfterTheEnd)
{
    ASSERT_NO_FATAL_FAILURE(BringDownAGiant(carl, ann));
    const std::string annsDevice = LastDeviceAt(server);
    // Carl has wounded the giant under his old name. His share must still find him after the new
    // name, his removal and the end of the alliance.
    ASSERT_EQ(Run("IsCalledCharlie", carl), 0);
    GoTo(24 * 60 + 5);
    const Json clan = Ask(server, "profile/username/Ann", annsDevice)["groups"]["clan"]["id"];
    const Form whom{{"user:mode", "username"}, {"user:id", "Carl"}};
    const std::string annsWay = "groups/clan/" + clan.Text() + "/user/username/Ann/";
    EXPECT_EQ(ErrorOf(Tell(server, annsWay + "remove", whom, annsDevice)), "");
    // Ann is the last member, so the alliance is dissolved when she leaves.
    EXPECT_EQ(ErrorOf(Tell(server, annsWay + "leave", {}, annsDevice)), "");
    EXPECT_EQ(ErrorOf(Ask(server, "groups/clan/" + clan.Text(), annsDevice)), "E_GROUP_NOT_FOUND") << "it is dissolved";
    EXPECT_EQ(Run("FindsAShare", carl), 0);
}

// Finds the running event that players without an alliance play together, or null if there is
// none. It belongs to another game mode than the alliances' events, so Night() and Wall() don't
// find it.
static std::shared_ptr<EventData> OfStrangers()
{
    const auto events = EventManager::Current().GetEvents(eGameMode::PVE_EVENT, QV_LeagueStatus::Started);
    const auto found = std::ranges::find(events, ePvEEventMode::COOP, &EventData::pveModeObjective);
    return found == events.end() ? nullptr : *found;
}

/// Players without an alliance play the event with a group of strangers. Checks what the screens say about this group.
static void MeetStrangers()
{
    ASSERT_TRUE(RunFramesUntil([] { return OfStrangers() != nullptr; }, 60.0));
    // Choosing the event is what leads the player into a group. The group then takes the place of
    // an alliance, so MyClan() must give it.
    ASSERT_TRUE(EventManager::Current().SelectEvent(OfStrangers()));
    ASSERT_TRUE(RunFramesUntil([] { return AllianceManager::MyClan() != nullptr; }, 60.0));
    EXPECT_EQ(AllianceManager::MyClan()->name, "COOP_" + OfStrangers()->league->groupInfo->id);
    EXPECT_FALSE(AllianceEventProgressionData::CanActivate())
        << "nobody should lead a group of strangers, not even the player who came first";
    const Ref<PanelPopupPlayerProfile> profile = Popups::Open<PanelPopupPlayerProfile>();
    EXPECT_EQ(profile->labelAllianceName->Text(), "A group of strangers") << "its own name is a key";
    profile->ClosePopup(true);
    // This only opens the question whether to leave. It is closed again without a yes, because the
    // checks below and the later parts need the player in the group.
    MemberActions::Leave();
    const auto question = PopupManager::GetInstance()->GetPopup<PanelPopupYesNo>();
    ASSERT_TRUE(question);
    EXPECT_THAT(question->labelInfo->Text(), testing::HasSubstr("group of strangers"));
    question->ClosePopup(true);
    UIManager::SetIntroComplete(true);
    ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 8;
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::ALLIANCE);
    UiPlayer::RunSeconds(1.5f);
    const auto* info = Scenes::FindComponent<PanelMenuAllianceInfo>();
    ASSERT_TRUE(info);
    EXPECT_EQ(info->labelDescription->Text(), OfStrangers()->league->name) << "what is kept there is a key, too";
    EXPECT_FALSE(info->buttonEdit->IsActive())
        << "nobody should be able to edit a group of strangers, and so keep others out or from their share";
    EXPECT_TRUE(info->buttonLeave->IsActive()) << "the player who came first should be able to leave the group, too";
    PanelMenuAllianceHome::Show(eAllianceHomeState::TREASURY);
    UiPlayer::RunSeconds(0.5f);
    // The treasury was asked for, but the page with the group's information must still be the one
    // that is shown.
    EXPECT_TRUE(info->GetActive()) << "a group of strangers has no treasury, whatever leads the player there";
}
TEST_F(AllianceEventsRun, DISABLED_AnnMeetsStrangers)
{
    ASSERT_TRUE(SignUp("Ann"));
    MeetStrangers();
}
TEST_F(AllianceEventsRun, DISABLED_AnnWearsTheirGiantDown)
{
    ASSERT_TRUE(RunFramesUntil([] { return OfStrangers() && AllianceManager::MyClan(); }, 60.0));
    const auto way = CoopEventProgressionData::Of(OfStrangers());
    ASSERT_TRUE(way && Does([&](auto answer) { way->EnterDifficulty(0, answer); }));
    Meets(0, true, *way);
    Meets(giant, false, *way);
    const std::string all = ";" + std::to_string(way->coopTargets.CurrentTarget()->Score()) + ";";
    EXPECT_TRUE(Happens([&] { return Text::Contains(AllianceManager::MyClan()->savedData["TenForThreex0:"], all); }));
}
TEST_F(AllianceEventsRun, DISABLED_BethMeetsStrangers)
{
    ASSERT_TRUE(SignUp("Beth"));
    MeetStrangers();
    // Ann's part ran before, so two members mean that Beth was put into the same group and not
    // into a new one.
    EXPECT_TRUE(Happens([] { return AllianceManager::MyClan()->members.size() == 2; }));
}
/// A giant is a very strong opponent who blocks the way. The game pays the reward for beating it only after the server
/// has answered, as with other opponents.
TEST_F(AllianceEventsRun, DISABLED_BethBeatsTheirGiant)
{
    ASSERT_TRUE(RunFramesUntil([] { return OfStrangers() && AllianceManager::MyClan(); }, 60.0));
    const auto way = CoopEventProgressionData::Of(OfStrangers());
    ASSERT_TRUE(way && Does([&](auto answer) { way->EnterDifficulty(0, answer); }));
    const auto shards = [] {
        return PlayerData::Current().m_inventory->m_ItemsInventory.m_LootCases.GetGachaShards(GachaType::EVENT_SHARDS);
    };
    // With this switch, the reward waits for the servers' answer. So the shards must be unchanged
    // right after the win, and must have grown once the player has seen the results.
    RemoteSwitches::Get().IsCompletionRewardCallback = true;
    for (const int node : {0, giant}) {
        ASSERT_TRUE(way->EnterNode(node) && way->PrepareNode(node));
        way->HandleStart();
        LetFightLast();
        const int64_t goldBefore = Gold();
        const int shardsBefore = shards();
        // The results screens that SeesResults() goes through need the outcome of this fight, so
        // it must be stored before they are shown.
        ModeProgression::outcome = way->HandleWin();
        EXPECT_EQ(shards(), shardsBefore);
        EXPECT_TRUE(SeesResults(way));
        EXPECT_GT(shards(), shardsBefore) << node;
        if (node == giant) EXPECT_GE(Gold(), goldBefore + giantsPrize);
        EXPECT_EQ(way->m_currentNodeIndex, node + 1);
    }
    EXPECT_EQ(way->Episode()->GetDifficulty(0)->GetNode(giant)->m_nodeType, eNodeType::REWARD_ONLY) << "for the others";
}
/// Whether the player stays without an alliance after leaving a group of strangers. The event must not put the player
/// into another group at once, since the player may want to join a friend's alliance.
static bool StaysWithoutAlliance()
{
    constexpr double seconds = 2.0;
    // Nothing tells the game that the player will stay alone, so this has to let the whole two
    // seconds pass before it can say yes.
    return !RunFramesUntil([] { return AllianceManager::MyClan() != nullptr; }, seconds);
}
TEST_F(AllianceEventsRun, DISABLED_BethHasAFriendElsewhere)
{
    ASSERT_TRUE(RunFramesUntil([] { return OfStrangers() && AllianceManager::MyClan(); }, 60.0));
    AllianceManager::Instance()->Leave();
    ASSERT_TRUE(Happens([] { return !AllianceManager::MyClan(); }));
    EXPECT_TRUE(StaysWithoutAlliance());
    const auto way = CoopEventProgressionData::Of(OfStrangers());
    // Without an alliance, the player's own progress must still hold that the giant was beaten.
    // Only joining the Forest, where it still stands, makes it the current target again.
    EXPECT_TRUE(way->coopTargets.GetTargetByFightIndex(giant)->IsCompleted());
    GoIntoTheForest();
    EXPECT_TRUE(Happens([&] { return way->coopTargets.CurrentTarget()->FightIndex == giant; })) << "theirs stands";
    EXPECT_EQ(way->coopTargets.CurrentTarget()->Score(), 0) << "she has had her prize for the other one";
    EXPECT_EQ(way->Episode()->GetDifficulty(0)->GetNode(giant)->m_nodeType, eNodeType::ALLIANCE_COOP_NODE);
    EXPECT_EQ(way->m_currentNodeIndex, nextNode) << "she goes on from there";
}
TEST_F(AllianceEventsRun, DISABLED_CarlWantsAnotherAlliance)
{
    ASSERT_TRUE(SignUp("Carl"));
    GoIntoTheForest();
    ASSERT_TRUE(RunFramesUntil([] { return OfStrangers() != nullptr; }, 60.0));
    // The event is chosen while Carl is in an alliance. After he leaves, that choice alone must
    // not bring him into a group of strangers.
    ASSERT_TRUE(EventManager::Current().SelectEvent(OfStrangers()));
    AllianceManager::Instance()->Leave();
    ASSERT_TRUE(Happens([] { return !AllianceManager::MyClan(); }));
    EXPECT_TRUE(StaysWithoutAlliance());
}
// Chooses the event and gives the player's way through it, but doesn't enter it. Ann has entered
// it in an earlier part; Carl is new, and must do so himself before his first fight.
static std::shared_ptr<CoopEventProgressionData> SetOut()
{
    EXPECT_TRUE(RunFramesUntil([] { return OfStrangers() != nullptr; }, 60.0));
    EXPECT_TRUE(EventManager::Current().SelectEvent(OfStrangers()));
    return CoopEventProgressionData::Of(OfStrangers());
}
TEST_F(AllianceEventsRun, DISABLED_AnnHelpsTheForestAndGoes)
{
    ASSERT_TRUE(RunFramesUntil([] { return OfStrangers() && AllianceManager::MyClan(); }, 60.0));
    AllianceManager::Instance()->Leave();
    ASSERT_TRUE(Happens([] { return !AllianceManager::MyClan(); }));
    GoIntoTheForest();
    const auto way = SetOut();
    Meets(giant, false, *way);
    // Ann must not leave before her part in the fight stands in the Forest's shared data, as her
    // share is reckoned from it after she has gone.
    EXPECT_TRUE(Happens([] { return Text::Contains(AllianceManager::MyClan()->savedData["TenForThreex0:"], "Ann#"); }));
    AllianceManager::Instance()->Leave();
    EXPECT_TRUE(Happens([] { return !AllianceManager::MyClan(); }));
}
TEST_F(AllianceEventsRun, DISABLED_CarlBeatsTheForestsGiant)
{
    ASSERT_TRUE(SignUp("Carl"));
    GoIntoTheForest();
    const auto way = SetOut();
    ASSERT_TRUE(Does([&](auto answer) { way->EnterDifficulty(0, answer); }));
    for (const int node : {0, giant}) Meets(node, true, *way);
    EXPECT_TRUE(
        Happens([] { return Text::Contains(AllianceManager::MyClan()->savedData["TenForThreex0:"], "Carl#"); }));
}
TEST_F(AllianceEventsRun, DISABLED_HasAShareInTheLastAlliance) { EXPECT_TRUE(Happens(HasShare)); }
/// The player asks to join a closed alliance, and waits until a member answers.
TEST_F(AllianceEventsRun, DISABLED_AnnAsksTheForest)
{
    ASSERT_TRUE(SignUp("Ann"));
    std::string asked;
    const auto ask = [&](const auto& found, const std::string&) {
        // Only the first search result counts. Without this check, a later answer would send a
        // second request to join.
        if (!asked.empty()) return;
        asked = found.front()->id;
        AllianceManager::Instance()->Join(found.front());
    };
    const Connection hears = QV_AsyncMultiplayer::OnSearchClansSuccessEvent.Connect(ask);
    QV_AsyncMultiplayer::Instance()->clans.SearchClans({{"name", "Forest"}}, 1, 0, {});
    const auto isWaiting = [&] { return AllianceManager::Instance()->lists.GetJoinRequestValid(asked); };
    ASSERT_TRUE(Happens(isWaiting));
    MeetStrangers();
    // Joining the group of strangers must not withdraw the request to the Forest.
    EXPECT_TRUE(isWaiting());
}
static bool IsInTheForest()
{
    // The two members are the leader whom AddForest() made up and the player.
    const auto clan = AllianceManager::MyClan();
    return clan && clan->name == "Forest" && clan->members.size() == 2;
}
TEST_F(AllianceEventsRun, DISABLED_AnnIsLetIn) { EXPECT_TRUE(Happens(IsInTheForest)); }
TEST_F(AllianceEventsRun, DISABLED_AnnHasAShareThere)
{
    EXPECT_TRUE(Happens(HasShare)) << "of the strangers' giant";
    EXPECT_TRUE(IsInTheForest());
}
TEST_F(AllianceEventsRun, DISABLED_LeavesThemAgain)
{
    EXPECT_TRUE(Happens([this] { return hasLeft; })) << "it is over";
    EXPECT_TRUE(HasShare()) << "of the giant that she has worn down";
}

TEST_F(AllianceEventsRun, DISABLED_AnnPlaysTheNextOne)
{
    ASSERT_TRUE(RunFramesUntil([] { return OfStrangers() != nullptr; }, 60.0));
    ASSERT_TRUE(EventManager::Current().SelectEvent(OfStrangers()));
    const auto isAmongOthers = [] {
        const auto clan = AllianceManager::MyClan();
        // The group's description holds the id of the event it was made for. A player who is still
        // in the last event's group therefore fails this check, though she has a group.
        return clan && clan->description == OfStrangers()->league->id;
    };
    EXPECT_TRUE(RunFramesUntil(isAmongOthers, 60.0));
}

TEST_F(AllianceEvents, BringStrangersTogether)
{
    Hold("TenForThree");
    GoTo(1);
    ASSERT_EQ(Run("AnnMeetsStrangers", ann), 0);
    ASSERT_EQ(Run("BethMeetsStrangers", beth), 0);
    ASSERT_EQ(Run("AnnWearsTheirGiantDown", ann), 0);
    EXPECT_EQ(Run("BethBeatsTheirGiant", beth), 0);
    AddForest();
    EXPECT_EQ(Run("BethHasAFriendElsewhere", beth), 0);
    EXPECT_EQ(Run("CarlWantsAnotherAlliance", carl), 0);
    // By now the event is over, and Ann, who stayed in the group, must be led out of it.
    GoTo(25 * 60);
    ASSERT_EQ(Run("LeavesThemAgain", ann), 0);
}

TEST_F(AllianceEvents, PayAHelperOfTwoAlliances)
{
    Hold("TenForThree");
    GoTo(1);
    ASSERT_EQ(Run("AnnMeetsStrangers", ann), 0);
    ASSERT_EQ(Run("AnnWearsTheirGiantDown", ann), 0);
    AddForest();
    ASSERT_EQ(Run("AnnHelpsTheForestAndGoes", ann), 0);
    // In the strangers' group, nobody beats the giant that Ann wounded. So the share she finds can
    // only come from the Forest, which she has already left.
    ASSERT_EQ(Run("CarlBeatsTheForestsGiant", carl), 0);
    GoTo(25 * 60);
    EXPECT_EQ(Run("HasAShareInTheLastAlliance", ann), 0);
}

TEST_F(AllianceEvents, TakeAnAbsentPlayerStraightToTheNewGroup)
{
    constexpr int untilTheNext = 72 * 60;
    Hold("TenForThree");
    GoTo(1);
    ASSERT_EQ(Run("AnnMeetsStrangers", ann), 0);
    // The next event begins after three days, and Ann's game starts one minute into it, while her
    // last group is still the old one.
    GoTo(untilTheNext + 1);
    EXPECT_EQ(Run("AnnPlaysTheNextOne", ann), 0);
}

TEST_F(AllianceEvents, KeepNobodyFromAnAllianceThatAcceptsThem)
{
    Hold("TenForThree");
    GoTo(1);
    AddForest("closed");
    ASSERT_EQ(Run("AnnAsksTheForest", ann), 0);
    ASSERT_EQ(Run("BethMeetsStrangers", beth), 0);
    ASSERT_EQ(Run("AnnWearsTheirGiantDown", ann), 0);
    GoTo(3);
    ASSERT_EQ(Run("AnnIsLetIn", ann), 0);
    // Beth beats the giant after Ann has moved to the Forest, so Ann's share arises in a group
    // that she no longer belongs to.
    ASSERT_EQ(Run("BethBeatsTheirGiant", beth), 0);
    GoTo(25 * 60);
    EXPECT_EQ(Run("AnnHasAShareThere", ann), 0);
}

TEST_F(AllianceEvents, AreBegunByMembersWhereNobodyLeads)
{
    GoTo(1);
    // The Forest's leader is made up and doesn't play, which is the case in which an ordinary
    // member such as Beth may begin a set. BethJoins shows the opposite, where Ann leads and Beth
    // is refused.
    AddForest();
    EXPECT_EQ(Run("BethBegins", beth), 0);
}
