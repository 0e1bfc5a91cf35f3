// How a fighter strikes in the drawn picture. The fight plays the same blows for everybody; each class of wrestlers has
// clips of its own for them, and so have single wrestlers: those in content/animations/strikes. They take as long,
// carry the figure as far, and land in the same frame.
#pragma once

#include "fight/presentation/ClipLayer.h"
#include "fight/presentation/Holds.h"

#include <memory>
#include <vector>

class ControlsScript;

class DrawnStrike
{
public:
    /// What the fighter is drawn in while the fight plays this clip.
    PlayedClip Shown(const ControlsScript& fighter, const PlayedClip& played);
    /// Draws the fighter in this clip, if it is a blow of the fighter's own. Call once a frame, after the guard is
    /// drawn.
    void Draw(const PlayedClip& shown);
    /// Holds a blow back that comes too late, since the opponent's blow lands first and ends it. Otherwise, two limbs
    /// would strike in the same moment, and only one fighter would feel it. Call once a frame, before `Draw`.
    void KeepBack(const PlayedClip& own, const PlayedClip& opponent, float seconds);
    /// Seconds by which the blow is drawn later than the fight has it.
    float Late() const { return m_late; }
    /// Whether this clip is a blow of the fighter's own.
    bool Has(const Clip& clip) const;

private:
    struct Blow
    {
        std::shared_ptr<Clip> fight, own; // what the fight plays, and what is drawn instead
    };

    ClipLayer m_layer;
    std::vector<Blow> m_blows;
    const Clip* m_clip = nullptr; // in which the fighter was drawn in the last frame
    // the pose in which the last blow was drawn, and the one between its end and the present clip, as last drawn
    std::vector<Pose> m_struck, m_before;
    float m_faded = 0.0f; // how far that one had come to the present clip, from 0 to 1
    float m_late = 0.0f;
};
