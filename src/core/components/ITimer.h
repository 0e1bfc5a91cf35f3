// A component that the Timer on its object tells how many seconds have passed, including those between runs of the
// game.
#pragma once

class ITimer
{
public:
    virtual ~ITimer() = default;
    virtual void TimelyUpdate(double seconds) = 0;
};
