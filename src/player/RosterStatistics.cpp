// Statistics of the player's characters: the best ones, averages, and whether there is one of a certain kind.
#include "core/balancing/GameVariables.h"
#include "engine/base/Contains.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/stats/WholeRating.h"

#include <algorithm>
#include <cmath>
#include <numeric>

using OwnedCharacter = PlayerData::OwnedCharacter;
using OwnedCharacters = PlayerData::OwnedCharacters;

// Collects matches in the iteration order of m_ownedCharacters, which later decides between equal
// ratings because the sorts here are stable. Each entry has to hold a non-null character.
template <class Matches> OwnedCharacters PlayerData::Where(const Matches& matches) const
{
    OwnedCharacters found;
    for (const auto& [key, owned] : m_ownedCharacters)
        if (matches(*owned->m_character)) found.push_back(owned);
    return found;
}
// Stops at the first match and builds no list, so it suits yes-or-no questions better than Where.
template <class Matches> bool PlayerData::Any(const Matches& matches) const
{
    return std::ranges::any_of(m_ownedCharacters, [&](const auto& it) { return matches(*it.second->m_character); });
}

static float RatingOf(const OwnedCharacter& owned) { return owned->m_character->m_CharRating; }
static float Sum(const OwnedCharacters& characters)
{
    return std::accumulate(characters.begin(), characters.end(), 0.0f,
                           [](float sum, const OwnedCharacter& it) { return sum + RatingOf(it); });
}
// Rounds the quotient, not the single ratings: 70 and 75 give 72.5, so 73. An empty list gives 0
// instead of dividing by zero.
static double AverageRoundedUp(const OwnedCharacters& characters)
{
    return characters.empty() ? 0.0 : std::ceil(Sum(characters) / static_cast<float>(characters.size()));
}
// Sorts its own copy, best first, so the caller's list keeps its order.
static OwnedCharacters BestCharacters(OwnedCharacters characters, int count)
{
    std::ranges::stable_sort(characters, std::greater(), RatingOf);
    // A negative count has to become 0 before the cast, as it would otherwise turn into a huge
    // unsigned number and keep everybody. A count above the size keeps all: 10 asked of 4 gives 4.
    characters.resize(std::min(characters.size(), static_cast<size_t>(std::max(count, 0))));
    return characters;
}
static auto Everybody = [](const CharacterDetails&) { return true; };

// --- The best characters

OwnedCharacters PlayerData::GetTopCharacters(int count) const { return BestCharacters(Where(Everybody), count); }
OwnedCharacters PlayerData::GetTopCharactersByGender(bool isMale, int count) const
{
    return BestCharacters(Where([&](const CharacterDetails& it) { return it.m_IsMale == isMale; }), count);
}
// Asks whether somebody outside the team is more than 20% better than a member of the same gender.
// A member rated 50 is outclassed by a 61, but not by a 60.
bool PlayerData::HasBetterThan(const std::vector<CharacterDetails*>& team) const
{
    constexpr float clearly = 1.2f;
    return Any([&](const CharacterDetails& other) {
        const auto isWeaker = [&](const CharacterDetails* member) {
            return member->m_IsMale == other.m_IsMale && clearly * member->m_CharRating < other.m_CharRating;
        };
        // Membership is compared by address, so the team has to point to the player's own
        // character objects; an equal copy would count as an outsider.
        return std::ranges::count(team, &other) == 0 && std::ranges::any_of(team, isWeaker);
    });
}
float PlayerData::GetTotalTopCharacterRating(int count) const { return Sum(GetTopCharacters(count)); }
float PlayerData::GetTotalTopCharactersRatingByGender(bool isMale, int count) const
{
    return Sum(GetTopCharactersByGender(isMale, count));
}
// Divides by the number of characters found, not by the count asked for: with 3 characters and a
// count of 5, the sum is divided by 3. Unlike the averages below, the result isn't rounded.
float PlayerData::GetAverageTopCharacterRating(int count) const
{
    OwnedCharacters best = GetTopCharacters(count);
    return best.empty() ? 0.0f : Sum(best) / static_cast<float>(best.size());
}

// Keeps the best character in two places that have to agree: the record here, whose rating loses
// its fraction (87.9 becomes 87), and the profile's text of name and rarity joined by "^".
void PlayerData::SetTopCharacter(const CharacterDetails& details)
{
    m_bestCharacter = {details.m_eNames, details.m_characterRarity, static_cast<int>(details.m_CharRating)};
    m_profileSelectData.m_bestCharacter = EnumText(details.m_eNames) + "^" + EnumText(details.m_characterRarity);
}
// Without any characters, the previous best one stays in both places.
void PlayerData::SetTopCharacter()
{
    OwnedCharacters best = GetTopCharacters(1);
    if (!best.empty()) SetTopCharacter(*best[0]->m_character);
}
void PlayerData::CalculateTopCharactersAverage()
{
    m_averageRatingTopChars =
        GetAverageTopCharacterRating(GameVariables::Instance().StoryModeConfig.EpisodeConfig.NumTopChars);
    SetTopCharacter();
}

