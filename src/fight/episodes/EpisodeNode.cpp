/*
 * Runs one place on the map: it settles which enhancements count, draws random rewards, prepares
 * the fights and their opponents, checks teams, and turns the node into text and back. Init
 * settles random match types, and SetFights then builds each fight from the node's list; other
 * nodes' abilities can be added only after that. The team checks rest on FightFor, which picks the
 * first fight that a team can take on. For the texts, the same Pack method both writes and reads,
 * so the order of its calls is the format.
 */
#include "fight/episodes/EpisodeNode.h"

#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "fight/episodes/CountedList.h"
#include "fight/episodes/FightBase.h"
#include "fight/kinds/eMyButton.h"
#include "roster/CharacterDetails.h"
#include "roster/stats/Enhancing.h"

#include <algorithm>

static constexpr std::string_view nodeEnd = "4;";

// Kinds that aren't listed count as having a fight, so a new kind without one must be added here.
// PackedFights has its own list: INTERFERENCE, for example, has fights but packs none.
bool EpisodeNode::GetNodeFight(eNodeType type)
{
    switch (type) {
    case eNodeType::REWARD_ONLY:
    case eNodeType::GATE_NODE:
    case eNodeType::REWARD_BOX:
    case eNodeType::EMPTY_NODE:
    case eNodeType::INSTANT_REWARD_BOX:
        return false;
    default:
        return true;
    }
}

std::vector<EnhancementData> EpisodeNode::Enhancements() const
{
    if (Enhancing::CountsAll()) return m_SelectedEnhancements;
    if (m_enhancement.enhancementType == eEnhancementType::NONE) return {};
    return {m_enhancement};
}

// Example: the node's own enhancement is A, its default is D, and B and C can be chosen. If only
// one can count, the result is empty, since the choice will replace A; if several add up, it is A
// and D.
std::vector<EnhancementData> EpisodeNode::CertainEnhancements() const
{
    std::vector<EnhancementData> certain;
    const bool isReplaced = !Enhancing::CountsAll() && !m_EnhancementChoices.empty();
    if (m_enhancement.enhancementType != eEnhancementType::NONE && !isReplaced) certain.push_back(m_enhancement);
    if (Enhancing::CountsAll()) std::ranges::copy(m_DefaultEnhancements, std::back_inserter(certain));
    return certain;
}

// With A as the node's own enhancement, D as default and B chosen, the list becomes B, A, D if
// several add up. Otherwise the list stays empty and B overwrites A in `m_enhancement`. A chosen
// enhancement is ignored if the node offers no choices.
void EpisodeNode::SelectEnhancements()
{
    m_SelectedEnhancements.clear();
    const bool hasChosen = !m_EnhancementChoices.empty() && m_UserChosenEnhancement;
    if (hasChosen && !Enhancing::CountsAll()) m_enhancement = *m_UserChosenEnhancement;
    if (!Enhancing::CountsAll()) return;
    if (hasChosen) m_SelectedEnhancements.push_back(*m_UserChosenEnhancement);
    std::ranges::copy(CertainEnhancements(), std::back_inserter(m_SelectedEnhancements));
}

void EpisodeNode::Init()
{
    const bool hasReward = m_nodeType == eNodeType::REWARD_ONLY || m_nodeType == eNodeType::REWARD_BOX ||
                           m_nodeType == eNodeType::INSTANT_REWARD_BOX;
    if (hasReward) m_nodeReward.Roll();
    if (m_nodeType != eNodeType::FIGHT_REWARD && m_nodeType != eNodeType::CHOICE_NODE) return;
    for (NodeFight& fight : m_nodeFightList) {
        fight.m_reward.Roll();
        fight.m_beltBonusReward.Roll();
        // FightBase::Initialize copies the match type, so RANDOM has to be settled before the
        // fight is set up. Once drawn, the kind replaces RANDOM and isn't drawn again by another
        // call.
        if (fight.m_matchType == eMatchType::RANDOM)
            fight.m_matchType = Random::Range(0, 2) == 0 ? eMatchType::STANDARD : eMatchType::NoDQ;
    }
}

