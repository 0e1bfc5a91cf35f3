/*
 * Adopts the component's reference properties first, and then runs the loop for
 * LoopEvent::Created.
 */
#include "core/components/LoopBehaviour.h"

#include "core/components/ReferenceProperty.h"

void LoopBehaviour::OnCreated()
{
    ReferenceProperty::Adopt(*this);
    RunAt(LoopEvent::Created);
}
