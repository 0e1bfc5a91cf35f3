// The queue back to the main thread, the only one that may touch the game. What is posted runs at the loop's next
// hand-over, in the order posted.
#pragma once

#include "engine/base/Ref.h"

#include <functional>

class Component;

namespace MainThread {

/// From any thread. An action that posts another one finds it run in the next frame.
void Post(std::function<void()> action);
/// Dropped when the owner is gone by then.
void Post(Ref<Component> owner, std::function<void()> action);
bool IsCurrent();

/// For the engine: names the calling thread the main one and connects to the loop.
void Start();
/// Drops what still waits.
void End();

}
