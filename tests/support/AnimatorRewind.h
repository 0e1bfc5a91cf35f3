// Saves and restores an animator, for tests that go back in time.
#pragma once

#include "engine/anim/Animator.h"

#include <utility>

/// Reads an animator's state and restores it as a fight's rewind does, with public calls only.
struct AnimatorRewind
{
    // The constructor fills the first three fields by position, so their order must stay as it is.
    struct Layer
    {
        Animator::StateInfo current;
        float weight = 0.0f;
        bool isInTransition = false;
        // the clip to which the animator blends; like `transition`, only set while `isInTransition`
        Animator::StateInfo next;
        Animator::TransitionInfo transition;
        bool operator==(const Layer&) const = default;
    };
    std::shared_ptr<AnimatorController> controller;
    bool isEnabled, extractsRootMotion;
    float speed;
    std::vector<Layer> layers;
    // In the order of the controller's own parameter list, by which PutBack finds each hash again.
    std::vector<float> parameters;

    explicit AnimatorRewind(const Animator& from)
        : controller(from.Controller()), isEnabled(from.IsEnabled()), extractsRootMotion(from.extractsRootMotion),
          speed(from.speed)
    {
        for (int i = 0; i < from.LayerCount(); ++i) {
            Layer& layer = layers.emplace_back(from.CurrentState(i), from.LayerWeight(i), from.IsInTransition(i));
            // Outside a transition the last two fields keep their defaults, so that they can't
            // make equal layers differ.
            if (!layer.isInTransition) continue;
            layer.next = from.NextState(i);
            layer.transition = from.Transition(i);
        }
        for (const AnimatorParameter& parameter : controller->Machine().parameters)
            parameters.push_back(from.Float(parameter.hash));
    }
    // Compares the controller by address and the numbers exactly, without tolerance.
    bool operator==(const AnimatorRewind&) const = default;

    void PutBack(Animator& animator) const
    {
        // Events stay off while the states are set and stepped, so that going back doesn't fire
        // them again. The old setting returns only after the last step.
        bool firedEvents = std::exchange(animator.firesEvents, false);
        animator.SetController(controller);
        animator.extractsRootMotion = extractsRootMotion;
        animator.speed = speed;
        for (size_t i = 0; i < parameters.size(); ++i)
            animator.SetFloat(controller->Machine().parameters[i].hash, parameters[i]);
        for (int i = 0; const Layer& layer : layers) {
            animator.SetLayerWeight(i, layer.weight);
            animator.Play(layer.current.state, i++, layer.current.time);
        }
        // A step of no length between the two passes lets the played states take effect, so that
        // each fade starts from its restored state.
        animator.Step(0.0f);
        for (int i = 0; const Layer& layer : layers) {
            if (layer.isInTransition) FadeOn(animator, i, layer);
            ++i;
        }
        animator.Step(0.0f);
        animator.firesEvents = firedEvents;
        animator.SetEnabled(isEnabled);
    }

private:
    // Resumes a blend at the progress it had reached, not from its start. The duration was saved
    // in seconds or not, and the call must match that.
    static void FadeOn(Animator& animator, int index, const Layer& layer)
    {
        auto [progress, duration, isInSeconds] = layer.transition;
        if (isInSeconds)
            animator.CrossFadeSeconds(layer.next.state, duration, index, layer.next.time, progress);
        else
            animator.CrossFade(layer.next.state, duration, index, layer.next.time, progress);
    }
};
