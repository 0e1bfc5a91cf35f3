// What a lockstep match does beside the fight's own steps: one step more where some had to wait, the screens that
// follow the fight, and a word to the player when it stands still. Lives as long as the match.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

class LocalMpLockstepCatchUp : public Component
{
public:
    static constexpr double StallSeconds = 10.0;

    /// True once no step has run for that long, false when one runs again: for whoever offers the player to end it.
    [[clang::no_destroy]] static inline constinit Event<bool> OnStalled;

    static void Create();
    static void Remove();

    void OnFixedStep() override;
    void OnFrame() override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;

private:
    bool IsStalled();

    int m_lastFrame = -1;
    double m_lastStepAt = 0.0;
    bool m_isStalled = false;
    bool m_isBroken = false;
};
