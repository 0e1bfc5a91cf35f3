// What a fight does later. An action has an owner, with whom it goes, and a key, by which it is asked for and
// cancelled.
#pragma once

#include "engine/base/Action.h"

#include <string_view>

class Component;

/// A heap object since it is saved and rewound with the fight.
class IDeferredScheduler : public HeapObject
{
public:
    /// Replaces a pending action of the same owner and key.
    virtual void Schedule(Ref<Component> owner, std::string_view key, const Action& action, float seconds) = 0;
    virtual void Cancel(Ref<Component> owner, std::string_view key) = 0;
    virtual bool IsScheduled(Ref<Component> owner, std::string_view key) const = 0;
    virtual void CancelAll(Ref<Component> owner) = 0;

    // False where no fixed steps are counted: the caller then does what it would do without them.
    /// On the step on which both fighters are let loose.
    [[nodiscard]] virtual bool TryDeferToFightLiveFrame(std::string_view key, const Action& action) = 0;
    [[nodiscard]] virtual bool TryDeferOnFixedStep(Ref<Component> owner, const Action& action, float seconds) = 0;
};