void EpisodeNode::SetFights(const ModeProgression* mode, const DynamicAbility& ofEpisode)
{
    if (!HasFight()) return;
    for (size_t i = 0; i < m_nodeFightList.size(); ++i) {
        std::vector<OpponentData>& opponents = m_nodeFightList[i].m_opponentList;
        // Without an opponent the node couldn't be passed, so one is added if the map has none.
        if (mode && m_nodeType != eNodeType::PLACEMENT_NODE && opponents.empty()) opponents.emplace_back();
        // `m_fight` has to exist once this call returns, since the abilities below go to its own
        // list of opponents and not to `m_opponentList`.
        m_nodeFightList[i].SetFightType(m_id, static_cast<int>(i), mode);
        for (OpponentData& opponent : m_nodeFightList[i].m_fight->m_oppList) {
            for (const DynamicAbilityGroup& group : m_dynamicAbility.m_abilityGroupList)
                opponent.CacheDynamicAbilities(group, true);
            for (const DynamicAbilityGroup& group : ofEpisode.m_abilityGroupList)
                opponent.CacheDynamicAbilities(group, false);
        }
        // Comes after the abilities have been cached, because this makes the characters;
        // AddAbilities keeps the same order. Opponents that the roster doesn't know drop out here,
        // so later ones can move to a lower slot.
        m_nodeFightList[i].m_fight->InitAllOpponents();
    }
}

void EpisodeNode::AddAbilities(const DynamicAbility& ofOther)
{
    for (OpponentData* opponent : GetAllOpponentsList()) {
        for (const DynamicAbilityGroup& group : ofOther.m_abilityGroupList)
            opponent->CacheDynamicAbilities(group, true);
        opponent->MakeCharacter();
    }
}

// Negative indices become huge values through the casts and fail the range checks like any index
// that is too high. The pointer leads into the fight's list and is good only until that list
// changes.
OpponentData* EpisodeNode::GetOpponent(int fightIndex, int slot)
{
    const auto fight = static_cast<size_t>(fightIndex), place = static_cast<size_t>(slot);
    if (!HasFight() || m_nodeType == eNodeType::INTERFERENCE || fight >= m_nodeFightList.size()) return nullptr;
    std::vector<OpponentData>& opponents = m_nodeFightList[fight].Opponents();
    return place < opponents.size() ? &opponents[place] : nullptr;
}

std::vector<OpponentData*> EpisodeNode::GetAllOpponentsList()
{
    std::vector<OpponentData*> opponents;
    if (!HasFight()) return opponents;
    for (NodeFight& fight : m_nodeFightList)
        for (OpponentData& opponent : fight.Opponents()) opponents.push_back(&opponent);
    return opponents;
}

// --- Conditions for entering

static eFightGender GenderOf(const EpisodeNode& node, size_t fight = 0)
{
    // A fight that doesn't exist counts as one against men, so a node with an empty list still
    // gives an answer.
    return fight < node.m_nodeFightList.size() ? node.m_nodeFightList[fight].GetFightGender() : eFightGender::MALE;
}

// Example: the fights are against men, then against women, and the team is one woman. The first
// fight lacks a man, the second fits, so the result is 1 and true. One suitable member is enough,
// but a mixed fight needs both a man and a woman. The loop has no condition of its own: it ends at
// the last fight at the latest, and at index 0 if the list is empty.
std::pair<size_t, bool> EpisodeNode::FightFor(const Squad& team) const
{
    const auto has = [&](bool isMale) {
        return std::ranges::any_of(team, [=](auto* member) { return member && member->m_IsMale == isMale; });
    };
    for (size_t fight = 0;; ++fight) {
        const eFightGender gender = GenderOf(*this, fight);
        const bool canFight =
            (gender == eFightGender::FEMALE || has(true)) && (gender == eFightGender::MALE || has(false));
        if (canFight || fight + 1 >= m_nodeFightList.size()) return {fight, canFight};
    }
}

