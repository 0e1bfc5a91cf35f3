/*
 * Turns packaged tables and packed texts into a playable episode, and turns an episode back into
 * text. Both ways in, LoadFromFile and Create, end in Init, which prepares each difficulty and
 * then applies the two layout texts for paths and influences. These layout texts refer to nodes by
 * their index in a difficulty's list, so they can only be applied once the nodes exist. The packed
 * formats nest: each level splits by a separator of its own and hands the pieces to
 * EpisodeDifficulty. TraversalCost is the working copy of the price for the current difficulty,
 * while m_traversalCost keeps the loaded value.
 */
#include "fight/episodes/EpisodeData.h"

#include "core/data/PackedText.h"
#include "core/data/iCDNEngineJSON.h"
#include "core/helpers/Utility.h"
#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/net/WebAddress.h"
#include "services/logging/GameLog.h"

#include <algorithm>
#include <span>

static constexpr std::string_view episodeEnd = "2;";

std::string EpisodeData::PathOf(const std::string& name) { return "12_ProgressionData/PveEpisodes/" + name + ".txt"; }

std::shared_ptr<EpisodeData> EpisodeData::LoadFromFile(const std::string& name)
{
    return iCDNEngineJSON().GetFitObject<EpisodeData>(PathOf(name), [&](auto& read) { return read.Finish(name); });
}

// Runs once the fields of the table are read. An episode with a fight that lacks opponents is
// refused before anything in it is changed. The name and TraversalCost are set here because
// Describe leaves them out of the table.
bool EpisodeData::Finish(const std::string& name)
{
    for (const EpisodeDifficulty& difficulty : m_difficulty)
        if (std::ranges::any_of(difficulty.Nodes, &EpisodeNode::LacksFight)) {
            GameLog::Error("Nobody waits at one of the fights of " + name);
            return false;
        }
    m_episodeName = name;
    TraversalCost = m_traversalCost;
    RepairTargetRatings();
    Init();
    return true;
}

std::shared_ptr<EpisodeData> EpisodeData::Create(const std::string& packed, const std::string& links,
                                                 const std::string& influences)
{
    auto episode = std::make_shared<EpisodeData>();
    // Load comes before Init because Init works on the difficulties that Load fills. The two
    // layout texts must also be set by then, since Init is what reads them.
    episode->Load(packed);
    episode->m_nodeLinkData = links;
    episode->m_nodeInfluenceData = influences;
    episode->Init();
    return episode;
}

std::shared_ptr<EpisodeNode> EpisodeData::ShareNode(const std::shared_ptr<EpisodeData>& episode, int difficulty,
                                                    int node)
{
    EpisodeDifficulty* map = episode ? episode->GetDifficulty(difficulty) : nullptr;
    EpisodeNode* found = map ? map->GetNode(node) : nullptr;
    // Shares ownership with the episode but points to a node inside its vectors. Resizing
    // m_difficulty or Nodes while such a pointer is held would leave it dangling, even though the
    // episode itself lives on.
    return found ? std::shared_ptr<EpisodeNode>(episode, found) : nullptr;
}

void EpisodeData::Init()
{
    m_cardImageUrl = WebAddress::OnlySafe(m_cardImageUrl);
    // The difficulties go first: their Init numbers the nodes, and SetInfluences stores these
    // numbers.
    for (EpisodeDifficulty& difficulty : m_difficulty) difficulty.Init();
    const bool hasLinks = !Text::Trim(m_nodeLinkData).empty(), hasInfluences = !Text::Trim(m_nodeInfluenceData).empty();
    // Only ever switches the mark on. An episode that was marked as branching before stays so
    // without any layout text.
    m_IsBranchNode |= hasLinks || hasInfluences;
    if (hasLinks) LoadNodeLinkData();
    if (hasInfluences) LoadNodeInfluenceData();
}

// --- Its difficulties

EpisodeDifficulty* EpisodeData::GetDifficulty(int index)
{
    // A negative index becomes a huge unsigned number, so the one comparison with the size rejects
    // it, too.
    const auto place = static_cast<size_t>(index);
    return place < m_difficulty.size() ? &m_difficulty[place] : nullptr;
}

bool EpisodeData::IsDifficultyValid(int index) const
{
    const EpisodeDifficulty* difficulty = const_cast<EpisodeData*>(this)->GetDifficulty(index);
    return difficulty && difficulty->IsValid();
}

