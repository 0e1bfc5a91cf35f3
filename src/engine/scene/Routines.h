// Runs routines and delayed calls. Component has shorter functions for all of this.
#pragma once

#include "engine/base/Action.h"
#include "engine/base/Argument.h"
#include "engine/scene/Routine.h"

#include <memory>
#include <string>
#include <string_view>

class Component;
class StepRoutine;

namespace Routines {

/// Runs the routine to its first wait, at once or when the owner's object is activated. The routine ends with its
/// owner, or when the owner's object is deactivated.
RoutineHandle Start(Component& owner, Routine routine, std::string name = {});
RoutineHandle Start(Component& owner, std::shared_ptr<Resumable> body, std::string name = {});
/// Starts a routine that lies on a heap. The heap must exist as long as the owner.
RoutineHandle Start(Component& owner, Ptr<StepRoutine> routine, std::string name = {});
/// Takes over a waiting routine that other code has run until now.
RoutineHandle Continue(Component& owner, Ptr<StepRoutine> routine, Wait wait, std::string name = {});
bool IsRunning(RoutineHandle handle);
void Stop(RoutineHandle handle);
void Stop(Component& owner, std::string_view name);
/// Stops the owner's routines, except those that still wait for its object to be activated.
void StopBegun(Component& owner);
void StopAll(Component& owner);
int Count(const Component& owner);

/// Calls the method after `seconds` of scaled time, and then every `repeatSeconds` if that isn't 0. The call can be
/// found and cancelled by its component and method name.
void CallLater(Component& owner, std::string_view method, float seconds, float repeatSeconds = 0.0f);
/// Calls any function later, under a name by which it can be cancelled. The call is dropped with its owner, if it has
/// one.
void CallLater(Ref<Component> owner, std::string_view name, const Action& call, float seconds);
bool IsCallPending(const Component& owner, std::string_view method);
void CancelCalls(const Component& owner, std::string_view method);
void CancelCalls(const Component& owner);

// The loop calls each of these functions at its moment of the frame, to run the routines and calls that are due then.
void AfterFrame();
void AfterFixedStep();
void AtEndOfFrame();

}
