#include "localmp/session/FighterLimits.h"

#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"

#include <algorithm>

LocalMpProtocol::FighterSpec HeldToLimits(const LocalMpProtocol::FighterSpec& spec)
{
    LocalMpProtocol::FighterSpec held = spec;
    const CharacterDetails* character = Warehouse::Current().m_CharMasterCollection.GetCharacter(
        static_cast<eCharacterNames>(spec.character), static_cast<eRarity>(spec.rarity));
    if (!character || spec.rank < 0 || spec.level < 0 || character->m_characterRankList.empty()) {
        held.rank = held.level = -1;
        return held;
    }
    held.rank = std::min(spec.rank, character->MaxRank());
    held.level = std::min(spec.level, character->m_characterRankList[static_cast<size_t>(held.rank)].MaxLevel());
    return held;
}
