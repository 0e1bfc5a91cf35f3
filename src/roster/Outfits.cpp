// What a character wears in place of his own look.
#include "items/tables/ItemTables.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"

/// Null while he wears his own.
static const CharOutfit* WornBy(const CharacterDetails& character, bool useOutfit)
{
    if (!useOutfit || character.m_eAppliedOutFit == eCharOutFitIDs::None) return nullptr;
    return ItemTables::Current().m_CharOutfits.Find(&CharOutfit::m_eOutFitID, character.m_eAppliedOutFit);
}

std::string CharacterDetails::GetCharacterIcon(bool useOutfit) const
{
    const CharOutfit* outfit = WornBy(*this, useOutfit);
    const std::string& icon = outfit && !outfit->m_strIcon.empty() ? outfit->m_strIcon : m_icon;
    return icon.empty() ? "None" : icon;
}

std::string CharacterDetails::GetCharacterPrefab(bool useOutfit) const
{
    const CharOutfit* outfit = WornBy(*this, useOutfit);
    return outfit && !outfit->m_strPrefabName.empty() ? outfit->m_strPrefabName : m_prefabName;
}

void CharacterDetails::SetOutfit(const CharOutfit* outfit)
{
    const bool fits = outfit && (outfit->IsFor(m_eNames, m_characterRarity) ||
                                 outfit->IsFor(m_IsActualChar, m_characterRarity));
    if (!outfit || fits) m_eAppliedOutFit = outfit ? outfit->m_eOutFitID : eCharOutFitIDs::None;
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
}
