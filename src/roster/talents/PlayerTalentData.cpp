#include "roster/talents/PlayerTalentData.h"

#include "engine/base/Contains.h"

#include <algorithm>
#include <charconv>
#include <optional>

namespace {

/// The sign after each number of the packed text tells its meaning. Each sign is followed by ';'.
enum Mark : char
{
    Points = '&',
    Category = '%',
    Node = '#', // marks the three numbers of a chosen talent: tier, talent, level
    Section = '*',
    Tag = '@'
};

struct Token
{
    int number = 0;
    char mark = 0;
};

/// Returns the next number of the text, with the sign that tells its meaning; absent at the end, or if a number is too
/// large. `isSound` becomes false if something had to be skipped.
std::optional<Token> Next(std::string_view& text, bool& isSound)
{
    while (!text.empty()) {
        Token token;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), token.number);
        const auto length = static_cast<size_t>(end - text.data());
        const bool isNumber = length > 0 && text.front() != '-';
        text.remove_prefix(isNumber ? length : 1);
        isSound &= isNumber;
        if (!isNumber) continue;
        const bool isMarked =
            text.size() >= 2 && text[1] == ';' && std::string_view("&%#*@").find(text[0]) != std::string_view::npos;
        isSound &= isMarked && error == std::errc();
        if (!isMarked) continue;
        if (error != std::errc()) return std::nullopt;
        token.mark = text[0];
        text.remove_prefix(2);
        return token;
    }
    return std::nullopt;
}

void Write(std::string& text, int number, Mark mark) { text += std::to_string(number) + static_cast<char>(mark) + ";"; }

}

const TierToTalentNodeInfoMap* CategoryToTalentTierMap::InTier(int tier) const
{
    const auto found = std::ranges::find(m_TierToTalentBaseMaps, tier, &TierToTalentNodeInfoMap::TierIndex);
    return found == m_TierToTalentBaseMaps.end() ? nullptr : &*found;
}

CategoryToTalentTierMap* PlayerTalentData::Find(eTalentCategoryType category)
{
    const auto found = std::ranges::find(UnlockedTalents, category, &CategoryToTalentTierMap::TalentCategoryType);
    return found == UnlockedTalents.end() ? nullptr : &*found;
}

std::vector<int> PlayerTalentData::GetUnlockedTierIndices(eTalentCategoryType category) const
{
    std::vector<int> tiers;
    if (const CategoryToTalentTierMap* begun = const_cast<PlayerTalentData*>(this)->Find(category))
        for (const TierToTalentNodeInfoMap& node : begun->m_TierToTalentBaseMaps)
            if (node.Level >= 1) tiers.push_back(node.TierIndex);
    return tiers;
}

const TierToTalentNodeInfoMap* PlayerTalentData::GetUnlockedTalentInfoFromTalentType(eTalentType type, int tier) const
{
    for (const CategoryToTalentTierMap& category : UnlockedTalents)
        for (const TierToTalentNodeInfoMap& node : category.m_TierToTalentBaseMaps)
            if (node.TalentType == type && node.TierIndex == tier) return &node;
    return nullptr;
}

bool PlayerTalentData::AddNewTagToSection(int section, int id)
{
    if (section < 0 || section >= static_cast<int>(NewTagLists.size())) return false;
    std::vector<int>& seen = NewTagLists[static_cast<size_t>(section)];
    if (Contains(seen, id)) return false;
    seen.push_back(id);
    return true;
}

std::string PlayerTalentData::Pack() const
{
    std::string text;
    Write(text, AvailableTalentPoints, Points);
    for (const CategoryToTalentTierMap& category : UnlockedTalents) {
        Write(text, static_cast<int>(category.TalentCategoryType), Category);
        for (const TierToTalentNodeInfoMap& node : category.m_TierToTalentBaseMaps)
            for (int number : {node.TierIndex, static_cast<int>(node.TalentType), node.Level})
                Write(text, number, Node);
    }
    for (int section = 0; const std::vector<int>& seen : NewTagLists) {
        Write(text, section++, Section);
        for (int id : seen) Write(text, id, Tag);
    }
    return text;
}

bool PlayerTalentData::Unpack(std::string_view packedData)
{
    bool isSound = true;
    UnlockedTalents.clear();
    NewTagLists = {};
    bool isInCategory = false;
    std::vector<int> node;
    std::vector<int>* seen = nullptr;
    while (const std::optional<Token> token = Next(packedData, isSound)) {
        switch (token->mark) {
        case Points:
            AvailableTalentPoints = token->number;
            break;
        case Category:
            UnlockedTalents.push_back({static_cast<eTalentCategoryType>(token->number), {}});
            isInCategory = true;
            break;
        case Node:
            node.push_back(token->number);
            if (node.size() < 3) break;
            if (isInCategory)
                UnlockedTalents.back().m_TierToTalentBaseMaps.push_back(
                    {.TierIndex = node[0], .TalentType = static_cast<eTalentType>(node[1]), .Level = node[2]});
            node.clear();
            break;
        case Section:
            isInCategory = false;
            seen = token->number < static_cast<int>(NewTagLists.size())
                       ? &NewTagLists[static_cast<size_t>(token->number)]
                       : nullptr;
            break;
        case Tag:
            if (seen) seen->push_back(token->number);
            break;
        default:
            break;
        }
    }
    return isSound && node.empty();
}
