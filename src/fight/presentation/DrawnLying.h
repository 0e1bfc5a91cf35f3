// How a fallen fighter lies in the drawn picture. In the fight's clips, all fighters lie on their back in the same way.
// Here, they curl up, roll over or hold what hurts, depending on what has felled them, and writhe until they get up.
// The clips are in content/animations/lies.
#pragma once

#include "fight/presentation/ClipLayer.h"
#include "fight/presentation/DrawnRise.h"

#include <array>
#include <string_view>

class ControlsScript;
struct PlayedClip;

class DrawnLying
{
public:
    /// A way to lie.
    struct Way
    {
        std::string_view clip;
        bool isOnBack = true;       // whether the opponent can strike, lift or pin the fighter at once
        std::string_view side = {}; // what lies on the mat when the fighter gets up (DrawnRise::Start)
        // the spots on the own body that the left and the right hand hold; those of the clip, which may be mirrored
        std::array<std::string_view, 2> held = {};
    };
    /// Draws the fighter on the mat from the landing, or the end of a hold, until the fighter stands or the opponent
    /// comes for the next blow or hold. `hasLanded` is true in one frame after each fall; `tiredness` goes from 0 to 1.
    /// Call once a frame, after the clip has posed the figure.
    void Draw(const ControlsScript& fighter, const PlayedClip& own, const PlayedClip& opponent, bool hasLanded,
              float tiredness, float seconds);
    /// Brings the hands to what they hold on the fighter's own body. Call once a frame, after everything else has bent
    /// the figure.
    void Hold(const PlayedClip& own) const;
    /// Whether the fighter gets up, and isn't on guard yet.
    bool IsRising() const { return m_rise.IsShown(); }
    /// How far the fighter has come (PlayedClip::risen).
    float Risen() const { return m_rise.Risen(); }
    /// Whether the fighter gets up in a clip of the picture's own, so that no change of the fight's clip is seen.
    bool HidesFight() const { return m_rise.IsShownAlone(); }

private:
    void Follow(const ControlsScript& fighter, const PlayedClip& own, const PlayedClip& opponent, bool hasLanded,
                float seconds);
    /// Follows how the fighter lies; call once a frame. Returns whether the fighter lies still on the back after a hold
    /// or pin, for some more time.
    bool FollowRest(const PlayedClip& own, float seconds);
    /// Seconds for which the fight lets the fighter lie before it lets the fighter get up; negative if nobody knows.
    float UntilRise(const ControlsScript& fighter, const PlayedClip& own) const;
    void Choose(const ControlsScript& fighter, const PlayedClip& own, const PlayedClip& opponent, bool isSoonTouched);

    ClipLayer m_layer;
    const Clip* m_fall = nullptr; // the clip in which the fighter has fallen; null for a fighter who stands
    const Way *m_way = nullptr, *m_last = nullptr; // how the fighter lies, and has lain last
    std::shared_ptr<Clip> m_clip;                  // how the fighter lies
    std::string_view m_hurts = "Back";             // what has hurt the fighter (DrawnRise::Start)
    DrawnRise m_rise;
    bool m_isOnFace = false; // whether the fighter has fallen on the face, and gets up from there in the fight, too
    size_t m_falls = 0;      // how often the fighter has fallen
    Vec3 m_chest{0.0f};      // place of the chest in the last frame
    float m_still = 0.0f;    // seconds for which the fighter has lain still on the back
    float m_since = 0.0f;    // how much of m_clip the fighter has been drawn in, in seconds
    float m_pace = 1.0f;     // how fast that clip is played
    float m_share = 0.0f;    // how far the fighter is drawn in this way: 0 not at all, 1 completely
    bool m_isFree = false;   // whether the opponent neither touches the fighter nor is about to
};
