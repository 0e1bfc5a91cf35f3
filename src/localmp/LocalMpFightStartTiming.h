// How long the start of a match between devices took.
#pragma once

// At rest: nothing is timed.
class LocalMpFightStartTiming
{
public:
    static void NoteRoundBegan() {}
};
