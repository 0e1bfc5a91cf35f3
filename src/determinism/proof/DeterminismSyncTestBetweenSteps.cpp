// The two smaller checks beside the sync test: what changes between two steps, and what has changed after steps have
// run again.
#include "determinism/proof/DeepWalk.h"
#include "determinism/proof/DeterminismStateWalker.h"
#include "determinism/proof/DeterminismSyncTest.h"
#include "determinism/proof/StateLines.h"
#include "determinism/run/DeterminismArming.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/run/RunFailures.h"
#include "determinism/snapshot/DeterminismStateRing.h"
#include "engine/data/Files.h"

#include <algorithm>
#include <fmt/format.h>
#include <map>
#include <re2/re2.h>

namespace {

/// Changed members of one kind, such as the positions of all bones, and how often they have changed.
struct BetweenHit
{
    std::string kind;
    int Count = 0;
    int FirstRel = 0;
};

struct BetweenSteps
{
    std::string runId; // id of the run for which the check was switched on
    bool isOn = false;
    int every = 5;
    std::string path;
    int lastSummary = 0;
    int compared = 0;
    int skipped = 0;
    std::vector<BetweenHit> hits;

    // The number of the last step, whose state is stored in `values` until the next step begins.
    std::optional<int> frame;
    int restores = 0; // how often the run had restored a state before `values` was stored
    std::map<std::string, std::string, std::less<>> values;
};
BetweenSteps& Between()
{
    static auto* between = new BetweenSteps;
    return *between;
}

int EveryIn(const std::string& text, int otherwise)
{
    int every = 0;
    return RE2::PartialMatch(text, R"((?i)every=(\d+))", &every) && every > 0 ? every : otherwise;
}

void Arm()
{
    BetweenSteps& between = Between();
    if (between.runId == DeterminismMode::RunId) return;
    between = {.runId = DeterminismMode::RunId, .every = between.every};
    const Result<std::string> file = Files::Read(DeterminismArming::PathFor(DeterminismSyncTest::BetweenStepsFileName));
    if (!file) return;
    between.every = EveryIn(*file, between.every);
    between.path = DeterminismArming::PathFor("betweensteps-" + between.runId + ".txt");
    between.isOn = Files::Write(between.path, fmt::format("# between-steps mutations, run {}, every={}\n"
                                                          "# R+<frame> <field>: <end of step> -> <before next step>\n",
                                                          between.runId, between.every));
}

/// Returns the kind of a member: "p1.bone[].pos" for the position of every bone.
std::string FieldKind(std::string path)
{
    RE2::GlobalReplace(&path, R"(\[[^\]]*\])", "[]");
    return path;
}

/// Removes the objects' numbers from a value. They only tell in which order the objects were found.
std::string Normalized(std::string value)
{
    RE2::GlobalReplace(&value, "#[0-9]+", "#");
    return value;
}

std::map<std::string, std::string, std::less<>> WalkValues(int frame, int roundBeganAt)
{
    DeterminismStateWalker walker;
    walker.KeepLines = true;
    DeepWalk(walker, frame, roundBeganAt);
    std::map<std::string, std::string, std::less<>> values;
    for (const std::string& line : walker.Lines()) {
        if (StateLines::IsTableAsideLine(line)) continue;
        const auto [path, value] = StateLines::Split(line);
        values.insert_or_assign(std::string(path), Normalized(std::string(value)));
    }
    return values;
}

/// Counts a change. Returns true if it is the first one of its kind.
bool Count(const std::string& path, int rel)
{
    std::vector<BetweenHit>& hits = Between().hits;
    std::string kind = FieldKind(path);
    auto known = std::ranges::find(hits, kind, &BetweenHit::kind);
    if (known == hits.end()) known = hits.insert(known, {std::move(kind), 0, rel});
    return known->Count++ == 0;
}

std::string Summary(int rel)
{
    BetweenSteps& between = Between();
    between.lastSummary = rel;
    std::string text = fmt::format("# summary at R+{}: compared={} skipped={} fieldKinds={}\n", rel, between.compared,
                                   between.skipped, between.hits.size());
    std::ranges::stable_sort(between.hits, std::ranges::greater(), &BetweenHit::Count);
    for (const BetweenHit& hit : between.hits)
        text += fmt::format("#   {}x first R+{} {}\n", hit.Count, hit.FirstRel, hit.kind);
    return text;
}

void Compare(int frame, int roundBeganAt)
{
    BetweenSteps& between = Between();
    ++between.compared;
    const int rel = frame - roundBeganAt;
    std::string text;
    for (const auto& [path, value] : WalkValues(frame, roundBeganAt)) {
        const auto before = between.values.find(path);
        if (before != between.values.end() && before->second == value) continue;
        if (Count(path, rel))
            text += fmt::format("R+{} {}: {} -> {}\n", rel, path,
                                before == between.values.end() ? "(absent)" : before->second, value);
    }
    if (rel - between.lastSummary >= 250) text += Summary(rel);
    if (!text.empty() && !Files::Append(between.path, text)) between.isOn = false;
}

}

