// How a fighter takes a blow in the drawn picture. The fight plays the clip of the reaction as fast as the fighter must
// be able to act again, often within a fifth of a second. Here, the body takes its own time: as long as the fighter
// does nothing else, it staggers, and gets back the balance first and the guard later. Each class does so in its own
// manner, which the kind of blow changes. The clips are in content/animations/reactions.
#pragma once

#include "fight/presentation/ClipLayer.h"
#include "fight/presentation/LivingFace.h"

#include <map>
#include <optional>
#include <string>

class ControlsScript;
struct PlayedClip;

class DrawnReaction
{
public:
    /// Begins the reaction to the striker's blow. For `pause` seconds, the body stays as the blow has found it; then it
    /// gives way.
    void Begin(const PlayedClip& struck, const PlayedClip& striker, bool isHard, float pause);
    /// Begins to give way behind the raised arms, which have blocked a blow.
    void BeginToBlock(const PlayedClip& struck);
    /// Draws the fighter in the reaction. Call once a frame, after the guard is drawn.
    void Draw(const ControlsScript& fighter, float seconds);
    /// Whether the blow still shows.
    bool IsShown() const { return m_share > 0.0f; }
    /// The face that goes with the reaction; nothing if the blow no longer shows.
    std::optional<eFace> Face() const;

private:
    void BelongTo(const ControlsScript& fighter);
    void Begin(const std::string& clip, const PlayedClip& struck, float pause);
    /// Seconds since the beginning of the clip.
    float At() const;

    std::map<std::string, std::shared_ptr<Clip>, std::less<>> m_clips; // by the names of their files
    ClipLayer m_layer;
    std::shared_ptr<Clip> m_clip;
    bool m_isMirrored = false, m_isBlock = false;
    // the clip's time to which the blow presses the body during the pause, and at which the body has given way
    static constexpr float pressed = 0.045f, given = 0.25f;
    float m_begun = pressed; // the clip's time at which the reaction begins
    float m_passed = 0.0f;   // seconds since the body has begun to give way; negative during the pause
    float m_turned = 0.0f;   // seconds since the body has begun to go over from an earlier reaction to this one
    float m_pace = 1.0f;     // how fast the body gets back its balance; 1 is the clip's own speed
    float m_share = 0.0f;    // how far the fighter is drawn in the reaction: 0 not at all, 1 completely
    float m_before = 0.0f;   // `m_share` of the reaction to an earlier blow, from which this one goes on
};
