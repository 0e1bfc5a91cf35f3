// The trunks of two fighters who fly into or lie on each other in the drawn picture. Clips bring them as close as the
// slim figures for which they were made; here, one of the two gives way to the girth of both.
#pragma once

#include "fight/presentation/BodyVolume.h"

#include <array>
#include <optional>

class DrawnTrunks
{
public:
    /// Moves the bodies apart while they touch, so that they don't overlap. `attacker` is the index of the fighter who
    /// throws or holds the other one. Without one, they return to their own places. Call once a frame.
    void KeepApart(const std::array<BodyVolume, 2>& bodies, std::optional<size_t> attacker, float seconds);

private:
    struct Move
    {
        Vec3 way{0.0f}, speed{0.0f}; // metres that the trunk has moved, and the speed of this in metres a second
    };
    std::array<Move, 2> m_moves;
};
