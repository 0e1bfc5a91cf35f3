/*
 * Builds, changes and saves the state of a map's nodes, treating a node's id as its index in
 * m_nodes. InitFromSO lays the nodes out from the episode's definition, and Load then puts a saved
 * text on top of them, so it has to come second. FinishPath moves the current path into the
 * lasting records, while ResetDifficultyProgression only puts the nodes and the current path back.
 * PackedDifficulty holds one list of fields for both writing and reading. Paid rewards are kept in
 * the RewardLedger and looked up by keys that begin with `keys`.
 */
#include "modes/story/DifficultyProgressionData.h"

#include "core/data/PackedText.h"
#include "engine/base/Contains.h"
#include "engine/data/Text.h"
#include "fight/episodes/EpisodeData.h"
#include "player/rewards/RewardLedger.h"

#include <algorithm>

namespace {

using Ids = std::vector<int>;

// Keeps m_CapturedNodes free of repetitions. Its size is compared with the number of nodes, so an
// id that was counted twice would make the map look captured too early.
void AddOnce(Ids& ids, int id)
{
    if (!Contains(ids, id)) ids.push_back(id);
}

}

// Assigns a whole new record, so nodes, paths and counters from before are dropped. Only
// difficulty 0 starts unlocked. With keysOfAll "a/" and difficulty 2, the keys begin with "a/2/".
void DifficultyProgressionData::InitFromSO(const EpisodeData& episode, int difficulty, const std::string& keysOfAll)
{
    *this = {.m_id = difficulty,
             .m_status = difficulty == 0 ? eStatus::UNLOCKED : eStatus::LOCKED,
             .keys = Text::Format("{0}{1}/", keysOfAll, difficulty)};
    for (const EpisodeNode& node : episode.m_difficulty[static_cast<size_t>(difficulty)].Nodes)
        m_nodes.emplace_back(node);
    if (!m_nodes.empty()) m_nodes.front().m_status = eStatus::ACTIVE;
}

const NodeProgressionData* DifficultyProgressionData::GetNodeData(int node) const
{
    // A negative id turns into a huge number here, so the single comparison below rejects it as
    // well as ids past the end.
    const auto place = static_cast<size_t>(node);
    return place < m_nodes.size() ? &m_nodes[place] : nullptr;
}
NodeProgressionData* DifficultyProgressionData::GetNodeData(int node)
{
    return const_cast<NodeProgressionData*>(std::as_const(*this).GetNodeData(node));
}

bool DifficultyProgressionData::CanGoOn() const
{
    return std::ranges::any_of(m_nodes, &NodeProgressionData::IsPlayable);
}

bool DifficultyProgressionData::m_Completion100RwdGiven() const { return RewardLedger::Current().IsPaid(KeyOfWhole()); }

Ids DifficultyProgressionData::m_instantRewardClaimedNodeIds() const
{
    Ids claimed;
    // The ledger gives back the rest of each key after "node/", which is the node's id as
    // KeyOfNode wrote it. A rest that isn't a number becomes -1.
    for (const auto& [node, what] : RewardLedger::Current().PaidUnder(keys + "node/"))
        claimed.push_back(Text::ToInt(node).value_or(-1));
    return claimed;
}

bool DifficultyProgressionData::IsAhead(int node) const
{
    // A completed map starts over when it is played again, so any node counts as ahead, whatever
    // its own status is.
    const bool beginsAnew = m_status == eStatus::COMPLETED;
    return beginsAnew || (GetNodeData(node) && GetNodeData(node)->m_status <= eStatus::ACTIVE);
}

float DifficultyProgressionData::NodesProgress() const
{
    return m_nodes.empty() ? 0.0f : static_cast<float>(m_CapturedNodes.size()) / static_cast<float>(m_nodes.size());
}

int DifficultyProgressionData::LastCompletedNodeIndex() const
{
    // Searches from the end. If node 2 is the last match, rend() - last is 3 and the result 2;
    // without a match it is 0 and the result -1.
    const auto last = std::find_if(m_nodes.rbegin(), m_nodes.rend(),
                                   [](const auto& node) { return node.m_status > eStatus::ACTIVE; });
    return static_cast<int>(m_nodes.rend() - last) - 1;
}

// An entered node wins over the path. Without one, the path 0, 1, 2 gives 3 on a map without
// branches and 2 on a map with them. On a finished map without branches, the result can be one
// past the last node, for which GetNodeData returns null.
int DifficultyProgressionData::GetCurrentNode(bool isBranching) const
{
    const auto entered = std::ranges::find(m_nodes, eStatus::ACTIVE, &NodeProgressionData::m_status);
    if (entered != m_nodes.end()) return entered->m_id;
    return m_currentPath.empty() ? 0 : m_currentPath.back() + (isBranching ? 0 : 1);
}

