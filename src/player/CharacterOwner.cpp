#include "player/CharacterOwner.h"

#include "core/balancing/GameVariables.h"
#include "items/tables/ItemTables.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/Training.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/CharacterDetails.h"
#include "roster/teams/TeamSystem.h"

#include <algorithm>

static PlayerInventory& Inventory() { return *PlayerData::Current().m_inventory; }

void CharacterOwner::Install()
{
    static CharacterOwner player;
    installed = &player;
}

// --- Copies of a character make it stronger

/// Returns the number of overdrive levels that the character has got from overdrive stones.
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

/// Returns the character's overdrive level. Levels from copies are limited, those from overdrive stones aren't.
/// `otherUserCharacter` is the character as another player owns it; null: the player's own one counts. Characters that
/// are lent to the player keep their own level.
int CharacterOwner::OverDriveLevelOf(const CharacterDetails& character, const COwnedCharacter* otherUserCharacter)
{
    std::shared_ptr<COwnedCharacter> own;
    if (!otherUserCharacter)
        own = PlayerData::Current().GetOwnedCharacter(character.m_eNames, character.m_characterRarity);
    const COwnedCharacter* owned = otherUserCharacter ? otherUserCharacter : own.get();
    if (!owned || (own && own->m_character.get() != &character)) return character.m_OverDriveLevel;
    const int duplicates = std::max(owned->GetQuantity() - 1, 0);
    return std::min(duplicates, GameVariables::Instance().CharData.MAX_OVERDRIVE_COUNT) +
           LevelsByMaterials(*owned->m_character);
}

// --- Running boosts, and the teams' records

void CharacterOwner::ApplyBoostsOnStat(const CharacterDetails& character, float& health, float& damage)
{
    auto factor = [&](eBoostType type) {
        const BoostBase* boost = Inventory().GetActiveBoostOfType(type);
        const bool isFor = boost && boost->IsFor(character.m_characterColors, character.m_characterRarity,
                                                 character.GetCharacterKey());
        return isFor ? boost->Factor() : 1.0f;
    };
    float both = factor(eBoostType::SUPER_BOOST);
    health *= factor(eBoostType::HP_BOOST) * both;
    damage *= both * factor(eBoostType::ATK_BOOST);
}

void CharacterOwner::UpdateSlotHealthInRatio(const CharacterDetails& character)
{
    PlayerData::Current().m_teamSystem->UpdateSlotHealthInRatio(character);
}

// --- Materials for a character's next rank

bool CharacterOwner::HasRankupMaterial(const CharacterDetails& character)
{
    if (!PlayerData::Exists()) return true;
    return std::ranges::all_of(Training::MaterialsOf(character), [](const ItemInfo& needed) {
        return Inventory().m_ItemsInventory.Count(needed.Id()) >= needed.Quantity;
    });
}

void CharacterOwner::ConsumeRankupMaterial(const CharacterDetails& character)
{
    for (const ItemInfo& needed : Training::MaterialsOf(character))
        for (int i = 0; i < needed.Quantity; ++i) Inventory().m_ItemsInventory.Consume(needed.Id());
}