int EpisodeData::GetValidDifficultyCount() const
{
    return static_cast<int>(std::ranges::count_if(m_difficulty, &EpisodeDifficulty::IsValid));
}

// The first node's own price wins, then the price of the difficulty, then TraversalCost. With 0 at
// the node, 8 at the difficulty and 5 in TraversalCost, the result is 8. Prices of 0 or less count
// as not set. Nodes.front() relies on a valid difficulty having at least one node.
int EpisodeData::GetEnergyInit(int difficulty) const
{
    if (!IsDifficultyValid(difficulty)) return TraversalCost;
    const EpisodeDifficulty& map = m_difficulty[static_cast<size_t>(difficulty)];
    if (const int ofNode = map.Nodes.front().m_overridenTraversalCost; ofNode > 0) return ofNode;
    return map.m_traversalCost_Override >= 1 ? map.m_traversalCost_Override : TraversalCost;
}

void EpisodeData::SetOverrideTraversalCost(int difficulty)
{
    EpisodeDifficulty* map = GetDifficulty(difficulty);
    if (!map) return;
    // Writes the episode's price into a valid difficulty that has none, so GetEnergyInit finds it
    // there from now on. A price of 0 is kept, because only negative values count as missing.
    if (map->IsValid() && map->m_traversalCost_Override < 0) map->m_traversalCost_Override = m_traversalCost;
    TraversalCost = map->m_traversalCost_Override;
}

void EpisodeData::ResetUserChosenEnhancement()
{
    for (EpisodeDifficulty& difficulty : m_difficulty) difficulty.ResetUserSelectedEnhancements();
}

// Fills in only ratings below 1, so a rating that came with the data is kept. The index in the
// list doubles as the eDifficulty value, which makes the order of m_difficulty significant.
void EpisodeData::RepairTargetRatings()
{
    for (size_t i = 0; i < m_difficulty.size(); ++i)
        if (m_difficulty[i].IsValid() && m_difficulty[i].m_targetRating < 1)
            m_difficulty[i].m_targetRating = m_difficulty[i].GetTargetRating(static_cast<eDifficulty>(i));
}

// --- How its map is laid out: texts of their own

namespace {

void AddOnce(std::vector<int>& list, int value)
{
    if (!Contains(list, value)) list.push_back(value);
}

/// Connects the nodes as a text says. In "0 84; 1 83; 2 85; 1 84; 3", paths lead from node 0 to the nodes 1 and 2, and
/// from node 1 to node 3: "84;" stands before the next nodes, "83;" between them, and "85;" before another node.
void SetLinks(std::vector<EpisodeNode>& nodes, const std::string& text)
{
    const int count = static_cast<int>(nodes.size());
    for (const std::string& entry : Text::SplitWithoutEmpty(text, "85;")) {
        const std::vector<std::string> parts = Text::Split(entry, "84;");
        const int node = Utility::ParseStrToInt(parts[0], 0);
        if (parts.size() < 2 || node < 0 || node >= count) continue;
        for (const std::string& childText : Text::Split(parts[1], "83;")) {
            // An unreadable child becomes -1 and is skipped. Links from a node to itself are
            // dropped as well, which EpisodeDifficulty::HasCircle relies on.
            const int child = Utility::ParseStrToInt(childText, -1);
            if (child < 0 || child >= count || child == node) continue;
            // Both directions are stored, since the searches forward use the children and those
            // backward use the parents.
            AddOnce(nodes[static_cast<size_t>(node)].m_childrenID, child);
            AddOnce(nodes[static_cast<size_t>(child)].m_parentID, node);
        }
    }
}

/// Places the nodes as a text says, relative to the first one. In "0 83; 10 83; 20 84; 1 83; 12 83; 25", node 0 is at
/// (10, 20) and node 1 at (12, 25).
void Place(std::vector<EpisodeNode>& nodes, const std::string& text)
{
    constexpr float scale = 3.0f;
    const std::vector<std::string> entries = Text::Split(text, "84;");
    // The position of an entry in the text decides which node it belongs to; the number at its
    // start isn't read. Entries beyond the last node are ignored.
    for (size_t i = 0; i < std::min(entries.size(), nodes.size()); ++i) {
        const std::vector<std::string> parts = Text::Split(entries[i], "83;");
        if (parts.size() < 3) continue;
        nodes[i].m_positions = {Utility::ParseStrToFloat(parts[1], 0.0f), Utility::ParseStrToFloat(parts[2], 0.0f)};
    }
    // This must be a copy, because the loop below moves the first node to (0, 0). With the origin
    // (10, 20), a node at (12, 25) ends up at (2 * 3, 5 * -3) = (6, -15).
    const Vec2 origin = nodes.front().m_positions;
    for (EpisodeNode& node : nodes) node.m_positions = (node.m_positions - origin) * Vec2(scale, -scale);
}

/// Sets which nodes give their abilities to the opponents at another node, as a text says. In "2 inf3; 0 inf4; 1", the
/// opponents at node 2 get the abilities of the nodes 0 and 1.
void SetInfluences(std::vector<EpisodeNode>& nodes, const std::string& text)
{
    const std::vector<std::string> parts = Text::Split(text, "inf3;");
    const auto find = [&](const std::string& id) {
        const auto place = static_cast<size_t>(Utility::ParseStrToInt(id, -1));
        return place < nodes.size() ? &nodes[place] : nullptr;
    };
    EpisodeNode* influenced = parts.size() == 2 ? find(parts[0]) : nullptr;
    if (!influenced) return;
    for (const std::string& id : Text::SplitWithoutEmpty(parts[1], "inf4;"))
        if (EpisodeNode* influencer = find(id)) {
            // Noted at both nodes, so that either end can be asked. Repeated ids leave a single
            // entry.
            AddOnce(influenced->m_InfluenceData.m_influencers, influencer->m_id);
            AddOnce(influencer->m_InfluenceData.m_nodesInfluenced, influenced->m_id);
        }
}

}

