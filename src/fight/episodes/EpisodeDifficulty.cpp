/*
 * Holds the logic of one map: finding nodes and following its paths, preparing fights and rewards,
 * rating the opposition, and converting the map to text. Nodes refer to each other by index, so a
 * node's m_id has to equal its place in Nodes; Init and Pack both restore that. The path searches
 * share ReachableNodes, which walks either parents or children. There are two packed forms: the
 * full one, and a short one for stories that can only be read into a map that already has its
 * nodes.
 */
#include "fight/episodes/EpisodeDifficulty.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "fight/episodes/CountedList.h"
#include "fight/episodes/FightBase.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/teams/TeamSystem.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr std::string_view difficultyEnd = "3;";
/// The number of difficulties that have factors and texts of their own. They are the first ones.
constexpr int commonDifficulties = 7;

// The result guards the arrays of factors and ranges below, which are indexed by the difficulty.
// Hence the check of the lower end, too.
bool IsCommon(eDifficulty difficulty)
{
    return difficulty >= eDifficulty::EASY && static_cast<int>(difficulty) < commonDifficulties;
}

}

// Looks only at the rules about the wrestlers themselves. A map that asks just for currencies, a
// rank or certain pairs of character and stars gives false here, even with EntryEligibiltyRequired
// set.
bool EpisodeDifficulty::CheckForEligibilityReq() const
{
    const EntryEligibilty& rule = m_EntryEligibilty;
    return EntryEligibiltyRequired &&
           (!rule.rarityList.empty() || !rule.overDriveList.empty() || !rule.moveGender.empty() ||
            !rule.colorList.empty() || !rule.showTypeList.empty() || !rule.characterTagList.empty() ||
            !rule.characterList.empty());
}

// --- Its nodes

EpisodeNode* EpisodeDifficulty::GetNode(int node)
{
    // The cast turns negative numbers into huge ones, so that they fail the same test as those
    // past the end.
    const auto place = static_cast<size_t>(node);
    return place < Nodes.size() ? &Nodes[place] : nullptr;
}

NodeFight* EpisodeDifficulty::GetFight(int node, int fight)
{
    EpisodeNode* found = GetNode(node);
    const auto place = static_cast<size_t>(fight);
    return found && place < found->m_nodeFightList.size() ? &found->m_nodeFightList[place] : nullptr;
}

// Searches from the back for a node of the type FIGHT_REWARD; other types are passed over. The
// pointer leads into Nodes and is null if there is no such node.
const EpisodeNode* EpisodeDifficulty::GetLastFight() const
{
    const auto last = std::find_if(Nodes.rbegin(), Nodes.rend(),
                                   [](const auto& node) { return node.m_nodeType == eNodeType::FIGHT_REWARD; });
    return last == Nodes.rend() ? nullptr : &*last;
}

// Without branches, the last place in the list counts. With branches, the place says nothing, and
// several nodes can be last: those that LoadNodeLinkData marked as ends.
bool EpisodeDifficulty::IsLastNode(int node, bool isBranching) const
{
    const auto place = static_cast<size_t>(node);
    if (!isBranching) return place + 1 == Nodes.size();
    return place < Nodes.size() && Nodes[place].m_eBranchNodeType == eBranchNodeType::END_NODE;
}

// Counts the fights up to and including this node, so the first fight is number 1. With fights at
// the nodes 0, 2 and 3, node 2 gives 2. The clamp makes -1 give 0 and a number past the end give
// all fights.
int EpisodeDifficulty::GetCurrentFightNodeIndex(int node) const
{
    const auto end = Nodes.begin() + std::clamp(node + 1, 0, static_cast<int>(Nodes.size()));
    return static_cast<int>(std::count_if(Nodes.begin(), end, [](const auto& each) { return each.HasFight(); }));
}

