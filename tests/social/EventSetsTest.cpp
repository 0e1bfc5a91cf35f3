// The data that members of an alliance share about the sets that they play together.
#include "fight/episodes/BattleGroupEpisodeData.h"
#include "game/GameManager.h"
#include "items/ItemInfo.h"
#include "items/kinds/eCurrency.h"
#include "modes/events/EventData.h"
#include "social/events/AllianceEventProgressionData.h"
#include "social/events/CooperativeTargets.h"
#include "social/events/EventSetData.h"
#include "social/events/FightProgression.h"

#include <gtest/gtest.h>

// Checks that the games of an alliance's members come to the same view of a shared set, although
// each one hears the news in a different order. The usual path is to fill nodes, groups or
// targets, pack them into text, load or merge that text elsewhere and compare the results. Text
// may arrive late, twice or damaged, so merging has to bear repetition and loading has to drop
// what makes no sense. Other tests cover time limits, prices and limits on items. Several of them
// read the episode file LongNight and depend on its maps, rewards and prices.
TEST(EventSets, NodesAddUpWhateverIsToldLast)
{
    BattleGroupNodeData anns, bos;
    // Contributions of one player within one game add up: 30 and 20 make 50. The first name
    // contains ':' and '#', which also separate the fields of the packed text, so a name must not
    // break it.
    anns.UpdateUserContribution("ann", "Ann: the #1", 30, eStatus::ACTIVE);
    anns.UpdateUserContribution("ann", "Ann", 20, eStatus::ACTIVE);
    bos.UpdateUserContribution("bo", "Bo", 70, eStatus::COMPLETED);
    bos.UpdateUserContribution("ann", "Ann", 10, eStatus::ACTIVE); // Bo's game knows an older contribution of Ann's
    // The merges work on copies, so that anns and bos can still be packed as they were before
    // either side heard of the other.
    BattleGroupNodeData one = anns, other = bos;
    // For a member whom both sides know, the merge keeps the greater score instead of adding:
    // Ann's 50 against 10 stays 50, and with Bo's 70 the node has 120. Adding would give 130 and
    // would grow with every repeated message.
    one.Merge(BattleGroupNodeData::LoadNodeData(bos.PackNodeData()));
    other.Merge(BattleGroupNodeData::LoadNodeData(anns.PackNodeData()));
    for (const BattleGroupNodeData& node : {one, other}) {
        EXPECT_TRUE(node.IsCompleted());
        EXPECT_EQ(node.TotalScore(), 120);
        EXPECT_EQ(node.ResultOf("ann")->score, 50);
    }
    // Text from another game may hold values that no contribution could produce. Such a text must
    // not complete a node, and a score of -500 counts as 0.
    EXPECT_FALSE(BattleGroupNodeData::LoadNodeData("9:eve:x:y:eve#-5#Eve#:").IsCompleted());
    EXPECT_EQ(BattleGroupNodeData::LoadNodeData("2::-1:-1:eve#-500#Eve#:").TotalScore(), 0)
        << "nobody takes points away";
}

TEST(EventSets, AnUnfinishedMapCostsWhatItWasWorth)
{
    EventSetScoring scoring;
    std::vector<BattleGroupData> groups(2);
    for (BattleGroupData& group : groups) group.CompletionPoints = 500;
    groups[0].PercentageCompletion = 100;
    groups[1].PercentageCompletion = 50;
    scoring.OnEventSetCompleted(groups);
    // The result is 0.333 * 500: one completed map's worth, to which the half finished second map
    // adds nothing in the end.
    EXPECT_DOUBLE_EQ(scoring.Performance, 166.5);
    EventSetScoring next;
    next.Begin(&scoring, 4000);
    // The performance of the set before is added to the prestige that the new set begins with:
    // 4000 + 166.5.
    EXPECT_DOUBLE_EQ(next.EffectivePrestige(), 4166.5);
    // The multiplier is the effective prestige divided by the given one, kept to two decimals:
    // 4166.5 / 2000 = 2.08325 becomes 2.08. It never falls below 1.0, as 4166.5 / 9000 would, and
    // a prestige of 0 must not lead to a division by zero.
    EXPECT_DOUBLE_EQ(next.GetDifficultyMultiplier(2000), 2.08);
    EXPECT_DOUBLE_EQ(next.GetDifficultyMultiplier(9000), 1.0);
    EXPECT_DOUBLE_EQ(next.GetDifficultyMultiplier(0), 1.0);
}

