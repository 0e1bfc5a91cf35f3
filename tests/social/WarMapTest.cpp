// The members of an alliance take a rival's map together, in whatever order they hear of each other's fights.
#include "backend/QV_GameScores.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "engine/data/DateTime.h"
#include "engine/scene/SceneObject.h"
#include "fight/episodes/EpisodeData.h"
#include "game/GameManager.h"
#include "modes/events/EventData.h"
#include "modes/story/MapPayments.h"
#include "player/PlayerData.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/rewards/RewardLedger.h"
#include "social/war/ActiveMemberInfo.h"
#include "social/war/FightScore.h"
#include "social/war/WarMapData.h"
#include "support/Frames.h"

#include <atomic>
#include <gtest/gtest.h>

// Checks the map of an alliance war as several members' games see it. Leaderboard scores, each
// holding one fight packed into a number, go into a map through ReceiveScores, while PackShared
// and Merge carry what one game knows to another. The status of a node follows from both sources
// and from the place that the player has entered. Some tests set the static user name, the game
// instance or the clock, which other tests share, and have to reset them at the end.
TEST(WarFightScore, HoldsAFightInOneNumber)
{
    const FightScore score{.points = 1234, .node = 7, .damage = 45.5, .isWon = true, .attempts = 2};
    // The whole part is the points. In the decimals, 7 is the node and 4550 the damage of 45.5,
    // followed by the rest of the fight.
    EXPECT_DOUBLE_EQ(score.Pack(), 1234.0000745503201);
    // A double holds about 16 digits, so the more the points take up, the fewer are left for the
    // decimals. The highest values here, such as 4095 points at node 999, are the hardest to read
    // back exactly.
    for (const double points : {0.0, 1.0, 110.0, 1023.0, 2047.0, 4095.0})
        for (const int node : {0, 7, 11, 999})
            for (const double damage : {0.0, 12.34, 99.99}) {
                const FightScore told{.points = points,
                                      .node = node,
                                      .damage = damage,
                                      .isWon = node == 7,
                                      .attempts = 9,
                                      .isInFight = true};
                const std::optional<FightScore> read = FightScore::Read(told.Pack());
                ASSERT_TRUE(read);
                EXPECT_EQ(read->points, points);
                EXPECT_EQ(read->node, node);
                // The damage is kept in hundredths, and packing may lose one of them.
                EXPECT_NEAR(read->damage, damage, 0.011);
                EXPECT_EQ(read->isWon, told.isWon);
                EXPECT_EQ(read->attempts, 9);
                EXPECT_TRUE(read->isInFight);
            }
    for (const double none : {0.0, -5.0, 1e9}) EXPECT_FALSE(FightScore::Read(none)) << none;
}

TEST(WarMembers, TellWhomTheyBring)
{
    ActiveMemberInfo member("Ann");
    DefendingCharacterData defender;
    defender.m_level = 7;
    defender.m_NodeID = 10;
    // The second defender has been given no node, so it is kept in the list but doesn't count as
    // placed.
    member.m_ListOfDefendingCharacters = {defender, {}};
    member.m_ListOfAttackingCharaters.resize(1);
    const ActiveMemberInfo read("Ann", member.Pack());
    EXPECT_EQ(read.DefendersPlaced(), 1);
    ASSERT_TRUE(read.GetDefenderAtNode(10));
    EXPECT_EQ(read.GetDefenderAtNode(10)->m_level, 7);
    // Asking for node -1 must not find the defender who stands nowhere.
    EXPECT_FALSE(read.GetDefenderAtNode(-1));
    EXPECT_EQ(read.m_ListOfAttackingCharaters.size(), 1u);
    // The number in the text must not decide how much memory is taken: at most 10 defenders are
    // created.
    EXPECT_LE(ActiveMemberInfo("Eve", "Eve$!1000000$!").m_ListOfDefendingCharacters.size(), 10u);
}

