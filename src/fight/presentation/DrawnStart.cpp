#include "fight/presentation/DrawnStart.h"

#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"

#include <algorithm>
#include <cmath>
#include <utility>

bool DrawnStart::Follow(bool isBeginning)
{
    const bool hasCome = std::exchange(m_isBeginning, isBeginning) && !isBeginning;
    // a new clip poses the figure without blending, so the drawn figure is led to the new pose within some frames
    if (hasCome || isBeginning) Begin(struck);
    return hasCome;
}

void DrawnStart::Soften(const ControlsScript& fighter, float seconds)
{
    const AnimatorControl& control = *fighter.myMoveSetScript->animatorControl;
    m_layer.BelongTo(control.Object(), control.animator->FigureSkeleton());
    // A blow can stop a fighter who has turned away to strike. `small`: radians that need no more time than usual;
    // `fastest`: radians a second that the hips turn back at first
    constexpr float small = 1.2f, fastest = 24.0f;
    const float turn = std::exchange(m_hasBegun, false) && m_late > 0.0f ? m_layer.TurnFromKept() : 0.0f;
    if (turn > small) m_late = std::max(m_late, turn / fastest);
    constexpr float fading = 0.25f; // seconds by which the figure is less late in each second
    if (m_late > 0.0f) m_layer.TurnToKept(std::exp(-seconds / m_late));
    m_late = std::max(m_late - fading * seconds, 0.0f);
    m_layer.StorePose();
}
