// Notices that another day has begun, in UTC, for whatever begins anew with it. The game manager owns it and asks it
// once a second.
//
//     m_newDay = TimedEventsManager::OnLastLaunchDateChangeEvent_UTC.Connect([this] { BeginAnew(); });
#pragma once

#include "engine/base/Event.h"

#include <string>

class TimedEventsManager
{
public:
    /// The player's data still has the day before.
    [[clang::no_destroy]] static inline constinit Event<> OnLastLaunchDateChangeEvent_UTC;

    void CheckEventTriggers();
    /// As the player's data has it.
    static std::string Today();

    double GetTimeTillNextDayInSeconds_UTC() const;
    /// "07h 05m 09s"
    std::string GetTimeTillNextDay_UTC() const;
};
