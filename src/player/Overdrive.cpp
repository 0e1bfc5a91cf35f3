// How strong a character's copies make him.
#include "core/balancing/GameVariables.h"
#include "items/tables/ItemTables.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

static std::shared_ptr<COwnedCharacter> OwnedBySomebodyHere(const CharacterDetails& character)
{
    return PlayerData::Current().GetOwnedCharacter(character.m_eNames, character.m_characterRarity);
}

/// Of the materials that were applied to him.
static int LevelsByMaterials(const CharacterDetails& character)
{
    auto levelsOf = [&](eCharacterColors color) {
        const OverDriveMaterial* material = ItemTables::Current().m_OverDriveMatCollection.Find(
            &OverDriveMaterial::m_eRarity, character.m_characterRarity, &OverDriveMaterial::m_eWrestlerCat, color);
        return material ? material->m_iOverDriveLevels : 0;
    };
    return levelsOf(character.m_characterColors) * character.m_iCountAppliedODMatsMyType +
           levelsOf(eCharacterColors::TRANSPERENT) * character.m_iCountAppliedODMatsTrans;
}

/// What materials add isn't limited.
void CharacterDetails::SetOverDriveLevel(const COwnedCharacter* otherUserCharacter)
{
    if (m_characterRarity == eRarity::STAR_1) return;
    std::shared_ptr<COwnedCharacter> own = otherUserCharacter ? nullptr : OwnedBySomebodyHere(*this);
    const COwnedCharacter* owned = otherUserCharacter ? otherUserCharacter : own.get();
    const CHAR_DATA& balancing = GameVariables::Instance().CharData;
    int duplicates = owned ? std::max(owned->GetQuantity() - 1, 0) : 0;
    m_OverDriveLevel =
        std::min(duplicates, balancing.MAX_OVERDRIVE_COUNT) + (owned ? LevelsByMaterials(*owned->m_character) : 0);
    m_OverDrivePercent = balancing.OVERDRIVE_LEVEL_PERCENT * static_cast<float>(m_OverDriveLevel);
}
