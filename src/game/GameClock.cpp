// The time that the game goes by.
#include "game/GameManager.h"

// At rest: the server's clock.
DateTime GameManager::DateTimeNow() { return DateTime::UtcNow(); }
int64_t GameManager::TimeInSeconds() { return DateTimeNow().UnixSeconds(); }
int64_t GameManager::TimeInMilliSeconds() { return DateTimeNow().UnixMilliseconds(); }
