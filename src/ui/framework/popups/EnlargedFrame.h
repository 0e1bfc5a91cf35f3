// Enlarges a popup as far as the window has room for it, but not much, so that its buttons keep their usual size.
#pragma once

#include "engine/scene/Component.h"

class Widget;

class EnlargedFrame : public Component
{
public:
    Ref<Widget> frame; // of the popup; a child of this object

    void Describe(Fields& f) override;
    void OnStarted() override;
    void OnFrame() override;

private:
    int m_width = 0, m_height = 0; // the largest size of the frame, which short lists may make lower
};
