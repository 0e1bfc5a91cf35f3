// Calls a method when its object is activated and deactivated.
// At rest: a layout that uses this component.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/layout/MethodCall.h"

class EventBehaviour : public Component
{
public:
    MethodCall EnableEvents;
    MethodCall DisableEvents;

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnDeactivated() override;
};
