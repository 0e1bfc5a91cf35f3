// Nobody in a match between two devices keeps the card of a special that never came: it would lock his others.
#pragma once

class Fields;

class LocalMpLockstepSpecials
{
public:
    static constexpr int LeftCardClearFrames = 25;

    // Steps in a row in which he has chosen a special, and plays nothing. Rewound with the fight.
    static inline int LeftCardFramesP1 = 0;
    static inline int LeftCardFramesP2 = 0;

    /// At the end of each step.
    static void ClearLeftSpecialCards();
    static void DescribeStatics(Fields& f);
};
