// The engine's delayed calls.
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
    // At rest: nothing calls this function yet
    bool TryDeferOnFixedStep(Ref<Component>, const Action&, float) override { return false; }
};
