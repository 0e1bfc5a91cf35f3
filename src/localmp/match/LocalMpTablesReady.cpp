/*
 * Holds back the start of a lockstep match until the motion tables are done, computing for a slice
 * of each frame. When the time runs out, the match goes on without them, and the log entry says
 * so.
 */
#include "localmp/match/LocalMpTablesReady.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/base/program/Stopwatch.h"
#include "engine/scene/Time.h"
#include "fight/tables/DeterminismRootMotionTable.h"
#include "localmp/LocalMpMatchContext.h"

#include <fmt/format.h>

using Tables = DeterminismRootMotionTable;

static bool IsReadyAfterThisFrame()
{
    const Stopwatch frame;
    // Runs at least one step per frame. The budget is checked only between steps, so the last one
    // may exceed 45 ms. Without work left, the loop ends early and the next frame checks again.
    do {
        Tables::PrebakeTick();
    } while (!Tables::PrebakeDone() && Tables::PrebakeHasWork() &&
             frame.Milliseconds() < LocalMpTablesReady::FrameBudgetMs);
    return Tables::PrebakeDone();
}

Routine LocalMpTablesReady::Wait()
{
    if (!LocalMpMatchContext::IsLockstepMatch() || !Tables::Enabled) co_return;
    const double start = Time::RealSinceStart();
    bool isReady = false;
    while (!(isReady = IsReadyAfterThisFrame()) && Time::RealSinceStart() - start < TimeoutSeconds)
        co_await NextFrame();
    DeterminismMode::NoteFromLockstep("tablesReadyBeforeRound",
                                      fmt::format("waitedSec={:.1f}_progress={}{}", Time::RealSinceStart() - start,
                                                  Tables::PrebakeProgress(), isReady ? "" : "_TIMEDOUT"));
}
