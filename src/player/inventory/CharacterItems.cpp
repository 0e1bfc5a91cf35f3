// What the player's items do for a character: boosts that run, and the materials of a rank-up.
#include "items/kinds/eRankUpMaterialTypes.h"
#include "items/tables/Boosts.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/CharacterDetails.h"
#include "roster/TrainingMaterials.h"

#include <algorithm>

static PlayerInventory* Inventory()
{
    const PlayerData* player = PlayerData::Current();
    return player ? player->m_inventory.get() : nullptr;
}

void CharacterDetails::ApplyBoostsOnStat(float& health, float& damage) const
{
    const PlayerInventory* inventory = Inventory();
    if (!inventory) return;
    auto factor = [&](eBoostType type) {
        const BoostBase* boost = inventory->GetActiveBoostOfType(type);
        return boost && boost->IsFor(m_characterColors, m_characterRarity, GetCharacterKey()) ? boost->Factor() : 1.0f;
    };
    float both = factor(eBoostType::SUPER_BOOST);
    health *= factor(eBoostType::HP_BOOST) * both;
    damage *= both * factor(eBoostType::ATK_BOOST);
}

static ItemId MaterialOf(const CharacterRankUp& needed, const CharacterDetails& character)
{
    return {eItemCategory::CHAR_RANKUP_MATERIAL, static_cast<int>(needed.m_tier),
            static_cast<int>(Utility::GetRankUpMatFromTrainingType(needed.m_TrnType, character))};
}

static const CharacterRank::Requirements& NeededBy(const CharacterDetails& character)
{
    static const CharacterRank::Requirements none;
    auto rank = static_cast<size_t>(character.m_currentRank);
    return rank < character.m_characterRankList.size() ? character.m_characterRankList[rank].GetRankUpReq() : none;
}

bool CharacterDetails::IsRankUpConditionSatisfied() const
{
    const PlayerInventory* inventory = Inventory();
    return !inventory || std::ranges::all_of(NeededBy(*this), [&](const CharacterRankUp& needed) {
        return inventory->m_ItemsInventory.Count(MaterialOf(needed, *this)) >= needed.m_quantity;
    });
}

void CharacterDetails::ConsumeRankupMaterial()
{
    PlayerInventory* inventory = Inventory();
    for (const CharacterRankUp& needed : inventory ? NeededBy(*this) : CharacterRank::Requirements())
        for (int i = 0; i < needed.m_quantity; ++i) inventory->m_ItemsInventory.Consume(MaterialOf(needed, *this));
}
