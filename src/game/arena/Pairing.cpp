/*
 * Fills two teams with random wrestlers of one rarity and keeps those already chosen. Draw passes
 * both teams to AnyFor, so that a draw leaves out everybody taken before it.
 */
#include "game/arena/Pairing.h"

#include "engine/base/Random.h"
#include "fight/FightTypes.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"

#include <algorithm>

namespace {

using Names = std::vector<std::string>;

bool IsIn(const Names& team, const std::string& name) { return std::ranges::find(team, name) != team.end(); }

/// Draws a wrestler for a team. Nobody can fight themselves, and the first members of both teams have the same gender.
std::string AnyFor(const Names& team, const Names& others)
{
    const CharMasterCollection& roster = Warehouse::Current().m_CharMasterCollection;
    // The very first wrestler has no opponent to match and is drawn from both genders, as are
    // later team members.
    const bool isFirst = team.empty() && !others.empty();
    const CharacterDetails* opponent = isFirst ? roster.GetCharacterDetailsNameString(others.front()) : nullptr;
    CharMasterCollection::Characters suitable = roster.GetCharactersByRarity(eRarity::STAR_3, false);
    std::erase_if(suitable, [&](const CharacterDetails* wrestler) {
        return IsIn(team, wrestler->m_name) || IsIn(others, wrestler->m_name) ||
               (opponent && wrestler->m_IsMale != opponent->m_IsMale);
    });
    // If nobody suitable is left, at throws instead of reading past the end.
    return suitable.at(static_cast<size_t>(Random::Range(0, static_cast<int>(suitable.size()))))->m_name;
}

}

std::string Pairing::FindUnknown(const Teams& chosen)
{
    for (const Names& team : chosen)
        for (const std::string& name : team)
            if (!Warehouse::Current().m_CharMasterCollection.GetCharacterDetailsNameString(name)) return name;
    // An empty name means that all chosen names are known.
    return {};
}

std::vector<std::string> Pairing::AllNames()
{
    Names all;
    for (const CharacterDetails* wrestler :
         Warehouse::Current().m_CharMasterCollection.GetCharactersByRarity(eRarity::STAR_3, false))
        all.push_back(wrestler->m_name);
    return all;
}

Pairing::Teams Pairing::Draw(Teams chosen)
{
    RegisterFightTypes(); // registers the types of abilities, which are read together with the characters
    // Goes place by place, so the first members are settled before the second. With one name
    // chosen for the first team, the first draw goes to the second team and matches his gender.
    for (size_t place = 0; place < static_cast<size_t>(teamSize); ++place)
        for (size_t i : {0u, 1u})
            if (chosen[i].size() <= place) chosen[i].push_back(AnyFor(chosen[i], chosen[1 - i]));
    return chosen;
}
