// Enlarges a popup, or the middle part of a screen, if the window has room for it. The limit is low, so that buttons
// keep about their usual size. If a wrestler stands beside the popup, it moves aside so that the whole figure is seen.
#pragma once

#include "engine/scene/Component.h"

class Widget;

class EnlargedFrame : public Component
{
public:
    Ref<Widget> frame; // the widget that has to fit into the window: this object's or a child's
    // units of the window's width and height that stay free around the frame; a popup needs them, since its title
    // sticks out
    int spareWidth = 60, spareHeight = 60;
    Ref<Widget> guest; // the wrestler beside the popup, who is hidden where there is no room; absent: there is none

    void Describe(Fields& f) override;
    void OnActivated() override;
    void OnFrame() override;

private:
    bool HasRoomForGuest() const;

    int m_height = 0; // the frame's largest height, in units; it is lower if the popup's lists are short
};
