/*
 * Forwards each call to the service that DeterminismMode holds at that moment, so a replaced
 * service takes effect with the next call.
 */
#include "determinism/services/Det.h"

#include "determinism/run/DeterminismMode.h"
#include "determinism/services/FixedStepCoroutines.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routines.h"

IRandomSource& Det::Rng() { return *DeterminismMode::Rng; }
IGameClock& Det::Clock() { return *DeterminismMode::Clock; }
IDeferredScheduler& Det::Scheduler() { return *DeterminismMode::Scheduler; }
IDeterministicMath& Det::Math() { return *DeterminismMode::Math; }

RoutineHandle Det::StartCoroutine(Ref<Component> owner, Ptr<StepRoutine> routine, std::string_view key)
{
    // An empty handle means that there was nothing to start or that the fixed steps run the
    // routine.
    if (!owner || !routine || FixedStepCoroutines::TryStart(owner, routine, key)) return {};
    return Routines::Start(*owner, routine);
}
void Det::StopCoroutine(Ref<Component> owner, std::string_view key) { FixedStepCoroutines::Stop(owner, key); }
