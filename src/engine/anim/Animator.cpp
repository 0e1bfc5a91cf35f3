/*
 * Moves the states of each layer forward in time and writes the blended result to the joints. A
 * step binds the joints, advances the layers, which may end a fade or begin a transition, then
 * poses the figure and at last fires the events that were passed. Play, the fades and due
 * transitions all go through BeginState, which only changes the layer, so their effect shows in
 * the next step. Layers, parameters and masks are parallel to the lists in the controller's
 * machine and are found by the same indexes. Layer 0 alone yields the figure's travel.
 */
#include "engine/anim/Animator.h"

#include "engine/anim/Turns.h"
#include "engine/base/Fields.h"
#include "engine/base/program/Log.h"
#include "engine/base/program/TimeScope.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

#include <algorithm>
#include <cmath>

void Animator::Playing::Describe(Fields& f) { MEMBERS(f, state, time); }
void Animator::TransitionInfo::Describe(Fields& f) { MEMBERS(f, progress, duration, isInSeconds); }
void Animator::Layer::Describe(Fields& f) { MEMBERS(f, current, next, transition, weight); }
void Animator::Describe(Fields& f)
{
    MEMBERS(f, clock, speed, extractsRootMotion, firesEvents);
    SKIPPED(f, stateEntered);
    f("controller", m_controller);
    MEMBERS(f, m_skeleton, m_layers, m_parameters, m_deltaPosition, m_deltaRotation);
    // The poser and the masks can be left out, since BindJoints and PoseFigure make them again
    // when they are missing.
    SKIPPED(f, m_poser, m_masks, m_passedEvents, m_frames);
}

/// Sets up the layers and parameters of the controller that a layout has named.
void Animator::OnCreated()
{
    // The controller is taken out of the member first. Otherwise SetController would compare it
    // with itself, could take it for one with the same states, and would return before it had made
    // any layers. Layers that are already there keep their states and times.
    if (m_layers.empty()) SetController(std::exchange(m_controller, nullptr));
}

void Animator::OnActivated()
{
    // The clock is tested in each frame and not here, so it may be changed while the animator is
    // active.
    m_frames = Loop::Animate().Connect([this] {
        TimeScope scope("Animator");
        if (clock == AnimatorClock::Frame) Step(Time::Delta());
    });
}
void Animator::OnDeactivated() { m_frames.Disconnect(); }
void Animator::OnFixedStep()
{
    if (clock == AnimatorClock::FixedStep) Step(Time::FixedDelta());
}

// --- What plays

void Animator::SetController(std::shared_ptr<AnimatorController> controller)
{
    // If the states are the same, the indexes in the layers, parameters and masks still fit, and
    // only the clips behind them change.
    bool goesOn = controller && m_controller && controller->HasStatesOf(*m_controller);
    m_controller = std::move(controller);
    if (goesOn) return;
    m_layers.clear();
    m_parameters.clear();
    m_masks.clear();
    if (!m_controller) return;
    // Each layer starts in its first state, which is why a controller's layers need at least one
    // state.
    for (const AnimatorLayer& layer : m_controller->Machine().layers)
        m_layers.push_back({.current = {.state = 0}, .weight = layer.weight});
    for (const AnimatorParameter& parameter : m_controller->Machine().parameters)
        m_parameters.push_back(parameter.value);
}

void Animator::SetSkeleton(std::shared_ptr<const Skeleton> skeleton)
{
    m_skeleton = std::move(skeleton);
    // An unbound poser makes BindJoints bind the figure to the new skeleton in the next step.
    m_poser = {};
}

// The state must not be -1, as it is used as an index without a test. Callers with a layer's next
// state check it first, often through ClipOf, which gives null for -1.
const AnimatorState& Animator::StateOf(int layer, const Playing& playing) const
{
    return Plan(layer).states[static_cast<size_t>(playing.state)];
}
const Clip* Animator::ClipOf(int layer, const Playing& playing) const
{
    return playing.state < 0 ? nullptr : m_controller->ClipOf(layer, playing.state).get();
}

