#include "modes/quests/FirstWeek.h"

#include "game/RemoteSwitches.h"
#include "modes/quests/DailyQuestManager.h"
#include "player/PlayerData.h"
#include "player/calendars/QV_DailyReward.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"

static void GiveFirstWrestlers(PlayerData& player)
{
    for (const eCharacterNames starter : {eCharacterNames::Titan, eCharacterNames::Juniper})
        player.AddedCharactersToOwnedList(starter, eRarity::STAR_1, 1, {});
    // If the server's roster contains neither of these two wrestlers, the player gets the first one that it contains.
    for (const auto& [key, character] : Warehouse::Current().m_CharMasterCollection.CharacterDictionary())
        if (player.m_ownedCharacters.empty() && !character->m_disableCharacter)
            player.AddedCharactersToOwnedList(key.characterNames, key.rarity, 1, {});
    player.m_newOwnedCharacters.clear(); // the first wrestlers aren't marked as new
}

void FirstWeek::GiveTasks()
{
    if (RemoteSwitches::Get().IsBeginnerQuestEnabled) DailyQuestManager::Current().GiveBeginnerQuest();
}

void FirstWeek::Begin()
{
    PlayerData& player = PlayerData::Current();
    if (player.m_ownedCharacters.empty()) GiveFirstWrestlers(player);
    player.m_inventory->m_ItemsInventory.m_LootCases.FillTimedGacha(GachaType::HOURLY);
    if (RemoteSwitches::Get().IsBeginnerCalendarEnabled) QV_DailyReward::Current().SetBeginnerDailyReward();
    GiveTasks();
}