// --- Averages and numbers

double PlayerData::GetTotalRating() const
{
    double sum = 0.0;
    // Applies WholeRating to each rating before adding, while Sum adds the ratings as they are.
    // The two kinds of total can't be compared exactly.
    for (const auto& [key, owned] : m_ownedCharacters) sum += WholeRating(RatingOf(owned));
    return sum;
}
double PlayerData::GetTotalRatingFemales() const
{
    // Rounds up once, after adding: 10.2 and 10.3 give 20.5, so 21.
    return std::ceil(Sum(Where([](const CharacterDetails& it) { return !it.m_IsMale; })));
}
double PlayerData::GetAverageRating() const
{
    return m_ownedCharacters.empty() ? 0.0
                                     : std::ceil(GetTotalRating() / static_cast<double>(m_ownedCharacters.size()));
}
double PlayerData::GetAverageRatingFemales() const
{
    // The count is also the divisor, so 0 has to be handled first. The total is already rounded
    // up, which doesn't change the outcome: for two characters, 20.5 and 21 both lead to 11.
    int count = GetFemaleCharCount();
    return count == 0 ? 0.0 : std::ceil(GetTotalRatingFemales() / count);
}
double PlayerData::GetAverageCharacterRating(eRarity rarity) const
{
    return AverageRoundedUp(Where([&](const CharacterDetails& it) { return it.m_characterRarity == rarity; }));
}
double PlayerData::GetAverageCharacterRating(eRarity rarity, bool isMale) const
{
    return AverageRoundedUp(
        Where([&](const CharacterDetails& it) { return it.m_characterRarity == rarity && it.m_IsMale == isMale; }));
}

template <class Characters> static int Count(const Characters& characters)
{
    return static_cast<int>(characters.size());
}

int PlayerData::GetCharCount(eRarity rarity) const
{
    return Count(Where([&](const CharacterDetails& it) { return it.m_characterRarity == rarity; }));
}
int PlayerData::GetFemaleCharCount() const
{
    return Count(Where([](const CharacterDetails& it) { return !it.m_IsMale; }));
}
int PlayerData::GetFemaleCharCount(eRarity rarity) const
{
    return Count(Where([&](const CharacterDetails& it) { return it.m_characterRarity == rarity && !it.m_IsMale; }));
}
int PlayerData::GetFullyMaxedOutCharCount(eRarity rarity) const
{
    return Count(Where([&](const CharacterDetails& it) { return it.m_characterRarity == rarity && it.IsMaxedOut(); }));
}

// --- Searching

bool PlayerData::DoesContainCharacterWithRarities(const std::vector<eRarity>& anyOf) const
{
    return Any([&](const CharacterDetails& it) { return Contains(anyOf, it.m_characterRarity); });
}
bool PlayerData::DoesContainCharacterWithNames(const std::vector<eCharacterNames>& anyOf) const
{
    // A name fits either the variant itself or the wrestler behind it, so asking for a wrestler
    // also finds his variants.
    return Any(
        [&](const CharacterDetails& it) { return Contains(anyOf, it.m_eNames) || Contains(anyOf, it.m_IsActualChar); });
}
bool PlayerData::DoesContainCharacterWithRarityAndClass(eRarity rarity, eCharacterColors color) const
{
    return Any(
        [&](const CharacterDetails& it) { return it.m_characterRarity == rarity && it.m_characterColors == color; });
}
bool PlayerData::DoesContainCharacter(eRarity rarity, eCharacterColors color, int rank) const
{
    return Any([&](const CharacterDetails& it) {
        // The rank has to be equal; a character at a higher rank doesn't count.
        return it.m_characterRarity == rarity && it.m_characterColors == color && it.m_currentRank == rank;
    });
}

OwnedCharacters PlayerData::GetOwnedCharOfShow(eShowType show) const
{
    OwnedCharacters found = Where([&](const CharacterDetails& it) { return Contains(it.m_ShowList, show); });
    // Sorts by CharacterRating() of the owned character, not by m_CharRating as BestCharacters
    // does.
    std::ranges::stable_sort(found, std::greater(), [](const OwnedCharacter& it) { return it->CharacterRating(); });
    return found;
}

/// Of the player's characters that are variants of this wrestler, returns the one with the most stars; among equal
/// ones, the best.
OwnedCharacter PlayerData::GetOwnedCharOfHighestRarityForSynergy(eCharacterNames name) const
{
    // The size of the whole roster serves as the count, so that nobody is cut off and only the
    // sorting takes effect.
    OwnedCharacters found = BestCharacters(Where([&](const CharacterDetails& it) { return it.m_IsActualChar == name; }),
                                           static_cast<int>(m_ownedCharacters.size()));
    // Of equal maxima, max_element returns the first, which is the best rated one thanks to the
    // sorting above. If ratings 90, 80 and 70 have rarity types 3, 4 and 4, the 80 is returned.
    auto best = std::ranges::max_element(found, {}, [](const OwnedCharacter& it) { return it->m_RarityType; });
    return best == found.end() ? nullptr : *best;
}
