#include "player/LocalPushNotificationManager.h"

#include "engine/base/EnumTable.h"
#include "engine/data/Texts.h"
#include "game/GameManager.h"
#include "player/save/TutorialProgressionData.h"
#include "services/liveops/QVPushNotification.h"

#include <algorithm>

const EnumTable& NamesOf(LP_TYPE)
{
    static const EnumTable names{{"GACHA_4HR", 0},
                                 {"GACHA_24HR", 1},
                                 {"DAILY_REWARD_WEEKLY", 2},
                                 {"DAILY_REWARD_MONTHLY", 3},
                                 {"ENERGY_REFILL", 4},
                                 {"PVP_STARS_READY", 5},
                                 {"PLAYER_IDLE_1_DAY", 6},
                                 {"PLAYER_IDLE_2_DAY", 7},
                                 {"PLAYER_IDLE_3_DAY", 8},
                                 {"PLAYER_IDLE_4_DAY", 9},
                                 {"PLAYER_IDLE_5_DAY", 10},
                                 {"PLAYER_IDLE_6_DAY", 11},
                                 {"PLAYER_IDLE_7_DAY", 12},
                                 {"RIVAL_REWARD_READY", 13},
                                 {"UNCOLLECTED_REWARDS", 14},
                                 {"STASH_ITEMS_EXPIRED", 15},
                                 {"EVERY_THREE_DAY", 16},
                                 {"STARTER_PACK_HALF_TIME", 17},
                                 {"STARTER_PACK_LAST_DAY", 18},
                                 {"DAILY_QUEST", 19},
                                 {"MAX", 29}};
    return names;
}

void LpConfig::Describe(Fields& f) { MEMBERS(f, lpType, enabled); }
void LPIdleGroup::Describe(Fields& f) { MEMBERS(f, startInstallAge, endInstallAge); }
void LPConfigList::Describe(Fields& f) { MEMBERS(f, lpConfigs, lpIdleGroupList); }

void LocalPushNotificationManager::LoadConfig()
{
    m_config.Load();
    for (const LpConfig& kind : m_config->lpConfigs)
        if (!kind.enabled) CancelNotification(kind.lpType);
}

bool LocalPushNotificationManager::IsEnabled(LP_TYPE type) const
{
    return std::ranges::none_of(m_config->lpConfigs,
                                [&](const LpConfig& kind) { return kind.lpType == type && !kind.enabled; });
}

void LocalPushNotificationManager::SetNotification(LP_TYPE type, int64_t timeInSeconds, const std::string& title,
                                                   const std::string& message)
{
    if (timeInSeconds < 1 || !IsEnabled(type) || !TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1)) return;
    CancelNotification(type);
    constexpr int64_t millisecondsInSecond = 1000;
    QVPushNotification::ScheduleLocalNotification(
        {.pnid = static_cast<int>(type), .title = title, .message = message, .isLocalNotification = true},
        timeInSeconds * millisecondsInSecond, "LocalPushNotification/" + EnumText(type) + ".jpg");
}

void LocalPushNotificationManager::CancelNotification(LP_TYPE type)
{
    QVPushNotification::CancelLocalNotification(static_cast<int>(type));
}

void LocalPushNotificationManager::Schedule(LP_TYPE type, int64_t timeInSeconds, const std::string& key,
                                            const std::string& titleKey)
{
    if (auto* manager = GameManager::Manager<LocalPushNotificationManager>())
        manager->SetNotification(type, timeInSeconds, Texts::GetPlain(titleKey.empty() ? key + "_TITLE" : titleKey),
                                 Texts::GetPlain(key));
}

std::string LocalPushNotificationManager::IdleGroup(int installDays) const
{
    const std::vector<LPIdleGroup>& groups = m_config->lpIdleGroupList;
    auto his = std::ranges::find_if(groups, [&](const LPIdleGroup& group) {
        return group.startInstallAge <= installDays && installDays <= group.endInstallAge;
    });
    return his == groups.end() ? "" : std::to_string(his - groups.begin());
}
