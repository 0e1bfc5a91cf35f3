// The clocks of the running frame. All in seconds.
#pragma once

#include <functional>

namespace Time {

/// Scaled length of this frame in seconds; within a fixed step, the step's length.
float Delta();
float UnscaledDelta();
/// Scaled time since the start; within a fixed step, the step's own time.
double Now();
double UnscaledNow();
/// Scaled time since a scene was last loaded in place of others.
double SinceSceneLoad();
/// Seconds since the program's start, read from the clock at each call, not once per frame. The clock goes on while the
/// machine sleeps.
double RealSinceStart();
/// Seconds since the machine was started, regardless of its clock.
double RealSinceBoot();
int FrameCount();

/// How fast the game's time runs: 1 is normal. 0 stops fixed steps and scaled waits, but not frames.
float Scale();
void SetScale(float scale);

float FixedDelta();
void SetFixedDelta(float seconds);
bool IsInFixedStep();
/// From now on every frame counts as that long, for recordings that draw each frame. 0: frames count as long as they
/// took.
void SetCaptureDelta(float seconds);
float CaptureDelta();
/// How far the drawn moment lies between the last two fixed steps, 0 to 1.
float StepFraction();

/// For code that runs fixed steps within a frame, such as a fight that is fast-forwarded: while it lives, time reads as
/// in a fixed step.
class StepScope
{
public:
    StepScope();
    ~StepScope();
    StepScope(const StepScope&) = delete;
    StepScope& operator=(const StepScope&) = delete;
};

/// The clock behind RealSinceStart, in seconds. Tests and fast-running fights bring their own.
void SetClock(std::function<double()> clock);

}
