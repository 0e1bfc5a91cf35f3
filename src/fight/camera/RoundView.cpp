#include "fight/camera/RoundView.h"

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/camera/CameraShot.h"
#include "fight/camera/FightersInPicture.h"

#include <array>
#include <cmath>

/// The direction in which the last picture has shown the fighters if the fight has put them elsewhere since. From the
/// same side, the ring would seem to leap behind them.
static Vec3 SeenBefore(const Camera& camera, const CameraShot& last)
{
    constexpr float leap = 0.25f; // metres
    const bool haveLeapt = glm::distance(CameraShot::Of(camera).middle, last.middle) > leap;
    return haveLeapt && last.fieldOfView > 0.0f ? glm::normalize(last.middle - last.place) : Vec3(0.0f);
}

void RoundView::MoveToBestSide(Camera& camera, FightersInPicture& fighters, const CameraShot& last, bool returns,
                               bool hasCut)
{
    constexpr float widest = 48.0f, least = 0.05f; // degrees
    constexpr float pause = 0.1f, secondsToTurn = 1.0f;
    constexpr float ahead = 0.5f; // seconds: the camera must be on its way before a body lands
    if (returns && glm::length(m_turn) < least) {
        m_turn = m_speed = ViewTurn(0.0f);
        return;
    }
    m_secondsToLook = hasCut ? 0.0f : m_secondsToLook - Time::Delta();
    const std::array<ShownBody, 2> shown = fighters.ShownBodies();
    const Vec3 middle = MiddleOf(shown);
    SceneObject& object = camera.Object();
    if (returns) {
        m_wanted = ViewTurn(0.0f);
    } else if (m_secondsToLook <= 0.0f) {
        const std::array<ShownBody, 2> soon = fighters.ShownBodiesIn(ahead);
        const Vec3 way = object.Position() - middle;
        const Vec3 before = hasCut ? SeenBefore(camera, last) : Vec3(0.0f);
        m_wanted = TurnToSee(soon, MiddleOf(soon) + way, widest, before);
        if (hasCut) {
            // after a cut, the first pictures count as much as the later ones
            const auto seen = [&](ViewTurn turn) {
                const Vec3 from = RotationFor(turn, way) * way;
                return Clearness(shown, middle + from) + Clearness(soon, MiddleOf(soon) + from);
            };
            const ViewTurn atOnce = TurnToSee(shown, object.Position(), widest, before);
            if (seen(atOnce) > seen(m_wanted)) m_wanted = atOnce;
        }
        m_secondsToLook = pause;
    }
    if (hasCut) {
        m_turn = m_wanted;
        m_speed = ViewTurn(0.0f);
    }
    m_turn = SmoothDamp(m_turn, m_wanted, m_speed, secondsToTurn, Time::Delta());
    const Quat round = RotationFor(m_turn, object.Position() - middle);
    const Mat4 facing = object.LocalToWorld();
    object.SetPosition(middle + round * (object.Position() - middle));
    LookAlong(object, round * Vec3(facing[2]), round * Vec3(facing[1]));
}
