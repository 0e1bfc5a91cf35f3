#include "localmp/lockstep/LocalMpRollback.h"

#include "determinism/proof/DeterminismSyncTest.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/run/IDeterministicFight.h"
#include "determinism/run/RunFailures.h"
#include "determinism/run/ShownInSteps.h"
#include "determinism/snapshot/DeterminismStateRing.h"
#include "determinism/snapshot/FightStateWriter.h"
#include "engine/base/Fnv1a.h"
#include "engine/base/program/Stopwatch.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"
#include "localmp/lockstep/LocalMpLockstepInputController.h"
#include "localmp/lockstep/LocalMpLockstepStream.h"
#include "localmp/lockstep/LockstepSwitches.h"
#include "localmp/session/LocalMpLog.h"

#include <array>
#include <climits>
#include <fmt/format.h>

Event<int>& LocalMpRollback::EndConfirmed = *new Event<int>;

namespace {

constexpr double longestWaitForEnd = 3.0; // seconds for which a device waits until the fight's end is certain

/// The inputs with which a step ran, and its result.
struct Record
{
    int frame = INT_MIN;
    bool isNoted = false;
    bool isPredicted = false;
    uint16_t usedMask = 0;
    bool hasHash = false;
    uint64_t hash = 0;
    int64_t draws = 0;
};

/// The latest run of a step, in a test that runs steps again.
struct RunDump
{
    Record record;
    uint64_t hash = 0;
    std::string text;
};

struct MatchEnd
{
    int frame = 0; // the step in which the fight has ended; 0 while it goes on
    int winner = 0;
    double since = 0.0;
};

struct State
{
    bool isOn = false;
    bool isBroken = false;
    bool isResimulating = false;
    bool isComparing = false; // whether the steps that run again must have the same results as before
    bool hasDiffered = false; // whether a step that ran again had another result than before
    int remote = 2;
    LocalMpRollback::Settings settings;
    std::array<Record, 128> records;
    std::array<RunDump, 128> runDumps;
    int verifiedThrough = 0;
    uint64_t matchHash = Fnv1a::Offset64;
    MatchEnd end;
    LocalMpRollback::Counts counts;