void Animator::BeginState(int layer, NameHash state, const TransitionInfo& transition, float time)
{
    // SetController(nullptr) leaves no layers, so this test also keeps Plan from using a
    // controller that isn't there.
    int index = layer < LayerCount() ? Plan(layer).Find(state) : -1;
    if (index < 0) {
        Log::Warning("the animator of " + Object().Path() + " has no such state");
        return;
    }
    Layer& playing = LayerAt(layer);
    // If a fade is interrupted by another one, the new fade starts from whichever of the two states has more weight.
    if (playing.next.state >= 0 && playing.transition.progress >= 0.5f) playing.current = playing.next;
    // In a fade the current state plays on below the next one until Advance puts the next in its
    // place. Without a duration the state is switched at once, and a fade that was running is
    // dropped.
    if (transition.duration > 0.0f) {
        playing.next = {index, time};
    } else {
        playing.current = {index, time};
        playing.next = {};
    }
    playing.transition = transition;
    // Raised after the layer has changed, so that listeners who ask for the current or next state
    // get the new one. In a fade this is at its beginning, not at its end.
    if (firesEvents) stateEntered.Raise(state);
}

void Animator::Play(NameHash state, int layer, float time) { BeginState(layer, state, {}, time); }
void Animator::CrossFade(NameHash state, float duration, int layer, float time, float progress)
{
    BeginState(layer, state, {progress, duration, false}, time);
}
void Animator::CrossFadeSeconds(NameHash state, float seconds, int layer, float time, float progress)
{
    BeginState(layer, state, {progress, seconds, true}, time);
}

Animator::StateInfo Animator::CurrentState(int layer) const
{
    const Playing& playing = LayerAt(layer).current;
    return {StateOf(layer, playing).hash, playing.time};
}
Animator::StateInfo Animator::NextState(int layer) const
{
    const Playing& playing = LayerAt(layer).next;
    return playing.state < 0 ? StateInfo() : StateInfo{StateOf(layer, playing).hash, playing.time};
}
Animator::ClipInfo Animator::CurrentClip(int layer) const
{
    const Layer& playing = LayerAt(layer);
    // When a fade is a quarter over, the current clip counts 0.75. The weight of the layer isn't
    // included.
    float weight = IsInTransition(layer) ? 1.0f - playing.transition.progress : 1.0f;
    return {m_controller->ClipOf(layer, playing.current.state), weight};
}

// --- Parameters

int Animator::ParameterIndex(NameHash name) const
{
    for (size_t i = 0; i < m_parameters.size(); ++i)
        if (m_controller->Machine().parameters[i].hash == name) return static_cast<int>(i);
    return -1;
}
bool Animator::HasParameter(NameHash name) const { return ParameterIndex(name) >= 0; }
// An unknown name reads as 0, and so as false in Bool, without a warning; only setting one warns.
float Animator::Float(NameHash name) const
{
    int index = ParameterIndex(name);
    return index < 0 ? 0.0f : m_parameters[static_cast<size_t>(index)];
}
void Animator::SetFloat(NameHash name, float value)
{
    int index = ParameterIndex(name);
    if (index >= 0)
        m_parameters[static_cast<size_t>(index)] = value;
    else
        Log::Warning("the animator of " + Object().Path() + " has no such parameter");
}
bool Animator::IsMirrored(const AnimatorState& state) const
{
    // A state that names a mirror parameter follows it alone; its own fixed setting then has no
    // effect.
    return state.mirrorIndex < 0 ? state.isMirrored : m_parameters[static_cast<size_t>(state.mirrorIndex)] != 0.0f;
}

// --- A step

static ClipCourse CourseOf(const Clip& clip, const AnimatorState& state)
{
    return {clip, state.holdsEnd ? WrapMode::ClampForever : clip.wrapMode, state.isReversed};
}

void Animator::Step(float seconds)
{
    // Cleared before anything else, so that a step of 0 seconds, or one without a controller,
    // reports no travel instead of repeating the last.
    m_deltaPosition = Vec3(0.0f);
    m_deltaRotation = Quat(1.0f, 0.0f, 0.0f, 0.0f);
    if (!m_controller) return;
    // Must come before Advance, which asks the poser for the scale of the travel.
    BindJoints();
    if (seconds != 0.0f)
        for (int layer = 0; layer < LayerCount(); ++layer) Advance(layer, seconds * speed);
    PoseFigure();
    // Comes last, so that whoever hears an event finds the figure in its new pose.
    FirePassedEvents(Object(), m_passedEvents);
}

