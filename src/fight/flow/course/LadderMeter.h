// Of a match for what hangs above the ring: the more people have hurt each other, the sooner the stronger one goes up.
#pragma once

class ControlsScript;
class Fields;

struct LadderMeter
{
    /// How full the meter is, from 0 to 1: then somebody may climb.
    static float Filled();
    /// Whether it is his turn, and nothing keeps him.
    static bool LetsClimb(const ControlsScript& fighter);
    /// For the next climb.
    static void Empty();
    static void StartMatch();

    // Rewound with the fight.
    static inline float s_damageBefore = 0.0f; // when it was last empty
    static inline int s_turnsLeft = 0;         // until nobody may turn the climb round any more
    static void DescribeStatics(Fields& f);
};
