#include "game/arena/WaitingFighter.h"

#include "engine/anim/Clip.h"
#include "engine/anim/MotionSmoother.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/render/ContactShadow.h"
#include "engine/render/Model.h"
#include "engine/scene/Time.h"
#include "fight/moves/AnimatorControl.h"
#include "game/arena/CrowdMood.h"

constexpr float blendingTime = 0.08f; // of the idle clip's length

void WaitingFighter::Describe(Fields& f)
{
    MEMBERS(f, figure, idleClip, gestures, secondsBetween, secondsToFirst, crowd, m_control, m_secondsToNext,
            m_gesturesDone);
}

static void AddContactShadow(SceneObject& body)
{
    struct Joint
    {
        const char* name;
        float radius;
    };
    constexpr Joint joints[] = {{"FootL", 0.2f},  {"FootR", 0.2f}, {"ToeL", 0.16f},  {"ToeR", 0.16f}, {"HandL", 0.15f},
                                {"HandR", 0.15f}, {"Hips", 0.4f},  {"Chest", 0.45f}, {"Head", 0.25f}};
    ContactShadow& shadow = body.Add<ContactShadow>();
    for (const Joint& joint : joints) shadow.parts.push_back({body.FindDeep(joint.name), joint.radius});
}

void WaitingFighter::OnCreated()
{
    std::shared_ptr<Model> model = Resources::Load<Model>("characters/" + figure);
    if (!model) return;
    SceneObject& body = model->Instantiate(&Object());
    body.Add<Animator>();
    AddContactShadow(body);
    m_control = body.Add<AnimatorControl>();
    m_control->overrideAnimatorUpdate = true;
    m_control->alwaysPlay = true; // back to idling after every gesture
    auto clip = [](const std::string& name) { return Resources::Load<Clip>("animations/" + name); };
    m_control->SetDefaultClip(clip(idleClip), "default", 1.0f, WrapMode::Loop, false);
    for (const std::string& gesture : gestures)
        if (auto found = clip(gesture)) m_control->AddClip(found, gesture, 1.0f, WrapMode::Once);
    Object().Add<MotionSmoother>();
}

void WaitingFighter::OnStarted() { m_secondsToNext = secondsToFirst; }

void WaitingFighter::OnFixedStep()
{
    if (!m_control) return;
    m_control->DoFixedUpdate();
    m_secondsToNext -= Time::Delta();
    if (m_secondsToNext <= 0.0f) BeginGesture();
}

void WaitingFighter::BeginGesture()
{
    m_secondsToNext = secondsBetween;
    if (gestures.empty()) return;
    m_control->CrossFade(gestures[static_cast<size_t>(m_gesturesDone++) % gestures.size()], blendingTime);
    if (crowd) crowd->Cheer(0.8f);
}
