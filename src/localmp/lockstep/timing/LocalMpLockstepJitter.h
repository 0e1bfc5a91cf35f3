// Simulates a bad link for tests of lockstep matches: now and then, incoming packets are held back for a while.
#pragma once

#include "localmp/protocol/LocalMpLockstepFrame.h"

#include <random>
#include <string>
#include <vector>

class LocalMpLockstepJitter
{
public:
    static constexpr const char* SwitchFileName = "localmp-lockstep-jitter.on";

    /// Sets up the simulation. "both 30 120": on both devices, 30 of 100 packets begin a halt of at most 120
    /// milliseconds. "host" or "joiner" in place of "both" chooses one device; with "drop" at the end, packets that
    /// arrive during a halt are lost.
    void Arm(const std::vector<std::string>& words, int localPlayer);
    bool IsOn() const { return m_percent > 0; }

    /// Whether the packet is held back or lost.
    bool HoldsBack(const LocalMpLockstepFrame& packet, double now);
    /// Returns the packets that have been held back long enough, in their order.
    std::vector<LocalMpLockstepFrame> Release(double now);
    /// Returns how often this simulation of a bad connection has halted the link, and how many packets it has held back
    /// or lost, for the log; empty if the simulation is off.
    std::string Describe() const;

    int JitterStalls = 0, JitterPacketsHeld = 0, JitterPacketsDropped = 0;

private:
    int RandomBetween(int least, int most) { return std::uniform_int_distribution(least, most)(m_random); }

    std::minstd_rand m_random; // only for the delivery of packets; it never influences the fight
    int m_percent = 0, m_longestMs = 0;
    bool m_drops = false;
    double m_stallUntil = -1.0;
    std::vector<LocalMpLockstepFrame> m_stalled;
};
