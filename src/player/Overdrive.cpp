// How strong a character's copies make him.
#include "core/balancing/GameVariables.h"
#include "game/GameManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

static std::shared_ptr<COwnedCharacter> OwnedBySomebodyHere(const CharacterDetails& character)
{
    const GameManager* game = GameManager::m_instance;
    if (!game || !game->m_playerData) return nullptr;
    return game->m_playerData->GetOwnedCharacter(character.m_eNames, character.m_characterRarity);
}

// At rest: what the materials applied to him add.
void CharacterDetails::SetOverDriveLevel(const COwnedCharacter* otherUserCharacter)
{
    if (m_characterRarity == eRarity::STAR_1) return;
    std::shared_ptr<COwnedCharacter> own = otherUserCharacter ? nullptr : OwnedBySomebodyHere(*this);
    const COwnedCharacter* owned = otherUserCharacter ? otherUserCharacter : own.get();
    const CHAR_DATA& balancing = GameVariables::Instance().CharData;
    int duplicates = owned ? std::max(owned->GetQuantity() - 1, 0) : 0;
    m_OverDriveLevel = std::min(duplicates, balancing.MAX_OVERDRIVE_COUNT);
    m_OverDrivePercent = balancing.OVERDRIVE_LEVEL_PERCENT * static_cast<float>(m_OverDriveLevel);
}
