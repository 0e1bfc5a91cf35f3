#include "modes/story/TemplateEpisodeData.h"

#include "core/data/iCDNEngineJSON.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "fight/episodes/EpisodeNode.h"

#include <algorithm>

std::optional<TemplateEpisodeData> TemplateEpisodeData::LoadFromFile(int number)
{
    TemplateEpisodeData data;
    const std::string path = Text::Format("12_ProgressionData/Template_{0:D2}.txt", number);
    const bool isRead = iCDNEngineJSON().GetObject(path, data) && !data.m_difficulty.empty();
    const auto lacksFight = [](const TemplateEpisodeNode& node) {
        return EpisodeNode::GetNodeFight(node.m_nodeType) && node.m_nodeFightList.empty();
    };
    const bool isPlayable = std::ranges::none_of(data.m_difficulty, [&](const TemplateEpisodeDifficulty& difficulty) {
        return std::ranges::any_of(difficulty.Nodes, lacksFight);
    });
    return isRead && isPlayable ? std::optional(std::move(data)) : std::nullopt;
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
