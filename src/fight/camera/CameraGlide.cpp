#include "fight/camera/CameraGlide.h"

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <cmath>
#include <utility>

void CameraGlide::GlideTowards(Camera& camera, const CameraShot& last, bool leavesLanding)
{
    struct Leap
    {
        float metres, degrees;
        // A camera that stands still while a fighter lunges hasn't leapt, nor has one that goes along with both.
        Leap(const CameraShot& from, const CameraShot& to)
            : metres(std::min(glm::distance(from.place, to.place),
                              glm::distance(from.place - from.middle, to.place - to.middle))),
              degrees(Degrees(std::acos(std::min(glm::dot(from.ahead, to.ahead), 1.0f))))
        {}
        bool IsWithin(float way, float turn) const { return metres < way && degrees < turn; }
    };
    // Metres and degrees: what the camera moves at most in a frame without leaping, and from where on it shows so much
    // else that the picture may cut.
    constexpr float steady = 0.2f, steadyTurn = 4.0f;
    const float far = leavesLanding ? 3.3f : 1.4f, farTurn = leavesLanding ? 40.0f : 20.0f;
    const CameraShot next = CameraShot::Of(camera), before = std::exchange(m_next, next);
    if (!Leap(before, next).IsWithin(steady, steadyTurn)) {
        m_from = last;
        m_left = Leap(last, next).IsWithin(far, farTurn) ? 1.0f : 0.0f;
        m_seconds = leavesLanding ? 0.7f : 0.4f;
    }
    m_left = std::max(m_left - Time::Delta() / m_seconds, 0.0f);
    if (m_left <= 0.0f) return;
    const float share = glm::smoothstep(0.0f, 1.0f, m_left);
    // the fight may have put both fighters elsewhere
    camera.Object().SetPosition(glm::mix(next.place, m_from.place + next.middle - m_from.middle, share));
    LookAlong(camera.Object(), glm::mix(next.ahead, m_from.ahead, share), glm::mix(next.up, m_from.up, share));
    camera.fieldOfView = std::lerp(next.fieldOfView, m_from.fieldOfView, share);
}

void CameraGlide::ShowAtOnce(const Camera& camera)
{
    m_next = CameraShot::Of(camera);
    m_left = 0.0f;
}
