#include "ui/framework/input/MouseArrow.h"

#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Mouse.h"
#include "engine/render/Window.h"
#include "engine/scene/Time.h"
#include "ui/framework/input/MenuControllerInput.h"
#include "ui/framework/input/VirtualCursorController.h"

#include <algorithm>
#include <array>
#include <utility>

namespace MouseArrow {
namespace {

struct State
{
    bool isShown = true;
    bool isPutAside = false; // whether the player has used another device since the mouse was last used
    Vec2 restsAt{0.0f};
    double restsSince = 0.0; // in unscaled seconds
    Connection frame;
};
State& Get()
{
    static auto& state = *new State;
    return state;
}

/// Whether the mouse was pressed, or moved by more than a table shakes.
bool IsUsed(const Mouse& mouse)
{
    constexpr float shaken = 3.0f; // in pixels
    const auto isPressed = [&](MouseButton button) { return mouse.Button(button).IsPressed(); };
    return glm::distance(mouse.Position(), Get().restsAt) > shaken ||
           std::ranges::any_of(std::array{MouseButton::Left, MouseButton::Right, MouseButton::Middle}, isPressed);
}

bool IsOtherDeviceUsed()
{
    const Keyboard* keyboard = Input::Current<Keyboard>();
    const VirtualCursorController* gamepad = VirtualCursorController::GetInstance();
    return (keyboard && keyboard->AnyKey().WasPressed()) || (gamepad && gamepad->IsShown());
}

void UpdateVisibility()
{
    constexpr double longestRest = 1.5; // seconds for which the arrow stays in a fight
    State& state = Get();
    const Mouse* mouse = Input::Current<Mouse>();
    if (!mouse) return;
    if (IsUsed(*mouse)) {
        state.isPutAside = false;
        state.restsAt = mouse->Position();
        state.restsSince = Time::UnscaledNow();
    } else if (IsOtherDeviceUsed()) {
        state.isPutAside = true;
    }
    const bool isInWay =
        MenuControllerInput::IsFightInputActive() && Time::UnscaledNow() - state.restsSince > longestRest;
    const bool isShown = !state.isPutAside && !isInWay;
    if (std::exchange(state.isShown, isShown) != isShown) Window::ShowArrow(isShown);
}

}
}

bool MouseArrow::IsShown() { return Get().isShown; }
void MouseArrow::Start() { Get().frame = Input::AfterUpdate().Connect(UpdateVisibility); }
