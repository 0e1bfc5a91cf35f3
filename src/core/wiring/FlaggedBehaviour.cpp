#include "core/wiring/FlaggedBehaviour.h"

#include "engine/base/Fields.h"

void FlaggedBehaviour::Describe(Fields& f) { MEMBERS(f, loopEvent); }

void FlaggedBehaviour::RunAt(LoopEvent moment)
{
    if (!Contains(loopEvent, moment)) return;
    switch (moment) {
    case LoopEvent::Created:
        return FlaggedCreated();
    case LoopEvent::Enabled:
        return FlaggedEnabled();
    case LoopEvent::Started:
        return FlaggedStarted();
    case LoopEvent::FixedStep:
        return FlaggedFixedStep();
    case LoopEvent::Frame:
        return FlaggedFrame();
    case LoopEvent::LateFrame:
        return FlaggedLateFrame();
    case LoopEvent::Disabled:
        return FlaggedDisabled();
    case LoopEvent::Destroyed:
        return FlaggedDestroyed();
    case LoopEvent::Never:
        return;
    }
}
