#include "core/wiring/LoopBehaviour.h"

#include "core/wiring/ReferenceProperty.h"

void LoopBehaviour::OnCreated()
{
    ReferenceProperty::SetOwnerOfAll(*this);
    RunAt(LoopEvent::Created);
}
