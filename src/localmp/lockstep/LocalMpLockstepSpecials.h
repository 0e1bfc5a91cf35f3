// Special moves in a lockstep match, whose cards both devices must see at the same step.
#pragma once

class Fields;

// At rest: nothing to count.
class LocalMpLockstepSpecials
{
public:
    static inline int LeftCardFramesP1 = 0;
    static inline int LeftCardFramesP2 = 0;

    static void ClearLeftSpecialCards() {}
    static void DescribeStatics(Fields& f);
};
