// Notifications that remind the player of the game while it is closed: one of each kind, after a given time. A remote
// file tells which kinds are enabled and how players are addressed who stay away. The game manager owns it.
//
//     LocalPushNotificationManager::Schedule(LP_TYPE::ENERGY_REFILL, seconds, "k_LOCAL_PUSH_ENERGY");
#pragma once

#include "engine/base/NamedEnum.h"

#include "core/data/DataTable.h"

#include <cstdint>
#include <string>
#include <vector>

/// The numbers also identify the notifications on the device.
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

/// A group of players who get their own texts: those whose first start was between these numbers of days ago, both
/// included.
struct LPIdleGroup
{
    int startInstallAge = 0;
    int endInstallAge = 0;

    void Describe(Fields& f);
};

struct LPConfigList
{
    std::vector<LpConfig> lpConfigs; // switches for kinds of notifications; a kind that isn't listed is enabled
    std::vector<LPIdleGroup> lpIdleGroupList;

    void Describe(Fields& f);
};

class LocalPushNotificationManager
{
public:
    /// Called once the game's files are loaded. Cancels notifications that are no longer enabled.
    void LoadConfig();
    bool HasConfig() const { return m_hasConfig; }
    /// Replaces an earlier notification of this type. Does nothing while the player is still learning the game.
    void SetNotification(LP_TYPE type, int64_t timeInSeconds, const std::string& title, const std::string& message);
    static void CancelNotification(LP_TYPE type);
    /// Schedules a notification with the text `key`; its title is `titleKey`, or the key with _TITLE. Does nothing
    /// without a game.
    static void Schedule(LP_TYPE type, int64_t timeInSeconds, const std::string& key, const std::string& titleKey = {});

    /// Returns the name of the group to which the player will belong while staying away from the game; empty if there
    /// is none.
    std::string IdleGroup(int installDays) const;

private:
    bool IsEnabled(LP_TYPE type) const;

    DataRecord<LPConfigList> m_config{"GameBalancing/LocalPushConfig.txt"};
    bool m_hasConfig = false;
};
