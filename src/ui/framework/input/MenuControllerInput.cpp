#include "ui/framework/input/MenuControllerInput.h"

#include "core/input/GamepadButtonProfile.h"
#include "core/input/RealGamepad.h"
#include "core/input/ZPLKravixControls.h"
#include "engine/input/Input.h"
#include "engine/input/InputActionSet.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Mouse.h"
#include "engine/input/Touchscreen.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PopupManager.h"

#include <algorithm>

InputAction* MenuControllerInput::Action(std::string_view name)
{
    InputAction* action = ZPLKravixControls::UI(name);
    if (!action || action->IsEnabled()) return action;
    action->Map().Enable();
    GamepadButtonProfile::Register(ZPLKravixControls::Asset());
    return action;
}

bool MenuControllerInput::IsFightInputActive()
{
    using enum UIManager::GameState;
    const UIManager::GameState state = UIManager::GetStateGame();
    const Ref<PopupManager> popups = PopupManager::GetInstance();
    const bool isInMenu = state == PAUSE || state == RESULTS || state == REWARDS || state == CHEAT;
    return UIManager::GetState() == UIManager::UIState::GAME && !isInMenu &&
           !(popups && popups->GetPopupReallyActive());
}

bool MenuControllerInput::WasBackPressed()
{
    const Keyboard* keyboard = Input::Current<Keyboard>();
    if (keyboard && keyboard->Get(Key::Escape).WasPressed()) return true;
    const InputAction* cancel = Action("Cancel");
    return cancel && cancel->WasPressed() && RealGamepad::IsDrivingAction(cancel) && !IsFightInputActive();
}

/// pixels in a frame by which a finger may move and still count as resting
constexpr float strayed = 2.0f;

/// Whether the player is using this touch. A hand that only holds a tablet may touch its edge all the time.
static bool IsInUse(const Touch& touch)
{
    return touch.phase == TouchPhase::Began || touch.phase == TouchPhase::Ended || glm::length(touch.delta) > strayed;
}

bool MenuControllerInput::WasPointerUsed()
{
    for (const auto& device : Input::Devices()) {
        const auto* screen = dynamic_cast<const Touchscreen*>(device.get());
        if (screen && !screen->IsSimulated() && std::ranges::any_of(screen->Touches(), IsInUse)) return true;
    }
    const Mouse* mouse = Input::Current<Mouse>();
    return mouse && (mouse->Button(MouseButton::Left).WasPressed() || glm::length(mouse->Delta()) > strayed);
}
