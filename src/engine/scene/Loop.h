// The life of a frame. Systems that take part in it connect to its phases; ARCHITECTURE.md shows the order.
#pragma once

#include "engine/base/Event.h"

namespace Loop {

/// Runs one frame, `realSeconds` after the last.
void Frame(float realSeconds);
/// Runs one fixed step in addition to those of the frames; the game's time advances by one step.
void FixedStep();

/// Raised first in each frame, to read the input devices.
Event<>& ReadInput();
Event<>& BeforeFixedStep();
Event<>& AfterFixedStep();
/// Raised after the fixed steps, to hand the results of background work to the game.
Event<>& HandOver();
/// Raised between OnFrame and OnLateFrame of the components, so that animators pose their figures.
Event<>& Animate();
Event<>& BeforeDraw();
Event<>& Draw();
Event<>& AfterDraw();

/// The first event is raised before the first scene is loaded, the second one after that.
Event<>& BeforeFirstScene();
Event<>& AfterFirstScene();

void SetPaused(bool isPaused);
bool IsPaused();
void SetFocus(bool hasFocus);
bool HasFocus();
/// The program ends after this frame; every component gets its OnQuit first.
void Quit();
bool IsQuitting();
/// Ends everything in order: scenes first, then objects that survive scene loads. For main() and tests.
void Shutdown();

/// While an object of this class exists, the memory of destroyed objects is kept, so that a fight can rewind to when
/// they lived.
class MemoryHold
{
public:
    MemoryHold();
    ~MemoryHold();
    MemoryHold(const MemoryHold&) = delete;
    MemoryHold& operator=(const MemoryHold&) = delete;
};

}
