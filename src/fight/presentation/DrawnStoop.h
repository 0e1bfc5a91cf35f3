// How a fighter who is doubled up comes upright in a special of the drawn picture. The clip of a throw begins with an
// upright opponent, though the one before has left the opponent bent. Here, the trunk stays bent until the attacker has
// seized it, and then straightens under the attacker's hands, the head last.
#pragma once

#include "fight/presentation/Holds.h"

#include <optional>

class DrawnStoop
{
public:
    /// Finds the joints if the figure is another one than before.
    void BelongTo(SceneObject& figure);
    /// Bends the trunk as far as it still is, while the feet stay where they are. Call once a frame.
    void Bend(const PlayedClip& own, const PlayedClip& opponent, float seconds);

private:
    /// Something that grows with the clip, but gets smaller more slowly.
    struct Slow
    {
        float clip = 0.0f, more = 0.0f; // as the clip has it, and how much larger it is drawn
        float speed = 0.0f;
        /// Lets the time pass. `lag`: seconds by which this gets smaller later; nothing if it stays as large as it is.
        void Shrink(float to, std::optional<float> lag, float seconds);
        /// Lets this become as the clip has it, at once and then more and more slowly.
        void End(float to, float lag, float seconds);
    };

    BodyJoints m_body;
    Slow m_trunk, m_head; // radians by which chest and head lean forwards
    Slow m_depth;         // metres that the hips have sunk
};
