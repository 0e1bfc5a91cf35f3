// How a fallen fighter gets up in the drawn picture. The fight gives everybody the same second for it. Here, light and
// fresh fighters spring up sooner. Heavy and tired ones begin earlier, stop on an elbow and on a knee, and have the
// guard up later. The clips are in content/animations/rises and recoveries.
#pragma once

#include "fight/presentation/ClipLayer.h"

#include <string>
#include <string_view>

class ControlsScript;
struct PlayedClip;

class DrawnRise
{
public:
    /// How the fighter lies.
    struct Start
    {
        std::string_view side = {};      // what lies on the mat: "Side" or "Front"; empty for the back
        std::string_view hurts = "Back"; // what has hurt the fighter: "Back", "Head" or "Leg"
        bool isDrawn = false;            // whether the picture shows another pose than the fight's
    };
    /// Lets the fighter begin to get up as soon as the fight does, or before it. `untilRise` is how many seconds the
    /// fight will let the fighter lie; negative if nobody knows. `tiredness` goes from 0 to 1. Call once a frame.
    void Follow(const ControlsScript& fighter, const PlayedClip& own, const Start& start, float untilRise,
                float tiredness, float seconds);
    /// Draws the fighter on the way up.
    void Lay(ClipLayer& layer, bool isMirrored) const;
    /// Whether the fighter is on the way up, or doesn't stand in the guard yet.
    bool IsShown() const { return m_share > 0.0f; }
    /// Whether nothing of the fight's own pose is seen.
    bool IsShownAlone() const { return m_share >= 1.0f; }
    /// How far the fighter has come on the way up: 0 still lies, 1 stands.
    float Risen() const { return IsShown() ? m_place : 0.0f; }
    /// Shows the fight's own pose at once.
    void End() { m_share = 0.0f; }

private:
    void Begin(const ControlsScript& fighter, const Start& start);

    std::shared_ptr<Clip> m_clip;
    std::string m_last;      // the file of that clip
    size_t m_count = 0;      // how often the fighter has got up
    bool m_isRising = false; // whether the fight lets the fighter get up now
    bool m_hasRisen = false; // whether it has already done so
    float m_effort = 0.0f;   // how hard it is to get up: from 0 for a light, fresh fighter to 1
    bool m_stops = false;    // whether the fighter stops on the way, though the clip doesn't
    float m_place = 0.0f;    // position in the clip, from 0 to 1
    float m_pace = 0.0f;     // by how much this grows in a second
    float m_share = 0.0f;    // how far the fighter is drawn in the clip: 0 not at all, 1 completely
};
