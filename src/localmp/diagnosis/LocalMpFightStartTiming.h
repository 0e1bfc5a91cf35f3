// How long the start of a match between devices took, for its run's log and the badge over it.
#pragma once

#include <string>

class LocalMpFightStartTiming
{
public:
    static void NoteRoundBegan();
    /// Of the latest match.
    static const std::string& Summary();
};
