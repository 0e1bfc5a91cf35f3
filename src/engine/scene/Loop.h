// The life of a frame. Systems that take part in it connect to its phases; ARCHITECTURE.md shows the order.
#pragma once

#include "engine/base/Event.h"

namespace Loop {

/// One frame, that many real seconds after the last.
void Frame(float realSeconds);
/// One fixed step, in addition to those that the frames run as time asks for them: the game's time goes on by a step.
void FixedStep();

/// The devices are read, before anything else of the frame.
Event<>& ReadInput();
Event<>& BeforeFixedStep();
Event<>& AfterFixedStep();
/// Results of background work are handed to the game here.
Event<>& HandOver();
/// Between the frame and the late frame: animators pose their figures.
Event<>& Animate();
Event<>& BeforeDraw();
Event<>& Draw();
Event<>& AfterDraw();

/// Runs before the first scene is loaded, and after it was.
Event<>& BeforeFirstScene();
Event<>& AfterFirstScene();

void SetPaused(bool isPaused);
bool IsPaused();
void SetFocus(bool hasFocus);
bool HasFocus();
/// The program ends after this frame; every component gets its OnQuit first.
void Quit();
bool IsQuitting();
/// Ends everything in order: scenes, then what survives them. For main() and tests.
void Shutdown();

/// While a hold lives, the memory of destroyed objects is kept: a fight may still rewind to when they lived.
class MemoryHold
{
public:
    MemoryHold();
    ~MemoryHold();
    MemoryHold(const MemoryHold&) = delete;
    MemoryHold& operator=(const MemoryHold&) = delete;
};

}