TEST(EventSets, SurviveTheirText)
{
    const auto episode = BattleGroupEpisodeData::LoadFromFile("35_AllianceEvents/LongNight");
    ASSERT_TRUE(episode);
    EventSetData set;
    set.id = 2;
    set.AddBattleGroup(1, *episode);
    // The same map may be added twice. Each call makes a group of its own, so the set has two
    // groups, and only the second one is played here.
    set.AddBattleGroup(1, *episode);
    set.m_BattleGroupList[1].userBattleGroupScore[3].UpdateUserContribution("ann", "Ann", 40, eStatus::COMPLETED);
    // Measure brings the group up to date with its nodes, and the points of the members are then
    // gathered from the whole list of groups.
    set.m_BattleGroupList[1].Measure(*episode->GetDifficulty(1));
    set.Scoring.AddPointsOfNodes(set.m_BattleGroupList);
    set.m_Status = eEventSetStatus::EXPIRED;
    set.m_StartTimeStamp = 1'766'640'000;
    const EventSetData read = EventSetData::LoadEventSet(set.PackEventSet());
    // Comparing the packed texts finds any packed field that gets lost in reading. A field that
    // PackEventSet leaves out wouldn't be noticed here, so a new field needs a check of its own,
    // like the ones below.
    EXPECT_EQ(read.PackEventSet(), set.PackEventSet());
    EXPECT_EQ(read.m_BattleGroupList.size(), 2u);
    EXPECT_EQ(read.Scoring.PointsOf("ann"), 40.0);
    EXPECT_TRUE(EventSetData::LoadEventSet("nonsense").m_BattleGroupList.empty());
}

TEST(EventSets, EndWithTheirEvent)
{
    constexpr int64_t minute = 60, day = 24 * 60 * minute;
    // With a whole day left, the end of the event doesn't shorten the set, so this is the ordinary
    // duration.
    const int64_t now = GameManager::TimeInSeconds(), usual = EventSetData::Duration(now + day);
    EXPECT_GT(usual, 20 * minute);
    // If the event ends sooner, the set lasts only until then. The tolerance of 2 seconds is for
    // the clock, which may move on between the two readings of the time.
    EXPECT_NEAR(EventSetData::Duration(now + 10 * minute), 10 * minute, 2);
    // Minutes are rounded up: the 30 seconds that are left count as 1 minute.
    EXPECT_EQ(EventSetData::MinutesOf(EventSetData::Duration(now + 30)), 1) << "nobody begins one for 0 minutes";
}

TEST(EventSets, EachFurtherGroupPaysTheNextPrice)
{
    const auto episode = BattleGroupEpisodeData::LoadFromFile("35_AllianceEvents/LongNight");
    EventSetData set;
    set.AddBattleGroup(0, *episode);
    EXPECT_TRUE(set.GetCosting().empty()) << "an alliance without money begins like that";
    // The first group on map 0 was free. From here on, the groups cost money, and the set's
    // costing becomes the sum, 1300.
    for (const int map : {0, 2}) set.AddBattleGroup(map, *episode);
    EXPECT_EQ(set.GetCosting(), (AllianceWallet::Price{{eCurrency::Cash, 1300}})) << "a treasury takes no gold";
    const MapCosting map{0, {{eCurrency::Cash, {5, 7}}, {eCurrency::Cash, {90}}}};
    // The total for two groups is 5 + 7 = 12. GetCost counts from 0, so 0 and 1 have prices, and 2
    // lies past the end of the list and gives an empty price rather than repeating the last one.
    EXPECT_EQ(map.GetTotalCost(2), (AllianceWallet::Price{{eCurrency::Cash, 12}}));
    EXPECT_TRUE(map.GetCost(2).empty());
}

