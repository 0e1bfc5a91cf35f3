// Finds those items of the player that a character can use.
#include "items/tables/ItemTables.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/CharacterDetails.h"
#include "roster/stats/MaterialUse.h"

#include <algorithm>

std::vector<const CharOutfit*> ItemInventory::GetOwnedCharOutfitsFor(eCharacterNames name, eRarity rarity) const
{
    std::vector<const CharOutfit*> outfits;
    for (const Stack& stack : StacksOf(eItemCategory::CHAR_OUTFIT)) {
        const CharOutfit* outfit = ItemTables::Current().m_CharOutfits.Find(
            &CharOutfit::m_eOutFitID, static_cast<eCharOutFitIDs>(stack->m_id.subtype1));
        if (outfit && outfit->IsFor(name, rarity)) outfits.push_back(outfit);
    }
    return outfits;
}

int ItemInventory::GetValidCharacterItems(const CharacterDetails& character) const
{
    using enum eItemCategory;
    auto held = [&](eItemCategory category, eCharacterColors color) {
        return Count({category, static_cast<int>(character.m_characterRarity), static_cast<int>(color)});
    };
    auto fit = [&](int held, eItemCategory material) {
        return std::clamp(held, 0, MaterialUse::Of(character, material).UsesLeft());
    };
    eCharacterColors own = character.m_characterColors;
    int items = fit(held(OVERDRIVE_MATERIAL, own) + held(OVERDRIVE_MATERIAL, eCharacterColors::TRANSPERENT),
                    OVERDRIVE_MATERIAL);
    if (character.m_OverDriveLevel > 0) // characters without overdrive can't learn skills
        for (const eItemCategory skill : {SKILL_MATERIAL_SMASH, SKILL_MATERIAL_STEAL})
            items += fit(held(skill, own), skill);
    if (!character.m_IsAuthority) return items;
    return items + fit(Count({FREE_AGENT}), FREE_AGENT);
}
