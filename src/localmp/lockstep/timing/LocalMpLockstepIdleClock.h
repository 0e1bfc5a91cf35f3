// Counts the steps in which neither player did anything. Both devices count the same.
#pragma once

class LocalMpLockstepBuffer;

class LocalMpLockstepIdleClock
{
public:
    void Reset() { *this = {}; }
    /// Returns the number of consecutive idle steps. If the buffer is another one than before, a new match has begun.
    int Advance(const LocalMpLockstepBuffer* buffer);

    int IdleFrames = 0;
    int ScannedThrough = 0;

private:
    const LocalMpLockstepBuffer* m_buffer = nullptr;
};
