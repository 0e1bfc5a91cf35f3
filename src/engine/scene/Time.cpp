#include "engine/scene/Time.h"

#include "engine/scene/LoopClock.h"

#include <algorithm>
#include <ctime>

namespace {

// After a longer stall the game continues where it was instead of catching up.
constexpr float longestFrameSeconds = 0.25f;

struct Clock
{
    float delta = 0.0f;
    float unscaledDelta = 0.0f;
    double now = 0.0;
    double unscaledNow = 0.0;
    double fixedNow = 0.0; // when the last fixed step ended
    double sceneStart = 0.0;
    float scale = 1.0f;
    float fixedDelta = 0.02f;
    float captureDelta = 0.0f;
    float fraction = 0.0f;
    int frameCount = 0;
    int fixedDepth = 0;
    std::function<double()> real;
    double start = 0.0;
};

Clock& TheClock()
{
    static Clock* clock = [] {
        auto* made = new Clock;
        made->real = Time::RealSinceBoot;
        made->start = Time::RealSinceBoot();
        return made;
    }();
    return *clock;
}

}

float Time::Delta() { return IsInFixedStep() ? TheClock().fixedDelta : TheClock().delta; }
float Time::UnscaledDelta() { return IsInFixedStep() ? TheClock().fixedDelta : TheClock().unscaledDelta; }
double Time::Now() { return IsInFixedStep() ? TheClock().fixedNow : TheClock().now; }
double Time::UnscaledNow() { return TheClock().unscaledNow; }
double Time::SinceSceneLoad() { return Now() - TheClock().sceneStart; }
double Time::RealSinceStart() { return TheClock().real() - TheClock().start; }
double Time::RealSinceBoot()
{
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now); // unlike a steady clock, this one goes on while the machine sleeps
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) / 1e9;
}
int Time::FrameCount() { return TheClock().frameCount; }
float Time::Scale() { return TheClock().scale; }
void Time::SetScale(float scale) { TheClock().scale = std::max(scale, 0.0f); }
float Time::FixedDelta() { return TheClock().fixedDelta; }
void Time::SetFixedDelta(float seconds) { TheClock().fixedDelta = std::max(seconds, 0.0001f); }
void Time::SetCaptureDelta(float seconds) { TheClock().captureDelta = std::max(seconds, 0.0f); }
float Time::CaptureDelta() { return TheClock().captureDelta; }
bool Time::IsInFixedStep() { return TheClock().fixedDepth > 0; }
float Time::StepFraction() { return TheClock().fraction; }

Time::StepScope::StepScope() { ++TheClock().fixedDepth; }
Time::StepScope::~StepScope() { --TheClock().fixedDepth; }

void Time::SetClock(std::function<double()> clock)
{
    TheClock().real = std::move(clock);
    TheClock().start = TheClock().real();
}

int LoopClock::BeginFrame(float realSeconds)
{
    Clock& clock = TheClock();
    ++clock.frameCount;
    const float seconds = clock.captureDelta > 0.0f ? clock.captureDelta : realSeconds;
    clock.unscaledDelta = std::clamp(seconds, 0.0f, longestFrameSeconds);
    clock.delta = clock.unscaledDelta * clock.scale;
    clock.unscaledNow += clock.unscaledDelta;
    clock.now += clock.delta;
    // Without this tolerance, frames that are as long as a step would sometimes run no step, and then two.
    double tolerance = clock.fixedDelta * 1e-4;
    return clock.scale > 0.0f ? static_cast<int>((clock.now - clock.fixedNow + tolerance) / clock.fixedDelta) : 0;
}

void LoopClock::BeginFixedStep() { TheClock().fixedNow += TheClock().fixedDelta; }
void LoopClock::AddStep() { TheClock().now += TheClock().fixedDelta; }
void LoopClock::EnterScene() { TheClock().sceneStart = Time::Now(); }

void LoopClock::EndFixedSteps()
{
    Clock& clock = TheClock();
    // the clock of the fixed steps is never more than one step behind, even if the steps' length has changed
    clock.fixedNow = std::max(clock.fixedNow, clock.now - clock.fixedDelta);
    clock.fraction = std::clamp(static_cast<float>((clock.now - clock.fixedNow) / clock.fixedDelta), 0.0f, 1.0f);
}
