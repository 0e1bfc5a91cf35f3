#include "localmp/lockstep/timing/LocalMpLockstepRtt.h"

#include <algorithm>
#include <fmt/format.h>

void LocalMpLockstepRtt::NoteRtt(int ackFrame, double now)
{
    const Frozen& frozen = m_frozenAt[Index(ackFrame)];
    if (ackFrame < 1 || frozen.frame != ackFrame || now < frozen.at) return;
    RttLastMs = (now - frozen.at) * 1000.0;
    RttSumMs += RttLastMs;
    RttMaxMs = std::max(RttMaxMs, RttLastMs);
    ++RttSamples;
    ++RttBuckets[RttLastMs < 60.0 ? 0 : RttLastMs < 100.0 ? 1 : RttLastMs < 150.0 ? 2 : 3];
}

std::string LocalMpLockstepRtt::Describe() const
{
    const std::string mean = RttSamples > 0 ? fmt::format("{:.0f}", RttSumMs / RttSamples) : "-";
    return fmt::format("rttMs={}/max{:.0f} n={} rttHist=<60:{},60-100:{},100-150:{},150+:{}", mean, RttMaxMs,
                       RttSamples, RttBuckets[0], RttBuckets[1], RttBuckets[2], RttBuckets[3]);
}
