/*
 * Derives the silences from a value that grows from frame to frame and drops when a packet
 * arrives; the last value before the drop is the silence's length.
 */
#include "localmp/diagnosis/LocalMpGapHistogram.h"

#include "localmp/session/LocalMpLog.h"

#include <algorithm>
#include <fmt/format.h>

void LocalMpGapHistogram::Tick(float silence, double now)
{
    if (silence < m_silence) { // the silence is shorter than before, so a packet has arrived
        // Takes the first bound that isn't below the silence: 0.3 s counts at index 2, for 0.4,
        // and 12 s at index 12, the extra last one.
        ++m_counts[static_cast<size_t>(std::ranges::lower_bound(bounds, m_silence) - bounds.begin())];
        m_longest = std::max(m_longest, m_silence);
    }
    m_silence = silence;
    // The first tick only sets the time of the first report.
    if (m_nextReportAt > 0.0 && now < m_nextReportAt) return;
    if (m_nextReportAt > 0.0) LocalMpLog::Info("[LocalMP][gap] periodic " + Describe());
    m_nextReportAt = now + ReportIntervalSeconds;
}

void LocalMpGapHistogram::End()
{
    if (m_nextReportAt > 0.0) LocalMpLog::Info("[LocalMP][gap] fight ended " + Describe());
    *this = {};
}

std::string LocalMpGapHistogram::Describe() const
{
    std::string text = fmt::format("max={:.3f}s |", m_longest);
    for (size_t i = 0; i < m_counts.size(); ++i) {
        if (m_counts[i] == 0) continue;
        text += i < bounds.size() ? fmt::format(" <={}:{}", bounds[i], m_counts[i])
                                  : fmt::format(" >{}:{}", bounds.back(), m_counts[i]);
    }
    return text;
}
