// What the player's items do for a character: boosts that run, and the materials of a rank-up.
#include "core/balancing/GameVariables.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/Training.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

static PlayerInventory& Inventory() { return *PlayerData::Current().m_inventory; }

void CharacterDetails::ApplyBoostsOnStat(float& health, float& damage) const
{
    auto factor = [&](eBoostType type) {
        const BoostBase* boost = Inventory().GetActiveBoostOfType(type);
        return boost && boost->IsFor(m_characterColors, m_characterRarity, GetCharacterKey()) ? boost->Factor() : 1.0f;
    };
    float both = factor(eBoostType::SUPER_BOOST);
    health *= factor(eBoostType::HP_BOOST) * both;
    damage *= both * factor(eBoostType::ATK_BOOST);
}

bool CharacterDetails::IsRankUpConditionSatisfied() const
{
    if (!PlayerData::Exists()) return true;
    return std::ranges::all_of(Training::MaterialsOf(*this), [](const ItemInfo& needed) {
        return Inventory().m_ItemsInventory.Count(needed.Id()) >= needed.Quantity;
    });
}

void CharacterDetails::ConsumeRankupMaterial()
{
    for (const ItemInfo& needed : Training::MaterialsOf(*this))
        for (int i = 0; i < needed.Quantity; ++i) Inventory().m_ItemsInventory.Consume(needed.Id());
}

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
    int items =
        fit(held(OVERDRIVE_MATERIAL, own) + held(OVERDRIVE_MATERIAL, eCharacterColors::TRANSPERENT),
            limits.MAX_OVERDRIVE_ITEM_COUNT, character.GetAppliedODMats()) +
        fit(held(SKILL_MATERIAL_SMASH, own), limits.MAX_SMASH_SKILL_PER_CHAR, character.m_iCountAppliedSmashSkill) +
        fit(held(SKILL_MATERIAL_STEAL, own), limits.MAX_STEAL_SKILL_PER_CHAR, character.m_iCountAppliedStealSkill);
    if (!character.m_IsAuthority) return items;
    return items + fit(Count({FREE_AGENT}), limits.MAX_FREE_AGENT_PER_CHAR, character.m_iCountAppliedFreeAgent);
}
