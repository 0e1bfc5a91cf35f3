// The time of a fight, in seconds.
#pragma once

class IGameClock
{
public:
    virtual ~IGameClock() = default;

    virtual float DeltaTime() const = 0; // At rest: a part of the fight that needs the length of the last frame
    virtual float FixedDeltaTime() const = 0;
    virtual float Time() const = 0;
    virtual float RealtimeSinceStartup() const = 0;
    virtual float UnscaledTime() const = 0;
    virtual float TimeSinceLevelLoad() const = 0;
    /// Returns the number of the run's current step; -1 in an ordinary fight, which doesn't count steps.
    virtual int FixedFrame() const = 0;
};
