/*
 * Keeps a slot for each table of a clip and fills it at the first request. TableFor and
 * BoneTableFor create an empty table and pass it with its key and a bake function to Settle, which
 * tries the cache first and then plays the clip on a copy of the figure. Install puts a finished
 * table into a slot, so that nothing is baked for it. Slots and rigs are kept until Clear.
 */
#include "determinism/tables/TableLibrary.h"

#include "determinism/run/DeterminismMode.h"
#include "determinism/services/Det.h"
#include "determinism/tables/BakeRig.h"
#include "determinism/tables/TableCache.h"
#include "determinism/tables/TableFigure.h"
#include "determinism/tables/TableKeys.h"
#include "determinism/tables/TableLog.h"
#include "engine/anim/Animator.h"
#include "engine/data/Text.h"
#include "engine/scene/Time.h"

#include <array>
#include <unordered_map>

using TableLog::counts;

namespace {

// Settled without a table means that the attempt failed; unsettled means that nobody has asked
// yet.
struct Slot
{
    bool isSettled = false;
    std::shared_ptr<const MotionTable> table; // null if the table couldn't be made
};
struct TablesOfClip
{
    Slot root;
    std::array<Slot, 4> bones; // the clip's bone tables: mirrored or not, with root motion or without
};
// The map holds the clips, so a clip's address can't be reused by another one while its slots
// exist.
std::unordered_map<std::shared_ptr<Clip>, TablesOfClip> clips;
// copies of the fighters' figures, on which clips are played to make their tables. The key is the serial number of the
// fighter's animator; the value is null if the figure couldn't be copied.
std::unordered_map<uint32_t, std::unique_ptr<BakeRig>> rigs;
bool isPrebaking = false;

// Creates empty slots for a clip it doesn't know, even when called by Find or IsSettled. For
// bones, `variant` must lie between 0 and 3; for the root table it is ignored. The reference stays
// valid when other clips are added, because an unordered_map doesn't move its elements.
Slot& SlotOf(TableKind kind, const std::shared_ptr<Clip>& clip, int variant)
{
    TablesOfClip& tables = clips[clip];
    return kind == TableKind::Root ? tables.root : tables.bones[static_cast<size_t>(variant)];
}

BakeRig* RigFor(const Animator& live)
{
    // The null pointer is entered before the rig is built. If the constructor throws, the entry
    // stays null, and later calls don't try again.
    auto [rig, isNew] = rigs.try_emplace(live.Serial());
    try {
        if (isNew) rig->second = std::make_unique<BakeRig>(live);
    } catch (const std::exception& failure) {
        TableLog::Fail("bake rig failed:", failure);
    }
    return rig->second && rig->second->HasFigure() ? rig->second.get() : nullptr;
}

/// A table that is needed: created for its clip, but still empty.
struct Order
{
    // An order refers to the animator and, through `bake`, to local variables of the caller, so it
    // mustn't outlive the call that made it.
    const Animator& live;
    std::shared_ptr<MotionTable> table;
    TableCache::Key key;
    std::string name; // the table's name in the log
    std::function<void(BakeRig&)> bake;
};

void NoteBake(const Order& order, bool isBaked, double ms, int64_t draws)
{
    if (!TableLog::IsOpen()) return;
    bool isRoot = order.table->kind == TableKind::Root;
    // A failed root bake shows as n=-1, a failed bone bake by the word FAILED.
    std::string size = isRoot ? " n=" + std::to_string(isBaked ? order.table->N : -1) : "";
    const char* remark = isRoot ? (DeterminismMode::IsResimulating() ? " (re-step)" : "") : isBaked ? "" : " FAILED";
    TableLog::Note(isRoot ? "rootMotion" : "hitBoxBones",
                   Text::Format("baked {0} F={1}{2} ms={3:0.0} rngDrawsDuringBake={4}{5}", order.name,
                                DeterminismMode::FixedFrame, size, ms, draws, remark));
}

bool Bake(const Order& order)
{
    BakeRig* rig = RigFor(order.live);
    if (!rig) return false;
    // Counts attempts, including those that fail afterwards, but not those without a rig.
    if (!isPrebaking && DeterminismMode::RoundBeganAt >= 0) ++counts.lazyBakesInRound;

    bool isRoot = order.table->kind == TableKind::Root, isBaked = false;
    // making a table mustn't use any of the fight's random numbers; the log shows whether it does
    int64_t draws = Det::Rng().DrawCount();
    double start = Time::RealSinceStart();
    try {
        order.bake(*rig);
        isBaked = true;
    } catch (const std::exception& failure) {
        TableLog::Fail((isRoot ? "bake of " : "bone bake of ") + order.name + " threw", failure);
    }
    double ms = (Time::RealSinceStart() - start) * 1000.0;
    TableCounts::Bakes& bakes = isRoot ? counts.rootBakes : counts.boneBakes;
    // Only successful bakes are counted, but the time of failed ones is added too.
    bakes.count += isBaked;
    bakes.ms += ms;
    NoteBake(order, isBaked, ms, Det::Rng().DrawCount() - draws);
    // A bake that threw may have left the table half filled, so only finished ones reach the
    // cache.
    if (isBaked) TableCache::CacheBaked(order.key, order.table);
    return isBaked;
}

void Settle(Slot& slot, const Order& order)
{
    // Set before the attempt, so that a failure is remembered and the clip isn't tried again on
    // each request.
    slot.isSettled = true;
    if (TableCache::CacheRead(order.key, *order.table) || Bake(order)) slot.table = order.table;
}

}

