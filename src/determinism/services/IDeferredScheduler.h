// Runs a fight's delayed actions. Each has an owner, without which it isn't run, and a key, by which it can be found
// and cancelled.
#pragma once

#include "engine/base/Action.h"

#include <string_view>

class Component;

/// A heap object, since it is saved and rewound with the fight.
class IDeferredScheduler : public HeapObject
{
public:
    /// Runs the action after that many seconds. Replaces a waiting action of the same owner with the same key.
    virtual void Schedule(Ref<Component> owner, std::string_view key, const Action& action, float seconds) = 0;
    virtual void Cancel(Ref<Component> owner, std::string_view key) = 0;
    virtual bool IsScheduled(Ref<Component> owner, std::string_view key) const = 0;
    virtual void CancelAll(Ref<Component> owner) = 0;

    // Runs the action at the step from which both fighters may act. Returns false if no fixed steps are counted: then
    // the caller runs the action itself.
    [[nodiscard]] virtual bool TryDeferToFightLiveFrame(std::string_view key, const Action& action) = 0;
    [[nodiscard]] virtual bool TryDeferOnFixedStep(Ref<Component> owner, const Action& action, float seconds) = 0;
};
