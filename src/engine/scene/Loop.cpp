/*
 * Runs the phases of a frame in a fixed order: input, fixed steps, the frame's handlers, drawing,
 * then clearing up. Each phase either raises an event, to which other systems connect, or calls
 * Moments and Routines for the components. The clock is moved by LoopClock, which also says how
 * many fixed steps a frame needs. The flags for pause, focus and quitting live here, and
 * components hear only of changes to them.
 */
#include "engine/scene/Loop.h"

#include "engine/base/program/TimeScope.h"
#include "engine/scene/ForPicture.h"
#include "engine/scene/LoopClock.h"
#include "engine/scene/Moments.h"
#include "engine/scene/Routines.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Time.h"

namespace Loop {
namespace {

struct Phases
{
    Event<> readInput, beforeFixedStep, afterFixedStep, handOver, animate, beforeDraw, draw, afterDraw;
    Event<> beforeFirstScene, afterFirstScene;
    bool isPaused = false, hasFocus = true, isQuitting = false;
};
Phases& Get()
{
    static Phases* phases = new Phases;
    return *phases;
}

}
}

Event<>& Loop::ReadInput() { return Get().readInput; }
Event<>& Loop::BeforeFixedStep() { return Get().beforeFixedStep; }
Event<>& Loop::AfterFixedStep() { return Get().afterFixedStep; }
Event<>& Loop::HandOver() { return Get().handOver; }
Event<>& Loop::Animate() { return Get().animate; }
Event<>& Loop::BeforeDraw() { return Get().beforeDraw; }
Event<>& Loop::Draw() { return Get().draw; }
Event<>& Loop::AfterDraw() { return Get().afterDraw; }
Event<>& Loop::BeforeFirstScene() { return Get().beforeFirstScene; }
Event<>& Loop::AfterFirstScene() { return Get().afterFirstScene; }

static void Draw()
{
    TimeScope scope("Draw");
    Loop::BeforeDraw().Raise();
    ForPicture::Change();
    Loop::Draw().Raise();
    // Comes before AfterDraw, so that its listeners run after the changes for the picture were put
    // back.
    ForPicture::PutBack();
    Loop::AfterDraw().Raise();
}

static void Step()
{
    TimeScope measured("Fixed step");
    LoopClock::BeginFixedStep();
    Time::StepScope scope;
    // Components activated since the last step get their OnStarted before their first OnFixedStep.
    Moments::StartNewcomers();
    Loop::BeforeFixedStep().Raise();
    Moments::FixedStep();
    Routines::AfterFixedStep();
    Loop::AfterFixedStep().Raise();
}

void Loop::Frame(float realSeconds)
{
    TimeScope scope("Frame");
    int steps = LoopClock::BeginFrame(realSeconds);
    ReadInput().Raise();
    // With three steps due, a second step that sets the scale to 0 leaves the third one out.
    Moments::StartNewcomers();
    // a step may stop the time, and with it the remaining steps
    for (int i = 0; i < steps && Time::Scale() > 0.0f; ++i) Step();
    LoopClock::EndFixedSteps();
    HandOver().Raise();

    // The fixed steps and HandOver may have activated components, which must be started before
    // their first OnFrame.
    Moments::StartNewcomers();
    Moments::Frame();
    Routines::AfterFrame();
    Animate().Raise();
    Moments::LateFrame();

    Moments::DestroyDoomed(); // destroyed objects must not be drawn beside their replacements
    ::Draw();
    Routines::AtEndOfFrame();
    // Comes last, because it frees memory to which the phases before may still point.
    Moments::EndOfFrame();
}

void Loop::FixedStep()
{
    LoopClock::AddStep();
    Step();
}

void Loop::SetPaused(bool isPaused)
{
    // The new value is stored before the handlers run, so IsPaused already returns it inside
    // OnPause. Setting the same value again calls nobody.
    if (std::exchange(Get().isPaused, isPaused) != isPaused) Moments::Pause(isPaused);
}
bool Loop::IsPaused() { return Get().isPaused; }
void Loop::SetFocus(bool hasFocus)
{
    if (std::exchange(Get().hasFocus, hasFocus) != hasFocus) Moments::Focus(hasFocus);
}
bool Loop::HasFocus() { return Get().hasFocus; }

void Loop::Quit()
{
    // The flag is set first, so neither a Quit from within OnQuit nor the one in Shutdown calls
    // the handlers twice.
    if (!std::exchange(Get().isQuitting, true)) Moments::Quit();
}
bool Loop::IsQuitting() { return Get().isQuitting; }

void Loop::Shutdown()
{
    // OnQuit has to come while the components still exist; unloading the scenes would be too early
    // for it.
    Quit();
    Scenes::UnloadAll();
    Moments::EndOfFrame();
}

// Holds are counted, so they may overlap: memory is kept until the last one is gone.
Loop::MemoryHold::MemoryHold() { Moments::HoldMemory(1); }
Loop::MemoryHold::~MemoryHold() { Moments::HoldMemory(-1); }
