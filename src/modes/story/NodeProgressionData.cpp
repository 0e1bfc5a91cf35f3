#include "modes/story/NodeProgressionData.h"

#include "core/data/PackedText.h"
#include "engine/data/Text.h"
#include "fight/episodes/EpisodeNode.h"

#include <algorithm>

static constexpr std::string_view nodeFieldEnd = "00;", fightEnd = "0;", enhancementFieldEnd = "x;";

NodeProgressionData::NodeProgressionData(const EpisodeNode& node) : m_id(node.m_id), NodeType(node.m_nodeType)
{
    if (node.HasFight()) m_fightDataList.resize(node.m_nodeFightList.size());
}

void NodeProgressionData::ResetOpponentData()
{
    m_userChosenEnhancement.reset();
    std::ranges::fill(m_fightDataList, FightSaveData());
}

// --- The saved text

namespace {

struct PackedNode
{
    NodeProgressionData& node;

    void Pack(PackedText& f)
    {
        f(node.m_id, 0);
        f(node.m_status, eStatus::LOCKED);
        f.Part([&] { return PackFights(); }, [&](const std::string& text) { return LoadFights(text); });
        f.Part([&] { return PackChosenEnhancement(); }, [&](const std::string& text) { return LoadEnhancement(text); });
        f.Part([&] { return node.stats ? node.stats->Pack() : std::string(); },
               [&](const std::string& text) { return LoadStats(text); });
        f.SkipField();
    }

    std::string PackFights() const
    {
        std::string text;
        for (const FightSaveData& fight : node.m_fightDataList) text += fight.Pack() + std::string(fightEnd);
        return text;
    }
    bool LoadFights(const std::string& text)
    {
        bool isSound = true;
        const std::vector<std::string> fights = Text::Split(text, fightEnd);
        for (size_t i = 0; i < std::min(fights.size(), node.m_fightDataList.size()); ++i)
            isSound &= node.m_fightDataList[i].Load(fights[i]);
        return isSound;
    }

    std::string PackChosenEnhancement() const
    {
        const std::optional<EnhancementData>& chosen = node.m_userChosenEnhancement;
        if (!chosen || chosen->enhancementType == eEnhancementType::NONE) return {};
        PackedText f(enhancementFieldEnd);
        EnhancementData packed = *chosen;
        f(packed.enhancementType);
        f(packed.value);
        f(packed.playerType);
        f.SkipField();
        return f.Text();
    }
    bool LoadEnhancement(const std::string& text)
    {
        if (Text::Trim(text).empty()) return true;
        PackedText f(text, enhancementFieldEnd);
        EnhancementData read;
        f(read.enhancementType);
        f(read.value);
        f(read.playerType);
        const bool isSome = f.IsSound() && read.enhancementType != eEnhancementType::NONE;
        node.m_userChosenEnhancement = isSome ? std::optional(read) : std::nullopt;
        return f.IsSound();
    }

    bool LoadStats(const std::string& text)
    {
        if (text.empty()) return true;
        if (!node.stats) node.stats.emplace();
        return node.stats->Load(text);
    }
};

}

std::string NodeProgressionData::Pack() const
{
    return PackedText::Write(nodeFieldEnd, PackedNode{const_cast<NodeProgressionData&>(*this)});
}

bool NodeProgressionData::Load(const std::string& text)
{
    PackedNode packed{*this};
    return text.empty() || PackedText::Read(text, nodeFieldEnd, packed);
}

int NodeProgressionData::GetNodeId(const std::string& text)
{
    return Text::ToInt(Text::Split(text, nodeFieldEnd)[0]).value_or(-1);
}
