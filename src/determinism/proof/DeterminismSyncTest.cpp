#include "determinism/proof/DeterminismSyncTest.h"

#include "determinism/proof/DeepWalk.h"
#include "determinism/proof/DeterminismRunLog.h"
#include "determinism/proof/DeterminismStateWalker.h"
#include "determinism/proof/StateLines.h"
#include "determinism/proof/StateWitness.h"
#include "determinism/run/DeterminismArmFile.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/run/IDeterministicFight.h"
#include "determinism/run/RunFailures.h"
#include "determinism/run/ShownInSteps.h"
#include "determinism/snapshot/DeterminismFastSnapshot.h"
#include "determinism/snapshot/DeterminismStateRing.h"
#include "engine/anim/Animator.h"
#include "engine/base/TypeName.h"
#include "engine/base/program/Stopwatch.h"
#include "engine/data/Text.h"
#include "services/logging/GameLog.h"

#include <fmt/format.h>

namespace {

using Difference = std::optional<std::string>;

// number of tests between two checks of the definitions, which are objects that no step changes
constexpr int definitionsEvery = 50;

struct Timing
{
    int count = 0;
    double total = 0.0, longest = 0.0;

    void Add(const Stopwatch& watch)
    {
        ++count;
        watch.AddTo(total, longest);
    }
    std::string Text() const
    {
        return (count < 1 ? "-" : fmt::format("{:.3f}", total / count)) + fmt::format("/{:.3f}", longest);
    }
};

struct SyncTest
{
    DeterminismArmFile arm;
    DeterminismRunLog* log = nullptr;
    int firstSaved = -1;
    int cycle = 0;
    std::string stopReason; // why the tests have ended; empty while they go on

    int tests = 0;
    int mismatches = 0;
    int firstMismatchRel = -1;
    int dumpsWritten = 0;
    int animatorLinesDiffer = 0;
    int animatorOnlyTests = 0;
    int tableLinesDiffer = 0;
    // the largest differences that didn't count as errors, and in how many tests they appeared
    StateLines::Tolerance tolerance;
    int toleranceInTransition = 0;
    bool isUnrestorableNoted = false;
    // numbers of objects and values in the last saved state, and of those that can't be restored
    int nodes = 0, values = 0, unrestorable = 0;
    Timing steps, walks;

    // The fight's state after the first run of a step, and after its repetition.
    DeterminismStateWalker first, second;
    // The state after each of the last steps, to check whether restoring it brings back every value.
    std::array<StateWitness, DeterminismSyncTest::MaxDepth + 1> witnesses;
    StateWitness definitions{StateWitness::Of::Definitions};

    StateWitness& WitnessOf(int frame) { return witnesses[static_cast<size_t>(frame) % witnesses.size()]; }

    void Note(const std::string& text) const
    {
        if (log) log->WriteNote("synctest", text);
    }
    void Stop(const std::string& reason)
    {
        stopReason = reason;
        Note(fmt::format("stopped: {} after {} tests", reason, tests));
    }
};
SyncTest& Test()
{
    static auto* test = new SyncTest;
    return *test;
}

void Walk(DeterminismStateWalker& walker, int frame, int roundBeganAt)
{
    const Stopwatch watch;
    DeepWalk(walker, frame, roundBeganAt);
    Test().walks.Add(watch);
}

}

void DeterminismSyncTest::Configure(const DeterminismArmFile* arm, DeterminismRunLog* log)
{
    Reset();
    if (!arm || !arm->IsSyncTest()) return;
    IsOn = true;
    SyncTest& test = Test();
    test.arm = *arm;
    test.arm.synctestEvery = std::max(arm->synctestEvery, 1);
    test.arm.synctestFrom = std::max(arm->synctestFrom, 0);
    test.log = log;
    test.first.KeepLines = test.second.KeepLines = true;
    DeterminismStateRing::Reset();
    // Usually, saved states leave out what never changes in a fight, such as the fighters' basic moves (the freeze).
    // Here they contain it, so that the test checks it, too.
    DeterminismStateRing::FreezeEnabled = false;
    test.Note(
        fmt::format("armed depth={} every={} from=R+{} stopOnFirst={:d} compare={} snapshot={} animatorLines={}",
                    arm->synctestDepth < 1 ? "cycle1-" + std::to_string(MaxDepth) : std::to_string(arm->synctestDepth),
                    test.arm.synctestEvery, test.arm.synctestFrom, arm->synctestStopOnFirstMismatch,
                    arm->synctestDeep ? "deep+detector" : "detector", arm->synctestSnapshot ? "P1-fast" : "S1-noop",
                    arm->synctestIgnoreAnimator ? "set-aside(S3)" : "compared(S4)"));
}

