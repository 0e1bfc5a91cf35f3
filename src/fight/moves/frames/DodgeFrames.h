// Frames of a move in which hits miss the fighter.
#pragma once

class Fields;

struct DodgeFrames
{
    int activeFramesBegin = 0;
    int activeFramesEnds = 0; // the first frame in which hits count again

    void Describe(Fields& f);
};
