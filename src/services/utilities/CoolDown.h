// Something that may only come once in a while, also over restarts: when it came last is kept on this device.
#pragma once

#include "engine/data/Text.h"
#include "services/utilities/PlayerPrefsManager.h"

#include <cstdint>

struct CoolDown
{
    const char* key;
    int64_t seconds;

    /// Times are in seconds since 1970. A clock that was set back locks nothing.
    bool IsOver(int64_t now) const
    {
        const int64_t last = Text::ToInt64(PlayerPrefsManager::GetString(key)).value_or(0);
        return now >= last + seconds || now < last;
    }
    void Begin(int64_t now) const { PlayerPrefsManager::SetString(key, std::to_string(now)); }
};
