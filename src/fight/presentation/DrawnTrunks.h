// The trunks of two fighters who fly into or lie on each other in the drawn picture. Clips bring them as close as the
// slim figures for which they were made; here, one of the two gives way to the girth of both.
#pragma once

#include "fight/presentation/BodyVolume.h"

#include <array>

class DrawnTrunks
{
public:
    /// Moves the bodies apart if `areInTouch`, so that they don't overlap. Otherwise, lets them return to their own
    /// places. Call once a frame.
    void KeepApart(const std::array<BodyVolume, 2>& bodies, bool areInTouch, float seconds);

private:
    struct Move
    {
        Vec3 way{0.0f}, speed{0.0f}; // metres that the trunk has moved, and the speed of this in metres a second
    };
    std::array<Move, 2> m_moves;
};