namespace {

// Sets up a war event and gives each test as many maps as it needs. Each map made here stands for
// one member's game: they share the event, but not what they have heard.
class WarMap : public testing::Test
{
protected:
    WarMap()
    {
        event->mode = eGameMode::ALLIANCE_WAR;
        event->league = std::make_shared<QV_League>();
    }
    std::shared_ptr<WarMapData> Make() const
    {
        return std::make_shared<WarMapData>(*event, EpisodeData::LoadFromFile("34_AllianceWars/Battlefield"));
    }
    // Plays the part of the leaderboard: each pair becomes a won fight of 110 points at the first
    // attempt. Nothing checks whether the node could be reached, so tests can let friends win
    // anywhere.
    static void Hear(WarMapData& map, const std::vector<std::pair<const char*, int>>& won)
    {
        QV_GameScores scores;
        for (const auto& [who, node] : won)
            scores.global.push_back(
                {.userName = who,
                 .score = FightScore{.points = 110, .node = node, .isWon = true, .attempts = 1}.Pack()});
        map.ReceiveScores(scores);
    }
    static std::vector<int> Captured(const WarMapData& map)
    {
        std::vector<int> nodes;
        for (int node = 0; node < map.TotalNodes(); ++node)
            if (map.IsCaptured(node)) nodes.push_back(node);
        return nodes;
    }
    static eStatus StatusOf(const WarMapData& map, int node) { return map.GetNodeStatus({.node = node}); }

    // Declared last, but created before the body of the constructor runs, which fills it.
    std::shared_ptr<EventData> event = std::make_shared<EventData>();
};

}

TEST_F(WarMap, IsTheSameForAllInWhateverOrderTheyHearOfIt)
{
    const auto ann = Make(), bo = Make(), cy = Make();
    Hear(*ann, {{"Ann", 0}});
    // The second score replaces Ann's first one on the leaderboard. The map itself must remember
    // that node 0 was captured.
    Hear(*ann, {{"Ann", 1}}); // the leaderboard contains only each player's last fight
    Hear(*bo, {{"Ann", 1}, {"Bo", 2}});
    // Both texts are packed before either merge, so each holds one side's knowledge only: nodes 0
    // and 1 in Ann's, 1 and 2 in Bo's. Merging must give 0, 1 and 2 on both sides.
    const std::string anns = ann->PackShared(), bos = bo->PackShared();
    EXPECT_TRUE(ann->Merge(bos));
    EXPECT_TRUE(bo->Merge(anns));
    // The repeated text stands for a message that arrives twice, which must change nothing.
    for (const std::string& text : {anns, bos, anns}) cy->Merge(text);
    for (const auto& map : {ann, bo, cy}) EXPECT_EQ(Captured(*map), (std::vector<int>{0, 1, 2}));
    // Counts in the text alone, without a map.
    EXPECT_EQ(WarMapData::CapturedIn(cy->PackShared()), 3);
    EXPECT_FALSE(ann->Merge(bos)) << "that is nothing new";
    EXPECT_FALSE(ann->Merge("nonsense"));
    ann->Merge("1#x#0#0#0#|NPD|0|0|0|3|990;30;0;0|#|IFU|,99;Eve;99999999999;1,#");
    EXPECT_EQ(Captured(*ann).size(), 3u) << "there is no such node";
}

