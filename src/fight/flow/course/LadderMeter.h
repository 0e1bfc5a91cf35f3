// The meter of a match for a prize above the ring: the more damage both sides have done, the sooner the stronger
// fighter may climb.
#pragma once

class ControlsScript;
class Fields;

struct LadderMeter
{
    /// How full the meter is, from 0 to 1. At 1 a fighter may climb.
    static float FilledPart();
    /// Whether it is the fighter's turn to climb, and nothing prevents it.
    static bool LetsClimb(const ControlsScript& fighter);
    /// Empties the meter for the next climb.
    static void Empty();
    static void StartMatch();

    // These values are rewound with the fight.
    static inline float s_damageBefore = 0.0f; // the damage at the time when the meter was last empty
    static inline int s_turnsLeft = 0;         // how many more times the climb can be reversed
    static void DescribeStatics(Fields& f);
};
