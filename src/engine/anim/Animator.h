// Plays the states of a controller on the figure below its object. It poses the joints and never moves the object
// itself: DeltaPosition and DeltaRotation tell the owner how far the figure has travelled.
#pragma once

#include "engine/anim/AnimatorController.h"
#include "engine/anim/ClipCourse.h"
#include "engine/anim/Poser.h"
#include "engine/base/Event.h"
#include "engine/base/NamedEnum.h"
#include "engine/scene/Component.h"

NAMED_ENUM(AnimatorClock, Frame, FixedStep)

class Animator final : public Component
{
public:
    /// When the animator moves by itself. A disabled animator only moves when Step is called.
    AnimatorClock clock = AnimatorClock::Frame;
    float speed = 1.0f;
    // leaves the figure's travel out of the pose, so that the owner can move the object by it
    bool extractsRootMotion = false;
    bool firesEvents = true;
    /// Raised when a state is played or faded to.
    Event<NameHash> stateEntered;

    /// Changes the controller. If the new one has the same states, and only other clips for them, the current states
    /// play on.
    void SetController(std::shared_ptr<AnimatorController> controller);
    const std::shared_ptr<AnimatorController>& Controller() const { return m_controller; }
    /// Gives the figure a skeleton with its rest pose. Without one, its pose before the first step counts as its rest
    /// pose.
    void SetSkeleton(std::shared_ptr<const Skeleton> skeleton);
    const std::shared_ptr<const Skeleton>& FigureSkeleton() const { return m_skeleton; }

    // Plays a state. `time` is the moment at which it begins, in lengths of its clip. The figure takes its new pose in
    // the next step, which may be Step(0).
    void Play(NameHash state, int layer = 0, float time = 0.0f);
    /// Fades from the current state to another one. `duration` is a part of the current clip's length. `progress` is
    /// how much of the fade is over from the start, and `time` where the new clip begins, as in Play.
    void CrossFade(NameHash state, float duration, int layer = 0, float time = 0.0f, float progress = 0.0f);
    void CrossFadeSeconds(NameHash state, float seconds, int layer = 0, float time = 0.0f, float progress = 0.0f);
    /// Plays on by this time. 0 seconds only pose the figure: no event is fired and no transition begins.
    void Step(float seconds);
    /// Shows the figure as it was built, until the next step.
    void ShowRestPose();

    // How far the last step would have moved and turned the object, in world space.
    Vec3 DeltaPosition() const { return m_deltaPosition; }
    Quat DeltaRotation() const { return m_deltaRotation; } // At rest: figures whose clips turn them

    // The values below tell what the animator is playing. If another animator is given all of them, and the same speed,
    // parameters and controller, it plays on in exactly the same way as this one.
    struct StateInfo
    {
        NameHash state;
        float time = 0.0f; // time in lengths of the clip; its whole part counts the finished rounds of a loop
        bool operator==(const StateInfo&) const = default;
    };
    struct TransitionInfo
    {
        float progress = 0.0f; // how much of the transition is over: 0 to 1
        float duration = 0.0f;
        bool isInSeconds = false;
        bool operator==(const TransitionInfo&) const = default;
        void Describe(Fields& f);
    };
    struct ClipInfo
    {
        std::shared_ptr<Clip> clip;
        float weight = 0.0f;
    };
    int LayerCount() const { return static_cast<int>(m_layers.size()); }
    StateInfo CurrentState(int layer = 0) const;
    bool IsInTransition(int layer = 0) const { return LayerAt(layer).next.state >= 0; }
    StateInfo NextState(int layer = 0) const; // for tests
    const TransitionInfo& Transition(int layer = 0) const { return LayerAt(layer).transition; }
    ClipInfo CurrentClip(int layer = 0) const;
    float LayerWeight(int layer) const { return LayerAt(layer).weight; }             // for tests
    void SetLayerWeight(int layer, float weight) { LayerAt(layer).weight = weight; } // for tests

    bool HasParameter(NameHash name) const;
    float Float(NameHash name) const;
    int Int(NameHash name) const { return ToInt(Float(name)); }
    bool Bool(NameHash name) const { return Float(name) != 0.0f; } // the parameter may also be a trigger
    void SetFloat(NameHash name, float value);
    void SetInt(NameHash name, int value) { SetFloat(name, static_cast<float>(value)); }
    void SetBool(NameHash name, bool value) { SetFloat(name, value ? 1.0f : 0.0f); }

    void Describe(Fields& f) override;
    void OnCreated() override;
    void OnActivated() override;
    void OnDeactivated() override;
    void OnFixedStep() override;

private:
    struct Playing // a state that plays, and its time
    {
        int state = -1;
        float time = 0.0f;
        void Describe(Fields& f);
    };
    struct Layer
    {
        Playing current;
        Playing next; // the state to which a transition leads, while one runs
        TransitionInfo transition;
        float weight = 1.0f;
        void Describe(Fields& f);
    };
    Layer& LayerAt(int layer) { return m_layers[static_cast<size_t>(layer)]; }
    const Layer& LayerAt(int layer) const { return m_layers[static_cast<size_t>(layer)]; }
    const AnimatorLayer& Plan(int layer) const { return m_controller->Machine().layers[static_cast<size_t>(layer)]; }
    const AnimatorState& StateOf(int layer, const Playing& playing) const;
    const Clip* ClipOf(int layer, const Playing& playing) const;
    bool IsMirrored(const AnimatorState& state) const;
    int ParameterIndex(NameHash name) const;

    void BeginState(int layer, NameHash state, const TransitionInfo& transition, float time);
    void Advance(int layer, float seconds);
    float TransitionSeconds(int layer) const;
    void BeginDueTransition(int layer, float timeBefore);
    bool IsDue(int layer, const AnimatorTransition& transition, float timeBefore) const;

    void BindJoints();
    void PoseFigure();
    void BlendIn(int layer, const Playing& playing, float weight);

    std::shared_ptr<AnimatorController> m_controller;
    std::shared_ptr<const Skeleton> m_skeleton;
    std::vector<Layer> m_layers;
    std::vector<float> m_parameters;
    Vec3 m_deltaPosition{0.0f};
    Quat m_deltaRotation{1.0f, 0.0f, 0.0f, 0.0f};

    Poser m_poser;
    // for each layer, which joints it moves; an empty mask stands for the whole figure
    std::vector<std::vector<uint8_t>> m_masks;
    std::vector<PassedEvent> m_passedEvents;
    Connection m_frames;
};
