// Enlarges a popup, or what stands in the middle of a screen, as far as the window has room for it, but not much, so
// that buttons keep their usual size.
#pragma once

#include "engine/scene/Component.h"

class Widget;

class EnlargedFrame : public Component
{
public:
    Ref<Widget> frame; // what has to fit: this object or a child
    // units of the window that stay free; of a popup, the title stands out at the top and at the left
    int spareWidth = 60, spareHeight = 60;

    void Describe(Fields& f) override;
    void OnStarted() override;
    void OnFrame() override;

private:
    int m_width = 0, m_height = 0; // the largest size of the frame, which short lists may make lower
};