bool EpisodeNode::GetEligible(const Squad& team) const
{
    return HasFighters(team) && (!m_entryEligibility.GetValid() || RulesFor(team).GetEligible(team));
}

// Works on a copy, so the node's own rules stay unchanged. With one fight against women, a team of
// men still gets FEMALE, because no other fight is possible. With two fights and an empty team,
// the outcome is open, and MIX is used.
EntryEligibilty EpisodeNode::RulesFor(const Squad& team) const
{
    EntryEligibilty rules = m_entryEligibility;
    const auto [fight, canFight] = FightFor(team);
    // whether it is certain which fight the team gets; otherwise another team may get another one
    const bool isSure = canFight || m_nodeFightList.size() == 1;
    if (HasFight()) rules.fightOf = isSure ? GenderOf(*this, fight) : eFightGender::MIX;
    return rules;
}

// Stricter than FightFor: two men and a woman pass for a mixed fight, but not for one against men,
// where no woman may be in the team. Empty slots don't count, and a team without members fails
// even where there is no fight.
bool EpisodeNode::GetEligibleGender(const Squad& team, int fight) const
{
    const auto men = std::ranges::count_if(team, [](auto* member) { return member && member->m_IsMale; });
    const auto women = std::ranges::count_if(team, [](auto* member) { return member && !member->m_IsMale; });
    if (men + women == 0) return false;
    if (!HasFight()) return true;
    const eFightGender gender = GenderOf(*this, static_cast<size_t>(fight));
    return gender == eFightGender::MIX ? men > 0 && women > 0 : (gender == eFightGender::MALE ? women : men) == 0;
}

std::string EpisodeNode::GetEligibilityInfo(bool isGate) const { return m_entryEligibility.GetEligibilityInfo(isGate); }

// --- Its texts

namespace {

void PackChosenEnhancement(PackedText& f, EnhancementData& enhancement)
{
    f(enhancement.enhancementType, eEnhancementType::NONE);
    f(enhancement.value, 0.0f);
    f(enhancement.playerType, eEnhancementPlayer::BOTH);
}

/// Packs all enhancements into one field.
struct PackedEnhancements
{
    static constexpr std::string_view listEnd = "x;";
    std::vector<EnhancementData>& list;

    void Pack(PackedText& f)
    {
        PackCounted(f, list, [&f](EnhancementData& enhancement) { PackChosenEnhancement(f, enhancement); });
        f.SkipField();
    }

    static void PackInto(PackedText& f, std::vector<EnhancementData>& list)
    {
        PackedEnhancements packed{list};
        // An empty list is written as an empty text. On reading, such a text leaves the list as it
        // was instead of clearing it.
        f.Part([&] { return list.empty() ? std::string() : PackedText::Write(listEnd, packed); },
               [&](const std::string& text) {
                   if (!text.empty()) PackedText::Read(text, listEnd, packed);
               });
    }
};

/// The short form in which a node of the story is saved: its fights and its rewards, but not its kind.
struct StoryOfNode
{
    EpisodeNode& node;
    size_t fights;

    void Pack(PackedText& f)
    {
        for (size_t i = 0; i < fights; ++i) {
            NodeFight& fight = node.m_nodeFightList[i];
            f.Part([&] { return fight.Pack_ExtendedStory(); },
                   [&](const std::string& text) { fight.Load_ExtendedStory(text); });
        }
        Reward packed = node.m_nodeReward;
        PackCounted(f, packed.m_ItemList);
        // without rewards in the text, the node keeps its own
        if (packed.Count() > 0) node.m_nodeReward = std::move(packed);
        f.SkipField();
    }
};

}

