#include "game/arena/Pairing.h"

#include "engine/base/Random.h"
#include "fight/engine/FightTypes.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"

static std::string AnyBut(const std::string& other)
{
    const CharMasterCollection& roster = Warehouse::Current().m_CharMasterCollection;
    const CharacterDetails* opponent = roster.GetCharacterDetailsNameString(other);
    CharMasterCollection::Characters suitable = roster.GetCharactersByRarity(eRarity::STAR_3, false);
    std::erase_if(suitable, [&](const CharacterDetails* wrestler) {
        return opponent && (wrestler->m_name == other || wrestler->m_IsMale != opponent->m_IsMale);
    });
    return suitable.at(static_cast<size_t>(Random::Range(0, static_cast<int>(suitable.size()))))->m_name;
}

std::array<std::string, 2> Pairing::Draw(std::array<std::string, 2> chosen)
{
    RegisterFightTypes(); // characters have abilities
    for (size_t i : {0u, 1u})
        if (chosen[i].empty()) chosen[i] = AnyBut(chosen[1 - i]);
    return chosen;
}
