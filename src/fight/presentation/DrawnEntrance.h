// How a fighter enters the ring in the drawn picture: with a gesture of the wrestler's own. The gestures are clips in
// content/animations/entrances, and content/cameras/entrances has the camera's path for each. The fight computes with
// entrances that several wrestlers share.
#pragma once

#include "fight/presentation/ClipLayer.h"
#include "fight/presentation/LivingFace.h"

#include <optional>
#include <string>

class ControlsScript;
struct PlayedClip;

class DrawnEntrance
{
public:
    /// The wrestler's own gesture in "animations" or "cameras"; null if the wrestler has none.
    static std::shared_ptr<Clip> GestureOf(const ControlsScript& fighter, const std::string& folder);
    /// The same for the entrance. Null if the same wrestler has just entered on the other side, too.
    static std::shared_ptr<Clip> ClipOf(const ControlsScript& fighter, const std::string& folder);
    /// Draws the fighter in the gesture during the entrance. Call once a frame, after the guard is drawn.
    void Draw(const ControlsScript& fighter, const PlayedClip& played, float seconds);
    /// Whether the gesture still shows.
    bool IsShown() const { return m_share > 0.0f; }
    /// Whether the gesture has begun within the last tenth of a second.
    bool HasJustBegun() const { return IsShown() && m_place * m_clip->Length() < 0.1f; }
    /// The face that goes with the gesture; nothing after it.
    std::optional<eFace> Face() const;

private:
    ClipLayer m_layer;
    std::shared_ptr<Clip> m_clip;
    float m_place = 0.0f; // position in the clip, from 0 to 1
    float m_share = 0.0f; // how far the fighter is drawn in the gesture: 0 not at all, 1 completely
};
