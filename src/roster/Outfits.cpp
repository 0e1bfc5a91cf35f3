// Outfits that replace a wrestler's standard look.
#include "items/tables/ItemTables.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"

/// Returns the outfit with that id; null if there is none.
static const CharOutfit* OutfitCalled(eCharOutFitIDs id)
{
    if (id == eCharOutFitIDs::None) return nullptr;
    return ItemTables::Current().m_CharOutfits.Find(&CharOutfit::m_eOutFitID, id);
}

std::string CharacterDetails::GetCharacterIcon(bool useOutfit) const
{
    const CharOutfit* outfit = OutfitCalled(useOutfit ? m_eAppliedOutFit : eCharOutFitIDs::None);
    const std::string& icon = outfit && !outfit->m_strIcon.empty() ? outfit->m_strIcon : m_icon;
    return icon.empty() ? "None" : icon;
}

std::string CharacterDetails::GetCharacterPrefab(bool useOutfit) const
{
    return GetCharacterPrefab(useOutfit ? m_eAppliedOutFit : eCharOutFitIDs::None);
}

std::string CharacterDetails::GetCharacterPrefab(eCharOutFitIDs id) const
{
    const CharOutfit* outfit = OutfitCalled(id);
    return outfit && !outfit->m_strPrefabName.empty() ? outfit->m_strPrefabName : m_prefabName;
}

void CharacterDetails::SetOutfit(const CharOutfit* outfit)
{
    const bool fits =
        outfit && (outfit->IsFor(m_eNames, m_characterRarity) || outfit->IsFor(m_IsActualChar, m_characterRarity));
    if (!outfit || fits) m_eAppliedOutFit = outfit ? outfit->m_eOutFitID : eCharOutFitIDs::None;
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
}
