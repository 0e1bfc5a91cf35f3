// The only source of random numbers, time, delays, mathematics and routines for a fight. In an ordinary fight the
// engine provides them; while a fight is recorded, replayed or played in lockstep, the fixed steps do.
//
//     if (Det::Rng().Range(0, 100) < chance)
//         Det::Scheduler().Schedule(this, "ResetStun", {this, &Self::ResetStun}, 0.5f);
//
// Don't keep the references: a run may replace the services in the middle of a fight.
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

/// Starts a routine, which runs at once until its first wait. It ends with its owner, or when the owner's object is
/// deactivated. The returned handle is only valid if the engine runs the routine; StopCoroutine always works.
RoutineHandle StartCoroutine(Ref<Component> owner, Ptr<StepRoutine> routine, std::string_view key = {});
/// Stops the owner's routine with this key.
void StopCoroutine(Ref<Component> owner, std::string_view key);

}
