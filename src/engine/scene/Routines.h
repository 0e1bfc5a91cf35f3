// The runner of routines and delayed calls. Components have shorter ways to all of this.
#pragma once

#include "engine/base/Argument.h"
#include "engine/scene/Routine.h"

#include <memory>
#include <string>
#include <string_view>

class Component;
class StepRoutine;

namespace Routines {

/// Runs the first segment at once. Ends with its owner, or when the owner's object is switched off.
RoutineHandle Start(Component& owner, Routine routine, std::string name = {});
RoutineHandle Start(Component& owner, std::shared_ptr<Resumable> body, std::string name = {});
/// The owner mustn't outlive the routine's heap.
RoutineHandle Start(Component& owner, Ptr<StepRoutine> routine, std::string name = {});
bool IsRunning(RoutineHandle handle);
void Stop(RoutineHandle handle);
void Stop(Component& owner, std::string_view name);
void StopAll(Component& owner);
int Count(const Component& owner);

/// Kept by component and method name, in scaled time; repeats when an interval is given.
void CallLater(Component& owner, std::string_view method, float seconds, float repeatSeconds = 0.0f);
bool IsCallPending(const Component& owner, std::string_view method);
void CancelCalls(const Component& owner, std::string_view method);
void CancelCalls(const Component& owner);

// The loop's side.
void AfterFrame();
void AfterFixedStep();
void AtEndOfFrame();

}
