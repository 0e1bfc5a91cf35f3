#include "backend/Countdown.h"

#include "engine/data/Text.h"

std::string CountdownText(int64_t seconds)
{
    constexpr int64_t minute = 60, hour = 60 * minute, day = 24 * hour;
    return Text::Format("{0:D2} D:{1:D2} H:{2:D2} M:{3:D2} S", seconds / day, seconds % day / hour,
                        seconds % hour / minute, seconds % minute);
}
