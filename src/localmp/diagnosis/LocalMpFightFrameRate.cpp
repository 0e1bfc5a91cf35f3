#include "localmp/diagnosis/LocalMpFightFrameRate.h"

#include "determinism/run/DeterminismMode.h"
#include "determinism/snapshot/DeterminismStateRing.h"
#include "engine/render/Window.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/moves/MoveInfo.h"
#include "localmp/lockstep/LocalMpRollback.h"
#include "localmp/lockstep/LockstepSwitches.h"

#include <algorithm>
#include <fmt/format.h>
#include <limits>

namespace {

struct Measured
{
    bool isForced = false, wasForced = false;
    int gameFps = 0;
    // numbers of frames: all, and those that took more than 20 and 33 milliseconds
    int frames = 0, over20 = 0, over33 = 0;
    double seconds = 0.0, longest = 0.0;
    int windowFrames = 0;
    double windowSeconds = 0.0;
    double worstWindowFps = std::numeric_limits<double>::max(); // the lowest frame rate of any second
    int spikes = 0, spikesOfRollbacks = 0, spikesOfCinematics = 0;
    // how often the fight had returned to an earlier state by the end of the previous frame
    LocalMpRollback::Counts rollback;
    // Milliseconds that the match had spent on saving and restoring the fight's state by the end of the previous frame.
    double stateMs = 0.0;
};
Measured match;

std::string MoveOf(int player)
{
    const ControlsScript* fighter = KRN::GetControlsScript(player);
    return !fighter ? "-" : fighter->currentMove ? fighter->currentMove->name : "idle";
}

double StateMs() { return DeterminismStateRing::SaveMsTotal + DeterminismStateRing::RestoreMsTotal; }

/// Logs a slow frame with its possible causes: steps that ran again, saving and restoring the fight's state, a
/// special's camera, and the moves of both fighters.
void LogSlowFrame(float seconds, const LocalMpRollback::Counts& now)
{
    constexpr int mostNotes = 30;
    match.spikesOfRollbacks += now.Rollbacks > match.rollback.Rollbacks;
    match.spikesOfCinematics += KRN::IsInCinematicMode();
    if (++match.spikes > mostNotes) return;
    DeterminismMode::NoteFromLockstep(
        "lockstepSpike",
        fmt::format("R+{} ms={:.0f} resimMs={:.1f} stateMs={:.1f} rollbacks={} cinematic={} p1={} p2={}",
                    DeterminismMode::SinceRoundBegan(), seconds * 1000.0f,
                    now.ResimMsTotal - match.rollback.ResimMsTotal, StateMs() - match.stateMs,
                    now.Rollbacks - match.rollback.Rollbacks, KRN::IsInCinematicMode(), MoveOf(1), MoveOf(2)));
}

}

void LocalMpFightFrameRate::StartMatch()
{
    PutBack();
    match = {.gameFps = Window::TargetFrameRate()};
    // a frame rate of 0 means as fast as the display
    const bool isSlower = match.gameFps > 0 && match.gameFps < FightFps;
    match.isForced = match.wasForced = isSlower && !LockstepSwitches::IsOn(No60FileName);
    if (match.isForced) Window::SetTargetFrameRate(FightFps);
}

void LocalMpFightFrameRate::PutBack()
{
    if (std::exchange(match.isForced, false)) Window::SetTargetFrameRate(match.gameFps);
}

void LocalMpFightFrameRate::Measure(float seconds)
{
    if (seconds <= 0.0f) return;
    const LocalMpRollback::Counts& rollback = LocalMpRollback::Counted();
    if (seconds > SpikeSeconds) LogSlowFrame(seconds, rollback);
    match.rollback = rollback;
    match.stateMs = StateMs();
    ++match.frames;
    match.seconds += seconds;
    match.longest = std::max<double>(match.longest, seconds);
    match.over20 += seconds > 0.02f;
    match.over33 += seconds > 0.0333f;
    ++match.windowFrames;
    match.windowSeconds += seconds;
    if (match.windowSeconds < 1.0) return;
    match.worstWindowFps = std::min(match.worstWindowFps, match.windowFrames / match.windowSeconds);
    match.windowFrames = 0;
    match.windowSeconds = 0.0;
}

std::string LocalMpFightFrameRate::Describe()
{
    const double average = match.seconds > 0.0 ? match.frames / match.seconds : 0.0;
    const bool hasWindow = match.worstWindowFps < std::numeric_limits<double>::max();
    return fmt::format("avg={:.1f}_worst1s={:.1f}_longestMs={:.0f}_frames={}_over20ms={}_over33ms={}_target={}_"
                       "gameSetting={}_spikes={}_ofRollbacks={}_ofCinematics={}",
                       average, hasWindow ? match.worstWindowFps : average, match.longest * 1000.0, match.frames,
                       match.over20, match.over33, match.wasForced ? std::to_string(FightFps) : "game", match.gameFps,
                       match.spikes, match.spikesOfRollbacks, match.spikesOfCinematics);
}
