#include "core/wiring/LoopBehaviour.h"

#include "core/wiring/ReferenceProperty.h"

void LoopBehaviour::OnCreated()
{
    ReferenceProperty::Adopt(*this);
    RunAt(LoopEvent::Created);
}
