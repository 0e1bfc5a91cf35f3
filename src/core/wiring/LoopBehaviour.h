// Base of components that do the same work at several moments of their life.
#pragma once

#include "core/wiring/LoopEvent.h"
#include "engine/scene/Component.h"

class LoopBehaviour : public Component
{
public:
    void OnCreated() override;
    void OnActivated() override { RunAt(LoopEvent::Enabled); }
    void OnStarted() override { RunAt(LoopEvent::Started); }
    void OnFixedStep() override { RunAt(LoopEvent::FixedStep); }
    void OnFrame() override { RunAt(LoopEvent::Frame); }
    void OnLateFrame() override { RunAt(LoopEvent::LateFrame); }
    void OnDeactivated() override { RunAt(LoopEvent::Disabled); }
    void OnDestroyed() override { RunAt(LoopEvent::Destroyed); }

protected:
    virtual void RunAt(LoopEvent moment) = 0;
};