/// The nodes that can be reached from a node, each of them once, even on maps with circles.
static std::vector<int> ReachableNodes(const std::vector<EpisodeNode>& nodes, int from,
                                       std::vector<int> EpisodeNode::* next, const auto& leadsOn)
{
    // Goes deep first, with `waiting` as a stack. If 0 leads to 1 and 2, and 1 leads to 3, the
    // search from 0 finds 1, 3, 2.
    std::vector<int> reached, waiting{from};
    while (!waiting.empty()) {
        const int node = waiting.back();
        waiting.pop_back();
        // Skipping nodes that were reached already is what ends the search on a circle. Indexes
        // outside the list are dropped here as well.
        if (static_cast<size_t>(node) >= nodes.size() || Contains(reached, node)) continue;
        reached.push_back(node);
        const std::vector<int>& others = nodes[static_cast<size_t>(node)].*next;
        // Copied in reverse, because the stack is emptied from its end and the first neighbour
        // should be visited first. The condition leadsOn applies to neighbours, not to the
        // starting node.
        std::copy_if(others.rbegin(), others.rend(), std::back_inserter(waiting), leadsOn);
    }
    if (!reached.empty()) reached.erase(reached.begin()); // removes the node at which the search began
    return reached;
}

// There is a circle if a child of a node is also among its ancestors. With 0 leading to 1 and 1
// back to 0, node 1 is both for node 0. Ancestors takes an index, so the m_id values must be set.
bool EpisodeDifficulty::HasCircle() const
{
    return std::ranges::any_of(Nodes, [&](const EpisodeNode& node) {
        return std::ranges::any_of(node.m_childrenID, [&](int child) { return Contains(Ancestors(node.m_id), child); });
    });
}

std::vector<int> EpisodeDifficulty::Ancestors(int node) const
{
    return ReachableNodes(Nodes, node, &EpisodeNode::m_parentID, [](int) { return true; });
}

// True if some path leads from `from` to `node`, over any number of steps. A node isn't its own
// ancestor, so equal arguments give false.
bool EpisodeDifficulty::GetValidChild(int node, int from) const { return Contains(Ancestors(node), from); }

// The nodes behind `node` that are cut off once `taken` is chosen. Say 0 leads to 1 and 2, 1 leads
// to 3, and 2 leads to 3 and 4. After going from 0 to 1, the result is 2 and 4; node 3 stays open,
// since 1 is one of its ancestors.
std::vector<int> EpisodeDifficulty::GetInvalidChildren(int node, int taken) const
{
    return ReachableNodes(Nodes, node, &EpisodeNode::m_childrenID,
                          [&](int child) { return child != taken && !GetValidChild(child, taken); });
}

// --- Ready to be played

void EpisodeDifficulty::Init()
{
    // The numbers are set from the places in the list, whatever the data said, because links and
    // searches use them as indexes.
    for (size_t i = 0; i < Nodes.size(); ++i) {
        Nodes[i].m_id = static_cast<int>(i);
        Nodes[i].Init();
    }
    m_difficultyReward.Roll();
    // Maps with a reward for a percentage are played by several members of an alliance together. Their reward for
    // completion must be the same in each member's game.
    const bool isShared = !m_percentageCompletionReward.m_ItemList.empty();
    isShared ? m_completionReward.ApplyProbabilityToReward() : m_completionReward.Roll();
}

void EpisodeDifficulty::SetFights(const ModeProgression* mode)
{
    for (EpisodeNode& node : Nodes) node.SetFights(mode, m_dynamicAbility);
}

std::vector<std::shared_ptr<CharacterDetails>> EpisodeDifficulty::GetAllOpponents() const
{
    std::vector<std::shared_ptr<CharacterDetails>> all;
    // Fights whose m_fight isn't set yet add nothing. Opponents aren't compared, so one who is
    // shared by two fights appears twice.
    for (const EpisodeNode& node : Nodes)
        for (const NodeFight& fight : node.m_nodeFightList)
            if (fight.m_fight) std::ranges::copy(fight.m_fight->GetAllOpponents(), std::back_inserter(all));
    return all;
}

