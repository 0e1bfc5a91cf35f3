// Makes a good link bad, so that a lockstep match can be tried on one: now and then nothing comes in for a while.
#pragma once

#include "localmp/protocol/LocalMpLockstepFrame.h"

#include <random>
#include <string>
#include <vector>

class LocalMpLockstepJitter
{
public:
    static constexpr const char* SwitchFileName = "localmp-lockstep-jitter.on";

    /// "both 30 120": on both devices, of 100 packets so many begin a halt, of so many milliseconds at most. "host" or
    /// "joiner" in place of both; with "drop" behind it, what comes during a halt is lost.
    void Arm(const std::vector<std::string>& words, int localPlayer);
    bool IsOn() const { return m_percent > 0; }

    /// The packet has to wait, or is lost.
    bool Takes(const LocalMpLockstepFrame& packet, double now);
    /// The frames that have waited long enough, in their order.
    std::vector<LocalMpLockstepFrame> Release(double now);
    /// Empty while it is off.
    std::string Describe() const;

    int JitterStalls = 0, JitterPacketsHeld = 0, JitterPacketsDropped = 0;

private:
    int Draw(int least, int most) { return std::uniform_int_distribution(least, most)(m_random); }

    std::minstd_rand m_random; // of deliveries only: the fight never sees it
    int m_percent = 0, m_longestMs = 0;
    bool m_drops = false;
    double m_stallUntil = -1.0;
    std::vector<LocalMpLockstepFrame> m_stalled;
};