TEST(EventSets, PromiseTheSameInEachMembersGame)
{
    // The episode is loaded anew in each call, as two members' games would do it. An amount drawn
    // by chance while loading would differ between the two lists. Since at(0) throws on an empty
    // list, each map must also have at least one reward for its completion.
    const auto cash = [] {
        std::vector<int> amounts;
        const auto episode = BattleGroupEpisodeData::LoadFromFile("35_AllianceEvents/LongNight");
        for (int map = 0; map < episode->GetValidDifficultyCount(); ++map)
            amounts.push_back(episode->GetDifficulty(map)->m_completionReward.m_ItemList.at(0).m_quantity);
        return amounts;
    };
    EXPECT_EQ(cash(), cash());
}

TEST(EventSets, CountTheItemsOfOneSet)
{
    const ItemInfo kit(eItemCategory::HEAL_REVIVE_KIT, 2, -1, 1, 0), other(eItemCategory::HEAL_REVIVE_KIT, 1, -1, 1, 0);
    EventSetItemsUsage usage;
    usage.Load("3;6.2.-1.1;");
    // The category is set by hand so that the loaded entry surely stands for the same kind of item
    // as kit. The two kits differ in their second number only.
    usage.items.front().Item = eItemCategory::HEAL_REVIVE_KIT;
    EXPECT_FALSE(usage.Use(kit, 1)) << "the player isn't in the event";
    usage.bActive = true;
    // The use that was refused above must not have been counted: kit allows a single use, and that
    // one is still available.
    EXPECT_TRUE(usage.CanUseItem(kit));
    EXPECT_TRUE(usage.Use(kit, 1));
    EXPECT_FALSE(usage.CanUseItem(kit));
    EXPECT_TRUE(usage.CanUseItem(other));
    // The uses of one item don't touch the other's. Five at once are accepted here, and after them
    // this item is used up as well.
    EXPECT_TRUE(usage.Use(other, 5));
    EXPECT_FALSE(usage.CanUseItem(other));
}

/// A game that is closed before it knows which set is running must still save which items the player has used up in it.
TEST(EventSets, DontForgetWhatWasUsedUp)
{
    const auto event = std::make_shared<EventData>();
    event->league = std::make_shared<QV_League>();
    const std::string used = "&&Night:1:0:2&1=7;&Hill&",
                      saved = "Oaks:0" + used; // older versions of the game saved which sets were paid
    AllianceEventProgressionData way(*event, BattleGroupEpisodeData::LoadFromFile("35_AllianceEvents/LongNight"));
    EXPECT_TRUE(way.Load(saved));
    // The leading "Oaks:0" is read without complaint but not written again, while the rest returns
    // unchanged, although no set has been loaded yet.
    EXPECT_EQ(way.Pack(), used);
    // This works on the text alone. The two fields about the set Night are emptied, Oaks joins
    // Hill in the list after them, and the leading field stays as it was.
    EXPECT_EQ(AllianceEventProgressionData::AfterLeaving(saved, "Oaks"), "Oaks:0&&&&Hill,Oaks&");
}

/// Members may hear of Ann's next fight before they know the result of the last one. They must see her at one node
/// only.
TEST(EventSets, ShowEachMemberAtOneNodeOnly)
{
    const int64_t now = GameManager::TimeInSeconds();
    BattleGroupData group;
    group.userBattleGroupScore[3].UpdateActiveuserDetails("ann", now - 40, now + 200);
    EXPECT_TRUE(group.IsFoughtFor(3));
    // Ann's entry at node 3 is neither removed nor expired, as it still has 200 seconds left. It
    // stops counting because she began at node 4 later, 5 seconds ago instead of 40. So the group
    // has to compare the nodes with each other, and one node alone can't answer this. Bo's fight
    // changes nothing about Ann's.
    group.userBattleGroupScore[4].UpdateActiveuserDetails("ann", now - 5, now + 235);
    group.userBattleGroupScore[5].UpdateActiveuserDetails("bo", now - 1, now + 239);
    EXPECT_FALSE(group.IsFoughtFor(3));
    EXPECT_TRUE(group.IsFoughtFor(4) && group.IsFoughtFor(5));
}

