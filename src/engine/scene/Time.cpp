#include "engine/scene/Time.h"

#include "engine/scene/LoopClock.h"

#include <algorithm>
#include <chrono>

namespace {

// After a stall the game continues where it was instead of catching up.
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

double SystemSeconds()
{
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

Clock& Get()
{
    static Clock* clock = [] {
        auto* made = new Clock;
        made->real = SystemSeconds;
        made->start = SystemSeconds();
        return made;
    }();
    return *clock;
}

}

float Time::Delta() { return IsInFixedStep() ? Get().fixedDelta : Get().delta; }
float Time::UnscaledDelta() { return IsInFixedStep() ? Get().fixedDelta : Get().unscaledDelta; }
double Time::Now() { return IsInFixedStep() ? Get().fixedNow : Get().now; }
double Time::UnscaledNow() { return Get().unscaledNow; }
double Time::SinceSceneLoad() { return Now() - Get().sceneStart; }
double Time::RealSinceStart() { return Get().real() - Get().start; }
int Time::FrameCount() { return Get().frameCount; }
float Time::Scale() { return Get().scale; }
void Time::SetScale(float scale) { Get().scale = std::max(scale, 0.0f); }
float Time::FixedDelta() { return Get().fixedDelta; }
void Time::SetFixedDelta(float seconds) { Get().fixedDelta = std::max(seconds, 0.0001f); }
void Time::SetCaptureDelta(float seconds) { Get().captureDelta = std::max(seconds, 0.0f); }
bool Time::IsInFixedStep() { return Get().fixedDepth > 0; }
float Time::StepFraction() { return Get().fraction; }

Time::StepScope::StepScope() { ++Get().fixedDepth; }
Time::StepScope::~StepScope() { --Get().fixedDepth; }

void Time::SetClock(std::function<double()> clock)
{
    Get().real = std::move(clock);
    Get().start = Get().real();
}

int LoopClock::BeginFrame(float realSeconds)
{
    Clock& clock = Get();
    ++clock.frameCount;
    const float seconds = clock.captureDelta > 0.0f ? clock.captureDelta : realSeconds;
    clock.unscaledDelta = std::clamp(seconds, 0.0f, longestFrameSeconds);
    clock.delta = clock.unscaledDelta * clock.scale;
    clock.unscaledNow += clock.unscaledDelta;
    clock.now += clock.delta;
    // The tolerance keeps a frame as long as a step from running none now and two later.
    double tolerance = clock.fixedDelta * 1e-4;
    return clock.scale > 0.0f ? static_cast<int>((clock.now - clock.fixedNow + tolerance) / clock.fixedDelta) : 0;
}

void LoopClock::BeginFixedStep() { Get().fixedNow += Get().fixedDelta; }
void LoopClock::AddStep() { Get().now += Get().fixedDelta; }
void LoopClock::EnterScene() { Get().sceneStart = Time::Now(); }

void LoopClock::EndFixedSteps()
{
    Clock& clock = Get();
    clock.fixedNow = std::max(clock.fixedNow, clock.now - clock.fixedDelta); // the step's length may have changed
    clock.fraction = std::clamp(static_cast<float>((clock.now - clock.fixedNow) / clock.fixedDelta), 0.0f, 1.0f);
}
