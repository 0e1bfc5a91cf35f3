// How long the start of a match between devices took, for its run's log.
#pragma once

class LocalMpFightStartTiming
{
public:
    static void NoteRoundBegan();
};