TEST(EventSets, WaitForNobodyWhoCameWhileTheClockWasAhead)
{
    constexpr int64_t hour = 3600, moment = 5;
    const int64_t now = GameManager::TimeInSeconds();
    BattleGroupNodeData node;
    // A start 5 seconds in the future is still believed, since clocks differ a little. A start an
    // hour ahead is not, even though its end hasn't passed either.
    node.UpdateActiveuserDetails("ann", now + moment, now + 270); // the clock of Ann's game is a little ahead
    EXPECT_TRUE(node.IsTaken());
    node.UpdateActiveuserDetails("ann", now + hour, now + hour + 270);
    EXPECT_FALSE(node.IsTaken()) << "the set would go on for that hour, and nobody would be paid";
}

TEST(EventSets, TellMembersFromNodes)
{
    const auto episode = BattleGroupEpisodeData::LoadFromFile("35_AllianceEvents/LongNight");
    EventSetData set;
    set.AddBattleGroup(0, *episode);
    BattleGroupData& group = set.m_BattleGroupList[0];
    BattleGroupNodeData won;
    won.UpdateUserContribution("3", "Three", 10, eStatus::COMPLETED);
    // The member's id is "3", so a key for a member could be mistaken for one of node 3. The last
    // two entries must be ignored: the map has no node 99, and "Nights" is another event whose id
    // merely begins with "Night".
    const BattleGroupData::Texts saved{{group.GetKeyForUserStats("Night", "3"), "10@0@"},
                                       {group.GetKeyForNode("Night", 1), won.PackNodeData()},
                                       {"Night:0:0:99", won.PackNodeData()},
                                       {"Nights:0:0:2", won.PackNodeData()}};
    EXPECT_TRUE(group.ReceiveSharedData(saved, "Night", *episode->GetDifficulty(0)));
    EXPECT_FALSE(group.ReceiveSharedData(saved, "Night", *episode->GetDifficulty(0))) << "that is nothing new";
    EXPECT_TRUE(group.HasJoined("3"));
    // Only node 1 has been stored. The member's own text must not have created a node 3.
    EXPECT_EQ(group.userBattleGroupScore.size(), 1u);
    EXPECT_TRUE(group.IsCompleted(1));
}

TEST(BattleGroupEpisode, SurvivesItsText)
{
    const auto episode = BattleGroupEpisodeData::LoadFromFile("35_AllianceEvents/LongNight");
    ASSERT_TRUE(episode);
    EXPECT_EQ(episode->GetValidDifficultyCount(), 4);
    const std::string text = episode->Pack();
    BattleGroupEpisodeData read;
    read.Load(text);
    // Written without EXPECT_EQ, so that a failure doesn't print both long texts.
    EXPECT_TRUE(read.Pack() == text);
    EXPECT_EQ(read.m_difficulty.size(), 4u);
    EXPECT_GT(read.m_difficulty[2].m_conquerorReward.Count(), 0);
    // Empty texts still give an episode, only one without maps. A huge number at the start of a
    // text must not create that many maps: 13 is the limit.
    EXPECT_TRUE(BattleGroupEpisodeData::Create("", "", "")->m_difficulty.empty());
    EXPECT_LE(BattleGroupEpisodeData::Create("100000002;x2;", "", "")->m_difficulty.size(), 13u);
}

