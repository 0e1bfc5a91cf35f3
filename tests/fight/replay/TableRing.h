// Two fighters in the ring, with the game's own figures and clips: the parts of a fight that motion tables need.
#pragma once

#include "determinism/proof/DeterminismRunLog.h"
#include "engine/anim/Animator.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/physics/HitBoxesScript.h"

struct RingFighter
{
    RingFighter(const std::string& figure, int playerNum);

    SceneObject& model;
    Animator& animator;
    AnimatorControl& control;
    HitBoxesScript& hitBoxes;
    Heap heap;
    ControlsScript& controls;
};

struct TableRing
{
    TableRing(const std::string& firstFigure = "Titan", const std::string& secondFigure = "Comet");
    ~TableRing();

    /// Radians by which the clips are bent, to simulate the differences between devices.
    static inline float skew = 0.0f;

    static void SwitchTablesOn();
    /// Runs until every clip has its tables.
    static void Prebake();

    RingFighter first, second;
};

/// The names of the packaged clips that a fighter of the ring has.
const std::vector<std::string>& RingClips();
