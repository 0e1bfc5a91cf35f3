// A component of an object that also has a Timer. The Timer tells it how many seconds have passed, including those
// while the game wasn't running.
#pragma once

class ITimer
{
public:
    virtual ~ITimer() = default;
    virtual void TimelyUpdate(double seconds) = 0;
};
