// A player's data as the game loads it from the disk, without any menus.
#pragma once

#include "engine/data/Preferences.h"
#include "engine/scene/Scenes.h"
#include "fight/FightTypes.h"
#include "game/SaveSections.h"
#include "game/WholeGame.h"
#include "online/SavedCloudPref.h"
#include "player/PlayerData.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/TutorialProgressionData.h"
#include "roster/Warehouse.h"
#include "roster/talents/TalentTreeManager.h"
#include "support/Frames.h"

#include <algorithm>
#include <ctime>
#include <map>

class SavedPlayer
{
public:
    /// All saved players of a program share the tables, which are read once.
    SavedPlayer()
    {
        static const auto warehouse = [] {
            RegisterFightTypes(); // needed for the characters' abilities
            auto tables = std::make_shared<Warehouse>();
            tables->InitializeNow();
            return tables;
        }();
        GameManager::m_instance = &game;
        game.SetManager(warehouse);
        game.Make<PlayerData>();
        game.Make<PlayerProgressionData>();
        game.Make<RewardLedger>();
        game.Make<TutorialProgressionData>();
        game.Make<TalentTreeManager>();
        game.Make<SavedCloudPref>();
        game.Make<PlayerSaveData>(SaveSections());
    }
    ~SavedPlayer() { GameManager::m_instance = nullptr; }

    /// Processor time, so that a busy machine doesn't change the result.
    static double WorkSeconds()
    {
        timespec now{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
        return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) / 1e9;
    }

    /// Loads the player's data. Returns false if this takes too long.
    bool Load()
    {
        Preferences::Load();
        auto& host = SceneObject::Create("Host").Add<Component>();
        double begun = WorkSeconds(), frame = begun;
        RoutineHandle loading = host.StartRoutine(GameManager::Manager<PlayerSaveData>()->Load());
        bool hasLoaded = RunFramesUntil([&] {
            longestFrame = std::max(longestFrame, WorkSeconds() - frame);
            frame = WorkSeconds();
            return !loading.IsRunning();
        });
        secondsToLoad = WorkSeconds() - begun;
        host.Object().DestroyNow();
        return hasLoaded && !game.UnpackSaveInProgress;
    }

    /// The text of each section as it would be saved now.
    std::map<std::string, std::string> Sections() const
    {
        const PlayerData& player = PlayerData::Current();
        return {
            {"Xp_Level", player.m_XpLevels.Pack()},
            {"Wallet", player.m_wallet.Pack()},
            {"PlayerModeEnergy", player.m_PlayerModeEnergy.Pack()},
            {"MyCharacters", player.PackCharacters()},
            {"ModesUnlocked", game.ModesUnlocked},
            {"GiftData", std::to_string(game.SavedTimeForLastGiftSent) + "@" + std::to_string(game.GiftsSentToday)}};
    }

    WholeGame game;
    double longestFrame = 0.0, secondsToLoad = 0.0;
};
