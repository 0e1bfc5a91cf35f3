#include "fight/camera/RoundView.h"

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/camera/CameraShot.h"
#include "fight/camera/FightersInPicture.h"

#include <array>
#include <cmath>

void RoundView::Go(Camera& camera, const FightersInPicture& fighters, bool returns, bool hasCut)
{
    constexpr float widest = 48.0f, least = 0.05f; // degrees
    constexpr float pause = 0.1f, secondsToTurn = 0.8f;
    if (returns && std::abs(m_turn) < least) {
        m_turn = m_speed = 0.0f;
        return;
    }
    m_secondsToLook = hasCut ? 0.0f : m_secondsToLook - Time::Delta();
    const std::array<ShownBody, 2> shown = fighters.Shown();
    SceneObject& object = camera.Object();
    if (returns) {
        m_wanted = 0.0f;
    } else if (m_secondsToLook <= 0.0f) {
        m_wanted = TurnToSee(shown, object.Position(), widest);
        m_secondsToLook = pause;
    }
    if (hasCut) {
        m_turn = m_wanted;
        m_speed = 0.0f;
    }
    m_turn = SmoothDamp(m_turn, m_wanted, m_speed, secondsToTurn, Time::Delta());
    const Quat round = FromEuler({0.0f, m_turn, 0.0f});
    const Vec3 middle = (shown[0].chest + shown[1].chest) * 0.5f;
    const Mat4 facing = object.LocalToWorld();
    object.SetPosition(middle + round * (object.Position() - middle));
    LookAlong(object, round * Vec3(facing[2]), round * Vec3(facing[1]));
}
