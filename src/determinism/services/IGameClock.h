// The time of a fight, in seconds.
#pragma once

class IGameClock
{
public:
    virtual ~IGameClock() = default;

    virtual float DeltaTime() const = 0; // At rest: nothing calls this function yet
    virtual float FixedDeltaTime() const = 0;
    virtual float Time() const = 0;
    virtual float RealtimeSinceStartup() const = 0;
    virtual float UnscaledTime() const = 0;
    virtual float TimeSinceLevelLoad() const = 0;
    /// Fixed steps of the run so far; -1 if they aren't counted.
    virtual int FixedFrame() const = 0;
};
