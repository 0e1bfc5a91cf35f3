// Lets drags on its object, and the wheel over it, also move `scrollView`, which isn't among the object's parents.
// While this component is disabled, `scrollView` stays still. If it is disabled and `scrollView` is empty, even the
// parents' scroll views stay still.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/widgets/ScrollView.h"

class DragForwarder : public Component
{
public:
    Ref<ScrollView> scrollView;

    void Describe(Fields& f) override { f("scrollView", scrollView); }
};