void EpisodeData::LoadNodeLinkData()
{
    // The maps have no names here: the first text belongs to the first difficulty, and so on. In
    // each, the part before "81;" isn't read; after it come the links and, behind "86;", the
    // places.
    const std::vector<std::string> maps = Text::Split(m_nodeLinkData, "82;");
    for (size_t i = 0; i < m_difficulty.size(); ++i) {
        std::vector<EpisodeNode>& nodes = m_difficulty[i].Nodes;
        // The old links are removed even if the text has nothing for this difficulty, so loading
        // again can't mix two layouts.
        for (EpisodeNode& node : nodes) {
            node.m_parentID.clear();
            node.m_childrenID.clear();
        }
        const std::vector<std::string> parts = Text::Split(i < maps.size() ? maps[i] : "", "81;");
        if (parts.size() < 2 || nodes.empty()) continue;
        const std::vector<std::string> layout = Text::Split(parts[1], "86;");
        SetLinks(nodes, layout[0]);
        if (layout.size() > 1) Place(nodes, layout[1]);
        // Can only be decided when all links are set. The missing children are tested first, so a
        // node without any links counts as an end, not as a start.
        for (EpisodeNode& node : nodes)
            node.m_eBranchNodeType = node.m_childrenID.empty() ? eBranchNodeType::END_NODE
                                     : node.m_parentID.empty() ? eBranchNodeType::START_NODE
                                                               : eBranchNodeType::NONE;
    }
}

void EpisodeData::LoadNodeInfluenceData()
{
    for (EpisodeDifficulty& difficulty : m_difficulty)
        for (EpisodeNode& node : difficulty.Nodes) node.m_InfluenceData = {};
    // Unlike the links, each map names its difficulty here, so the order of the maps doesn't
    // matter and difficulties may be left out.
    for (const std::string& map : Text::SplitWithoutEmpty(m_nodeInfluenceData, "inf0;")) {
        const std::vector<std::string> parts = Text::Split(map, "inf1;");
        const eDifficulty named = Utility::ParseEnum(eDifficulty::MAX, parts[0]);
        EpisodeDifficulty* difficulty = parts.size() == 2 ? GetDifficulty(static_cast<int>(named)) : nullptr;
        if (!difficulty) continue;
        for (const std::string& entry : Text::Split(parts[1], "inf2;")) SetInfluences(difficulty->Nodes, entry);
    }
}

// --- Its texts

namespace {

/// Converts an episode to text and back. `difficulties` is the number of difficulties that the text contains.
struct PackedEpisode
{
    EpisodeData& episode;
    size_t difficulties;

