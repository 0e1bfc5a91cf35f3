// Limits how often something may happen. The last time is stored on this device, so the limit also counts after a
// restart.
#pragma once

#include "engine/data/Text.h"
#include "services/utilities/PlayerPrefsManager.h"

#include <cstdint>

struct CoolDown
{
    const char* key;
    int64_t seconds;

    /// Returns whether enough time has passed for the thing to happen again. `now` is in seconds since 1970. If the
    /// clock was set back, the result is true.
    bool IsOver(int64_t now) const
    {
        const int64_t last = Text::ToInt64(PlayerPrefsManager::GetString(key)).value_or(0);
        return now >= last + seconds || now < last;
    }
    void Begin(int64_t now) const { PlayerPrefsManager::SetString(key, std::to_string(now)); }
};
