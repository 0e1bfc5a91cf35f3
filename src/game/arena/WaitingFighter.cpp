/*
 * Shows a figure that idles in a loop and plays gestures on a timer. OnCreated() builds the body
 * from its template and gives it an AnimatorControl, which OnFixedStep() then drives while it
 * counts down to the next gesture. BeginGesture() picks the clip and Show() plays it, so a clip
 * shown from outside takes the same path. Without a template there is no control, and the later
 * steps do nothing.
 */
#include "game/arena/WaitingFighter.h"

#include "engine/anim/Clip.h"
#include "engine/anim/MotionSmoother.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/render/lights/ContactShadow.h"
#include "engine/scene/Time.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/moves/AnimatorControl.h"
#include "game/arena/CrowdMood.h"

constexpr float blendingTime = 0.08f; // of the idle clip's length

void WaitingFighter::Describe(Fields& f)
{
    MEMBERS(f, looks, idleClip, gestures, secondsBetween, secondsToFirst, crowd, m_control, m_secondsToNext,
            m_gesturesDone);
}

static std::shared_ptr<Clip> ClipCalled(const std::string& name) { return Resources::Load<Clip>("animations/" + name); }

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
    if (!looks) return;
    SceneObject& body = looks->Instantiate(&Object());
    body.SetLocalRotation({1.0f, 0.0f, 0.0f, 0.0f}); // in a fight he faces along another axis
    body.GetOrAdd<Animator>();
    AddContactShadow(body);
    m_control = body.Add<AnimatorControl>();
    // OnFixedStep() advances the control itself, through DoFixedUpdate().
    m_control->overrideAnimatorUpdate = true;
    m_control->alwaysPlay = true; // back to idling after every gesture
    m_control->SetDefaultClip(ClipCalled(idleClip), "default", 1.0f, WrapMode::Loop, false);
    Object().Add<MotionSmoother>();
}

void WaitingFighter::OnStarted() { m_secondsToNext = secondsToFirst; }

void WaitingFighter::OnFixedStep()
{
    if (!m_control) return;
    m_control->DoFixedUpdate();
    // With the default times, gestures come after about 4, 10 and 16 seconds.
    m_secondsToNext -= Time::Delta();
    if (m_secondsToNext <= 0.0f) BeginGesture();
}

void WaitingFighter::BeginGesture()
{
    // Set before the test, so that a figure without gestures also waits for a full interval. The
    // remainder goes through the list in turn: with three gestures 0, 1, 2, then 0 again.
    m_secondsToNext = secondsBetween;
    if (!gestures.empty()) Show(gestures[static_cast<size_t>(m_gesturesDone++) % gestures.size()]);
}

void WaitingFighter::Show(const std::string& clip)
{
    if (!m_control) return;
    // Each clip is loaded when it is first shown, and found under its name from then on.
    if (!m_control->GetAnimationData(clip))
        if (auto found = ClipCalled(clip)) m_control->AddClip(found, clip, 1.0f, WrapMode::Once);
    m_control->CrossFade(clip, blendingTime);
    // Starts the wait anew, so that no gesture cuts in soon after a clip that was shown from
    // outside.
    m_secondsToNext = secondsBetween;
    if (crowd) crowd->Cheer(0.8f);
}
