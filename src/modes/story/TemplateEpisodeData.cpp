/*
 * Loads a numbered template for an episode and checks whether it can be played, before anything is
 * generated from it. The Describe functions hand the members of each level, from the episode down
 * to the single fight, to Fields.
 */
#include "modes/story/TemplateEpisodeData.h"

#include "core/data/iCDNEngineJSON.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "fight/episodes/EpisodeNode.h"

#include <algorithm>

static bool LacksFight(const TemplateEpisodeNode& node)
{
    // Only fight nodes need fights; other nodes may have an empty list.
    return EpisodeNode::GetNodeFight(node.m_nodeType) && node.m_nodeFightList.empty();
}

std::shared_ptr<TemplateEpisodeData> TemplateEpisodeData::LoadFromFile(int number)
{
    // One fight node without fights, at any difficulty, makes the whole template unfit, as does
    // having no difficulties.
    const auto isPlayable = [](const TemplateEpisodeData& read) {
        return !read.m_difficulty.empty() && std::ranges::none_of(read.m_difficulty, [](const auto& difficulty) {
            return std::ranges::any_of(difficulty.Nodes, LacksFight);
        });
    };
    // The number is padded to two digits: 7 gives "Template_07.txt".
    const std::string path = Text::Format("12_ProgressionData/Template_{0:D2}.txt", number);
    return iCDNEngineJSON().GetFitObject<TemplateEpisodeData>(path, isPlayable);
}

void TemplateNodeFight::Describe(Fields& f)
{
    MEMBERS(f, m_probability, m_fightType, m_matchType, m_opponent, m_fightDiffPercentageMin, m_fightDiffPercentageMax,
            m_aiDiffPercentageMin, m_aiDiffPercentageMax);
}
void TemplateEpisodeNode::Describe(Fields& f)
{
    MEMBERS(f, m_nodeType, m_nodeFightList, m_rewardProbability, m_minXpLevel, m_overridenTraversalCost);
}
void TemplateEpisodeDifficulty::Describe(Fields& f) { MEMBERS(f, Nodes, m_traversalCost_Override); }
void TemplateEpisodeData::Describe(Fields& f) { MEMBERS(f, m_difficulty, m_traversalCost, m_storyLine, m_arenaType); }
