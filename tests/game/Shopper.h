// A player with a loaded save and all the game's systems. The save is written as the test goes on. Everything that is
// paid for must be owned afterwards, however suddenly the game ends.
#pragma once

#include "engine/data/KeptFiles.h"
#include "game/SavedPlayer.h"
#include "player/calendars/QV_DailyReward.h"
#include "player/inventory/PlayerInventory.h"
#include "ui/framework/UIManager.h"

#include <gtest/gtest.h>
#include <string>

class Shopper : public SavedPlayer
{
public:
    Shopper()
    {
        EXPECT_TRUE(Load());
        QV_DailyReward::Reload();
        UIManager::SetInitializationComplete(true); // from here on the player's data is saved
    }
    ~Shopper() { UIManager::SetInitializationComplete(false); }
    PlayerData& Data() { return PlayerData::Current(); }
    LootCases& Cases() { return Data().m_inventory->m_ItemsInventory.m_LootCases; }
    std::string Packed()
    {
        GameManager::Manager<PlayerSaveData>()->Save(true, false, true);
        Preferences::Save();
        EXPECT_TRUE(KeptFiles::Finish());
        return GameManager::Manager<PlayerSaveData>()->Data().Write();
    }
};
