// Where a fight gets its random numbers, time, delays, mathematics and routines, and nowhere else: from the engine in
// an ordinary fight, and from the fixed steps while one is recorded, replayed or played in lockstep.
//
//     if (Det::Rng().Range(0, 100) < chance)
//         Det::Scheduler().Schedule(this, "ResetStun", {this, &Self::ResetStun}, 0.5f);
//
// Ask anew each time: a run brings its own services, in the middle of a fight too.
#pragma once

#include "determinism/services/IDeferredScheduler.h"
#include "determinism/services/IDeterministicMath.h"
#include "determinism/services/IGameClock.h"
#include "determinism/services/IRandomSource.h"
#include "engine/scene/Routine.h"

class StepRoutine;

namespace Det {

IRandomSource& Rng();
IGameClock& Clock();
IDeferredScheduler& Scheduler();
IDeterministicMath& Math();

/// Its first segment runs at once. It ends with its owner, or when the owner's object is switched off. The handle names
/// it only where the engine runs it; otherwise StopCoroutine does what the handle can't.
RoutineHandle StartCoroutine(Ref<Component> owner, Ptr<StepRoutine> routine, std::string_view key = {});
/// For those without a handle.
void StopCoroutine(Ref<Component> owner, std::string_view key);

}
