// Counts the steps in which neither player did anything. Both devices count the same.
#pragma once

class LocalMpLockstepBuffer;

class LocalMpLockstepIdleClock
{
public:
    void Reset() { *this = {}; }
    /// The steps in a row. Another buffer is another match.
    int Advance(const LocalMpLockstepBuffer* buffer);

    int IdleFrames = 0;
    int ScannedThrough = 0;

private:
    const LocalMpLockstepBuffer* m_buffer = nullptr;
};
