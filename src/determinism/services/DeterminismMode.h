// The determinism layer of the running fight. There is one in a process.
#pragma once

#include <string_view>

class DeterminismMode
{
public:
    static inline int FixedFrame = -1;   // fixed steps of this run so far
    static inline int RoundBeganAt = -1; // its fixed frame; -1 before the first round

    /// Past steps are run again: nothing is shown, heard or logged then.
    static bool IsResimulating();
    static void NoteFromLockstep(std::string_view key, std::string_view value);
};