void EpisodeDifficulty::GiveAbilities(const EpisodeNode& node, Team& team) const
{
    // The team's cache is cleared first, so that groups from an earlier node don't add up with
    // these. The flag tells the node's own groups from those of the whole map, and the abilities
    // are given only after both are cached.
    team.ClearCacheDynamicAbilities();
    for (const DynamicAbilityGroup& group : node.m_dynamicAbility.m_abilityGroupList)
        team.CacheDynamicAbilities(group, true);
    for (const DynamicAbilityGroup& group : m_dynamicAbility.m_abilityGroupList)
        team.CacheDynamicAbilities(group, false);
    team.GiveDynamicAbilities();
}

// Types without a title come back unchanged, so ResetTitleFights may run more than once.
static eFightType WithoutTitle(eFightType type)
{
    switch (type) {
    case eFightType::FIGHT_1v1_TITLE:
        return eFightType::FIGHT_1v1;
    case eFightType::FIGHT_TAG_TITLE:
        return eFightType::FIGHT_TAG;
    case eFightType::FIGHT_3v3_TAG_TITLE:
        return eFightType::FIGHT_3v3_TAG;
    default:
        return type;
    }
}

void EpisodeDifficulty::ResetTitleFights()
{
    for (EpisodeNode& node : Nodes)
        for (NodeFight& fight : node.m_nodeFightList) fight.m_fightType = WithoutTitle(fight.m_fightType);
}

void EpisodeDifficulty::ResetUserSelectedEnhancements()
{
    for (EpisodeNode& node : Nodes) node.m_UserChosenEnhancement.reset();
}

// --- How good one should be

int EpisodeDifficulty::GetTargetRating(eDifficulty difficulty) const
{
    // Works on copies, so that making characters and removing entries doesn't touch the lists of
    // the fights. Fights of the type FIGHT_1v1_VEXHOLD don't count towards the rating.
    std::vector<OpponentData> opponents;
    for (const EpisodeNode& node : Nodes)
        for (const NodeFight& fight : node.m_nodeFightList)
            if (fight.m_fightType != eFightType::FIGHT_1v1_VEXHOLD)
                std::ranges::copy(fight.m_opponentList, std::back_inserter(opponents));
    // Must run before the squad is built, since the squad takes each opponent's
    // m_characterDetails. The squad holds plain pointers and is only usable while `opponents`
    // lives.
    std::erase_if(opponents, [](OpponentData& opponent) { return !opponent.MakeCharacter(); });
    if (opponents.empty()) return noOpponents;

    const TEAM_CONSTANTS& constants = GameVariables::Instance().TeamConstants;
    CharacterDetails::Squad squad;
    for (const OpponentData& opponent : opponents) squad.push_back(opponent.m_characterDetails.get());
    const float all = std::nearbyint(CharacterDetails::GetTeamRatingOpponent(squad));
    float best = 0.0f;
    if (constants.useNewTargetRating) {
        const int count = static_cast<int>(squad.size()), most = constants.targetRatingNumTop;
        // Sorted by rating first, because resize cuts off the end and the strongest must remain.
        std::ranges::stable_sort(squad, std::greater<>(), &CharacterDetails::m_CharRating);
        // With targetRatingNumTop at 5, eight opponents leave 5, three leave 3, and exactly five
        // leave 4.
        squad.resize(static_cast<size_t>(count == most ? count - 1 : std::min(count, most)));
        best = std::nearbyint(CharacterDetails::GetTeamRatingOpponent(squad));
    }
    // In the order of eDifficulty, which is used as the index.
    const float factors[commonDifficulties] = {
        constants.targetRatingEasyFactor,      constants.targetRatingMedFactor,  constants.targetRatingHardFactor,
        constants.targetRatingInsaneFactor,    constants.targetRatingEpicFactor, constants.targetRatingLegendaryFactor,
        constants.targetRatingUndisputedFactor};
    const float factor = IsCommon(difficulty) ? factors[static_cast<size_t>(difficulty)] : 1.0f;
    // Moves from the rating of the best towards that of all. With 600 for the best, 1000 for all
    // and a factor of 0.5, the result is 800. Without the new formula, best is 0, and the result
    // is all times the factor, here 500. Difficulties without a factor use 1, which gives the
    // rating of all.
    return ToInt(std::nearbyint(best + (all - best) * factor));
}

