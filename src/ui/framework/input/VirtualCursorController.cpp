#include "ui/framework/input/VirtualCursorController.h"

#include "core/input/ControllerSettings.h"
#include "core/input/RealGamepad.h"
#include "engine/base/Fields.h"
#include "engine/input/InputAction.h"
#include "engine/input/Pointers.h"
#include "engine/render/Screen.h"
#include "engine/scene/Time.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/widgets/ScrollView.h"
#include "ui/framework/input/MenuControllerInput.h"

#include <algorithm>

namespace {

constexpr float wakes = 0.2f;       // how far a stick must be moved to show the cursor, from 0 to 1
constexpr float moveSpeed = 0.8f;   // the cursor's highest speed, in screen heights per second
constexpr float scrollSpeed = 1.2f; // the highest speed of scrolling, in screen heights per second
constexpr float deadZone = 0.2f;
constexpr float pressedScale = 0.85f;

/// Returns the position of a stick; zero if no gamepad is in use.
Vec2 StickOf(const char* name)
{
    const InputAction* action = MenuControllerInput::Action(name);
    return RealGamepad::IsDrivingAction(action) ? action->Vector() : Vec2(0.0f);
}

bool IsSubmitHeld()
{
    const InputAction* submit = MenuControllerInput::Action("Submit");
    return submit && submit->IsPressed() && RealGamepad::IsDrivingAction(submit);
}

Vec2 ScreenSize() { return {Screen::Width(), Screen::Height()}; }

}

void VirtualCursorController::Describe(Fields& f)
{
    SKIPPED(f, m_active, m_hasPosition, m_position, m_pressed, m_waitForSubmitRelease, m_waitForStickAtRest, m_picture);
}

void VirtualCursorController::OnCreated()
{
    s_instance = this;
    Pointers::SetMouseStandIn([]() -> std::optional<Pointers::StandIn> {
        const VirtualCursorController* cursor = GetInstance();
        if (!cursor || !cursor->m_active) return std::nullopt;
        return Pointers::StandIn{cursor->m_position, cursor->m_pressed};
    });
}

void VirtualCursorController::OnDestroyed()
{
    if (s_instance == this) Pointers::SetMouseStandIn(nullptr);
    if (m_picture) m_picture->Destroy();
}

void VirtualCursorController::OnFrame()
{
    if (MenuControllerInput::IsFightInputActive() || !RealGamepad::AnyConnected()) return Deactivate();
    const Vec2 stick = StickOf("Navigate");
    const bool isSubmitHeld = IsSubmitHeld();
    const bool isSteered = glm::length(stick) >= wakes;
    m_waitForStickAtRest &= isSteered;
    m_waitForSubmitRelease &= isSubmitHeld;
    const bool isWoken = (isSteered && !m_waitForStickAtRest) || (isSubmitHeld && !m_waitForSubmitRelease);
    if (!m_active && !isWoken) return;
    if (!m_active)
        Activate(isSubmitHeld);
    else if (!m_pressed && MenuControllerInput::WasPointerUsed()) {
        m_waitForStickAtRest = isSteered;
        m_waitForSubmitRelease = isSubmitHeld;
        return Deactivate();
    }
    Move(stick);
    m_pressed = isSubmitHeld && !m_waitForSubmitRelease;
    Scroll();
    Show();
}

void VirtualCursorController::Activate(bool isSubmitHeld)
{
    if (!std::exchange(m_hasPosition, true)) m_position = ScreenSize() / 2.0f;
    m_waitForSubmitRelease = isSubmitHeld;
    m_active = true;
}

/// Hides the cursor. If it is pressing something, that is released first, and the cursor stays for one more frame, so
/// that the release is noticed.
void VirtualCursorController::Deactivate()
{
    if (!m_active || std::exchange(m_pressed, false)) return;
    m_active = false;
    if (m_picture) m_picture->SetActive(false);
}

void VirtualCursorController::LeadTo(Vec2 position)
{
    if (m_pressed || glm::length(StickOf("Navigate")) >= wakes) return;
    m_position = position;
    m_hasPosition = true;
}

/// Moves the cursor. If the stick is moved twice as far, the cursor is more than twice as fast.
void VirtualCursorController::Move(Vec2 stick)
{
    if (glm::length(stick) > 1.0f) stick = glm::normalize(stick);
    const float speed = ControllerSettings::CursorSpeedMultiplier() * moveSpeed * ScreenSize().y;
    m_position += stick * glm::length(stick) * speed * Time::UnscaledDelta();
    m_position = glm::clamp(m_position, Vec2(0.0f), ScreenSize() - 1.0f);
}

/// Scrolls the innermost list under the cursor. If that list has reached its end, scrolls the one around it.
void VirtualCursorController::Scroll() const
{
    const Vec2 stick = StickOf("Scroll");
    const float length = glm::length(stick);
    if (length < deadZone) return;
    const float part = (std::min(length, 1.0f) - deadZone) / (1.0f - deadZone);
    Vec2 way = -stick / length * part * scrollSpeed * ScreenSize().y * Time::UnscaledDelta();
    for (const Ref<ScrollView>& view : UiPointer::ScrollViewsAround(UiPointer::Hovered()))
        if (view && view->CanScroll()) way = view->ScrollBy(way);
}

void VirtualCursorController::Show()
{
    if (!m_picture) m_picture = Templates::Make("Component/VirtualCursor", UiRoot::Get().Object());
    if (!m_picture) return;
    m_picture->SetActive(true);
    m_picture->SetPosition(UiRoot::ScreenToWorld(m_position));
    m_picture->SetLocalScale(Vec3(m_pressed ? pressedScale : 1.0f));
}
