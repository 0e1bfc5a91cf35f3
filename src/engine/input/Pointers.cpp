#include "engine/input/Pointers.h"

#include "engine/input/Input.h"
#include "engine/input/Mouse.h"
#include "engine/input/Touchscreen.h"

namespace {

struct State
{
    std::vector<Pointer> pointers;
    Vec2 wheel{0.0f};
    std::function<std::optional<Pointers::StandIn>()> readStandIn;
    std::optional<Pointer> standIn; // as it was in the last frame
    Connection afterUpdate, eventRead;
};
State& Get()
{
    static State* state = new State;
    return *state;
}

bool AddStandIn()
{
    State& state = Get();
    std::optional<Pointers::StandIn> now = state.readStandIn ? state.readStandIn() : std::nullopt;
    if (!now) {
        state.standIn.reset();
        return false;
    }
    Pointer last = state.standIn.value_or(Pointer{Pointer::MouseId, now->position});
    state.standIn = Pointer{Pointer::MouseId,
                            now->position,
                            now->position - last.position,
                            now->isDown,
                            now->isDown && !last.isDown,
                            last.isDown && !now->isDown};
    state.pointers.push_back(*state.standIn);
    return true;
}

void AddMouse(const Mouse& mouse)
{
    if (!mouse.IsEnabled()) return;
    for (MouseButton which : {MouseButton::Left, MouseButton::Right, MouseButton::Middle}) {
        const InputControl& button = mouse.Button(which);
        bool isHovering = which == MouseButton::Left;
        if (!isHovering && !button.IsPressed() && !button.WasReleased()) continue;
        Get().pointers.push_back({Pointer::MouseId - static_cast<int>(which), mouse.Position(), mouse.Delta(),
                                  button.IsPressed(), button.WasPressed(), button.WasReleased()});
    }
}

void AddFingers(const Touchscreen& screen)
{
    if (screen.IsSimulated()) return; // the mouse is in the list already
    for (const Touch& touch : screen.Touches())
        Get().pointers.push_back({touch.finger, touch.position, touch.delta, touch.phase != TouchPhase::Ended,
                                  touch.phase == TouchPhase::Began, touch.phase == TouchPhase::Ended});
}

void Read()
{
    State& state = Get();
    state.pointers.clear();
    state.wheel = Vec2(0.0f);
    Mouse* mouse = Input::Current<Mouse>();
    if (mouse) state.wheel = mouse->Scroll();
    if (!AddStandIn() && mouse) AddMouse(*mouse);
    for (Touchscreen* screen : Input::All<Touchscreen>()) AddFingers(*screen);
}

/// The mouse's left button also touches a screen of its own, for those who read touches only.
void TouchWithMouse(const InputEvent& event)
{
    auto* mouse = dynamic_cast<Mouse*>(event.device);
    if (!mouse) return;
    Touchscreen* simulated = nullptr;
    for (Touchscreen* screen : Input::All<Touchscreen>())
        if (screen->IsSimulated()) simulated = screen;
    if (!simulated) simulated = &Input::Add<Touchscreen>(DeviceDescription{}, true);

    const InputControl& button = mouse->Button(MouseButton::Left);
    if (event.control != &button) {
        if (button.IsPressed()) simulated->Move(0, mouse->Position());
    } else if (button.IsPressed()) {
        simulated->Put(0, mouse->Position());
    } else {
        simulated->Lift(0);
    }
}

}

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
