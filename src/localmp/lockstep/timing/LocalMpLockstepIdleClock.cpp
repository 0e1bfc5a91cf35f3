#include "localmp/lockstep/timing/LocalMpLockstepIdleClock.h"

#include "localmp/lockstep/LocalMpLockstepBuffer.h"

#include <algorithm>

int LocalMpLockstepIdleClock::Advance(const LocalMpLockstepBuffer* buffer)
{
    if (!buffer) return IdleFrames;
    if (m_buffer != buffer) {
        Reset();
        m_buffer = buffer;
    }
    const int known = std::min(buffer->ContiguousThrough(1), buffer->ContiguousThrough(2));
    while (ScannedThrough < known) {
        ++ScannedThrough;
        const auto isIdle = [&](int player) {
            return buffer->TryGet(player, ScannedThrough) == 0 && buffer->EventsAt(player, ScannedThrough).empty();
        };
        IdleFrames = isIdle(1) && isIdle(2) ? IdleFrames + 1 : 0;
    }
    return IdleFrames;
}
