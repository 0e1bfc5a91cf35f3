// Counts the steps in which neither player did anything. Both devices count the same.
#pragma once

class LocalMpLockstepBuffer;

class LocalMpLockstepIdleClock
{
public:
    void Reset() { *this = {}; }
    /// Returns for how many steps in a row neither player has pressed anything. The count starts again if the buffer is
    /// another one than before, since each match has its own.
    int Advance(const LocalMpLockstepBuffer* buffer);

    int IdleFrames = 0;
    int ScannedThrough = 0;

private:
    const LocalMpLockstepBuffer* m_buffer = nullptr;
};
