// Measures how long it takes until the other device of a lockstep match has received a step's presses and confirmed
// them.
#pragma once

#include <array>
#include <string>

class LocalMpLockstepRtt
{
public:
    /// Notes when this device's presses for the step became final and were sent.
    void NoteFrozen(int frame, double now) { m_frozenAt[Index(frame)] = {frame, now}; }
    /// Measures the time until the other device has confirmed the step. Steps that are too old aren't measured.
    void NoteRtt(int ackFrame, double now);
    std::string Describe() const;

    int RttSamples = 0;
    double RttSumMs = 0.0, RttMaxMs = 0.0, RttLastMs = 0.0;
    std::array<int, 4> RttBuckets{}; // the number of measurements below 60, 100 and 150 ms, and of longer ones

private:
    struct Frozen
    {
        int frame = 0;
        double at = 0.0;
    };
    static size_t Index(int frame) { return static_cast<size_t>(frame) % std::tuple_size_v<decltype(m_frozenAt)>; }

    std::array<Frozen, 64> m_frozenAt;
};
