// Watches the frame rate, and turns off multisampling if it costs the game its 60 frames a second. Internal to
// rendering.
#pragma once

#include "engine/base/Event.h"

class FramePace
{
public:
    /// Every scene starts with multisampling, except when the processor draws: there it would take half of the time.
    FramePace();
    void CountFrame();
    bool AffordsSamples() const { return m_affordsSamples; }

private:
    int m_lateFrames = 0; // late frames minus those that came in time
    bool m_affordsSamples;
    Connection m_sceneLoaded;
};
