#include "fight/camera/ViewKeeper.h"

#include "determinism/run/DeterminismMode.h"
#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/camera/FreePicture.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"

#include <cmath>
#include <utility>

void ViewKeeper::Describe(Fields& f)
{
    SKIPPED(f, m_bodies, m_offset, m_speed, m_place, m_ahead, m_jolt, m_joltSeconds, m_pose, m_draw, m_afterwards);
}

void ViewKeeper::OnDeactivated()
{
    m_pose.PutBack();
    m_draw.Disconnect();
    m_afterwards.Disconnect();
}

/// Connects `Move` and `PutBack` to the loop's events anew in each frame, so that they are called last: the camera is
/// moved after the fighters are bent, and put back after the picture is drawn.
void ViewKeeper::OnLateFrame()
{
    m_draw = Loop::BeforeDraw().Connect([this] { Move(); });
    m_afterwards = Loop::Draw().Connect([this] { m_pose.PutBack(); });
}

/// Whether the picture shows another view than in the last frame.
bool ViewKeeper::HasCut(const Camera& camera)
{
    // metres and degrees that a camera moves at most in one frame without a cut
    constexpr float farthest = 0.4f, widest = 12.0f;
    const Vec3 place = camera.Object().Position(), ahead = camera.Object().Forward();
    const Vec3 placeBefore = std::exchange(m_place, place), aheadBefore = std::exchange(m_ahead, ahead);
    return glm::distance(place, placeBefore) > farthest || glm::dot(ahead, aheadBefore) < std::cos(Radians(widest));
}

void ViewKeeper::FeelFall(const ControlsScript& fighter, float dent)
{
    // share: how many metres the picture moves if the mat is dented by a metre; average: weight of an average wrestler
    constexpr float share = 0.83f, average = 190.0f;
    ViewKeeper* view = KRN::gameEngine ? KRN::gameEngine->Get<ViewKeeper>() : nullptr;
    if (!fighter.myInfo || !view) return;
    const float weight = fighter.myInfo->physics.weight / average;
    view->m_jolt = share * dent * weight * weight;
    view->m_joltSeconds = 0.0f;
}

float ViewKeeper::JoltNow() const
{
    // seconds in which a jolt fades, and its swinging in radians a second
    constexpr float fadeSeconds = 0.1f, swing = 40.0f;
    return m_jolt * std::exp(-m_joltSeconds / fadeSeconds) * std::cos(m_joltSeconds * swing);
}

void ViewKeeper::Move()
{
    m_joltSeconds += Time::Delta();
    Camera* camera = Camera::Main();
    const std::array fighters{KRN::p1ControlsScript.Get(), KRN::p2ControlsScript.Get()};
    if (!DeterminismMode::FightIsLive() || !camera || !fighters[0] || !fighters[1]) return;
    // does nothing while the camera shows the winner's pose
    if (fighters[0]->outroPlayed || fighters[1]->outroPlayed) return;
    const Mat4 view = camera->View();
    std::array<SeenFighter, 2> seen;
    for (size_t i = 0; i < fighters.size(); ++i) {
        SceneObject* figure = fighters[i]->character.Get();
        const SceneObject* head = figure ? figure->FindDeep("Head") : nullptr;
        if (!head) return;
        m_bodies[i].BelongTo(*figure);
        seen[i] = SeenFighter(view, head->ToWorld(Vec3(0.0f, 0.1f, 0.0f)), m_bodies[i].Now());
    }
    const Vec3 wanted = OffsetToShow(seen, camera->fieldOfView, Screen::Aspect());
    if (HasCut(*camera)) {
        m_offset = wanted;
        m_speed = Vec3(0.0f);
    }
    constexpr float secondsToLeave = 0.12f, secondsToReturn = 0.8f;
    const bool isReturning = glm::length(wanted) < glm::length(m_offset);
    m_offset = SmoothDamp(m_offset, wanted, m_speed, isReturning ? secondsToReturn : secondsToLeave, Time::Delta());
    constexpr float least = 0.001f;
    const Vec3 offset = m_offset - Vec3(0.0f, JoltNow(), 0.0f);
    if (glm::length(offset) < least) return;
    SceneObject& object = camera->Object();
    m_pose.Remember(object);
    object.SetPosition(Vec3(glm::inverse(view) * Vec4(offset, 1.0f)));
    m_pose.Settle();
}