// With a target of 2000, a strength of 0.5 gives 1000. Negative results become 0.
int EpisodeDifficulty::RecommendedRating(float strength) const
{
    return std::max(ToInt(strength * static_cast<float>(m_targetRating)), 0);
}

// Derived from the player's roster instead of the opponents. An average of 500 and 4 unlocked
// slots make 2000; with a range from 0.9 to 1.1, the result lies between 1800 and 2200. It is
// drawn anew at each call, so a caller who needs a stable value has to keep it.
int EpisodeDifficulty::GetTargetRatingStory(eDifficulty difficulty)
{
    const PlayerData& player = PlayerData::Current();
    const float rating =
        player.m_averageRatingTopChars * static_cast<float>(player.m_teamSystem->m_pveStoryTeam.GetUnlockedSlotCount());
    const TEAM_CONSTANTS& c = GameVariables::Instance().TeamConstants;
    const std::pair<float, float> ranges[commonDifficulties] = {
        {c.tRatingStoryEasyMultiplierMin, c.tRatingStoryEasyMultiplierMax},
        {c.tRatingStoryMediumMultiplierMin, c.tRatingStoryMediumMultiplierMax},
        {c.tRatingStoryHardMultiplierMin, c.tRatingStoryHardMultiplierMax},
        {c.tRatingStoryInsaneMultiplierMin, c.tRatingStoryInsaneMultiplierMax},
        {c.tRatingStoryEpicMultiplierMin, c.tRatingStoryEpicMultiplierMax},
        {c.tRatingStoryLegendaryMultiplierMin, c.tRatingStoryLegendaryMultiplierMax},
        {c.tRatingStoryUndisputedMultiplierMin, c.tRatingStoryUndisputedMultiplierMax}};
    if (!IsCommon(difficulty)) return ToInt(std::nearbyint(rating));
    const auto& [from, to] = ranges[static_cast<size_t>(difficulty)];
    return ToInt(std::nearbyint(rating * Random::Range(from, to)));
}

// --- Boxes

static std::vector<RewardItem> BoxesOf(const std::vector<EpisodeNode>& nodes, std::span<const int> passed,
                                       eNodeType type, eItemCategory category)
{
    // Both the type of the node and the category of the item must fit, so other rewards at a box
    // node are left out. The boxes follow the order of `passed`, and an index that occurs twice
    // gives its boxes twice. Indexes outside the map are skipped.
    std::vector<RewardItem> boxes;
    for (const int index : passed) {
        const auto place = static_cast<size_t>(index);
        if (place >= nodes.size() || nodes[place].m_nodeType != type) continue;
        std::ranges::copy_if(nodes[place].m_nodeReward.m_ItemList, std::back_inserter(boxes),
                             [=](const RewardItem& item) { return item.m_ItemCategory == category; });
    }
    return boxes;
}

std::vector<RewardItem> EpisodeDifficulty::GetRewardBoxItems(std::span<const int> passed) const
{
    return BoxesOf(Nodes, passed, eNodeType::REWARD_BOX, eItemCategory::REWARD_BOX);
}
std::vector<RewardItem> EpisodeDifficulty::GetInstantRewardBoxItems(std::span<const int> passed) const
{
    return BoxesOf(Nodes, passed, eNodeType::INSTANT_REWARD_BOX, eItemCategory::INSTANT_REWARD_BOX);
}

// --- Displayed values

std::string EpisodeDifficulty::GetDifficultyText(eDifficulty difficulty)
{
    return IsCommon(difficulty) ? Texts::Get("k_DIFF_" + EnumText(difficulty)) : "INVALID";
}

// --- Its texts

