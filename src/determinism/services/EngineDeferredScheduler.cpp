/*
 * Passes delayed actions on to the engine's routines, filed by owner and key, and keeps no state
 * of its own.
 */
#include "determinism/services/EngineDeferredScheduler.h"

#include "engine/scene/Component.h"
#include "engine/scene/Routines.h"

void EngineDeferredScheduler::Schedule(Ref<Component> owner, std::string_view key, const Action& action, float seconds)
{
    if (!owner || !action) return;
    // Replaces a waiting call with the same key, so scheduling twice restarts the delay instead of
    // running the action twice.
    Routines::CancelCalls(*owner, key);
    Routines::CallLater(owner, key, action, seconds);
}
void EngineDeferredScheduler::Cancel(Ref<Component> owner, std::string_view key)
{
    if (owner) Routines::CancelCalls(*owner, key);
}
bool EngineDeferredScheduler::IsScheduled(Ref<Component> owner, std::string_view key) const
{
    return owner && Routines::IsCallPending(*owner, key);
}
void EngineDeferredScheduler::CancelAll(Ref<Component> owner)
{
    if (owner) Routines::CancelCalls(*owner);
}
