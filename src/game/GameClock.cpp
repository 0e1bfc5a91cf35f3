/*
 * Tells the time by the multiplayer service's timer once that is initialized, and until then by
 * the device's UTC clock.
 */
#include "backend/async/QV_AsyncMultiplayer.h"
#include "game/GameManager.h"

DateTime GameManager::DateTimeNow()
{
    return QV_AsyncMultiplayer::IsTimerInitialized() ? QV_AsyncMultiplayer::CurrentDateTime() : DateTime::UtcNow();
}
int64_t GameManager::TimeInSeconds() { return DateTimeNow().UnixSeconds(); }
int64_t GameManager::TimeInMilliSeconds() { return DateTimeNow().UnixMilliseconds(); }