void DeterminismSyncTest::Reset()
{
    if (IsOn) {
        DeterminismStateRing::EndFreeze();
        DeterminismStateRing::FreezeEnabled = true;
    }
    IsOn = IsResimulating = false;
    Test() = {};
}

// --- States

static void SaveState(int frame)
{
    SyncTest& test = Test();
    if (test.firstSaved < 0) test.firstSaved = frame;
    if (!test.arm.synctestSnapshot) return;
    DeterminismStateRing::Save(frame);
    if (test.arm.synctestDeep) test.WitnessOf(frame).StoreValues();
    const DeterminismFastSnapshot& saved = *DeterminismStateRing::Objects(frame);
    test.nodes = saved.NodeCount();
    test.values = saved.ValueCount();
    const std::vector<std::string>& unrestorable = saved.Unrestorable();
    test.unrestorable = static_cast<int>(unrestorable.size());
    if (unrestorable.empty() || std::exchange(test.isUnrestorableNoted, true)) return;
    constexpr size_t mostNamed = 12;
    const std::span named(unrestorable.data(), std::min(unrestorable.size(), mostNamed));
    test.Note(fmt::format("unrestorable x{}: {}{}", unrestorable.size(), Text::Join(named, "; "),
                          unrestorable.size() > mostNamed ? "; ..." : ""));
}

/// Returns how many steps the test after this step goes back; 0 if there is no test.
static int DepthAt(int frame, int roundBeganAt)
{
    SyncTest& test = Test();
    const int rel = frame - roundBeganAt;
    if (roundBeganAt < 0 || rel < test.arm.synctestFrom || rel % test.arm.synctestEvery != 0) return 0;
    const int asked = test.arm.synctestDepth;
    const int depth =
        asked >= 1 ? std::min(asked, DeterminismSyncTest::MaxDepth) : test.cycle++ % DeterminismSyncTest::MaxDepth + 1;
    return frame - depth < test.firstSaved ? 0 : depth;
}

/// Restores the state of an earlier step. Returns false if the test can't go on.
static bool GoBack(int frame)
{
    SyncTest& test = Test();
    ++test.tests;
    if (!test.arm.synctestSnapshot || DeterminismStateRing::Restore(frame)) return true;
    test.Stop("no snapshot for frame " + std::to_string(frame));
    return false;
}

/// Repeats the last `depth` steps, up to the step `frame`. Returns false if the test can't go on.
static bool RunAgain(int frame, int depth)
{
    SyncTest& test = Test();
    StepsAgain::OnBeginEvent(frame - depth + 1);
    DeterminismMode::SyncTestSetFixedFrame(frame - depth);
    DeterminismSyncTest::IsResimulating = true;
    // if a step fails, the run ends, and this test with it
    for (int i = 0; i < depth && DeterminismSyncTest::IsOn; ++i) {
        const Stopwatch watch;
        DeterminismMode::Fight->RunStep();
        test.steps.Add(watch);
    }
    DeterminismSyncTest::IsResimulating = false;
    StepsAgain::OnEndEvent();
    if (!DeterminismSyncTest::IsOn) return false;
    if (DeterminismMode::FixedFrame != frame) {
        test.Note(fmt::format("frame counter off after re-step: {} expected {}", DeterminismMode::FixedFrame, frame));
        DeterminismMode::SyncTestSetFixedFrame(frame);
    }
    return true;
}

// --- Comparing

static Difference DescribeHashDifference()
{
    return fmt::format("deep hash differs, lines equal ({:016x}|{:016x})", Test().first.Hash(), Test().second.Hash());
}

static Difference DiffWithoutAnimators()
{
    SyncTest& test = Test();
    const StateLines::Lines &first = test.first.Lines(), &second = test.second.Lines();
    const Difference difference = StateLines::FirstDiff(StateLines::Without(StateLines::IsAnimatorLine, first),
                                                        StateLines::Without(StateLines::IsAnimatorLine, second));
    const int differing = StateLines::CountDiffering(StateLines::IsAnimatorLine, first, second);
    if (differing == 0) return difference ? difference : DescribeHashDifference();
    test.animatorLinesDiffer += differing;
    test.animatorOnlyTests += !difference;
    return difference;
}