Ids DifficultyProgressionData::GetTraversedPathNodeList() const
{
    Ids all;
    for (const Ids& path : m_traversedPaths) all.insert(all.end(), path.begin(), path.end());
    return all;
}

// Needs the path as it was walked, so it has to run before ResetDifficultyProgression, which
// clears it. Statuses and m_replayIterationIndex aren't touched here.
void DifficultyProgressionData::FinishPath()
{
    if (std::ranges::find(m_traversedPaths, m_currentPath) == m_traversedPaths.end())
        m_traversedPaths.push_back(m_currentPath);
    for (const int node : m_currentPath) AddOnce(m_CapturedNodes, node);
    m_currentPath.clear();
}

void DifficultyProgressionData::CloseNodes(const Ids& nodes, eStatus status)
{
    // Ids without a node are skipped.
    for (const int node : nodes)
        if (NodeProgressionData* record = GetNodeData(node)) record->m_status = status;
}

void DifficultyProgressionData::ResetDifficultyProgression()
{
    for (NodeProgressionData& node : m_nodes) {
        node.m_status = node.m_id == 0 ? eStatus::ACTIVE : eStatus::LOCKED;
        node.ResetOpponentData();
    }
    m_currentPath.clear();
    // A completed map keeps its status, which IsAhead relies on; only a map in progress falls back
    // to unlocked.
    if (m_status == eStatus::ACTIVE) m_status = eStatus::UNLOCKED;
}

// --- The saved text

namespace {

// These texts are part of the save format: changing one makes existing saves unreadable. oneNode
// begins a node field that has just one node, which is how LoadNodes tells it from the older form.
constexpr std::string_view fieldEnd = "55;", nodeEnd = "5;", idEnd = "67;", pathEnd = "77;", oneNode = "v3";

// Puts the separator between ids, not after the last: 3 and 4 become "367;4".
std::string PackIds(const Ids& ids)
{
    std::vector<std::string> texts;
    for (const int id : ids) texts.push_back(std::to_string(id));
    return Text::Join(texts, idEnd);
}

struct PackedDifficulty
{
    DifficultyProgressionData& record;
    // the map's definition; null while the progress is written, since only reading needs it
    const EpisodeData* episode = nullptr;

    // The order of the calls is the order of the fields in the save. Nodes come before the path,
    // because FollowPath overrides statuses that LoadNodes has set and needs to know which node
    // was entered.
    void Pack(PackedText& f)
    {
        f(record.m_id, 0);
        f(record.m_status, eStatus::LOCKED);
        f.Part([&] { return PackNode(); }, [&](const std::string& text) { return LoadNodes(text); });
        f(record.m_replayIterationIndex, 0);
        f.Part([&] { return PackIds(record.m_currentPath) + std::string(record.m_currentPath.empty() ? "" : idEnd); },
               [&](const std::string& text) {
                   record.m_currentPath = ReadIds(text);
                   if (episode->m_IsBranchNode) FollowPath();
               });
        f.Part([&] { return PackPaths(); }, [&](const std::string& text) { LoadPaths(text); });
        f.Part([&] { return PackIds(record.m_CapturedNodes); },
               [&](const std::string& text) { record.m_CapturedNodes = ReadEachOnce(text, idEnd); });
        RewardLedger::PackPaid(f, record.KeyOfWhole());
        // This field separates its ids with commas, so "367;4" is written as "3,4".
        f.Part([&] { return Text::Replace(PackIds(record.m_instantRewardClaimedNodeIds()), idEnd, ","); },
               // reads the nodes whose rewards were paid: older saves note them only here, not in the RewardLedger
               [&](const std::string& text) {
                   for (const int node : ReadIds(text, ",")) RewardLedger::Current().MarkAsPaid(record.KeyOfNode(node));
               });
        f.SkipField();
    }

    // Picks the entered node, else the first playable one, else the last. If nodes 0 to 2 are done
    // and 3 is playable, node 3 is written, and LoadNodes can restore the others from its id.
    // There must be at least one node, which DifficultyProgressionData::Pack checks first.
    std::string PackNode() const
    {
        const auto entered = std::ranges::find(record.m_nodes, eStatus::ACTIVE, &NodeProgressionData::m_status);
        const auto next = std::ranges::find_if(record.m_nodes, &NodeProgressionData::IsPlayable);
        const NodeProgressionData& node = entered != record.m_nodes.end() ? *entered
                                          : next != record.m_nodes.end()  ? *next
                                                                          : record.m_nodes.back();
        return std::string(oneNode) + node.Pack() + std::string(nodeEnd);
    }

