/*
 * IsWanted keeps a wrestler who passes every kind of filter in the map, so an empty map keeps
 * everyone. ComesBefore compares two wrestlers by the active sort entry and then by rating. For a
 * search, both the name and the player's text go through Plain, so they are compared in the same
 * simplified form.
 */
#include "ui/shared/filter/CharacterFilter.h"

#include "engine/base/Contains.h"
#include "engine/data/Text.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

/// Simplifies a name for the search: lower case, no blanks, and no vowel signs on Arabic letters.
static std::u32string Plain(const std::string& name)
{
    std::u32string plain = Text::ToCharacters(Text::ToLower(name));
    std::erase_if(plain, [](char32_t letter) {
        constexpr char32_t stretch = U'\u0640', firstSign = U'\u064B', lastSign = U'\u0652';
        return letter == U' ' || letter == stretch || (letter >= firstSign && letter <= lastSign);
    });
    constexpr std::u32string_view alephs = U"أإآ";
    // Variants of the letter alef become the bare one, so a name is found whichever form is typed.
    std::ranges::replace_if(plain, [&](char32_t letter) { return Contains(alephs, letter); }, U'ا');
    return plain;
}

std::function<bool(const CharacterDetails&)>& CharacterFilter::IsFeatured()
{
    // The function is never destroyed, so it can still be used while the program shuts down.
    static auto& featured = *new std::function<bool(const CharacterDetails&)>;
    return featured;
}

bool CharacterFilter::IsWanted(const CharacterDetails& details, const FilterTypeMap& types, const std::string& name)
{
    const auto passes = [&](eFilterType kind, const std::vector<int>& values) {
        // One match among the values is enough, and an empty list matches nobody.
        const auto has = [&](auto value) { return std::ranges::count(values, static_cast<int>(value)) > 0; };
        switch (kind) {
        case eFilterType::CLASS:
            return has(details.m_characterColors);
        case eFilterType::TIER:
            return has(details.m_characterRarity);
        case eFilterType::TYPE:
            return details.m_IsFreeAgentTypeActive || details.GetCharacterShow(values);
        case eFilterType::GENDER:
            return details.GetCharacterGender(values);
        case eFilterType::FEATURED:
            // Calling an empty std::function would throw, so this checks first whether one has
            // been set.
            return IsFeatured() && IsFeatured()(details);
        case eFilterType::SEARCH:
            // An empty search text is found in every name.
            return Plain(details.GetNameDisplay()).find(Plain(name)) != std::u32string::npos;
        default:
            return true;
        }
    };
    return std::ranges::all_of(types, [&](const auto& kind) { return passes(kind.first, kind.second); });
}

static float KeyOf(const CharacterDetails& details, eFilterSort kind)
{
    switch (kind) {
    case eFilterSort::LEVEL:
        return static_cast<float>(details.m_currentLevel);
    case eFilterSort::RANK:
        return static_cast<float>(details.m_currentRank);
    case eFilterSort::TIER:
        return static_cast<float>(details.m_characterRarity);
    default:
        return 0.0f;
    }
}

bool CharacterFilter::ComesBefore(const CharacterDetails& a, const CharacterDetails& b, const FilterSortMap& order)
{
    const auto chosen = std::ranges::find_if(order, [](const auto& entry) { return entry.second.Active; });
    // KeyOf has no case for RATING and gives 0 for both wrestlers, so the ratings alone decide.
    const eFilterSort kind = chosen == order.end() ? eFilterSort::RATING : chosen->first;
    const bool isUpwards = chosen != order.end() && chosen->second.Direction < 0;
    const std::pair first{KeyOf(a, kind), a.m_CharRating}, second{KeyOf(b, kind), b.m_CharRating};
    // Pairs compare their second parts only if the first are equal: at level 5 each, a rating of
    // 90 comes before 80, or after it if upwards. The strict comparison is what std::sort
    // requires.
    return isUpwards ? first < second : first > second;
}
