#include "modes/versus/CageTimes.h"

#include "engine/data/Text.h"
#include "modes/events/EventReader.h"

#include <algorithm>
#include <numeric>

CageTimes CageTimes::Read(const Json& extra)
{
    constexpr int minute = 60, shortest = 1, usual = 30;
    const Json& minutes = extra["VexholdTimeSplit"].IsObject() ? extra["VexholdTimeSplit"] : extra["VexholdTimeSlots"];
    CageTimes times;
    for (size_t i = 0; i < times.seconds.size(); ++i) {
        const std::string phase = EnumText(static_cast<eVexholdPhases>(i + 1));
        const int lasts = Text::ToInt(EventReader::TextOf(minutes[phase])).value_or(usual);
        times.seconds[i] = int64_t{minute} * std::max(lasts, shortest);
    }
    return times;
}

int64_t CageTimes::StartOf(eVexholdPhases phase) const
{
    return std::accumulate(seconds.begin(), seconds.begin() + static_cast<int>(phase) - 1, int64_t{0});
}

int64_t CageTimes::EndOf(eVexholdPhases phase) const
{
    return StartOf(phase) + seconds[static_cast<size_t>(phase) - 1];
}
