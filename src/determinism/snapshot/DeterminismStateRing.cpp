/*
 * Keeps the latest fight states in a fixed ring of slots, where each step overwrites the one 32
 * steps older. The first Save of a fight freezes its definitions, so that states leave them out,
 * and notes their hash. Every 25th Save compares that hash again; if it differs, the objects are
 * thawed and later states are complete. Restore hands the work to the fight through GoBack and
 * counts what became of the camera. Slots and freeze are shared by the whole program, so EndFreeze
 * has to empty them between fights.
 */
#include "determinism/snapshot/DeterminismStateRing.h"

#include "determinism/run/DeterminismMode.h"
#include "determinism/run/IDeterministicFight.h"
#include "determinism/snapshot/FightState.h"
#include "engine/base/program/Log.h"
#include "engine/base/program/Stopwatch.h"

#include <algorithm>
#include <array>

namespace {

struct Slot
{
    int frame = DeterminismStateRing::NoFrame;
    FightState fight;
};
std::array<Slot, DeterminismStateRing::Size>& Slots()
{
    // Never deleted, so no state is destroyed while the program shuts down.
    static auto* slots = new std::array<Slot, DeterminismStateRing::Size>;
    return *slots;
}
// Step 40 shares slot 8 with step 8. The cast keeps the index valid for negative steps too: -1
// gives slot 31.
Slot& SlotOf(int frame) { return Slots()[static_cast<unsigned>(frame) % DeterminismStateRing::Size]; }

/// Objects that no step changes, such as the fighters' basic moves. Saved states leave them out.
struct Freeze
{
    bool wasTried = false; // true if this fight has tried to leave these objects out of its states
    bool isOn = false;
    DeterminismFastSnapshot::FreezeSet set;
    uint64_t baseline = 0;
    int savesSinceCheck = 0;
};
Freeze& TheFreeze()
{
    static auto* freeze = new Freeze;
    return *freeze;
}

uint64_t HashOf(DeterminismFastSnapshot::FreezeSet& set)
{
    // A snapshot of its own, since HashFrozen removes whatever state its snapshot holds.
    static auto* scratch = new DeterminismFastSnapshot;
    return scratch->HashFrozen(set);
}

}

// --- Definitions

static void BuildFreeze()
{
    Freeze& freeze = TheFreeze();
    // Set before the early returns, so that a fight without frozen objects doesn't try again at
    // each save.
    freeze.wasTried = true;
    if (!DeterminismStateRing::FreezeEnabled) return;
    for (HeapObject* definition : DeterminismMode::Fight->Definitions()) freeze.set.Add(definition);
    if (freeze.set.Count() == 0) return;
    freeze.baseline = HashOf(freeze.set);
    freeze.isOn = true;
    DeterminismStateRing::FrozenObjects = freeze.set.Count();
}

static void CheckFreeze(int frame)
{
    Freeze& freeze = TheFreeze();
    if (!freeze.isOn || ++freeze.savesSinceCheck < DeterminismStateRing::FreezeCheckEverySaves) return;
    freeze.savesSinceCheck = 0;
    Stopwatch watch;
    uint64_t hash = HashOf(freeze.set);
    ++DeterminismStateRing::FreezeChecks;
    DeterminismStateRing::FreezeCheckMsMax = std::max(DeterminismStateRing::FreezeCheckMsMax, watch.Milliseconds());
    if (hash == freeze.baseline) return;
    ++DeterminismStateRing::FreezeTrips;
    // wasTried stays true, so nothing is frozen again during this fight. The step just saved was
    // captured before this check; full states begin with the next save.
    freeze.isOn = false;
    freeze.set.SetFrozen(false);
    Log::Warning("[Determinism] FREEZE TRIPPED at frame " + std::to_string(frame) +
                 ": a frozen basic-move object changed - full saves for the rest of this match");
}

// --- The ring

void DeterminismStateRing::Reset()
{
    EndFreeze();
    Saves = Restores = CameraParentMismatches = CameraReparents = RigsDestroyed = CameraRescues = 0;
    FrozenObjects = FreezeChecks = FreezeTrips = 0;
    SaveMsTotal = SaveMsMax = RestoreMsTotal = RestoreMsMax = FreezeCheckMsMax = 0.0;
}

void DeterminismStateRing::EndFreeze()
{
    for (Slot& slot : Slots()) {
        slot.frame = NoFrame;
        slot.fight.Clear();
    }
    // Must come before the reset below, which forgets the objects. Otherwise they would stay
    // frozen, and the next fight's FreezeSet would refuse them. The objects must still exist here.
    TheFreeze().set.SetFrozen(false);
    TheFreeze() = {};
}

void DeterminismStateRing::Save(int frame)
{
    // Done before the stopwatch starts, so that its cost isn't counted as saving, and before the
    // first state, so that this one leaves out the definitions too.
    if (!TheFreeze().wasTried) BuildFreeze();
    Stopwatch watch;
    Slot& slot = SlotOf(frame);
    slot.fight.Save();
    slot.frame = frame;
    ++Saves;
    watch.AddTo(SaveMsTotal, SaveMsMax);
    CheckFreeze(frame);
}

const DeterminismFastSnapshot* DeterminismStateRing::Objects(int frame)
{
    return Has(frame) ? &SlotOf(frame).fight.Objects() : nullptr;
}

// Empty slots carry NoFrame themselves, so without the first test they would count as a saved
// step.
bool DeterminismStateRing::Has(int frame) { return frame != NoFrame && SlotOf(frame).frame == frame; }

int DeterminismStateRing::LatestSavedAtOrBefore(int frame, int maxBack)
{
    // Searches backwards, but not beyond step 0. For step 100 with `maxBack` 5, if 98 to 100 are
    // missing and 97 is kept, it returns 97. A negative `frame` gives NoFrame.
    for (int back = 0; back <= std::min(maxBack, frame); ++back)
        if (Has(frame - back)) return frame - back;
    return NoFrame;
}

bool DeterminismStateRing::Restore(int frame)
{
    if (!Has(frame)) return false;
    Stopwatch watch;
    // No slot is emptied here: the state can be restored again, and those of later steps count as
    // kept until their slots are overwritten.
    DeterminismMode::Fight->GoBack([frame] {
        const ScenePlace::Outcome camera = SlotOf(frame).fight.Restore();
        CameraReparents += camera == ScenePlace::Outcome::Reparented;
        CameraParentMismatches += camera == ScenePlace::Outcome::Gone;
    });
    ++Restores;
    watch.AddTo(RestoreMsTotal, RestoreMsMax);
    return true;
}
