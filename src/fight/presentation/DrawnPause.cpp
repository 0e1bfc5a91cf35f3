/*
 * Freezes a figure in the first pose drawn after Begin, then blends it back into its moving pose.
 */
#include "fight/presentation/DrawnPause.h"

#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"

#include <utility>

static constexpr float secondsToCatchUp = 0.16f;

void DrawnPause::Begin(float seconds)
{
    m_left = seconds + secondsToCatchUp;
    m_isNew = true;
}

void DrawnPause::Draw(const ControlsScript& fighter, float seconds)
{
    if (m_left <= 0.0f) return;
    const AnimatorControl& control = *fighter.myMoveSetScript->animatorControl;
    m_layer.BelongTo(control.Object(), control.animator->FigureSkeleton());
    if (std::exchange(m_isNew, false)) m_layer.StorePose();
    m_left -= seconds;
    // The kept pose counts fully until secondsToCatchUp are left; with 0.08 seconds left, half of
    // it remains.
    m_layer.TurnToKept(glm::smoothstep(0.0f, secondsToCatchUp, m_left));
}
