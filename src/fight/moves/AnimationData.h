// A clip that a fighter can play, and how far it has played. Belongs to the component that plays the fighter's clips.
#pragma once

#include "engine/anim/WrapMode.h"
#include "engine/base/Heap.h"
#include "fight/moves/ClipState.h"

#include <string>

class Clip;

class AnimationData final : public HeapObject
{
public:
    std::shared_ptr<Clip> clip;
    std::string clipName;
    float length = 1.0f;
    float originalSpeed = 1.0f;
    // Seconds in which the clip blends in; -1: the usual time. Also counts for the next clip if that one has no time of
    // its own.
    float transitionDuration = -1.0f;
    WrapMode wrapMode = WrapMode::Default;
    bool applyRootMotion = false;

    // Values that a rewind restores
    float speed = 1.0f;
    float normalizedSpeed = 1.0f;
    int timesPlayed = 0;
    float secondsPlayed = 0.0f;
    float normalizedTime = 1.0f;
    ClipState state = ClipState::Default;

    void Describe(Fields& f) override;
};
