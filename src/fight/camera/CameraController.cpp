#include "fight/camera/CameraController.h"

#include "engine/base/Fields.h"
#include "engine/input/Input.h"
#include "engine/input/Mouse.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float turnPerPixel = 5.0f; // degrees a second for each pixel that the pointer moves
constexpr float panPerPixel = 0.5f;  // metres a second for each pixel that the pointer moves
constexpr float metersPerNotch = 0.5f;
constexpr float lowest = -40.0f, highest = 80.0f; // the lowest and the highest view, in degrees above the figure
// the camera moves by 2% of the remaining way in each hundredth of a second
constexpr float easing = 2.0f;
constexpr float sidewaysSeconds = 0.05f, upSeconds = 0.1f;

}

void CameraController::Play() const
{
    if (instance) instance->Play(pinName);
}

void CameraController::Play(std::string_view pin)
{
    const auto found = std::ranges::find(pins, pin, &Pin::name);
    if (found == pins.end()) return;
    const SceneObject* joint = character ? character->FindDeep(found->bodyPart) : nullptr;
    m_wanted = {found->mouseX, found->mouseY, found->distance,
                (joint ? joint->Position() : Vec3(0.0f)) + found->focusPoint};
}

void CameraController::Reset()
{
    const View first;
    m_now.distance = m_wanted.distance = first.distance;
    m_now.yaw = first.yaw;
    m_now.pitch = first.pitch;
}

void CameraController::OnActivated()
{
    if (targetLookAt) instance = this;
}

void CameraController::OnStarted()
{
    if (!targetLookAt) return;
    m_now.lookAt = targetLookAt->Position();
    m_wanted = m_now;
}

void CameraController::OnLateFrame()
{
    if (!targetLookAt) return;
    HandlePlayerInput(Time::Delta());
    UpdatePosition(Time::Delta());
}

void CameraController::HandlePlayerInput(float seconds)
{
    const Mouse* mouse = Input::Current<Mouse>();
    if (mouse && mouse->Button(MouseButton::Left).IsPressed()) {
        m_now.yaw += mouse->Delta().x * turnPerPixel * seconds;
        m_now.pitch -= mouse->Delta().y * turnPerPixel * seconds;
        m_wanted.yaw = m_now.yaw;
        m_wanted.pitch = m_now.pitch;
    } else {
        const float part = std::clamp(easing * seconds, 0.0f, 1.0f);
        m_now.yaw = std::lerp(m_now.yaw, m_wanted.yaw, part);
        m_now.pitch = std::lerp(m_now.pitch, m_wanted.pitch, part);
    }
    m_now.pitch = std::clamp(m_now.pitch, lowest, highest);
    m_now.yaw = std::remainder(m_now.yaw, 360.0f);
    if (!mouse) return;
    if (const float notches = mouse->Scroll().y; notches != 0.0f)
        m_wanted.distance = std::clamp(m_now.distance - notches * metersPerNotch, DistanceMin, DistanceMax);
    if (mouse->Button(MouseButton::Right).IsPressed())
        m_wanted.lookAt -= Vec3(mouse->Delta(), 0.0f) * panPerPixel * seconds;
}

void CameraController::UpdatePosition(float seconds)
{
    m_now.distance = SmoothDamp(m_now.distance, m_wanted.distance, m_distanceSpeed, sidewaysSeconds, seconds);
    m_now.lookAt = SmoothDamp(m_now.lookAt, m_wanted.lookAt, m_lookAtSpeed, upSeconds, seconds);
    targetLookAt->SetPosition(m_now.lookAt);
    const Vec3 behind = FromEuler({m_now.pitch, m_now.yaw, 0.0f}) * Vec3(0.0f, 0.0f, -m_now.distance);
    Object().SetPosition(SmoothDamp(Object().Position(), m_now.lookAt + behind, m_speed, sidewaysSeconds, seconds));
    Object().SetRotation(TurnTowards(m_now.lookAt - Object().Position()));
}

void CameraController::Pin::Describe(Fields& f)
{
    MEMBERS(f, isDefault, name, distance, mouseX, mouseY, bodyPart, focusPoint);
}

void CameraController::Describe(Fields& f)
{
    MEMBERS(f, targetLookAt, character, pins, pinName, DistanceMin, DistanceMax);
    SKIPPED(f, m_now, m_wanted, m_distanceSpeed, m_lookAtSpeed, m_speed);
}
