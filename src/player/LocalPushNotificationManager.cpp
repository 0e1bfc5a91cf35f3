#include "player/LocalPushNotificationManager.h"

#include "engine/data/Texts.h"
#include "game/GameManager.h"
#include "player/save/TutorialProgressionData.h"
#include "services/liveops/QVPushNotification.h"

#include <algorithm>

void LpConfig::Describe(Fields& f) { MEMBERS(f, lpType, enabled); }
void LPIdleGroup::Describe(Fields& f) { MEMBERS(f, startInstallAge, endInstallAge); }
void LPConfigList::Describe(Fields& f) { MEMBERS(f, lpConfigs, lpIdleGroupList); }

void LocalPushNotificationManager::LoadConfig()
{
    m_config.Load();
    m_hasConfig = true;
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
    auto found = std::ranges::find_if(groups, [&](const LPIdleGroup& group) {
        return group.startInstallAge <= installDays && installDays <= group.endInstallAge;
    });
    return found == groups.end() ? "" : std::to_string(found - groups.begin());
}
