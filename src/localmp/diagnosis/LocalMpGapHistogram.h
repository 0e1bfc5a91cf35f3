// Counts how often and how long the other device was silent in a fight: many short silences mean a bad link, a long one
// means a break. The log of local matches gets the counts every half a minute.
#pragma once

#include <array>
#include <string>

class LocalMpGapHistogram
{
public:
    static constexpr double ReportIntervalSeconds = 30.0;

    /// Called once a frame of the fight, with the seconds since the other device's latest packet.
    void Tick(float silence, double now);
    /// Logs the counts and clears them. Called when the fight is over, or stands still.
    void End();
    std::string Describe() const;

private:
    static constexpr std::array bounds{0.1f, 0.25f, 0.4f, 0.5f, 0.6f, 0.75f, 1.0f, 1.5f, 2.0f, 3.0f, 5.0f, 10.0f};

    /// How many silences were as long as each bound or shorter, but longer than the bound before it. The last number
    /// counts those above all bounds.
    std::array<int, bounds.size() + 1> m_counts{};
    float m_longest = 0.0f;
    float m_silence = 0.0f;
    double m_nextReportAt = 0.0; // when the counts are logged next; 0: the counting has just begun
};
