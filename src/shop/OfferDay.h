// The day by which offers change: it begins at six in the morning.
#pragma once

#include "game/GameManager.h"

namespace OfferDay {

inline DateTime ShiftedTime() { return GameManager::DateTimeNow() - TimeSpan::FromHours(6); }
/// Returns the current day, in seconds since 1970, as offers store it.
inline int64_t Today() { return ShiftedTime().Date().UnixSeconds(); }
inline int DayOfWeek() { return ShiftedTime().DayOfWeek(); }
inline int64_t SecondsLeft() { return 86'400 - static_cast<int64_t>(ShiftedTime().TimeOfDay().TotalSeconds()); }

}
