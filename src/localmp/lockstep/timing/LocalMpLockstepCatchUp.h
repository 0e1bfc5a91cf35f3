// What a lockstep match does beside the fight's own steps: runs additional steps after waits, updates the screens that
// follow the fight, and tells the player when the match stands still. Lives as long as the match.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

class LocalMpLockstepCatchUp : public Component
{
public:
    static constexpr double StallSeconds = 10.0;

    /// Raised with true when no step has run for so long that the player is asked whether to end the match, and with
    /// false when steps run again.
    [[clang::no_destroy]] static inline constinit Event<bool> OnStalled;

    static void Create();
    static void Remove();

    void OnFixedStep() override;
    void OnFrame() override;
    void OnDestroyed() override;
    void Describe(Fields& f) override;

private:
    void NoteLastStep();

    int m_lastFrame = -1;
    double m_lastStepAt = 0.0;
    bool m_isStalled = false;
    bool m_isBroken = false;
};