static bool AnyInTransition()
{
    for (const IDeterministicFight::Figure& figure : DeterminismMode::Fight->Figures())
        if (figure.animator)
            for (int layer = 0; layer < figure.animator->LayerCount(); ++layer)
                if (figure.animator->IsInTransition(layer)) return true;
    return false;
}

static void NoteTolerance(const StateLines::Tolerance& found, int rel, int depth, const std::string& difference)
{
    SyncTest& test = Test();
    const bool isInTransition = AnyInTransition();
    test.toleranceInTransition += isInTransition;
    test.tolerance.maxPos = std::max(test.tolerance.maxPos, found.maxPos);
    test.tolerance.maxRot = std::max(test.tolerance.maxRot, found.maxRot);
    if (test.tolerance.lines++ > 0) return;
    test.Note(fmt::format("bones within tolerance (first) R+{} depth={} lines={} maxPos={} maxRot={} inTransition={:d} "
                          "first:{}",
                          rel, depth, found.lines, Text::Exact(found.maxPos), Text::Exact(found.maxRot), isInTransition,
                          difference));
}

/// Repeated steps must lead to the same state as the first time: returns the first difference between both states.
/// Ignores values that the motion tables replace, and tiny differences of bones. `rel`: number of steps since the round
/// began.
static Difference DiffWithAnimators(int rel, int depth)
{
    SyncTest& test = Test();
    StateLines::Lines first = test.first.Lines(), second = test.second.Lines();
    if (test.arm.rootMotionTable) {
        test.tableLinesDiffer += StateLines::CountDiffering(StateLines::IsTableAsideLine, first, second);
        first = StateLines::Without(StateLines::IsTableAsideLine, first);
        second = StateLines::Without(StateLines::IsTableAsideLine, second);
    }
    const Difference difference = StateLines::FirstDiff(first, second);
    if (!difference) return test.arm.rootMotionTable ? std::nullopt : DescribeHashDifference();
    const std::optional<StateLines::Tolerance> found = StateLines::BonesOnlyWithinTolerance(first, second);
    if (!found) return difference;
    NoteTolerance(*found, rel, depth, *difference);
    return std::nullopt;
}

static Difference DeepDiff(int rel, int depth)
{
    SyncTest& test = Test();
    if (!test.arm.synctestDeep || test.first.Hash() == test.second.Hash()) return std::nullopt;
    return test.arm.synctestIgnoreAnimator ? DiffWithoutAnimators() : DiffWithAnimators(rel, depth);
}

static void WriteDumps(int rel, int depth)
{
    SyncTest& test = Test();
    const std::string name = fmt::format("determinism-{}-synctest-R{}-d{}", DeterminismMode::RunId, rel, depth);
    if (!StateLines::Save(name + "-a.txt", test.first.Lines()) ||
        !StateLines::Save(name + "-b.txt", test.second.Lines()))
        return test.Note("dump write failed: " + name);
    ++test.dumpsWritten;
    test.Note(
        fmt::format("dumps {}-a.txt / -b.txt ({} / {} lines)", name, test.first.LineCount(), test.second.LineCount()));
}

static void Report(int rel, int depth, const std::string& what)
{
    SyncTest& test = Test();
    ++test.mismatches;
    if (test.firstMismatchRel < 0) test.firstMismatchRel = rel;
    const std::string message = fmt::format("MISMATCH R+{} depth={} {}", rel, depth, what);
    test.Note(message);
    GameLog::Error("[DET][synctest] " + message);
    if (test.arm.synctestDeep && test.dumpsWritten <= 1) WriteDumps(rel, depth);
    if (test.arm.synctestStopOnFirstMismatch) test.Stop("first mismatch");
}

/// Returns the first value that has changed although the state of this step was restored. Definitions are objects that
/// no step changes. Saved states leave them out, so they are only checked now and then.
static Difference FirstValueNotRestored(int frame)
{
    SyncTest& test = Test();
    if (!test.arm.synctestDeep || !test.arm.synctestSnapshot) return std::nullopt;
    const Difference lost = test.WitnessOf(frame).FirstChange();
    if (lost || test.tests % definitionsEvery != 1) return lost;
    const Difference changed = test.definitions.FirstChange();
    // a fighter with a new stance has got other moves; from now on, the test compares with these
    test.definitions.StoreValues();
    return changed;
}

