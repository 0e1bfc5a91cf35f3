// How long something takes, by the real clock.
#pragma once

#include <algorithm>
#include <chrono>

// Runs from its construction and isn't stopped by reading, so it can be read repeatedly. Changes
// of the system time don't affect it, and AddTo needs initialised totals.
class Stopwatch
{
public:
    double Milliseconds() const
    {
        return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - m_start).count();
    }
    void AddTo(double& total, double& longest) const
    {
        const double time = Milliseconds();
        total += time;
        longest = std::max(longest, time);
    }

private:
    std::chrono::steady_clock::time_point m_start = std::chrono::steady_clock::now();
};
