#include "fight/presentation/DrawnStart.h"

#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"

#include <algorithm>
#include <utility>

static constexpr float secondsToCome = 0.06f;

bool DrawnStart::HasCome(bool isBeginning)
{
    const bool hasCome = std::exchange(m_isBeginning, isBeginning) && !isBeginning;
    // a new clip poses the figure without blending, so the drawn figure is led to the new pose within some frames
    if (hasCome || isBeginning) Begin();
    return hasCome;
}

void DrawnStart::Begin() { m_left = secondsToCome; }

void DrawnStart::Soften(const ControlsScript& fighter, float seconds)
{
    const AnimatorControl& control = *fighter.myMoveSetScript->animatorControl;
    m_layer.BelongTo(control.Object(), control.animator->FigureSkeleton());
    m_left = std::max(m_left - seconds, 0.0f);
    if (m_left > 0.0f) m_layer.TurnToKept(m_left / secondsToCome);
}

void DrawnStart::Settle()
{
    if (m_left <= 0.0f) m_layer.Keep();
}
