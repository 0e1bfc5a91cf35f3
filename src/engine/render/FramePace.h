// Watches how fast frames come, and gives up smooth edges where they cost the game its 60 frames a second. Internal to
// rendering.
#pragma once

#include "engine/base/Event.h"

class FramePace
{
public:
    /// Every scene begins with smooth edges.
    FramePace();
    void CountFrame();
    bool AffordsSmoothEdges() const { return m_affordsSmoothEdges; }

private:
    int m_lateFrames = 0; // less those that came in time
    bool m_affordsSmoothEdges = true;
    Connection m_sceneLoaded;
};
