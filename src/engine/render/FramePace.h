// Watches how fast frames come, and gives up several samples a pixel where they cost the game its 60 frames a second.
// Internal to rendering.
#pragma once

#include "engine/base/Event.h"

class FramePace
{
public:
    /// Every scene begins with samples, but where the processor draws by itself: there they take half the time.
    FramePace();
    void CountFrame();
    bool AffordsSamples() const { return m_affordsSamples; }

private:
    int m_lateFrames = 0; // less those that came in time
    bool m_affordsSamples;
    Connection m_sceneLoaded;
};
