/*
 * Switches the motion tables on or off for a run, owns the helper that makes tables ahead of time,
 * and sums up their use for the log. Configure begins with Reset, so state from the previous run
 * is gone even if the new one uses no tables. The prebake methods pass calls on to the helper and
 * give neutral answers while there is none. Describe joins the counters of the table modules into
 * one line.
 */
#include "fight/tables/DeterminismRootMotionTable.h"

#include "determinism/run/DeterminismArmFile.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/run/ILockstepMatch.h"
#include "determinism/tables/TableCache.h"
#include "determinism/tables/TableKeys.h"
#include "determinism/tables/TableLibrary.h"
#include "determinism/tables/TableLog.h"
#include "determinism/tables/TableStore.h"
#include "engine/data/Text.h"
#include "fight/tables/TableFighters.h"
#include "fight/tables/TablePrebake.h"

static std::unique_ptr<TablePrebake> prebake; // makes the missing tables; exists while the run uses tables

void DeterminismRootMotionTable::Configure(const DeterminismArmFile* arm, DeterminismRunLog* log)
{
    Reset();
    // Reset has already left the tables off, so a run without settings or without the table option
    // needs nothing more.
    if (!arm || !arm->rootMotionTable) return;
    // Reset has set the log to null, so the new one must be in place before the note below is
    // written.
    TableLog::Begin(log);
    Enabled = true;
    Plan = MotionTablePlans::FromCode(arm->motionTablePlan);
    TableCache::CacheConfigure();
    // The constructor asks the current match whether it runs in lockstep, so
    // DeterminismMode::Match must be set before Configure is called with tables on.
    prebake = std::make_unique<TablePrebake>();
    TableLog::Note("rootMotion", Text::Format("tables on (R4 steps 1-2: root motion + hit-box bones): grid {0}/s, unit "
                                              "1/65536, lazy in-memory bake, crossfades blended by the sim (step 3), "
                                              "plan {1}",
                                              MotionTable::SamplesPerSecond, Plan));
}

void DeterminismRootMotionTable::Reset()
{
    Enabled = false;
    Plan = MotionTablePlan::DeviceOnly;
    // The helper goes first, because its jobs hold figures that come from the fighters cleared
    // below.
    prebake.reset();
    TableLibrary::Clear();
    TableFighters::Clear();
    TableStore::StoreResetCounters();
    TableLog::Begin(nullptr);
}

void DeterminismRootMotionTable::NoteClipSource(const std::shared_ptr<Clip>& copy, const std::shared_ptr<Clip>& source)
{
    if (!copy || !source || copy == source) return;
    // A lockstep match notes sources even while the tables are off.
    if (Enabled || DeterminismMode::Match->IsLockstep()) TableKeys::NoteClipSource(copy, source);
}

void DeterminismRootMotionTable::PrebakeTick()
{
    if (prebake) prebake->Tick();
}
// Without a helper there is nothing to wait for, so the answer is true, while PrebakeHasWork says
// false.
bool DeterminismRootMotionTable::PrebakeDone() { return !prebake || prebake->IsDone(); }
bool DeterminismRootMotionTable::PrebakeHasWork() { return prebake && prebake->HasWork(); }
std::string DeterminismRootMotionTable::PrebakeProgress() { return prebake ? prebake->Progress() : "0/0"; }

std::string DeterminismRootMotionTable::ClearPhoneCaches()
{
    // The caches stay untouched as long as a run has tables switched on; the caller gets the
    // refusal as text.
    return Enabled ? "not now - a fight has the tables open" : TableCache::ClearPhoneCaches();
}

// --- The run's last line

static std::string DescribeRootReads(const TableCounts& c)
{
    std::string text = Text::Format(
        "reads={0} jumpZero={1} mirrorReads={2} reverseReads={3} clipsBaked={4} bakeFailures={5} "
        "bakeMs={6:0.0}",
        c.reads, c.jumpZero, c.mirrorReads, c.reverseReads, c.rootBakes.count, c.bakeFailures, c.rootBakes.ms);
    // The relative error is the sum of all differences divided by the sum of the animator's own
    // movement: 0.02 of difference over 4.0 of movement gives 0.0050. If the animator hasn't moved
    // at all, it is 0.
    return text + Text::Format(" shadowReads={0} shadowMaxDx={1} shadowMaxDy={2} shadowRelErr={3:0.0000} "
                               "shadowLiveNonZeroOnJump={4}",
                               c.shadowReads, Text::Exact(c.shadowMaxDx), Text::Exact(c.shadowMaxDy),
                               c.shadowSumAbsLive > 0.0 ? c.shadowSumAbsDiff / c.shadowSumAbsLive : 0.0,
                               c.shadowLiveNonZeroOnJump);
}

// Gives 0 when nothing was counted, so that a run without samples doesn't divide by zero.
static double Average(double sum, int count) { return count > 0 ? sum / count : 0.0; }

static std::string DescribeBoneReads(const TableCounts& c)
{
    std::string text =
        Text::Format("hitBoxBones: reads={0} liveFallbacks={1} mirrorReads={2} variantsBaked={3} bakeMs={4:0.0}",
                     c.boneReads, c.boneLiveFallbacks, c.boneMirrorReads, c.boneBakes.count, c.boneBakes.ms);
    // The limits are nested, not separate ranges: a distance of 0.6 is counted under over0.05,
    // over0.2 and over0.5.
    return text + Text::Format(" shadowReads={0} shadowMaxDist={1} shadowAvgDist={2:0.000000} shadowOver0.05={3} "
                               "over0.2={4} (inTransition {5}) over0.5={6}",
                               c.boneShadowReads, Text::Exact(c.boneShadowMax),
                               Average(c.boneShadowSum, c.boneShadowReads), c.boneShadowOver005, c.boneShadowOver02,
                               c.boneShadowOver02InTransition, c.boneShadowOver05);
}

static std::string DescribeBlends(const TableCounts& c)
{
    // The three averages share one number of samples and can be compared directly. Each is the
    // distance from the live bone to a differently calculated place, so the smallest shows which
    // way of blending comes closest to the animator.
    return Text::Format(
        "blends: rootMotionReads={0} boneReads={1} vsLiveTransition agree={2} oursOnly={3} liveOnly={4} "
        "midBlendAvgDist used(old continues)={5:0.000000} alt(old from 0)={6:0.000000} "
        "targetOnly={7:0.000000}",
        c.blendReads, c.boneBlendReads, c.blendAgree, c.blendOursOnly, c.blendLiveOnly,
        Average(c.blendShadowUsed, c.blendShadowN), Average(c.blendShadowAlt, c.blendShadowN),
        Average(c.blendShadowTargetOnly, c.blendShadowN));
}

std::string DeterminismRootMotionTable::Describe()
{
    if (!Enabled) return "off";
    const std::string parts[] = {DescribeRootReads(TableLog::counts),
                                 Text::Format("plan={0}", Plan),
                                 "clipSources: noted=" + std::to_string(TableKeys::SourcesNoted()),
                                 TableStore::StoreDescribe(),
                                 TableCache::CacheDescribe(),
                                 prebake ? prebake->DescribeExchange() : "exchange: off",
                                 prebake ? prebake->Describe() : "prebake: never begun",
                                 DescribeBoneReads(TableLog::counts),
                                 DescribeBlends(TableLog::counts)};
    return Text::Join(parts, " | ");
}
