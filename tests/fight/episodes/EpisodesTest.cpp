// Episodes: their maps, their texts, and the conditions for entering a node.
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/ModeProgression.h"
#include "fight/kinds/eMoveGender.h"
#include "fight/kinds/eMyButton.h"
#include "roster/CharacterDataSummary.h"
#include "roster/StarterRoster.h"
#include "roster/master/OpponentChoice.h"
#include "support/DataFiles.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

/// A map with this number of fights. `links` says which nodes follow each node, as m_nodeLinkData does: in
/// "081;084;183;285;184;385;", nodes 1 and 2 follow node 0, and node 3 follows node 1.
EpisodeData Map(size_t nodes, const std::string& links)
{
    EpisodeData episode;
    episode.m_difficulty[0].Nodes.resize(nodes);
    episode.m_nodeLinkData = links;
    // Init comes last, because it works out parents, children and positions from the nodes and the
    // text set above.
    episode.Init();
    return episode;
}

// Makes a copy, so that the rank of 1 and level of 2 set here don't change the roster's own
// character. The name must be one from the starter roster, since the result is dereferenced at
// once. The eligibility cases below count on this rank and level.
std::shared_ptr<CharacterDetails> Wrestler(const std::string& name)
{
    auto wrestler = std::make_shared<CharacterDetails>(*StarterRoster().GetCharacterDetailsNameString(name));
    wrestler->InitCharacterDetailsForRankAndLevel(1, 2);
    return wrestler;
}

}

TEST(Episodes, LayOutTheirMaps)
{
    // The map has only nodes 0 and 1. The text goes on after the link between them, and the rest
    // must neither add to their lists nor break the reading.
    const EpisodeData episode = Map(2, "081;084;185;184;86;083;1083;2084;183;1283;25");
    const std::vector<EpisodeNode>& nodes = episode.m_difficulty[0].Nodes;
    EXPECT_THAT(nodes[0].m_childrenID, ElementsAre(1));
    EXPECT_THAT(nodes[1].m_parentID, ElementsAre(0));
    EXPECT_EQ(nodes[0].m_positions, Vec2(0.0f, 0.0f));
    EXPECT_EQ(nodes[1].m_positions, Vec2(6.0f, -15.0f));
    EXPECT_EQ(nodes[0].m_eBranchNodeType, eBranchNodeType::START_NODE);
    EXPECT_EQ(nodes[1].m_eBranchNodeType, eBranchNodeType::END_NODE);
    // This holds even for a map that is a single line from start to end.
    EXPECT_TRUE(episode.m_IsBranchNode);
}

TEST(Episodes, CloseTheWaysThatWerentTaken)
{
    const EpisodeData episode = Map(5, "081;084;183;285;184;385;284;383;486;");
    const EpisodeDifficulty& map = episode.m_difficulty[0];
    // After going from node 0 to node 1, node 2 is closed because it was the other choice, and
    // node 4 because only node 2 leads there. Node 3 stays open, as it can be reached from node 1
    // as well.
    EXPECT_THAT(map.GetInvalidChildren(0, 1), ElementsAre(2, 4));
    EXPECT_TRUE(map.GetValidChild(3, 1));
    EXPECT_FALSE(map.GetValidChild(4, 1));
    // Here node 2 leads back to node 0. The search for closed nodes has to come to an end all the
    // same, and finds none, since no node offers a second way.
    const EpisodeData circle = Map(3, "081;084;185;184;285;284;086;");
    EXPECT_THAT(circle.m_difficulty[0].GetInvalidChildren(0, 1), IsEmpty()) << "a map from outside may lead in circles";
}

TEST(Episodes, KnowWhichNodesChangeOthers)
{
    EpisodeData episode;
    episode.m_difficulty[0].Nodes.resize(3);
    // The text has numbers such as 7, for which a map of three nodes has no place. They must not
    // end up among the influencers or lead to a read outside the list.
    episode.m_nodeInfluenceData = "EASYinf1;2inf3;0inf4;1inf2;1inf3;7inf0;MEDIUMinf1;inf0;HARD";
    episode.Init();
    const std::vector<EpisodeNode>& nodes = episode.m_difficulty[0].Nodes;
    EXPECT_THAT(nodes[2].m_InfluenceData.m_influencers, ElementsAre(0, 1));
    EXPECT_TRUE(nodes[0].InfluenceValid() && nodes[1].InfluenceValid());
    // Node 2 is the one that waits for others, here nodes 0 and 1, and nothing has been done yet
    // to make it valid.
    EXPECT_FALSE(nodes[2].InfluenceValid());
}

