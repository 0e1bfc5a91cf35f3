// How a fighter takes a blow in the drawn picture. The fight plays the clip of the reaction as fast as the fighter must
// be able to act again, often within a fifth of a second. Here, the body takes its own time: as long as the fighter
// does nothing else, the reaction goes on, and heavy bodies need longer than light ones.
#pragma once

#include "fight/presentation/ClipLayer.h"

class ControlsScript;

class DrawnReaction
{
public:
    /// Begins the reaction that the fight has chosen. For `pause` seconds, the body stays as the blow has found it;
    /// then it gives way. `heft`: 0 for the lightest wrestlers, 1 for the heaviest.
    void Begin(const ControlsScript& struck, float pause, float heft);
    /// Draws the fighter in the reaction. Call once a frame, after the guard is drawn.
    void Draw(const ControlsScript& fighter, float seconds);
    /// Whether the blow still shows.
    bool IsShown() const { return m_share > 0.0f; }

private:
    /// Seconds since the beginning of the clip.
    float At() const;

    ClipLayer m_layer;
    std::shared_ptr<Clip> m_clip;
    bool m_isMirrored = false;
    float m_passed = 0.0f; // seconds since the body has begun to give way; negative during the pause
    float m_pace = 1.0f;   // how fast the body gets back its balance; 1 is the clip's own speed
    float m_share = 0.0f;  // how far the fighter is drawn in the reaction: 0 not at all, 1 completely
};
