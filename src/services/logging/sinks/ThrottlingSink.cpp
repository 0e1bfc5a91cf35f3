/*
 * Counts records per category and level, and drops those beyond the limit until that pair's period
 * is over. The map has no lock, so Write must be called by one thread at a time.
 */
#include "services/logging/sinks/ThrottlingSink.h"

#include "services/logging/LogRecord.h"

#include <algorithm>

ThrottlingSink::ThrottlingSink(std::shared_ptr<ILogSink> inner, TimeSpan window, int maxPerWindow)
    : m_inner(std::move(inner)), m_window(window), m_maxPerWindow(std::max(1, maxPerWindow))
{}

void ThrottlingSink::Write(const LogRecord& record)
{
    DateTime now = DateTime::UtcNow();
    auto [entry, isNew] = m_windows.try_emplace(record.category + "|" + EnumText(record.level));
    WindowState& state = entry->second;
    bool isClockSetBack = now < state.windowStart;
    // A period starts with a record, not at fixed times. With a limit of 2 in 10 seconds, records
    // at 0, 1, 2 and 11 seconds pass except the third. A clock that was set back starts a new
    // period, since the old one might otherwise last very long.
    if (isNew || isClockSetBack || now - state.windowStart > m_window) state = {now, 0};
    if (state.count >= m_maxPerWindow) return;
    ++state.count;
    m_inner->Write(record);
}