TEST(Episodes, AreKeptAsAText)
{
    StarterRoster();
    EpisodeData episode;
    episode.m_episodeName = "Night";
    episode.m_traversalCost = 5;
    episode.m_storyLine = eStoryLineTypes::EVENT_2;
    EpisodeDifficulty& map = episode.m_difficulty[0];
    map.m_targetRating = 700;
    map.m_ScorePointData = {.MatchPoints = 3, .CompletionPoints = 13};
    map.m_completionReward = Reward({{eItemCategory::CURRENCY, 1, 0, 52}});
    map.EntryEligibiltyRequired = true;
    map.m_EntryEligibilty.Rank = {2};
    map.Nodes.resize(2);
    // This reference, like `fight` below, points into a vector. Resizing Nodes or m_nodeFightList
    // after it has been taken would leave it dangling, so both lists get their size first.
    EpisodeNode& choice = map.Nodes[1];
    choice.m_nodeType = eNodeType::CHOICE_NODE;
    choice.m_nodeFightList.resize(2);
    choice.m_entryEligibility.characterList = {eCharacterNames::Titan};
    choice.m_entryEligibility.bMatchExactCharacter = true;
    choice.m_exitEligibility.winMoveType2 = {eMyButton::Swipe_3};
    choice.m_dynamicAbility.m_abilityGroupList = {{.m_ability = eCharacterAbility::DAMAGE}};
    choice.m_EnhancementChoices = {{eEnhancementType::ENHANCE_CLASS_BONUS, 1.5f, eEnhancementPlayer::AI}};
    NodeFight& fight = choice.m_nodeFightList[1];
    fight.m_fightType = eFightType::FIGHT_TAG;
    fight.m_matchType = eMatchType::NoDQ;
    fight.m_opponentList = {{.m_eName = eCharacterNames::Oak, .m_level = 3}, {.m_eName = eCharacterNames::Falcon}};
    // The two items differ only in the 0.5 at the end, which makes the second one a matter of
    // chance. It is there to be dropped: of two items written, one is read back.
    fight.m_reward = Reward({{eItemCategory::CURRENCY, 0, 0, 8}, {eItemCategory::CURRENCY, 0, 0, 8, 0.5f}});
    fight.m_narrationNodeList = {{eSpeakerType::OPPONENT, eMessageType::GENERIC_1}};
    fight.m_mlSwitchObject.SwitchList = {{eAI_Type::BalancedML, eMLTrigger::Time, 8}};
    fight.hiddenThumbnail = true;

    EpisodeData read;
    read.Load(episode.Pack());
    // Comparing the two texts covers whatever Pack writes, but a field that Pack left out would be
    // missing from both and go unnoticed. That is why single fields are compared as well.
    EXPECT_EQ(read.Pack(), episode.Pack());
    EXPECT_EQ(read.m_episodeName, "Night");
    // The cost was set as m_traversalCost and is read here as TraversalCost, so loading must fill
    // this one too. The test of old texts looks at the other.
    EXPECT_EQ(read.TraversalCost, 5);
    // Only the first difficulty was given nodes, so it is the only one that counts as valid.
    EXPECT_EQ(read.GetValidDifficultyCount(), 1);
    const EpisodeDifficulty& readMap = read.m_difficulty[0];
    EXPECT_EQ(readMap.m_ScorePointData.CompletionPoints, 13);
    EXPECT_THAT(readMap.m_EntryEligibilty.Rank, ElementsAre(2));
    // `at` throws if the list came back too short, which fails the test instead of reading past
    // the end.
    const EpisodeNode& readNode = readMap.Nodes.at(1);
    EXPECT_TRUE(readNode.m_entryEligibility.bMatchExactCharacter);
    EXPECT_EQ(readNode.m_EnhancementChoices.at(0).value, 1.5f);
    const NodeFight& readFight = readNode.m_nodeFightList.at(1);
    EXPECT_EQ(readFight.m_opponentList.at(0).m_level, 3);
    EXPECT_EQ(readFight.m_reward.Count(), 1) << "only what is sure to be given is kept";
    EXPECT_EQ(readFight.m_mlSwitchObject.SwitchList.at(0).Value, 8);
    EXPECT_TRUE(readFight.hiddenThumbnail);
}

