/*
 * Builds the sentences that tell a player what a node or a gate demands. Most functions turn a
 * list of accepted values into one string such as "One / Two" and pass it with a text key to
 * ConditionText, which picks the wording for a node or a gate. The functions for ranks and levels,
 * and the one for eFightGender, have no gate wording and go to Texts directly.
 */
#include "fight/texts/NodeTexts.h"

#include "engine/data/Texts.h"
#include "fight/kinds/eMoveGender.h"
#include "roster/kinds/eFightGender.h"

using namespace GameTexts;

// Every key passed here needs a second entry for gates: with isGate, "k_NODE_REQ_GENERIC" is
// looked up as "k_NODE_REQ_GENERIC_GATE". Both entries get the same arguments in the same order.
template <class... Args> static std::string ConditionText(const std::string& key, bool isGate, const Args&... args)
{
    return Texts::Format(key + (isGate ? "_GATE" : ""), args...);
}

std::string GameTexts::GetNodeRequirementRarityCharacter(const Rarities& rarities, const Names& names, bool isGate,
                                                         bool matchExactCharacter)
{
    // The rarities are argument 0 and the characters argument 1, so the placeholders in the text
    // depend on this order.
    return ConditionText("k_NODE_REQ_GENERIC_SUPERSTAR", isGate, Joined(rarities, GetRarityName),
                         GetCharacterNameWithClassMultiple(names, matchExactCharacter));
}
std::string GameTexts::GetNodeRequirementRarity(const Rarities& rarities, bool isGate)
{
    return ConditionText("k_NODE_REQ_GENERIC", isGate, Joined(rarities, GetRarityName));
}
std::string GameTexts::GetNodeRequirementOverdrive(const Rarities& rarities, bool isGate)
{
    return ConditionText("k_NODE_REQ_SUPERSTAR_OD", isGate, Joined(rarities, GetRarityName));
}
std::string GameTexts::GetNodeRequirementClass(const Classes& classes, bool isGate)
{
    // Shares its key with rarities, shows, tags and genders, so a new wording for that key changes
    // all of them.
    return ConditionText("k_NODE_REQ_GENERIC", isGate, Joined(classes, GetClassName));
}
std::string GameTexts::GetNodeRequirementShow(const Shows& shows, bool isGate)
{
    return ConditionText("k_NODE_REQ_GENERIC", isGate, Joined(shows, GetShowTypeName));
}
std::string GameTexts::GetNodeRequirementTag(const Tags& tags, bool isGate)
{
    return ConditionText("k_NODE_REQ_GENERIC", isGate, Joined(tags, GetTagTypeName));
}
std::string GameTexts::GetNodeRequirementCharacter(const Names& names, bool isGate, bool matchExactCharacter)
{
    return ConditionText("k_NODE_REQ_SUPERSTAR", isGate, GetCharacterNameWithClassMultiple(names, matchExactCharacter));
}
std::string GameTexts::GetNodeRequirementGender(eMoveGender gender, bool isGate)
{
    // COMMON returns before the suffix is added, so a node and a gate show the same text for it.
    if (gender == eMoveGender::COMMON) return Texts::Get("k_NODE_REQ_MIX");
    return ConditionText("k_NODE_REQ_GENERIC", isGate, GetGenderName(gender));
}
std::string GameTexts::GetNodeRequirementGender(eFightGender gender)
{
    // Any value other than MIX and MALE gets the text for women.
    return Texts::Get(gender == eFightGender::MIX    ? "k_NODE_REQ_MIX"
                      : gender == eFightGender::MALE ? "k_NODE_REQ_MEN"
                                                     : "k_NODE_REQ_WOMEN");
}

std::string GameTexts::GetNodeRequirementRankLevel(int rank, int level)
{
    // Rank 2 with level 0 is shown as 3 and 1.
    return Texts::Format("k_NODE_REQ_RANK_LEVEL", rank + 1, level + 1);
}
std::string GameTexts::GetNodeRequirementRank(int rank) { return Texts::Format("k_NODE_REQ_RANK", rank + 1); }
std::string GameTexts::GetNodeRequirementLevel(int level) { return Texts::Format("k_NODE_REQ_LEVEL", level + 1); }
