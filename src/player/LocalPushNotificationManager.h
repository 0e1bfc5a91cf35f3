// Calls the player back to the game while he is away: each kind of notice once, after so many seconds. Which kinds
// there are, and how those who stay away are spoken to, is a remote file. The game manager owns it.
//
//     LocalPushNotificationManager::Schedule(LP_TYPE::ENERGY_REFILL, seconds, "k_LOCAL_PUSH_ENERGY");
#pragma once

#include "engine/base/NamedEnum.h"

#include "core/data/DataTable.h"

#include <cstdint>
#include <string>
#include <vector>

/// Their numbers name them on the device, too.
NAMED_ENUM(LP_TYPE, GACHA_4HR, GACHA_24HR, DAILY_REWARD_WEEKLY, DAILY_REWARD_MONTHLY, ENERGY_REFILL, PVP_STARS_READY,
           PLAYER_IDLE_1_DAY, PLAYER_IDLE_2_DAY, PLAYER_IDLE_3_DAY, PLAYER_IDLE_4_DAY, PLAYER_IDLE_5_DAY,
           PLAYER_IDLE_6_DAY, PLAYER_IDLE_7_DAY, RIVAL_REWARD_READY, UNCOLLECTED_REWARDS, STASH_ITEMS_EXPIRED,
           EVERY_THREE_DAY, STARTER_PACK_HALF_TIME, STARTER_PACK_LAST_DAY, DAILY_QUEST, VEXHOLD_SELECTION_PHASE_START,
           VEXHOLD_SELECTION_PHASE_STARTED, VEXHOLD_SELECTION_PHASE_END, VEXHOLD_QUARTERFINAL_PHASE,
           VEXHOLD_SEMIFINAL_PHASE, VEXHOLD_FINAL_PHASE, VEXHOLD_RESULT_PHASE, ROAD_TO_GLORY_END, ROAD_TO_GLORY_END1,
           MAX)

struct LpConfig
{
    LP_TYPE lpType = LP_TYPE::MAX;
    bool enabled = true;

    void Describe(Fields& f);
};

/// Players by the days since their first start, both included.
struct LPIdleGroup
{
    int startInstallAge = 0;
    int endInstallAge = 0;

    void Describe(Fields& f);
};

struct LPConfigList
{
    std::vector<LpConfig> lpConfigs; // whatever isn't named is enabled
    std::vector<LPIdleGroup> lpIdleGroupList;

    void Describe(Fields& f);
};

class LocalPushNotificationManager
{
public:
    /// Once the game's files are there. What is no longer enabled doesn't come any more.
    void LoadConfig();
    bool HasConfig() const { return m_hasConfig; }
    /// The notice takes the place of an earlier one of its kind. Not while the player is still learning the game.
    void SetNotification(LP_TYPE type, int64_t timeInSeconds, const std::string& title, const std::string& message);
    static void CancelNotification(LP_TYPE type);
    /// With the text of that key; its title has the key with _TITLE, or one of its own. Does nothing without a game
    /// around.
    static void Schedule(LP_TYPE type, int64_t timeInSeconds, const std::string& key, const std::string& titleKey = {});

    /// Of the player's group of those who stay away; empty where he is in none.
    std::string IdleGroup(int installDays) const;

private:
    bool IsEnabled(LP_TYPE type) const;

    DataRecord<LPConfigList> m_config{"GameBalancing/LocalPushConfig.txt"};
    bool m_hasConfig = false;
};
