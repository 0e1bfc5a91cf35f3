#include "social/war/AllianceWarProgressionData.h"

#include "backend/QV_League.h"
#include "backend/client/Reply.h"
#include "engine/data/Text.h"

#include <algorithm>

using enum eAllianceWarStates;

static constexpr eAllianceWarStates warPhases[] = {ENLISTING, MATCHMAKING, DEFENSE, BATTLE, RESULT, END};

AllianceWarProgressionData::AllianceWarProgressionData(const QV_League& league)
{
    m_times[0] = league.startTimeStamp;
    if (league.extrasConfigs.empty()) return;
    for (size_t i = 0; i < phases.size(); ++i)
        m_times[i + 1] = Text::ToInt64(Reply::Text(league.extrasConfigs.front()[phases[i]])).value_or(0);
}

/// Returns the war's phase at this time. A phase includes its last second. `before` is the phase that was known until
/// now: a war never returns to an earlier one, and an alliance without a rival has none until the battle is over.
eAllianceWarStates AllianceWarProgressionData::StatusAt(int64_t now, eAllianceWarStates before) const
{
    size_t phase = 0;
    while (phase + 1 < m_times.size() && now > m_times[phase + 1]) ++phase;
    const eAllianceWarStates status = warPhases[phase];
    if (before == BYE_CONDITION && status <= BATTLE) return before;
    return std::max(status, before);
}

int64_t AllianceWarProgressionData::StartOfPhase(eAllianceWarStates status) const
{
    const auto* phase = std::ranges::find(warPhases, status == BYE_CONDITION ? BATTLE : status);
    return phase == std::end(warPhases) ? 0 : m_times[static_cast<size_t>(phase - warPhases)];
}

int64_t AllianceWarProgressionData::EndOfPhase(eAllianceWarStates status) const
{
    if (status == END) return m_times.back();
    const auto* phase = std::ranges::find(warPhases, status == BYE_CONDITION ? BATTLE : status);
    return phase == std::end(warPhases) ? 0 : m_times[static_cast<size_t>(phase - warPhases) + 1];
}
