#include "fight/presentation/DrawnReaction.h"

#include "engine/anim/Reach.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/DrawnGuard.h"

#include <algorithm>
#include <cmath>

void DrawnReaction::Begin(const ControlsScript& struck, float pause, float heft)
{
    constexpr float light = 1.0f, heavy = 0.6f; // how fast the lightest and the heaviest wrestlers get back
    const AnimatorControl& control = *struck.myMoveSetScript->animatorControl;
    m_clip = control.currentAnimationData->clip;
    m_isMirrored = control.currentMirror;
    m_passed = -pause;
    m_pace = std::lerp(light, heavy, heft);
    m_share = 1.0f;
}

float DrawnReaction::At() const
{
    // The clip's time to which the blow presses the body during the pause, and at which the body has given way; then
    // how fast it gives way.
    constexpr float pressed = 0.045f, given = 0.2f, suddenness = 1.8f;
    const float giving = pressed + std::max(m_passed, 0.0f) * suddenness;
    const float after = std::max(giving - given, 0.0f) / suddenness;
    return std::min(std::min(giving, given) + after * m_pace, m_clip->Length());
}

void DrawnReaction::Draw(const ControlsScript& fighter, float seconds)
{
    const AnimatorControl& control = *fighter.myMoveSetScript->animatorControl;
    if (m_layer.BelongTo(control.Object(), control.animator->FigureSkeleton())) m_share = 0.0f;
    if (m_share <= 0.0f) return;
    // seconds in which the fighter takes the guard again at the end, raises the arms to block before that, or begins to
    // do something else
    constexpr float secondsToGuard = 0.3f, secondsToBlock = 0.2f, secondsToAct = 0.1f;
    m_passed += seconds;
    const bool isFree = DrawnGuard::IsReeling(fighter) || DrawnGuard::IsWaiting(fighter);
    const bool isOver = m_clip->Length() - At() < secondsToGuard * m_pace;
    const float secondsToEnd = isFree ? secondsToGuard : fighter.isBlocking ? secondsToBlock : secondsToAct;
    if (!isFree || isOver) m_share = std::max(m_share - seconds / secondsToEnd, 0.0f);
    m_layer.Lay(*m_clip, At() / m_clip->Length(), m_isMirrored, glm::smoothstep(0.0f, 1.0f, m_share));
}
