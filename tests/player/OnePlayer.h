// A player at a time that the test chooses, with the packaged tables but without the rest of the game.
#pragma once

#include "core/balancing/GameVariables.h"
#include "engine/base/Random.h"
#include "engine/data/DateTime.h"
#include "fight/FightTypes.h"
#include "game/RemoteSwitches.h"
#include "game/WholeGame.h"
#include "player/PlayerData.h"
#include "player/PlayerTypes.h"
#include "player/inventory/PlayerInventory.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/rewards/RewardLedger.h"

#include <gtest/gtest.h>

// Tests read and change the player through the accessors, and set the time by assigning to now,
// which the clock reads at each call.
class OnePlayer : public testing::Test
{
protected:
    OnePlayer()
    {
        RegisterFightTypes(); // needed for the characters' abilities
        RegisterPlayerTypes();
        DateTime::SetClock([this] { return DateTime::FromUnixSeconds(static_cast<double>(now)); });
        // A fixed seed gives the same random numbers in each run.
        Random::Start(1);
        // The program's global instance points at this fixture's game, so only one such fixture
        // can be alive at a time.
        GameManager::m_instance = &game;
        game.Make<PlayerData>();
        game.Make<PlayerProgressionData>();
        game.Make<RewardLedger>();
    }
    ~OnePlayer() override
    {
        // This body runs before the members are destroyed, so the clock and the global instance
        // let go of now and game while both still exist. The switches and variables are reset for
        // the next test.
        DateTime::SetClock({});
        GameManager::m_instance = nullptr;
        RemoteSwitches::Get() = {};
        GameVariables::Instance() = {};
    }

    PlayerData& Player() { return PlayerData::Current(); }
    PlayerInventory& Inventory() { return *Player().m_inventory; }
    ItemInventory& Items() { return Inventory().m_ItemsInventory; }

    WholeGame game;
    int64_t now = 1'700'000'000;
};
