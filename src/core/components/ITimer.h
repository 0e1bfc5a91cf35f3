// A component that hears from the Timer on its object how many seconds have passed, those without the game included.
#pragma once

class ITimer
{
public:
    virtual ~ITimer() = default;
    virtual void TimelyUpdate(double seconds) = 0;
};
