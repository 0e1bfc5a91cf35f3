#include "engine/input/Pointers.h"

#include "engine/input/Input.h"
#include "engine/input/Mouse.h"
#include "engine/input/Touchscreen.h"

#include <algorithm>

namespace Pointers {
namespace {

struct State
{
    std::vector<Pointer> pointers, before;
    Vec2 wheel{0.0f};
    std::function<std::optional<Pointers::StandIn>()> readStandIn;
    Connection afterUpdate, eventRead;
};
State& Get()
{
    // Never deleted, so that it can still be used while other static objects are destroyed at
    // exit.
    static State* state = new State;
    return *state;
}

void Add(int id, Vec2 position, bool isDown) { Get().pointers.push_back({id, position, Vec2(0.0f), isDown}); }

void AddMouse(const Mouse& mouse)
{
    for (MouseButton which : {MouseButton::Left, MouseButton::Right, MouseButton::Middle}) {
        const InputControl& button = mouse.Button(which);
        bool isHovering = which == MouseButton::Left;
        // The left button's pointer is always listed because it also stands for the hovering
        // cursor. The others appear while held and once more on release. The ids come out as -1,
        // -2 and -3.
        if (isHovering || button.IsPressed() || button.WasReleased())
            Add(Pointer::MouseId - static_cast<int>(which), mouse.Position(), button.IsPressed());
    }
}

void AddFingers(const Touchscreen& screen)
{
    // the mouse acts as this touchscreen's finger, and is in the list of pointers already
    if (screen.IsSimulated()) return;
    // An ended touch is still listed, but not as down, so that its release is seen at its last
    // position.
    for (const Touch& touch : screen.Touches()) Add(touch.finger, touch.position, touch.phase != TouchPhase::Ended);
}

const Pointer* FindIn(const std::vector<Pointer>& pointers, int id)
{
    auto found = std::find_if(pointers.begin(), pointers.end(), [&](auto& pointer) { return pointer.id == id; });
    return found == pointers.end() ? nullptr : &*found;
}

// Finds out what was pressed or released since the last frame. A pressed pointer is released exactly once, even if its
// device has gone.
void CompareWithLastFrame()
{
    State& state = Get();
    for (Pointer& pointer : state.pointers) {
        const Pointer* last = FindIn(state.before, pointer.id);
        bool wasDown = last && last->isDown;
        if (last) pointer.delta = pointer.position - last->position;
        pointer.wasPressed = pointer.isDown && !wasDown;
        pointer.wasReleased = wasDown && !pointer.isDown;
    }
    // A pointer that vanished while down is added once more as released. It isn't down in that
    // entry, so the next frame doesn't add it again.
    for (const Pointer& last : state.before)
        if (last.isDown && !FindIn(state.pointers, last.id))
            state.pointers.push_back({.id = last.id, .position = last.position, .wasReleased = true, .isLost = true});
}

void Read()
{
    State& state = Get();
    // The current list becomes the previous one, and swapping lets both keep their memory.
    state.before.swap(state.pointers);
    state.pointers.clear();

    Mouse* mouse = Input::Current<Mouse>();
    state.wheel = mouse ? mouse->Scroll() : Vec2(0.0f);
    std::optional<Pointers::StandIn> standIn = state.readStandIn ? state.readStandIn() : std::nullopt;
    if (standIn)
        Add(Pointer::MouseId, standIn->position, standIn->isDown);
    else if (mouse && mouse->IsEnabled())
        AddMouse(*mouse);
    // this runs in every frame, so it doesn't build a list of touchscreens first
    for (const auto& device : Input::Devices())
        if (auto* screen = dynamic_cast<Touchscreen*>(device.get())) AddFingers(*screen);
    CompareWithLastFrame();
}

/// The mouse's left button also plays a finger on a simulated touchscreen, for code that only reads touches.
void TouchWithMouse(const InputEvent& event)
{
    auto* mouse = dynamic_cast<Mouse*>(event.device);
    if (!mouse) return;
    Touchscreen* simulated = nullptr;
    for (Touchscreen* screen : Input::All<Touchscreen>())
        if (screen->IsSimulated()) simulated = screen;
    // The simulated touchscreen is created at the first mouse event that finds none.
    if (!simulated) simulated = &Input::Add<Touchscreen>(DeviceDescription{}, true);

    const InputControl& button = mouse->Button(MouseButton::Left);
    // Other events, such as movements, only drag finger 0 while the left button is held; the
    // button itself puts the finger down or lifts it.
    if (event.control != &button) {
        if (button.IsPressed()) simulated->Move(0, mouse->Position());
    } else if (button.IsPressed()) {
        simulated->TouchAt(0, mouse->Position());
    } else {
        simulated->Lift(0);
    }
}

}
}

// The next Read replaces the contents, so pointers to entries must not be kept beyond the frame.
const std::vector<Pointer>& Pointers::All() { return Get().pointers; }
Vec2 Pointers::Wheel() { return Get().wheel; }
void Pointers::SetMouseStandIn(std::function<std::optional<StandIn>()> standIn)
{
    Get().readStandIn = std::move(standIn);
}

void Pointers::Start()
{
    Get().afterUpdate = Input::AfterUpdate().Connect(Read);
    Get().eventRead = Input::EventRead().Connect(TouchWithMouse);
}
