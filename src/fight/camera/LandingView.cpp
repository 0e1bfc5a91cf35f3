#include "fight/camera/LandingView.h"

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "fight/camera/CameraScript.h"
#include "fight/camera/CameraShot.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/moves/MoveInfo.h"

#include <cmath>

void LandingView::Begin(float dent, float weight)
{
    // share: how many metres the picture moves if the mat is dented by a metre; average: weight of an average wrestler
    constexpr float share = 0.83f, average = 190.0f;
    const float heavy = weight / average;
    m_jolt = share * dent * heavy * heavy;
    m_seconds = 0.0f;
}

float LandingView::JoltHeight() const
{
    // seconds in which a jolt fades, and its swinging in radians a second
    constexpr float fadeSeconds = 0.1f, swing = 40.0f;
    return m_jolt * std::exp(-m_seconds / fadeSeconds) * std::cos(m_seconds * swing);
}

/// The time until the end of the move that has the camera.
static float SecondsLeftOfMove()
{
    const ControlsScript* first = KRN::p1ControlsScript.Get();
    const ControlsScript* owner = first->Name() == KRN::cameraScript->lastOwner ? first : KRN::p2ControlsScript.Get();
    const Ptr<MoveInfo>& move = owner->currentMove;
    return move ? KRN::SecondsOf(move->totalFrames - move->currentFrame) : 0.0f;
}

bool LandingView::ResistCut(Camera& camera, const std::function<bool(const Mat4&, float)>& showsBoth, bool hasCut)
{
    constexpr float secondsToStay = 1.5f; // after the landing, a cut may show one fighter alone again
    // Seconds after the landing, and until the move ends. A cut at the impact shows the landing, but a little later, a
    // cut to a view that ends soon would only tear the landing apart.
    constexpr float impact = 0.04f, aftermath = 0.5f, brief = 0.7f;
    SceneObject& object = camera.Object();
    const bool stayed = m_stays;
    if (!object.Parent() || KRN::GetWinner()) {
        m_stays = false;
    } else if (hasCut) {
        const bool tearsLanding = m_seconds > impact && m_seconds < aftermath && SecondsLeftOfMove() < brief;
        m_stays = m_seconds < secondsToStay && (tearsLanding || !showsBoth(camera.View(), camera.fieldOfView)) &&
                  showsBoth(m_view, m_viewAngle);
    }
    if (!m_stays) {
        m_view = camera.View();
        m_viewAngle = camera.fieldOfView;
        return hasCut || stayed;
    }
    const Mat4 pose = glm::inverse(m_view);
    object.SetPosition(pose[3]);
    LookAlong(object, -Vec3(pose[2]), pose[1]);
    camera.fieldOfView = m_viewAngle;
    return false;
}