// The packed text holds no count of fights, so reader and writer both derive it from the node's
// kind.
size_t EpisodeNode::PackedFights() const
{
    switch (m_nodeType) {
    case eNodeType::FIGHT_REWARD:
    case eNodeType::ALLIANCE_COOP_NODE:
    case eNodeType::VEXHOLD_FIGHT:
        return 1;
    case eNodeType::CHOICE_NODE:
        return 2;
    default:
        return 0;
    }
}

void EpisodeNode::Pack(PackedText& f)
{
    // The kind has to come first, because PackedFights depends on it when the rest is read.
    f(m_nodeType, eNodeType::REWARD_ONLY);
    // The list only grows: a new node has one fight, so a CHOICE_NODE gets max(1, 2) = 2, while a
    // longer list keeps its extra fights.
    if (f.IsReading()) m_nodeFightList.resize(std::max(m_nodeFightList.size(), PackedFights()));
    // A fight that the list lacks is written as a default one, so that the fields after it keep
    // their places.
    for (size_t i = 0; i < PackedFights(); ++i)
        f.Part([&] { return i < m_nodeFightList.size() ? m_nodeFightList[i].Pack() : NodeFight().Pack(); },
               [&](const std::string& text) { m_nodeFightList[i].Load(text); });
    PackCounted(f, m_nodeReward.m_ItemList);
    f(m_overridenTraversalCost, -1);
    f.Part([&] { return m_entryEligibility.PackEntryData(); },
           [&](const std::string& text) { m_entryEligibility.LoadEntryData(text); });
    f.Part([&] { return m_dynamicAbility.PackData(); },
           [&](const std::string& text) { m_dynamicAbility.LoadData(text); });
    PackChosenEnhancement(f, m_enhancement);
    PackedEnhancements::PackInto(f, m_EnhancementChoices);
    PackedEnhancements::PackInto(f, m_DefaultEnhancements);
    f.Part([&] { return m_exitEligibility.PackEntryData(); },
           [&](const std::string& text) { m_exitEligibility.LoadEntryData(text); });
    f.SkipField();
}

std::string EpisodeNode::Pack() const { return PackedText::Write(nodeEnd, *this); }
void EpisodeNode::Load(const std::string& text)
{
    if (!text.empty()) PackedText::Read(text, nodeEnd, *this);
}

std::string EpisodeNode::Pack_ExtendedStory() const
{
    auto& node = const_cast<EpisodeNode&>(*this);
    return PackedText::Write(nodeEnd, StoryOfNode{node, std::min(PackedFights(), m_nodeFightList.size())});
}
// The node must already have its kind, since this text doesn't hold it and PackedFights needs it.
// An empty text changes no fight or reward, though the list of fights may still grow.
void EpisodeNode::Load_ExtendedStory(const std::string& text)
{
    m_nodeFightList.resize(std::max(m_nodeFightList.size(), PackedFights()));
    StoryOfNode story{*this, PackedFights()};
    if (!text.empty()) PackedText::Read(text, nodeEnd, story);
}

void EpisodeNodeInfluenceData::Describe(Fields& f) { MEMBERS(f, m_nodesInfluenced, m_influencers); }

void EpisodeNode::Describe(Fields& f)
{
    MEMBERS(f, m_id, m_nodeType, m_nodeFightList, m_nodeReward, m_parentID, m_childrenID, m_positions, m_InfluenceData,
            m_entryEligibility, m_exitEligibility, m_dynamicAbility, m_enhancement, m_DefaultEnhancements,
            m_SelectedEnhancements, m_EnhancementChoices, m_overridenTraversalCost, m_rtgCardTexture, HasWonFight);
    // The choice itself isn't kept, but its effect is: SelectEnhancements has put it into
    // `m_enhancement` or `m_SelectedEnhancements`, which are both listed above.
    SKIPPED(f, m_eBranchNodeType, m_UserChosenEnhancement);
}
