// The time that the game goes by.
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"

// At rest: the server's clock.
DateTime GameManager::DateTimeNow() { return DateTime::UtcNow(); }
int64_t GameManager::TimeInSeconds() { return DateTimeNow().UnixSeconds(); }
int64_t GameManager::TimeInMilliSeconds() { return DateTimeNow().UnixMilliseconds(); }

DateTime GameManager::GetInstallDateTime()
{
    std::optional<double> seconds = Text::ToDouble(PlayerData::Current().m_intallDate);
    return (seconds ? DateTime::FromUnixSeconds(*seconds) : DateTimeNow()).Date();
}

int GameManager::GetInstallDays()
{
    return static_cast<int>((DateTimeNow().Date() - GetInstallDateTime()).TotalDays());
}
