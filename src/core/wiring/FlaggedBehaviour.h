// Base of components whose layout chooses the moments at which they work.
#pragma once

#include "core/wiring/LoopBehaviour.h"

class FlaggedBehaviour : public LoopBehaviour
{
public:
    LoopEvent loopEvent = LoopEvent::Never;

    void Describe(Fields& f) override;

protected:
    virtual void FlaggedCreated() {}
    virtual void FlaggedEnabled() {}
    virtual void FlaggedStarted() {}
    virtual void FlaggedFixedStep() {}
    virtual void FlaggedFrame() {}
    virtual void FlaggedLateFrame() {}
    virtual void FlaggedDisabled() {}
    virtual void FlaggedDestroyed() {}
    void RunAt(LoopEvent moment) override;
};
