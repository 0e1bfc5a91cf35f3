/*
 * Forwards activation and deactivation to the method calls set in the layout, passing this
 * component along.
 */
#include "core/components/EventBehaviour.h"

#include "engine/base/Fields.h"

void EventBehaviour::Describe(Fields& f) { MEMBERS(f, EnableEvents, DisableEvents); }
void EventBehaviour::OnActivated() { EnableEvents.Send(*this); }
void EventBehaviour::OnDeactivated() { DisableEvents.Send(*this); }
