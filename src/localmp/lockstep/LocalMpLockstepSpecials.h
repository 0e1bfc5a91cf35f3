// Takes back the card of a special that never started, since it would lock the fighter's other specials. For matches
// between two devices.
#pragma once

class Fields;

class LocalMpLockstepSpecials
{
public:
    static constexpr int LeftCardClearFrames = 25;

    // Consecutive steps in which the player has chosen a special but no special runs. Rewound with the fight.
    static inline int LeftCardFramesP1 = 0;
    static inline int LeftCardFramesP2 = 0;

    /// Takes back the cards of specials that never started. Called at the end of each step.
    static void ClearLeftSpecialCards();
    static void DescribeStatics(Fields& f);
};