TEST(Episodes, ReadOldAndBrokenTexts)
{
    EpisodeData old;
    // The text of an old save, in which "2;" ends each part. Such saves always have three difficulties, which are empty
    // here. The cost, 5, follows.
    old.Load("2;2;2;52;");
    EXPECT_EQ(old.m_traversalCost, 5);
    EXPECT_EQ(old.GetValidDifficultyCount(), 0);
    EpisodeData broken;
    // Some numbers in this text run into the billions. If one were taken as the size of a list,
    // memory would run out, so the checks only ask that the lists stay small, whatever else is
    // made of the text.
    broken.Load("~v29999999992;9999999993;12;x");
    EXPECT_LE(broken.m_difficulty.size(), 13u);
    EXPECT_LE(broken.m_difficulty[0].Nodes.size(), 1u);
}

TEST(Episodes, KeepTheirPrizesWhenTheMapHasChanged)
{
    // Builds an episode without links, whose only prize is an amount of currency. The amount tells
    // later whose prize it is: 70 from the saved text, 50 from today's map.
    const auto tour = [](size_t nodes, int prize) {
        EpisodeData episode = Map(nodes, "");
        episode.m_difficulty[0].m_difficultyReward = Reward({{eItemCategory::CURRENCY, 1, 0, prize}});
        return episode;
    };
    // The saved map has three nodes. With three nodes today, the saved 70 replaces the 50; with
    // two or four the map has changed, and today's 50 must stay.
    for (const size_t nodes : {2, 3, 4}) {
        EpisodeData today = tour(nodes, 50);
        today.Load_ExtendedStory(tour(3, 70).Pack_ExtendedStory());
        const std::vector<RewardItem>& prizes = today.m_difficulty[0].m_difficultyReward.m_ItemList;
        // This has to be an ASSERT, since the next line reads the first prize.
        ASSERT_EQ(prizes.size(), 1u) << nodes;
        EXPECT_EQ(prizes[0].m_quantity, nodes == 3 ? 70 : 50);
    }
}

TEST(Episodes, TwoArePackaged)
{
    StarterRoster();
    const auto story = EpisodeData::LoadFromFile("SecondNight");
    ASSERT_TRUE(story);
    EpisodeDifficulty& map = story->m_difficulty[0];
    map.SetFights();
    std::vector<eFightGender> genders;
    // One entry for each node, in the order of the map, taken from its first fight. A node added
    // to the packaged story or moved within it changes this list.
    for (const EpisodeNode& node : map.Nodes) genders.push_back(node.m_nodeFightList[0].GetFightGender());
    EXPECT_THAT(genders, ElementsAre(eFightGender::MALE, eFightGender::FEMALE, eFightGender::MIX));
    EXPECT_EQ(map.GetAllOpponents().size(), 4u);
    EXPECT_GT(map.m_targetRating, 0);
    const auto versus = EpisodeData::LoadFromFile("PvP_1v1");
    ASSERT_TRUE(versus);
    EXPECT_TRUE(EpisodeData::ShareNode(versus, 0, 0)->HasFight());
    // Asking for a node that the map doesn't have gives an empty pointer, so callers must check it
    // before use.
    EXPECT_FALSE(EpisodeData::ShareNode(versus, 0, 1));
    EXPECT_FALSE(EpisodeData::LoadFromFile("Nowhere"));
}

TEST(Episodes, AreRefusedWhereNobodyGetsThrough)
{
    DataFiles files;
    // `node` is pasted in right after "m_nodeType":, so it has to begin with the number of the
    // type and may go on with more fields. Each call delivers a new text under the same name, and
    // loading must read the latest one.
    const auto isPlayable = [&](const std::string& node) {
        files.Deliver("12_ProgressionData/PveEpisodes/Served.txt",
                      R"({"m_episodeDifficulty": [{"Nodes": [{"m_nodeType": )" + node + "}]}]}");
        return EpisodeData::LoadFromFile("Served") != nullptr;
    };
    const std::string fight = std::to_string(static_cast<int>(eNodeType::FIGHT_REWARD)),
                      box = std::to_string(static_cast<int>(eNodeType::REWARD_BOX));
    // A fight node that doesn't mention its fights is accepted, because a new node already has one
    // in its list. An empty list that is written out takes that one away, and nobody could get
    // past the node. A reward box needs no fight, so there the empty list does no harm.
    EXPECT_TRUE(isPlayable(fight));
    EXPECT_FALSE(isPlayable(fight + R"(, "m_nodeFightList": [])"));
    EXPECT_TRUE(isPlayable(box + R"(, "m_nodeFightList": [])"));
}

// --- Conditions for entering