    /// Reads the player's progress at the nodes. Usually the text only has the player's current node; on a map without
    /// branches, all nodes before it are done. Older texts have every node.
    bool LoadNodes(const std::string& text)
    {
        bool isSound = true;
        if (!text.starts_with(oneNode)) {
            const std::vector<std::string> nodes = Text::Split(text, nodeEnd);
            // The map and the save may differ in their number of nodes; only the common part is
            // read. One unsound node doesn't keep the others from loading.
            for (size_t i = 0; i < std::min(nodes.size(), record.m_nodes.size()); ++i)
                isSound &= record.m_nodes[i].Load(nodes[i]);
            return isSound;
        }
        const std::string kept = Text::Split(text.substr(oneNode.size()), nodeEnd)[0];
        const int id = NodeProgressionData::GetNodeId(kept);
        NodeProgressionData* current = record.GetNodeData(id);
        // true if the save names a node that the map doesn't have: the map may have become shorter in a newer version
        if (!current) return id >= 0;
        // With id 3, nodes 0, 1 and 2 become completed. On a map with branches a lower id doesn't
        // mean that the node was visited, so FollowPath works that out from the path instead.
        for (int i = 0; i < id && !episode->m_IsBranchNode; ++i)
            record.m_nodes[static_cast<size_t>(i)].m_status = eStatus::COMPLETED;
        return current->Load(kept);
    }

    /// Derives the status of nodes from the player's path: nodes on it are completed, nodes that it has passed by are
    /// closed, and the children of the last one are open.
    void FollowPath()
    {
        const EpisodeDifficulty& map = episode->m_difficulty[static_cast<size_t>(record.m_id)];
        const Ids& path = record.m_currentPath;
        for (size_t i = 0; i < path.size(); ++i) {
            // The pointer can't be null, since ReadIds has dropped ids without a node.
            record.GetNodeData(path[i])->m_status = eStatus::COMPLETED;
            if (i + 1 < path.size()) record.CloseNodes(map.GetInvalidChildren(path[i], path[i + 1]));
        }
        if (path.empty()) return;
        const Ids& children = map.Nodes[static_cast<size_t>(path.back())].m_childrenID;
        // If the player has already entered a child, it stays active and its siblings are closed.
        // Otherwise the choice is still open, so all children are unlocked.
        const auto entered = std::ranges::find_if(
            children, [&](int child) { return record.GetNodeData(child)->m_status == eStatus::ACTIVE; });
        if (entered != children.end())
            record.CloseNodes(map.GetInvalidChildren(path.back(), *entered));
        else
            record.CloseNodes(children, eStatus::UNLOCKED);
    }

    /// Reads the ids of nodes. Those that don't exist are left out.
    Ids ReadIds(const std::string& text, std::string_view separator = idEnd) const
    {
        Ids ids;
        // A part that isn't a number becomes -1, for which there is no node, so it is dropped too.
        // On a map with 4 nodes, "167;967;" gives only node 1.
        for (const std::string& part : Text::SplitWithoutEmpty(text, separator))
            if (const int id = Text::ToInt(part).value_or(-1); record.GetNodeData(id)) ids.push_back(id);
        return ids;
    }
    Ids ReadEachOnce(const std::string& text, std::string_view separator) const
    {
        Ids ids;
        for (const int id : ReadIds(text, separator)) AddOnce(ids, id);
        return ids;
    }

    // Each path also ends with idEnd: the paths 0, 1 and 0, 2 become "067;167;77;067;267;".
    std::string PackPaths() const
    {
        std::vector<std::string> paths;
        for (const Ids& path : record.m_traversedPaths) paths.push_back(PackIds(path) + std::string(idEnd));
        return Text::Join(paths, pathEnd);
    }
    void LoadPaths(const std::string& text)
    {
        record.m_traversedPaths.clear();
        for (const std::string& path : Text::SplitWithoutEmpty(text, pathEnd))
            record.m_traversedPaths.push_back(ReadIds(path));
    }
};

}

std::string DifficultyProgressionData::Pack() const
{
    if (m_nodes.empty()) return {};
    // The cast is needed because PackedDifficulty also serves reading and so holds a reference
    // that isn't const.
    return PackedText::Write(fieldEnd, PackedDifficulty{const_cast<DifficultyProgressionData&>(*this)});
}

// An empty text, which Pack gives for a map without nodes, counts as sound and leaves the progress
// as InitFromSO made it.
bool DifficultyProgressionData::Load(const std::string& text, const EpisodeData& episode)
{
    const int id = m_id;
    PackedDifficulty packed{*this, &episode};
    const bool isSound = text.empty() || PackedText::Read(text, fieldEnd, packed);
    m_id = id; // keeps the difficulty's own index, since the saved text may contain another one
    return isSound;
}
