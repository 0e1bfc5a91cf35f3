// Which of the player's items are for a character.
#include "core/balancing/GameVariables.h"
#include "items/tables/ItemTables.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/CharacterDetails.h"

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
    auto fit = [](int held, int most, int applied) { return std::clamp(held, 0, std::max(most - applied, 0)); };
    const CHAR_DATA& limits = GameVariables::Instance().CharData;
    eCharacterColors own = character.m_characterColors;
    int items = fit(held(OVERDRIVE_MATERIAL, own) + held(OVERDRIVE_MATERIAL, eCharacterColors::TRANSPERENT),
                    limits.MAX_OVERDRIVE_ITEM_COUNT, character.GetAppliedODMats());
    if (character.m_OverDriveLevel > 0) // only then he learns
        items +=
            fit(held(SKILL_MATERIAL_SMASH, own), limits.MAX_SMASH_SKILL_PER_CHAR, character.m_iCountAppliedSmashSkill) +
            fit(held(SKILL_MATERIAL_STEAL, own), limits.MAX_STEAL_SKILL_PER_CHAR, character.m_iCountAppliedStealSkill);
    if (!character.m_IsAuthority) return items;
    return items + fit(Count({FREE_AGENT}), limits.MAX_FREE_AGENT_PER_CHAR, character.m_iCountAppliedFreeAgent);
}
