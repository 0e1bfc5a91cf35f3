#include "engine/anim/MotionSmoother.h"

#include "engine/base/Fields.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

void MotionSmoother::Describe(Fields& f)
{
    f.Skip("m_before", m_before);
    f.Skip("m_true", m_true);
    f.Skip("m_step", m_step);
    f.Skip("m_draw", m_draw);
    f.Skip("m_drawn", m_drawn);
}

void MotionSmoother::OnActivated()
{
    m_step = Loop::BeforeFixedStep().Connect([this] {
        m_before.clear();
        Remember(Object());
    });
    m_draw = Loop::BeforeDraw().Connect([this] { Smooth(); });
    m_drawn = Loop::AfterDraw().Connect([this] { PutBack(); });
}

void MotionSmoother::OnDeactivated()
{
    PutBack();
    m_before.clear();
    m_step.Disconnect();
    m_draw.Disconnect();
    m_drawn.Disconnect();
}

void MotionSmoother::Remember(SceneObject& object)
{
    m_before.push_back({object, object.Parent(), object.LocalPose()});
    for (int i = 0; i < object.ChildCount(); ++i) Remember(object.Child(i));
}

void MotionSmoother::Smooth()
{
    float fraction = Time::StepFraction();
    for (const Moment& before : m_before) {
        SceneObject* object = before.object.Get();
        // Someone else's hand is no place to come from.
        if (!object || object->Parent() != before.parent || object->LocalPose() == before.pose) continue;
        m_true.push_back({object, before.parent, object->LocalPose()});
        object->SetLocalPose(Blend(before.pose, object->LocalPose(), fraction));
    }
}

void MotionSmoother::PutBack()
{
    for (const Moment& moment : m_true)
        if (SceneObject* object = moment.object.Get()) object->SetLocalPose(moment.pose);
    m_true.clear();
}
