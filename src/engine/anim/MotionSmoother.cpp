#include "engine/anim/MotionSmoother.h"

#include "engine/anim/Turns.h"
#include "engine/base/Fields.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <cmath>

constexpr float cutSeconds = 0.15f;

void MotionSmoother::Describe(Fields& f)
{
    SKIPPED(f, m_parts, m_before, m_body, m_glideSeconds, m_glideSecondsLeft, m_leftInFrame, m_stepped, m_drawn);
}

void MotionSmoother::OnActivated()
{
    // Forgets the figure's last poses if it was off for at least one frame. A rewound fight switches figures off and on
    // again within one frame: the player doesn't see that, so the movement must go on smoothly.
    if (m_leftInFrame != Time::FrameCount()) m_parts.clear();
    m_stepped = Loop::AfterFixedStep().Connect([this] { StoreStep(); });
    m_drawn = Loop::AfterDraw().Connect([this] { PutBack(); });
}

void MotionSmoother::OnDeactivated()
{
    PutBack();
    m_leftInFrame = Time::FrameCount();
    m_stepped.Disconnect();
    m_drawn.Disconnect();
}

// --- Steps

void MotionSmoother::StoreStep()
{
    m_glideSecondsLeft = std::max(m_glideSecondsLeft - Time::FixedDelta(), 0.0f);
    m_before.swap(m_parts);
    m_parts.clear();
    Add(Object(), -1);
    if (!HasLeapt()) return;
    for (Part& part : m_parts) {
        part.glide = {};
        part.from = part.to = part.step;
    }
}

/// Adds the object and everything below it, except objects that have a smoother of their own.
void MotionSmoother::Add(SceneObject& object, int above)
{
    Part part{.object = object, .parent = object.Parent(), .above = above, .step = object.LocalPose()};
    const Part* before = Before(object);
    if (before) part.glide = before->glide;
    part.to = Seen(part, part.step);
    // A part that has changed its parent (a prop that changed hands, a camera with a new view) doesn't glide from its
    // old position.
    part.from = before && before->parent == part.parent ? before->to : part.to;
    const int place = static_cast<int>(m_parts.size());
    m_parts.push_back(part);
    for (int i = 0; i < object.ChildCount(); ++i)
        if (!object.Child(i).Get<MotionSmoother>()) Add(object.Child(i), place);
}

/// Returns what the previous step stored about the object. It mostly lies at the index that the object has in this
/// step.
const MotionSmoother::Part* MotionSmoother::Before(const SceneObject& object) const
{
    const auto isSame = [&](const Part& part) { return part.object.Get() == &object; };
    if (m_parts.size() < m_before.size() && isSame(m_before[m_parts.size()])) return &m_before[m_parts.size()];
    const auto found = std::ranges::find_if(m_before, isSame);
    return found == m_before.end() ? nullptr : &*found;
}

/// The pose of the hips, or of the first part if the figure has no hips.
Pose MotionSmoother::BodyPose() const
{
    const auto hips = std::ranges::find_if(m_parts, [](const Part& part) { return part.object->Name() == "Hips"; });
    Pose pose;
    for (int at = hips == m_parts.end() ? 0 : static_cast<int>(hips - m_parts.begin()); at >= 0;) {
        const Part& part = m_parts[static_cast<size_t>(at)];
        pose.position = part.step.position + part.step.rotation * (part.step.scale * pose.position);
        pose.rotation = part.step.rotation * pose.rotation;
        at = part.above;
    }
    return pose;
}

/// Whether the figure has moved farther than running or the start of a new clip can move it in one step.
bool MotionSmoother::HasLeapt()
{
    // the largest ordinary movement in one step: of the object and of its hips in metres, and the hips' turn in degrees
    constexpr float farthest = 0.25f, farthestBody = 0.5f, widest = 60.0f;
    const Pose body = std::exchange(m_body, BodyPose());
    return !m_before.empty() &&
           (glm::distance(m_before.front().step.position, m_parts.front().step.position) > farthest ||
            glm::distance(body.position, m_body.position) > farthestBody ||
            std::abs(glm::dot(body.rotation, m_body.rotation)) < std::cos(Radians(widest / 2.0f)));
}

// --- The drawing

void MotionSmoother::OnLateFrame()
{
    PutBack();
    for (Part& part : m_parts) {
        SceneObject* object = part.object.Get();
        part.isDrawn = object && object->Parent() == part.parent && object->LocalPose() == part.step;
        if (part.isDrawn) object->SetLocalPose(Blend(part.from, part.to, Time::StepFraction()));
    }
}

void MotionSmoother::PutBack()
{
    for (Part& part : m_parts)
        if (SceneObject* object = std::exchange(part.isDrawn, false) ? part.object.Get() : nullptr)
            object->SetLocalPose(part.step);
}

// --- Cuts

Pose MotionSmoother::Seen(const Part& part, Pose pose) const
{
    if (m_glideSecondsLeft == 0.0f) return pose;
    const float left = m_glideSecondsLeft / m_glideSeconds, weight = glm::smoothstep(0.0f, 1.0f, left);
    pose.rotation = Mix(Quat(1.0f, 0.0f, 0.0f, 0.0f), part.glide.turn, weight) * pose.rotation;
    pose.position += part.glide.shift * weight;
    return pose;
}

void MotionSmoother::BeginCut()
{
    for (Part& part : m_parts) {
        const SceneObject* object = part.object.Get();
        if (!object) continue;
        part.cut = Seen(part, object->LocalPose());
        part.isCutAfterStep = object->LocalPose() == part.step;
    }
}

void MotionSmoother::EndCut()
{
    m_glideSeconds = m_glideSecondsLeft = std::max(m_glideSecondsLeft, cutSeconds);
    for (Part& part : m_parts) {
        const SceneObject* object = part.object.Get();
        if (!object) continue;
        const Pose& pose = object->LocalPose();
        part.glide = {part.cut.rotation * glm::conjugate(pose.rotation), part.cut.position - pose.position};
        if (part.isCutAfterStep) part.step = pose;
    }
}

void MotionSmoother::GlideFrom(const SceneObject& other, float seconds)
{
    const SceneObject* hips = other.FindDeep("Hips");
    if (!hips) return;
    if (m_parts.empty()) StoreStep(); // the figure has just appeared, so there are no parts yet
    m_glideSeconds = m_glideSecondsLeft = seconds;
    for (Part& part : m_parts) {
        if (!part.object) continue;
        const bool isHips = part.object->Name() == hips->Name();
        const SceneObject* joint = isHips ? hips : hips->FindDeep(part.object->Name());
        if (!joint) continue;
        Pose there = joint->LocalPose();
        if (isHips) {
            there.position = part.parent->ToLocal(hips->Position());
            there.rotation = glm::conjugate(part.parent->Rotation()) * hips->Rotation();
        }
        part.glide = {there.rotation * glm::conjugate(part.step.rotation), there.position - part.step.position};
        part.from = part.to = Seen(part, part.step);
    }
    // poses the figure for this frame: if it has just appeared, it had no parts yet when the engine called this
    // function
    OnLateFrame();
}
