/*
 * Lets the fight begin in a step that is derived from the countdowns of both players. When the
 * local scheduler asks to begin, the step is queued as an event of the stream instead; once the
 * events of both players have been applied, the scheduler is told the common step. Install
 * registers the handler, and Attach must run for each new scheduler.
 */
#include "localmp/lockstep/LocalMpCountdownSync.h"

#include "determinism/run/DeterminismMode.h"
#include "determinism/services/FixedStepDeferredScheduler.h"
#include "localmp/lockstep/LocalMpLockstepStream.h"
#include "localmp/lockstep/LocalMpRollback.h"

#include <array>
#include <fmt/format.h>

namespace {

struct Countdown
{
    std::weak_ptr<IDeferredScheduler> scheduler;
    Connection request;
    std::array<int, 2> doneAt{-1, -1}; // the step in which each player's countdown was over; -1: not yet
    bool isNoted = false;
};
Countdown& Running()
{
    static auto& countdown = *new Countdown;
    return countdown;
}

void Apply(int player, const LocalMpLockstepEvent& event)
{
    Countdown& countdown = Running();
    const auto scheduler = std::dynamic_pointer_cast<FixedStepDeferredScheduler>(countdown.scheduler.lock());
    if (!scheduler) return;
    // Players are numbered from 1, the array from 0.
    countdown.doneAt[static_cast<size_t>(player - 1)] = event.Frame;
    const auto [first, second] = countdown.doneAt;
    if (first < 0 || second < 0) return;
    // The slower player decides: with 200, 215 and a margin of 12, the fight begins in step 227 of
    // the round.
    const int begin = std::max(first, second) + LocalMpCountdownSync::MarginFrames();
    const bool isMoved = scheduler->AdvanceFightLive(DeterminismMode::RoundBeganAt + begin);
    // Later events may still move the beginning, but it is noted only once.
    if (std::exchange(countdown.isNoted, true)) return;
    DeterminismMode::NoteFromLockstep(
        "countdownSync", fmt::format("p1Done=R+{}_p2Done=R+{}_begin=R+{}_margin={}{}", first, second, begin,
                                     LocalMpCountdownSync::MarginFrames(), isMoved ? "" : "_NOT_MOVED"));
}

}

void LocalMpCountdownSync::Install() { LocalMpLockstepStream::RegisterEventHandler(EventCountdownDone, Apply); }

void LocalMpCountdownSync::Attach(FixedStepDeferredScheduler& scheduler)
{
    // Replaces the whole state, so steps of an earlier countdown can't count for this one.
    Running() = {.scheduler = DeterminismMode::Scheduler};
    Running().request = scheduler.FightLiveRequested.Connect(
        [](int frame) { LocalMpLockstepStream::QueueLocalEvent(EventCountdownDone, frame); });
}

int LocalMpCountdownSync::MarginFrames()
{
    // Four steps more than the deepest prediction: a limit of 8 gives 12.
    return std::max(LocalMpRollback::DefaultMaxPredict, LocalMpRollback::MaxPredict()) + 4;
}
