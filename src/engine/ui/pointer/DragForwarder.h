// Lets drags on its object, and the wheel over it, also move a scroll view that isn't among the object's parents. While
// this component is disabled, they don't move that scroll view; if `scrollView` is empty as well, they move no scroll
// view at all.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/widgets/ScrollView.h"

class DragForwarder : public Component
{
public:
    Ref<ScrollView> scrollView;

    void Describe(Fields& f) override { f("scrollView", scrollView); }
};