    Record& RecordOf(int frame)
    {
        Record& record = records[static_cast<size_t>(frame) % records.size()];
        if (record.frame != frame) record = {.frame = frame};
        return record;
    }
    bool IsBeyondEnd(int frame) const { return end.frame > 0 && frame > end.frame; }
};
State& Get()
{
    static auto& state = *new State;
    return state;
}

/// Switches predictions off for the rest of the match, or ends the match if the fight's state is wrong.
void Break(int frame, const std::string& reason, bool isStateWrong)
{
    if (std::exchange(Get().isBroken, true)) return;
    Get().isResimulating = false;
    LocalMpLog::Error(fmt::format("[LocalMP][rollback] BROKEN at R+{} - rollback off for the rest of this match ({}){}",
                                  frame, reason,
                                  isStateWrong ? " - this device's state is known wrong, ending the match"
                                               : " - plain lockstep from here, checkpoints still compared"));
    DeterminismMode::NoteFromLockstep(
        "rollbackBroken", fmt::format("R+{} {}{}", frame, reason, isStateWrong ? " (state known wrong)" : ""));
    if (isStateWrong) LocalMpLockstepStream::DeclareDesync(frame, "rollback could not restore: " + reason);
}

/// Adds the step's result to the match's hash and to the log, since nothing can change the step any more.
void Finalize(const Record& record)
{
    State& state = Get();
    state.verifiedThrough = record.frame;
    if (state.IsBeyondEnd(record.frame)) return;
    state.matchHash = Fnv1a::Step64(state.matchHash, record.hash);
    DeterminismMode::EmitFrameHash(record.frame + DeterminismMode::RoundBeganAt, record.hash, record.draws);
}

bool WasWrong(const Record& record, const LocalMpLockstepBuffer& buffer, uint16_t mask)
{
    if (!record.isNoted) return true;
    return record.isPredicted && (record.usedMask != mask || !buffer.EventsAt(Get().remote, record.frame).empty());
}

/// Returns the first step that has to run again; 0 if all predictions were right.
int FindWrongStep(const LocalMpLockstepBuffer& buffer, int upTo)
{
    State& state = Get();
    for (int frame = state.verifiedThrough + 1; frame <= upTo; ++frame) {
        const Record& record = state.RecordOf(frame);
        const std::optional<uint16_t> mask = buffer.TryGet(state.remote, frame);
        if (!record.hasHash || !mask) return 0;
        if (WasWrong(record, buffer, *mask)) return frame;
        Finalize(record);
    }
    return 0;
}

/// Runs these steps again. False if one of them has failed or was refused.
bool RunAgain(int from, int to)
{
    if (!DeterminismMode::Fight->HasSteps()) return false;
    const int began = DeterminismMode::RoundBeganAt;
    StepsAgain::OnBeginEvent(began + from);
    DeterminismMode::RollbackSetFixedFrame(began + from - 1);
    Get().isResimulating = true;
    for (int frame = from; frame <= to && DeterminismMode::IsActive; ++frame) DeterminismMode::Fight->RunStep();
    Get().isResimulating = false;
    StepsAgain::OnEndEvent();
    return DeterminismMode::IsActive && DeterminismMode::FixedFrame == began + to;
}

void CountResimulation(int depth, const Stopwatch& watch)
{
    LocalMpRollback::Counts& counts = Get().counts;
    ++counts.Rollbacks;
    counts.FramesResimulated += depth;
    counts.LastDepth = depth;
    counts.MaxDepth = std::max(counts.MaxDepth, depth);
    watch.AddTo(counts.ResimMsTotal, counts.ResimMsMax);
}

/// Called after a test in which steps ran again with the same presses. Logs how the fight's state differs from that of
/// the first run.
void LogDeepDifference(int frame)
{
    const std::optional<std::string> difference =
        DeterminismSyncTest::DiagWalkBDiff(DeterminismMode::FixedFrame, DeterminismMode::RoundBeganAt,
                                           Get().hasDiffered, fmt::format("forced, R+{}", frame));
    if (difference) DeterminismMode::NoteFromLockstep("rollbackDeepDiff", fmt::format("R+{} {}", frame, *difference));
}

void Resimulate(int from, int to, bool isForced)
{
    State& state = Get();
    const Stopwatch watch;
    const bool isDeep = isForced && state.settings.isDeep;
    if (isDeep) DeterminismSyncTest::DiagWalkA(DeterminismMode::FixedFrame, DeterminismMode::RoundBeganAt);
    const int saved = DeterminismStateRing::LatestSavedAtOrBefore(from - 1, state.settings.saveStride - 1);
    if (saved == DeterminismStateRing::NoFrame || !DeterminismStateRing::Restore(saved))
        return Break(from - 1, fmt::format("state after R+{} no longer in the ring", from - 1), !isForced);
    // the step in which the fight ended runs again, so the fight may now end in another step, or go on
    if (state.end.frame > saved) {
        state.end = {};
        ++state.counts.UndoneEnds;
    }
    state.isComparing = isForced;
    state.hasDiffered = false;
    const bool isDone = RunAgain(saved + 1, to);
    const bool hadSameInput = std::exchange(state.isComparing, false);
    if (!isDone) return Break(from, fmt::format("re-simulation of R+{}..{} failed", from, to), true);
    if (isDeep && hadSameInput) GoOnAfterFailure("a deep look", [&] { LogDeepDifference(to); });
    isForced ? void(++state.counts.ForcedRuns) : CountResimulation(to - from + 1, watch);
}

/// Whether the fight has ended, but a late press may still undo the end.
bool WaitsForEnd()
{
    State& state = Get();
    const bool isCertain = state.isBroken || state.verifiedThrough >= state.end.frame;
    if (!isCertain && Time::RealSinceStart() - state.end.since < longestWaitForEnd) return true;
    LocalMpLockstepStream::SetRoundOver();
    LocalMpRollback::EndConfirmed(state.end.winner);
    return false;
}

void CorrectPredictions(const LocalMpLockstepBuffer& buffer, int next)
{
    State& state = Get();
    if (next == 1 && !DeterminismStateRing::Has(0)) DeterminismStateRing::Save(0);
    const int known = std::min(buffer.ContiguousThrough(state.remote), next - 1);
    if (const int wrong = FindWrongStep(buffer, known)) {
        ++state.counts.Mispredictions;
        Resimulate(wrong, next - 1, false);
    } else if (const int from = next - state.settings.force;
               state.settings.force > 0 && from >= 1 && !state.end.frame) {
        Resimulate(from, next - 1, true);
    }
}

// --- A forced test

bool HadSameInput(const Record& one, const Record& other)
{
    return one.frame == other.frame && one.isNoted == other.isNoted && one.isPredicted == other.isPredicted &&
           one.usedMask == other.usedMask;
}

std::string FirstDifferences(const std::string& before, const std::string& now)
{
    constexpr int most = 8;
    const std::vector<std::string> old = Text::Lines(before), current = Text::Lines(now);
    std::string found;
    int count = 0;
    for (size_t i = 0; i < std::max(old.size(), current.size()) && count < most; ++i) {
        const std::string was = i < old.size() ? old[i] : "(none)", is = i < current.size() ? current[i] : "(none)";
        if (was == is) continue;
        found += " | " + was + " -> " + is;
        ++count;
    }
    return found;
}

void LogForcedMismatch(int frame, const std::string& differences)
{
    constexpr int mostTold = 10;
    if (++Get().counts.ForcedMismatches > mostTold) return;
    LocalMpLog::Error(fmt::format("[LocalMP][rollback] FORCED run differs at R+{} (re-run):{}", frame, differences));
    DeterminismMode::NoteFromLockstep("rollbackRunDiff", fmt::format("R+{}{}", frame, differences));
}

}