TEST(EntryEligibilty, LetsInThoseWhomItsRulesAllow)
{
    const auto titan = Wrestler("Titan"), juniper = Wrestler("Juniper"); // a man, and a woman of another class than his
    // The empty place between the two is intended: a squad may have gaps, and the rules have to
    // skip them.
    const CharacterDetails::Squad both{titan.get(), nullptr, juniper.get()}, one{titan.get()};
    // `isForTitan` is the answer expected for Titan alone, `isForBoth` the one for the squad with
    // Juniper. `what` names the case when a check fails.
    struct Case
    {
        const char* what;
        EntryEligibilty rules;
        bool isForTitan, isForBoth;
    };
    // Different members may meet different rules: with a class and a name, Titan brings the class
    // and Juniper the name, so the pair gets in and Titan alone doesn't. Level counts only at the
    // same rank: rank 1 with level 2 passes rank 0 with level 4, but not rank 1 with level 3. A
    // name listed without stars accepts any stars. With useOrCondition one rule is enough, so the
    // right class makes up for the rank of 2 that is missing.
    const Case cases[] = {
        {"no rule", {}, true, true},
        {"the wrestler's class", {.colorList = {titan->m_characterColors}}, true, true},
        {"her class", {.colorList = {juniper->m_characterColors}}, false, true},
        {"a class and a name",
         {.colorList = {titan->m_characterColors}, .characterList = {juniper->m_eNames}},
         false,
         true},
        {"women", {.moveGender = {eMoveGender::FEMALE_ONLY}}, false, true},
        {"anybody", {.moveGender = {eMoveGender::COMMON}}, true, true},
        {"a rank below theirs", {.Rank = {0}, .Level = {4}}, true, true},
        {"their rank and level", {.Rank = {1}, .Level = {2}}, true, true},
        {"a higher level", {.Rank = {1}, .Level = {3}}, false, false},
        {"a pair with other stars",
         {.charRarityNameList = {titan->m_eNames}, .charRarityStarList = {eRarity::STAR_7}},
         false,
         false},
        {"a pair with any stars", {.charRarityNameList = {titan->m_eNames}}, true, true},
        {"one of two", {.colorList = {titan->m_characterColors}, .Rank = {2}, .useOrCondition = true}, true, true},
        {"money that nobody has", {.currencyList = {eCurrency::Gold}}, false, false},
    };
    for (const Case& each : cases) {
        EXPECT_EQ(each.rules.GetEligible(one), each.isForTitan) << each.what;
        EXPECT_EQ(each.rules.GetEligible(both), each.isForBoth) << each.what;
    }
}

TEST(EntryEligibilty, CountsOnlyThoseWhoCanFight)
{
    const auto titan = Wrestler("Titan"), juniper = Wrestler("Juniper");
    const CharacterDetails::Squad both{titan.get(), juniper.get()};
    EpisodeNode node;
    node.m_nodeType = eNodeType::FIGHT_REWARD;
    node.m_nodeFightList[0].m_opponentList = {{.m_eName = eCharacterNames::Falcon}};
    // GetEligible is content if somebody in the squad can take the fight, here Titan.
    // GetEligibleGender refuses the squad as soon as one member can't, so it fails with Juniper in
    // it and passes without her.
    EXPECT_TRUE(node.GetEligible(both));
    EXPECT_FALSE(node.GetEligibleGender(both)) << "she can't fight a man";
    EXPECT_TRUE(node.GetEligibleGender({titan.get()}));
    EXPECT_FALSE(node.GetEligible({juniper.get()}));
    node.m_entryEligibility.colorList = {juniper->m_characterColors};
    EXPECT_FALSE(node.GetEligible(both)) << "Juniper has the right class, but Titan would have to fight";
    // In a mixed tag match both of them fight, so Juniper's class now counts. Two Titans bring
    // neither a woman nor that class.
    node.m_nodeFightList[0].m_fightType = eFightType::FIGHT_2v2_MIX_TAG;
    EXPECT_TRUE(node.GetEligible(both));
    EXPECT_FALSE(node.GetEligible({titan.get(), titan.get()}));
}

TEST(EntryEligibilty, LetsThoseFightWhomOneRuleLetIn)
{
    const auto titan = Wrestler("Titan");
    EpisodeNode node;
    // Titan meets the rule about class but not the one about stars. Normally both must be met;
    // with useOrCondition one is enough.
    node.m_entryEligibility = {.rarityList = {eRarity::STAR_7}, .colorList = {titan->m_characterColors}};
    EXPECT_FALSE(node.GetEligible({titan.get()}));
    EXPECT_NE(node.RefusalOf(*titan), "");
    node.m_entryEligibility.useOrCondition = true;
    EXPECT_TRUE(node.GetEligible({titan.get()}));
    // The reason for a refusal must agree with GetEligible: it is empty exactly when he is let in,
    // or a player would be shown a reason that doesn't apply.
    EXPECT_EQ(node.RefusalOf(*titan), "");
}

