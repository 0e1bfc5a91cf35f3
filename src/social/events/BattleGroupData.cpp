/*
 * Combines the small texts that a group's members save separately into one picture of their shared
 * map. ReceiveSharedData picks this group's texts by key prefix, merges each into the node or
 * member map, and then lets Measure derive the percentage and status from both maps. The queries
 * about nodes, names and points read the same maps. Pack and Load carry the ids, status and
 * percentage, but no nodes or members.
 */
#include "social/events/BattleGroupData.h"

#include "core/data/PackedText.h"
#include "engine/data/Text.h"
#include "fight/episodes/EpisodeDifficulty.h"
#include "social/alliance/MemberNames.h"

#include <algorithm>
#include <ranges>

std::string BattleGroupData::GetKeyForNode(const std::string& league, int node) const
{
    return Text::Format("{0}:{1}:{2}:{3}", league, setId, id, node);
}

/// Returns the key of a member's text. The underscore in it tells members from nodes, since a user name may be a
/// number.
std::string BattleGroupData::GetKeyForUserStats(const std::string& league, const std::string& userName) const
{
    return Text::Format("{0}:{1}:{2}:_{3}", league, setId, id, userName);
}

std::string BattleGroupData::NameOf(const std::string& userName) const
{
    return MemberNames::NameAmong(std::views::keys(userStatsData), userName);
}

std::string BattleGroupData::DisplayNameOf(const std::string& userName) const
{
    for (const BattleGroupNodeData& node : std::views::values(userBattleGroupScore))
        for (const PlayerContribution_BG& won : node.userContributionList)
            if (won.userName == userName && !won.name.empty()) return won.name;
    return {};
}

const BattleGroupNodeData* BattleGroupData::GetNode(int node) const
{
    const auto found = userBattleGroupScore.find(node);
    return found == userBattleGroupScore.end() ? nullptr : &found->second;
}

bool BattleGroupData::IsFoughtFor(int node) const
{
    const BattleGroupNodeData* here = GetNode(node);
    // One user can be active in several entries, and only the latest start counts. With starts at
    // 100 at node 2 and 160 at node 5, node 2 gives false. The strict comparison keeps an entry
    // from ruling itself out.
    return here && here->IsTaken() && std::ranges::none_of(userBattleGroupScore, [here](const auto& other) {
               return other.second.activeUserName == here->activeUserName &&
                      other.second.activeUserStartTime > here->activeUserStartTime;
           });
}

bool BattleGroupData::IsReached(int node, const EpisodeDifficulty& map, bool isBranching) const
{
    // Without branches, node 0 is open from the start, and node 3 needs node 2 completed.
    if (!isBranching) return node == 0 || IsCompleted(node - 1);
    return map.Nodes[static_cast<size_t>(node)].IsReached([this](int before) { return IsCompleted(before); });
}

double BattleGroupData::TotalPoints() const
{
    double total = 0.0;
    for (const auto& [node, data] : userBattleGroupScore) total += data.TotalScore();
    return total;
}

bool BattleGroupData::ReceiveSharedData(const Texts& savedData, const std::string& league, const EpisodeDifficulty& map)
{
    constexpr size_t most = 50; // members that a group may have
    // The prefix ends with a colon, so group 1 doesn't pick up the texts of group 10:
    // "Setsx17:2:10:4" doesn't begin with "Setsx17:2:1:".
    const std::string members = GetKeyForUserStats(league, ""), prefix = members.substr(0, members.size() - 1);
    bool isNew = false;
    for (const auto& [key, text] : savedData) {
        if (!key.starts_with(prefix) || text.empty()) continue;
        if (!key.starts_with(members)) {
            const int node = Text::ToInt(key.substr(prefix.size())).value_or(-1);
            // A suffix that isn't a number has become -1. An index outside the map must not create
            // an entry, because Measure would count it once completed.
            if (node < 0 || node >= static_cast<int>(map.Nodes.size())) continue;
            BattleGroupNodeData& own = userBattleGroupScore[node];
            const std::string before = own.PackNodeData();
            own.Merge(BattleGroupNodeData::LoadNodeData(text));
            isNew |= own.PackNodeData() != before;
        } else if (const std::string name = key.substr(members.size());
                   userStatsData.contains(name) || userStatsData.size() < most) {
            // A known member is updated even when the group is full; the limit only keeps out new
            // names.
            UserStats& own = userStatsData[name];
            const std::string before = own.Pack();
            own.Load(text);
            isNew |= own.Pack() != before;
        }
    }
    Measure(map);
    return isNew;
}

void BattleGroupData::Measure(const EpisodeDifficulty& map)
{
    constexpr float whole = 100.0f;
    const auto taken =
        std::ranges::count_if(userBattleGroupScore, [](const auto& node) { return node.second.IsCompleted(); });
    const size_t all = map.Nodes.size();
    // A rewarded group keeps its status and percentage. A map without nodes would divide by zero.
    if (Status >= eBattleGroupStatus::REWARDED || all == 0) return;
    // With 5 of 12 nodes completed, this gives 41.7, and the status becomes IN_PROGRESS.
    PercentageCompletion = whole * static_cast<float>(taken) / static_cast<float>(all);
    Status = static_cast<size_t>(taken) == all                       ? eBattleGroupStatus::COMPLETED
             : userStatsData.empty() && userBattleGroupScore.empty() ? eBattleGroupStatus::NONE
                                                                     : eBattleGroupStatus::IN_PROGRESS;
}

/// Writes or reads "0!2!1!1!41.7!": the group's id, the set's id, the map, the status and the completed percentage.
void BattleGroupData::Pack(PackedText& f)
{
    // The order of these calls is the layout of the text, so a reordering would misread groups
    // saved earlier.
    for (int* number : {&id, &setId, &m_mapIndex}) f(*number, 0);
    f(Status, eBattleGroupStatus::NONE);
    f(PercentageCompletion, 0.0f);
    f.SkipField();
}

std::string BattleGroupData::Pack() const { return PackedText::Write("!", *this); }
void BattleGroupData::Load(const std::string& text) { PackedText::Read(text, "!", *this); }
