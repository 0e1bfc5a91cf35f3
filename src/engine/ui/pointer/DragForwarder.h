// Passes drags and the wheel on its object to a scroll view that isn't among its parents. Disabled, it keeps them from
// that view; if it names none, from all.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/widgets/ScrollView.h"

class DragForwarder : public Component
{
public:
    Ref<ScrollView> scrollView;

    void Describe(Fields& f) override { f("scrollView", scrollView); }
};
