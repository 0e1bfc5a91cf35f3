#include "fight/presentation/WaitingFighter.h"

#include "engine/anim/Clip.h"
#include "engine/anim/MotionSmoother.h"
#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/scene/Time.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/presentation/DrawnGuard.h"
#include "fight/presentation/LivingFace.h"
#include "fight/presentation/LooseParts.h"
#include "fight/presentation/QuickCharacterController.h"

constexpr float blendingTime = 0.08f; // length of the blend between clips, as a part of the idle clip's length

void WaitingFighter::Describe(Fields& f)
{
    MEMBERS(f, looks, m_kind, m_gestures, secondsBetween, secondsToFirst, guardStart, stance, isMirrored, m_control,
            m_secondsToNext, m_gesturesDone, m_repeated, m_isBeaten);
    SKIPPED(f, onGesture);
}

bool WaitingFighter::IsHeavy(eCharacterColors kind)
{
    return IsOneOf(kind, {eCharacterColors::POWERHOUSE, eCharacterColors::BRAWLER});
}

void WaitingFighter::StandAs(eCharacterColors kind)
{
    m_kind = kind;
    m_gestures = {IsHeavy(kind) ? "TauntHeavy" : "TauntLight", "Taunt"};
}

static std::shared_ptr<Clip> ClipCalled(const std::string& name) { return Resources::Load<Clip>("animations/" + name); }

void WaitingFighter::CelebrateWith(const std::string& clip)
{
    m_gestures = {clip, "VictorySalute"};
    secondsToFirst = 0.0f;
    // a winner goes from one gesture to the next, without standing on guard between them
    constexpr float overlap = 0.1f; // seconds
    if (const auto cheer = ClipCalled(clip)) secondsBetween = cheer->Length() - overlap;
}

void WaitingFighter::OnCreated()
{
    if (!looks) return;
    SceneObject& body = looks->Instantiate(&Object());
    // undoes the turn that the figure needs in fights, where it faces along another axis
    body.SetLocalRotation({1.0f, 0.0f, 0.0f, 0.0f});
    body.GetOrAdd<Animator>().extractsRootMotion = true; // makes the figure walk on the spot
    QuickCharacterController::AddContactShadow(body);
    body.Add<LivingFace>();
    body.Add<LooseParts>();
    m_control = body.Add<AnimatorControl>();
    m_control->overrideAnimatorUpdate = true;
    m_control->alwaysPlay = true; // returns to the idle clip after every gesture
    const std::string wait = m_isBeaten ? "Dazed" : stance;
    m_control->SetDefaultClip(wait.empty() ? DrawnGuard::ClipOf(m_kind) : ClipCalled(wait), "default", 1.0f,
                              WrapMode::Loop);
    m_control->ShowDefaultClip();
    constexpr float aside = -0.3f;
    // The pose is mirrored, as for the right fighter in the ring: otherwise, an arm would hide the face.
    m_control->Play("default", 0.0f, guardStart, isMirrored || Object().Forward().x < aside);
    m_control->DoFixedUpdate(); // sets a pose, since the figure may be drawn before the next step
    Object().Add<MotionSmoother>();
}

void WaitingFighter::OnStarted() { m_secondsToNext = secondsToFirst; }

void WaitingFighter::OnFixedStep()
{
    if (!m_control) return;
    m_control->DoFixedUpdate();
    if (m_repeated.empty() && !m_isBeaten) m_secondsToNext -= Time::Delta();
    if (m_secondsToNext <= 0.0f) Gesture();
    if (!m_repeated.empty() && m_control->IsPlaying("default")) m_control->CrossFade(m_repeated, blendingTime);
}

void WaitingFighter::Gesture()
{
    m_secondsToNext = secondsBetween;
    if (!m_gestures.empty()) Show(m_gestures[static_cast<size_t>(m_gesturesDone++) % m_gestures.size()]);
}

void WaitingFighter::Walk(bool isWalking)
{
    constexpr float pace = 1.5f; // factor on the speed of the clip for walking
    Repeat(isWalking ? "WalkForward" : "", pace);
    if (isWalking && m_control && !m_control->IsPlaying(m_repeated)) m_control->CrossFade(m_repeated, blendingTime);
}

void WaitingFighter::Repeat(const std::string& clip, float pace)
{
    if (!m_control || clip == m_repeated) return;
    const std::string before = std::exchange(m_repeated, clip);
    if (!clip.empty() && !m_control->GetAnimationData(clip))
        if (auto found = ClipCalled(clip)) m_control->AddClip(found, clip, pace, WrapMode::Loop);
    // a gesture that is being made comes first
    if (m_control->IsPlaying(before.empty() ? "default" : before))
        m_control->CrossFade(clip.empty() ? "default" : clip, blendingTime);
}

void WaitingFighter::Show(const std::string& clip)
{
    if (!m_control) return;
    if (!m_control->GetAnimationData(clip))
        if (auto found = ClipCalled(clip)) m_control->AddClip(found, clip, 1.0f, WrapMode::Once);
    m_control->CrossFade(clip, blendingTime);
    m_secondsToNext = secondsBetween;
    onGesture();
}
