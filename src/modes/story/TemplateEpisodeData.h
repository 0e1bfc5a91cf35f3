// The template of an episode that is generated for a player: the types of nodes on its maps, and the difficulty of
// their fights. StoryEpisodes fills it with opponents and rewards.
#pragma once

#include "fight/episodes/EpisodeKinds.h"
#include "fight/episodes/eNodeType.h"
#include "fight/kinds/eFightType.h"
#include "fight/kinds/eMatchType.h"
#include "roster/master/OpponentChoice.h"

#include <optional>
#include <vector>

class Fields;

struct TemplateNodeFight
{
    float m_probability = 0.0f; // how likely this fight is drawn, in percent
    eFightType m_fightType = eFightType::FIGHT_1v1;
    eMatchType m_matchType = eMatchType::STANDARD;
    TemplateOpponent m_opponent;
    // How strong the opponents are, in percent of their usual rating. The number is drawn between the minimum and the
    // maximum.
    float m_fightDiffPercentageMin = 100.0f;
    float m_fightDiffPercentageMax = 100.0f;
    float m_aiDiffPercentageMin = 100.0f;
    float m_aiDiffPercentageMax = 100.0f;

    void Describe(Fields& f);
};

struct TemplateEpisodeNode
{
    eNodeType m_nodeType = eNodeType::FIGHT_REWARD;
    // possible fights: one of them is drawn, or two if the player chooses between them
    std::vector<TemplateNodeFight> m_nodeFightList;
    float m_rewardProbability = 100.0f; // how likely the node has a reward, in percent; only for nodes without a fight
    int m_minXpLevel = 0;               // the map has this node only from this level of the player on
    int m_overridenTraversalCost = -1;

    void Describe(Fields& f);
};

struct TemplateEpisodeDifficulty
{
    std::vector<TemplateEpisodeNode> Nodes; // nodes of a map; those that need a certain level of the player come last
    int m_traversalCost_Override = -1;

    void Describe(Fields& f);
};

struct TemplateEpisodeData
{
    static constexpr int count = 5;

    std::vector<TemplateEpisodeDifficulty> m_difficulty;
    int m_traversalCost = 1; // energy that it costs to go to the next node
    eStoryLineTypes m_storyLine = eStoryLineTypes::STORY_1;
    int m_arenaType = 0;

    /// Loads a template by number, from 1 on; null if it can't be played.
    static std::shared_ptr<TemplateEpisodeData> LoadFromFile(int number);
    void Describe(Fields& f);
};
