/*
 * Keeps one record for each league that the player has fought in, and turns the list into text and
 * back. `Of` finds or makes a record and refreshes its mode and end time; wins and losses are then
 * counted on the record itself. `UpdateEventSpecificDataList` relies on that mode and end time to
 * drop old records. In the text, records and their fields have different separators, and the order
 * of calls in `EventSpecificData::Pack` fixes the place of each field.
 */
#include "player/progress/EventSpecificData.h"

#include "backend/QV_League.h"
#include "core/data/PackedText.h"
#include "engine/data/Text.h"
#include "game/kinds/eGameMode.h"
#include "services/remotedata/PluginsManager.h"

#include <algorithm>
#include <set>

static constexpr const char *betweenFields = "28;", *betweenRecords = "27;";

// --- One event's record

void EventSpecificData::AddWin(int64_t respectPoints)
{
    ++m_WinCount;
    m_RepectPoints += respectPoints;
    m_BestWinSteak = std::max(m_BestWinSteak, ++m_Winsteak);
}

void EventSpecificData::AddLoss()
{
    ++m_LoseCount;
    // A defeat ends the run and clears the mark for strong opponents, but the points and the best
    // run stay.
    m_Winsteak = m_IsDeathSquad = 0;
}

/// `m_locScore` and `m_MinScoreLB` always have their defaults, since EventData has the real values. They stay in the
/// text so that the fields after them keep their places.
void EventSpecificData::Pack(PackedText& f)
{
    f(m_eventID);
    f(m_RepectPoints, 0);
    f(m_Winsteak, 0);
    f(m_BestWinSteak, 0);
    f(m_WinCount, 0);
    f(m_LoseCount, 0);
    f(m_GameMode, 0);
    f(m_IsDeathSquad, 0);
    f(m_group);
    f(m_SegId);
    f(m_days, 0.0f);
    f(m_locScore, 0.0);
    f(m_MinScoreLB, 0.0);
    f(m_EventEndTimeStamp, 0);
    f.SkipField(); // the text ends with a separator, so an empty field follows
}

// --- All events' records

const EventSpecificData* EventSpecificDataHandler::GetEventSpecificData(const std::string& league) const
{
    // The pointer leads into the vector, so it must not be kept while records are added, removed
    // or loaded.
    const auto found = std::ranges::find(m_EventSpecificDataList, league, &EventSpecificData::m_eventID);
    return found == m_EventSpecificDataList.end() ? nullptr : &*found;
}

EventSpecificData& EventSpecificDataHandler::Of(const QV_League& league, eGameMode mode)
{
    auto found = std::ranges::find(m_EventSpecificDataList, league.id, &EventSpecificData::m_eventID);
    // `insert` returns the place of the new record, so `found` is valid below in both cases.
    if (found == m_EventSpecificDataList.end())
        found = m_EventSpecificDataList.insert(found, EventSpecificData{.m_eventID = league.id});
    found->m_GameMode = static_cast<int>(mode);
    found->m_EventEndTimeStamp = league.endTimeStamp;
    return *found;
}

void EventSpecificDataHandler::UpdateEventSpecificDataList(int64_t now)
{
    const auto hoursShown = [](const char* variable) {
        // A value that can't be converted to a number counts as 0 hours.
        return Text::ToInt(PluginsManager::GetVariableValue(variable)).value_or(0);
    };
    const int versus = hoursShown("FINISHED_PVP_EVENT_DISPLAY_DURATION_HRS");
    const int cage = hoursShown("FINISHED_VH_EVENT_DISPLAY_DURATION_HRS");
    std::erase_if(m_EventSpecificDataList, [&](const EventSpecificData& data) {
        constexpr int64_t longer = 12, hour = 3600;
        const bool isCage = data.m_GameMode == static_cast<int>(eGameMode::VEXHOLD);
        // With 24 hours of display, a record is kept for 36 hours, or 129600 seconds, after the
        // end. The lower bound of one hour matters if the variable is -12 or less.
        const int64_t kept = std::max<int64_t>((isCage ? cage : versus) + longer, 1) * hour;
        // Records without a positive end time, such as the default of -1, are never removed here.
        return data.m_EventEndTimeStamp > 0 && data.m_EventEndTimeStamp + kept < now;
    });
}

std::string EventSpecificDataHandler::Pack() const
{
    std::vector<std::string> records;
    for (const EventSpecificData& data : m_EventSpecificDataList)
        records.push_back(PackedText::Write(betweenFields, data));
    return Text::Join(records, betweenRecords);
}

bool EventSpecificDataHandler::Load(const std::string& text)
{
    m_EventSpecificDataList.clear();
    std::set<std::string> events; // other players' games write such texts, too, perhaps endless ones
    bool isSound = true;
    for (const std::string& record : Text::SplitWithoutEmpty(text, betweenRecords)) {
        EventSpecificData data;
        // A record with invalid parts is still added below; it only makes the result false.
        isSound &= PackedText::Read(record, betweenFields, data);
        // The first record of a league wins and later ones are dropped. The set copies the id
        // before the record is moved away.
        if (events.insert(data.m_eventID).second) m_EventSpecificDataList.push_back(std::move(data));
    }
    return isSound;
}
