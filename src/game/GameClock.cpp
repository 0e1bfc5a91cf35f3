// The time that the game goes by.
#include "backend/async/QV_AsyncMultiplayer.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"

DateTime GameManager::DateTimeNow()
{
    return QV_AsyncMultiplayer::IsTimerInitialized() ? QV_AsyncMultiplayer::CurrentDateTime() : DateTime::UtcNow();
}
int64_t GameManager::TimeInSeconds() { return DateTimeNow().UnixSeconds(); }
int64_t GameManager::TimeInMilliSeconds() { return DateTimeNow().UnixMilliseconds(); }

void GameManager::NoteLastDayOfPlay()
{
    double before = Text::ToDouble(PlayerData::Current().m_LaunchDate).value_or(0.0);
    bool wasEarlier = DateTime::FromUnixSeconds(before).Date() < DateTimeNow().Date();
    m_lastDayOfPlay = wasEarlier ? static_cast<int64_t>(before) : 0;
}

DateTime GameManager::GetInstallDateTime()
{
    std::optional<double> seconds = Text::ToDouble(PlayerData::Current().m_intallDate);
    return (seconds ? DateTime::FromUnixSeconds(*seconds) : DateTimeNow()).Date();
}

int GameManager::GetInstallDays()
{
    return static_cast<int>((DateTimeNow().Date() - GetInstallDateTime()).TotalDays());
}
