#include "engine/anim/MotionSmoother.h"

#include "engine/anim/Turns.h"
#include "engine/base/Fields.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

#include <algorithm>

constexpr float glideSeconds = 0.15f;
constexpr float leap = 0.5f; // metres in a step, which nobody runs

void MotionSmoother::Describe(Fields& f)
{
    SKIPPED(f, m_before, m_true, m_cut, m_glides, m_glideSecondsLeft, m_step, m_draw, m_drawn);
}

void MotionSmoother::OnActivated()
{
    m_step = Loop::BeforeFixedStep().Connect([this] {
        m_before.clear();
        Remember(Object(), m_before);
    });
    m_draw = Loop::BeforeDraw().Connect([this] { Smooth(); });
    m_drawn = Loop::AfterDraw().Connect([this] { PutBack(); });
}

void MotionSmoother::OnDeactivated()
{
    PutBack();
    Snap();
    m_step.Disconnect();
    m_draw.Disconnect();
    m_drawn.Disconnect();
}

void MotionSmoother::Snap()
{
    m_before.clear();
    m_glides.clear();
}

void MotionSmoother::Remember(SceneObject& object, std::vector<Moment>& into)
{
    into.push_back({object, object.Parent(), object.LocalPose()});
    for (int i = 0; i < object.ChildCount(); ++i) Remember(object.Child(i), into);
}

void MotionSmoother::Smooth()
{
    float fraction = Time::StepFraction();
    for (const Moment& before : m_before) {
        SceneObject* object = before.object.Get();
        // Someone else's hand is no place to come from, nor is another view of a camera.
        if (!object || object->Parent() != before.parent || object->LocalPose() == before.pose ||
            glm::distance(object->LocalPosition(), before.pose.position) > leap)
            continue;
        m_true.push_back({object, before.parent, object->LocalPose()});
        object->SetLocalPose(Blend(before.pose, object->LocalPose(), fraction));
    }
    for (const Glide& glide : m_glides) {
        SceneObject* object = glide.object.Get();
        if (!object) continue;
        Moment& moment = m_true.emplace_back(object, object->Parent(), object->LocalPose());
        Moment drawn = moment;
        AddGlide(drawn);
        object->SetLocalPose(drawn.pose);
    }
    m_glideSecondsLeft -= Time::Delta();
    if (m_glideSecondsLeft <= 0.0f) m_glides.clear();
}

void MotionSmoother::PutBack()
{
    // The first entry of an object is the true one.
    for (size_t i = m_true.size(); i-- > 0;)
        if (SceneObject* object = m_true[i].object.Get()) object->SetLocalPose(m_true[i].pose);
    m_true.clear();
}

// --- Cuts

float MotionSmoother::GlideWeight() const
{
    float left = std::clamp(m_glideSecondsLeft / glideSeconds, 0.0f, 1.0f);
    return left * left * (3.0f - 2.0f * left);
}

void MotionSmoother::AddGlide(Moment& moment) const
{
    auto glide = std::find_if(m_glides.begin(), m_glides.end(),
                              [&](const Glide& other) { return other.object == moment.object; });
    if (glide == m_glides.end()) return;
    moment.pose.rotation = Mix(Quat(1.0f, 0.0f, 0.0f, 0.0f), glide->turn, GlideWeight()) * moment.pose.rotation;
    moment.pose.position += glide->shift * GlideWeight();
}

void MotionSmoother::BeginCut()
{
    m_cut.clear();
    Remember(Object(), m_cut);
    for (Moment& moment : m_cut) AddGlide(moment);
    for (Moment& moment : m_before) AddGlide(moment);
}

void MotionSmoother::EndCut()
{
    m_glides.clear();
    m_glideSecondsLeft = glideSeconds;
    for (const Moment& seen : m_cut) {
        SceneObject* object = seen.object.Get();
        if (!object || object->LocalPose() == seen.pose) continue;
        Quat turn = seen.pose.rotation * glm::conjugate(object->LocalRotation());
        m_glides.push_back({object, turn, seen.pose.position - object->LocalPosition()});
        // The last step is drawn with the glide as well, and stays where it was seen.
        for (Moment& before : m_before) {
            if (before.object != seen.object) continue;
            before.pose.rotation = glm::conjugate(turn) * before.pose.rotation;
            before.pose.position -= m_glides.back().shift;
        }
    }
}
