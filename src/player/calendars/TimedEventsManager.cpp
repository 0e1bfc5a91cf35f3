#include "player/calendars/TimedEventsManager.h"

#include "engine/data/DateTime.h"
#include "engine/data/Texts.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"

std::string TimedEventsManager::Today() { return DateTime::UtcNow().ToText("MM/dd/yyyy"); }

void TimedEventsManager::CheckEventTriggers()
{
    PlayerData& player = PlayerData::Current();
    const std::string today = Today();
    if (player.m_lastLaunchDate == today) return;
    // on the player's first day, the event isn't raised, since the game begins with lessons
    if (!player.m_lastLaunchDate.empty()) OnLastLaunchDateChangeEvent_UTC();
    player.m_lastLaunchDate = today;
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
}

double TimedEventsManager::GetTimeTillNextDayInSeconds_UTC() const
{
    return (TimeSpan::FromHours(24) - DateTime::UtcNow().TimeOfDay()).TotalSeconds();
}

std::string TimedEventsManager::GetTimeTillNextDay_UTC() const
{
    TimeSpan left = TimeSpan::FromHours(24) - DateTime::UtcNow().TimeOfDay();
    return Texts::Format("k_TIME_TO_MIDNIGHT", left.Hours(), left.Minutes(), left.Seconds());
}