TEST_F(WarMap, LeavesTheOtherWaysToTheOthers)
{
    const auto map = Make();
    for (const int first : {0, 1, 2}) EXPECT_EQ(StatusOf(*map, first), eStatus::UNLOCKED) << first;
    EXPECT_EQ(StatusOf(*map, 5), eStatus::LOCKED);
    // Bo's win counts although nothing before node 3 has been captured in this game, and it opens
    // both ways behind the node.
    Hear(*map, {{"Bo", 3}});
    EXPECT_EQ(StatusOf(*map, 5), eStatus::UNLOCKED);
    EXPECT_EQ(StatusOf(*map, 6), eStatus::UNLOCKED);
    ASSERT_TRUE(map->EnterNode(5));
    // The same news again: it must not throw the player out of node 5. Now that the player has
    // chosen this way, node 6 is left to the others.
    Hear(*map, {{"Bo", 3}});
    EXPECT_EQ(StatusOf(*map, 5), eStatus::ACTIVE);
    EXPECT_EQ(StatusOf(*map, 6), eStatus::INVALID);
    Hear(*map, {{"Bo", 6}});
    EXPECT_EQ(StatusOf(*map, 6), eStatus::COMPLETED) << "what is captured is so for all";
}

TEST_F(WarMap, StaysOpenWhereSomebodyHasLeftAFight)
{
    const auto map = Make();
    // Entering a node doesn't win it. The second call moves the player on, and the first node
    // becomes available to everybody again.
    for (const int place : {0, 1}) ASSERT_TRUE(map->EnterNode(place));
    EXPECT_EQ(StatusOf(*map, 0), eStatus::UNLOCKED)
        << "the player stands at the second place only, so the first one should be free";
    EXPECT_EQ(StatusOf(*map, 1), eStatus::ACTIVE);
    EXPECT_EQ(StatusOf(*map, 3), eStatus::LOCKED) << "the way there leads past the first";
}

/// While the player fights for one of the last two nodes, a friend takes the other. The player must get the reward for
/// the whole map, too.
TEST_F(WarMap, PaysForTheWholeMapThoughAFriendTookTheLastNode)
{
    GameManager game;
    // The code under test finds its services through this pointer, so it has to be set while the
    // game object on the stack is alive.
    GameManager::m_instance = &game;
    game.Make<PlayerData>();
    game.Make<PlayerProgressionData>();
    game.Make<RewardLedger>();
    QV_AsyncMultiplayer::userName = "Ann";
    // A reference to the list itself, which keeps growing over both rounds. That's why each round
    // compares it with the size it had before.
    const auto& shown = MapPayments::UnshownOf(eGameMode::ALLIANCE_WAR).titled;
    for (const bool isLast : {false, true}) {
        const auto map = Make();
        const int places = map->TotalNodes();
        // With 12 places, Bo takes 0 to 9, the player fights for 10, and 11 is left for Bo.
        for (int place = 0; place < places - 2; ++place) Hear(*map, {{"Bo", place}});
        ASSERT_TRUE(map->EnterNode(places - 2));
        map->HandleWin();
        map->untold.clear(); // as if the servers had confirmed the win
        const size_t before = shown.size();
        // In the second round, this first news after the player's win already contains Bo's
        // capture of the last place. In the first round it only repeats his place 0, and the map
        // stays unfinished.
        Hear(*map, {{"Ann", places - 2}, {"Bo", isLast ? places - 1 : 0}});
        // Now the map is complete in both rounds. Where the reward has already been noted, hearing
        // the same scores again must not add a second one.
        Hear(*map, {{"Ann", places - 2}, {"Bo", places - 1}});
        EXPECT_EQ(shown.size(), before + (isLast ? 1 : 0));
    }
    // Both are static and outlive the test. The pointer would otherwise refer to a game that no
    // longer exists.
    QV_AsyncMultiplayer::userName.clear();
    GameManager::m_instance = nullptr;
}

/// If the game was closed during a fight, the leaderboard still shows the player in the ring. After the next start, the
/// game must know that the fight is over.
TEST_F(WarMap, KnowsThatAFightEndedWithTheGame)
{
    QV_AsyncMultiplayer::userName = "Ann";
    QV_GameScores scores;
    // An entry as the leaderboard would keep it from a fight that was never finished.
    scores.global.push_back({.userName = "Ann", .score = FightScore{.node = 1, .isInFight = true}.Pack()});
    const auto map = Make();
    map->ReceiveScores(scores);
    EXPECT_FALSE(map->IsInRing()) << "the player would keep each place by only looking at it";
    // Only an attempt that began in this run of the game makes the same entry believable.
    map->BeginAttempt({.node = 1, .attempts = 1, .isInFight = true});
    map->ReceiveScores(scores);
    EXPECT_TRUE(map->IsInRing()) << "the player is on the way into this fight";
    QV_AsyncMultiplayer::userName.clear();
}

