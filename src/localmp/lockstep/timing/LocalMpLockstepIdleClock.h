// Counts the steps in which neither player did anything. Both devices count the same.
#pragma once

class LocalMpLockstepBuffer;

class LocalMpLockstepIdleClock
{
public:
    void Reset() { *this = {}; }
    /// Returns the number of consecutive idle steps. Another buffer means a new match.
    int Advance(const LocalMpLockstepBuffer* buffer);

    int IdleFrames = 0;
    int ScannedThrough = 0;

private:
    const LocalMpLockstepBuffer* m_buffer = nullptr;
};
