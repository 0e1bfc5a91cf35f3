/*
 * Plays a camera clip by hanging the camera below an animated mount. Await holds the clip at its
 * start, Begin lets it run, and End hands the camera back to its script, whose fixed update is off
 * from Await until End.
 */
#include "fight/camera/IntroFlight.h"

#include "engine/anim/LegacyAnimation.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "fight/camera/CameraScript.h"
#include "fight/engine/KRN.h"

void IntroFlight::OnCreated()
{
    m_mount = SceneObject::Create("Camera", &Object());
    m_cameraAnim = Object().Add<LegacyAnimation>();
}

void IntroFlight::Await(const std::string& clip)
{
    CameraScript* script = KRN::cameraScript.Get();
    const auto flight = Resources::Load<Clip>("cameras/" + clip);
    // Nothing has changed yet here, so without a clip the camera stays with its script.
    if (!flight || !script || !script->camRef) return;
    script->disableFixedUpdate = true;
    script->ResetCam();
    SceneObject& camera = script->camRef->Object();
    // The mount moves relative to this object, which therefore takes the reset camera's pose
    // first.
    Object().SetPosition(camera.Position());
    Object().SetRotation(camera.Rotation());
    m_clip = clip;
    // At speed zero the clip waits at its start until Begin sets the speed to 1.
    m_cameraAnim->AddClip(flight, clip).speed = 0.0f;
    m_cameraAnim->Play(clip);
    m_cameraAnim->Sample();
    camera.SetParent(&*m_mount, false);
    camera.SetLocalPosition(Vec3(0.0f));
    camera.SetLocalRotation(Quat(1.0f, 0.0f, 0.0f, 0.0f));
}

void IntroFlight::Begin()
{
    LegacyState* flight = m_cameraAnim->State(m_clip);
    if (!flight) return;
    flight->speed = 1.0f;
    if (KRN::cameraScript) KRN::cameraScript->BeginPracticeIntroBlend(m_cameraAnim.Get());
}

void IntroFlight::End()
{
    m_cameraAnim->Stop();
    m_clip.clear();
    CameraScript* script = KRN::cameraScript.Get();
    if (!script || !script->camRef) return;
    // A camera that meanwhile hangs elsewhere keeps that parent.
    if (script->camRef->Object().IsBelow(Object())) script->camRef->Object().SetParent(nullptr);
    script->ResetCam();
    script->disableFixedUpdate = false;
}

void IntroFlight::Describe(Fields& f) { SKIPPED(f, m_cameraAnim, m_clip, m_mount); }