void Animator::Advance(int index, float seconds)
{
    Layer& layer = LayerAt(index);
    Pose travel;
    auto moveOn = [&](Playing& playing, float weight, bool isHeard) {
        const Clip* clip = ClipOf(index, playing);
        if (!clip) return;
        const AnimatorState& state = StateOf(index, playing);
        ClipCourse course = CourseOf(*clip, state);
        // keeps the time small: a float that grows for hours would lose its fraction
        if (playing.time >= 1024.0f) playing.time -= 512.0f;
        float before = playing.time;
        playing.time = course.MoveOn(before, seconds * state.speed);
        if (isHeard && firesEvents) course.CollectEvents(before, playing.time, m_passedEvents);
        if (index != 0) return;
        Pose way = course.Travel(before, playing.time);
        way.position *= m_poser.TravelScaleOf(*clip);
        if (IsMirrored(state)) way = {Mirrored(way.position), Mirrored(way.rotation), way.scale};
        // The current state comes first with weight 1 and the next is mixed over it. If they
        // travel 0.1 and 0.3 and the fade is a quarter over, the figure travels 0.15.
        travel.position = glm::mix(travel.position, way.position, weight);
        travel.rotation = Mix(travel.rotation, way.rotation, weight);
    };

    float before = layer.current.time;
    bool isFading = IsInTransition(index);
    if (isFading) {
        float whole = TransitionSeconds(index);
        // A step of 0.1 seconds takes a fade of 0.4 seconds on by 0.25. The absolute value lets a
        // fade end even if the animator runs backwards, and a fade without length ends at once
        // instead of dividing by 0.
        layer.transition.progress += whole > 0.0f ? std::abs(seconds) / whole : 1.0f;
        layer.transition.progress = std::min(layer.transition.progress, 1.0f);
    }
    // Only the clip that was requested last fires events: a strike that is being faded out must not hit any more.
    moveOn(layer.current, 1.0f, !isFading);
    if (isFading) moveOn(layer.next, layer.transition.progress, true);
    if (index == 0) {
        m_deltaPosition = Object().Rotation() * (Object().WorldScale() * travel.position);
        m_deltaRotation = travel.rotation;
    }
    // The next state keeps its time when it becomes the current one, so its clip runs on without a
    // jump.
    if (isFading && layer.transition.progress >= 1.0f) {
        layer.current = layer.next;
        layer.next = {};
    }
    // The flag is from the beginning of the step: transitions are looked for neither during a fade
    // nor in the step that ends it, and triggers set meanwhile stay set.
    if (!isFading) BeginDueTransition(index, before);
}

float Animator::TransitionSeconds(int layer) const
{
    const TransitionInfo& transition = LayerAt(layer).transition;
    if (transition.isInSeconds) return transition.duration;
    const Clip* clip = ClipOf(layer, LayerAt(layer).current);
    // A part of the current clip: 0.25 of a clip of 2 seconds is half a second. Without a clip
    // there is nothing to measure by, and the fade ends in the next step.
    return clip ? transition.duration * clip->Length() : 0.0f;
}

void Animator::BeginDueTransition(int layer, float timeBefore)
{
    // The order of the list is the priority, since the first transition that is due wins.
    for (const AnimatorTransition& transition : Plan(layer).transitions) {
        if (!IsDue(layer, transition, timeBefore)) continue;
        for (const AnimatorCondition& condition : transition.conditions) {
            size_t used = static_cast<size_t>(condition.index);
            // A trigger is used up by the transition that begins. Those of other transitions stay
            // set.
            if (m_controller->Machine().parameters[used].kind == ParameterKind::Trigger) m_parameters[used] = 0.0f;
        }
        NameHash next = Plan(layer).states[static_cast<size_t>(transition.toIndex)].hash;
        BeginState(layer, next, {0.0f, transition.duration, transition.isInSeconds}, transition.offset);
        return;
    }
}