void EpisodeDifficulty::Pack(PackedText& f)
{
    // Serves for writing and reading, so the order of these lines is the format of stored texts.
    PackCounted(f, Nodes);
    // A text doesn't supply reliable places, so the nodes are numbered again right after they are
    // read.
    for (size_t i = 0; i < Nodes.size(); ++i) Nodes[i].m_id = static_cast<int>(i);
    PackCounted(f, m_difficultyReward.m_ItemList);
    f(m_targetRating, 0);
    f(m_traversalCost_Override, -1);
    PackCounted(f, m_completionReward.m_ItemList);
    f.Part([&] { return m_dynamicAbility.PackData(); },
           [&](const std::string& text) { m_dynamicAbility.LoadData(text); });
    f(m_ScorePointData.MatchPoints, 0);
    f(m_ScorePointData.CompletionPoints, 0);
    f(m_warningType, eMatchGenderWarningType::NONE);
    f(m_targetDifficulty, eDifficulty::MAX);
    f(m_entyCost_Override, -1);
    f.Flag(EntryEligibiltyRequired);
    f.Part([&] { return m_EntryEligibilty.PackEntryData(); },
           [&](const std::string& text) { m_EntryEligibilty.LoadEntryData(text); });
    f.SkipField();
}

std::string EpisodeDifficulty::Pack() const { return PackedText::Write(difficultyEnd, *this); }
void EpisodeDifficulty::Load(const std::string& text)
{
    // An empty text leaves the map as it is instead of resetting it.
    if (!text.empty()) PackedText::Read(text, difficultyEnd, *this);
}

namespace {

struct StoryOfDifficulty
{
    EpisodeDifficulty& difficulty;

    // The nodes are written without their number, unlike the two lists of rewards. Reading
    // therefore goes by the nodes that the map has already.
    void Pack(PackedText& f)
    {
        for (EpisodeNode& node : difficulty.Nodes)
            f.Part([&] { return node.Pack_ExtendedStory(); },
                   [&](const std::string& text) { node.Load_ExtendedStory(text); });
        PackCounted(f, difficulty.m_difficultyReward.m_ItemList);
        PackCounted(f, difficulty.m_completionReward.m_ItemList);
        f(difficulty.m_warningType, eMatchGenderWarningType::NONE);
        f.SkipField();
    }
};

/// Whether the text describes this number of nodes, which it doesn't tell itself. After the nodes come two lists of
/// rewards, each of which begins with its length. If the number is wrong, there are no fitting lengths at these places.
bool IsStoryOf(size_t nodes, const std::string& text)
{
    // For 4 nodes, field 4 must be a length. If it is 2, the next length is at 4 + 1 + 2 = 7; if
    // that is 1, the lists end at 9, and the text needs at least 9 fields. Anything after the
    // lists isn't examined.
    const std::vector<std::string> fields = Text::Split(text, difficultyEnd);
    size_t next = nodes;
    for (int lists = 0; lists < 2; ++lists) {
        const std::optional<int> count = next < fields.size() ? Text::ToInt(fields[next]) : std::nullopt;
        if (!count || *count < 0) return false;
        next += 1 + static_cast<size_t>(*count);
    }
    return next <= fields.size();
}

}

std::string EpisodeDifficulty::Pack_ExtendedStory() const
{
    return PackedText::Write(difficultyEnd, StoryOfDifficulty{const_cast<EpisodeDifficulty&>(*this)});
}
void EpisodeDifficulty::Load_ExtendedStory(const std::string& text)
{
    StoryOfDifficulty story{*this};
    // The check comes before any reading, so a text for another number of nodes changes nothing,
    // rather than filling part of the map with misplaced fields.
    if (IsStoryOf(Nodes.size(), text)) PackedText::Read(text, difficultyEnd, story);
}

void ScorePointData::Describe(Fields& f) { MEMBERS(f, MatchPoints, CompletionPoints); }

void EpisodeDifficulty::Describe(Fields& f)
{
    // The table knows more than the packed text: m_RecommendedUserCount, m_diffMultiplier,
    // m_DiffBG, m_conquerorReward and m_percentageCompletionReward aren't in Pack. A new member
    // that saves need has to be added there as well.
    MEMBERS(f, m_id, Nodes, m_difficultyReward, m_completionReward, m_targetRating, m_RecommendedUserCount,
            m_diffMultiplier, m_traversalCost_Override, m_warningType, EntryEligibiltyRequired, m_EntryEligibilty,
            m_dynamicAbility, m_DiffBG, m_conquerorReward, m_percentageCompletionReward, m_ScorePointData,
            m_targetDifficulty, m_entyCost_Override);
}
