// Notices when a new day begins in UTC, for everything that is reset daily. The game manager owns it and calls it once
// a second.
//
//     m_newDay = TimedEventsManager::OnLastLaunchDateChangeEvent_UTC.Connect([this] { BeginAnew(); });
#pragma once

#include "engine/base/Event.h"

#include <string>

class TimedEventsManager
{
public:
    /// Raised at midnight UTC. PlayerData still contains the date of the previous day.
    [[clang::no_destroy]] static inline constinit Event<> OnLastLaunchDateChangeEvent_UTC;

    void CheckEventTriggers();
    /// Returns today's date in the form in which PlayerData stores dates.
    static std::string Today();

    double GetTimeTillNextDayInSeconds_UTC() const;
    /// Time until midnight UTC, for example "07h 05m 09s".
    std::string GetTimeTillNextDay_UTC() const; // At rest: waits for a screen that shows this time
};
