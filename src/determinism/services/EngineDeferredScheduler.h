// The delayed actions of an ordinary fight, which the engine runs.
#pragma once

#include "determinism/services/IDeferredScheduler.h"

class EngineDeferredScheduler final : public IDeferredScheduler
{
public:
    /// Runs the action after that many seconds; does nothing if there is no owner.
    void Schedule(Ref<Component> owner, std::string_view key, const Action& action, float seconds) override;
    void Cancel(Ref<Component> owner, std::string_view key) override;
    bool IsScheduled(Ref<Component> owner, std::string_view key) const override;
    void CancelAll(Ref<Component> owner) override;
    bool TryDeferToFightLiveFrame(std::string_view, const Action&) override { return false; }
    // At rest: an action that must be delayed by steps, and never by the engine
    bool TryDeferOnFixedStep(Ref<Component>, const Action&, float) override { return false; }
};
