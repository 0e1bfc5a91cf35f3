#include "fight/presentation/DrawnAnnouncement.h"

#include "fight/camera/ViewKeeper.h"
#include "fight/controller/ControlsScript.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/DrawnEntrance.h"

#include <algorithm>

void DrawnAnnouncement::Draw(const ControlsScript& fighter, float seconds)
{
    constexpr float begin = 1.35f; // seconds into the clip: by then, nobody's hands are in front of the face any more
    const AnimatorControl& control = *fighter.myMoveSetScript->animatorControl;
    if (m_layer.BelongTo(control.Object(), control.animator->FigureSkeleton()))
        m_clip = DrawnEntrance::GestureOf(fighter, "animations");
    if (!m_clip || !ViewKeeper::ShowsFaceOf(fighter.playerNum)) {
        m_passed = 0.0f;
        return;
    }
    m_layer.Lay(*m_clip, std::min((begin + m_passed) / m_clip->Length(), 1.0f), control.currentMirror, 1.0f);
    m_passed += seconds;
}