TEST(BattleGroupEpisode, LeadsEveryGroupToTheEndOfItsMap)
{
    const auto episode = BattleGroupEpisodeData::LoadFromFile("35_AllianceEvents/LongNight");
    for (int index = 0; index < episode->GetValidDifficultyCount(); ++index) {
        const EpisodeDifficulty& map = *episode->GetDifficulty(index);
        BattleGroupData group;
        int steps = 0, atFirst = 0;
        // Plays the map in rounds, winning every open node in each. If some node can't be reached,
        // the status never becomes COMPLETED, and the limit of 20 rounds ends the loop instead of
        // letting it hang.
        for (; group.Status != eBattleGroupStatus::COMPLETED && steps < 20; ++steps) {
            // The open nodes are collected before any of them is won. Otherwise a win could open
            // the next node within the same round, and atFirst would count too many.
            std::vector<int> open;
            for (int node = 0; node < static_cast<int>(map.Nodes.size()); ++node)
                if (!group.IsCompleted(node) && group.IsReached(node, map, true)) open.push_back(node);
            if (steps == 0) atFirst = static_cast<int>(open.size());
            for (const int node : open)
                group.userBattleGroupScore[node].UpdateUserContribution("ann", "", 1, eStatus::COMPLETED);
            // The loop's condition depends on this call: winning nodes alone doesn't change the
            // status of the group.
            group.Measure(map);
        }
        EXPECT_LT(steps, 20) << index;
        EXPECT_GE(atFirst, 2) << "two friends begin at once";
    }
}

TEST(CooperativeTargets, KnowWhatAllMembersHaveTaken)
{
    using Status = CooperativeTarget::eStatus;
    // Three games that begin with the same two targets. The newcomer's hears of everything from
    // Bo's game only.
    CooperativeTargets anns{{{.FightIndex = 1}, {.FightIndex = 4}}}, bos = anns, newcomers = anns;
    anns.targets[0].UpdatePlayerList({.userName = "ann", .score = 300, .name = "Ann"});
    anns.targets[0].Status = Status::started;
    bos.targets[0].UpdatePlayerList({.userName = "bo", .score = 500, .name = "Bo~{;$#|", .bUGEDefeated = true});
    bos.targets[0].Status = Status::completed;
    // Packed before Ann's game hears from Bo's, so this text holds her own 300 points only.
    const std::string told = anns.PackCommonData();
    EXPECT_TRUE(anns.LoadCommonData(bos.PackCommonData()));
    EXPECT_TRUE(bos.LoadCommonData(told));
    EXPECT_FALSE(bos.LoadCommonData(told)) << "that is nothing new";
    // Bo's text passes on Ann's part too, so one message is enough to reach 300 + 500 = 800. It
    // must also survive the separators in Bo's name.
    EXPECT_TRUE(newcomers.LoadCommonData(bos.PackCommonData()));
    for (const CooperativeTargets& all : {anns, bos, newcomers}) {
        EXPECT_EQ(all.targets[0].Score(), 800);
        EXPECT_TRUE(all.targets[0].IsCompleted());
        EXPECT_EQ(all.CurrentTarget()->FightIndex, 4);
        EXPECT_EQ(all.GetTotalPlayerList().size(), 2u);
    }
    // Either outcome is fine: the text is refused as a whole, or it is accepted without the
    // negative score. The score is looked at only if loading reports a change.
    EXPECT_FALSE(bos.LoadCommonData(R"({"4": "4;99;0;eve#-7#Eve#x#0#$", "7": "7;1;0;"})") &&
                 bos.targets[1].Score() < 0);
}

TEST(FightProgression, HoldsAPlaceInOneNumber)
{
    // The score loses its fraction, 5.7 becoming 5, because the decimals are needed for the place.
    EXPECT_DOUBLE_EQ((FightProgression{.fight = 2}.FormatScore(5.7)), 5.000021001);
    for (const int group : {0, 9})
        for (const int fight : {0, 7, 999}) {
            const FightProgression place{.group = group, .fight = fight, .status = eStatus::ACTIVE, .isInFight = true};
            // With fight 0 the score is 0 as well, and the place must still be readable. So the
            // decimals can't all be zero, or the result would be the 0.0 that means no place
            // below.
            const auto read = FightProgression::GetProgression(place.FormatScore(fight));
            ASSERT_TRUE(read) << group << " " << fight;
            EXPECT_EQ(read->group, group);
            EXPECT_EQ(read->fight, fight);
            EXPECT_EQ(read->status, eStatus::ACTIVE);
            EXPECT_TRUE(read->isInFight && !read->hasWon);
        }
    // A plain score such as 7.0 has no decimals and therefore tells no place.
    for (const double none : {-1.0, 0.0, 7.0, 1e300}) EXPECT_FALSE(FightProgression::GetProgression(none)) << none;
}