const ClipTable* TableLibrary::TableFor(const Animator& live, const std::shared_ptr<AnimatorController>& baseController,
                                        const std::shared_ptr<Clip>& clip)
{
    Slot& slot = SlotOf(TableKind::Root, clip, 0);
    // The slot is found by the clip alone: the animator and controller of the first call decide
    // which table later callers get.
    if (!slot.isSettled) {
        auto table = std::make_shared<ClipTable>(clip->Length());
        // Capturing by reference works because Settle runs the function before this block ends.
        auto bake = [&](BakeRig& rig) { rig.Bake(*table, baseController.get(), clip); };
        Settle(slot, {live, table, TableKeys::RootKey(live, baseController.get(), clip), clip->Name(), bake});
    }
    // The cast holds because root slots receive only tables of kind Root: Install chooses the slot
    // by the table's own kind. A null table stays null.
    return static_cast<const ClipTable*>(slot.table.get());
}

const BoneTable* TableLibrary::BoneTableFor(const TableFigure& figure, const std::shared_ptr<Clip>& clip, bool mirror,
                                            bool rootMotion)
{
    int variant = Variant(mirror, rootMotion);
    Slot& slot = SlotOf(TableKind::Bones, clip, variant);
    if (!slot.isSettled) {
        auto table = std::make_shared<BoneTable>(clip->Length(), static_cast<int>(figure.Paths.size()));
        auto bake = [&](BakeRig& rig) {
            rig.BakeBones(*table, figure.controller.get(), clip, mirror, rootMotion, figure.Paths);
        };
        std::string name = Text::Format("{0} mirror={1} rootMotion={2} bones={3}", clip->Name(), int{mirror},
                                        int{rootMotion}, figure.Paths.size());
        Settle(slot, {*figure.animator, table, TableKeys::BoneKey(figure, clip, variant), name, bake});
    }
    return static_cast<const BoneTable*>(slot.table.get());
}

std::shared_ptr<const MotionTable> TableLibrary::Find(TableKind kind, const std::shared_ptr<Clip>& clip, int variant)
{
    // Null both for a table that failed and for one that nobody has requested; IsSettled tells
    // them apart.
    return SlotOf(kind, clip, variant).table;
}
void TableLibrary::Install(const std::shared_ptr<Clip>& clip, int variant, std::shared_ptr<const MotionTable> table)
{
    // Replaces whatever the slot held. `table` mustn't be null, since its kind is read here.
    SlotOf(table->kind, clip, variant) = {true, table};
}
bool TableLibrary::IsSettled(TableKind kind, const std::shared_ptr<Clip>& clip, int variant)
{
    return SlotOf(kind, clip, variant).isSettled;
}

// A plain flag, not a counter, so these scopes mustn't be nested: the end of the inner one would
// end the outer one too.
TableLibrary::PrebakeScope::PrebakeScope() { isPrebaking = true; }
TableLibrary::PrebakeScope::~PrebakeScope() { isPrebaking = false; }

void TableLibrary::Clear()
{
    // This also forgets failures, so clips and figures that couldn't be used are tried again
    // afterwards.
    clips.clear();
    rigs.clear();
}