void LocalMpRollback::CompareForcedRun(int rel, const FightStateWriter& writer)
{
    State& state = Get();
    if (!state.isOn || state.settings.force == 0 || rel < 1) return;
    RunDump& last = state.runDumps[static_cast<size_t>(rel) % state.runDumps.size()];
    RunDump run{state.RecordOf(rel), writer.Hash(), {}};
    writer.WriteDump(run.text);
    // Once the inputs were different, the results of all later steps may differ, too.
    state.isComparing = state.isComparing && HadSameInput(last.record, run.record);
    if (state.isComparing) {
        ++state.counts.ForcedChecks;
        state.hasDiffered |= last.hash != run.hash;
        if (last.hash != run.hash) LogForcedMismatch(rel, FirstDifferences(last.text, run.text));
    }
    last = std::move(run);
}

// --- Settings

LocalMpRollback::Settings LocalMpRollback::Settings::Read()
{
    Settings settings;
    for (const std::string& piece : LockstepSwitches::Read(SwitchFileName)) {
        const std::vector<std::string> parts = Text::Split(piece, "=");
        const std::optional<int> value = parts.size() == 2 ? Text::ToInt(parts[1]) : std::nullopt;
        if (!value) continue;
        const std::string key = Text::ToLower(parts[0]);
        if (key == "delay") settings.delay = std::clamp(*value, 0, 3);
        if (key == "maxpredict") settings.maxPredict = std::clamp(*value, 1, 28);
        if (key == "force") settings.force = std::clamp(*value, 0, 16);
        if (key == "forcedeep") settings.isDeep = *value != 0;
        if (key == "savestride") settings.saveStride = std::clamp(*value, 1, 4);
    }
    return settings;
}

// --- A match

void LocalMpRollback::Begin(int delay, int remotePlayer, bool matchWantsRollback)
{
    End();
    Get() = {.isOn = matchWantsRollback, .remote = remotePlayer, .settings = Settings::Read()};
    Get().settings.delay = delay;
    if (matchWantsRollback) DeterminismStateRing::Reset();
}

void LocalMpRollback::End()
{
    if (std::exchange(Get().isOn, false)) DeterminismStateRing::EndFreeze();
    Get().isResimulating = false;
}

bool LocalMpRollback::IsActive() { return Get().isOn && !Get().isBroken; }
bool LocalMpRollback::IsResimulating() { return Get().isResimulating; }
int LocalMpRollback::MaxPredict() { return Get().settings.maxPredict; }
bool LocalMpRollback::WantsDeepNotes() { return Get().settings.isDeep; }

// --- Around a step

bool LocalMpRollback::BeforeStep(const LocalMpLockstepBuffer& buffer, int next)
{
    try {
        CorrectPredictions(buffer, next);
    } catch (const std::exception& error) {
        Break(next, std::string("engine threw: ") + error.what(), Get().isResimulating);
    }
    if (Get().end.frame > 0) return WaitsForEnd();
    if (!IsActive()) return false;
    const bool isTooFar = next - buffer.ContiguousThrough(Get().remote) > Get().settings.maxPredict;
    Get().counts.HeldAtCap += isTooFar;
    return isTooFar;
}

void LocalMpRollback::BeginFrame(int frame)
{
    if (frame >= 1 && Get().isOn) Get().RecordOf(frame) = {.frame = frame};
}

void LocalMpRollback::OnStepEnd(int frame, uint64_t hash, int64_t draws)
{
    State& state = Get();
    if (frame < 1 || !state.isOn) return;
    Record& record = state.RecordOf(frame);
    record.hasHash = true;
    record.hash = hash;
    record.draws = draws;
    if (frame % state.settings.saveStride == 0) DeterminismStateRing::Save(frame);
    if (record.isNoted && !record.isPredicted && frame == state.verifiedThrough + 1) Finalize(record);
}

/// Predicts the other player's buttons in a step for which they haven't arrived yet. Buttons that can be held stay
/// pressed. All others count as tapped, and are released after two steps.
bool LocalMpRollback::TryPredict(const LocalMpLockstepBuffer& buffer, int player, int frame, uint16_t& mask)
{
    mask = 0;
    if (!IsActive() || player != Get().remote) return false;
    const int last = buffer.ContiguousThrough(player);
    const unsigned latest = buffer.TryGet(player, last).value_or(0);
    const unsigned before = buffer.TryGet(player, last - 1).value_or(0);
    const unsigned held = LocalMpLockstepInputController::HeldBits();
    mask = static_cast<uint16_t>(frame == last + 1 ? latest & (~before | held) : latest & held);
    return true;
}

void LocalMpRollback::NoteUsed(int player, int frame, bool predicted, uint16_t mask)
{
    State& state = Get();
    if (!state.isOn || frame < 1 || player != state.remote) return;
    Record& record = state.RecordOf(frame);
    record.isNoted = true;
    record.isPredicted = predicted;
    record.usedMask = mask;
    state.counts.PredictedFrames += predicted && !state.isResimulating;
}

// --- The end of the match

void LocalMpRollback::NoteEnd(int frame, int winner)
{
    if (Get().end.frame == 0) Get().end = {frame, winner, Time::RealSinceStart()};
}

const LocalMpRollback::Counts& LocalMpRollback::Counted() { return Get().counts; }
int LocalMpRollback::EndFrame() { return Get().end.frame; }
uint64_t LocalMpRollback::MatchHash() { return Get().matchHash; }