TEST(OpponentData, BringsWhatNodeAndEpisodeGive)
{
    // A mode that raises each opponent to level 3, whatever the map says, so that its effect can
    // be told from the map's own level of 0.
    struct Stronger : ModeProgression
    {
        MatchOutcome HandleWin() override { return {}; }
        void ChangeOpponent(OpponentData& opponent, int, int, int) const override { opponent.m_level = 3; }
    } mode;
    StarterRoster();
    EpisodeNode node;
    node.m_nodeType = eNodeType::FIGHT_REWARD;
    node.m_nodeFightList[0].m_opponentList = {{.m_eName = eCharacterNames::Oak}, {.m_eName = eCharacterNames::Falcon}};
    // Only the first ability is meant for the opponent, so one of the two is expected on the
    // character below.
    node.m_dynamicAbility.m_abilityGroupList = {
        {.m_ability = eCharacterAbility::DAMAGE, .m_abilityTrigger = eAbilityTriggerType::PIN_BREAK},
        {.m_ability = eCharacterAbility::HEALTH_REGEN, .m_isForOpponent = false}};
    node.SetFights(&mode);
    const std::vector<OpponentData>& opponents = node.m_nodeFightList[0].m_fight->m_oppList;
    ASSERT_EQ(opponents.size(), 1u) << "one against one";
    EXPECT_EQ(opponents[0].m_characterDetails->m_currentLevel, 3);
    EXPECT_EQ(CharacterAbilities::GetDynamicAbilities_Revamp(*opponents[0].m_characterDetails).size(), 1u);
    // The mode must change a copy. If it wrote to the node's own list, the change would still be
    // there the next time the fights are set.
    EXPECT_EQ(node.m_nodeFightList[0].m_opponentList[0].m_level, 0) << "the map stays as it is";
}

TEST(OpponentData, KeepsTheChosenCharacter)
{
    Rivalry nobody;
    const auto chosen = ChooseOpponent(StarterRoster(), {.rating = 300.0f}, nobody);
    ASSERT_TRUE(chosen);
    OpponentData read;
    read.Load(OpponentData::Of(chosen, 50).Pack());
    // Load brings back only the data; the character itself is made by this call, and the loop
    // below needs it.
    ASSERT_TRUE(read.MakeCharacter());
    // The same opponent comes by two ways, once through a text and once through a summary. Both
    // must give the same key, rating and health, or the player would meet somebody other than the
    // one that was shown.
    for (const OpponentData& same : {read, OpponentData::Of(CharacterDataSummary(*chosen), chosen->m_aiType, 50)}) {
        ASSERT_TRUE(same.m_characterDetails);
        EXPECT_EQ(same.m_aiDifficulty, 50);
        EXPECT_EQ(same.m_characterDetails->GetCharacterKey(), chosen->GetCharacterKey());
        EXPECT_FLOAT_EQ(same.m_characterDetails->m_CharRating, chosen->m_CharRating);
        EXPECT_FLOAT_EQ(same.m_characterDetails->m_Health, chosen->m_Health);
    }
}

/// If a server sends an opponent that this version of the game doesn't know, another opponent must take the place.
TEST(OpponentData, SomebodyElseComesForTheUnknown)
{
    StarterRoster();
    EpisodeNode node;
    node.m_nodeType = eNodeType::FIGHT_REWARD;
    node.m_nodeFightList[0].m_fightType = eFightType::FIGHT_TAG;
    const OpponentData unknown{.m_eName = static_cast<eCharacterNames>(7777), .m_aiDifficulty = 30};
    // Returns a copy of the list, so that a result stays as it was when the next call sets the
    // fights anew.
    const auto opponents = [&](std::vector<OpponentData> written) {
        node.m_nodeFightList[0].m_opponentList = std::move(written);
        node.SetFights();
        return node.m_nodeFightList[0].m_fight->m_oppList;
    };
    // With a known opponent beside it, the unknown one is simply left out and nobody is put in its
    // place.
    EXPECT_THAT(opponents({unknown, {.m_eName = eCharacterNames::Oak}}),
                ElementsAre(testing::Field(&OpponentData::m_eName, eCharacterNames::Oak)));
    const std::vector<OpponentData> others = opponents({unknown});
    ASSERT_EQ(others.size(), 1u) << "else nobody could go on from there";
    EXPECT_TRUE(others[0].m_characterDetails);
    // The substitute takes over the difficulty written for the unknown opponent, 30, so the fight
    // stays as hard as it was meant to be.
    EXPECT_EQ(others[0].m_aiDifficulty, 30);
}