    // The same lines write and read, so their order is the format. Moving or removing one would
    // shift the fields after it in texts that are already stored; SkipField keeps the place of a
    // field that isn't used. `difficulties` must not exceed the size of m_difficulty.
    void Pack(PackedText& f)
    {
        for (EpisodeDifficulty& difficulty : std::span(episode.m_difficulty).first(difficulties))
            f.Part([&] { return difficulty.Pack(); }, [&](const std::string& text) { difficulty.Load(text); });
        f(episode.m_traversalCost, 0);
        f(episode.m_episodeShards, 0);
        f(episode.m_storyLine, eStoryLineTypes::STORY_1);
        f(episode.m_episodeName);
        f(episode.m_arenaType, 0);
        f(episode.m_showType, eShowType::TORVEL);
        f(episode.m_costDebitFrequencey, eCostDebitFrequencey::ONCE_PER_EVENT);
        f(episode.FinalNodeStyle, eFinalNodeVisualStyle::NONE);
        f(episode.m_rtgCardSpawnPivot, eRoadToGloryCardPivot::NONE);
        f.SkipField();
        f(episode.m_cardImageUrl);
    }
};

/// The short text of a story's episode: only what changes when the story is played again.
struct StoryOfEpisode
{
    EpisodeData& episode;

    // Invalid difficulties leave no gap and no trace in the text. To read it, the episode must
    // therefore have the same valid difficulties as when it was written.
    void Pack(PackedText& f)
    {
        for (EpisodeDifficulty& difficulty : episode.m_difficulty)
            if (difficulty.IsValid())
                f.Part([&] { return difficulty.Pack_ExtendedStory(); },
                       [&](const std::string& text) { difficulty.Load_ExtendedStory(text); });
        f.SkipField();
    }
};

/// Texts that begin with this mark continue with the number of difficulties. Texts without it have three.
constexpr std::string_view countMark = "~v2";

}

std::string EpisodeData::Pack() const
{
    // Only the number of valid difficulties is written, followed by that many from the start of
    // the list. This requires that the valid ones come first.
    const int count = GetValidDifficultyCount();
    const PackedEpisode packed{const_cast<EpisodeData&>(*this), static_cast<size_t>(count)};
    return std::string(countMark) + std::to_string(count) + std::string(episodeEnd) +
           PackedText::Write(episodeEnd, packed);
}

void EpisodeData::Load(const std::string& text)
{
    constexpr int oldCount = 3;
    if (text.empty()) return;
    int count = oldCount;
    std::string_view rest = text;
    if (rest.starts_with(countMark)) {
        // For five difficulties the text begins with "~v252;". The separator "2;" is found at
        // position 4, so the number is the one character after the mark, "5", and the rest begins
        // at position 6. Without a separator, nothing is left to read.
        const size_t end = std::min(rest.find(episodeEnd), rest.size());
        count = Utility::ParseStrToInt(rest.substr(countMark.size(), end - countMark.size()), oldCount);
        rest = rest.substr(std::min(end + episodeEnd.size(), rest.size()));
    }
    const auto packed = static_cast<size_t>(std::clamp(count, 0, static_cast<int>(eDifficulty::MAX)));
    // The list grows if needed but never shrinks, so difficulties beyond those in the text keep
    // their place.
    m_difficulty.resize(std::max(m_difficulty.size(), packed));
    PackedEpisode episode{*this, packed};
    PackedText::Read(rest, episodeEnd, episode);
    TraversalCost = m_traversalCost;
    RepairTargetRatings();
}

std::string EpisodeData::Pack_ExtendedStory() const
{
    return PackedText::Write(episodeEnd, StoryOfEpisode{const_cast<EpisodeData&>(*this)});
}
void EpisodeData::Load_ExtendedStory(const std::string& text)
{
    if (text.empty()) return;
    StoryOfEpisode story{*this};
    PackedText::Read(text, episodeEnd, story);
    RepairTargetRatings();
}

void EpisodeData::Describe(Fields& f)
{
    // In the table, these two fields have other names than the members.
    f("m_difficulty", m_difficulty).Key("m_episodeDifficulty");
    f("m_rtgCardSpawnPivot", m_rtgCardSpawnPivot).Key("m_RtgCardSpawnPivot");
    MEMBERS(f, m_storyLine, m_arenaType, m_traversalCost, m_costDebitFrequencey, m_showType, m_nodeLinkData,
            m_nodeInfluenceData, m_cardImageUrl, FinalNodeStyle);
    SKIPPED(f, m_id, m_episodeName, m_episodeShards, m_IsBranchNode, TraversalCost);
}
