// A queue of actions for the main thread, the only one that may touch the game. They run once in each frame, after the
// fixed steps, in the order in which they were posted.
#pragma once

#include "engine/base/Ref.h"

#include <functional>

class Component;

namespace MainThread {

/// Callable from any thread. An action that is posted by another one runs in the next frame.
void Post(std::function<void()> action);
/// Runs the action on the main thread, unless the owner is gone by then.
void Post(Ref<Component> owner, std::function<void()> action);
bool IsCurrent();

/// For the engine: makes the calling thread the main one, and connects to the loop.
void Start();
/// Drops all actions that still wait.
void End();

}
