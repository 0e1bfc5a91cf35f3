/*
 * Notes how many seconds passed from the last ready tap, and from the last start of a match, until
 * the round began; without a session it notes nothing.
 */
#include "localmp/match/LocalMpFightStartTiming.h"

#include "determinism/services/DeterminismMode.h"
#include "engine/scene/Time.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/session/LocalMpSessionService.h"

#include <fmt/format.h>

void LocalMpFightStartTiming::NoteRoundBegan()
{
    const LocalMpSessionService* session = LocalMpMatchContext::Session;
    if (!session) return;
    const double now = Time::RealSinceStart();
    // With now at 50.0, the tap at 38.0 and the start at 42.5, this gives
    // tapToRound=12.0_startToRound=7.5.
    DeterminismMode::NoteFromLockstep("fightStartTiming",
                                      fmt::format("tapToRound={:.1f}_startToRound={:.1f}",
                                                  now - session->LastReadyTapAt, now - session->LastStartMatchAt));
}
