/*
 * Keeps a text with the seconds from the latest ready tap, and from the latest match start, to the
 * beginning of the round.
 */
#include "localmp/diagnosis/LocalMpFightStartTiming.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/scene/Time.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/session/LocalMpSessionService.h"

#include <fmt/format.h>

// Allocated once and not freed, so that the reference stays valid even while the program shuts
// down.
static std::string& Latest()
{
    static auto& latest = *new std::string;
    return latest;
}
const std::string& LocalMpFightStartTiming::Summary() { return Latest(); }

/// Seconds since `moment`, as text; "-" if `moment` is negative, because it hasn't come yet.
static std::string SecondsSince(double moment)
{
    return moment < 0.0 ? "-" : fmt::format("{:.1f}", Time::RealSinceStart() - moment);
}

void LocalMpFightStartTiming::NoteRoundBegan()
{
    const LocalMpSessionService* session = LocalMpMatchContext::Session;
    // Without a session, the previous text stays.
    if (!session) return;
    Latest() = fmt::format("tapToRound={}_startToRound={}", SecondsSince(session->LastReadyTapAt),
                           SecondsSince(session->LastStartMatchAt));
    DeterminismMode::NoteFromLockstep("fightStartTiming", Latest());
}
