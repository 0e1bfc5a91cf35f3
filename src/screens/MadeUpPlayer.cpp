/*
 * Fills the current player with two wrestlers and one kind of item, unless a real player exists.
 */
#include "screens/MadeUpPlayer.h"

#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"

PlayerData& MadeUpPlayer()
{
    PlayerData& player = PlayerData::Current();
    // After a first call the wrestlers are there, so a further call adds nothing twice.
    if (PlayerData::Exists() || !player.m_ownedCharacters.empty()) return player;
    player.m_wallet.Initialize();
    player.m_XpLevels.Initialize();
    for (eCharacterNames name : {eCharacterNames::Falcon, eCharacterNames::Titan})
        player.AddedCharactersToOwnedList(name, eRarity::STAR_3, 1, "");
    player.m_inventory->AddToStash({eItemCategory::HEAL_REVIVE_KIT, 1, 50});
    player.SetTopCharacter();
    return player;
}
