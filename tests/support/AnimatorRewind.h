// For tests that go back in time.
#pragma once

#include "engine/anim/Animator.h"

#include <utility>

/// Reads an animator's state and puts it back the way a fight's rewind does: with nothing but the public calls.
struct AnimatorRewind
{
    std::shared_ptr<AnimatorController> controller;
    float speed;
    Animator::StateInfo current, next;
    bool isInTransition;
    Animator::TransitionInfo transition;
    std::vector<float> parameters;

    explicit AnimatorRewind(const Animator& from)
        : controller(from.Controller()), speed(from.speed), current(from.CurrentState()), next(from.NextState()),
          isInTransition(from.IsInTransition()), transition(from.Transition())
    {
        for (const AnimatorParameter& parameter : controller->Machine().parameters)
            parameters.push_back(from.Float(parameter.hash));
    }
    void PutBack(Animator& animator) const
    {
        bool firedEvents = std::exchange(animator.firesEvents, false);
        animator.SetController(controller);
        animator.speed = speed;
        for (size_t i = 0; i < parameters.size(); ++i)
            animator.SetFloat(controller->Machine().parameters[i].hash, parameters[i]);
        animator.Play(current.state, 0, current.time);
        animator.Step(0.0f);
        if (isInTransition) {
            animator.CrossFade(next.state, transition.duration, 0, next.time, transition.progress);
            animator.Step(0.0f);
        }
        animator.firesEvents = firedEvents;
    }
};