/// Each further attempt at a node brings fewer points, but attempts that the servers haven't answered must not count.
TEST_F(WarMap, CountsNoAttemptThatNobodyHasAnswered)
{
    QV_AsyncMultiplayer::userName = "Ann";
    const auto map = Make();
    // NextAttempt only works out the next attempt. Asking for it doesn't count it, so dropping it
    // leaves the number at 1.
    const FightScore first = map->NextAttempt();
    EXPECT_EQ(first.attempts, 1);
    map->DropAttempt(first);
    EXPECT_EQ(map->NextAttempt().attempts, 1);
    QV_GameScores scores;
    // The leaderboard contains the attempt, so it has reached the servers after all.
    scores.global.push_back({.userName = "Ann", .score = first.Pack()});
    map->ReceiveScores(scores);
    EXPECT_EQ(map->NextAttempt().attempts, 1);
    // BeginAttempt is what counts: the attempt now under way is number 1, so the next one is 2.
    map->BeginAttempt(map->NextAttempt());
    EXPECT_EQ(map->NextAttempt().attempts, 2);
    QV_AsyncMultiplayer::userName.clear();
}

/// The shared map may contain a member's older note of a fight. If the leaderboard says that the fight is over, the
/// note doesn't count.
TEST_F(WarMap, AMemberWhoHasLeftTheRingStaysOut)
{
    // The clock below reads this variable by reference, so the test can let time pass. The clock
    // must be reset before the variable goes out of scope.
    std::atomic<double> now = 1'760'000'000.0;
    DateTime::SetClock([&now] { return DateTime::FromUnixSeconds(now); });
    const auto ann = Make(), bo = Make();
    const auto hear = [](WarMapData& map, bool isInFight) {
        QV_GameScores scores;
        scores.global.push_back({.userName = "Eve", .score = FightScore{.node = 1, .isInFight = isInFight}.Pack()});
        map.ReceiveScores(scores);
    };
    hear(*ann, true);
    const std::string noted = ann->PackShared();
    bo->Merge(noted);
    EXPECT_TRUE(bo->GetInFightUserAtNode(1));
    // Makes Bo's news from the leaderboard 90 seconds newer than Ann's note. The order of these
    // times decides, not the order of arrival: the note is merged last and still loses.
    now += 90.0;
    hear(*bo, false);
    bo->Merge(noted);
    EXPECT_FALSE(bo->GetInFightUserAtNode(1));
    DateTime::SetClock({});
}

TEST_F(WarMap, IsClosedAfterTheBattle)
{
    constexpr int64_t end = 1'760'000'000;
    // The end of the war comes from the league's settings, in seconds.
    event->league->extrasConfigs = {Json::Members{{"war_end_ts", end}}};
    const auto map = Make();
    auto& host = SceneObject::Create("Host").Add<Component>();
    // The very second of the end still belongs to the war, and one second later the map is closed.
    for (const int late : {0, 1}) {
        DateTime::SetClock([late] { return DateTime::FromUnixSeconds(static_cast<double>(end + late)); });
        // Begins as true, so the routine has to refuse actively. It writes to this variable while
        // it runs, so the test must wait for its end before the variable disappears.
        bool mayPass = true;
        const RoutineHandle asks = host.StartRoutine(map->CheckMayPass(mayPass));
        EXPECT_TRUE(RunFramesUntil([&] { return !asks.IsRunning(); }));
        EXPECT_EQ(mayPass, late == 0);
    }
    host.Object().DestroyNow();
    DateTime::SetClock({});
}
