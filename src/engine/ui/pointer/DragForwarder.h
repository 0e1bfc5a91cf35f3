// Passes drags and the wheel on its object to a scroll view that isn't among its parents. While it is disabled, they
// don't reach that scroll view. If `scrollView` is empty, they reach none.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/widgets/ScrollView.h"

class DragForwarder : public Component
{
public:
    Ref<ScrollView> scrollView;

    void Describe(Fields& f) override { f("scrollView", scrollView); }
};