static void Remember(int fixedFrame, int roundBeganAt)
{
    Arm();
    BetweenSteps& between = Between();
    if (!between.isOn || roundBeganAt < 0 || DeterminismMode::IsResimulating()) return;
    between.frame.reset();
    const int rel = fixedFrame - roundBeganAt;
    if (rel <= 0 || rel % between.every != 0) return;
    between.values = WalkValues(fixedFrame, roundBeganAt);
    between.restores = DeterminismStateRing::Restores;
    between.frame = fixedFrame;
}

static void Recall(int lastFixedFrame, int roundBeganAt)
{
    BetweenSteps& between = Between();
    const std::optional<int> frame = std::exchange(between.frame, std::nullopt);
    if (!between.isOn || !frame) return;
    const bool wentOn = *frame == lastFixedFrame && between.restores == DeterminismStateRing::Restores;
    if (wentOn && !DeterminismMode::IsResimulating())
        Compare(lastFixedFrame, roundBeganAt);
    else
        ++between.skipped;
}

void DeterminismSyncTest::BetweenStepsAfterStep(int fixedFrame, int roundBeganAt)
{
    GoOnAfterFailure("between-steps check", [&] { Remember(fixedFrame, roundBeganAt); });
}
void DeterminismSyncTest::BetweenStepsBeforeStep(int lastFixedFrame, int roundBeganAt)
{
    GoOnAfterFailure("between-steps check", [&] { Recall(lastFixedFrame, roundBeganAt); });
}

std::string DeterminismSyncTest::BetweenStepsDescribe()
{
    const BetweenSteps& between = Between();
    if (!between.isOn) return "off";
    return fmt::format("compared={} skipped={} fieldKinds={} file={}", between.compared, between.skipped,
                       between.hits.size(), between.path);
}

// --- Rollbacks

namespace {

// the program writes two files each time that a rollback has changed the fight's hash, but at most this many times
constexpr int mostHashDiffDumps = 3;

struct RollbackWalks
{
    DeterminismStateWalker before, after;
    bool isDumped = false;
    int hashDiffDumps = 0;
};
RollbackWalks& Rollback()
{
    static auto* walks = new RollbackWalks;
    return *walks;
}

/// Whether the line is a number that is only counted for the log, and so isn't part of the fight.
bool IsDiagnosticCounterLine(std::string_view line)
{
    constexpr std::string_view counters[] = {"FramesApplied",     "MissingFrames", "ResolvedActions",
                                             "UnresolvedActions", "OffStepCalls",  "SpecialsExecuted",
                                             "SpecialsExpired",   "PressesRefused"};
    return line.starts_with("lockstep") &&
           std::ranges::any_of(counters, [&](std::string_view counter) { return line.find(counter) != line.npos; });
}

bool IsLeftOut(std::string_view line) { return StateLines::IsTableAsideLine(line) || IsDiagnosticCounterLine(line); }

void SavePair(const std::string& name, StateLines::Lines before, StateLines::Lines after, std::string_view tag = {})
{
    if (!tag.empty())
        for (StateLines::Lines* lines : {&before, &after}) lines->insert(lines->begin(), "# " + std::string(tag));
    // The files only help developers, so a failure to write them is ignored.
    (void)StateLines::Save(name + "-a.txt", before);
    (void)StateLines::Save(name + "-b.txt", after);
}

}

void DeterminismSyncTest::DiagWalkA(int fixedFrame, int roundBeganAt)
{
    Rollback().before.KeepLines = true;
    DeepWalk(Rollback().before, fixedFrame, roundBeganAt);
}

std::optional<std::string> DeterminismSyncTest::DiagWalkBDiff(int fixedFrame, int roundBeganAt, bool hashDiffers,
                                                              std::string_view tag)
{
    RollbackWalks& walks = Rollback();
    walks.after.KeepLines = true;
    DeepWalk(walks.after, fixedFrame, roundBeganAt);
    const StateLines::Lines before = StateLines::Without(IsLeftOut, walks.before.Lines());
    const StateLines::Lines after = StateLines::Without(IsLeftOut, walks.after.Lines());
    if (hashDiffers && walks.hashDiffDumps < mostHashDiffDumps)
        SavePair(fmt::format("rollback-hashdiff-{}-{}", DeterminismMode::RunId, ++walks.hashDiffDumps), before, after,
                 tag);
    const std::optional<std::string> difference = StateLines::FirstDiff(before, after);
    if (difference && !std::exchange(walks.isDumped, true))
        SavePair("rollback-deepdiff-" + DeterminismMode::RunId, before, after);
    return difference;
}