// --- The test

static void TestStep(int frame, int roundBeganAt, int depth, const FightStateWriter& frameWriter)
{
    SyncTest& test = Test();
    if (!DeterminismMode::Fight->HasSteps()) return test.Stop("no KRN instance");

    const FightStateWriter before = frameWriter; // a copy, since the run that owns it may end during a step
    if (test.arm.synctestDeep) Walk(test.first, frame, roundBeganAt);
    if (!GoBack(frame - depth)) return;
    const Difference lost = FirstValueNotRestored(frame - depth);
    if (!RunAgain(frame, depth)) return;
    FightStateWriter after;
    DeterminismMode::SyncTestFillWriter(after);
    if (test.arm.synctestDeep) Walk(test.second, frame, roundBeganAt);

    const int rel = frame - roundBeganAt;
    const Difference detector =
        before.Hash() == after.Hash() ? std::nullopt : StateLines::FirstDiff(before.Fields(), after.Fields());
    const Difference deep = DeepDiff(rel, depth);
    if (!detector && !deep && !lost) return;
    Report(rel, depth,
           (lost ? "notPutBack:" + *lost + " " : "") + fmt::format("deep:{} detector:{} hash={:016x}|{:016x}",
                                                                   deep.value_or("equal"), detector.value_or("equal"),
                                                                   before.Hash(), after.Hash()));
}

/// Continues the fight after a failure in the middle of a test, as if there had been no test.
static void GoOnFrom(int frame)
{
    DeterminismSyncTest::IsResimulating = false;
    DeterminismMode::ClearFixedStepFlag();
    DeterminismMode::SyncTestSetFixedFrame(frame);
    // If the failure happened while the state was being saved, there is no state to restore.
    GoOnAfterFailure("going on after the synctest", [frame] { (void)DeterminismStateRing::Restore(frame); });
}

void DeterminismSyncTest::OnStepEnd(int fixedFrame, int roundBeganAt, const FightStateWriter& frameWriter)
{
    if (!IsOn || IsResimulating || !Test().stopReason.empty()) return;
    try {
        SaveState(fixedFrame);
        if (const int depth = DepthAt(fixedFrame, roundBeganAt)) TestStep(fixedFrame, roundBeganAt, depth, frameWriter);
    } catch (const std::exception& failure) {
        GoOnFrom(fixedFrame);
        Test().Stop("threw " + TypeName(typeid(failure)) + ": " + failure.what());
        GameLog::Error(std::string("[DET][synctest] stopped: ") + failure.what(), &failure);
    }
}

std::string DeterminismSyncTest::Describe()
{
    if (!IsOn) return "off";
    using Ring = DeterminismStateRing;
    const SyncTest& test = Test();
    std::string text = fmt::format("tests={} mismatches={} firstMismatch={}", test.tests, test.mismatches,
                                   test.firstMismatchRel < 0 ? "none" : "R+" + std::to_string(test.firstMismatchRel));
    if (!test.stopReason.empty()) text += " stopped=" + Text::Replace(test.stopReason, " ", "_");
    text += fmt::format(" saves={} stepsResimulated={} stepMs={}", Ring::Saves, test.steps.count, test.steps.Text());
    text += fmt::format(" saveMs={} restoreMs={} deepMs={} deepLines={}",
                        Timing{Ring::Saves, Ring::SaveMsTotal, Ring::SaveMsMax}.Text(),
                        Timing{Ring::Restores, Ring::RestoreMsTotal, Ring::RestoreMsMax}.Text(), test.walks.Text(),
                        test.second.LineCount());
    text += test.arm.synctestSnapshot ? fmt::format(" snapshot=fast nodes={} values={} unrestorable={}", test.nodes,
                                                    test.values, test.unrestorable)
                                      : " snapshot=noop";
    text += fmt::format(" animatorOnlyTests={} animatorLinesDiffer={} tableAsideLinesDiffer(rootMotion+bones)={}",
                        test.animatorOnlyTests, test.animatorLinesDiffer, test.tableLinesDiffer);
    return text + fmt::format(" boneTolTests={} boneTolInTransition={} boneTolMaxPos={} boneTolMaxRot={} (avg/max)",
                              test.tolerance.lines, test.toleranceInTransition, Text::Exact(test.tolerance.maxPos),
                              Text::Exact(test.tolerance.maxRot));
}
