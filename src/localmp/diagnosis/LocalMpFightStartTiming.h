// How long the start of a match between two devices took, for the match's log and the badge on the screen.
#pragma once

#include <string>

class LocalMpFightStartTiming
{
public:
    static void NoteRoundBegan();
    /// Describes how long the start of the latest match took.
    static const std::string& Summary();
};
