/*
 * Turns running totals of packets and frames into rates per second, by comparing them with the
 * totals at the previous call.
 */
#include "localmp/diagnosis/LocalMpFightRates.h"

#include "engine/scene/Time.h"
#include "localmp/lockstep/LocalMpLockstepStream.h"

void LocalMpFightRates::Measure()
{
    const LocalMpLockstepStream::Counts& counts = LocalMpLockstepStream::Counted();
    const Counted now{Time::RealSinceStart(), counts.PacketsSent, counts.PacketsReceived, Time::FrameCount()};
    const auto seconds = static_cast<float>(now.at - m_last.at);
    // If a packet total has shrunk or hardly any time has passed, the old rates stay.
    if (seconds > 0.1f && now.sent >= m_last.sent && now.received >= m_last.received) {
        sent = static_cast<float>(now.sent - m_last.sent) / seconds;
        received = static_cast<float>(now.received - m_last.received) / seconds;
        frames = static_cast<float>(now.frames - m_last.frames) / seconds;
    }
    m_last = now;
}