static bool IsMet(const AnimatorCondition& condition, float value)
{
    switch (condition.test) {
    case ConditionTest::IsSet:
        return value != 0.0f;
    case ConditionTest::IsNotSet:
        return value == 0.0f;
    case ConditionTest::Greater:
        return value > condition.value;
    case ConditionTest::Less:
        return value < condition.value;
    case ConditionTest::Equals:
        return value == condition.value;
    case ConditionTest::NotEqual:
        return value != condition.value;
    }
    return false;
}

bool Animator::IsDue(int layer, const AnimatorTransition& transition, float timeBefore) const
{
    const Playing& current = LayerAt(layer).current;
    // A transition without `from` leads from every state but its own target, or it would start
    // that state again and again. One that names its `from` may lead back to the same state.
    bool isFromHere =
        transition.from.empty() ? current.state != transition.toIndex : current.state == transition.fromIndex;
    if (!isFromHere) return false;
    if (transition.exitTime >= 0.0f) {
        // The transition can only begin when the clip has reached `exitTime`, which is counted in lengths of the clip.
        // A looping clip reaches it once in every round.
        const Clip* clip = ClipOf(layer, current);
        bool isLooping = clip && CourseOf(*clip, StateOf(layer, current)).IsLooping();
        // With an exit time of 0.75, a step from 2.7 to 2.8 passes it, as the floor goes from 1 to
        // 2; the step from 2.8 to 2.9 doesn't. An exit time above 1, or a clip that doesn't loop,
        // is due in every step from that moment on.
        bool isEachRound = isLooping && transition.exitTime <= 1.0f;
        bool hasPassed =
            isEachRound ? std::floor(current.time - transition.exitTime) > std::floor(timeBefore - transition.exitTime)
                        : current.time >= transition.exitTime;
        if (!hasPassed) return false;
    }
    // True without any conditions, so the exit time alone can then begin the transition.
    return std::all_of(transition.conditions.begin(), transition.conditions.end(), [&](const auto& condition) {
        return IsMet(condition, m_parameters[static_cast<size_t>(condition.index)]);
    });
}

// --- The pose

/// Finds the figure's joints: once, and again after the figure was rewound to before its first step.
void Animator::BindJoints()
{
    if (m_poser.IsBound() && m_skeleton) return;
    if (!m_skeleton) m_skeleton = Skeleton::Below(Object());
    m_poser.Bind(Object(), m_skeleton);
}

// The layers and their times stay as they are, so the next step shows the state that was playing.
void Animator::ShowRestPose()
{
    BindJoints();
    m_poser.WriteRest();
}

void Animator::PoseFigure()
{
    // Made at the first pose after SetController has dropped them, because the joints must be
    // bound by then.
    if (m_masks.empty())
        for (const AnimatorLayer& layer : m_controller->Machine().layers)
            m_masks.push_back(layer.joints.empty() ? std::vector<uint8_t>() : m_poser.MaskOf(layer.joints));
    m_poser.Begin();
    for (int i = 0; i < LayerCount(); ++i) {
        const Layer& layer = LayerAt(i);
        // The first layer is the base and ignores its own weight; the others are laid over it in
        // order.
        float weight = i == 0 ? 1.0f : layer.weight;
        float next = IsInTransition(i) ? weight * layer.transition.progress : 0.0f;
        // Gives the current state more weight, since it loses some when the next state is laid over it.
        if (next < 1.0f) BlendIn(i, layer.current, (weight - next) / (1.0f - next));
        BlendIn(i, layer.next, next);
    }
    m_poser.Write();
}

void Animator::BlendIn(int layer, const Playing& playing, float weight)
{
    const Clip* clip = ClipOf(layer, playing);
    // Also ends the call for a layer that isn't fading, whose next state is -1.
    if (!clip || weight <= 0.0f) return;
    const AnimatorState& state = StateOf(layer, playing);
    float place = CourseOf(*clip, state).PlaceAt(playing.time);
    const std::vector<uint8_t>& mask = m_masks[static_cast<size_t>(layer)];
    m_poser.BlendIn({*clip, place, IsMirrored(state), extractsRootMotion}, weight, mask.empty() ? nullptr : &mask);
}
