#include "fight/presentation/DrawnGuard.h"

#include "engine/data/Resources.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"
#include "roster/CharacterDetails.h"

#include <algorithm>
#include <cmath>

std::shared_ptr<Clip> DrawnGuard::ClipOf(eCharacterColors kind)
{
    return Resources::Load<Clip>("animations/guards/" + std::string(EnumText(kind)));
}

bool DrawnGuard::IsWaiting(const ControlsScript& fighter)
{
    return !fighter.currentMove && !fighter.stun.m_isInStunAnim && fighter.myMoveSetScript->IsAnimationPlaying("idle");
}

bool DrawnGuard::IsReeling(const ControlsScript& fighter)
{
    return !fighter.currentMove && fighter.currentSubState == SubStates::Stunned &&
           fighter.currentState == PossibleStates::Stand;
}

void DrawnGuard::BelongTo(const ControlsScript& fighter)
{
    const AnimatorControl& control = *fighter.myMoveSetScript->animatorControl;
    if (m_figure == &control.Object()) return;
    *this = {};
    m_figure = &control.Object();
    m_layer.BelongTo(control.Object(), control.animator->FigureSkeleton());
    if (fighter.m_CharacterDetailsRef) m_clip = ClipOf(fighter.m_CharacterDetailsRef->m_characterColors);
}

void DrawnGuard::Draw(const ControlsScript& fighter, float seconds)
{
    BelongTo(fighter);
    if (!m_clip) return;
    constexpr float secondsToTake = 0.3f, secondsToLeave = 0.12f;
    if (!IsReeling(fighter)) m_kept = 0.0f;
    m_share = IsWaiting(fighter) ? std::min(m_share + seconds / secondsToTake, 1.0f)
                                 : std::max(m_share - seconds / secondsToLeave, m_kept);
    if (m_share <= 0.0f) return;
    m_seconds = std::fmod(m_seconds + seconds, m_clip->Length());
    const float share = glm::smoothstep(0.0f, 1.0f, m_share);
    m_layer.Lay(*m_clip, m_seconds / m_clip->Length(), fighter.myMoveSetScript->animatorControl->currentMirror, share);
}
